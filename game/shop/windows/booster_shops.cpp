/*
 * Opens a shop over the level when a booster can't be enabled. BoosterShops listens for that and
 * picks one of three windows: bomb packs, glitter for gold or an ad, or a plain purchase of one
 * pack. They share a course: refuse a second purchase, offer gold if the price can't be paid, else
 * buy, save, report through the received callback and close. That callback emits BoosterReceived
 * with the cost and the amount, so the rest of the game needn't know which window it was.
 */
#include "engine/core/text.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/level_parts/boosters/glitter.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/shop/windows/resource_shops.h"
#include "game/state/game_state_controller.h"

// Who wants to use a booster and has none left can buy some, and paints on.
namespace shop {
namespace {

using play::BoosterType;
using Received = std::function<void(int cost, int amount)>;

struct BuyBoosterWindow : ui::Window {
  std::string Name, Description, Icon;
  int Amount = 0, Cost = 0;
  Property<bool> SuccessBuy;
  VariableContext<model::ResourceData> Gold;

  // Members are set in the order of their declaration. def comes after the texts and amounts, so
  // of is still filled while they are read from it and is moved away last.
  BuyBoosterWindow(std::shared_ptr<play::BoosterDef> of, Received received)
      : Name(ToUpper(platform::Localize(of->Name))),
        Description(platform::Localize(of->Description)),
        Icon(of->Icon),
        Amount(of->GoldPack.Amount),
        Cost(of->GoldPack.Cost),
        Gold(Get<model::ResourcesData>().Gold.Value()),
        def(std::move(of)),
        received(std::move(received)) {}

  void OnPurchaseButtonClick() {
    // Set by the first purchase, so a second tap before the window is gone buys nothing.
    if (SuccessBuy) return;
    auto& shop = Get<play::ShopController>();
    // The window stays open behind the offer of gold, and SuccessBuy is still false, so the player
    // can try again afterwards.
    if (!shop.CanPurchaseBooster(*def)) return OnGoldResourceClick();
    auto pack = shop.PurchaseBooster(*def);
    SuccessBuy = true;
    // Saved after the booster has been added and before anyone is told, so the save holds both the
    // price and the goods.
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    if (received) received(pack.Cost, pack.Amount);
    Destroy();
  }
  void OnGoldResourceClick() { OfferGold("BuyBoosterWindow"); }

private:
  std::shared_ptr<play::BoosterDef> def;
  Received received;
};
REFLECT(BuyBoosterWindow, ui::Window, Name, Description, Icon, Amount, Cost, SuccessBuy, Gold, OnPurchaseButtonClick,
        OnGoldResourceClick)

int BombsIn(const model::GenericPackDef& pack) {
  // Adds up all bomb rewards and passes over the others: bombs of 3 and 2 beside some gold give 5.
  // A pack without bombs gives 0.
  int bombs = 0;
  for (auto& reward : pack.Rewards)
    if (auto* booster = dynamic_cast<play::BoosterRewardDef*>(reward.get()))
      if (booster->BoosterType == BoosterType::Bomb) bombs += booster->Amount;
  return bombs;
}

struct BombShopWindow : ui::Window {
  Collection<PackItem> Items;
  VariableContext<model::ResourceData> Gold;

  BombShopWindow(const std::vector<model::GenericPackDef>& packs, Received received)
      : Window("UI/ShopWindow/BombShopWindow"),
        Gold(Get<model::ResourcesData>().Gold.Value()),
        received(std::move(received)) {
    for (auto& pack : packs) {
      auto item = std::make_shared<PackItem>("UI/ShopWindow/Items/GenericPackItem");
      item->Name = pack.Name;
      item->Banner = pack.Banner;
      item->Cost = Format("{0:N0}", pack.Cost);
      item->Amount = BombsIn(pack);
      // Takes a copy of the pack, because the click comes long after the constructor, whose packs
      // are just a reference to the caller's list.
      item->Click = [this, pack] { Purchase(pack); };
      Items.Add(item);
    }
  }
  void OnGoldResourceClick() { OfferGold("BombShopWindow"); }

private:
  void Purchase(const model::GenericPackDef& pack) {
    if (isBought) return;
    auto& shop = Get<play::ShopController>();
    // Comes before isBought is set. The other way round, a player who was short of gold could
    // never buy in this window again.
    if (!shop.CanPurchasePack(pack)) return OnGoldResourceClick();
    isBought = true;
    shop.PurchasePack(pack);
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    // Tells the number of bombs alone. Whatever else the pack held was given by PurchasePack and
    // isn't part of this message.
    if (received) received(pack.Cost, BombsIn(pack));
    Destroy();
  }
  Received received;
  bool isBought = false;  // it closes, and a second finger was quick
};
REFLECT(BombShopWindow, ui::Window, Items, Gold, OnGoldResourceClick)

// Glitter is to be had for gold, a little or more of it, or for an ad.
struct GlitterShopWindow : ui::Window {
  Collection<PackItem> Items;
  VariableContext<model::ResourceData> Gold;

