/*
 * Runs the playing of an owned picture and works out what it pays. The rewards are computed once
 * in the constructor, shown beforehand, and handed out unchanged by EndGame when the picture is
 * first finished. Two helpers complete definitions and load progress for the cards.
 */
#include "game/library/owned/owned_pictures.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/model/reward_kinds.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"

namespace library {

// The parameter is called def here so that level means the member, already filled; the argument
// itself has been moved from. Rewards come last because their calculation reads owned and level.
OwnedPictureMode::OwnedPictureMode(OwnedPictures& owned, model::LevelDef def, PineConfigurator wayBack,
                                   analytics::EventParams params)
    : owned(owned),
      level(std::move(def)),
      wayBack(std::move(wayBack)),
      params(std::move(params)),
      isAlreadyCompleted(owned.IsCompleted(level.Id)),
      rewards(isAlreadyCompleted ? model::Rewards() : CalculateRewards()) {}

// The star that all bring becomes as many as this one is worth. All that was promised is shown at the end.
model::Rewards OwnedPictureMode::CalculateRewards() const {
  SeededRandom luck(std::hash<std::string>()(level.Id));
  auto common = owned.GetReward();
  model::Rewards all;
  for (auto* part : model::Unpack({common, level.Reward})) {
    if (!Get<model::RewardsController>().CanBeApplied(*part)) continue;
    // A clone, because the draw, the tag and the number of stars must not change the definition.
    auto& reward = *all.emplace_back(Clone(*part));
    reward.Randomize();
    if (!HasTag(reward, "Meta")) reward.Tags.emplace_back("Core");
    if (dynamic_cast<model::StarRewardDef*>(&reward))
      reward.Amount = Get<PineStoryController>().CalculateStarsReward(level);
  }
  std::erase_if(all, [](auto& reward) { return dynamic_cast<model::StarRewardDef*>(reward.get()) && !reward->Amount; });
  return model::Group(all);
}

std::shared_ptr<play::EndGameResult> OwnedPictureMode::EndGame(bool isCompleted) {
  auto result = std::make_shared<play::EndGameResult>();
  if (wayBack) {
    auto library = std::make_shared<IPineEndGameResult>();
    library->PineConfigurator = wayBack;
    result = library;
  }
  result->IsCompleted = isCompleted;
  // Asks owned again instead of isAlreadyCompleted, so a second finish with the same mode pays
  // nothing.
  if (!isCompleted || owned.IsCompleted(level.Id)) return result;
  owned.CompleteLevel(level.Id);
  result->Rewards = rewards;
  Get<model::RewardsController>().ApplyAll(rewards, owned.GetReason());
  return result;
}

void FillIn(model::LevelDef& level) {
  auto picture = painting::LevelOf(level.GetImage());
  // Fills gaps only: a preview or a number of segments that content gives stays.
  if (!level.Preview) level.Preview = picture.Preview;
  if (level.SegmentsCount == 0) level.SegmentsCount = picture.SegmentsCount;
}

void LoadProgress(std::vector<play::LevelDataExt>& levels, const OwnedPictures& owned) {
  for (int i = 0; auto& level : levels) {
    level.Idx = i++;
    level.InProgress = Get<painting::LevelsProgressController>().IsLevelInProgress(level.Def);
    level.IsCompleted = owned.IsCompleted(level.Def.Id);
  }
}

}  // namespace library
