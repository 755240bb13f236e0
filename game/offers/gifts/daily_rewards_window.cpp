/*
 * Presents the calendar and leads the player from the week to today's rewards and out again. The
 * constructor copies all it shows from DailyRewardsController, Open reveals today's rewards
 * through a DailyRewardClicked message, and the two tween nodes at the end turn that message into
 * flying icons. Nothing is given before Claim, which also saves; Leave then only plays the
 * farewell and closes. IsOpened and isBusy keep a repeated tap from starting a step twice.
 */
#include "game/offers/gifts/daily_rewards_window.h"

#include "engine/async/waits.h"
#include "game/analytics/funnel.h"
#include "game/binding/input_lock.h"
#include "game/model/actions.h"
#include "game/model/text_pools.h"
#include "game/platform/warm_up.h"
#include "game/ui/motion/flight.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace offers {

REFLECT(DayItem, Context, Day, State, Rewards, RewardBanner, OnButtonClick)
REFLECT(DailyRewardItem, ui::Given, IsShown, IsTaken, Image)
REFLECT(ProgressBarRewardItem, Context, Charge, IsLastReward, Position, Icon, IsClaimed, LayoutRect)
REFLECT(DailyRewardsOpened, IEvent)
REFLECT(DailyRewardClicked, IEvent)
REFLECT(DailyRewardsTaken, IEvent)
REFLECT(DailyRewardsWindow, ui::Window, Days, Rewards, ProgressBarRewards, CanIncreaseRewards, HasIncreasedReward,
        IsOpened, IsClaimed, HasAdTickets, Progress, IncreaseFactor, FortuneCookieMessage, OnDayItemClick,
        OnGetRewardButtonClick, OnIncreaseRewardButtonClick)
REQUIRED_RESOURCES("DailyRewards", []() -> std::vector<std::string> {
  if (!Get<DailyRewardsController>().IsFeatureUnlocked()) return {};
  return {"UI/DailyRewardsWindow/DailyRewardsWindow"};
})

DayItem::DayItem(int day, DailyRewardState state, const model::RewardDef& reward, std::function<void()> click)
    : Day(day), State(static_cast<int>(state)), click(std::move(click)) {
  // The banner looks at the reward as a whole, while the list below is filled with its single
  // parts.
  if (HasTag(reward, DailyRewardsController::SpecialReward)) RewardBanner = reward.GetDefaultIconName();
  reward.Unpack([this](const model::RewardDef& part) { Rewards.Add(std::make_shared<ui::Given>(Clone(part))); });
}

// Charge is declared before the members computed from it, so it is set first. On a bar of length 3
// the mark for 2 stands at about 0.67, and the mark for 3 at 1, as the last.
ProgressBarRewardItem::ProgressBarRewardItem(const DailyRewardsProgressBarRewardDef& reward, int length)
    : Charge(reward.RequiredCharge),
      IsLastReward(Charge == length),
      Position(static_cast<float>(Charge) / static_cast<float>(length), 0),
      Icon(GetIcon(*reward.Reward)) {}

DailyRewardsWindow::DailyRewardsWindow()
    : IncreaseFactor(Get<DailyRewardsDef>().AdIncreaseFactor), controller(Get<DailyRewardsController>()) {
  HasAdTickets = Get<ads::AdsController>().TakesTicket(controller.GetAdPlacement());
  if (auto saying = Get<model::TextPoolsController>().GetLastText(controller.TextPoolId()); !saying.Texts.empty())
    FortuneCookieMessage = saying.Texts[0];

  // Has to come before the current day is read, as it may begin a new set and reset that day. It
  // throws if the set cannot fill the page.
  auto week = controller.GetDisplayableRewards(ITEMS_COUNT);
  // Day index 9 is place 2 on its page: places 0 and 1 are collected, 2 is current, the rest
  // closed.
  int today = controller.GetCurrentSetDay() % ITEMS_COUNT;
  for (int i = 0; i < ITEMS_COUNT; ++i) {
    auto state = i < today    ? DailyRewardState::Collected
                 : i == today ? DailyRewardState::Current
                              : DailyRewardState::Closed;
    // A tap on whichever day opens today's rewards, so all share one handler.
    Days.Add(std::make_shared<DayItem>(i + 1, state, *week[i], [this] { OnDayItemClick(); }));
  }

  auto& bar = controller.GetProgressBar();
  length = bar.Length();
  std::vector<std::shared_ptr<ProgressBarRewardItem>> marks;
  for (auto& reward : bar.Rewards) marks.push_back(std::make_shared<ProgressBarRewardItem>(reward, length));
  // Definitions may list the marks in any order. Open relies on rising charges to find the last
  // one reached.
  std::ranges::stable_sort(marks, {}, &ProgressBarRewardItem::Charge);
  for (auto& mark : marks) ProgressBarRewards.Add(mark);
  // Read after GetProgressBar, which replaces a full bar and sets the charge to 0.
  ShowCharge(controller.GetBonusCharge());

  for (auto& reward : controller.GetDailyRewards()) Rewards.Add(std::make_shared<DailyRewardItem>(reward));
  regular = Rewards.Count();
  for (auto& reward : controller.GetBonusRewards()) Rewards.Add(std::make_shared<DailyRewardItem>(reward));
  // One reward without the tag is enough to offer the ad; if all are special, it would change
  // nothing.
  for (auto item : Rewards)
    if (!controller.HasWatchedAd() && !HasTag(*item->Reward, DailyRewardsController::SpecialReward))
      CanIncreaseRewards = true;

  Get<analytics::FunnelController>().RegisterStep("DailyRewardsWindowShowed");
  Get<ads::AdsController>().UpdatePlacementShowInfo(controller.GetAdPlacement());
}

