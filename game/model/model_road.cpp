/*
 * Gives the window examples two values to show: rewards of gold and energy, read from JSON, and a
 * product.
 */
#include "engine/core/json.h"
#include "game/model/economy/in_app_service.h"
#include "game/model/rewards.h"
#include "game/ui/windows/window_examples.h"

namespace model {
namespace {

const ui::Example<Rewards> rewards([] {
  Rewards all;
  FillValue(valueType<Rewards>, &all,
            ParseJson(R"([{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 120},
    {"$Type": "ResourceRewardDef", "ResourceType": "Energy", "Amount": 25}])"));
  return all;
});
// The price is finished text, with separators and currency sign, not a number.
const ui::Example<ProductMetadata> product([] { return ProductMetadata{.Sku = "gold_5", .Price = "1.234,99 R$"}; });

}  // namespace
}  // namespace model
