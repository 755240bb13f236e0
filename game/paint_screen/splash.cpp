/*
 * Creates a splash from its asset at the given place, fits it to colour and size, and starts its
 * drops and its fading ring.
 */
#include "game/paint_screen/splash.h"

#include "engine/motion/tween.h"
#include "game/platform/asset_service.h"

namespace paint_screen {

REFLECT(Splash, Component, Ring, Drops)

void Splash::Play(Node& parent, Vec3 at, engine::Color color, float size) {
  auto& splash = *platform::AssetService::GetAssetInstanceSync("UI/PaintingScreen/Splash", &parent, {.Position = at})
                      .Get<Splash>();
  splash.Object().SetLocalScale({size, size, 1});
  splash.Drops->StartColor = color;
  // Size 2 turns a burst of 10 drops into 20; it is set before Play so that this burst has it.
  splash.Drops->SetBurstCount(ToInt(static_cast<float>(splash.Drops->BurstCount()) * size));
  splash.Drops->Play();
  auto& ring = *splash.Ring;
  ring.Object().SetLocalScale({.4f, .4f, 1});
  Tween::Scale(ring.Object(), 1, .3f);
  Tween::Alpha(ring, 0, .3f).With(Ease::InQuad);
}

}  // namespace paint_screen