void DailyRewardsWindow::ShowCharge(int charge) {
  Progress = static_cast<float>(charge) / static_cast<float>(length);
  for (auto mark : ProgressBarRewards) mark->IsClaimed = charge >= mark->Charge;
}

Task<> DailyRewardsWindow::Greet() {
  while (State() == VisibilityState::Showing) co_await NextFrame();
  co_await Emit(DailyRewardsOpened());
}

void DailyRewardsWindow::OnDayItemClick() {
  if (!IsOpened) Detach(Open());
}

Task<> DailyRewardsWindow::Open() {
  Get<analytics::FunnelController>().RegisterStep("DailyRewardsRewardClaimed");
  IsOpened = true;
  int charge = controller.GetBonusCharge() + 1;  // which it has once today's is taken
  // Held until the coroutine ends, so nothing can be taken while the icons are still flying in.
  InputLock lock;
  co_await NextFrame();  // the view has made room for them
  // The callback lets the bonus animation choose the moment when the bar moves.
  DailyRewardClicked message{.OnProgressBarAppear = [this, charge] { ShowCharge(charge); }};
  for (int i = 0; i < Rewards.Count(); ++i)
    (i < regular ? message.RegularRewards : message.BonusRewards).push_back(Rewards[i]);
  // The marks rise, so the last match wins. With marks at 2 and 3, a charge of 2 picks the first,
  // and a charge of 1 leaves it null.
  for (auto mark : ProgressBarRewards)
    if (mark->Charge <= charge) message.ProgressBarReward = mark;
  co_await Emit(message);
  // Repeated here for the case that no listener has called the callback.
  ShowCharge(charge);
  for (auto item : Rewards) item->IsShown = true;  // also what had no way to fly
}

void DailyRewardsWindow::OnGetRewardButtonClick() {
  // isBusy is not reset when Claim fails, because Claim has then destroyed the window.
  if (!std::exchange(isBusy, true) && Claim()) Leave();
}

void DailyRewardsWindow::OnIncreaseRewardButtonClick() {
  if (isBusy || !CanIncreaseRewards) return;
  // Checked before the ad, so that no view or ticket is spent on a day that can no longer be
  // claimed.
  if (!controller.CanClaimDailyRewards()) return Destroy();
  isBusy = true;
  Detach(IncreaseAndClaimRewards());
}

bool DailyRewardsWindow::OnBackButtonClick() {
  if (IsOpened) OnGetRewardButtonClick();
  else OnDayItemClick();
  return true;
}

Task<> DailyRewardsWindow::IncreaseAndClaimRewards() {
  if (!co_await controller.ShowAd()) {
    // Without a watched ad the player may try again or take the plain rewards.
    isBusy = false;
    co_return;
  }
  // Asked after the ad, for the larger amounts, and before Claim, which moves on to the next day
  // and clears the ad flag.
  auto more = controller.GetDailyRewards();
  for (auto& reward : controller.GetBonusRewards()) more.push_back(reward);
  if (!Claim()) co_return;  // saved together with the ticket that it has cost
  HasIncreasedReward = true;
  // `more` is in the order in which the constructor filled Rewards, the day's first and then the
  // bar's, so equal indices belong together.
  for (int i = 0; i < Rewards.Count() && i < std::ssize(more); ++i) Rewards[i]->Set(more[i]);
  {
    InputLock lock;
    co_await Delay(.9);
  }
  Leave();
}

