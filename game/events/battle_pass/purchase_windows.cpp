/*
 * Sells the golden pass and describes what the buyer gets. GoldenPass gathers prices, bonus and a
 * reward summary once, when it is built, and both the windows and the shop cards inherit it. Their
 * own Buy() methods check that the sale still stands, leave the purchase to GoldenPass::Buy, and
 * then close on success. CreatePurchaseWindow picks the window by two questions: is there an
 * offer, and has the player already unlocked premium rewards. A running pass is a precondition for
 * building any of them, since GoldenPass dereferences it at once.
 */
#include "game/events/battle_pass/summary.h"
#include "game/events/battle_pass/windows.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/store_window.h"

// The golden pass for sale: in four windows, which differ in what they list, and on two cards in the shop.
namespace events {

// Yields no card, the plain card alone, or the offer's card followed by the plain one.
struct BattlePassStoreElementDef : shop::StoreElementDef {
  std::string OfferElementClassName, OfferElementTemplate;  // beside it, while there is an offer

  shop::StoreElements GetElements() const override {
    auto& pass = Get<BattlePassController>();
    // The order of the checks matters: GetEvent() is dereferenced only after IsStarted() has held.
    if (!pass.IsStarted() || pass.GetEvent()->IsActivated || !IsPasses(Restriction)) return {};
    shop::StoreElements cards;
    // Both cards carry the same Id and Priority; only layout and class tell them apart.
    if (pass.GetOffer() && !OfferElementTemplate.empty())
      cards.push_back({Id, Priority, LayoutPath(OfferElementTemplate), OfferElementClassName, nullptr});
    cards.push_back({Id, Priority, LayoutPath(ElementTemplate), ElementClassName, nullptr});
    return cards;
  }
};
REFLECT(BattlePassStoreElementDef, shop::StoreElementDef, OfferElementClassName, OfferElementTemplate)

namespace {

BattlePassController& Pass() { return Get<BattlePassController>(); }

// The run that sells the pass: the offer, or the season itself.
std::shared_ptr<live_events::IEventData> RunOf(const std::shared_ptr<BattlePassOfferData>& offer) {
  if (offer) return offer;
  return Pass().GetEvent();
}

// What windows and cards say of it.
struct GoldenPass {
  // Members are initialised in the order of declaration, and the later ones read the earlier:
  // Event gives PassId, offer and PassId give ProductId, and that gives Cost. Keep this order.
  // Event must not be null here.
  std::shared_ptr<BattlePassEventData> Event = Pass().GetEvent();
  std::shared_ptr<BattlePassOfferData> offer;  // null: the plain one
  const std::string PassId = Event->Def().GetGoldenTicketProductId();
  const std::string ProductId = offer ? offer->Def().ProductId : PassId;
  const std::string Cost = CostOf(ProductId);
  std::string PassCost;  // without what the offer adds to it; empty where there is no offer
  int BonusScoreAmount = 0, ScoreMultiplier = 1;
  bool HasScoreMultiplier = false;
  bool CanPreview = CanPreviewRewards();
  Collection<ui::Given> Rewards;

  // Unlocked: only what the player gets at once.
  GoldenPass(std::shared_ptr<BattlePassOfferData> of, bool isUnlocked) : offer(std::move(of)) {
    // This is the member; the parameter has been moved from and is empty by now.
    if (offer) {
      PassCost = CostOf(PassId);
      BonusScoreAmount = offer->Def().ScoreAmount;
      HasScoreMultiplier = offer->Def().HasScoreMultiplier;
      ScoreMultiplier = Event->Balance().OfferScoreMultiplier;
    }
    model::Rewards all;
    // The bonus score is passed along, so that levels which the offer's points would open can
    // count as well.
    if (isUnlocked) all = Pass().GetUnlockedPremiumRewards(BonusScoreAmount);
    else
      for (auto& level : Event->Rewards()) all.push_back(WithoutClue(level.PremiumReward));
    // Up to eight entries are shown as they are. With nine, the summary is made again with its
    // second argument true, and that result is used whatever its length.
    constexpr std::size_t Room = 8;
    auto summary = Summary(all, false);
    if (summary.size() > Room) summary = Summary(all, true);
    for (auto& reward : summary) Rewards.Add(std::make_shared<ui::Given>(reward));
  }

