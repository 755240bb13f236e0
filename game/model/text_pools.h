#pragma once
#include <string>
#include <vector>

#include "engine/core/ordered_map.h"

// Texts that come by chance, none of them twice before all have been there:
//
//   auto saying = Get<TextPoolsController>().GetNewText("Sayings").Texts[0];
namespace model {

struct TextPoolItemDef {
  std::vector<std::string> Texts;  // what they mean is up to who asks
};
struct TextPoolsDef {
  OrderedMap<std::string, std::vector<TextPoolItemDef>> Pools;
};

struct TextPoolData {
  std::string Id;
  std::vector<int> UsedTexts;  // places in the pool; the last one is the current text
};
struct TextPoolsData {
  std::vector<TextPoolData> TextPools;
  TextPoolData& GetOrCreateTextPool(const std::string& id);
};

class TextPoolsController {
public:
  TextPoolsController(TextPoolsDef& def, TextPoolsData& data) : def(def), data(data) {}

  // Both throw when there is no such pool, or nothing in it. Whoever asks saves.
  TextPoolItemDef GetNewText(const std::string& poolId);
  TextPoolItemDef GetLastText(const std::string& poolId);  // the current one again

private:
  const std::vector<TextPoolItemDef>& PoolOf(const std::string& id) const;
  TextPoolsDef& def;
  TextPoolsData& data;
};

}  // namespace model
