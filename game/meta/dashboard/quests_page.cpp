/*
 * Fills the quests page with cards for quests, the reward of the day and a rewarded video, and
 * starts a quest or an ad when a card is tapped. Both lists are rebuilt from the saved data each
 * time the page is shown. The cards copy what they display and report taps through events, which
 * the page turns into the coroutines Start and WatchAd. Starting a quest ends with Left, which
 * closes the dashboard, while a watched ad leaves the page open under a reward window. A click
 * component for star counters leads to the same dashboard.
 */
#include "game/meta/dashboard/quests_page.h"

#include "engine/async/waits.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "game/analytics/resources.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/meta/main_screen/main_screen_def.h"
#include "game/model/reward_kinds.h"
#include "game/platform/localization.h"
#include "game/story/quests/quests_controller.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/give_window.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/slots.h"

namespace meta {

using analytics::ResourceChangedReason;
using model::ResourceType;
using story::QuestState;

REFLECT(QuestItem, Context, Id, Icon, Name, CostIcon, FlightId, CostAmount, TotalScenarios, CompletedScenarios,
        IsFinished, HasSteps, IsCheapest, OnStartButtonClick)
REFLECT(NoQuestsItem, Context)
REFLECT(DayRewardItem, Context, Day, NumTotalQuests, NumCompletedQuests, Rewards)
REFLECT(RewardedVideoItem, Context, HasAdTickets, GoldReward, OnAdButtonClick)
REFLECT(QuestsPage, DashboardPage, QuestItems, OtherItems)
DASHBOARD_PAGE(QuestsPage, BeforeAll)

// On a counter of stars: a tap leads to what they are for, or to where they come from.
struct SpendStarsOnClick : Component {
  void OnPointerClick(PointerEvent&) override {
    // The window on top decides: over StarInfoWindow a tap does nothing, and over the dashboard it
    // opens StarInfoWindow, since the quests are already in view. Elsewhere the dashboard opens if
    // the definition allows it and some quest can be completed.
    auto top = Container::Get<ui::HistoryWindowManager>().GetCurrentWindow();
    if (top && TypeName(*top) == "StarInfoWindow") return;
    bool leads = Container::Get<MainScreenComponentsDef>().ResourceBarComponent.IsShowQuestsOnStarResourceClick &&
                 !dynamic_cast<DashboardWindow*>(top.get());
    if (leads && Container::Get<story::QuestsController>().CanCompleteAnyQuest())
      ui::Make<DashboardWindow>()->SetActive(true);
    else ui::Window::Open("StarInfoWindow");
  }
};
REFLECT(SpendStarsOnClick, Component)

namespace {

// What was white when the quest began stands there in colour now.
std::string IconOf(const story::QuestData& quest) {
  // A finished quest takes the icon of the item now in the first slot of its last scenario. If
  // that scenario has no slots, or the slot or its item is not found, the icon of the quest itself
  // is used.
  auto& def = quest.Def();
  if (quest.State == QuestState::Finished && !def.Scenarios.back().Slots.empty())
    if (auto* slot = Get<world::SlotsData>().GetSlot(def.Scenarios.back().Slots.front()))
      if (auto* item = Get<world::SlotsData>().GetItemDef(slot->ItemId.Value())) return item->Icon;
  return def.Icon;
}

}  // namespace

// HasSteps reads TotalScenarios, which works because the header declares TotalScenarios earlier;
// members are initialised in the order of declaration, not in the order written here.
QuestItem::QuestItem(story::QuestData& quest)
    : IPageContext("UI/DashboardWindow/QuestsPage/QuestItem/QuestItem"),
      Id(quest.Id),
      Icon(IconOf(quest)),
      Name(platform::Localize(quest.Def().Name)),
      FlightId("Quest/" + quest.Id),
      TotalScenarios(static_cast<int>(quest.Def().Scenarios.size())),
      CompletedScenarios(quest.CurrentScenario),
      IsFinished(quest.State == QuestState::Finished),
      HasSteps(TotalScenarios > 1) {
  // A quest without a cost keeps an amount of 0 and an empty icon, so it also wins the comparison
  // for the cheapest.
  if (auto& cost = quest.Def().Cost) {
    CostIcon = ToLower(EnumName(cost->Type));
    CostAmount = cost->Amount;
  }
  // Making the card is what marks the quest as seen, and DashboardScreenComponent then stops
  // counting it as new.
  quest.IsViewed = true;
}

// The index counts from 0 and the shown day from 1, so index 2 reads as day 3.
DayRewardItem::DayRewardItem(const story::DayDef& day, int index)
    : IPageContext("UI/DashboardWindow/QuestsPage/DayRewardItem/DayRewardItem"),
      Day(index + 1),
      NumTotalQuests(static_cast<int>(day.Quests.size())),
      NumCompletedQuests(Get<story::QuestsController>().CalculateCompletedDayQuests(day)) {
  if (day.Reward)
    for (auto* reward : model::Unpack({day.Reward}))
      Rewards.Add(std::make_shared<ui::Given>(std::shared_ptr<model::RewardDef>(Clone(*reward))));
}

RewardedVideoItem::RewardedVideoItem(const ads::AdPlacementDef& placement)
    : IPageContext("UI/DashboardWindow/QuestsPage/RewardedVideoItem/RewardedVideoItem"),
      PlacementId(placement.Id),
      HasAdTickets(Get<ads::AdsController>().TakesTicket(placement.Id)) {
  // Only the first gold reward that isn't zero is shown: with gold rewards of 50 and 100 the card
  // says 50.
  for (auto& reward : placement.Rewards)
    if (auto* gold = dynamic_cast<model::ResourceRewardDef*>(reward.get());
        gold && gold->ResourceType == ResourceType::Gold && !GoldReward)
      GoldReward = gold->GetAmount();
  Get<ads::AdsController>().UpdatePlacementShowInfo(placement.Id);
}

void QuestsPage::OnShowing() {
  auto& quests = Get<story::QuestsController>();
  // During a tutorial the finished quests go before the list is built, so they get no card.
  // Otherwise they are listed first and removed afterwards; the cards survive that because they
  // hold copies, not references to the quest data.
  if (ui::IsTutorialPlaying()) quests.RemoveFinishedQuests();
  AddQuests();
  AddOthers();
  quests.RemoveFinishedQuests();  // they are to be seen once
}

// Cards follow the order of the active quests, leaving out states other than Ready and Finished.
// The last finished card is selected, or else the last ready one: for Ready, Finished, Ready the
// indices are finished 1 and ready 2, and card 1 is selected.
void QuestsPage::AddQuests() {
  QuestItems.Clear();
  QuestItem* cheapest = nullptr;
  int finished = -1, ready = -1;
  for (auto quest : Get<story::QuestsData>().ActiveQuests) {
    if (quest->State != QuestState::Ready && quest->State != QuestState::Finished) continue;
    auto item = std::make_shared<QuestItem>(*quest);
    // The card owns this event, so the handler holds a raw pointer; a shared one would make the
    // card keep itself alive.
    item->Started.Always([this, item = item.get()] { Detach(Start(*item)); });
    (item->IsFinished ? finished : ready) = QuestItems.Count();
    // The comparison is strict, so of two quests at the same price the earlier one is marked.
    if (!item->IsFinished && (!cheapest || item->CostAmount < cheapest->CostAmount)) cheapest = item.get();
    QuestItems.Add(item);
  }
  if (cheapest) cheapest->IsCheapest = true;
  if (QuestItems.Count() == 0) QuestItems.Add(std::make_shared<NoQuestsItem>());
  QuestItems.SelectItem(finished >= 0 ? finished : ready);
}

void QuestsPage::AddOthers() {
  OtherItems.Clear();
  auto& data = Get<story::QuestsData>();
  if (auto* day = data.GetCurrentDayDef()) OtherItems.Add(std::make_shared<DayRewardItem>(*day, data.CurrentDayIdx));
  auto* placement = Get<ads::AdsDef>().GetPlacementDef(AdPlacementId);
  // Players in a tutorial and newcomers are not offered the video, even when an ad is available.
  bool isTaught = ui::IsTutorialPlaying() || ui::IsNewcomer();
  if (!placement || isTaught || !Get<ads::AdsController>().IsAdAvailable(AdPlacementId)) return;
  auto video = std::make_shared<RewardedVideoItem>(*placement);
  video->Clicked.Always([this] { Detach(ToEnd(WatchAd())); });
  OtherItems.Add(video);
}

// Its price flies to the card; then the scene begins.
Task<> QuestsPage::Start(QuestItem& item) {
  // A second tap during the flight ends here, and so does a tap on a finished quest.
  if (isStarting || item.IsFinished) co_return;
  auto* def = Get<story::QuestsDef>().GetQuestDef(item.Id);
  if (!def) co_return;
  auto cost = def->Cost;
  if (cost && !Get<model::ResourcesController>().HasEnough(cost->Type, cost->Amount)) {
    ui::Window::Open("NoStarsWindow");
    co_return Left();
  }
  isStarting = true;
  InputLock lock;
  // The id is copied before the wait, so nothing after it needs the card, which a refill of the
  // list could have removed.
  auto id = item.Id;
  auto* purse = ui::TweenTarget::Get("ResourceBar/Stars/Icon");
  // The flight needs a star price and both ends on screen; without them the quest starts at once.
  // This method checks the price and shows it flying, but does not spend it itself.
  if (cost && cost->Type == ResourceType::Star && purse && ui::TweenTarget::Get(item.FlightId)) {
    model::StarRewardDef stars;
    stars.Amount = cost->Amount;
    // The counter is shared because stars may still land after the wait has timed out and this
    // coroutine has ended. If 5 stars arrive in shares of 2, 2 and 1, it goes 5, 3, 1, 0 and the
    // wait is over.
    auto left = std::make_shared<int>(cost->Amount);
    ui::FlyReward(ui::MiddleOf(*purse), stars, [left](int share) { *left -= share; }, item.FlightId);
    constexpr double Longest = 3;  // should they get lost
    co_await Until([left, end = Time::Real() + Longest] { return *left <= 0 || Time::Real() > end; });
  }
  isStarting = false;
  // The quest is started before Left is raised, because Left destroys the window this page belongs
  // to.
  Get<story::QuestsController>().StartQuest(id);
  Left();
}

Task<> QuestsPage::WatchAd() {
  auto& ads = Get<ads::AdsController>();
  auto view = co_await ads.UsePlacement(AdPlacementId, ResourceChangedReason::GetGoldByAdTicket);
  // An ad that was not viewed to the end of its placement brings no reward window, and the page
  // stays as it was.
  if (view.Status != ads::AdStatus::Viewed) co_return;
  ui::Make<ui::GiveWindow>("UI/AdWatchedWindow/AdWatchedWindow", view.Rewards)->SetActive(true);
}

}  // namespace meta
