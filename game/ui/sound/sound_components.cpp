/*
 * Turns what happens to a view into sound: touches, enabling and disabling, animation events,
 * changes of bound values. Small bases hold the clips and the channel; a component built on them
 * overrides an engine callback and plays through SoundManager, which owns the pooled sources.
 * Delays and repeats run as tasks of the component, so some stop the old task before they start
 * another. Sounds with a place in a room use the SoundSource beside them instead, and
 * TileableSound adds a source for each playing.
 */
#include "game/ui/sound/sound_components.h"

#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/motion/animator.h"
#include "engine/ui/controls.h"
#include "game/binding/values/boolean_binding.h"
#include "game/foundation/random_utils.h"

// What views carry to be heard. Each waits for one thing to happen, and plays something. Delays are in game time.
namespace ui {
namespace {

using Clips = std::vector<SoundManager::Clip>;

struct ClipSound : Component {
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;

protected:
  void PlayClip() const { SoundManager::PlayEffect(Clip, Channel); }
};
REFLECT(ClipSound, Component, Clip, Channel)

struct ClipsSound : Component {
  ui::Clips Clips;
  SoundChannelType Channel = SoundChannelType::UI;
  void PlayRandomClip() { Next(); }

protected:
  // Draws one clip at random. An empty list or an unset clip gives 0, so a caller that waits for
  // the answer doesn't wait. The length comes back even when there is no manager to play the clip.
  float Next() const {  // answers how long it is
    auto* clip = GetRandom(Clips);
    if (!clip || !*clip) return 0;
    SoundManager::PlayEffect(*clip, Channel);
    return (*clip)->Length;
  }
};
REFLECT(ClipsSound, Component, Clips, Channel, PlayRandomClip)

// ---- touches ----

// Speaks as soon as the finger is there. What can't be pressed says so.
struct SoundOnPress : ClipSound {
  SoundManager::Clip LockedClip;
  void OnPointerDown(PointerEvent&) override {
    auto* button = Get<Button>();
    // Leaving here also skips the haptic tick. Without a Button beside it, the component counts as
    // pressable.
    if (button && !button->IsInteractable()) return SoundManager::PlayEffect(LockedClip, Channel);
    PlayClip();
    Device::Haptic(HapticStrength::Light);
  }
};
REFLECT(SoundOnPress, ClipSound, LockedClip)

struct SoundOnClick : ClipSound {
  void OnPointerClick(PointerEvent&) override { PlayClip(); }
};
REFLECT(SoundOnClick, ClipSound)

struct RandomSoundOnClick : ClipsSound {
  void OnPointerClick(PointerEvent&) override { Next(); }
};
REFLECT(RandomSoundOnClick, ClipsSound)

struct SoundOnClickConditionalBinding : BooleanBinding {
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;
  void OnPointerClick(PointerEvent&) override {
    if (curValue) SoundManager::PlayEffect(Clip, Channel);
  }

private:
  void ApplyNewValue(bool value) override { curValue = value; }
  bool curValue = false;
};
REFLECT(SoundOnClickConditionalBinding, BooleanBinding, Clip, Channel)

// ---- coming and going ----

struct SoundOnEnable : ClipSound {
  void OnEnable() override { PlayClip(); }
};
REFLECT(SoundOnEnable, ClipSound)

struct SoundOnDisable : ClipSound {
  void OnDisable() override { PlayClip(); }
};
REFLECT(SoundOnDisable, ClipSound)

struct SoundOnDestroy : ClipSound {
  void OnDestroy() override { PlayClip(); }
};
REFLECT(SoundOnDestroy, ClipSound)

// Once, so long after it has come.
template <class Base>
struct PlaysLater : Base {
  float Delay = 0;
  // Enabled again during the wait, it starts the wait anew instead of playing twice: with a Delay
  // of 0.5, enabled at 0 and at 0.3, it plays once, at 0.8. Base is a template parameter, hence
  // the this->.
  void OnEnable() override {
    this->StopTasks();
    this->Run(PlayLater());
  }
  virtual void Play() = 0;

private:
  Task<> PlayLater() {
    co_await engine::Delay(Delay);
    Play();
  }
};

struct RandomSoundOnEnable : PlaysLater<ClipsSound> {
  void Play() override { Next(); }
};
REFLECT(RandomSoundOnEnable, ClipsSound, Delay)

struct RandomSoundSequenceOnEnable : ClipsSound {
  float Delay = 0;
  int SequenceLength = 5;  // and one more
  void OnEnable() override {
    StopTasks();
    Run(PlayAll());
  }

private:
  Task<> PlayAll() {
    co_await engine::Delay(Delay);
    // Each wait is as long as the clip just started, so the next one begins as it ends. The loop
    // includes SequenceLength itself: 1 gives i = 0 and i = 1, two sounds.
    for (int i = 0; i <= SequenceLength; ++i) co_await engine::Delay(Next());
  }
};
REFLECT(RandomSoundSequenceOnEnable, ClipsSound, Delay, SequenceLength)

struct RepeatRandomSounds : ClipsSound {
  float Period = .1f;
  void OnUpdate() override {
    // A negative lastSoundTime means that nothing has played yet, so the first update plays at
    // once. Period counts from the update that played, so time lost to a slow frame isn't made up.
    if (lastSoundTime >= 0 && Time::Now() < lastSoundTime + Period) return;
    lastSoundTime = Time::Now();
    Next();
  }

private:
  double lastSoundTime = -1;
};
REFLECT(RepeatRandomSounds, ClipsSound, Period)

struct PlayThemeOnEnable : PlaysLater<Component> {
  std::string Clip;  // its key: music is long, and nobody waits for it
  void Play() override { SoundManager::PlayTheme(Clip); }
};
REFLECT(PlayThemeOnEnable, Component, Clip, Delay)

struct MuteChannelOnEnable : Component {
  SoundType Channel = SoundType::Effects;
  void OnEnable() override { SoundManager::SwitchChannel(Channel, false); }
};
REFLECT(MuteChannelOnEnable, Component, Channel)

// ---- animations ----

struct RandomSoundOnAnimation : ClipsSound {};
REFLECT(RandomSoundOnAnimation, ClipsSound)

struct ClipName {
  std::string Name;
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;
};
REFLECT(ClipName, void, Name, Clip, Channel)

struct SoundOnAnimation : Component {
  std::vector<ClipName> Clips;
  // Names are compared exactly, so Star and star differ. Entries that share a name are variants,
  // of which one is drawn; an unknown name plays nothing.
  void PlayClip(std::string name) {  // one of those with that name
    std::vector<const ClipName*> named;
    for (auto& clip : Clips)
      if (clip.Name == name) named.push_back(&clip);
    if (auto* clip = GetRandom(named)) SoundManager::PlayEffect((*clip)->Clip, (*clip)->Channel);
  }
};
REFLECT(SoundOnAnimation, Component, Clips, PlayClip)

struct SoundOnAnimationByClip : Component {
  SoundChannelType Channel = SoundChannelType::UI;
  void PlayClip(SoundManager::Clip clip) { SoundManager::PlayEffect(clip, Channel); }
};
REFLECT(SoundOnAnimationByClip, Component, Channel, PlayClip)

struct SoundOnStateEnter : StateBehaviour {
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;
  void OnEnter(Animator&) override { SoundManager::PlayEffect(Clip, Channel); }
};
REFLECT(SoundOnStateEnter, StateBehaviour, Clip, Channel)

// ---- values ----

// Once for each unit that a counter rises, spread over its Duration.
struct SoundDeltaBinding : ValueBinding<int> {
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;
  float Delay = 0, Duration = 1;
  // Takes the present value as the starting point, because OnChange leaves prevValue alone while
  // inactive. Otherwise units gained while hidden would sound with the next change.
  void OnEnable() override {
    if (auto* value = Value()) prevValue = *value;
  }

private:
  void Bind() override {
    // Forgets the old property's value, so that the first value after binding only sets the
    // starting point and isn't heard as a rise.
    prevValue.reset();
    ValueBinding::Bind();
  }
  void OnChange() override {
    auto* value = Value();
    if (!value || !IsActive()) return;
    // From 3 to 7 the count is 4, and a Duration of 1 puts 0.25 seconds between the sounds. From 3
    // to 2 it is -1: nothing plays, but the next rise counts from 2.
    int before = prevValue.value_or(*value), count = *value - before;
    prevValue = *value;
    if (count > 0) Run(PlayAll(count));
  }
  Task<> PlayAll(int count) {
    co_await engine::Delay(Delay);
    for (int i = 0; i < count; ++i) {
      SoundManager::PlayEffect(Clip, Channel);
      co_await engine::Delay(Duration / static_cast<float>(count));
    }
  }
  std::optional<int> prevValue;
};
REFLECT(SoundDeltaBinding, Binding, Clip, Channel, Delay, Duration)

// For each change; with a Delay once, so long after the last one.
struct SoundOnChangeBinding : PropertyBinding {
  SoundManager::Clip Clip;
  SoundChannelType Channel = SoundChannelType::UI;
  float Delay = 0;

private:
  void Bind() override {
    isInited = false;
    PropertyBinding::Bind();
  }
  void OnChange() override {
    // The first active change after Bind only sets the flag and stays silent. The exchange stands
    // last, so a change that comes while inactive doesn't use this up.
    if (!property || !IsActive() || !std::exchange(isInited, true)) return;
    StopTasks();
    Run(PlayLater());
  }
  Task<> PlayLater() {
    co_await engine::Delay(Delay);
    SoundManager::PlayEffect(Clip, Channel);
  }
  bool isInited = false;
};
REFLECT(SoundOnChangeBinding, Binding, Clip, Channel, Delay)

// ---- in a room: with the SoundSource beside it, which has a place there ----

void PlayOn(Component& component, const SoundManager::Clip& clip, bool loop) {
  // Goes past the manager's pools. The source holds one Sound, so a new clip replaces the one
  // before; without a source nothing plays.
  auto* source = component.Get<SoundSource>();
  if (!source) return;
  source->Sound = clip;
  source->Loop = loop;
  source->Play();
}

struct PlayAmbientLoopSound : Component {
  SoundManager::Clip AudioClip;
  void OnEnable() override { PlayOn(*this, AudioClip, true); }
};
REFLECT(PlayAmbientLoopSound, Component, AudioClip)

struct PlayAmbientRandomSound : Component {
  Clips clips;
  Vec2 interval;  // between them, in seconds: the least and the most
  void OnEnable() override { loop = Run(PlayAll()); }
  void OnDisable() override { loop.Stop(); }

private:
  Task<> PlayAll() {
    while (auto* clip = GetRandom(clips)) {
      co_await engine::Delay(Random::Range(interval.x, interval.y));
      PlayOn(*this, *clip, false);
      // Looks the source up anew at each check, as it may go during the wait; with none there, the
      // wait is over. The next interval starts only after the sound has ended.
      co_await Until([this] { return !Get<SoundSource>() || !Get<SoundSource>()->IsPlaying(); });
    }
  }
  Running loop;
};
REFLECT(PlayAmbientRandomSound, Component, clips, interval)

struct PlayAmbientSoundOnEnter : StateBehaviour {
  SoundManager::Clip Clip;
  void OnEnter(Animator& animator) override { PlayOn(animator, Clip, false); }
};
REFLECT(PlayAmbientSoundOnEnter, StateBehaviour, Clip)

}  // namespace

// ---- three parts ----

std::shared_ptr<TileableSound::PlayingControl> TileableSound::Play() {
  // The caller and the task share the control, so either may let go of it first. Each call has a
  // control of its own and is stopped alone.
  auto control = std::make_shared<PlayingControl>();
  Run(PlayAll(control));
  return control;
}

namespace {
// One that goes with the task that plays it.
struct OwnSource {
  Ref<SoundSource> source;
  explicit OwnSource(Node& node) : source(node.Add<SoundSource>()) {}
  // Runs when the task's frame goes, at its end or when it is stopped midway. The check covers a
  // source that has already gone with its node.
  ~OwnSource() {
    if (source) source->Destroy();
  }
  SoundSource* operator->() const { return source.Get(); }
};
}  // namespace

// Plays the parts in turn on one source and skips those that are unset. Stop during Start goes
// straight to End, past Loop. End is played out, since the source is destroyed as soon as the task
// is over.
Task<> TileableSound::PlayAll(std::shared_ptr<PlayingControl> control) {
  OwnSource source(Object());
  source->Group = SoundManager::GetMixerGroupByType(Channel);
  auto play = [&source](const SoundManager::Clip& clip, bool loops) {
    source->Sound = clip;
    source->Loop = loops;
    source->Play();
  };
  if (Start) {
    play(Start, false);
    co_await Until([&] { return !source->IsPlaying() || !control->KeepPlaying; });
  }
  if (control->KeepPlaying && Loop) {
    play(Loop, true);
    co_await Until([&] { return !control->KeepPlaying; });
  }
  if (End) {
    play(End, false);
    co_await Until([&] { return !source->IsPlaying(); });
  }
}
REFLECT(TileableSound, Component, Start, Loop, End, Channel)

namespace {

// Disabling reaches the latest playing through its control and lets End follow. OnDisable counts
// on OnEnable having run, as control is empty until then.
struct TilableSoundOnEnable : TileableSound {
  void OnEnable() override { control = Play(); }
  void OnDisable() override { control->Stop(); }

private:
  std::shared_ptr<PlayingControl> control;
};
REFLECT(TilableSoundOnEnable, TileableSound)

}  // namespace
}  // namespace ui
