#pragma once
#include "engine/figures/figure.h"
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace world {

// The stage of the wardrobe. Whoever stands on it turns while he changes; when somebody else comes, the curtain closes.
struct WardrobeRoomBehaviour : Component {
  engine::Ref<engine::Node> Stage, MinionPlace;
  engine::Ref<engine::Node> MinionEye;  // nearer to the floor
  engine::Ref<engine::ClipPlayer> Curtain;
  engine::Ref<engine::Node> Silhouette;  // flat, before the curtain

  void ShowItemPreview(WardrobeLook look, std::function<void()> onItemDisplayed, bool showPreviewEffects);
  void Welcome(HeroView& who);  // who stands on the stage already
  void ItemEquip();
  void ItemPurchase();
  void Turn(float degrees);
  void Sparkle();
  void OnLateUpdate() override;

private:
  engine::Ref<HeroView> hero;
  engine::Ref<engine::Face> face;
  engine::Ref<engine::Node> minion;
  std::string minionKey;
  Running showing;  // the newest wish ends the one before
  engine::Tween turning;
  float angle = 0;
  bool isCurtainClosed = false, isAboutPet = false;  // not about clothes

  engine::Task<> Show(WardrobeLook look, std::function<void()> onItemDisplayed, bool showPreviewEffects);
  engine::Task<> ShowHero(HeroType type);
  engine::Task<> ShowSilhouette(HeroType type);
  engine::Task<> ShowMinion(std::string key);
  void TurnTo(float degrees, float seconds);
};

}  // namespace world
