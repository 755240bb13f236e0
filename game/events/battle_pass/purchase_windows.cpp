#include "game/analytics/offers.h"
#include "game/events/battle_pass/summary.h"
#include "game/events/battle_pass/windows.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"
#include "game/ui/windows/blocking_windows.h"

// The golden pass for sale: in four windows, which differ in what they list, and on two cards in the shop.
namespace events {

struct BattlePassStoreElementDef : shop::StoreElementDef {
  std::string OfferElementClassName, OfferElementTemplate;  // while there is an offer

  shop::StoreElements GetElements() const override {
    auto& pass = Get<BattlePassController>();
    if (!pass.IsStarted() || pass.GetEvent()->IsActivated || !IsPasses(Restriction)) return {};
    bool isOffer = pass.GetOffer() && !OfferElementTemplate.empty();
    return {{Id, Priority, LayoutPath(isOffer ? OfferElementTemplate : ElementTemplate),
             isOffer ? OfferElementClassName : ElementClassName, nullptr}};
  }
};
REFLECT(BattlePassStoreElementDef, shop::StoreElementDef, OfferElementClassName, OfferElementTemplate)

namespace {

BattlePassController& Pass() { return Get<BattlePassController>(); }

// What windows and cards say of it.
struct GoldenPass {
  std::shared_ptr<BattlePassEventData> Event = Pass().GetEvent();
  std::shared_ptr<BattlePassOfferData> offer;  // null: the plain one
  std::string ProductId, Cost;
  int BonusScoreAmount = 0, ScoreMultiplier = 1;
  bool HasScoreMultiplier = false;
  std::shared_ptr<Property<std::int64_t>> EndTime;
  bool CanPreview = CanPreviewRewards();
  Collection<ui::Given> Rewards;

  // Unlocked: only what the player gets at once.
  GoldenPass(std::shared_ptr<BattlePassOfferData> of, bool isUnlocked)
      : offer(std::move(of)),
        ProductId(offer ? offer->Def().ProductId : Event->Def().GetGoldenTicketProductId()),
        EndTime(offer ? std::shared_ptr<Property<std::int64_t>>(offer, &offer->EndTime)
                      : std::shared_ptr<Property<std::int64_t>>(Event, &Event->EndTime)) {
    if (offer) {
      BonusScoreAmount = offer->Def().ScoreAmount;
      HasScoreMultiplier = offer->Def().HasScoreMultiplier;
      ScoreMultiplier = Event->Balance().OfferScoreMultiplier;
    }
    if (auto price = Get<model::InAppsController>().GetProductMetadata(ProductId)) Cost = price->Price;
    model::Rewards all;
    if (isUnlocked) all = Pass().GetUnlockedPremiumRewards(BonusScoreAmount);
    else
      for (auto& level : Event->Rewards()) all.push_back(WithoutClue(level.PremiumReward));
    constexpr std::size_t Room = 8;
    auto summary = Summary(all, false);
    if (summary.size() > Room) summary = Summary(all, true);
    for (auto& reward : summary) Rewards.Add(std::make_shared<ui::Given>(reward));
  }

  void OnInfoButtonClick() { CreateInfoWindow()->SetActive(true); }
  void OnLookRewardButtonClick() { PreviewBattlePassRewards(); }

