/*
 * Works out which wardrobe items are open, from their definitions and from what the player has
 * acquired, and keeps by item id what he has been told about, hasn't looked at and is still to see
 * opening. An item's state is computed afresh on each query, while the lists of ids live in
 * WardrobesData and go into the save. UpdateItems brings these lists up to date: at two moments of
 * the game, and again when a skin or a minion is acquired. The restrictions at the end let
 * definitions ask the controller the same questions.
 */
#include "game/world/wardrobe/wardrobe_controller.h"

#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace world {

using model::RestrictionDef;
using enum WardrobeItemState;
REFLECT(WardrobeSave, void, Type, DisplayOrder, NotLockedItems, NewItems, DirtyItems, UnlockedItems)
REFLECT(WardrobesSave, void, Wardrobes, LastDirtyWardrobe)
SAVED_SECTION(WardrobesData, "Wardrobe")
SERVICE(WardrobeController)

AT(Init, After("Decors"), "Wardrobe", [] { Get<WardrobeController>().UpdateItems(); })
REQUIRED_RESOURCES("Wardrobe", [] { return Get<WardrobeController>().GetRequiredResources(); })
AT(QuitCore, After("Decors"), "Wardrobe", [] { Get<WardrobeController>().UpdateItems(); })

namespace {

bool Has(const std::vector<std::string>& ids, std::string_view id) { return std::ranges::count(ids, id) > 0; }
// True only when the id wasn't there yet, which is how UpdateItem does things once: report an
// unlocking, mark an item as new.
bool AddTo(std::vector<std::string>& ids, const std::string& id) {
  if (Has(ids, id)) return false;
  ids.push_back(id);
  return true;
}

}  // namespace

WardrobeSave& WardrobesData::GetOrCreateWardrobeData(WardrobeType type) {
  // An existing record is left as it is. A new one needs its Type at once, since Save drops the
  // map's keys and Restore files the records by that field again.
  return Wardrobes.try_emplace(type, WardrobeSave{.Type = type}).first->second;
}
WardrobesSave WardrobesData::Save() const {
  WardrobesSave save{std::vector<WardrobeSave>(), LastDirtyWardrobe};
  for (auto& [type, wardrobe] : Wardrobes) save.Wardrobes->push_back(wardrobe);
  return save;
}
void WardrobesData::Restore(const WardrobesSave& save) {
  LastDirtyWardrobe = save.LastDirtyWardrobe;
  // A save without the list leaves the present records alone, though LastDirtyWardrobe has already
  // been taken over; an empty list clears them.
  if (!save.Wardrobes) return;
  Wardrobes.clear();
  for (auto& wardrobe : *save.Wardrobes) Wardrobes[wardrobe.Type] = wardrobe;
}

WardrobeController::WardrobeController(WardrobesData& data, WardrobesDef& def, HeroSkinsController& skins,
                                       MinionsController& minions)
    : data(data), def(def) {
  // Neither handler looks at what was acquired: the whole pass runs again, and ids already listed
  // are not added twice.
  subscriptions.push_back(skins.SkinAcquired.Subscribe([this](HeroType, const std::string&) { UpdateItems(); }));
  subscriptions.push_back(minions.MinionAcquired.Subscribe([this] { UpdateItems(); }));
}

const WardrobeSave* WardrobeController::Find(WardrobeType type) const {
  auto found = data.Wardrobes.find(type);
  return found == data.Wardrobes.end() ? nullptr : &found->second;
}
const WardrobeItemDef* WardrobeController::Find(WardrobeType type, std::string_view id) const {
  auto* wardrobe = def.GetWardrobe(type);
  return wardrobe ? wardrobe->GetItem(id) : nullptr;
}

// ---- what is open ----

bool WardrobeController::IsItemUnlocked(const WardrobeItemDef& item) const {
  // What the player owns stays open even if it is hidden or its restriction no longer passes.
  if (item.Content && item.Content->IsAcquired()) return true;
  // Passing the restriction is enough only for an item without Acquire. With one, it merely opens
  // the way to getting it, and the item is open once its content is acquired.
  return !item.Acquire && model::IsPasses(item.Restriction) && item.CanShow();
}
bool WardrobeController::IsItemUnlocked(WardrobeType type, std::string_view id) const {
  auto* item = Find(type, id);
  return item && IsItemUnlocked(*item);
}
bool WardrobeController::IsItemDisplayable(WardrobeType type, std::string_view id) const {
  auto* item = Find(type, id);
  return item && IsItemDisplayable(*item);
}

