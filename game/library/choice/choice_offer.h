#pragma once
#include "game/foundation/lineup.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/event_def.h"
#include "game/model/economy/cooldowns.h"

// Of each pair of pictures the player keeps one; those he has kept are sold together, and hang as a pack of his own on
// the shelf. Its product brings {"$Type": "ChoiceOfferRewardDef"}.
namespace library {

// What an event gives just now isn't among the pairs: nobody pays for what he can win.
inline foundation::Lineup<model::Rewards (*)()> prizesToWin;

struct ChoiceOfferDef {
  bool IsEnabled = false;
  std::string LevelCategoryId;  // the set from which they come
  std::string ProductId;
  int Discount = 0;  // in percent, as the window shows it
  std::string CooldownId;
  model::Restrictions Restrictions;
  live_events::Schedule Schedule;
  int OfferLevelsAmount = 0;  // an even number
};

struct ChoiceOfferData {
  int OpensCounter = 0;
  std::vector<std::string> OfferedLevelIds;   // of this time: to look again brings no better ones
  std::int64_t EndTime = 0;                   // of this time
  std::vector<std::string> SelectedLevelIds;  // what the player is about to pay for
};

struct SelectedOffer {
  int Id = 0;
  std::vector<std::string> AcquiredLevelIds, CompletedLevelIds;
};
struct SelectedLevelsData {
  std::vector<SelectedOffer> AcquiredOffers;
  std::vector<std::string> LowPriorityIds;  // once passed over: they come last
  bool IsAcquired(const std::string& levelId) const;
};

class ChoiceOfferController {
public:
  ChoiceOfferController(ChoiceOfferDef& def, ChoiceOfferData& data, SelectedLevelsData& selected,
                        RewardedLevelsController& levels, model::CooldownsController& cooldowns,
                        foundation::TimeProvider& time)
      : def(def), data(data), selected(selected), levels(levels), cooldowns(cooldowns), time(time) {}
  const ChoiceOfferDef& Def() const { return def; }
  bool CanShowOffer() const;
  std::vector<model::LevelDef> GetLevelsPool() const;  // those that can still be offered
  std::vector<model::LevelDef> GetOfferPool();         // those of this time, pair by pair
  std::int64_t GetEndTime() const;
  // Before anybody pays: the store's yes gives just these, also after a kill.
  void SetSelected(std::vector<std::string> levelIds) { data.SelectedLevelIds = std::move(levelIds); }
  void SaveSelectedOffer();  // it is paid

private:
  int Amount() const { return def.OfferLevelsAmount / 2 * 2; }
  ChoiceOfferDef& def;
  ChoiceOfferData& data;
  SelectedLevelsData& selected;
  RewardedLevelsController& levels;
  model::CooldownsController& cooldowns;
  foundation::TimeProvider& time;
};

void ShowChoiceOffer();

}  // namespace library

#define PRIZES_TO_WIN(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::library::prizesToWin.Add(__VA_ARGS__);
