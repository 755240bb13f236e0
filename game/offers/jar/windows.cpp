/*
 * Runs the jar's windows and announces their key moments as events that are awaited before the
 * windows go on. After a picture, JarAfterPicture picks the plain game-over window, the one that
 * also offers the subscription, or none, and keeps a weak hold on it to close it together with the
 * level part. Both game-over windows share Fill, which reports the new amount and then shows it;
 * they differ in whether they close by themselves. Buying completes the jar's event, emits its own
 * event, and only then confirms, calls back and closes.
 */
#include "game/offers/jar/windows.h"

#include "engine/async/waits.h"
#include "game/foundation/events_manager.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"
#include "game/offers/subscription/subscription_windows.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/rewards/confirmations.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/give_window.h"

namespace offers {

using live_events::EventsController;

// The coin is about to fall into it.
struct PiggyBankGameOverShown : IEvent {
  int Capacity = 0, Amount = 0;  // with the coin
  // WasFull means that the amount did not change with this picture; the other two compare the new
  // amount with the limits. With a capacity of 1000 and a threshold of 500, going from 450 to 530
  // gives false, false, true, and staying at 1000 gives true, true, true.
  bool WasFull = false, IsFull = false, IsFilled = false;
};
REFLECT(PiggyBankGameOverShown, IEvent, Capacity, Amount, WasFull, IsFull, IsFilled)
struct PiggyBankPurchased : IEvent {
  float Capacity = 0, NewAmount = 0;
};
REFLECT(PiggyBankPurchased, IEvent, Capacity, NewAmount)

REFLECT(PiggyBankWindow, live_events::SalesWindow, Amount, Capacity, FillThreshold, Cost, OnInfoButtonClick,
        OnPurchaseButtonClick, OnCloseButtonClick)
REFLECT(PiggyBankInfoWindow, ui::Window, Capacity, FillThreshold, OnBackgroundClick)
REFLECT(PiggyBankGameOverWindow, ui::Window, Amount, EndTime, Capacity, FillThreshold, Reward, ShownAmount, HasCoin,
        OnOpenButtonClick)
REFLECT(NewGameOverWindow, PiggyBankGameOverWindow, IsCashboxActive, IsOffered, OnMoreClick)

PiggyBankWindow::PiggyBankWindow(const std::shared_ptr<CashboxEventData>& of, std::function<void()> onPurchase)
    : SalesWindow({}, of, 0), JarContext(of), onPurchase(std::move(onPurchase)) {
  if (auto price = Get<model::InAppsController>().GetProductMetadata(jar->Def().ProductId)) Cost = price->Price;
}
void PiggyBankWindow::OnInfoButtonClick() { ui::Make<PiggyBankInfoWindow>(jar)->SetActive(true); }

Task<> PiggyBankWindow::Purchase() {
  auto& events = Get<EventsController>();
  auto& id = jar->RecordDef->Id;
  if (!jar->CanBePurchased() || Get<model::InAppsController>().IsProcessing) co_return;
  if (!IsRunning()) co_return Destroy();  // it was put away meanwhile
  if (!Tell(co_await events.TryCompleteEvent(id), jar->Def().ProductId))
    co_return ui::Make<rewards::PurchaseFailedWindow>()->SetActive(true);
  // NewAmount is left at its default of 0. The event is awaited first, so the confirmation, the
  // callback and the closing come after it.
  co_await ui::ShowInTurn({[this] { return Emit(PiggyBankPurchased{.Capacity = static_cast<float>(Capacity)}); }});
  rewards::TellOfPurchase(true, rewards::PurchaseWindowType::PiggyBank);
  if (onPurchase) onPurchase();
  Destroy();
}

PiggyBankInfoWindow::PiggyBankInfoWindow(const std::shared_ptr<CashboxEventData>& of) : JarContext(of) {}

// Either pointer may be null: a missing coin gives a reward of 0, and a missing jar a shown amount
// of 0.
PiggyBankGameOverWindow::PiggyBankGameOverWindow(const std::shared_ptr<CashboxEventData>& of, const model::Reward& coin,
                                                 std::string view)
    : Window(std::move(view)),
      JarContext(of),
      Reward(coin ? coin->GetAmount() : 0),
      ShownAmount(jar ? jar->PreviousAmount.Value() : 0) {}
void PiggyBankGameOverWindow::OnOpenButtonClick() {
  if (!jar || IsDestroyed()) return;
  auto leave = [self = weak_from_this()] {  // it may have gone by itself while the player was at the store
    if (auto window = self.lock()) static_cast<PiggyBankGameOverWindow&>(*window).Destroy();
  };
  // The purchase window keeps the callback, so a strong pointer in it would hold this window alive
  // for as long.
  ui::Make<PiggyBankWindow>(jar, leave)->SetActive(true);
}
void PiggyBankGameOverWindow::OnActivated() {
  // exchange returns the old value, so only the first activation starts the sequence. Without the
  // flag, a second activation would fill the jar and count down to closing once more.
  if (!std::exchange(isShown, true)) Detach(Show());
}

Task<> PiggyBankGameOverWindow::Show() {
  co_await Fill();
  co_await Delay(1.4);
  Destroy();
}
Task<> PiggyBankGameOverWindow::Fill() {
  co_await Delay(.35);
  // Both numbers are read once, before the wait below, so the event and the amount shown
  // afterwards agree even if the jar changes in between.
  int before = ShownAmount, now = *Amount;
  co_await Emit(PiggyBankGameOverShown{.Capacity = Capacity,
                                       .Amount = now,
                                       .WasFull = before == now,
                                       .IsFull = now >= Capacity,
                                       .IsFilled = now >= FillThreshold});
  ShownAmount = now;
  HasCoin = true;
}

// Without a coin the base gets no jar either, so its amounts stay 0 and IsCashboxActive is false.
// The base is built before that flag, which therefore reads the final jar.
NewGameOverWindow::NewGameOverWindow(const std::shared_ptr<CashboxEventData>& of, const model::Reward& coin)
    : PiggyBankGameOverWindow(coin ? of : nullptr, coin, "UI/PiggyBankGameOverWindow/NewGameOverWindow"),
      IsCashboxActive(jar != nullptr) {}
// Unlike the base, this does not close the window at the end; JarAfterPicture does so when it is
// destroyed.
Task<> NewGameOverWindow::Show() {
  if (IsCashboxActive) co_await Fill();
}
void NewGameOverWindow::OnMoreClick() { ui::Make<VipSubscriptionModel>("SubscriptionWindow")->SetActive(true); }

namespace {

struct JarAfterPicture : paint_screen::LevelPart {
  explicit JarAfterPicture(paint_screen::Level& level)
      : shown(level.RewardsShown.Subscribe([this](paint_screen::GameRewards* rewards) { Show(*rewards); })) {}
  // The pointer is weak because the plain window may have closed by itself long before; then there
  // is nothing left to do.
  ~JarAfterPicture() override {
    if (auto open = window.lock()) open->Destroy();
  }

private:
  void Show(const paint_screen::GameRewards& rewards) {
    auto jar = FindCashbox();
    model::Reward coin;
    // The loop runs to the end, so of several matching rewards the last one is kept. Without a
    // jar, coin stays empty.
    for (auto item : rewards.Items)
      if (auto given = std::dynamic_pointer_cast<ui::Given>(item); jar && given && IsCashboxReward(*given->Reward))
        coin = given->Reward;
    std::shared_ptr<PiggyBankGameOverWindow> made;
    // With the subscription on offer a window is made even without a coin. Otherwise a coin is
    // needed, and if there is none, made stays null and no window opens.
    if (Get<SubscriptionDef>().VipSubscriptionEnabled && !model::HasSubscription())
      made = ui::Make<NewGameOverWindow>(jar, coin);
    else if (coin) made = ui::Make<PiggyBankGameOverWindow>(jar, coin);
    if (made) made->SetActive(true);
    window = made;
  }
  Subscription shown;
  std::weak_ptr<ui::Window> window;
};
LEVEL_PART(JarAfterPicture, After("Finish"))

struct ShowPiggyBankWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно свиньи-копилки"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto jar = FindCashbox();
    return jar ? ui::Make<PiggyBankWindow>(jar) : nullptr;
  }
};
REFLECT(ShowPiggyBankWindowDef, model::ActionDef)

}  // namespace
}  // namespace offers
