/*
 * Opens nodes to the world around them: they close windows, play sounds, give haptic feedback and
 * show effects made from templates. What is shown is either held by a Spawned, which destroys it
 * when the run ends, or left to end by itself or after a set time. Icon effects go through fixed
 * steps: they are made, put beside their target, filled from the message and then played. The
 * repeating sound nodes share one loop, and their derived types say how many sounds there are and
 * which comes next.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/motion/clip.h"
#include "engine/ui/graphic.h"
#include "game/foundation/random_utils.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/animated_icon_effect.h"
#include "game/ui/windows/window_manager.h"

// Nodes that reach beyond one object: windows, sounds, effects.
namespace ui {

// ---- windows ----

struct HideWindowTweenNode : TweenNode {
  float delay = 0;
  Ref<CanvasGroup> body;
  float duration = .1f;
  Task<> Play(TweenArgs) override {
    co_await Delay(delay);
    // The background goes before the body begins to fade, not after it.
    Container::Get<WindowManager>().HideBackground();
    co_await Tween::Alpha(Need(body), 0, duration);
    // The body is left switched off and with an alpha of 0, so whoever shows it again has to set
    // both. It may have gone during the fade, hence the check.
    if (body) body->Object().SetActive(false);
  }
};
REFLECT(HideWindowTweenNode, TweenNode, delay, body, duration)

struct DestroyCurrentWindowTweenNode : TweenNode {
  Task<> Play(TweenArgs) override {
    if (auto window = Container::Get<HistoryWindowManager>().GetCurrentWindow()) window->Destroy();
    co_return;
  }
};
REFLECT(DestroyCurrentWindowTweenNode, TweenNode)

// ---- sounds ----

struct SoundTweenNode : TweenNode {
  SoundManager::Clip clip;
  SoundChannelType Channel{};
  Task<> Play(TweenArgs) override {
    SoundManager::PlayEffect(clip, Channel);
    co_return;
  }
};
REFLECT(SoundTweenNode, TweenNode, clip, Channel)

struct RandomSoundTweenNode : TweenNode {
  std::vector<SoundManager::Clip> clips;
  SoundChannelType Channel{};
  Task<> Play(TweenArgs) override {
    // GetRandom gives a pointer that may be null; the run is silent then.
    if (auto* clip = GetRandom(clips)) SoundManager::PlayEffect(*clip, Channel);
    co_return;
  }
};
REFLECT(RandomSoundTweenNode, TweenNode, clips, Channel)

// Several sounds, a Period apart.
struct SoundsTweenNode : TweenNode {
  std::vector<SoundManager::Clip> Clips;
  SoundChannelType Channel{};
  float Period = .03f;
  bool Await = false;  // else the run is over at once, and they go on
  // Final, so that derived types can't skip the check for empty Clips: their Next takes a clip
  // without asking whether there is one.
  Task<> Play(TweenArgs arg) final {
    if (Clips.empty()) throw std::runtime_error("It has no Clips");
    // The number is taken from the message once, before the first sound, so the loop itself
    // doesn't need arg.
    auto sounds = PlayAll(Count(arg));
    if (Await) co_await sounds;
    else Detach(std::move(sounds));
  }

protected:
  virtual int Count(const TweenArgs& arg) const = 0;
  virtual const SoundManager::Clip& Next(int turn) = 0;

private:
  Task<> PlayAll(int count) {
    for (int i = 0; i < count; ++i) {
      SoundManager::PlayEffect(Next(i), Channel);
      // Waits after the last sound, too: four sounds at .03 take .12 s. An awaited run ends then,
      // even if a longer clip can still be heard.
      co_await Delay(Period);
    }
  }
};
REFLECT(SoundsTweenNode, TweenNode, Clips, Channel, Period, Await)

struct AlternateSoundTweenNode : SoundsTweenNode {
  float Duration = 1;
  // Rounded up: a Duration of 1 at a Period of .03 gives 33.3 and so 34 sounds. The lower limit
  // keeps a Period of 0 from dividing by zero.
  int Count(const TweenArgs&) const override { return ToInt(std::ceil(Duration / std::max(Period, .001f))); }
  // Goes round: with two clips the turns 0, 1, 2 play the first, the second and the first again.
  const SoundManager::Clip& Next(int turn) override { return Clips[turn % Clips.size()]; }
};
REFLECT(AlternateSoundTweenNode, SoundsTweenNode, Duration)

struct RepeatRandomSoundTweenNode : SoundsTweenNode {
  IntRef NumRepeats;
  int MaxNumRepeats = 3;
  // MaxNumRepeats is an upper limit: a message that says 10 gets 3 sounds by default, one that
  // says 2 gets 2.
  int Count(const TweenArgs& arg) const override { return std::min(NumRepeats.GetValue(arg), MaxNumRepeats); }
  const SoundManager::Clip& Next(int) override { return *GetRandom(Clips); }
};
REFLECT(RepeatRandomSoundTweenNode, SoundsTweenNode, NumRepeats, MaxNumRepeats)

// Climbs from clip to clip while runs follow each other, and stays on the last.
struct RisingSoundTweenNode : TweenNode {
  std::vector<Asset<Sound>> clips;
  SoundChannelType Channel = SoundChannelType::UIEffects;

  Task<> Play(TweenArgs) override {
    double pause = Time::Now() - last;
    // A run dropped here leaves last as it was, so the pause is measured from the last sound that
    // was played. The check for no clips has to come before size() - 1, which would wrap around.
    if (clips.empty() || pause < .07) co_return;  // more would rattle
    // With two clips, runs at 0, .3 and .6 s play the first, the second and the second again;
    // after more than half a second of silence it begins anew.
    next = pause > .5 ? 0 : std::min(next + 1, clips.size() - 1);
    last = Time::Now();
    SoundManager::PlayEffect(clips[next], Channel);
  }

private:
  // Lies before the start of the clock, so that the very first run isn't taken for one that comes
  // too soon.
  double last = -1;
  std::size_t next = 0;
};
REFLECT(RisingSoundTweenNode, TweenNode, clips, Channel)

struct HapticFeedbackTweenNode : TweenNode {
  HapticStrength FeedbackType = HapticStrength::Light;
  Task<> Play(TweenArgs) override {
    Device::Haptic(FeedbackType);
    co_return;
  }
};
REFLECT(HapticFeedbackTweenNode, TweenNode, FeedbackType)

// ---- effects ----

namespace {

Node& Spawn(const Asset<Template>& view, Node* parent) {
  if (!view) throw std::runtime_error("It has no view to show");
  return Instantiate(*view->Root, parent);
}

// Goes with the run, however that ends.
struct Spawned {
  Ref<Node> node;
  Spawned(const Asset<Template>& view, Node* parent) : node(Spawn(view, parent)) {}
  // A copy would destroy the same node when it ends, while the other one still uses it.
  Spawned(const Spawned&) = delete;
  ~Spawned() {
    // The node may have been destroyed by others during the run; the Ref is empty then.
    if (node) node->Destroy();
  }
  Node* operator->() const { return node.Get(); }
};

void PutBeside(Node& node, const Node& target, Vec3 offset = {}) {
  // The parent comes first, since the local position below means the same place only under the
  // same parent. Offset is in that parent's measures, too.
  node.SetParent(target.Parent());
  node.SetLocalPosition(target.LocalPosition() + offset);
  node.SetLocalScale({1, 1, 1});
  node.SetLocalRotation({});
}

}  // namespace

// Lasts as long as what it shows, which ends itself: an animator with a DestroyOnEnter, say.
struct PlayFsmTweenNode : TweenNode {
  Asset<Template> fsmTemplate;
  Ref<Node> parent;
  Task<> Play(TweenArgs) override {
    Ref<Node> shown = Spawn(fsmTemplate, &Need(parent));
    // The Ref is captured by value and turns empty when the object is destroyed, which is what
    // ends the wait.
    co_await Until([shown] { return !shown; });
  }
};
REFLECT(PlayFsmTweenNode, TweenNode, fsmTemplate, parent)

struct InstantiateEffectTweenNode : TweenNode {
  Asset<Template> Effect;
  Ref<Node> Target;
  Vec3 Offset;
  float LifeDuration = 4;
  bool WaitForDestroy = false;
  Task<> Play(TweenArgs) override {
    Node& target = Need(Target);
    Node& effect = Spawn(Effect, target.Parent());
    PutBeside(effect, target, Offset);
    // The effect gets its end at once and not from the run, so it lives out its time even if the
    // run is over long before. WaitForDestroy just makes the run wait equally long.
    effect.Destroy(LifeDuration);
    if (WaitForDestroy) co_await Delay(LifeDuration);
  }
};
REFLECT(InstantiateEffectTweenNode, TweenNode, Effect, Target, Offset, LifeDuration, WaitForDestroy)

struct InstantiateOverlayTweenNode : TweenNode {
  Asset<Template> OverlayTemplate;
  Ref<Node> Parent;
  float Duration = 0;
  Task<> Play(TweenArgs) override {
    // Needs a name: it has to live until the wait is over, and its destructor takes the overlay
    // away.
    Spawned overlay(OverlayTemplate, &Need(Parent));
    co_await Delay(Duration);
  }
};
REFLECT(InstantiateOverlayTweenNode, TweenNode, OverlayTemplate, Parent, Duration)

// From one place to another, where it stays for a moment.
struct FlowTweenNode : TweenNode {
  Asset<Template> EffectTemplate;
  Ref<Node> Parent, Start, End;
  float Duration = 0, StopTime = 0;
  Task<> Play(TweenArgs) override {
    // Both places are read once, before the start, so an End that moves later isn't followed. The
    // whole run takes Duration and StopTime together.
    Vec3 from = Need(Start).Position(), to = Need(End).Position();
    Spawned effect(EffectTemplate, &Need(Parent));
    effect->SetPosition(from);
    co_await Tween::MoveInWorld(*effect.node, to, Duration);
    co_await Delay(StopTime);
  }
};
REFLECT(FlowTweenNode, TweenNode, EffectTemplate, Parent, Start, End, Duration, StopTime)

REFLECT(AnimatedIconEffect, Component, animation)

void AnimatedIconEffect::SetTarget(const Node& target) { PutBeside(Object(), target); }
Task<> AnimatedIconEffect::PlayAnimation() { co_await Need(animation).Play(); }

// An icon that shows the same whatever the message says.
struct SimpleIconEffect : AnimatedIconEffect {
  Task<> Configure(TweenArgs) override { co_return; }
};
REFLECT(SimpleIconEffect, AnimatedIconEffect)

struct IconEffectTweenNode : TweenNode {
  Asset<Template> EffectTemplate;
  Ref<Node> EffectTarget;  // or the tween target of that id
  std::string EffectTargetId;
  Task<> Play(TweenArgs arg) override {
    TransformRef place{EffectTarget, EffectTargetId};
    Node& target = Need<Node>(place.Value());
    // Keeps what was found, so that later runs begin with this target and don't depend on the id.
    EffectTarget = target;
    Spawned shown(EffectTemplate, target.Parent());
    auto& effect = Need<AnimatedIconEffect>(shown->Get<AnimatedIconEffect>());
    effect.SetTarget(target);
    // Waits until the effect has filled itself from the message; only then does the clip start, so
    // it doesn't play with an amount or picture still to come.
    co_await effect.Configure(std::move(arg));
    co_await effect.PlayAnimation();
  }
};
REFLECT(IconEffectTweenNode, TweenNode, EffectTemplate, EffectTarget, EffectTargetId)

// Shows something for a while. A run that comes meanwhile may get a copy of its own.
struct DummyEffectPlayerTweenNode : TweenNode {
  Ref<Node> _target;
  float _time = 0;
  bool _cloneEffectIfNeeded = false;

  Task<> Play(TweenArgs arg) override {
    if (_inProcess && _cloneEffectIfNeeded) {
      // The copy is made from the whole object and put at the same place under the same parent. It
      // plays this message on its own and is destroyed afterwards, while the first run goes on
      // undisturbed.
      Ref<DummyEffectPlayerTweenNode> copy = Instantiate(*this, Object().Parent());
      copy->Object().SetPosition(Object().Position());
      co_await copy->Play(std::move(arg));
      if (copy) copy->Object().Destroy();
      co_return;
    }
    if (_target) _target->SetActive(true);
    _inProcess = true;
    co_await DelayReal(_time);
    _inProcess = false;
    // Asked again, as the target may have been destroyed during the wait.
    if (_target) _target->SetActive(false);
  }

private:
  bool _inProcess = false;
};
REFLECT(DummyEffectPlayerTweenNode, TweenNode, _target, _time, _cloneEffectIfNeeded)

// A field of the message says how much flies.
struct ResourceFlowTweenNode : TweenNode {
  Asset<Template> EffectTemplate;
  TransformRef StartPoint, EndPoint;
  std::string AmountFieldName;

  Task<> Play(TweenArgs arg) override {
    int amount = arg.GetInt(AmountFieldName);
    Node *from = StartPoint.Value(), *to = EndPoint.Value();
    auto* effect = EffectTemplate ? EffectTemplate->Root->Get<ResourceFlowEffect>() : nullptr;
    // The amount, both points and the effect are looked up before anything is made, so a wrong
    // setting leaves nothing on the screen.
    if (!from || !to || !effect) throw std::runtime_error("It has no way to fly");
    auto& flow = Instantiate(*effect, &HUD::GetFlights(), {.Position = MiddleOf(*from)});
    co_await flow.Play(amount, *to, {});
  }
};
REFLECT(ResourceFlowTweenNode, TweenNode, EffectTemplate, StartPoint, EndPoint, AmountFieldName)

}  // namespace ui