  bool IsForSale() const {
    auto isRunning = [](auto& run) { return Get<live_events::EventsController>().GetEvent(run->RecordDef->Id) == run; };
    return isRunning(Event) && !Event->IsActivated && (!offer || isRunning(offer));
  }
  // Asks the store and says how it went; then the page shows what is the player's now.
  static Task<bool> Buy(std::shared_ptr<BattlePassOfferData> offer, std::string productId) {
    bool isBought = offer ? co_await Get<live_events::EventsController>().TryCompleteEvent(offer->RecordDef->Id)
                          : co_await Get<model::InAppsController>().Purchase(productId);
    if (auto event = Pass().GetEvent(); isBought && event)
      TellBattlePassAction(event->LevelIdx, BattlePassActionType::TicketPurchased);
    rewards::TellOfPurchase(isBought, productId, rewards::PurchaseWindowType::Default, OpenEventWindow);
    co_return isBought;
  }
};

struct BattlePassPurchaseWindow : Window, GoldenPass {
  BattlePassPurchaseWindow(std::string view, std::shared_ptr<BattlePassOfferData> offer, bool isUnlocked)
      : Window(std::move(view)), GoldenPass(std::move(offer), isUnlocked) {
    if (this->offer) ++this->offer->PopupCounter;
    else ++Event->NumIntentsToPurchase;
  }
  void OnBuyButtonClick() { Detach(Buy()); }

protected:
  void Dispose() override {
    auto& id = offer ? offer->RecordDef->Id : Event->RecordDef->Id;
    analytics::SendOfferView(id, offer ? offer->PopupCounter : Event->NumIntentsToPurchase, result);
  }

private:
  Task<> Buy() {
    if (!IsForSale()) co_return Destroy();  // the season has ended meanwhile
    if (Get<model::InAppsController>().IsProcessing) co_return;
    bool isBought = co_await GoldenPass::Buy(offer, ProductId);
    result =
        isBought ? analytics::OfferViewResult::Successful(ProductId) : analytics::OfferViewResult::Failed(ProductId);
    if (isBought) Destroy();
  }
  analytics::OfferViewResult result;
};

#define GOLDEN_PASS_WINDOW(Name)                              \
  struct Name : BattlePassPurchaseWindow {                    \
    using BattlePassPurchaseWindow::BattlePassPurchaseWindow; \
  };                                                          \
  REFLECT(Name, BattlePassPurchaseWindow)

REFLECT(BattlePassPurchaseWindow, ui::Window, Event, Cost, BonusScoreAmount, ScoreMultiplier, HasScoreMultiplier,
        EndTime, CanPreview, Rewards, OnBuyButtonClick, OnInfoButtonClick, OnLookRewardButtonClick)
GOLDEN_PASS_WINDOW(BattlePassRewardsPurchaseWindow)
GOLDEN_PASS_WINDOW(BattlePassOfferWindow)
GOLDEN_PASS_WINDOW(BattlePassRewardsOfferWindow)

// ---- in the shop ----

struct BattlePassOfferStoreElement : shop::GlobalStorePageElement, GoldenPass {
  explicit BattlePassOfferStoreElement(const shop::StoreElementData& data)
      : BattlePassOfferStoreElement(data, Pass().GetOffer(), Pass().ShouldShowRewardsPurchaseWindow()) {}
  void UpdateElement() override {
    if (!IsForSale()) Dispose();
  }
  void OnBuyButtonClick() {
    if (IsForSale()) Detach(Buy());
    else Dispose();
  }

protected:
  BattlePassOfferStoreElement(const shop::StoreElementData& data, std::shared_ptr<BattlePassOfferData> offer,
                              bool isUnlocked)
      : GlobalStorePageElement(data), GoldenPass(offer, isUnlocked) {
    CloseStoreWindowOnDispose = true;
  }

private:
  Task<> Buy() {
    if (Get<model::InAppsController>().IsProcessing) co_return;
    bool isBought = co_await GoldenPass::Buy(offer, ProductId);
    OnIapPurchase(isBought, ProductId);
    if (isBought) Dispose();
  }
};
REFLECT(BattlePassOfferStoreElement, shop::GlobalStorePageElement, Cost, BonusScoreAmount, ScoreMultiplier,
        HasScoreMultiplier, EndTime, CanPreview, Rewards, OnBuyButtonClick, OnInfoButtonClick, OnLookRewardButtonClick)
STORE_ELEMENT(BattlePassOfferStoreElement)

struct BattlePassStoreElement : BattlePassOfferStoreElement {
  explicit BattlePassStoreElement(const shop::StoreElementData& data)
      : BattlePassOfferStoreElement(data, nullptr, false) {}
};
REFLECT(BattlePassStoreElement, BattlePassOfferStoreElement)
STORE_ELEMENT(BattlePassStoreElement)

}  // namespace

std::shared_ptr<Window> CreatePurchaseWindow() {
  auto event = Pass().GetEvent();
  if (!event || event->IsActivated) return nullptr;
  auto offer = Pass().GetOffer();
  bool isUnlocked = Pass().ShouldShowRewardsPurchaseWindow();
  auto view = [](const std::string& name) { return LayoutPath(name + "/" + name); };
  if (offer && isUnlocked)
    return ui::Make<BattlePassRewardsOfferWindow>(
        IsUI2() ? "BattlePassOfferWindow/BattlePassRewardsOfferWindow" : view("BattlePassRewardsPurchaseWindow"), offer,
        true);
  if (offer) return ui::Make<BattlePassOfferWindow>(view("BattlePassOfferWindow"), offer, false);
  if (isUnlocked)
    return ui::Make<BattlePassRewardsPurchaseWindow>(view("BattlePassRewardsPurchaseWindow"), nullptr, true);
  return ui::Make<BattlePassPurchaseWindow>(view("BattlePassPurchaseWindow"), nullptr, false);
}

std::shared_ptr<Window> ShowBattlePassPurchaseWindow() {
  if (!Get<model::InAppsController>().IsReady()) {
    ui::Make<ui::NoInternetWindow>("SIW")->ForceActivation();
    return nullptr;
  }
  auto window = CreatePurchaseWindow();
  if (window) window->SetActive(true);
  return window;
}

void BattlePassOfferDef::Open(const std::shared_ptr<live_events::IEventData>&) const { ShowBattlePassPurchaseWindow(); }

}  // namespace events