WardrobeItemState WardrobeController::GetItemState(const WardrobeItemDef& item) const {
  if (item.Content && item.Content->IsEquipped()) return Equipped;
  return IsItemUnlocked(item) ? Unlocked : GetLockedItemState(item);
}
WardrobeItemState WardrobeController::GetLockedItemState(const WardrobeItemDef& item) const {
  // Acquirable says nothing of whether Acquire's own AcquireRestriction passes; CanAcquire tells
  // that.
  return item.Acquire && model::IsPasses(item.Restriction) ? Acquirable : Locked;
}

std::vector<const WardrobeItemDef*> WardrobeController::GetDisplayableItems(const WardrobeDef& wardrobe) {
  // This is why the method isn't const: items that can be displayed for the first time are
  // appended to the saved order. Ids are not taken out when an item disappears, so it comes back
  // to its old place.
  auto& order = data.GetOrCreateWardrobeData(wardrobe.Type).DisplayOrder;
  for (auto& item : wardrobe.Items)
    if (IsItemDisplayable(item)) AddTo(order, item.Id);
  std::vector<const WardrobeItemDef*> items;
  int first = 0;
  for (auto& id : order) {
    auto* item = wardrobe.GetItem(id);
    if (!item || !IsItemDisplayable(*item)) continue;
    // Each id goes in ahead of the earlier ones, so the latest comes first, but behind those that
    // are displayed first, which keep their order of arrival. With the order A, F, B, C and only F
    // displayed first, the list grows as A; F A; F B A; F C B A.
    items.insert(items.begin() + first, item);
    if (item->IsDisplayedFirst) ++first;
  }
  return items;
}

int WardrobeController::FindEquippableItem(WardrobeType type) {
  auto* wardrobe = GetWardrobe(type);
  if (!wardrobe) return -1;
  auto items = GetDisplayableItems(*wardrobe);
  // An item without a restriction wasn't earned and is passed over; so is the one that is worn, as
  // its state is Equipped. The index counts within the displayable items, not within the
  // definition's Items.
  auto found = std::ranges::find_if(
      items, [this](auto* item) { return !item->Restriction.empty() && GetItemState(*item) == Unlocked; });
  return found == items.end() ? -1 : static_cast<int>(found - items.begin());
}

std::vector<std::string> WardrobeController::GetRequiredResources() const {
  if (!IsFeatureUnlocked()) return {};
  return {"Rooms/Wardrobe", "UI/WardrobeWindow/WardrobeWindow"};
}

void WardrobeController::EquipItem(const WardrobeItemDef& item) {
  // A request for an item that isn't open, or has no content, is dropped silently.
  if (item.Content && IsItemUnlocked(item)) item.Content->Equip();
}

// ---- what the player knows of it ----

void WardrobeController::UpdateItems() {
  // Nothing is recorded while the wardrobe itself is closed, so the first pass after it opens
  // takes up everything that is open by then.
  if (!IsFeatureUnlocked()) return;
  for (auto& wardrobe : def.Wardrobes) {
    auto& known = data.GetOrCreateWardrobeData(wardrobe.Type);
    for (auto& item : wardrobe.Items)
      if (item.Id != "Default" && item.Content) UpdateItem(known, item);
  }
  // Marks are dropped for items that can't be displayed now or have left the definitions. The list
  // is copied because ClearNewItem erases from the one being walked.
  for (auto& [type, known] : data.Wardrobes)
    for (auto& id : std::vector(known.NewItems))
      if (!IsItemDisplayable(type, id)) ClearNewItem(type, id);
}

void WardrobeController::UpdateItem(WardrobeSave& known, const WardrobeItemDef& item) {
  bool isUnlocked = IsItemUnlocked(item);
  // UnlockedItems isn't reduced when an item closes again, so each unlocking is reported once even
  // if the item opens a second time.
  if (isUnlocked && AddTo(known.UnlockedItems, item.Id)) item.Content->ReportUnlocked();
  // An item becomes new on its first entry into NotLockedItems. One that was announced as
  // available is therefore not new again when the player then acquires it.
  if ((isUnlocked || item.NeedToShowAvailable()) && AddTo(known.NotLockedItems, item.Id)) {
    AddTo(known.NewItems, item.Id);
    // One that is only available gets an opening to show just if it had a restriction to pass;
    // otherwise it is new without being dirty.
    if ((isUnlocked || item.NeedToAnimateAvailable()) && AddTo(known.DirtyItems, item.Id))
      data.LastDirtyWardrobe = known.Type;
  }
  auto state = GetItemState(item);
  // An item that has closed again is forgotten here, so that it counts as new the next time it
  // opens.
  if (state == Locked || (state == Acquirable && !item.NeedToShowAvailable())) {
    std::erase(known.NotLockedItems, item.Id);
    ClearNewItem(known.Type, item.Id);
  }
}

