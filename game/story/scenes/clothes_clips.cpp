#include "game/foundation/container.h"
#include "game/story/scenes/clips.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/wardrobe/wardrobe_controller.h"

// What people wear in scenes, and which pet comes along afterwards.
namespace story {

struct DressingBehaviour : SignalBehaviour {
  std::string Who, SkinId;
  void ExecuteImpl() final {
    Node* actor = Player().Object().Find(Who);
    if (auto* hero = actor ? actor->GetBelow<world::HeroView>(true) : nullptr)
      Detach(hero->SetSkin(Choose(hero->Type)));
  }

protected:
  virtual std::string Choose(world::HeroType hero) const = 0;
};
REFLECT(DressingBehaviour, SignalBehaviour, Who, SkinId)

// The story dresses somebody, for later scenes too.
struct SetHeroSkinBehaviour : DressingBehaviour {
  std::string Choose(world::HeroType hero) const override {
    auto& skins = Get<world::HeroSkinsController>();
    skins.SetScenarioSkin(hero, SkinId);
    return skins.CurrentScenarioSkin(hero);
  }
};
REFLECT(SetHeroSkinBehaviour, DressingBehaviour)

// Clothes for this scene, or until he changes.
struct SetHeroTemporarySkinBehaviour : DressingBehaviour {
  std::string Choose(world::HeroType) const override { return SkinId; }
};
REFLECT(SetHeroTemporarySkinBehaviour, DressingBehaviour)

// He changes back into what the player chose for him.
struct RestoreHeroEquippedSkinBehaviour : DressingBehaviour {
  std::string Choose(world::HeroType hero) const override {
    return Get<world::HeroSkinsController>().CurrentEquippedSkin(hero);
  }
};
REFLECT(RestoreHeroEquippedSkinBehaviour, DressingBehaviour)

namespace {

// Who has seen something on somebody needn't be told that it is new.
void MarkAsSeen(world::WardrobeType type, const std::string& id) {
  auto& wardrobe = Get<world::WardrobeController>();
  wardrobe.MarkItemAsNotLocked(type, id);
  wardrobe.ClearNewItem(type, id);
}

}  // namespace

// Clothes for good, as if the player had put them on him.
struct SetHeroEquippedSkinBehaviour : DressingBehaviour {
  std::string Choose(world::HeroType hero) const override {
    auto& skins = Get<world::HeroSkinsController>();
    skins.SetEquippedSkin(hero, SkinId);
    if (auto type = world::GetWardrobeType(hero)) MarkAsSeen(*type, SkinId);
    return skins.CurrentSkin(hero);
  }
};
REFLECT(SetHeroEquippedSkinBehaviour, DressingBehaviour)

struct SetMinionBehaviour : SignalBehaviour {
  std::string MinionId;
  void ExecuteImpl() override {
    Get<world::MinionsController>().SelectMinion(MinionId);
    MarkAsSeen(world::WardrobeType::Minion, MinionId);
  }
};
REFLECT(SetMinionBehaviour, SignalBehaviour, MinionId)

}  // namespace story
