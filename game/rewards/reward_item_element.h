#pragma once
#include "engine/ui/text.h"
#include "game/binding/values/latest_load.h"
#include "game/ui/elements/mvvm_element.h"

namespace model {
struct RewardDef;
}

namespace rewards {

struct RewardItemElementView : ui::ViewFacade {
  engine::Ref<engine::Image> Icon;
  engine::Ref<engine::Text> Amount;
};

class RewardItemElementLogic;

// One reward: its icon and how much of it.
class RewardItemElementModel : public ui::MvvmElement<RewardItemElementLogic> {
public:
  const std::shared_ptr<model::RewardDef> Reward;
  RewardItemElementModel(std::shared_ptr<model::RewardDef> reward, std::string path)
      : MvvmElement(std::move(path)), Reward(std::move(reward)) {}
};

class RewardItemElementLogic : public ui::ViewLogic<RewardItemElementView, RewardItemElementModel> {
public:
  int GetAmount() const;

private:
  void InitializeInternal() override;
  LatestLoad<engine::Sprite> icon;  // what comes after this has ended comes to nothing
};

}  // namespace rewards
