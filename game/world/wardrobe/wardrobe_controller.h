#pragma once
#include "game/world/heroes/hero_skins.h"
#include "game/world/minions/minions.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace world {

enum class WardrobeItemState { Locked, Acquirable, Unlocked, Equipped };

// What the player knows of a wardrobe, by the ids of its items.
struct WardrobeSave {
  WardrobeType Type{};
  std::vector<std::string> DisplayOrder;    // in which they came
  std::vector<std::string> NotLockedItems;  // he has been told that they are open
  std::vector<std::string> NewItems;        // and hasn't looked at them yet
  std::vector<std::string> DirtyItems;      // the wardrobe is still to show how they open
  std::vector<std::string> UnlockedItems;   // reported; for ever
};
struct WardrobesSave {
  std::optional<std::vector<WardrobeSave>> Wardrobes;
  WardrobeType LastDirtyWardrobe{};
};
struct WardrobesData {
  std::map<WardrobeType, WardrobeSave> Wardrobes;
  WardrobeType LastDirtyWardrobe{};
  WardrobeSave& GetOrCreateWardrobeData(WardrobeType type);
  WardrobesSave Save() const;
  void Restore(const WardrobesSave& save);
};

// Which clothes and pets the player has, may get, and hasn't seen yet.
class WardrobeController {
public:
  bool IsEquippedItemChanged = false;  // Mira left the wardrobe in something else

  WardrobeController(WardrobesData& data, WardrobesDef& def, HeroSkinsController& skins, MinionsController& minions);

  bool IsFeatureUnlocked() const { return model::IsPasses(def.Restriction); }
  const WardrobeDef* GetWardrobe(WardrobeType type) const { return def.GetWardrobe(type); }
  const std::vector<WardrobeDef>& GetWardrobes() const { return def.Wardrobes; }
  const WardrobeDef* GetDirtyWardrobe() const { return def.GetWardrobe(data.LastDirtyWardrobe); }

  bool IsItemUnlocked(const WardrobeItemDef& item) const;
  bool IsItemUnlocked(WardrobeType type, std::string_view id) const;
  bool IsItemDisplayable(const WardrobeItemDef& item) const { return item.CanShow() || IsItemUnlocked(item); }
  bool IsItemDisplayable(WardrobeType type, std::string_view id) const;
  std::vector<const WardrobeItemDef*> GetDisplayableItems(const WardrobeDef& wardrobe);  // the newest first
  int FindEquippableItem(WardrobeType type);  // earned, and not put on yet: its place among them, or -1
  WardrobeItemState GetItemState(const WardrobeItemDef& item) const;
  WardrobeItemState GetLockedItemState(const WardrobeItemDef& item) const;  // as if it weren't the player's yet
  void EquipItem(const WardrobeItemDef& item);

  void UpdateItems();
  void MarkItemAsNotLocked(WardrobeType type, const std::string& id);
  void ClearNewItem(WardrobeType type, const std::string& id);
  void ClearAllDirtyItems();
  bool IsItemNew(WardrobeType type, const std::string& id) const;
  bool IsItemDirty(WardrobeType type, const std::string& id) const;
  std::vector<std::string> GetRequiredResources() const;  // to be there before it is opened
  bool HasAnyNewItems() const;
  bool HasAnyNewItems(WardrobeType type) const;
  std::vector<std::string> GetDirtyItems(WardrobeType type) const;

private:
  const WardrobeSave* Find(WardrobeType type) const;
  const WardrobeItemDef* Find(WardrobeType type, std::string_view id) const;
  void UpdateItem(WardrobeSave& known, const WardrobeItemDef& item);
  WardrobesData& data;
  WardrobesDef& def;
  std::vector<engine::Subscription> subscriptions;
};

}  // namespace world
