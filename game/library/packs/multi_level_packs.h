#pragma once
#include "game/model/levels.h"

// Packs that open part by part: one is given or bought after the other, or all of them at once. A file in
// content/definitions/multilevelpackdefs/ adds one.
//
//   {"$Type": "MultiLevelPackPartRewardDef", "Id": "RoomByRoom", "PartIdx": 1}
//   {"$Type": "MultiLevelPackRewardDef", "Id": "RoomByRoom"}
namespace library {

struct MultiLevelPackProductId {  // complete: nothing of it is open yet
  std::string RegularComplete, RegularIncomplete, DiscountedComplete, DiscountedIncomplete;
};
struct MultiLevelPackPartDef {
  std::vector<model::LevelDef> Levels;
};
struct MultiLevelPackDef {
  std::string Id, Name, LevelBanner;
  MultiLevelPackProductId ProductId;
  std::vector<MultiLevelPackPartDef> Parts;
  float Rating = 0;
};
struct MultiLevelPacksDef {
  std::vector<MultiLevelPackDef> Packs;
};

struct MultiLevelPackData {
  std::string DefId;
  std::vector<int> UnlockedParts;
  std::vector<int> CompletedLevels;  // counted over all parts
};
struct MultiLevelPacksData {
  std::vector<MultiLevelPackData> Packs;
};

class MultiLevelPacksController {
public:
  MultiLevelPacksController(MultiLevelPacksDef& def, MultiLevelPacksData& data) : def(def), data(data) {}
  const std::vector<MultiLevelPackDef>& GetPacks() const { return def.Packs; }
  const MultiLevelPackDef* GetPack(std::string_view packId) const;  // null when content has none
  bool IsPackPartUnlocked(std::string_view packId, int partIdx) const;
  bool IsPackUnlocked(std::string_view packId) const;  // a part of it
  bool IsPackAcquired(std::string_view packId) const;  // all of it
  // False when it is open already. Whoever gives one saves.
  bool UnlockPackPart(const std::string& packId, int partIdx, analytics::ResourceChangedReason reason);
  bool IsLevelCompleted(std::string_view packId, int levelIdx) const;
  void CompleteLevel(const std::string& packId, int levelIdx) { Open(packId).CompletedLevels.push_back(levelIdx); }

private:
  const MultiLevelPackData* Find(std::string_view packId) const;
  MultiLevelPackData& Open(const std::string& packId);
  MultiLevelPacksDef& def;
  MultiLevelPacksData& data;
};

}  // namespace library
