/*
 * Shows the player's jar of gold in three windows: one to buy it, one with its limits, and one
 * that appears when a picture is finished. JarAfterPicture listens for the level's rewards and, if
 * one belongs to the jar, opens the game-over window, which plays the coin's flight and then
 * closes itself. The purchase window opens from there or from an action; a successful purchase
 * completes the jar's event, shows the gold and runs the opener's callback. The windows share one
 * jar object, so their amounts have a single source.
 */
#include "game/offers/jar/piggy_bank_windows.h"

#include "engine/async/waits.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/rewards/confirmations.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/moving_effect.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/give_window.h"

namespace offers {

using live_events::EventsController;
REFLECT(PiggyBankWindow, ui::Window, Amount, EndTime, Capacity, FillThreshold, Cost, OnInfoButtonClick,
        OnPurchaseButtonClick, OnCloseButtonClick)
REFLECT(PiggyBankInfoWindow, ui::Window, Capacity, FillThreshold, OnBackgroundClick)
REFLECT(PiggyBankGameOverWindow, ui::Window, Amount, EndTime, Capacity, FillThreshold, Reward, ShownAmount, HasCoin,
        OnOpenButtonClick)

PiggyBankWindow::PiggyBankWindow(const std::shared_ptr<CashboxEventData>& of, std::function<void()> onPurchase)
    : JarContext(of), onPurchase(std::move(onPurchase)) {
  // Without metadata for the product, Cost stays an empty string.
  if (auto price = Get<model::InAppsController>().GetProductMetadata(jar->Def().ProductId)) Cost = price->Price;
}
void PiggyBankWindow::OnInfoButtonClick() { ui::Make<PiggyBankInfoWindow>(jar)->SetActive(true); }

Task<> PiggyBankWindow::Purchase() {
  auto& events = Get<EventsController>();
  auto& id = jar->RecordDef->Id;
  if (!jar->CanBePurchased() || Get<model::InAppsController>().IsProcessing) co_return;
  // The controller must still hold this very jar under the id. If it holds another object or none,
  // the window closes before a purchase is started.
  if (events.GetEvent(id) != jar) co_return Destroy();  // it was put away meanwhile
  // A failed purchase leaves this window open, since Destroy is reached only after success.
  if (!co_await events.TryCompleteEvent(id)) co_return ui::Make<rewards::PurchaseFailedWindow>()->SetActive(true);
  auto gold = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  gold->Amount = jar->Amount;
  rewards::CreatePurchaseSucceedWindow(rewards::PurchaseWindowType::PiggyBank, {gold})->SetActive(true);
  if (onPurchase) onPurchase();
  Destroy();
}

PiggyBankInfoWindow::PiggyBankInfoWindow(const std::shared_ptr<CashboxEventData>& of) : JarContext(of) {}

// Both the jar and the coin must exist, as they are dereferenced here. The base is built first, so
// jar already names its member when ShownAmount reads it.
PiggyBankGameOverWindow::PiggyBankGameOverWindow(const std::shared_ptr<CashboxEventData>& of, const model::Reward& coin)
    : JarContext(of), Reward(coin->GetAmount()), ShownAmount(jar->PreviousAmount.Value()) {}
void PiggyBankGameOverWindow::OnOpenButtonClick() {
  if (!IsDestroyed()) ui::Make<PiggyBankWindow>(jar, [this] { Destroy(); })->SetActive(true);
}
void PiggyBankGameOverWindow::OnActivated() { Detach(Show()); }

Task<> PiggyBankGameOverWindow::Show() {
  co_await Delay(.35);
  auto view = LoadNow<Template>("Effects/JarCoin");
  auto *from = SceneObject()->Find("Jar/From"), *to = SceneObject()->Find("Jar/To");
  // A missing effect or anchor skips only the flight; the sound, the new amount and the closing
  // still follow.
  if (view && from && to) {
    auto& coin = *Instantiate(*view->Root, SceneObject()).Get<ui::MovingEffect>();
    co_await coin.Play(ui::MiddleOf(*from), ui::MiddleOf(*to), *SceneObject());
    coin.Object().Destroy();
  }
  ui::SoundManager::PlayEffect("coin-gain-1", ui::SoundChannelType::UIEffects);
  // With 100 before and 180 now, the window shows 100 up to this point and 180 after it.
  ShownAmount = jar->Amount;
  HasCoin = true;
  co_await Delay(1.4);
  Destroy();
}

namespace {

struct JarAfterPicture : paint_screen::LevelPart {
  Subscription shown;
  explicit JarAfterPicture(paint_screen::Level& level)
      : shown(level.RewardsShown.Subscribe([](paint_screen::GameRewards* rewards) {
          auto jar = FindCashbox();
          // The first matching reward ends the search, so one call opens at most one window;
          // without a jar nothing matches.
          for (auto item : rewards->Items)
            if (auto given = std::dynamic_pointer_cast<ui::Given>(item);
                jar && given && IsCashboxReward(*given->Reward))
              return ui::Make<PiggyBankGameOverWindow>(jar, given->Reward)->SetActive(true);
        })) {}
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
