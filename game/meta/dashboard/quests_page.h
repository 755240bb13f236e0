#pragma once
#include "game/ads/ads_controller.h"
#include "game/meta/dashboard/dashboard_window.h"
#include "game/story/quests/quests.h"
#include "game/ui/windows/give_window.h"

namespace meta {

// What stands in the lists of the page; each brings its own view.
struct QuestItem : Context, IPageContext {
  std::string Id, Icon, Name, CostIcon;
  std::string FlightId;  // where the stars go that pay for it
  int CostAmount = 0, TotalScenarios = 0, CompletedScenarios = 0;
  bool IsFinished = false, HasSteps = false;
  Property<bool> IsCheapest;
  Event<> Started;

  QuestItem() = default;
  explicit QuestItem(story::QuestData& quest);  // which the player has seen from now on
  void OnStartButtonClick() { Started(); }
};

// Nothing can be started.
struct NoQuestsItem : Context, IPageContext {
  NoQuestsItem() : IPageContext("UI/DashboardWindow/QuestsPage/NoQuestsItem/NoQuestsItem") {}
};

struct DayRewardItem : Context, IPageContext {
  int Day = 0, NumTotalQuests = 0, NumCompletedQuests = 0;
  Collection<ui::Given> Rewards;
  DayRewardItem() = default;
  DayRewardItem(const story::DayDef& day, int index);
};

struct RewardedVideoItem : Context, IPageContext {
  std::string PlacementId;
  bool HasAdTickets = false;
  int GoldReward = 0;
  Event<> Clicked;
  RewardedVideoItem() = default;
  explicit RewardedVideoItem(const ads::AdPlacementDef& placement);
  void OnAdButtonClick() { Clicked(); }
};

struct QuestsPage : DashboardPage {
  Collection<Context> QuestItems, OtherItems;
  static constexpr auto AdPlacementId = "QuestGold";

  QuestsPage() : DashboardPage("UI/DashboardWindow/QuestsPage/QuestsPage", DashboardPageType::Quests) {}

protected:
  void OnShowing() override;

private:
  void AddQuests();
  void AddOthers();
  Task<> Start(QuestItem& item);
  Task<> WatchAd();
  bool isStarting = false;

public:
  engine::Scope scope;
};

}  // namespace meta
