#include "game/world/heroes/behaviour/hero_action.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/motion/motion.h"
#include "game/foundation/ranges.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"

namespace world {

REFLECT(HeroBlackboard, Component)
REFLECT(HeroAction, Component)
REFLECT(HeroAgent, Component, rootAction)

void HeroAction::Run() {
  if (std::exchange(isRunning, true)) return;
  OnEnter();
}

void HeroAction::Tick() {
  if (isRunning) OnTick();
}

void HeroAction::Finish() {
  if (!std::exchange(isRunning, false)) return;
  scope.Stop();  // also what its task waits for
  OnExit();
  Finished();
}

void HeroAction::Do(Task<> task) { Component::Run(FinishAfter(std::move(task))); }

Task<> HeroAction::FinishAfter(Task<> task) {
  co_await Guard(std::move(task));
  Finish();
}

bool HeroAction::Rests() const {
  auto* life = args.Hero ? args.Hero->Get<HeroAgent>() : nullptr;
  return Motion::Rests(0) || (life && life->IsResting());
}

std::vector<HeroAction*> HeroAction::Parts() const {
  std::vector<HeroAction*> parts;
  for (auto& child : Object().Children()) std::ranges::copy(child->GetAll<HeroAction>(), std::back_inserter(parts));
  return parts;
}

// ---- whose they are ----

bool HeroAgent::IsOnOffMeshLink() const {
  auto* agent = Get<Agent>();
  return agent && agent->IsCrossingGap();
}

void HeroAgent::OnEnable() {
  auto* agent = Get<Agent>();
  if (agent && !agent->IsEnabled()) return SetEnabled(false);  // who can't walk does nothing
  if (!rootAction) return;
  rootAction->Initialize(Args());
  rootAction->Run();
}
HeroActionArgs HeroAgent::Args() const { return {Get<HeroView>(), Get<HeroBlackboard>()}; }

void HeroAgent::Do(HeroAction& action) {
  OnDisable();
  called = &action;
  isCalled = true;
  action.Initialize(Args());
  action.Run();
}

void HeroAgent::Rest() {
  constexpr float CurtainAndLook = 4;
  restsUntil = Time::Now() + CurtainAndLook;
}
bool HeroAgent::IsResting() const { return Time::Now() < restsUntil; }

void HeroAgent::OnUpdate() {
  auto* action = isCalled ? called.Get() : rootAction.Get();
  if (action) action->Tick();
  if (!isCalled || (called && called->IsRunning())) return;
  isCalled = false;
  if (rootAction) rootAction->Run();
}

void HeroAgent::OnDisable() {
  if (std::exchange(isCalled, false) && called) called->Finish();
  if (rootAction) rootAction->Finish();
}

// ---- actions with parts ----

namespace {

// Runs one part after the other. What has ended is followed up in the same frame, or in the next one if it ended while
// it began.
struct CompositeHeroAction : HeroAction {
  void OnInitialize(const HeroActionArgs& with) override {
    args = with;
    parts = Parts();
    for (auto* part : parts) part->Initialize(with);
  }
  void OnTick() override {
    if (!current) return;
    current->Tick();
    if (!current->IsRunning() && IsRunning()) OnPartEnded();
  }
  void OnExit() override {
    if (auto* part = std::exchange(current, nullptr)) part->Finish();
  }

protected:
  std::vector<HeroAction*> parts;
  HeroAction* current = nullptr;
  virtual void OnPartEnded() { Finish(); }
  void Start(HeroAction* part) {
    current = part;
    if (part) part->Run();
    else Finish();
  }
};
REFLECT(CompositeHeroAction, HeroAction)

struct SequenceHeroAction : CompositeHeroAction {
  void OnEnter() override { Start(parts.empty() ? nullptr : parts[next = 0]); }
  void OnPartEnded() override { Start(++next < parts.size() ? parts[next] : nullptr); }

private:
  std::size_t next = 0;
};
REFLECT(SequenceHeroAction, CompositeHeroAction)

// For ever. When nobody has touched the screen for a while, its part comes to its end and none follows until somebody
// does: people who go on walking would keep the screen from becoming a still picture. Where pictures come slowly a
// short way takes long, and whoever is still on it after a while stops there.
struct RepeatHeroAction : CompositeHeroAction {
  void OnEnter() override {
    if (parts.empty() || !Rests()) Start(parts.empty() ? nullptr : parts[0]);
  }
  void OnTick() override {
    constexpr double Arrive = 10;
    auto* animator = args.Hero ? args.Hero->Animator.Get() : nullptr;
    bool isSitting = animator && animator->Value("IsSitting") != 0;
    if (current && !isSitting && Motion::Rests(Input::LastUse() + Arrive)) std::exchange(current, nullptr)->Finish();
    if (!current && !Rests()) Start(parts[0]);
    if (!current && args.Hero && args.Hero->Animator) args.Hero->Animator->Settle();
    CompositeHeroAction::OnTick();
  }
  void OnPartEnded() override {
    if (Rests()) current = nullptr;
    else Start(parts[0]);
  }
};
REFLECT(RepeatHeroAction, CompositeHeroAction)

struct RandomRepeatHeroAction : CompositeHeroAction {
  IntRange range{2, 3};
  void OnEnter() override {
    n = Random::Range(range.Min, range.Max + 1);
    Start(parts.empty() ? nullptr : parts[0]);
  }
  void OnPartEnded() override { Start(--n < 1 ? nullptr : parts[0]); }

private:
  int n = 0;
};
REFLECT(RandomRepeatHeroAction, CompositeHeroAction, range)

struct RandomSelectorHeroAction : CompositeHeroAction {
  void OnEnter() override { Start(parts.empty() ? nullptr : parts[Random::Range(0, static_cast<int>(parts.size()))]); }
};
REFLECT(RandomSelectorHeroAction, CompositeHeroAction)

struct PossibleHeroAction : CompositeHeroAction {
  float possibility = .5f;
  void OnEnter() override { Start(parts.empty() || Random::Value() > possibility ? nullptr : parts[0]); }
};
REFLECT(PossibleHeroAction, CompositeHeroAction, possibility)

// All at once, until the last has ended.
struct ParallelHeroAction : CompositeHeroAction {
  void OnEnter() override {
    for (auto* part : parts) part->Run();
  }
  void OnTick() override {
    for (auto* part : parts) part->Tick();
    if (std::ranges::none_of(parts, &HeroAction::IsRunning)) Finish();
  }
  void OnExit() override {
    for (auto* part : parts) part->Finish();
  }
};
REFLECT(ParallelHeroAction, CompositeHeroAction)

// Something that can be done in the room just now, and seen.
struct SlotInteractionHeroAction : HeroAction {
  void OnEnter() override {
    auto* interaction = Container::Get<HeroInteractionManager>().GetRandomInteraction(args.Hero->Type);
    if (!interaction || !interaction->Action()) return Finish();
    if (HiddenAt(args.Hero->Object(), interaction->Position()) >= 1) return Finish();
    action = interaction->Action();
    action->Initialize(args);
    action->Run();
    if (action && action->IsRunning()) interaction->OnInteractionStarted();
  }
  void OnTick() override {
    if (action) action->Tick();
    if (!action || !action->IsRunning()) Finish();
  }
  void OnExit() override {
    if (auto ended = std::exchange(action, nullptr)) ended->Finish();
  }

private:
  Ref<HeroAction> action;
};
REFLECT(SlotInteractionHeroAction, HeroAction)

}  // namespace
}  // namespace world
