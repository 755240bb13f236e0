/*
 * Draws texts from pools of the content and keeps in the player's data which places were used.
 * GetNewText draws among the unused places and notes the draw at the end of the list; GetLastText
 * reads that end, and draws only when there is nothing valid to repeat.
 */
#include "game/model/text_pools.h"

#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace model {

SERVICE(TextPoolsController)
REFLECT(TextPoolItemDef, void, Texts)
REFLECT(TextPoolsDef, void, Pools)
SECTION(TextPoolsDef, "TextPools")
REFLECT(TextPoolData, void, Id, UsedTexts)
REFLECT(TextPoolsData, void, TextPools)
SAVED_SECTION(TextPoolsData, "TextPools")

TextPoolData& TextPoolsData::GetOrCreateTextPool(const std::string& id) {
  auto found = std::ranges::find(TextPools, id, &TextPoolData::Id);
  return found == TextPools.end() ? TextPools.emplace_back(TextPoolData{id, {}}) : *found;
}

const std::vector<TextPoolItemDef>& TextPoolsController::PoolOf(const std::string& id) const {
  auto* found = def.Pools.Find(id);
  if (!found) throw std::out_of_range("Не существует пула текстов с Id = " + id);
  return *found;
}

TextPoolItemDef TextPoolsController::GetNewText(const std::string& poolId) {
  // Comes first, so that an unknown id throws before an entry for it gets into the player's data.
  auto& pool = PoolOf(poolId);
  auto& used = data.GetOrCreateTextPool(poolId).UsedTexts;
  auto unused = [&] {
    std::vector<int> left;
    for (int i = 0; i < std::ssize(pool); ++i)
      if (std::ranges::find(used, i) == used.end()) left.push_back(i);
    return left;
  };
  auto left = unused();
  if (left.empty()) {
    // All were used, so a new round begins. The text drawn last may come again at once: with {2,
    // 0, 1} used of three, any of the three can follow.
    used.clear();
    left = unused();
  }
  // Null only when the pool itself is empty, as a round was just begun otherwise.
  auto* drawn = GetRandom(left);
  if (!drawn) throw std::out_of_range("There is no text in the pool " + poolId);
  used.push_back(*drawn);
  return pool[*drawn];
}

TextPoolItemDef TextPoolsController::GetLastText(const std::string& poolId) {
  auto& pool = PoolOf(poolId);
  auto& used = data.GetOrCreateTextPool(poolId).UsedTexts;
  // The place comes from a save and the pool may have shrunk since: place 5 in a pool of 3 leads
  // to a new draw.
  bool isThere = !used.empty() && used.back() >= 0 && used.back() < std::ssize(pool);
  return isThere ? pool[used.back()] : GetNewText(poolId);
}

}  // namespace model
