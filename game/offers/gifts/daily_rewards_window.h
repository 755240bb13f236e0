#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/events_manager.h"
#include "game/offers/gifts/daily_rewards.h"
#include "game/ui/windows/give_window.h"

namespace offers {

enum class DailyRewardState { Collected, Current, Closed };

// A day of the week that is shown.
struct DayItem : Context {
  int Day;  // from 1
  int State;
  Collection<ui::Given> Rewards;
  std::string RewardBanner = "Regular";  // or the icon of something special
  DayItem(int day, DailyRewardState state, const model::RewardDef& reward, std::function<void()> click);
  void OnButtonClick() { click(); }

private:
  std::function<void()> click;
};

// One of the things that today brings.
struct DailyRewardItem : ui::Given {
  Property<bool> IsShown, IsTaken;
  Property<Ref<Node>> Image;  // from the view: what flies in, and from where it flies off
  using Given::Given;
};

// A mark on the bar of those who come often.
struct ProgressBarRewardItem : Context {
  int Charge;
  bool IsLastReward;
  Vec2 Position;  // along the bar, x from 0 to 1
  std::string Icon;
  Property<bool> IsClaimed;
  Property<Ref<Node>> LayoutRect;  // from the view
  ProgressBarRewardItem(const DailyRewardsProgressBarRewardDef& reward, int length);
};

// What the calendar tells others, its own view above all: it is open; things for today come out, one after the other;
// they are the player's.
struct DailyRewardsOpened : IEvent {};
struct DailyRewardsTaken : IEvent {};
struct DailyRewardClicked : IEvent {
  std::vector<std::shared_ptr<DailyRewardItem>> RegularRewards, BonusRewards;
  std::shared_ptr<ProgressBarRewardItem> ProgressBarReward;  // the last mark that is reached; may be null
  std::function<void()> OnProgressBarAppear;
};

// The calendar. It shows a week, then what today brings, and closes when that is taken.
struct DailyRewardsWindow : ui::Window {
  static constexpr int ITEMS_COUNT = 7;

  Collection<DayItem> Days;
  Collection<DailyRewardItem> Rewards;  // the day's, then those of the bar
  Collection<ProgressBarRewardItem> ProgressBarRewards;
  Property<bool> CanIncreaseRewards, HasIncreasedReward, IsOpened, IsClaimed, HasAdTickets;
  Property<float> Progress;
  float IncreaseFactor;              // what an ad does to them
  std::string FortuneCookieMessage;  // the key of a saying

  DailyRewardsWindow();
  void OnDayItemClick();
  void OnGetRewardButtonClick();
  void OnIncreaseRewardButtonClick();
  bool OnBackButtonClick() override;  // as the button that goes on

protected:
  void OnActivated() override { Detach(Greet()); }

private:
  Task<> Greet();
  Task<> Open();
  Task<> IncreaseAndClaimRewards();
  bool Claim();  // false: there is nothing to have
  void Leave();  // what was claimed flies to where it belongs
  void ShowCharge(int charge);
  DailyRewardsController& controller;
  int regular = 0, length = 0;  // how many rewards are the day's; of the bar
  bool isBusy = false;
};

}  // namespace offers
