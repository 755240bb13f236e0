/*
 * Works out which steps of a track a score has reached and gives their rewards in order. `taken`
 * counts the steps already given and so is also the index of the next one. TakeAll collects
 * rewards and leaves applying them to its caller, while Track::Take applies, saves and shows a
 * single one.
 */
#include "game/meta/events/track.h"

#include "game/foundation/container.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace meta {

REFLECT(TrackStepDef, void, Score, Reward)
REFLECT(TrackStep, Context, Number, Score, Amount, Icon, IsTaken, IsReady)
REFLECT(Track, Context, Steps, IsReady, Most)

bool CanTake(const TrackDef& track, int score, int taken) {
  // The bound is tested first, so a finished or empty track is never read past its end.
  return taken < std::ssize(track) && score >= track[taken].Score;
}
model::Rewards TakeAll(const TrackDef& track, int score, Property<int>& taken) {
  model::Rewards all;
  // With scores 10, 20, 30, a score of 25 and `taken` 0, this gives two steps and leaves `taken`
  // at 2. A step without a reward adds nothing but is still passed.
  for (; CanTake(track, score, taken); taken += 1)
    if (auto& reward = track[taken].Reward) all.push_back(reward);
  return all;
}

TrackStep::TrackStep(int number, const TrackStepDef& def)
    : Number(number), Score(def.Score), Amount(def.Reward ? def.Reward->GetAmount() : 0) {
  if (def.Reward) Icon = GetIcon(*def.Reward);
}

// Keeps references to all three, so they must outlive the Track.
Track::Track(const TrackDef& def, Property<int>& score, Property<int>& taken) : def(def), score(score), taken(taken) {
  for (auto& step : def) Steps.Add(std::make_shared<TrackStep>(Steps.Count() + 1, step));
  Most = def.empty() ? 1 : def.back().Score;
  scored = score.OnChange.Subscribe([this] { Update(); });
  moved = taken.OnChange.Subscribe([this] { Update(); });
  Update();
}

void Track::Update() {
  IsReady = CanTake(def, score, taken);
  for (int i = 0; i < Steps.Count(); ++i) {
    Steps[i]->IsTaken = i < taken;
    // At most one step is ready, even if the score reaches several.
    Steps[i]->IsReady = i == taken && IsReady;
  }
}

void Track::Take(analytics::ResourceChangedReason reason, const std::string& params) {
  if (!CanTake(def, score, taken)) return;
  auto& reward = def[taken].Reward;
  taken += 1;
  Get<model::RewardsController>().ApplyAll({reward}, reason, params);
  Get<state::GameStateController>().Save("TrackStep:" + params, true);
  auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), rewards::SingleRewards(reward));
  window->NeedToPlayEffect = true;
  window->SetActive(true);
}

}  // namespace meta