// On false the window is already destroyed and the caller must stop. On success the claim, the new
// saying and the save follow without a wait, so the rewards are stored before any farewell
// animation.
bool DailyRewardsWindow::Claim() {
  if (!controller.CanClaimDailyRewards()) {  // the clock was wrong, and has been set meanwhile
    Destroy();
    return false;
  }
  Get<analytics::FunnelController>().RegisterStep("DailyRewardsWindowDestroyed");
  controller.ClaimDailyRewards();
  Get<model::TextPoolsController>().GetNewText(controller.TextPoolId());  // for tomorrow
  Get<state::GameStateController>().Save("DailyRewards");
  return true;
}

void DailyRewardsWindow::Leave() {
  IsClaimed = true;
  for (auto item : Rewards)
    if (Node* image = item->Image->Get()) {
      // Only a picture: the reward itself was given in Claim. Items without a node in the view are
      // passed over.
      ui::FlyReward(ui::MiddleOf(*image), *item->Reward);
      item->IsTaken = true;
    }
  Emit(DailyRewardsTaken());
  Destroy();
}

namespace {

struct ShowDailyRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать и выдать пользователю ежедневные награды"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    if (!Get<DailyRewardsController>().CanClaimDailyRewards()) co_return model::ActionResult::Skipped;
    auto window = ui::Make<DailyRewardsWindow>();
    window->SetActive(true);
    // The action lasts as long as the window, so a caller that awaits it does not start its next
    // action on top.
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowDailyRewardsActionDef, model::ActionDef)

// The icon of a reward flies from somewhere to its place on its card.
Task<> FlyIn(std::shared_ptr<DailyRewardItem> item, Vec3 from, Vec3 side) {
  Node* icon = item->Image->Get();
  // Without a node there is nothing to move; IsShown stays false until Open sets it at the end.
  if (!icon) co_return;
  // The destination has to be read before the icon is moved. It is shown only once it is small and
  // at its start, or it would flash in its final place.
  Vec3 to = icon->Position();
  icon->SetPosition(from);
  icon->SetLocalScale({.3f, .3f, 1});
  item->IsShown = true;
  Tween::Scale(*icon, 1, .45f).With(Ease::OutBack);
  co_await ui::Fly(*icon, [to] { return to; }, side, {.Seconds = .45f, .Progress = Curve::Of(Ease::OutQuad)});
}

}  // namespace

// Today's things come out of `startPosition`, to the left and the right by turns.
struct DailyRewardEffectTweenNode : ui::TweenNode {
  Ref<Node> startPosition;
  float Interval = .12f, Swing = 1;
  Task<> Play(ui::TweenArgs arg) override {
    std::vector<Task<>> flights;
    // With Swing 1 the sides run -1, 1, -1 and so on.
    float side = -Swing;
    for (auto& item : arg.Cast<DailyRewardClicked>()->RegularRewards) {
      flights.push_back(FlyIn(item, ui::MiddleOf(*startPosition), {side, 0, 0}));
      side = -side;
      co_await Delay(Interval);
    }
    co_await All(std::move(flights));
  }
};
REFLECT(DailyRewardEffectTweenNode, ui::TweenNode, startPosition, Interval, Swing)

// The bar fills, and what it brings comes from the mark that it has reached.
struct DailyBonusRewardEffectTweenNode : ui::TweenNode {
  float rewardEffectDelay = .5f;
  Task<> Play(ui::TweenArgs arg) override {
    // A copy, which keeps the items and the mark alive across the waits below.
    auto message = *arg.Cast<DailyRewardClicked>();
    // Called before the early return, as the bar also grows on days without a bonus.
    message.OnProgressBarAppear();
    if (message.BonusRewards.empty()) co_return;
    co_await Delay(rewardEffectDelay);
    std::vector<Task<>> flights;
    // Without a mark, or a node for it, the icons start from this node's own position.
    Node* mark = message.ProgressBarReward ? message.ProgressBarReward->LayoutRect->Get() : nullptr;
    for (auto& item : message.BonusRewards)
      flights.push_back(FlyIn(item, mark ? ui::MiddleOf(*mark) : Object().Position(), {1, 0, 0}));
    co_await All(std::move(flights));
  }
};
REFLECT(DailyBonusRewardEffectTweenNode, ui::TweenNode, rewardEffectDelay)

}  // namespace offers
