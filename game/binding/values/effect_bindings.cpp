/*
 * Plays passing effects under the object: from a template when a value turns true, on a click or
 * on enabling, or as particles when a number grows. Each play is a task that waits, creates and
 * cleans up, and disabling the template effects destroys what they have made. References to
 * effects can become empty at any wait, so they are checked before use.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/render/particles.h"
#include "game/binding/binding.h"

// Effects that come and go.
namespace binding {

// Each time that the value becomes true; a running effect begins anew.
struct BoolEffectBinding : ValueBinding<bool> {
  Asset<engine::Template> Template;
  float duration = 4, delay = 0;

  void OnDisable() override { Stop(); }

protected:
  void Bind() override {
    property = FindProperty<bool>(Path);
    if (property) subscriptions.push_back(property->OnChange.Subscribe([this] { Changed(); }));
  }

private:
  Ref<Node> effect;
  void Changed() {
    if (!property->Value() || !IsActive()) return;
    // Has to come before Run, since it stops this binding's tasks and would end the new one too.
    Stop();
    Run(Play());
  }
  void Stop() {
    StopTasks();
    if (effect) effect->DestroyNow();
  }
  Task<> Play() {
    co_await Delay(delay);
    if (!Template) throw std::runtime_error("It has no Template");
    effect = Instantiate(*Template->Root, &Object());
    // Counts from the creation, so with a delay of 1 and a duration of 4 the effect goes after 5
    // seconds.
    co_await Delay(duration);
    if (effect) effect->DestroyNow();
  }
};
REFLECT(BoolEffectBinding, Binding, Template, duration, delay)

// Once, or with canReplay each time; then it switches itself off.
struct InstantiateEffect : Component {
  Asset<engine::Template> Template;
  float duration = 4, delay = 0;
  bool canReplay = false;

  void OnDisable() override {
    // Only here is a play marked as done. Until then Start lets further clicks through, which is
    // why effects is a list.
    alreadyPlayed = true;
    for (auto& effect : effects)
      if (effect) effect->DestroyNow();
    effects.clear();
  }

protected:
  void Start(bool staysOn) {
    if (alreadyPlayed && !canReplay) return SetEnabled(false);
    Run(Play(staysOn));
  }

private:
  bool alreadyPlayed = false;
  std::vector<Ref<Node>> effects;
  Task<> Play(bool staysOn) {
    co_await Delay(delay);
    if (!Template) throw std::runtime_error("It has no Template");
    Ref<Node> effect = Instantiate(*Template->Root, &Object());
    effects.push_back(effect);
    co_await Delay(duration);
    if (effect) effect->DestroyNow();
    // The destroyed effect's references are empty now, so this drops its entry and leaves those
    // still running.
    std::erase_if(effects, [](auto& one) { return !one; });
    if (!staysOn) SetEnabled(false);
  }
};
REFLECT(InstantiateEffect, Component, Template, duration, delay, canReplay)

struct InstantiateEffectOnClick : InstantiateEffect {
  // With canReplay it stays on to take the next click; otherwise it switches off after the play.
  void OnPointerClick(PointerEvent&) override { Start(canReplay); }
};
REFLECT(InstantiateEffectOnClick, InstantiateEffect)

struct InstantiateEffectOnEnable : InstantiateEffect {
  void OnEnable() override { Start(false); }
};
REFLECT(InstantiateEffectOnEnable, InstantiateEffect)

// One particle for each that the value has grown by.
struct EmitDeltaParticlesBinding : ValueBinding<int> {
  float Duration = .1f;

  void OnEnable() override {
    // Growth while it was off is taken as seen and emits nothing.
    if (Value()) prevValue = *Value();
  }

protected:
  void Bind() override {
    ValueBinding::Bind();
    // Forgets the former property's value, so that the first one from the new property isn't taken
    // for growth.
    prevValue.reset();
  }
  void OnChange() override {
    if (!Value() || !IsActive()) return;
    // Without an earlier value before equals the new one and nothing is sent. From 3 to 8 sends 5,
    // and a fall only updates prevValue.
    int before = std::exchange(prevValue, *Value()).value_or(*Value());
    if (*Value() > before) Run(Emit(*Value() - before));
  }

private:
  std::optional<int> prevValue;
  Task<> Emit(int count) {
    double start = Time::Now();
    for (int sent = 0; sent < count;) {
      double part = Duration > 0 ? (Time::Now() - start) / Duration : 1;
      // Total due by now. For 10 particles in 0.1 seconds, 1 is due at once and 1 + 2 = 3 after
      // 0.025, so 2 more go out. A Duration of 0 sends all of them in the first pass.
      int due = std::min(count, 1 + static_cast<int>(std::min(1., part) * count));
      Own<Particles>().Emit(due - sent);
      sent = due;
      if (sent < count) co_await NextFrame();
    }
  }
};
REFLECT(EmitDeltaParticlesBinding, Binding, Duration)

}  // namespace binding
