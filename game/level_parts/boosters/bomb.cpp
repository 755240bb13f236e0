/*
 * Makes the bomb booster, which paints all around a touched point. Its charge runs from 0 to 1:
 * touches of point tools raise it while the bomb can't be enabled, and a timer lowers it. A use is
 * paid for by arming, by a full charge or from the player's stock, and the tool then switches
 * itself off.
 */
#include "game/level_parts/boosters/bomb.h"

#include "engine/async/waits.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"
#include "game/ui/sound/sound_manager.h"

namespace level_parts {

REFLECT(BombBoosterDef, play::BoosterDef, Radius, BombBonusStep, CoolingStep, ProgressActivation, ActivationTime,
        UseAdPlacement)

struct FreezeBombCoolingMutatorDef : model::LevelMutatorDef {
  void Apply(play::RuntimeCoreDef& core) const override {
    for (auto& def : core.Boosters)
      if (auto* bomb = dynamic_cast<BombBoosterDef*>(def.get())) {
        // Changes a copy, since the definition is shared and its other holders must keep their
        // cooling.
        auto frozen = std::make_shared<BombBoosterDef>(*bomb);
        frozen->CoolingStep = 0;
        def = std::move(frozen);
      }
  }
};
REFLECT(FreezeBombCoolingMutatorDef, model::LevelMutatorDef)

BombTool::BombTool(painting::DrawingImageController& controller, const BombBoosterDef& def)
    : play::BaseTool(controller, &def.Owned()), radius(def.Radius) {
  painted = Subscribe([this, step = def.BombBonusStep](const play::ToolApplied& event) {
    if (CanEnable() || !dynamic_cast<play::PointTool*>(event.Tool)) return;
    SetCharge(charge + step);
    Charging(event);
    if (charge >= 1) Emit(play::BombCharged());
  });
  // A bomb received makes a partial charge needless: .6 drops to 0, while a full charge stays.
  received = model->Amount.OnChange.Subscribe([this] { SetCharge(charge < 1 && Owned() > 0 ? 0 : charge); });
  Detach(Cool(def.CoolingStep));
}

void BombTool::SetCharge(float to) {
  charge = std::clamp(to, 0.f, 1.f);
  ProgressChanged(charge);
}

Task<> BombTool::Cool(float step) {
  while (step > 0) {
    co_await Delay(.2f);
    // A full charge doesn't cool but waits to be used. A step of .02 takes .1 each second.
    if (charge > 0 && charge < 1) SetCharge(charge - step);
  }
}

painting::PaintEventResult BombTool::OnPaint(const painting::PaintTouch& touch) {
  // Comes before any payment, so a touch refused here costs nothing.
  if (!IsBlankAround(touch.Point, radius)) return painting::PaintEventResult::Break;
  // The armed use goes first and is cleared as it is read, so it is free just once. A full charge
  // pays only when no bomb is owned; otherwise TryUse decides.
  if (std::exchange(isArmed, false)) {
    SetCharge(0);
    Emit(play::BoosterUsed{.BoosterType = play::BoosterType::Bomb, .IsFromPainting = true});
  } else if (Owned() < 1 && charge >= 1) {
    SetCharge(0);
    Emit(play::BombCharged{.IsUsed = true});
  } else if (!TryUse()) {
    return painting::PaintEventResult::Break;
  }
  PaintAround(touch.Point, radius);
  SetEnabled(false);
  return painting::PaintEventResult::Break;
}

static void PlayBombEffect(paint_screen::Level& level, Vec3 at) {
  constexpr Color Colors[] = {{.49f, .35f, .86f}, {.11f, .7f, .67f}, {.93f, .29f, .45f}, {1, .75f, .18f}};
  float size = 2.5f;
  // The size grows before each ring: 2.9, 3.3, 3.7, 4.1.
  for (auto color : Colors) paint_screen::TouchEffect::Play(level.Effects, at, color, size += .4f);
  ui::SoundManager::PlayEffect("bomb", ui::SoundChannelType::Gameplay);
  Device::Haptic(HapticStrength::Heavy);
  Tween::Punch(*level.Controller.Scaler->Object().Parent(), {10, 6, 0}, .35f, 4);
}

std::unique_ptr<play::BaseTool> BombBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BombTool>(level.Controller, *this);
  // Both handlers hold the level by reference, so the tool must not outlive it.
  tool->WhenUsed([&level](const play::ToolApplied& event) { PlayBombEffect(level, event.ClickPosition); });
  tool->Charging.Always([&level](const play::ToolApplied& event) {
    auto* bomb = level.Boosters.Get(play::BoosterType::Bomb);
    if (!bomb || !bomb->Object().IsActive() || event.Segments.empty()) return;  // a lesson may hide it
    paint_screen::FlyFromToEffect::Play(
        "SegmentPaintedEffect", level.Effects, event.ClickPosition, [to = bomb->Object().Position()] { return to; },
        event.Segments[0]->Segment->Color);
  });
  return tool;
}

}  // namespace level_parts
