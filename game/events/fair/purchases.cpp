/*
 * Sells goods for likes, and likes for gold when there are too few. The price from PriceOf carries
 * a callback to BuyAtFair, which waits for EnsureEnoughLikes before it purchases. TryAtFair leads
 * through a stall one preview at a time, and the closed window's Step tells it where to go.
 * Clothes in the wardrobe reach the same purchase through Acquire.
 */
#include "game/analytics/resources.h"
#include "game/events/fair/fair.h"
#include "game/events/picture_for_sale.h"
#include "game/foundation/container.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/event_window.h"
#include "game/model/economy/resources.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/dressing/preview_clothes.h"

namespace events {
namespace {

FairController& Fair() { return Get<FairController>(); }

// The likes that are missing, for gold.
struct LikePurchaseWindow : ui::Window {
  // Cost is worked out from PurchasingAmount, so the two must stay declared in this order. A
  // request for 120 with 80 likes in hand sells 40.
  const int PurchasingAmount, Cost;

  explicit LikePurchaseWindow(int requested)
      : PurchasingAmount(requested - Fair().GetLikes()), Cost(Fair().GetLikeCost(PurchasingAmount)) {}

  void OnPurchaseButtonClick() {
    // A click that comes after Destroy would buy the likes twice.
    if (IsDestroyed()) return;
    // The shop opens while this window stays, so the purchase can be tried again afterwards.
    if (!Get<model::ResourcesController>().HasEnough(model::ResourceType::Gold, Cost))
      return play::OpenShop(model::ResourceType::Gold, "LikePurchaseWindow");
    Fair().PurchaseLikes(PurchasingAmount);
    Destroy();
  }
};
REFLECT(LikePurchaseWindow, ui::Window, PurchasingAmount, Cost, OnPurchaseButtonClick)

world::Price PriceOf(const FairGood& good) {
  // What is bought already gets an empty price, without a callback.
  if (Fair().IsPurchased(good)) return {};
  return {std::to_string(good.Cost), "Icons/likes", [good] { return BuyAtFair(good); }};
}

// Over a good that is being tried. The twins have something to say about each.
struct FairPurchaseItemWindow : world::PreviewItemsWindow, LikesPurse {
  const std::string Says;
  const bool CanGoPrevious, CanGoNext;
  // Stays 0 when the window closes in some other way, and that ends the walk in TryAtFair.
  int Step = 0;  // to a neighbour

  FairPurchaseItemWindow(const FairGood& good, bool canGoPrevious, bool canGoNext)
      : PreviewItemsWindow(PriceOf(good)), Says(RemarkOn(good)), CanGoPrevious(canGoPrevious), CanGoNext(canGoNext) {}
  void OnPreviousSlotButtonClick() { GoOn(-1); }
  void OnNextSlotButtonClick() { GoOn(1); }

private:
  static std::string RemarkOn(const FairGood& good) {
    if (good.Category == FairCategory::SlotItems && !Fair().CanBeInstalled(good)) return "event.StopMarket.later";
    auto key = "event.StopMarket.on." + good.Id;
    // A text that comes back equal to its key is taken as missing.
    return platform::Localize(key) == key ? "event.StopMarket.ina" : key;
  }
  void GoOn(int step) {
    Step = step;
    // Step must be set before the window closes, since TryAtFair reads it afterwards.
    OnCancelButtonClick();
  }
};
REFLECT(FairPurchaseItemWindow, world::PreviewItemsWindow, Says, CanGoPrevious, CanGoNext, Likes,
        OnPreviousSlotButtonClick, OnNextSlotButtonClick)

struct FairPurchaseLevelWindow : PictureForSaleWindow, LikesPurse {
  using PictureForSaleWindow::PictureForSaleWindow;
  void OnBought() override { ui::SoundManager::PlayEffect("reward-pop-1", ui::SoundChannelType::UI); }
};
REFLECT(FairPurchaseLevelWindow, PictureForSaleWindow, Likes)

}  // namespace

Task<bool> EnsureEnoughLikes(int amount) {
  auto serving = Fair().IsServing.Hold();
  if (!Fair().HasEnoughLikes(amount)) {
    auto window = ui::Make<LikePurchaseWindow>(amount);
    window->SetActive(true);
    co_await window->WhenDestroyed();
  }
  // Counted anew, as the window may have closed without a purchase.
  co_return Fair().HasEnoughLikes(amount);
}

Task<bool> BuyAtFair(FairGood good) {
  if (!co_await EnsureEnoughLikes(good.Cost)) co_return false;
  if (!Fair().IsPurchased(good)) Fair().Purchase(good);
  co_return true;
}

void ShowPictureAtFair(const FairGood& picture) {
  auto& level = *Get<library::RewardedLevelsController>().GetLevelDef(picture.Id);
  ui::Make<FairPurchaseLevelWindow>(meta::FindEvent<FairEventData>(), level, PriceOf(picture))->SetActive(true);
}

Task<> TryAtFair(std::vector<FairGood> stall, int index) {
  auto serving = Fair().IsServing.Hold();
  // The first 1 only lets the loop begin. In a stall of three, going on from index 1 leads to 2,
  // where there is no next; a step of 0 ends it.
  for (int step = 1; step != 0; index += step) {
    auto& good = stall.at(index);
    auto window = ui::Make<FairPurchaseItemWindow>(good, index > 0, index + 1 < std::ssize(stall));
    if (good.Clothes) co_await world::PreviewClothes(good.Clothes->Look(), window);
    else co_await world::PreviewItems({good.Id}, window);
    step = window->Step;
  }
}

Task<bool> WardrobeFairDef::Acquire() const {
  for (auto category : {FairCategory::Skins, FairCategory::Minions})
    for (auto& good : Fair().GetGoods(category))
      if (good.Reward == Reward) return BuyAtFair(good);
  // Acquire is no coroutine itself, so this leaves the call at once and not through the task.
  throw std::logic_error("The fair doesn't sell " + Reward->ToString());
}

}  // namespace events
