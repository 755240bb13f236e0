/*
 * Counts finished pictures towards the current stage and keeps the indices of finished stages
 * until their rewards are taken. A completed level reaches MoveNext through the library's event;
 * ApplyReward later works from the front of the same queue, so the oldest reward goes first. The
 * controller holds no progress of its own: it lives in PineStrikeData, which Save and Restore
 * carry across sessions.
 */
#include "game/library/streak/streak.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/model/sections.h"

namespace library {

REFLECT(StageDef, void, Levels, Reward)
REFLECT(PineStrikeDef, void, Restriction, StartStages, LoopStages)
SECTION(PineStrikeDef, "PineStrike")
REFLECT(PineStrikeSave, void, CurrentStageIdx, NumCompletedLevels, UnappliedStages)
SAVED_SECTION(PineStrikeData, "PineStrike")
SERVICE(PineStrikeController)
AT(Init, "PineStrike", [] { Get<PineStrikeController>(); })

const StageDef* PineStrikeDef::GetStage(int index) const {
  int starts = static_cast<int>(StartStages.size());
  if (index < starts) return &StartStages[index];
  // Some loop stage must have pictures. Otherwise MoveNext would skip empty stages for ever, and
  // with no loop stages the remainder below would divide by zero.
  bool goesOn = std::ranges::any_of(LoopStages, [](auto& stage) { return stage.Levels > 0; });
  // With 2 start and 3 loop stages, index 7 gives (7 - 2) % 3 = 2, the third loop stage.
  return goesOn ? &LoopStages[(index - starts) % LoopStages.size()] : nullptr;
}

PineStrikeSave PineStrikeData::Save() const {
  return {CurrentStageIdx, NumCompletedLevels, std::vector(UnappliedStages.begin(), UnappliedStages.end())};
}

void PineStrikeData::Restore(const PineStrikeSave& save) {
  // A save without the list leaves the present progress as it is, the other two fields included.
  if (!save.UnappliedStages) return;
  CurrentStageIdx = std::max(save.CurrentStageIdx, 0);
  NumCompletedLevels = save.NumCompletedLevels;
  UnappliedStages.clear();
  // Negative indices are dropped, since GetStage would read before the first start stage.
  for (int stage : *save.UnappliedStages)
    if (stage >= 0) UnappliedStages.push_back(stage);
}

PineStrikeController::PineStrikeController(const PineStrikeDef& def, PineStrikeData& data,
                                           model::RewardsController& rewards, PineStoryController& library)
    : def(def), data(data), rewards(rewards) {
  completing = library.LevelCompleting.Subscribe([this] { TryMoveNext(); });
}

void PineStrikeController::TryMoveNext() {
  if (IsEnabled()) MoveNext();
}

void PineStrikeController::MoveNext() {
  if (!IsEnabled()) throw std::logic_error("PineStrike выключен");
  auto* stage = def.GetStage(data.CurrentStageIdx);
  while (stage && stage->Levels <= 0) stage = def.GetStage(++data.CurrentStageIdx);
  // For a stage of 3 the third call makes the count 3 and goes on. Once the streak has ended, the
  // count stays as it is.
  if (!stage || ++data.NumCompletedLevels < stage->Levels) return;
  data.UnappliedStages.push_back(data.CurrentStageIdx++);
  data.NumCompletedLevels = 0;
}

int PineStrikeController::GetMaxLevels() const {
  auto* stage = def.GetStage(data.CurrentStageIdx);
  return stage ? stage->Levels : 0;
}

std::optional<PineStrikeController::Earned> PineStrikeController::GetUnappliedReward() {
  // Asking changes the data: indices that no longer lead to a stage are thrown away here.
  auto& stages = data.UnappliedStages;
  while (!stages.empty() && !def.GetStage(stages.front())) stages.pop_front();  // there were more stages once
  if (stages.empty()) return std::nullopt;
  auto* stage = def.GetStage(stages.front());
  return Earned{stage->Reward, stages.front(), stage->Levels};
}

void PineStrikeController::ApplyReward() {
  auto earned = GetUnappliedReward();
  if (!earned) throw std::logic_error("Нет невзятых наград");
  // The stage leaves the queue even if it has no reward, so it can't block those behind it.
  data.UnappliedStages.pop_front();
  if (earned->Reward)
    rewards.Apply(*earned->Reward, analytics::ResourceChangedReason::PineStrikeStageCompleted,
                  std::to_string(earned->StageIdx));
}

}  // namespace library
