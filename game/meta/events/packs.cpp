#include "game/meta/events/packs.h"

#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/resources.h"
#include "game/platform/localization.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/world/slots/not_enough.h"

namespace meta {

REFLECT(PackDef, void, ProductId, Gold, Rewards, Discount, Banner, Description)
REFLECT(Pack, Context, Icon, Text, Rewards, Price, OldPrice, Gold, IsOpen, IsDone, Buy)
REFLECT(PacksOfferData, live_events::IEventData, PopupCounter)
REFLECT(PacksWindow, ui::Window, Deals, EndTime)

Pack::Pack(const PackDef& def) : Def(def), Text(platform::Localize(def.Description)), Gold(def.Gold) {
  auto& inApps = Get<model::InAppsController>();
  auto* product = inApps.FindProductById(def.ProductId);
  for (auto& reward : product ? product->Rewards : def.Rewards) Rewards.Add(std::make_shared<ui::Given>(reward));
  if (auto price = inApps.GetProductMetadata(def.ProductId)) {
    Price = price->Price;
    if (def.Discount > 0) OldPrice = PriceBefore(*price, def.Discount);
  }
}

static bool BuyForGold(const PackDef& pack) {
  using enum model::ResourceType;
  auto& resources = Get<model::ResourcesController>();
  if (!resources.HasEnough(Gold, pack.Gold)) return world::ShowNotEnoughResources(Gold, pack.Gold), false;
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

PacksWindow::PacksWindow(std::string view, std::shared_ptr<live_events::IEventData> from,
                         const std::vector<PackDef>& packs)
    : Window(std::move(view)), EndTime(from, &from->EndTime), run(std::move(from)) {
  for (auto& def : packs) {
    auto pack = std::make_shared<Pack>(def);
    pack->Bought = [this, pack = pack.get()] {
      Detach(Buy(std::static_pointer_cast<PacksWindow>(shared_from_this()),
                 std::static_pointer_cast<Pack>(pack->shared_from_this())));
    };
    Deals.Add(std::move(pack));
  }
  if (auto* seller = dynamic_cast<ISellsPacks*>(run.get())) seller->PackOpenings() += 1;
  ended = Get<live_events::EventsController>().Tree().EventFinished.Subscribe([this](const auto& event, bool) {
    if (event == run) Destroy();
  });
}

// The window may go while the player is at the store: what he buys then counts all the same.
Task<> PacksWindow::Buy(std::shared_ptr<PacksWindow> window, std::shared_ptr<Pack> pack) {
  if (Get<model::InAppsController>().IsProcessing) co_return;
  auto product = pack->Def.ProductId;
  bool isBought = co_await BuyPack(pack, [window, pack] { window->OnBought(*pack); });
  window->result =
      isBought ? analytics::OfferViewResult::Successful(product) : analytics::OfferViewResult::Failed(product);
  if (isBought) window->Destroy();
}

void PacksWindow::Dispose() {
  auto* seller = dynamic_cast<ISellsPacks*>(run.get());
  if (seller) analytics::SendOfferView(run->RecordDef->Id, seller->PackOpenings(), result);
}

}  // namespace meta
