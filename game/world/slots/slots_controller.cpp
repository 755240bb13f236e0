/*
 * Buys and installs slot items and answers what they cost and whether they are owned. Installing
 * runs through one path: IntallSlotItem checks the restriction, AcquireItem pays what
 * CalculateCost asks, then components are exchanged, the state is saved and SlotInstalled is
 * raised. Slot, SlotFor and Item turn a failed lookup into an exception, while the plain questions
 * mostly answer false.
 */
#include "game/world/slots/slots_controller.h"

#include <limits>

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/economy/subscription.h"
#include "game/platform/warm_up.h"
#include "game/world/rooms/locations.h"

namespace world {

using model::ResourceChangedReason;

SERVICE(SlotsController)

namespace {

// May be null when no story is registered, so callers check before use.
ISlotsStory* Story() { return static_cast<ISlotsStory*>(FindService(typeid(ISlotsStory), false)); }

bool Has(const SlotItemDef* item, const SlotItemComponentDef& wanted) {
  // Components are matched by their exact type alone; their values play no part.
  return item && std::ranges::any_of(item->Components, [&](auto& part) { return typeid(*part) == typeid(wanted); });
}

}  // namespace

REQUIRED_RESOURCES("Slots", [] {
  std::vector<std::string> keys;
  auto& place = Get<LocationsController>().GetViewingLocation();
  for (auto& slot : Get<SlotsDef>().Slots) {
    if (slot.Location != place) continue;
    auto* data = Get<SlotsData>().GetSlot(slot.Id);
    // A slot with nothing installed still needs its default item, because that is what its view
    // shows.
    auto& item = data && !data->ItemId.Value().empty() ? data->ItemId.Value() : slot.DefaultItemId;
    if (!item.empty()) keys.push_back("Furniture/" + item);
  }
  return keys;
})

SlotData& SlotsController::Slot(const std::string& slotId) const {
  if (auto* slot = data.GetSlot(slotId)) return *slot;
  throw std::out_of_range("Can't find slot with id=" + slotId);
}
SlotData& SlotsController::SlotFor(const std::string& itemId) const {
  if (auto* slot = data.GetSlotByItemId(itemId)) return *slot;
  throw std::out_of_range("Не могу найти слот для предмета " + itemId);
}
const SlotItemDef& SlotsController::Item(const std::string& itemId) const {
  if (auto* item = data.GetItemDef(itemId)) return *item;
  throw std::out_of_range("Не могу найти определение предмета " + itemId);
}

void SlotsController::UnlockSlot(const std::string& slotId) {
  Slot(slotId).State = static_cast<int>(SlotState::Unlocked);
}

void SlotsController::AcquireItem(const std::string& itemId) {
  auto& slot = SlotFor(itemId);
  // This asks the slot, not the controller's IsAcquired, which also says yes to what a
  // subscription lends. A lent item therefore goes on, costs nothing, and is added to
  // AcquiredItems for good.
  if (slot.IsAcquired(itemId)) return;
  if (auto cost = CalculateCost(itemId)) {
    // Checked before anything changes, so a failed purchase leaves both resources and slot as they
    // were.
    if (!resources.HasEnough(cost->Type, cost->Amount))
      throw std::runtime_error("Нет достаточно ресурса " + EnumName(cost->Type) + " для покупки " + itemId);
    resources.Spend(cost->Type, cost->Amount, ResourceChangedReason::ItemAcquired, itemId);
  }
  slot.AcquiredItems.insert(itemId);
  analytics::TrackReceive(itemId, 1, ResourceChangedReason::ItemAcquired);
}

void SlotsController::IntallSlotItem(const std::string& itemId) {
  auto& slot = SlotFor(itemId);
  // Has to come before AcquireItem, or the player would pay for something that can't be installed.
  if (!IsPasses(Item(itemId).Restriction))
    throw std::runtime_error("Попытка установить закрытый рестрикшеном предмет " + itemId);
  AcquireItem(itemId);

  // What both items bring goes on without a break: a tree that takes another's place isn't ripe at once.
  auto* old = data.GetItemDef(slot.ItemId.Value());
  auto& item = Item(itemId);
  // If the old item has parts A and B and the new one B and C, A is removed, C is added and B is
  // left running. Installing the same item again touches none.
  if (old)
    for (auto& part : old->Components)
      if (!Has(&item, *part)) part->Remove(slot);
  // Stands between the two loops: Remove still sees the old item in the slot, Add already the new
  // one.
  slot.ItemId = itemId;
  for (auto& part : item.Components)
    if (!Has(old, *part)) part->Add(slot);
  // Saved after the parts are exchanged, and announced last, so listeners meet the finished state.
  state.Save("SlotInstalled");
  SlotInstalled();
}

bool SlotsController::CanBeInstalled(std::string_view itemId) const {
  auto* item = data.GetItemDef(itemId);
  return item && IsPasses(item->Restriction);
}

bool SlotsController::CanBePurchased(const std::vector<std::string>& itemIds) const {
  std::vector<std::optional<model::CostDef>> costs;
  // Costs are added up by resource before comparing: with 100 gold, two items at 60 would each
  // pass alone, but together they need 120.
  for (auto& id : itemIds) costs.push_back(CalculateCost(id));
  return std::ranges::all_of(model::Group(costs),
                             [&](auto& sum) { return resources.HasEnough(sum.first, sum.second); });
}

bool SlotsController::IsAcquired(const std::string& itemId) const {
  auto* slot = data.GetSlotByItemId(itemId);
  // The pointer becomes the answer: false for an unknown item, true for one the slot holds.
  if (!slot || slot->IsAcquired(itemId)) return slot;
  auto* item = data.GetItemDef(itemId);  // whoever has a subscription pays no gold
  // An item without a cost counts as one for gold. Hidden items and those priced in another
  // resource must really be in AcquiredItems.
  bool isForGold = item && !item->IsHidden && (!item->Cost || item->Cost->Type == model::ResourceType::Gold);
  return isForGold && model::HasSubscription();
}
bool SlotsController::IsInstalled(const std::string& itemId) const {
  auto* slot = data.GetSlotByItemId(itemId);
  return slot && slot->ItemId.Value() == itemId;
}

std::optional<model::CostDef> SlotsController::CalculateCost(const std::string& itemId) const {
  // An empty result means nothing to pay. An unknown id isn't acquired, so it gets as far as Item
  // and throws there.
  if (IsAcquired(itemId)) return {};
  auto& item = Item(itemId);
  auto* story = item.IsFreeForQuest ? Story() : nullptr;
  if (story && story->IsPlaying()) return {};
  return item.Cost;
}

int SlotsController::GetUnlockDayIndex(const std::string& itemId) const {
  // The largest int puts items without a known day behind all others when days are compared; -1
  // stands for what is open already.
  constexpr int Unknown = std::numeric_limits<int>::max();
  auto& slot = SlotFor(itemId);
  auto& restriction = Item(itemId).Restriction;
  bool isOpen = IsPasses(restriction);
  if (isOpen && slot.IsUnlocked()) return -1;
  auto* story = Story();
  if (!story) return Unknown;
  // If the restriction passes, it is the locked slot that holds the item back, so its day counts.
  // Otherwise the first restriction alone is asked for a day.
  return (isOpen ? story->GetDayOfSlot(slot.Id) : story->GetDayOf(*restriction.front())).value_or(Unknown);
}

}  // namespace world
