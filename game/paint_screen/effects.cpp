/*
 * Plays what paint does on the screen: a splash, a drop that flies and then splashes, and glitter
 * behind a finger. Each gets its view through Take and gives it up with Unspawn. As a view may
 * have been used before, place, colour and scale are set anew. When there is no view, splash and
 * flight are left out, and MagicBrushEffect::Play returns null, which its caller has to check.
 */
#include "game/paint_screen/effects.h"

#include "engine/async/waits.h"
#include "engine/motion/tween.h"

namespace paint_screen {

REFLECT(TouchEffect, foundation::Effect, Ring, Drops)
REFLECT(FlyFromToEffect, foundation::Effect, Drop, Path, Splash)
REFLECT(MagicBrushEffect, foundation::Effect, fadeDuration, disableEmittersDelay)

template <class T>
static T* Take(const std::string& name, Node& parent) {
  auto* effect = foundation::EffectManager::Get<T>(name);
  if (!effect) return nullptr;
  effect->Object().SetParent(&parent);
  effect->Object().SetLocalScale({1, 1, 1});
  return effect;
}

void TouchEffect::Play(Node& parent, Vec3 at, engine::Color color, float size) {
  auto* touch = Take<TouchEffect>("TouchEffect", parent);
  if (!touch) return;
  touch->Object().SetPosition(at);
  touch->Object().SetLocalScale({size, size, 1});
  auto& drops = *touch->Drops;
  // Read once, before the count is first changed. With 20 as drawn and a size of .5, each use sets
  // 10; read anew each time, it would be 10 and then 5.
  if (!touch->burst) touch->burst = drops.BurstCount();
  drops.StartColor = color;
  drops.SetBurstCount(ToInt(static_cast<float>(touch->burst) * size));
  drops.Play();
  auto& ring = *touch->Ring;
  ring.Object().SetLocalScale({.4f, .4f, 1});
  ring.Color.a = 1;
  Tween::Scale(ring.Object(), 1, .3f);
  Tween::Alpha(ring, 0, .3f).With(Ease::InQuad);
  touch->Unspawn(.7f);
}

void FlyFromToEffect::Play(const std::string& view, Node& parent, Vec3 from, std::function<Vec3()> target,
                           engine::Color color) {
  auto* flight = Take<FlyFromToEffect>(view, parent);
  if (!flight) return;
  flight->Object().SetPosition(from);
  flight->Drop->Color = color;
  flight->Run(flight->ParticleMoving(std::move(target)));
}

Task<> FlyFromToEffect::ParticleMoving(std::function<Vec3()> target) {
  Vec3 way = target() - Object().Position();
  // The way turned by a quarter and cut to 15%: a way of (100, 0) gives (0, 15).
  Vec3 aside = Vec3(-way.y, way.x, 0) * .15f;  // it swings out
  co_await ui::Fly(Object(), std::move(target), aside, Path);
  // The splash lies on the parent, not on this view, which goes right after it.
  TouchEffect::Play(*Object().Parent(), Object().Position(), Drop->Color, Splash);
  Unspawn();
}

MagicBrushEffect* MagicBrushEffect::Play(Node& parent) { return Take<MagicBrushEffect>("MagicBrushEffect", parent); }

void MagicBrushEffect::SetPosition(Vec3 at) {
  Object().SetPosition(at);
  SwitchEmitters(true);
  // Each move starts the wait again, so the glitter ends only when no move has come for
  // disableEmittersDelay.
  disabling.Stop();
  disabling = Run(DisableEmitters());
}

void MagicBrushEffect::Stop() {
  SwitchEmitters(false);
  Unspawn(fadeDuration);  // what flies comes down first
}

void MagicBrushEffect::SwitchEmitters(bool enabled) {
  for (auto* particles : Object().AllBelow<Particles>()) particles->SetEmission(enabled);
}

Task<> MagicBrushEffect::DisableEmitters() {
  co_await Delay(disableEmittersDelay);
  SwitchEmitters(false);
}

}  // namespace paint_screen