void WardrobeController::MarkItemAsNotLocked(WardrobeType type, const std::string& id) {
  // With the id in NotLockedItems, later passes of UpdateItem don't make the item new while it
  // stays open.
  AddTo(data.GetOrCreateWardrobeData(type).NotLockedItems, id);
}
void WardrobeController::ClearNewItem(WardrobeType type, const std::string& id) {
  auto found = data.Wardrobes.find(type);
  if (found == data.Wardrobes.end()) return;
  // NotLockedItems keeps the id; if it were erased too, the next UpdateItems would mark an open
  // item as new again.
  std::erase(found->second.NewItems, id);
  std::erase(found->second.DirtyItems, id);
}
void WardrobeController::ClearAllDirtyItems() {
  // Only the openings are done with: the items stay in NewItems until they are cleared one by one.
  for (auto& [type, known] : data.Wardrobes) known.DirtyItems.clear();
  data.LastDirtyWardrobe = WardrobeType::Painter;
}

bool WardrobeController::IsItemNew(WardrobeType type, const std::string& id) const {
  auto* known = Find(type);
  return known && Has(known->NewItems, id);
}
bool WardrobeController::IsItemDirty(WardrobeType type, const std::string& id) const {
  auto* known = Find(type);
  return known && Has(known->DirtyItems, id);
}
bool WardrobeController::HasAnyNewItems(WardrobeType type) const {
  auto* known = Find(type);
  return known && !known->NewItems.empty();
}
bool WardrobeController::HasAnyNewItems() const {
  return std::ranges::any_of(data.Wardrobes, [](auto& each) { return !each.second.NewItems.empty(); });
}
std::vector<std::string> WardrobeController::GetDirtyItems(WardrobeType type) const {
  auto* known = Find(type);
  return known ? known->DirtyItems : std::vector<std::string>();
}

// ---- conditions ----

struct WardrobeUnlockedRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<WardrobeController>().IsFeatureUnlocked(); }
};
REFLECT(WardrobeUnlockedRestrictionDef, RestrictionDef)

// Something that was earned is still to be put on.
struct HasEquippableWardrobeItemRestrictionDef : RestrictionDef {
  WardrobeType Type{};
  // The search goes through GetDisplayableItems, so checking this condition can also extend the
  // saved display order.
  bool IsPasses() const override { return Get<WardrobeController>().FindEquippableItem(Type) >= 0; }
};
REFLECT(HasEquippableWardrobeItemRestrictionDef, RestrictionDef, Type)

struct WardrobeEquippedItemChangedRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<WardrobeController>().IsEquippedItemChanged; }
};
REFLECT(WardrobeEquippedItemChangedRestrictionDef, RestrictionDef)

// The player has something of a kind that is got in a certain way: "SkinPurchaseDef", "WardrobeSkinDef".
struct HasAcquiredWardrobeItemTypeRestrictionDef : RestrictionDef {
  std::string AcquireType, ContentType;
  bool IsPasses() const override {
    // Compares the registered name of the object's actual type, so the name of a base type doesn't
    // match, and neither does an item that lacks Acquire or Content.
    auto is = [](const auto& object, const std::string& name) {
      auto* type = object ? engine::FindType(typeid(*object)) : nullptr;
      return type && type->name == name;
    };
    auto& controller = Get<WardrobeController>();
    for (auto& wardrobe : controller.GetWardrobes())
      for (auto& item : wardrobe.Items)
        if (is(item.Acquire, AcquireType) && is(item.Content, ContentType) && controller.IsItemUnlocked(item))
          return true;
    return false;
  }
};
REFLECT(HasAcquiredWardrobeItemTypeRestrictionDef, RestrictionDef, AcquireType, ContentType)

}  // namespace world
