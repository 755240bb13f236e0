/*
 * Turns the rewards of a picture into one large star, a list of cards and three counters. The
 * player owns everything already, so the constructor reads the real amounts and takes the new
 * rewards off again; Land gives them back to the counters share by share. AddReward changes only
 * the cards.
 */
#include "game/paint_screen/finish/game_rewards.h"

#include "game/foundation/container.h"
#include "game/model/economy/resources.h"
#include "game/model/levels.h"
#include "game/model/reward_kinds.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {

REFLECT(GameRewards, Context, Stars, Items, Energy, Gold, Star)

using model::ResourceType;

std::string ChestOf(model::LevelRarity rarity) {
  return rarity == model::LevelRarity::Legendary ? "Gold" : rarity == model::LevelRarity::Rare ? "Silver" : "Bronze";
}

GameRewardItem MakeCard(const model::Reward& reward, std::string view) {
  return std::make_shared<ui::Given>(reward, std::move(view));
}

LEVEL_PART(MidGameRewardProvider, Before("Palette"))

model::Rewards MidGameRewardProvider::GetRewards() const {
  auto* mode = Get<play::LobbyController>().GetGameMode();
  auto rewards = mode ? mode->GetExpectedRewards() : model::Rewards();
  // Parts are asked on every call, so the result follows what they would give at that moment.
  for (auto& part : level.Parts)
    if (auto* provider = dynamic_cast<IGameRewardProvider*>(part.get()))
      std::ranges::copy(provider->GetMidgameRewards(), std::back_inserter(rewards));
  return rewards;
}

GameRewards::GameRewards(const model::Rewards& rewards) {
  auto& owned = Get<model::ResourcesController>();
  Energy = owned.Get(ResourceType::Energy);
  Gold = owned.Get(ResourceType::Gold);
  Star = owned.Get(ResourceType::Star);
  for (auto& reward : rewards) {
    Land(*reward, -reward->GetAmount());
    // Only the first star reward becomes the large star; a further one gets a card.
    if (!star && dynamic_cast<model::StarRewardDef*>(reward.get())) {
      star = reward;
      Stars = reward->GetAmount();
    } else {
      AddReward(reward);
    }
  }
}

void GameRewards::AddReward(const model::Reward& reward) {
  auto group = reward->GetGroupId();
  // Rewards without a group never join, so each has its own card.
  for (auto item : Items)
    if (!group.empty() && item->Reward->GetGroupId() == group) return item->Add(reward->GetAmount());
  Items.Add(MakeCard(reward));
}

void GameRewards::Land(const model::RewardDef& reward, int share) {
  // With 500 gold of which 100 is new, the counter starts at 400, and shares of 60 and 40 bring it
  // to 460 and 500. It stops at 0 if less is owned than was given. Rewards without a counter are
  // ignored.
  if (auto* counter = CounterOf(reward)) *counter = std::max(*counter + share, 0);
}

Property<int>* GameRewards::CounterOf(const model::RewardDef& reward) {
  auto icon = reward.GetDefaultIconName();
  return icon == "gold" ? &Gold : icon == "energy" ? &Energy : icon == "star" || icon == "newStar" ? &Star : nullptr;
}

}  // namespace paint_screen