  GlitterShopWindow(std::shared_ptr<level_parts::GlitterBoosterDef> of, Received received)
      : Gold(Get<model::ResourcesData>().Gold.Value()), def(std::move(of)), received(std::move(received)) {
    AddForGold(def->GoldPack, "");
    // The larger pack is optional: an amount of 0 leaves it out. The glitter window then has one
    // item for gold, and one for an ad if that can be had.
    if (auto& large = def->GoldPackExtended; large.Amount > 0) AddForGold({large.Amount, large.Cost}, large.Banner);
    if (!IsAdAvailable()) return;
    auto& ad = Add("UI/ShopWindow/Items/AdPackItem", def->AdsPack.Amount, def->AdsPack.Banner);
    // The item is held by reference, which works because Items owns it through a shared pointer:
    // the object stays in place when the collection grows.
    ad.Click = [this, &ad] { WatchAd(ad); };
  }
  void OnGoldResourceClick() { OfferGold("GlitterShopWindow"); }

private:
  PackItem& Add(const char* view, int amount, const std::string& banner) {
    auto item = std::make_shared<PackItem>(view);
    item->Name = def->Name;
    // A pack without a banner of its own shows the booster's icon, as the plain gold pack does,
    // since it passes an empty text.
    item->Banner = banner.empty() ? def->Icon : banner;
    item->Amount = amount;
    Items.Add(item);
    return *item;
  }
  void AddForGold(play::BoosterPack pack, const std::string& banner) {
    auto& item = Add("UI/ShopWindow/Items/GenericPackItem", pack.Amount, banner);
    item.Cost = Format("{0:N0}", pack.Cost);
    item.Click = [this, pack] { Purchase(pack); };
  }
  void Purchase(play::BoosterPack pack) {
    if (isBought) return;
    // Asks for the gold itself, since the price depends on which of the two packs was tapped and
    // not on the booster alone.
    if (!Get<model::ResourcesController>().HasEnough(model::ResourceType::Gold, pack.Cost))
      return OnGoldResourceClick();
    isBought = true;
    Get<play::ShopController>().PurchaseBooster(*def, pack);
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    if (received) received(pack.Cost, pack.Amount);
    Destroy();
  }
  bool IsAdAvailable() const { return Get<ads::AdsController>().IsAdAvailable(def->AdsPack.PlacementId); }
  void WatchAd(PackItem& item) {
    if (isBought) return;
    // Asked again at the tap, as the ad may have gone since the window opened. In that case the
    // item is marked as unavailable and the window stays, with its packs for gold.
    item.IsAvailable = IsAdAvailable();
    if (!item.IsAvailable) return;
    isBought = true;
    // The window closes right away while the ad goes on, so ShowAd is static and gets its own
    // copies of def and received. A use of this in there would outlive the window.
    Detach(ShowAd(def, received));
    Destroy();
  }
  static Task<> ShowAd(std::shared_ptr<level_parts::GlitterBoosterDef> def, Received received) {
    auto view = co_await Get<ads::AdsController>().ShowAd(def->AdsPack.PlacementId);
    // An ad that was not watched to the end gives nothing and saves nothing. The window is closed
    // by then, so for another try the player has to ask for the booster again.
    if (view.Status != ads::AdStatus::Viewed) co_return;
    int amount = def->AdsPack.Amount;
    // No ShopController takes part here, so the booster is added and tracked by hand before the
    // save.
    def->Owned().Add(amount);
    analytics::TrackReceive(EnumName(def->Type), amount, model::ResourceChangedReason::AdShown);
    Get<state::GameStateController>().Save("BoosterPurchased", true);
    // An ad costs no gold, hence the 0.
    if (received) received(0, amount);
  }
  std::shared_ptr<level_parts::GlitterBoosterDef> def;
  Received received;
  bool isBought = false;
};
REFLECT(GlitterShopWindow, ui::Window, Items, Gold, OnGoldResourceClick)

struct BoosterShops : paint_screen::LevelPart {
  // Holds the subscription for as long as this part of the level exists; when it goes, the
  // listening ends with it.
  Subscription wanted;

  explicit BoosterShops(paint_screen::Level& level) {
    wanted = level.Boosters.CantBeEnabled.Subscribe([](paint_screen::BoosterItem* item) {
      if (!item->Def->RestoreAdPlacement.empty()) return;  // there is another way to more of it
      // Keeps the type and not the item, because the purchase, or an ad, ends well after this call
      // has returned.
      auto received = [type = item->Type](int cost, int amount) {
        Emit(play::BoosterReceived{.Cost = cost, .BoosterType = type, .Amount = amount});
      };
      auto& bombs = Get<model::ShopDef>().BombPacks;
      auto glitter = std::dynamic_pointer_cast<level_parts::GlitterBoosterDef>(item->Def);
      // The order decides: bombs get their own window if packs are defined, glitter if it has
      // several ways to buy. All others, including bombs without packs, end up with the plain
      // window for one pack.
      if (item->Type == BoosterType::Bomb && !bombs.empty()) ui::Make<BombShopWindow>(bombs, received)->SetActive(true);
      else if (glitter && glitter->IsSeveralWaysToBuy) ui::Make<GlitterShopWindow>(glitter, received)->SetActive(true);
      else ui::Make<BuyBoosterWindow>(item->Def, received)->SetActive(true);
    });
  }
};
LEVEL_PART(BoosterShops, After("BoostersForAnAd"))

}  // namespace
}  // namespace shop
