/*
 * Plays what is seen of the race's rockets: a burst in several colours with one bang, a number
 * that rises and goes, and a rocket that flies off and ends in that same burst.
 */
#include "game/paint_screen/effects.h"
#include "engine/core/random.h"
#include "engine/ui/text.h"
#include "game/events/race/firework.h"
#include "game/foundation/effect_manager.h"
#include "game/ui/motion/moving_effect.h"
#include "game/ui/sound/sound_manager.h"

namespace events {

void SetOff(Node& parent, Vec3 at, float size) {
  constexpr engine::Color Colors[] = {{1, .75f, .18f}, {.93f, .29f, .45f}, {.18f, .7f, .96f}, {.49f, .35f, .86f}};
  // Each colour is larger than the one before: a size of 1 gives 1.35, 1.7, 2.05 and 2.4.
  for (auto color : Colors) paint_screen::TouchEffect::Play(parent, at, color, size += .35f);
  ui::SoundManager::PlayEffect("bomb", ui::SoundChannelType::Gameplay);
}

namespace {

// "+2" over the button.
struct FireworkIncreaseEffect : foundation::Effect {
  Ref<Text> countText;
  void Play(Node& parent, Vec3 at, int count) {
    constexpr float Rise = .9f, Seconds = .9f;
    Object().SetParent(&parent);
    Object().SetPosition(at);
    countText->Value = "+" + std::to_string(count);
    // Starts with no width or height, so that the tween can let it pop up.
    Object().SetLocalScale({0, 0, 1});
    Tween::Scale(Object(), 1, .2f).With(Ease::OutBack);
    Tween::MoveInWorld(Object(), at + Vec3(0, Rise, 0), Seconds);
    // Just as long as the rise, so the number goes when it arrives.
    Unspawn(Seconds);
  }
};
REFLECT(FireworkIncreaseEffect, foundation::Effect, countText)

// A rocket that is lit for its own sake: it bursts somewhere around the end of its way.
struct FireworkEndMovingEffect : ui::MovingEffect {
  ui::FlightPath Path;
  Vec2 Around;      // in the world
  float Burst = 1;  // how large

  Task<> Play(Vec3 from, Vec3 to, Node& parent) override {
    constexpr float IconTurn = 45, MostBow = .2f;
    Vec3 end = to + Vec3(Random::Range(-Around.x, Around.x), Random::Range(-Around.y, Around.y), 0), way = end - from;
    Object().SetParent(&parent);
    Object().SetLocalScale({1, 1, 1});
    Object().SetPosition(from);
    // IconTurn makes up for the slant of the icon itself: a way straight up is 90 degrees and
    // turns it by 45.
    Object().SetLocalRotation(Quat::Euler({0, 0, std::atan2(way.y, way.x) * ToDegrees - IconTurn}));
    // The bow stands square to the way and is at most a fifth of its length, to either side.
    co_await ui::Fly(Object(), [end] { return end; }, Vec3(way.y, -way.x, 0) * Random::Range(-MostBow, MostBow), Path);
    SetOff(parent, end, Burst);
  }
};
REFLECT(FireworkEndMovingEffect, ui::MovingEffect, Path, Around, Burst)

}  // namespace

void ShowIncrease(Node& parent, Vec3 at, int count) {
  // If the manager has no such effect, the number is simply not shown.
  if (auto* effect = foundation::EffectManager::Get<FireworkIncreaseEffect>("FireworkIncreaseEffect"))
    effect->Play(parent, at, count);
}

}  // namespace events
