/*
 * Shows the track of the pass and plays what has changed since the player last saw it. Activation
 * starts Show, which plays a waiting scene, then the activation, then the new score, and
 * afterwards opens a reward or offers levels for gold. The event holds the real state, while
 * CurrentLevel and IsActivated hold what the page has shown so far, and the items follow the
 * latter. The flag isShowing keeps a second run and the sale buttons out while this goes on.
 * Rewards and purchases are changed in the controller and saved, and the page catches up.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/events/battle_pass/windows.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/time_provider.h"
#include "game/library/library_window.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/model/continual_queue.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenarios.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/preview_items.h"

// The page of the pass: it turns what pictures have brought into levels, light by light, and gives what hangs there.
namespace events {

REFLECT(BattlePassRewardItem, Context, Icon, MiniIcon, Amount, LevelIdx, IsPremium, IsSpecial, IsAchieved, IsTaken,
        IsLocked, IsPurchasable, IsAvailable, OnClick)
REFLECT(BattlePassLevelItem, Context, Number, Light, IsPurchasable, LevelPurchaseBounce, PremiumReward, FreeReward)
REFLECT(NextRewardItem, Context, LevelIdx, Icon, OnClick)
REFLECT(BattlePassEventWindow, ui::Window, Event, CurrentLevel, NextLevel, CurrentExperience, MaxExperience,
        IsActivated, IsCompleted, Experience, Levels, Place, IsLevelsSellingShown, IsLevelsSellingStarted,
        SellLevelsAmount, LevelsSellingPrice, LevelsSellingStartTime, LevelsSellingEndTime, NextReward, HasNextReward,
        OfferScoreMultiplier, CanPreview, OnActivateButtonClick, OnInfoButtonClick, OnLookRewardButtonClick,
        OnPlayButtonClick, OnLevelSellingClick, OnLevelSellingCloseClick, OnLevelSellingPurchaseClick)

REFLECT(BattlePassActivated, IEvent)
REFLECT(BattlePassExperienceChanged, IEvent, OldExperience, NewExperience, MaxExperience, UnappliedExperience,
        CurrencyIcon)
REFLECT(BattlePassLevelChanged, IEvent, OldCurrentLevel, OldExperience, OldMaxExperience, NewCurrentLevel, NewNextLevel,
        NewExperience, NewMaxExperience, MaxLevel, IsLastLevel, UnappliedExperience, CurrencyIcon,
        IsExperiencePurchased)
REFLECT(BattlePassLevelSellingEvent, IEvent, OldCurrentLevel, NewCurrentLevel)
REFLECT(BattlePassLevelSellingStarted, BattlePassLevelSellingEvent)
REFLECT(BattlePassLevelSellingCanceled, BattlePassLevelSellingEvent)
REFLECT(BattlePassLevelSellingSuccess, BattlePassLevelSellingEvent)

static void Save(const char* reason) { Get<state::GameStateController>().Save(reason, true); }
// The id is taken by value because the coroutine may outlive the caller's string. Without a
// tutorial controller it ends at once.
static Task<> PlayLesson(std::string id) {
  if (auto* lessons = Find<ui::ITutorialController>()) co_await lessons->Play(id);
}

// ---- what hangs there ----

static std::string AmountText(const model::Reward& reward) {
  // A single piece needs no number, but a reward measured in time shows its duration even then.
  if (reward->GetAmount() <= 1 && !reward->IsTimeReward()) return "";
  return ui::Given(reward).AmountText;
}

// The parameter has been moved from by the time IsSpecial is worked out, so that reads the member
// RewardDef.
BattlePassRewardItem::BattlePassRewardItem(model::Reward reward, int levelIdx, bool isPremium)
    : RewardDef(std::move(reward)), LevelIdx(levelIdx), IsPremium(isPremium), IsSpecial(events::IsSpecial(RewardDef)) {
  // A level may have nothing on one of its sides. The item exists all the same, so loops over both
  // sides need no check for a missing item.
  if (!RewardDef) return;
  Icon = model::GetIcon(*RewardDef);
  Amount = AmountText(RewardDef);
  if (HasTag(*RewardDef, "HasMiniReward")) MiniIcon = model::GetDefaultIcon(*RewardDef);
}

// Has to run after any change of the three flags, since IsAvailable is stored and not worked out
// when read.
void BattlePassRewardItem::Update() { IsAvailable = IsAchieved && !IsLocked && !IsTaken; }

// IsActivated starts as false while a fresh activation has not been shown yet, so the premium side
// stays locked until ShowActivation has played. The focus is the level to go to first, in place of
// the current one.
BattlePassEventWindow::BattlePassEventWindow(std::optional<int> focus)
    : EventWindow(LayoutPath("BattlePassEventWindow/BattlePassEventWindow")),
      IsActivated(Event->IsActivated && !Event->IsActivatedChanged),
      OfferScoreMultiplier(Event->Balance().OfferScoreMultiplier),
      focus(focus) {
  for (auto& level : Event->Rewards()) {
    auto item = std::make_shared<BattlePassLevelItem>(level.Level);
    auto click = [this](BattlePassRewardItem& reward) { OnBattlePassRewardClick(reward); };
    item->PremiumReward = std::make_shared<BattlePassRewardItem>(level.PremiumReward, level.Level, true);
    item->FreeReward = std::make_shared<BattlePassRewardItem>(level.FreeReward, level.Level, false);
    item->PremiumReward->click = item->FreeReward->click = click;
    Levels.Add(item);
  }
  // Lights what was applied earlier. Score still unapplied is left for ShowScore to play.
  Light(Event->LevelIdx, Event->Score);
}

// Sets the page to a level and the score gathered towards the next. LevelScore[i] is what it takes
// to get from level i - 1 to i, so there must be at least one level and an entry for each.
void BattlePassEventWindow::Light(int level, int score) {
  int last = Levels.Count() - 1;
  auto& needed = Event->Balance().LevelScore;
  CurrentLevel = level;
  NextLevel = std::min(level + 1, last);
  IsCompleted = level >= last;
  MaxExperience = needed.at(std::min(level + 1, last));
  // At the last level there is nothing left to gather, so the bar is shown full whatever score is
  // passed.
  CurrentExperience = IsCompleted ? MaxExperience.Value() : score;
  Experience = Format("{0}/{1}", CurrentExperience.Value(), MaxExperience.Value());
  for (int i = 0; i <= last; ++i) {
    // With level 2, score 30 and needed[3] = 100, levels 0 to 2 get light 1, level 3 gets .3 and
    // the rest 0. The cap of .99 keeps a level that is not reached from looking complete.
    float part = i == level + 1 && needed[i] > 0 ? static_cast<float>(score) / static_cast<float>(needed[i]) : 0;
    Levels[i]->Light = i <= level ? 1 : std::clamp(part, 0.f, .99f);
  }
  UpdateItems();
}

// The level comes as near as possible to the middle of those in sight.
void BattlePassEventWindow::GoTo(int level, bool atOnce) {
  auto* rope = SceneObject() ? SceneObject()->GetBelow<ScrollView>() : nullptr;
  if (!rope) return;
  // The layout has to be up to date before PartInSight is read, for the share in sight depends on
  // the sizes.
  LayoutNow(*SceneObject());
  float all = static_cast<float>(Levels.Count()), inSight = rope->PartInSight().x * all;
  // With 40 levels and 5 in sight, level 10 gives 10.5 - 2.5 = 8 as the first one in sight, and 8
  // of the 35 that can scroll away is a place of about .23.
  float first = static_cast<float>(level) + .5f - inSight / 2;
  // Cleared first, so that going to the same place again is still a change of value after the
  // player has scrolled away.
  Place = std::nullopt;
  // The clamp keeps levels near either end from scrolling past it, and the max avoids a division
  // by zero when all levels are in sight. The second number says whether to jump.
  Place = Vec2(std::clamp(first / std::max(1.f, all - inSight), 0.f, 1.f), atOnce ? 1.f : 0.f);
}

// Compares with the level and activation on the page, not in the event, so rewards open in step
// with the lights. What was taken comes straight from the event.
void BattlePassEventWindow::UpdateItems() {
  for (auto level : Levels)
    for (auto& item : {level->PremiumReward, level->FreeReward}) {
      item->IsAchieved = item->LevelIdx <= CurrentLevel;
      item->IsTaken = Event->IsTaken(item->LevelIdx, item->IsPremium);
      item->IsLocked = item->IsPremium && !IsActivated;
      item->Update();
    }
  UpdateNextReward();
}

// The first one ahead; once there is none, the last that is still to be taken.
int BattlePassEventWindow::GetNextRewardLevelIdx() const {
  // Relies on Levels being in ascending order. At level 5 with special rewards at 3, not taken,
  // and at 8, the answer is 8; without the one at 8 it is 3; with that one taken too it is -1.
  int left = -1;
  for (auto level : Levels)
    for (auto& item : {level->PremiumReward, level->FreeReward}) {
      if (!item->IsSpecial) continue;
      if (level->Number > CurrentLevel) return level->Number;
      if (!item->IsTaken) left = level->Number;
    }
  return left;
}
void BattlePassEventWindow::UpdateNextReward() {
  int index = GetNextRewardLevelIdx();
  // The same level keeps its item, so the frequent calls from UpdateItems do not replace it for
  // nothing.
  if (NextReward && NextReward->LevelIdx == index) return;
  HasNextReward = index >= 0;
  if (!HasNextReward) {
    NextReward = nullptr;
    return;
  }
  auto& level = *Levels[index];
  // When both sides are special, the premium one is shown.
  auto& item = level.PremiumReward->IsSpecial ? level.PremiumReward : level.FreeReward;
  NextReward = std::make_shared<NextRewardItem>(index, item->Icon, [this, index] { GoTo(index); });
}

// ---- what has happened since the last look ----

void BattlePassEventWindow::OnActivated() {
  UpdateItems();
  CloseLevelsSelling();
  // The exchange lets one run start and ignores activations that come while it is under way. Show
  // clears the flag at its exits or leaves that to PlaySeason.
  if (!std::exchange(isShowing, true)) Detach(Show());
}

Task<> BattlePassEventWindow::Show() {
  for (int i = 0; i < 2; ++i) co_await NextFrame();  // the levels have their views then
  // The wish for a certain level holds for one showing; later ones go to the current level.
  GoTo(std::exchange(focus, std::nullopt).value_or(CurrentLevel), true);
  co_await DelayReal(.35);
  if (!IsActive()) {  // thanks for a purchase come first; then it is shown again
    isShowing = false;
    co_return;
  }
  // True means that the page was put away and activated again, so a new run has taken over and
  // this one must not go on beside it.
  if (co_await PlaySeason()) co_return;
  // Comes before the score, so that premium rewards are already unlocked when the new levels light
  // up.
  co_await ShowActivation();
  co_await ShowScore();
  // From here on the player may use the sale buttons, and a new activation may start another run.
  isShowing = false;
  co_await PlayLesson("BattlePassPurchaseTutorial");
  // With a reward window opening there is no further lesson and no offer this time; they get their
  // chance when a later run finds nothing to take.
  if (!IsActive() || TakeNext()) co_return;
  co_await PlayLesson("BattlePassPictureTutorial");
  TryShowLevelsSelling();
}

static BattlePassLevels All(const Collection<BattlePassLevelItem>& levels) {
  BattlePassLevels all;
  for (int i = 0; i < levels.Count(); ++i) all.push_back(levels[i]);
  return all;
}

Task<> BattlePassEventWindow::ShowActivation() {
  if (!Event->IsActivated || !Event->IsActivatedChanged) co_return;
  // Cleared and saved before the show, so a player who leaves in the middle does not see it again.
  // The page's own IsActivated turns true after it.
  Event->IsActivatedChanged = false;
  Save("BattlePassActivated");
  co_await ui::ShowInTurn({[this] { return Emit(BattlePassActivated{.Levels = All(Levels)}); }});
  IsActivated = true;
  UpdateItems();
}

// All of it is the player's and saved before he sees it.
Task<> BattlePassEventWindow::ShowScore() {
  // Remembered before ApplyScore changes the event, as the steps below start from them.
  int from = Event->LevelIdx, before = Event->Score, last = Levels.Count() - 1;
  if (!Event->ApplyScore()) co_return;
  Save("BattlePassScore");
  auto& needed = Event->Balance().LevelScore;
  auto icon = Event->Def().CurrencyPath();
  // At the last level the bar ends full, so the rest is that level's whole need and not the score
  // left over.
  int to = Event->LevelIdx, rest = to == last ? needed[last] : Event->Score.Value();
  // Reset at once, so that score earned by painting later is not shown as bought.
  bool isPurchased = std::exchange(hasPurchasedLevels, false);
  std::vector<ui::Step> steps;
  // One step for each level crossed. From level 3 with 40, where needed[4] = 100 and needed[5] =
  // 120, to level 5 with 10 left: the first step fills 40 to 100 (60 unapplied), the second 0 to
  // 120 and leaves 10.
  for (int level = from + 1; level <= to; ++level) {
    BattlePassLevelChanged change{.OldCurrentLevel = level - 1,
                                  .OldExperience = level == from + 1 ? before : 0,
                                  .OldMaxExperience = needed[level],
                                  .NewCurrentLevel = level,
                                  .NewNextLevel = std::min(level + 1, last),
                                  .NewExperience = level == to ? rest : 0,
                                  .NewMaxExperience = needed[std::min(level + 1, last)],
                                  .MaxLevel = last,
                                  .IsLastLevel = level == last,
                                  .CurrencyIcon = icon,
                                  .IsExperiencePurchased = isPurchased};
    change.UnappliedExperience = change.OldMaxExperience - change.OldExperience;
    // The step runs after the loop has moved on, so it holds its own copy of change.
    steps.push_back([this, change]() -> Task<> {
      GoTo(change.NewCurrentLevel);
      co_await Emit(change);
      Light(change.NewCurrentLevel, change.IsLastLevel ? 0 : change.NewExperience);
      co_await DelayReal(.25);
    });
  }
  // No level was crossed: a single step moves the bar from the old score to the new one.
  if (to == from)
    steps.push_back([=] {
      return Emit(BattlePassExperienceChanged{.OldExperience = before,
                                              .NewExperience = rest,
                                              .MaxExperience = needed[from + 1],
                                              .UnappliedExperience = rest - before,
                                              .CurrencyIcon = icon});
    });
  co_await ui::ShowInTurn(std::move(steps));
  // Whatever the steps have shown, the page ends in the state of the event.
  Light(Event->LevelIdx, Event->Score);
  GoTo(Event->LevelIdx);
}

// One present at a time that comes by itself; the next one follows when its window has closed.
bool BattlePassEventWindow::TakeNext() {
  // Special rewards and clues open without a click; pictures do so if the definition of the pass
  // asks for it.
  auto comesByItself = [this](const model::Reward& reward) {
    return IsSpecial(reward) || Is(reward, "BattlePassClueRewardDef") ||
           (controller.GetDef().ShowPictureImprovements && Is(reward, "RewardedLevelRewardDef"));
  };
  for (auto level : Levels)
    for (auto& item : {level->PremiumReward, level->FreeReward})
      if (item->IsAvailable && comesByItself(item->RewardDef)) {
        GoTo(level->Number);
        TakeReward(*item);
        return true;
      }
  return false;
}

void BattlePassEventWindow::OnBattlePassRewardClick(BattlePassRewardItem& item) {
  // The order of these checks decides the answer. What can be taken is taken, and taken rewards
  // are sorted out next, so that below this point the reward is locked or not yet achieved.
  if (item.IsAvailable) return TakeReward(item);
  if (item.IsTaken) {
    auto* picture = dynamic_cast<library::RewardedLevelRewardDef*>(item.RewardDef.get());
    if (picture) return library::OpenRewardedLevel(picture->LevelId);
    if (!HasTag(*item.RewardDef, "HideTakenHint")) Tell("ui.BattlePassEventWindow.TakenHint");
    return;
  }
  // Furniture can be looked at in its place before.
  if (Is(item.RewardDef, "SlotItemRewardDef"))
    return Detach(world::PreviewItems({item.RewardDef->GetDefaultIconName()}, world::Price()));
  // A locked premium reward leads to the purchase even if its level is not reached, so the last
  // hint is for those that merely lie ahead.
  if (item.IsLocked) return OnActivateButtonClick();
  Tell("ui.BattlePass83Event.EventWindow.NotAchievedHint");
}

// It is given when its window closes: whoever is cut off before finds it here again.
void BattlePassEventWindow::TakeReward(const BattlePassRewardItem& item) {
  // Captures the event and plain values but neither the page nor the item, since the page may be
  // gone when the reward window closes.
  auto give = [run = Event, level = item.LevelIdx, isPremium = item.IsPremium] {
    auto& pass = Get<BattlePassController>();
    if (pass.GetEvent() != run || run->IsTaken(level, isPremium)) return;  // it ended, and all was given
    pass.TakeReward(level, isPremium);
    Save("BattlePassReward");
  };
  CreateRewardWindow(item, give)->SetActive(true);
}

// What was found may be the beginning of a scene, for which the page steps aside. False: there is none.
Task<bool> BattlePassEventWindow::PlaySeason() {
  // The scenarios may be absent, in which case the list stays empty and the page goes on.
  auto* scenes = Find<story::ScenariosController>();
  auto isOfSeason = [](const story::ScenarioDef& scene) { return scene.HasTag("BattlePass"); };
  auto scheduled = scenes ? scenes->GetScheduledScenarios(isOfSeason) : std::vector<const story::ScenarioDef*>();
  // One that could not be played waits for the next visit.
  if (scheduled.empty() || std::exchange(lastScene, scheduled.front()->Id) == scheduled.front()->Id) co_return false;
  // With scenes switched off they are skipped rather than left, or they would stay scheduled.
  if (!IsShowScenarioOnTakeReward()) {
    scenes->SkipScheduledScenarios(isOfSeason);
    co_return false;
  }
  // Held until this coroutine ends, so the queue counts as busy for the whole scene and the return
  // of the page.
  auto othersWait = Get<model::ContinualQueueWatcher>().IsBusy.Hold();  // what else is at home
  SetActive(false);
  scenes->PlayScheduledScenarios(isOfSeason);
  co_await Until([scenes] { return !scenes->IsPlaying(); });
  // Has to come before SetActive(true), or OnActivated would take the old run for a current one
  // and start none.
  isShowing = false;
  SetActive(true);
  co_return true;
}

void BattlePassEventWindow::Tell(const char* text) {
  auto hint = std::make_shared<rewards::HelpHint>(platform::Localize(text));
  auto place = Vec3();
  // Without a rope in the scene the hint appears at the origin.
  if (auto* rope = SceneObject() ? SceneObject()->Find("Rope") : nullptr) place = ui::MiddleOf(*rope);
  Detach(Get<ui::HintManager>().ShowHint(std::move(hint), place, ui::HintAlignment::Bottom, 520, 2));
}

// ---- its buttons ----

void BattlePassEventWindow::OnActivateButtonClick() {
  if (IsActivated) OnInfoButtonClick();
  else ShowBattlePassPurchaseWindow();
}
void BattlePassEventWindow::OnInfoButtonClick() { CreateInfoWindow()->SetActive(true); }
void BattlePassEventWindow::OnLookRewardButtonClick() { PreviewBattlePassRewards(); }
void BattlePassEventWindow::OnPlayButtonClick() {
  // The page is destroyed first, so nothing after this may touch its members.
  Destroy();
  library::ShowLibrary({});
}
// PlayLesson is static and knows nothing of the page, so both lessons can go on after it is gone.
void BattlePassEventWindow::Dispose() {
  Detach(PlayLesson("BattlePassSkinTutorial"));
  Detach(PlayLesson("BattlePassMinionTutorial"));
}

// ---- levels for gold ----

void BattlePassEventWindow::TryShowLevelsSelling() {
  if (ui::IsTutorialPlaying() || controller.GetEvent() != Event) return;  // the season may just have ended
  // Goes before the reads below, so that they see the sale as it stands after activation.
  controller.ActivateLevelsSelling();
  SellLevelsAmount = controller.LevelsForSale();
  LevelsSellingPrice = controller.PriceOfLevels();
  LevelsSellingStartTime = Event->LevelsSellingStartTime;
  LevelsSellingEndTime = controller.LevelsSellingEndTime();
  // Three things must hold: the controller allows the sale, there is at least one level to sell,
  // and its end has not passed.
  IsLevelsSellingShown = controller.IsLevelsSellingAvailable() && SellLevelsAmount > 0 &&
                         LevelsSellingEndTime >= Get<TimeProvider>().GetUtcTime();
}

// At level 7 with 3 for sale, levels 8, 9 and 10 are marked. When the sale is not started, all
// marks go.
void BattlePassEventWindow::MarkLevelsForSale(bool isStarted) {
  IsLevelsSellingStarted = isStarted;
  for (auto level : Levels)
    level->IsPurchasable =
        isStarted && level->Number > CurrentLevel && level->Number <= CurrentLevel + SellLevelsAmount;
}
void BattlePassEventWindow::CloseLevelsSelling() {
  IsLevelsSellingShown = false;
  MarkLevelsForSale(false);
}

// Plays one stage of the sale, chosen by the event type T, and marks the levels afterwards. The
// started stage leaves them marked; the canceled and successful ones clear them.
template <class T>
Task<> BattlePassEventWindow::ShowSale(int sold) {
  T sale;
  sale.OldCurrentLevel = CurrentLevel;
  sale.NewCurrentLevel = CurrentLevel + sold;
  sale.Levels = All(Levels);
  GoTo(sale.NewCurrentLevel);
  // The step refers to the local sale, so it has to be awaited here and not detached.
  co_await ui::ShowInTurn({[&] { return Emit(sale); }});
  MarkLevelsForSale(std::same_as<T, BattlePassLevelSellingStarted>);
}
void BattlePassEventWindow::OnLevelSellingClick() {
  if (!isShowing) Detach(ShowSale<BattlePassLevelSellingStarted>(SellLevelsAmount));
}
void BattlePassEventWindow::OnLevelSellingCloseClick() {
  if (!isShowing) Detach(ShowSale<BattlePassLevelSellingCanceled>(SellLevelsAmount));
}

void BattlePassEventWindow::OnLevelSellingPurchaseClick() {
  if (isShowing || !IsLevelsSellingStarted) return;
  // Too little gold opens the shop and leaves the offer as it is, so the player can come back to
  // it.
  if (!Get<model::ResourcesController>().HasEnough(model::ResourceType::Gold, LevelsSellingPrice))
    return play::OpenShop(model::ResourceType::Gold, "BattlePassEventWindow");
  int sold = controller.PurchaseLevels();
  Save("BattlePassLevels");
  Get<live_events::EventsController>().UpdateExisting();  // nobody is offered lanterns at the end of the way
  // Set by hand because Show is called directly and not through OnActivated; an activation in
  // between then starts no second run. The other flag tells ShowScore that the coming levels were
  // bought.
  isShowing = hasPurchasedLevels = true;
  Detach(ShowPurchase(sold));
}
Task<> BattlePassEventWindow::ShowPurchase(int sold) {
  co_await ShowSale<BattlePassLevelSellingSuccess>(sold);
  CloseLevelsSelling();
  // The lights have not moved yet: Show reaches ShowScore, which applies what is waiting and plays
  // it.
  co_await Show();
}

// ---- the way home behind it ----

// The way in the place of the page: each level lights its part of it, the last one the house.
struct BattlePassWay : Component {
  Ref<Node> Way, House;

  void OnStart() override {
    auto page = Container::Get<ui::HistoryWindowManager>().GetWindow<BattlePassEventWindow>();
    if (!page) return;
    // Called once by hand, as the subscription tells of later changes only.
    Follow(*page);
    changes = page->CurrentLevel.OnChange.Subscribe([this, &page = *page] { Follow(page); });
  }

private:
  void Follow(const BattlePassEventWindow& page) {
    // The parts are numbered from 1 without gaps, since the loop ends at the first name not found.
    // At level 3, Level1 to Level3 are lit.
    for (int i = 1; auto* part = Way->Find("Level" + std::to_string(i)); ++i) part->SetActive(i <= page.CurrentLevel);
    // Levels count from 0, so with 40 of them the house lights up at level 39.
    if (House) House->SetActive(page.CurrentLevel + 1 >= page.Levels.Count());
  }
  Subscription changes;
};
REFLECT(BattlePassWay, Component, Way, House)

}  // namespace events
