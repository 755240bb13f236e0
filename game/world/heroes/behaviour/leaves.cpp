/*
 * Gives heroes their simplest actions: letting time pass, choosing a point, speaking, showing
 * animations and playing a sound. An action begins in OnEnter, where it finishes at once when
 * something it needs is absent, hands a task to Do, or leaves it to OnTick to look for the end.
 * What has to be put back, such as animator flags, speech or a replaced clip, is put back in
 * OnExit. Actions share data through the blackboard: a point stored here under a variable's name
 * can be the goal of a later move.
 */
#include "engine/audio/audio.h"
#include "engine/core/random.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/ranges.h"
#include "game/platform/localization.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"
#include "game/world/heroes/speaker.h"

// What people do that has no parts. All that one began ends with it.
namespace world {
namespace {

// Makes a Task of a plain delay, which is what Do takes.
Task<> Wait(float seconds) { co_await Delay(seconds); }

struct WaitHeroAction : HeroAction {
  float delay = 1;
  void OnEnter() override { Do(Wait(delay)); }
};
REFLECT(WaitHeroAction, HeroAction, delay)

struct WaitRandomHeroAction : HeroAction {
  FloatRange delay{1, 1};
  void OnEnter() override { Do(Wait(Random::Range(delay.Min, delay.Max))); }
};
REFLECT(WaitRandomHeroAction, HeroAction, delay)

struct WaitHeroVolumesAction : HeroAction {
  // Looks at once, so that no tick is lost when volumes are already registered; otherwise each
  // tick looks again.
  void OnEnter() override { OnTick(); }
  void OnTick() override {
    if (Container::Get<HeroVolumeManager>().HasVolumes()) Finish();
  }
};
REFLECT(WaitHeroVolumesAction, HeroAction)

struct GeneratePointHeroAction : HeroAction {
  float radius = 1;
  std::string positionVariable, rotationVariable;
  void OnEnter() override {
    auto& hero = args.Hero->Object();
    // A whole number of degrees about the upright axis. The offset is always radius long, so the
    // point lies on a circle round the hero, not somewhere within it, before PlaceInSight has its
    // say.
    auto turn = Quat::Euler({0, static_cast<float>(Random::Range(0, 360)), 0});
    args.Blackboard->Set(positionVariable, PlaceInSight(hero, hero.Position() + turn * Vec3{0, 0, radius}));
    // The rotation is his present one, so a move that reads both variables ends with him facing as
    // he does now.
    args.Blackboard->Set(rotationVariable, hero.Rotation());
    Finish();
  }
};
REFLECT(GeneratePointHeroAction, HeroAction, radius, positionVariable, rotationVariable)

// ---- speech ----

void Say(HeroView& hero, const std::string& key) {
  // Voice and animator are independent: a hero who lacks one still shows the other.
  if (hero.Speaker) hero.Speaker->Speak(platform::Localize(key));
  if (hero.Animator) hero.Animator->Set("IsTalking", true);
}
// Takes a pointer, as it is called when an action ends, and the hero may be gone by then.
void BeSilent(HeroView* hero) {
  if (!hero) return;
  if (hero->Speaker) hero->Speaker->Clear();
  if (hero->Animator) hero->Animator->Set("IsTalking", false);
}

struct TalkHeroAction : HeroAction {
  std::string speech;
  float duration = 3;
  void OnEnter() override {
    // A hero who hears somebody else doesn't talk over him. One without a Speaker passes this test
    // and only moves as if he talked. Without a hero it is false, so the reference below is never
    // taken from nothing.
    bool isHeard = IsChatHeard() && args.Hero && !(args.Hero->Speaker && args.Hero->Speaker->HearsSomebody());
    if (!isHeard) return Finish();
    Say(*args.Hero, speech);
    Do(Wait(duration));
  }
  // Done here and not after the wait, so that a speech cut short falls silent too.
  void OnExit() override { BeSilent(args.Hero.Get()); }
};
REFLECT(TalkHeroAction, HeroAction, speech, duration)

enum class SpeakerType { ActiveHero, PassiveHero };
REFLECT_ENUM(SpeakerType, ActiveHero, PassiveHero)
struct DialogSpeech {
  SpeakerType Speaker = SpeakerType::ActiveHero;
  std::string Message;
  float Duration = 3;
};
REFLECT(DialogSpeech, void, Speaker, Message, Duration)
struct HeroDialog {
  std::vector<DialogSpeech> Speeches;
};
REFLECT(HeroDialog, void, Speeches)
struct HeroDialogCollection {
  std::vector<HeroDialog> Collection;
};
REFLECT(HeroDialogCollection, void, Collection)

// One of several talks with somebody, who listens and answers.
struct DialogHeroAction : HeroAction {
  Ref<HeroView> passiveHero;
  Asset<HeroDialogCollection> dialogCollection;

