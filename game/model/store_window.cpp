/*
 * Lets the player confirm a purchase in a window of the game. The service gets AskInStoreWindow as
 * its question where there are windows; that opens a StoreWindow, waits until it is gone and
 * answers whether the buy button closed it.
 */
#include "game/model/store_window.h"

#include "game/foundation/service.h"
#include "game/platform/localization.h"
#include "game/ui/windows/window.h"
#include "game/ui/windows/window_manager.h"

namespace model {

SERVICE(InAppService, [] {
  auto store = std::shared_ptr<InAppService>(Create<InAppService>());
  if (Find<ui::WindowManager>()) store->Ask = AskInStoreWindow;
  return store;
})

namespace {

// The store of a real device has names of its own.
std::string NameOf(const std::string& sku) {
  // A product that is not in the definitions, or whose rewards have no words, goes by its sku.
  auto* product = Get<InAppsDef>().GetProductBySku(sku);
  auto name = InWords(product ? product->Rewards : Rewards());
  return name.empty() ? sku : name;
}

}  // namespace

struct StoreWindow : ui::Window {
  Property<std::string> Name, Price;
  bool isBought = false;
  Subscription language;

  explicit StoreWindow(const ProductMetadata& product)
      : Window("UI/StoreWindow/StoreWindow"), Name(NameOf(product.Sku)), Price(product.Price) {
    if (auto* words = Find<platform::LocalizationService>())
      language = words->OnCurrentLanguageChanged.Subscribe([this, sku = product.Sku] { Name = NameOf(sku); });
  }
  void OnBuyButtonClick() {
    // Set before Destroy, since the waiting coroutine reads it afterwards; any other way of
    // closing leaves it false.
    isBought = true;
    Destroy();
  }
};
REFLECT(StoreWindow, ui::Window, Name, Price, OnBuyButtonClick)

Task<bool> AskInStoreWindow(ProductMetadata product) {
  auto window = ui::Make<StoreWindow>(product);
  window->SetActive(true);
  co_await window->WhenDestroyed();
  // The local pointer keeps the destroyed window's object alive for this read.
  co_return window->isBought;
}

}  // namespace model
