#include "game/world/slots/preview_items.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/text.h"
#include "engine/motion/animator.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/world/rooms/locations.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/not_enough.h"
#include "game/world/slots/slot_trial.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

REFLECT(TriedItem, Context, Icon, IsSelected, OnClick)
REFLECT(PreviewItemsWindow, ui::Window, Cost, ResourceIcon, HasCost, HasIcon, CanPurchase, HasChoice, Items,
        OnCancelButtonClick, OnConfirmButtonClick)

// ---- what it costs ----

Price Price::InMoney(std::string productId) {
  auto product = Get<model::InAppsController>().GetProductMetadata(productId);
  return {.Text = product ? product->Price : "", .Pay = [productId]() -> Task<bool> {
            return rewards::BuyAndShow(productId, rewards::PurchaseWindowType::Resource);
          }};
}

static std::optional<model::CostDef> CostOf(const std::vector<std::string>& items) {
  std::optional<model::CostDef> total;
  for (auto& id : items)
    if (auto cost = Get<SlotsController>().CalculateCost(id)) {
      if (!total) total = model::CostDef{0, cost->Type};
      total->Amount += cost->Amount;
    }
  return total;
}

Price Price::Of(std::vector<std::string> items) {
  Price price;
  if (auto cost = CostOf(items); cost && cost->Amount > 0)
    price = {.Text = Format("{0:N0}", cost->Amount), .Icon = "Icons/" + ToLower(EnumName(cost->Type))};
  price.Pay = [items = std::move(items)]() -> Task<bool> {
    auto& slots = Get<SlotsController>();
    if (slots.CanBePurchased(items)) {
      for (auto& id : items) slots.AcquireItem(id);
      co_return true;
    }
    // Asked anew: what was lent when the player began to try it may cost something by now.
    if (auto cost = CostOf(items)) ShowNotEnoughResources(cost->Type, cost->Amount);
    co_return false;
  };
  return price;
}

// ---- the choice ----

PreviewItemsWindow::PreviewItemsWindow(Price wanted)
    : Cost(wanted.Text),
      ResourceIcon(wanted.Icon),
      HasCost(!Cost.empty()),
      HasIcon(!ResourceIcon.empty()),
      CanPurchase(wanted.Pay != nullptr),
      price(std::move(wanted)) {}

void PreviewItemsWindow::SetItems(const std::vector<std::string>& itemIds) {
  for (auto& id : itemIds) {
    auto item = std::make_shared<TriedItem>();
    item->Id = id;
    if (auto* def = Get<SlotsData>().GetItemDef(id)) item->Icon = def->Icon;
    item->Clicked.Always([this, index = Items.Count()] { Select(index); });
    Items.Add(std::move(item));
  }
  HasChoice = Items.Count() > 1;
  Select(0);
}

void PreviewItemsWindow::Select(int index) {
  for (int i = 0; i < Items.Count(); ++i) Items[i]->IsSelected = i == index;
  Selected(index);
}

void PreviewItemsWindow::OnConfirmButtonClick() {
  if (CanPurchase && !isPaying && !Answer.IsOver()) Detach(ToEnd(Pay()));
}

Task<> PreviewItemsWindow::Pay() {
  isPaying = true;
  bool isPaid = false;
  try {
    isPaid = co_await price.Pay();
  } catch (...) {
    LogCurrentException("buying what was tried");
  }
  isPaying = false;
  if (isPaid || IsDestroyed()) Answer.Complete(isPaid);
}

void PreviewItemsWindow::OnCancelButtonClick() {
  if (!isPaying) Answer.Complete(false);
}
bool PreviewItemsWindow::OnBackButtonClick() {
  OnCancelButtonClick();
  return true;
}

// ---- the room ----

static std::vector<std::string> SlotsOf(const std::vector<std::string>& itemIds) {
  std::vector<std::string> slotIds;
  for (auto& id : itemIds)
    if (auto* slot = Get<SlotsData>().GetSlotByItemId(id)) slotIds.push_back(slot->Id);
    else throw std::out_of_range("Не могу найти слот для предмета " + id);
  return slotIds;
}