  void OnInfoButtonClick() { CreateInfoWindow()->SetActive(true); }
  void OnLookRewardButtonClick() { PreviewBattlePassRewards(); }

  // Checked again at the moment of buying, because a window or card can stay open beyond the end
  // of the season or the offer. With an offer, both runs must still be going.
  bool IsForSale() const {
    auto& events = Get<live_events::EventsController>();
    return events.IsRunning(*Event) && !Event->IsActivated && (!offer || events.IsRunning(*offer));
  }
  static std::string CostOf(const std::string& productId) {
    // Empty when there is no metadata for the product.
    auto price = Get<model::InAppsController>().GetProductMetadata(productId);
    return price ? price->Price : "";
  }
  // Asks the store and says how it went; then the page shows what is the player's now.
  static Task<bool> Buy(std::shared_ptr<BattlePassOfferData> offer, std::string productId) {
    // An offer is bought by completing its event, found by its record id, and productId plays no
    // part then. Only the plain pass is bought by productId directly.
    bool isBought = offer ? co_await Get<live_events::EventsController>().TryCompleteEvent(offer->RecordDef->Id)
                          : co_await Get<model::InAppsController>().Purchase(productId);
    // The pass is fetched anew, since it may have ended while the store was being waited for.
    if (auto event = Pass().GetEvent(); isBought && event)
      TellBattlePassAction(event->LevelIdx, BattlePassActionType::TicketPurchased);
    // Told after a failed purchase too; isBought makes the difference.
    rewards::TellOfPurchase(isBought, rewards::PurchaseWindowType::Default, OpenEventWindow);
    co_return isBought;
  }
};

// The opening is counted while the base is constructed, so building a window counts even if it is
// never shown. Build one only when it is about to be opened.
struct BattlePassPurchaseWindow : live_events::SalesWindow, GoldenPass {
  BattlePassPurchaseWindow(std::string view, const std::shared_ptr<BattlePassOfferData>& offer, bool isUnlocked)
      : SalesWindow(std::move(view), RunOf(offer), CountOpening(offer.get())), GoldenPass(offer, isUnlocked) {}
  void OnBuyButtonClick() { Detach(ToEnd(Buy(offer, ProductId))); }
  // Sells the plain pass even from an offer's window: the null offer leads GoldenPass::Buy to the
  // direct purchase of PassId.
  void OnBuyPassButtonClick() { Detach(ToEnd(Buy(nullptr, PassId))); }

private:
  static int CountOpening(BattlePassOfferData* offer) {
    // An offer counts its own openings; without one they are counted on the season.
    if (offer) return offer->PopupCounter += 1;
    return ++Pass().GetEvent()->NumIntentsToPurchase;
  }
  // Hides GoldenPass::Buy, which is therefore called by its full name below.
  Task<> Buy(std::shared_ptr<BattlePassOfferData> of, std::string productId) {
    if (!IsForSale()) co_return Destroy();  // the season has ended meanwhile
    // Another purchase is under way: the window stays open and this click is dropped.
    if (Get<model::InAppsController>().IsProcessing) co_return;
    if (Tell(co_await GoldenPass::Buy(std::move(of), productId), productId)) Destroy();
  }
};

// Makes a type of its own, with the same constructor and behaviour, so that each window is
// reflected under its own name.
#define GOLDEN_PASS_WINDOW(Name)                              \
  struct Name : BattlePassPurchaseWindow {                    \
    using BattlePassPurchaseWindow::BattlePassPurchaseWindow; \
  };                                                          \
  REFLECT(Name, BattlePassPurchaseWindow)

// GoldenPass has no reflection of its own, so its members are listed here and again for the shop
// card. A new one that both should show belongs in both lists.
REFLECT(BattlePassPurchaseWindow, live_events::SalesWindow, Event, Cost, PassCost, BonusScoreAmount, ScoreMultiplier,
        HasScoreMultiplier, CanPreview, Rewards, OnBuyButtonClick, OnBuyPassButtonClick, OnInfoButtonClick,
        OnLookRewardButtonClick)
GOLDEN_PASS_WINDOW(BattlePassRewardsPurchaseWindow)
GOLDEN_PASS_WINDOW(BattlePassOfferWindow)
GOLDEN_PASS_WINDOW(BattlePassRewardsOfferWindow)

// ---- in the shop ----

struct BattlePassOfferStoreElement : shop::GlobalStorePageElement, GoldenPass {
  // Points at the EndTime inside the offer or the season, and shares ownership of that run, so the
  // pointer stays valid as long as the card does.
  const std::shared_ptr<Property<std::int64_t>> EndTime{RunOf(offer), &RunOf(offer)->EndTime};

