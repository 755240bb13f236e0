#pragma once
#include "engine/core/event.h"
#include "game/model/levels.h"
#include "game/model/restrictions.h"

// Packs of pictures that are bought whole, or given: {"$Type": "LevelPackRewardDef", "DefId": "WetShoes"}
namespace library {

struct LevelPackProductId {
  std::string Regular, Discount;
};

struct LevelPackDef {
  std::string Id, Name, Banner;
  std::string LevelBanner;  // on its card, instead of Banner
  int Discount = 0;         // in percent, as offers show it
  LevelPackProductId ProductId;
  float Rating = 0;
  model::Restrictions Restriction;  // to be offered
  std::string Window;               // the view of its offer
  std::vector<model::LevelDef> Levels;
  std::vector<std::string> Tags;
  bool HasTag(std::string_view tag) const { return std::ranges::find(Tags, tag) != Tags.end(); }
};

struct LevelPacksDef {
  std::vector<LevelPackDef> Packs;
};

struct LevelPackData {
  std::string DefId;
  std::vector<std::string> CompletedPacks;  // its finished pictures: states have them under this name
};
struct LevelPacksData {
  std::vector<LevelPackData> Packs;  // the player's, in the order of their coming
};

class LevelPacksController {
public:
  Event<const LevelPackDef&> PackAcquired;

  LevelPacksController(LevelPacksDef& def, LevelPacksData& data) : def(def), data(data) {}
  const std::vector<LevelPackDef>& GetPackDefs() const { return def.Packs; }
  const LevelPackDef* GetPackDef(std::string_view packId) const;  // null when content has none
  LevelPackData* GetPackData(std::string_view packId) const;      // null unless it is the player's
  bool IsAcquired(std::string_view packId) const { return GetPackData(packId) != nullptr; }
  std::vector<const LevelPackDef*> GetPacksWithTag(std::string_view tag) const;
  // False when it is the player's already, or unknown. Whoever gives one saves.
  bool TryAcquire(const std::string& packId, analytics::ResourceChangedReason reason);

private:
  LevelPacksDef& def;
  LevelPacksData& data;
};

}  // namespace library