// What is the player's stays where he has seen it.
static void Install(const std::vector<std::string>& itemIds) {
  auto& slots = Get<SlotsController>();
  for (auto& id : itemIds)
    if (slots.IsAcquired(id) && !slots.IsInstalled(id) && slots.CanBeInstalled(id) &&
        slots.GetSlotByItemId(id)->IsUnlocked())
      slots.IntallSlotItem(id);
  Get<state::GameStateController>().Save("ConfirmItem", true);
}

static Task<bool> Try(std::vector<std::string> itemIds, std::vector<std::string> slotIds,
                      std::shared_ptr<PreviewItemsWindow> window) {
  OpenView view;
  SlotTrial trial(slotIds, window->Camera.empty());
  if (!window->Camera.empty()) trial.LookFrom(window->Camera);
  auto selecting = window->Selected.Subscribe([&](int index) { trial.Focus(index); });
  {
    InputLock lock;
    co_await Delay(trial.IsFocused() ? 1.2 : 0);  // the camera is on its way
    trial.Show(itemIds);
    trial.PlayBuildingEffects();
  }
  if (!co_await Completion(window->Answer)) co_return false;
  Install(itemIds);
  trial.PlayBuildingEffects();
  InputLock lock;
  co_await Delay(1);
  co_return true;
}

Task<bool> PreviewItems(std::vector<std::string> itemIds) {
  auto price = Price::Of(itemIds);
  return PreviewItems(std::move(itemIds), std::move(price));
}
Task<bool> PreviewItems(std::vector<std::string> itemIds, Price price) {
  return PreviewItems(std::move(itemIds), ui::Make<PreviewItemsWindow>(std::move(price)));
}
Task<bool> PreviewItems(std::vector<std::string> itemIds, std::shared_ptr<PreviewItemsWindow> window) {
  struct Closed {
    std::shared_ptr<ui::Window> window;
    ~Closed() { window->Destroy(); }
  } closed{window};
  auto slotIds = SlotsOf(itemIds);
  if (slotIds.empty()) co_return false;
  window->SetItems(itemIds);
  window->SetActive(true);  // at once: what is open steps aside
  PreviewLocationCommand place(Get<SlotsData>().GetSlot(slotIds.front())->Def().Location);
  co_await place.Execute();
  bool isTaken = false;
  try {
    isTaken = co_await Try(std::move(itemIds), std::move(slotIds), std::move(window));
  } catch (...) {
    LogCurrentException("trying things in their room");
  }
  co_await place.Abort();
  co_return isTaken;
}

// ---- what else changes while a thing is tried ----

struct BoolActivePreviewEffect : Component, IPreviewEffect {
  Ref<Node> sceneObject;
  bool invert = false;
  void Apply() override { sceneObject->SetActive(!invert); }
};
REFLECT(BoolActivePreviewEffect, Component, sceneObject, invert)

struct BoolAnimatorPreviewEffect : Component, IPreviewEffect {
  Ref<Animator> animator;  // none: the one beside it
  std::string parameter;
  bool inverse = false;
  void Apply() override {
    if (auto* its = animator ? animator.Get() : Get<Animator>()) its->Set(parameter, !inverse);
  }
};
REFLECT(BoolAnimatorPreviewEffect, Component, animator, parameter, inverse)

// Shows a neighbour whole that is still white.
struct ReplaceDestroyedSlotItemPreviewEffect : Component, IPreviewEffect {
  std::string slotId, newItemId;
  void Apply() override {
    auto* view = Container::Get<SlotsViewController>().GetSlotView(slotId);
    if (!view || !view->Slot().ItemId.Value().empty()) return;
    view->Set(newItemId);
    replaced = view;
  }
  void Abort() override {
    if (replaced) replaced->SetInstalled();
    replaced = nullptr;
  }

private:
  Ref<SlotView> replaced;
};
REFLECT(ReplaceDestroyedSlotItemPreviewEffect, Component, slotId, newItemId)

}  // namespace world
