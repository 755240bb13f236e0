/*
 * Turns the ids of steps that players reach into numbered reports, each sent once. The constructor
 * lays the funnels of the table out in one flat list; RegisterStep looks an id up there, or puts
 * it into `waiting` until Initialize has run. Send checks what was told before, counts up the
 * funnel's number, reports, marks the step and asks for a save. The components at the end call
 * RegisterStep from clicks, from views that come and go, and from animator states.
 */
#include "game/analytics/funnel.h"

#include "engine/assets/asset.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "game/analytics/analytics.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/state/game_state_controller.h"

namespace analytics {

SERVICE(FunnelController)
REFLECT(FunnelTagInfo, void, Tag, LastIndex)
REFLECT(FunnelsData, void, CompletedSteps, TagInfos, LoadingIndex)
SAVED_SECTION(FunnelsData, "Funnels")

struct FunnelStepDef {
  std::string Id;
};
struct FunnelDef {
  std::string Name;
  bool Ignore = false;     // nothing of it is reported
  bool SaveLocal = false;  // once for each device, not for each player
  std::vector<FunnelStepDef> Steps;
};
struct FunnelsDef {
  std::vector<FunnelDef> Funnels;
};
REFLECT(FunnelStepDef, void, Id)
REFLECT(FunnelDef, void, Name, Ignore, SaveLocal, Steps)
REFLECT(FunnelsDef, void, Funnels)

struct FunnelEvent {
  int StepNumber = 0;  // how many of this funnel were reported
  std::string index;   // its place in the funnel
  std::string StepId, funnel_id;
  int Time = 0;  // seconds since the game was started
  int LoadingNumber = 0;
};
REFLECT(FunnelEvent, void, StepNumber, index, StepId, funnel_id, Time, LoadingNumber)

FunnelController::FunnelController() {
  auto def = LoadNow<FunnelsDef>("Funnels");
  if (!def) return;
  for (auto& funnel : def->Funnels) {
    int index = 0;
    // Steps of ignored funnels are listed too: they are found and quietly left out, while an
    // unknown id logs an error.
    for (auto& step : funnel.Steps)
      funnelSteps.emplace_back(step.Id, funnel.Name, funnel.Ignore, funnel.SaveLocal, ++index);
  }
}

void FunnelController::Initialize() {
  if (std::exchange(isInitialized, true)) return;
  // Counted before the waiting steps are told, so that they carry the number of this start: 1 at
  // the very first.
  ++Get<FunnelsData>().LoadingIndex;
  for (auto& [id, time] : std::exchange(waiting, {})) Register(id, time);
}

void FunnelController::RegisterStep(const std::string& id) {
  // Taken at once, so a step that has to wait still tells the second at which it was reached.
  int now = static_cast<int>(Time::Real());
  if (isInitialized) Register(id, now);
  else waiting.emplace_back(id, now);
}

void FunnelController::Register(const std::string& id, int time) {
  auto step = std::ranges::find(funnelSteps, id, &FunnelStepData::Id);
  if (step == funnelSteps.end()) Console::Error("[FunnelController] Can't find funnel step with id " + id);
  else Send(*step, time);
}

void FunnelController::Send(const FunnelStepData& step, int time) {
  auto& data = Get<FunnelsData>();
  KeyValueStorage storage("LoadingFunnel");
  if (step.Ignore || std::ranges::count(data.CompletedSteps, step.Id)) return;
  // Steps of a SaveLocal funnel are marked on the device and not in CompletedSteps, so another
  // player's state doesn't bring them back.
  if (step.SaveLocal && storage.GetInt(step.Id) == 1) return;
  auto tag = std::ranges::find(data.TagInfos, step.Tag, &FunnelTagInfo::Tag);
  // insert may move the list, so its result replaces the iterator. LastIndex starts at 0, and the
  // first report counts it up to 1.
  if (tag == data.TagInfos.end()) tag = data.TagInfos.insert(tag, {.Tag = step.Tag});
  // StepNumber goes by the order of telling, index by the table: a funnel's second step, told as
  // the third, gives 3 and "02".
  analytics::Send(FunnelEvent{.StepNumber = ++tag->LastIndex,
                              .index = (step.Index < 10 ? "0" : "") + std::to_string(step.Index),
                              .StepId = step.Id,
                              .funnel_id = step.Tag,
                              .Time = time,
                              .LoadingNumber = data.LoadingIndex});
  if (step.SaveLocal) storage.SetInt(step.Id, 1);
  else data.CompletedSteps.push_back(step.Id);
  Get<state::GameStateController>().Save("FunnelSent");
  Console::Log("[FunnelController] " + std::to_string(step.Index) + ". Step completed: " + step.Id);
}

// ---- steps that views report ----

struct FunnelStepComponent : Component {
  std::string funnelStep;

protected:
  void Register() const {  // what goes with the game finds nobody
    if (auto* funnel = Container::Find<FunnelController>()) funnel->RegisterStep(funnelStep);
  }
};
struct RegisterFunnelStepOnClick : FunnelStepComponent {
  void OnPointerClick(PointerEvent&) override { Register(); }
};
struct TryRegisterFunnelStepOnEnable : FunnelStepComponent {
  void OnEnable() override { Register(); }
};
struct TryRegisterFunnelStepOnDestroy : FunnelStepComponent {
  void OnDestroy() override { Register(); }
};
struct RegisterFunelStepAction : StateBehaviour {
  std::string FunnelStep;
  bool SendOnExit = true;
  void OnEnter(Animator&) override { Register(false); }
  void OnLeave(Animator& animator) override {
    if (animator.IsEnabled()) Register(true);
  }

private:
  void Register(bool isExit) const {
    // Called on entering and on leaving a state, and SendOnExit picks one of the two: by default
    // leaving counts, and then only while the animator is enabled.
    if (isExit == SendOnExit) Get<FunnelController>().RegisterStep(FunnelStep);
  }
};
REFLECT(FunnelStepComponent, Component, funnelStep)
REFLECT(RegisterFunnelStepOnClick, FunnelStepComponent)
REFLECT(TryRegisterFunnelStepOnEnable, FunnelStepComponent)
REFLECT(TryRegisterFunnelStepOnDestroy, FunnelStepComponent)
REFLECT(RegisterFunelStepAction, StateBehaviour, FunnelStep, SendOnExit)

}  // namespace analytics
