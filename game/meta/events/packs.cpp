#include "game/meta/events/packs.h"

#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/resources.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/world/slots/not_enough.h"

namespace meta {

REFLECT(PackDef, void, ProductId, Gold, Rewards, Discount, Banner, Frame, Name, Description)
REFLECT(Pack, Context, Id, Icon, Name, Text, Frame, Rewards, Price, OldPrice, Gold, Discount, IsOpen, IsDone, Buy)
REFLECT(PacksWindow, live_events::SalesWindow, Deals)

Pack::Pack(const PackDef& def)
    : Def(def),
      Frame(!def.Frame.empty() ? def.Frame
            : def.Discount > 0 ? "reward-gold"
                               : "reward") {
  auto& inApps = Get<model::InAppsController>();
  auto* product = inApps.FindProductById(def.ProductId);
  for (auto& reward : product ? product->Rewards : def.Rewards) Rewards.Add(std::make_shared<ui::Given>(reward));
  if (auto price = inApps.GetProductMetadata(def.ProductId)) {
    Price = price->Price;
    if (def.Discount > 0) OldPrice = PriceBefore(*price, def.Discount);
  }
}

void AddPacks(Collection<Pack>& deals, const std::vector<PackDef>& packs,
              std::function<void(std::shared_ptr<Pack>)> buy) {
  for (auto& def : packs) {
    auto pack = std::make_shared<Pack>(def);
    pack->Bought = [buy, pack = pack.get()] { buy(std::static_pointer_cast<Pack>(pack->shared_from_this())); };
    deals.Add(std::move(pack));
  }
}

static bool BuyForGold(const PackDef& pack) {
  using enum model::ResourceType;
  auto& resources = Get<model::ResourcesController>();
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
  if (pack->Gold == 0) co_return co_await rewards::BuyProduct(pack->Def.ProductId, Default, std::move(read));
  if (!BuyForGold(pack->Def)) co_return false;
  rewards::CreatePurchaseSucceedWindow(Default, pack->Def.Rewards, std::move(read))->SetActive(true);
  co_return true;
}

using live_events::IEventData, live_events::SalesData;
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
  if (Get<model::InAppsController>().IsProcessing) co_return;
  Completion<> read;
  if (!Tell(co_await BuyPack(pack, [read] { read.Complete(); }), pack->Def.ProductId)) co_return;
  Destroy();
  co_await read;
  OnBought(*pack);
}

}  // namespace meta