  // Offer and unlocked state are those at the time when the card is built. The protected
  // constructor lets the plain card choose its own.
  explicit BattlePassOfferStoreElement(const shop::StoreElementData& data)
      : BattlePassOfferStoreElement(data, Pass().GetOffer(), Pass().ShouldShowRewardsPurchaseWindow()) {}
  // Both bases know this question; the shop's virtual one is answered by GoldenPass.
  bool IsForSale() const override { return GoldenPass::IsForSale(); }
  void OnBuyButtonClick() { Detach(ToEnd(Buy())); }

protected:
  BattlePassOfferStoreElement(const shop::StoreElementData& data, std::shared_ptr<BattlePassOfferData> offer,
                              bool isUnlocked)
      : GlobalStorePageElement(data), GoldenPass(offer, isUnlocked) {
    CloseStoreWindowOnDispose = true;
  }

private:
  Task<> Buy() {
    if (Get<model::InAppsController>().IsProcessing || !IsForSale()) co_return;
    bool isBought = co_await GoldenPass::Buy(offer, ProductId);
    // The shop hears of either outcome, but the card goes only after a purchase.
    OnIapPurchase(isBought, ProductId);
    if (isBought) Dispose();
  }
};
REFLECT(BattlePassOfferStoreElement, shop::GlobalStorePageElement, Cost, BonusScoreAmount, ScoreMultiplier,
        HasScoreMultiplier, EndTime, CanPreview, Rewards, OnBuyButtonClick, OnInfoButtonClick, OnLookRewardButtonClick)
STORE_ELEMENT(BattlePassOfferStoreElement)

struct BattlePassStoreElement : BattlePassOfferStoreElement {
  // Passes no offer even while one is running, so this card keeps the plain price and lists the
  // premium rewards of all levels.
  explicit BattlePassStoreElement(const shop::StoreElementData& data)
      : BattlePassOfferStoreElement(data, nullptr, false) {}
};
REFLECT(BattlePassStoreElement, BattlePassOfferStoreElement)
STORE_ELEMENT(BattlePassStoreElement)

}  // namespace

// Null when no pass is running or the golden one is already active; callers have to check.
std::shared_ptr<Window> CreatePurchaseWindow() {
  auto event = Pass().GetEvent();
  if (!event || event->IsActivated) return nullptr;
  auto offer = Pass().GetOffer();
  bool isUnlocked = Pass().ShouldShowRewardsPurchaseWindow();
  // Doubles the name into folder and file: "BattlePassOfferWindow" becomes
  // "BattlePassOfferWindow/BattlePassOfferWindow" before LayoutPath.
  auto view = [](const std::string& name) { return LayoutPath(name + "/" + name); };
  // The case with both comes first, as either of the single checks below would catch it too.
  // Outside UI2 it borrows the view of the rewards window without an offer.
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
  // The store is asked first, so that no opening is counted when it can't be reached.
  auto window = model::ReachStore() ? CreatePurchaseWindow() : nullptr;
  if (window) window->SetActive(true);
  return window;
}

// The given run is not used: the window is chosen by what is running at this moment.
void BattlePassOfferDef::Open(const std::shared_ptr<live_events::IEventData>&) const { ShowBattlePassPurchaseWindow(); }

}  // namespace events
