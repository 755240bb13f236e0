#pragma once
#include "game/events/battle_pass/battle_pass.h"
#include "game/meta/events/event_window.h"
#include "game/ui/windows/give_window.h"

// The windows of the pass. Up to its 72nd edition they have the first layout, whose views end with UI1; this is the one
// place that knows.
namespace events {

using ui::Window;

int GetBattlePassVersion();  // 90 of "BattlePass90Event"; 0 for one without a number
bool IsUI2();
bool IsShowScenarioOnTakeReward();                // the season's scenes
std::string LayoutPath(const std::string& view);  // with UI1 at its end, if the running pass wants that

bool CanPreviewRewards();
void PreviewBattlePassRewards();  // what is open comes back afterwards

// One present of the track.
struct BattlePassRewardItem : Context {
  const model::Reward RewardDef;
  std::string Icon, Amount;
  std::string MiniIcon;  // what comes with it, if it has the tag HasMiniReward
  int LevelIdx;
  bool IsPremium, IsSpecial;
  Property<bool> IsAchieved, IsTaken, IsLocked, IsPurchasable;
  Property<bool> IsAvailable;  // waits for a tap
  std::function<void(BattlePassRewardItem&)> click;

  BattlePassRewardItem(model::Reward reward, int levelIdx, bool isPremium);
  void Update();
  void OnClick() { click(*this); }
};

struct BattlePassLevelItem : Context {
  int Number;
  Property<float> Light;  // how much of its score there is, from 0 to 1
  Property<bool> IsPurchasable;
  Property<bool> LevelPurchaseBounce;  // for views
  std::shared_ptr<BattlePassRewardItem> PremiumReward, FreeReward;
  explicit BattlePassLevelItem(int number) : Number(number) {}
};

using BattlePassLevels = std::vector<std::shared_ptr<BattlePassLevelItem>>;

// The large present that comes next.
struct NextRewardItem : Context {
  int LevelIdx;
  std::string Icon;
  std::function<void()> click;
  NextRewardItem(int levelIdx, std::string icon, std::function<void()> click)
      : LevelIdx(levelIdx), Icon(std::move(icon)), click(std::move(click)) {}
  void OnClick() { click(); }
};

// ---- what the page tells its view, which shows it before the page takes it over ----

struct BattlePassActivated : IEvent {
  BattlePassLevels Levels;
};
struct BattlePassExperienceChanged : IEvent {  // within a level
  int OldExperience = 0, NewExperience = 0, MaxExperience = 0;
  int UnappliedExperience = 0;  // so many have come
  std::string CurrencyIcon;
};
struct BattlePassLevelChanged : IEvent {  // one for each level that is reached
  int OldCurrentLevel = 0, OldExperience = 0, OldMaxExperience = 0;
  int NewCurrentLevel = 0, NewNextLevel = 0, NewExperience = 0, NewMaxExperience = 0;
  int MaxLevel = 0;
  bool IsLastLevel = false;
  int UnappliedExperience = 0;
  std::string CurrencyIcon;
  bool IsExperiencePurchased = false;
};
struct BattlePassLevelSellingEvent : IEvent {
  int OldCurrentLevel = 0, NewCurrentLevel = 0;  // those in between are for sale
  BattlePassLevels Levels;
};
struct BattlePassLevelSellingStarted : BattlePassLevelSellingEvent {};
struct BattlePassLevelSellingCanceled : BattlePassLevelSellingEvent {};
struct BattlePassLevelSellingSuccess : BattlePassLevelSellingEvent {};

struct BattlePassEventWindow : meta::EventWindow<BattlePassEventData> {
  Property<int> CurrentLevel, NextLevel, CurrentExperience, MaxExperience;
  Property<bool> IsActivated, IsCompleted;
  Property<std::string> Experience;  // "4/20"
  Collection<BattlePassLevelItem> Levels;
  Property<std::optional<Vec2>> Place;  // of the levels that are in sight
  VariableContext<NextRewardItem> NextReward;
  Property<bool> HasNextReward;
  int OfferScoreMultiplier = 1;
  bool CanPreview = CanPreviewRewards();

  // Levels for gold
  Property<bool> IsLevelsSellingShown, IsLevelsSellingStarted;  // started: those levels are marked
  Property<int> SellLevelsAmount, LevelsSellingPrice;
  Property<std::int64_t> LevelsSellingStartTime, LevelsSellingEndTime;

  explicit BattlePassEventWindow(std::optional<int> focus = {});
  void OnActivateButtonClick();
  void OnInfoButtonClick();
  void OnLookRewardButtonClick();
  void OnPlayButtonClick();
  void OnLevelSellingClick();
  void OnLevelSellingCloseClick();
  void OnLevelSellingPurchaseClick();

protected:
  void OnActivated() override;
  void Dispose() override;

private:
  BattlePassController& controller = Get<BattlePassController>();
  std::optional<int> focus;
  bool isShowing = false, hasPurchasedLevels = false;
  std::string lastScene;

  Task<> Show();
  Task<> ShowActivation();
  Task<> ShowScore();
  bool TakeNext();
  void OnBattlePassRewardClick(BattlePassRewardItem& item);
  void TakeReward(const BattlePassRewardItem& item);
  Task<bool> PlaySeason();
  void Light(int level, int score);
  void UpdateItems();
  void UpdateNextReward();
  int GetNextRewardLevelIdx() const;
  void GoTo(int level, bool atOnce = false);
  void Tell(const char* text);
  void TryShowLevelsSelling();
  void MarkLevelsForSale(bool isStarted);
  template <class T>
  Task<> ShowSale(int sold);
  Task<> ShowPurchase(int sold);
  void CloseLevelsSelling();
};

std::shared_ptr<Window> CreateEventWindow();
void OpenEventWindow();  // unless it is open
std::shared_ptr<Window> CreateStartWindow();
std::shared_ptr<Window> CreateBattlePassComingEndWindow();  // null in the first layout

// The golden pass, or its offer, whichever there is now. Null when it is the player's already.
std::shared_ptr<Window> CreatePurchaseWindow();
std::shared_ptr<Window> ShowBattlePassPurchaseWindow();  // null: the store can't be reached, and the player knows

std::shared_ptr<Window> CreateInfoWindow();
std::shared_ptr<Window> CreatePremiumInfoWindow(bool showOpenButton);

// Shows a present, and gives it when it closes.
std::shared_ptr<Window> CreateRewardWindow(const BattlePassRewardItem& item, std::function<void()> give);

}  // namespace events
