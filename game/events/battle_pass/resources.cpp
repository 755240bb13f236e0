/*
 * Collects the asset keys that a pass needs: currency and banner art, windows, background, preview
 * scene, story scenes and reward pictures. The list follows the names that the windows are opened
 * by, so a window renamed elsewhere has to be renamed here.
 */
#include "game/events/battle_pass/windows.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/story/scenes/scenarios.h"

// What a running pass shows. Should some of it not be on the device yet, it is fetched before anybody asks for it.
namespace events {

std::vector<std::string> BattlePassEventDef::GetRequiredResources(const live_events::EventRecordDef& record) const {
  std::vector<std::string> keys{CurrencyPath(), UiPath + "/Icons/InfoBanner", UiPath + "/Icons/BackgroundPattern"};
  // Drops empty keys and repeated ones; many levels can share an icon.
  auto add = [&keys](const std::string& key) {
    if (!key.empty() && !Contains(keys, key)) keys.push_back(key);
  };
  for (auto* window : {"Event", "Start", "Purchase", "RewardsPurchase", "Offer"}) {
    auto name = "BattlePass" + std::string(window) + "Window";
    add(LayoutPath(name + "/" + name));
  }
  // Unlike those above, these are added without LayoutPath, as in
  // "BattlePassInfoWindow/BattlePassInfoWindow".
  for (auto* window : {"Reward", "SpecialReward", "ClueReward", "PictureReward", "Info", "ComingEnd"}) {
    auto name = "BattlePass" + std::string(window) + "Window";
    add(name + "/" + name);
  }
  add(Background);
  if (PreviewScene) add(PreviewScene->Prefab);
  for (auto* scene : Get<story::ScenariosController>().GetScenariosWithTag(record.Id)) add(scene->Path);
  auto& pictures = Get<library::RewardedLevelsController>();
  for (auto& level : Get<BattlePassDef>().GetRewards(RewardsId))
    for (auto& reward : {level.FreeReward, level.PremiumReward}) {
      if (!reward) continue;
      // A picture is shown by its preview. Other rewards, and a picture whose level has no
      // definition, fall back to the icon.
      auto* won = dynamic_cast<library::RewardedLevelRewardDef*>(reward.get());
      auto* picture = won ? pictures.GetLevelDef(won->LevelId) : nullptr;
      add(picture ? picture->GetPreview() : model::GetIcon(*reward));
      // Furniture needs this key besides its icon.
      if (Is(reward, "SlotItemRewardDef")) add("Furniture/" + reward->GetDefaultIconName());
    }
  return keys;
}

}  // namespace events