  void OnEnter() override { Do(Talk()); }
  // The talk can stop at any speech, with either of them in either role, so both are reset. Talk
  // itself never clears the last listener's flag.
  void OnExit() override {
    for (auto* hero : {args.Hero.Get(), passiveHero.Get()}) {
      BeSilent(hero);
      if (hero && hero->Animator) hero->Animator->Set("IsListening", false);
    }
  }

private:
  Task<> Talk() {
    // No collection and an empty one both give null, and the action is over without a word.
    auto* dialog = dialogCollection ? GetRandom(dialogCollection->Collection) : nullptr;
    if (!dialog) co_return;
    for (auto& speech : dialog->Speeches) {
      bool isActive = speech.Speaker == SpeakerType::ActiveHero;
      // Roles are set anew for each speech: when the passive hero answers, the active one becomes
      // the listener.
      auto speaker = isActive ? args.Hero : passiveHero, listener = isActive ? passiveHero : args.Hero;
      // Either may have vanished during the last delay, so both are asked for again before each
      // speech.
      if (!speaker || !listener) co_return;
      listener->Animator->Set("IsListening", true);
      speaker->Animator->Set("IsListening", false);
      Say(*speaker, speech.Message);
      co_await Delay(speech.Duration);
      BeSilent(speaker.Get());
    }
  }
};
REFLECT(DialogHeroAction, HeroAction, passiveHero, dialogCollection)

// ---- animations and sounds ----

struct StateAnimationHeroAction : HeroAction {
  FloatRange duration{1, 1};
  float afterDuration = 0;
  std::string parameter;
  bool value = true;
  void OnEnter() override { Do(Show()); }
  // Sets the opposite of value, not what the parameter held before. After a full Show this changes
  // nothing; after one cut short it is what ends the state.
  void OnExit() override { Set(!value); }

private:
  void Set(bool to) {
    if (args.Hero && args.Hero->Animator) args.Hero->Animator->Set(parameter, to);
  }
  // With a duration of 2 and an afterDuration of 1 the parameter holds value for two seconds, and
  // the action lasts three.
  Task<> Show() {
    Set(value);
    co_await Delay(Random::Range(duration.Min, duration.Max));
    Set(!value);
    co_await Delay(afterDuration);
  }
};
REFLECT(StateAnimationHeroAction, HeroAction, duration, afterDuration, parameter, value)

struct TriggerAnimationAction : HeroAction {
  std::string trigger;
  float duration = 1;
  void OnEnter() override {
    // Without an animator there is nothing to wait for, so the duration is skipped.
    if (!args.Hero || !args.Hero->Animator) return Finish();
    args.Hero->Animator->SetTrigger(trigger);
    Do(Wait(duration));
  }
};
REFLECT(TriggerAnimationAction, HeroAction, trigger, duration)

// The clip named like the trigger is another one this time.
struct TriggerOverrideAnimationAction : TriggerAnimationAction {
  Asset<Clip> clip;
  void OnEnter() override {
    if (args.Hero && args.Hero->Animator) {
      // The set is kept for OnExit, which takes the usual clip from it. The clip must be replaced
      // before the base class sets the trigger, or the old one would start.
      before = args.Hero->Get<HeroAnimationSet>();
      args.Hero->Animator->Replace(trigger, std::shared_ptr<Clip>(clip));
    }
    TriggerAnimationAction::OnEnter();
  }
  void OnExit() override {
    if (args.Hero && args.Hero->Animator)
      args.Hero->Animator->Replace(trigger, before ? before->GetAnimationClip(trigger) : nullptr);
  }

private:
  Ref<HeroAnimationSet> before;
};
REFLECT(TriggerOverrideAnimationAction, TriggerAnimationAction, clip)

// Triggers an animator that isn't the hero's: a pet's.
struct AnimatorTriggerAction : HeroAction {
  Ref<Animator> animator;  // none: that of whom it is a part
  std::string trigger;
  float duration = 1;
  void OnEnter() override {
    // The wait follows even if no animator is found, so the length of the action doesn't depend on
    // it.
    if (auto* its = animator ? animator.Get() : Object().GetAbove<Animator>()) its->SetTrigger(trigger);
    Do(Wait(duration));
  }
};
REFLECT(AnimatorTriggerAction, HeroAction, animator, trigger, duration)

struct PlayRandomSoundAction : HeroAction {
  Ref<SoundSource> soundSource;
  std::vector<Asset<Sound>> clips;
  void OnEnter() override {
    auto* chosen = GetRandom(clips);
    if (!soundSource || !chosen) return Finish();
    soundSource->Sound = *chosen;
    // A looping source would keep playing, and OnTick, which waits for silence, would never
    // finish.
    soundSource->Loop = false;
    soundSource->Play();
  }
  void OnTick() override {
    if (!soundSource || !soundSource->IsPlaying()) Finish();
  }
};
REFLECT(PlayRandomSoundAction, HeroAction, soundSource, clips)

}  // namespace
}  // namespace world
