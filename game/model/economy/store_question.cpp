#include "game/model/economy/store_question.h"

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

// The store of a real device has names of its own.
std::string WhatIsSold(const std::string& sku) {
  auto* product = Get<InAppsDef>().GetProductBySku(sku);
  auto things = InWords(product ? product->Rewards : Rewards());
  return things.empty() ? platform::Localize("ui.product." + sku) : things;  // what is no thing has a word of its own
}

struct StoreWindow : ui::Window {
  Property<std::string> Name, Price;
  Completion<bool> answer;  // at the tap: a purchase does not wait until the window has gone
  Subscription language;

  explicit StoreWindow(const ProductMetadata& product) : Name(WhatIsSold(product.Sku)), Price(product.Price) {
    if (auto* words = Find<platform::LocalizationService>())
      language = words->OnCurrentLanguageChanged.Subscribe([this, sku = product.Sku] { Name = WhatIsSold(sku); });
  }
  void OnBuyButtonClick() {
    answer.Complete(true);
    Destroy();
  }

protected:
  void Dispose() override { answer.Complete(false); }
};
REFLECT(StoreWindow, ui::Window, Name, Price, OnBuyButtonClick)

Task<bool> AskInStoreWindow(ProductMetadata product) {
  auto window = ui::Make<StoreWindow>(product);
  window->SetActive(true);
  co_await window->WhenReady();
  if (window->IsDestroyed()) co_return false;  // it has no view
  co_return co_await window->answer;
}

}  // namespace model
