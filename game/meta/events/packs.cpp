/*
 * Prices, shows and sells packs, for money through the store or for gold from the player's
 * resources. AddPacks turns definitions into Pack entries, comparing each with the others to get
 * its discount, and gives each tap on a price to the caller. PacksWindow answers that tap with
 * BuyPack, which takes one of the two ways to pay. Apart from the windows, BoughtPacks listens for
 * applied store products and asks the running offers that sell them whether they are over.
 */
#include "game/meta/events/packs.h"

#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/resources.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/world/slots/not_enough.h"

namespace meta {

REFLECT(PackDef, void, ProductId, Gold, Rewards, Banner, Frame, Name, Description)
REFLECT(Pack, Context, Id, Icon, Name, Text, Frame, Rewards, Price, OldPrice, Gold, Discount, IsOpen, IsDone, Buy)
REFLECT(PacksWindow, live_events::SalesWindow, Deals)

static const model::Rewards& RewardsOf(const PackDef& pack) {
  // The store's product decides what is inside; the pack's own Rewards count only when no product
  // is found.
  auto* product = Get<model::InAppsController>().FindProductById(pack.ProductId);
  return product ? product->Rewards : pack.Rewards;
}

// What one piece costs, in money or gold; 0 when it brings more than one kind.
static double PriceOfOne(const PackDef& pack) {
  auto& rewards = RewardsOf(pack);
  // Guards the division below: an amount of zero or less also yields 0, which callers read as "not
  // comparable".
  if (rewards.size() != 1 || rewards[0]->GetAmount() <= 0) return 0;
  auto price = Get<model::InAppsController>().GetProductMetadata(pack.ProductId);
  return (price ? price->LocalizedPrice : pack.Gold) / rewards[0]->GetAmount();
}

// … and in the dearest pack of its like. By the prices of the player's own store: no content can promise too much.
static double MostForOne(const PackDef& pack, const std::vector<PackDef>& packs) {
  // Starts from the pack's own price, so the result is never below it. Packs for gold are compared
  // only with packs for gold, and those of the store only with those of the store, and both must
  // bring the same kind of reward. If `own` is 0, the result is 0 and there is no discount.
  double own = PriceOfOne(pack), most = own;
  for (auto& other : packs)
    if (own > 0 && PriceOfOne(other) > 0 && other.ProductId.empty() == pack.ProductId.empty() &&
        RewardsOf(other)[0]->GetGroupId() == RewardsOf(pack)[0]->GetGroupId())
      most = std::max(most, PriceOfOne(other));
  return most;
}

// Example: 40 gold for 1 piece and 100 for 5 make 40 and 20 for one. The dearest is 40, so the
// second pack gets 100 - 100 * 20 / 40 = 50 percent. The cast cuts off fractions: 33.3 becomes 33.
Pack::Pack(const PackDef& def, double mostForOne)
    : Def(def), Discount(mostForOne > 0 ? static_cast<int>(100 - 100 * PriceOfOne(def) / mostForOne) : 0) {
  if (Frame.empty()) Frame = Discount > 0 ? "reward-gold" : "reward";
  for (auto& reward : RewardsOf(def)) Rewards.Add(std::make_shared<ui::Given>(reward));
  if (auto price = Get<model::InAppsController>().GetProductMetadata(def.ProductId)) {
    Price = price->Price;
    // What this amount would cost at the dearest rate: 10 pieces at 0.5 each make 5. A discount
    // from MostForOne implies exactly one reward, so Rewards[0] is there.
    if (Discount > 0) OldPrice = model::PriceText(mostForOne * Rewards[0]->Amount, price->IsoCurrencyCode);
  }
}

void AddPacks(Collection<Pack>& deals, const std::vector<PackDef>& packs,
              std::function<void(std::shared_ptr<Pack>)> buy) {
  for (auto& def : packs) {
    auto pack = std::make_shared<Pack>(def, MostForOne(def, packs));
    // Captures a raw pointer, as the pack holds this function itself; the shared one is made only
    // at the tap.
    pack->Bought = [buy, pack = pack.get()] { buy(std::static_pointer_cast<Pack>(pack->shared_from_this())); };
    deals.Add(std::move(pack));
  }
}

bool IsWorthBuying(const PackDef& pack) {
  if (pack.Gold == 0) return Get<model::InAppsController>().IsWorthBuying(pack.ProductId);
  // When it can't be told whether the rewards are needed, the pack counts as worth buying.
  return Get<model::RewardsController>().IsNeeded(pack.Rewards).value_or(true);
}

static bool BuyForGold(const PackDef& pack) {
  using enum model::ResourceType;
  auto& resources = Get<model::ResourcesController>();
  // Checked before anything changes: on false neither gold nor rewards have moved. The save comes
  // after both, so that it holds the payment together with what it bought.
  if (!resources.HasEnough(Gold, pack.Gold)) {
    world::ShowNotEnoughResources(Gold, pack.Gold);
    return false;
  }
  resources.Spend(Gold, pack.Gold, model::ResourceChangedReason::PackPurchased);
  Get<model::RewardsController>().ApplyAll(pack.Rewards, model::ResourceChangedReason::PackPurchased);
  Get<state::GameStateController>().Save("PackPurchased", true);
  return true;
}

Task<bool> BuyPack(std::shared_ptr<Pack> pack, std::function<void()> read) {
  using enum rewards::PurchaseWindowType;
  // Gold of 0 is what marks a pack as sold in the store, so a pack for gold needs a price other
  // than 0.
  if (pack->Gold == 0) co_return co_await rewards::BuyProduct(pack->Def.ProductId, Default, std::move(read));
  if (!BuyForGold(pack->Def)) co_return false;
  rewards::CreatePurchaseSucceedWindow(Default, pack->Def.Rewards, std::move(read))->SetActive(true);
  co_return true;
}

using live_events::IEventData, live_events::SalesData;

namespace {

// An offer of which one may buy once is over in the frame in which that is given: also when the game was killed at the
// till, and the store tells of it at the next start.
class BoughtPacks {
public:
  BoughtPacks(model::GameRewardApplier& applier, model::InAppsController& inApps, live_events::EventsController& events)
      : applied(applier.InAppProductApplied.Subscribe([&inApps, &events](bool) {
          auto* product = inApps.FindLastPurchased();
          for (auto& run : events.GetEvents<SalesData>()) {
            // Null for a sale that isn't an offer of packs; such runs are passed over.
            auto* offer = dynamic_cast<const IPacksOffer*>(run->RecordDef->Event.get());
            if (offer && product && offer->Sells(product->Id) && events.IsRunning(*run))
              Detach(events.TryCompleteEvent(run->RecordDef->Id));
          }
        })) {}

private:
  Subscription applied;
};
SERVICE(BoughtPacks)
AT(Init, Before("Model"), "BoughtPacks", [] { Get<BoughtPacks>(); })

}  // namespace

PacksWindow::PacksWindow(std::string view, const std::shared_ptr<SalesData>& offer, const std::vector<PackDef>& packs)
    : SalesWindow(std::move(view), offer) {
  Show(packs);
}
PacksWindow::PacksWindow(std::string view, const std::shared_ptr<IEventData>& run, const std::vector<PackDef>& packs,
                         int openings)
    : SalesWindow(std::move(view), run, openings) {
  Show(packs);
}

void PacksWindow::Show(const std::vector<PackDef>& packs) {
  AddPacks(Deals, packs, [this](std::shared_ptr<Pack> pack) { Detach(ToEnd(Buy(std::move(pack)))); });
}

Task<> PacksWindow::Buy(std::shared_ptr<Pack> pack) {
  // A second tap while the store is still at work does nothing.
  if (Get<model::InAppsController>().IsProcessing) co_return;
  Completion<> read;
  if (!Tell(co_await BuyPack(pack, [read] { read.Complete(); }), pack->Def.ProductId)) co_return;
  // The window closes as soon as the purchase is told, but OnBought waits until `read` has
  // completed.
  Destroy();
  co_await read;
  OnBought(*pack);
}

}  // namespace meta
