#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/model/economy/resources.h"
#include "game/ui/windows/window.h"

namespace shop {

// Says thanks, and goes by itself.
struct PurchaseSucceedWindow : ui::Window {
  explicit PurchaseSucceedWindow(std::function<void()> onClose = {},
                                 std::string view = "UI/PurchaseSucceedWindow/PurchaseSucceedWindow");

protected:
  void Dispose() override;

private:
  std::function<void()> onClose;
};

struct PurchaseFailedWindow : ui::Window {
  PurchaseFailedWindow() : Window("UI/PurchaseFailedWindow/PurchaseFailedWindow") {}
};

// What a pack brings on top.
struct SimpleBonusItem : Context {
  std::string Icon, Value;
};

// One thing to buy. Its view is named by who makes it.
struct PackItem : Context, IPageContext {
  std::string Name, Banner, Description, Cost;
  int Amount = 0;
  Collection<SimpleBonusItem> Bonuses;
  bool IsMostPopular = false, HasBestPrice = false;
  Property<bool> IsAvailable{true};  // an ad may be gone by the time it is tapped
  std::function<void()> Click;

  using IPageContext::IPageContext;
  void OnClick() {
    if (Click) Click();
  }
};

}  // namespace shop
