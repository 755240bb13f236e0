#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/model/rewards.h"
#include "game/paint_screen/level.h"
#include "game/ui/windows/give_window.h"

namespace model {
enum class LevelRarity;
}

// What a picture brings, as players see it. They have it already.
namespace paint_screen {

std::string ChestOf(model::LevelRarity rarity);  // "Bronze", "Silver" or "Gold"

// A card at the end of a picture. Features may give it a view of its own.
using GameRewardItem = std::shared_ptr<ui::Given>;
GameRewardItem MakeCard(const model::Reward& reward, std::string view = "UI/Finish/Reward");

// For parts of the level that give something, too.
struct IGameRewardProvider {
  virtual ~IGameRewardProvider() = default;
  virtual std::vector<GameRewardItem> GetRewards() = 0;      // at the end
  virtual model::Rewards GetMidgameRewards() { return {}; }  // on the way there
};

// What is in the chest while the picture is painted: its own rewards, and those of other parts.
struct MidGameRewardProvider : LevelPart {
  Level& level;
  explicit MidGameRewardProvider(Level& level) : level(level) {}
  model::Rewards GetRewards() const;
};

// All that lies there at the end of a picture. Who gives more while it does, puts a button into Extras and adds what
// the player has got by it.
struct GameRewards : Context {
  Property<int> Stars;  // one large star, with their number if there are more
  Collection<ui::Given> Items;
  Property<int> Energy, Gold, Star;  // what the player's counters say: what is new comes once it has landed

  Ref<Node> Extras;
  Ref<Node> Offer;  // room for one line below the picture

  explicit GameRewards(const model::Rewards& rewards = {});
  void AddReward(const model::Reward& reward);
  void Land(const model::RewardDef& reward, int share);
  const model::Reward& StarReward() const { return star; }  // null when there is none

private:
  Property<int>* CounterOf(const model::RewardDef& reward);
  model::Reward star;
};

}  // namespace paint_screen
