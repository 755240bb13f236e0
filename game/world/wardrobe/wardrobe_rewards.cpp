/*
 * Grants skins and minions as rewards. Each applier has the controller in charge acquire the
 * thing, which makes WardrobeController update its lists, and if the reward says so, equips it and
 * takes back the mark of being new. These steps have to keep their order, since the marks are made
 * by the acquisition.
 */
#include "game/foundation/container.h"
#include "game/model/reward_names.h"
#include "game/state/definitions/definitions.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/wardrobe/wardrobe_controller.h"

// Clothes and pets as rewards. What is put on at once is nothing new any more.
namespace world {

using model::ResourceChangedReason;
using model::RewardDef;

// The icon goes by the same full name that WardrobeSkinDef uses.
std::string HeroSkinRewardDef::GetDefaultIconName() const { return FullSkinName(Hero, SkinId); }
REFLECT(HeroSkinRewardDef, RewardDef, Hero, SkinId, EquipImmediately)
CHECK_IDS("HeroSkinRewardDef.SkinId", "Wardrobe", "Wardrobes.Items")
REWARD_NAME(HeroSkinRewardDef, "wardrobe." + reward.SkinId + ".name")

struct HeroSkinRewardApplier : model::RewardApplier<HeroSkinRewardDef> {
  void Apply(const HeroSkinRewardDef& reward, ResourceChangedReason) override {
    auto& skins = Get<HeroSkinsController>();
    // WardrobeController subscribes to SkinAcquired in its constructor, so it has to exist before
    // AcquireSkin is called.
    auto& wardrobe = Get<WardrobeController>();  // before: it has to hear of it
    skins.AcquireSkin(reward.Hero, reward.SkinId);
    // Left like this, the skin keeps the marks it got and appears in the wardrobe as new.
    if (!reward.EquipImmediately) return;
    skins.SetEquippedSkin(reward.Hero, reward.SkinId);
    // Heroes other than Painter and Builder have no wardrobe: they change clothes, but there is
    // nothing to mark. Marking also matters while the wardrobe is closed, because UpdateItems
    // records nothing then and would call the skin new later.
    if (auto type = GetWardrobeType(reward.Hero)) {
      wardrobe.MarkItemAsNotLocked(*type, reward.SkinId);
      wardrobe.ClearNewItem(*type, reward.SkinId);
    }
    Get<HeroesController>().RestoreSkin(reward.Hero);
  }
  std::optional<bool> IsNeeded(const HeroSkinRewardDef& reward) override {
    return !Get<HeroSkinsController>().IsSkinAcquired(reward.Hero, reward.SkinId);
  }
};
REWARD_APPLIER(HeroSkinRewardApplier)

struct MinionRewardDef : RewardDef {
  std::string MinionId;
  bool SelectImmediately = false;
  std::string GetDefaultIconName() const override { return MinionId; }
};
REFLECT(MinionRewardDef, RewardDef, MinionId, SelectImmediately)
CHECK_IDS("MinionId", "Minions", "Minions")
REWARD_NAME(MinionRewardDef, "minion." + reward.MinionId + ".name")

struct MinionRewardApplier : model::RewardApplier<MinionRewardDef> {
  void Apply(const MinionRewardDef& reward, ResourceChangedReason) override {
    auto& minions = Get<MinionsController>();
    // Fetched before AcquireMinion for the same reason as with skins: its constructor subscribes
    // to MinionAcquired.
    auto& wardrobe = Get<WardrobeController>();
    minions.AcquireMinion(reward.MinionId);
    if (!reward.SelectImmediately) return;
    minions.SelectMinion(reward.MinionId);
    // All pets share one wardrobe, whoever owns them, and the minion's id serves as the item's id.
    wardrobe.MarkItemAsNotLocked(WardrobeType::Minion, reward.MinionId);
    wardrobe.ClearNewItem(WardrobeType::Minion, reward.MinionId);
  }
  std::optional<bool> IsNeeded(const MinionRewardDef& reward) override {
    return !Get<MinionsController>().IsAcquired(reward.MinionId);
  }
};
REWARD_APPLIER(MinionRewardApplier)

}  // namespace world
