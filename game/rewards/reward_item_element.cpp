/*
 * Fills a reward's element with its amount and, once it has loaded, its icon.
 */
#include "game/rewards/reward_item_element.h"

#include "engine/core/convert.h"
#include "game/model/rewards.h"

namespace rewards {

REFLECT(RewardItemElementView, ui::ViewFacade, Icon, Amount)

int RewardItemElementLogic::GetAmount() const {
  auto& reward = *Model->Reward;
  auto* type = FindType(typeid(reward));
  auto* least = type ? type->FindField("Min") : nullptr;  // of an amount that is drawn later
  // The cast to void gives the start of the whole object, which the field of its dynamic type is
  // looked up from; `reward` may be a base inside it.
  return least ? Convert<int>(*least->type, least->In(dynamic_cast<const void*>(&reward))) : reward.GetAmount();
}

void RewardItemElementLogic::InitializeInternal() {
  View->Amount->Value = std::to_string(GetAmount());
  icon.Start(GetIcon(*Model->Reward), [this](Asset<Sprite> sprite) {
    if (sprite && View && View->Icon) View->Icon->Sprite = sprite;
  });
}

}  // namespace rewards
