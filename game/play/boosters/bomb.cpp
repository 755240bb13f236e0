/*
 * Defines the bomb booster, its tool and the mutator that stops its cooling. The tool can be paid
 * for in two ways: from the owned amount, or with a charge between 0 and 1 that grows while the
 * player paints by hand and shrinks with time. A full charge makes the tool available without a
 * bomb. When it goes off, it paints the groups around the touch, and the definition adds splashes,
 * sound and shaking.
 */
#include "engine/async/waits.h"
#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/splash.h"
#include "game/play/tool.h"
#include "game/ui/sound/sound_manager.h"

namespace play {

struct BombBoosterDef : BoosterDef {
  float Radius = .14f;      // in widths of the picture
  float BombBonusStep = 0;  // who has none charges one by painting: so much with each touch …
  float CoolingStep = 0;    // … and so much is lost again every fifth of a second
  std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const override;
};
REFLECT(BombBoosterDef, BoosterDef, Radius, BombBonusStep, CoolingStep)

struct FreezeBombCoolingMutatorDef : model::LevelMutatorDef {
  void Apply(RuntimeCoreDef& core) const override {
    for (auto& def : core.Boosters)
      if (auto* bomb = dynamic_cast<BombBoosterDef*>(def.get())) {
        // The definitions are shared with other pictures, so a copy is changed and put in place of
        // the shared one.
        auto frozen = std::make_shared<BombBoosterDef>(*bomb);
        frozen->CoolingStep = 0;
        def = std::move(frozen);
      }
  }
};
REFLECT(FreezeBombCoolingMutatorDef, model::LevelMutatorDef)

// Paints everything around the point that is touched.
class BombTool : public BaseTool {
public:
  BombTool(painting::DrawingImageController& controller, const BombBoosterDef& def);
  // Also decides when charging stops: whoever owns a bomb or has a full charge gathers no more.
  bool CanEnable() const override { return charge >= 1 || BaseTool::CanEnable(); }

protected:
  void OnEnabled() override { WaitForTouch(); }
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  static constexpr float Blast = 9;  // how fast it spreads, in the world
  void SetCharge(float to);
  Task<> Cool(float step);
  float radius, charge = 0;
  Subscription painted, received;

public:
  Scope scope;
};

BombTool::BombTool(painting::DrawingImageController& controller, const BombBoosterDef& def)
    : BaseTool(controller, &def.Owned()), radius(def.Radius) {
  // The step is captured by value, so the subscription does not depend on the definition living
  // on.
  painted = Subscribe([this, step = def.BombBonusStep](const ToolApplied& event) {
    // Only painting with the point tool charges; what other tools paint does not count.
    if (CanEnable() || !dynamic_cast<PointTool*>(event.Tool)) return;
    // With a step of .25 and no cooling, the fourth touch fills the charge.
    SetCharge(charge + step);
    if (charge >= 1) Emit(BombCharged());
  });
  // Receiving a bomb wipes out a partial charge, but a full one is kept and can be used after the
  // owned bombs are gone.
  received = model->Amount.OnChange.Subscribe([this] { SetCharge(charge < 1 && Owned() > 0 ? 0 : charge); });
  Detach(Cool(def.CoolingStep));
}

void BombTool::SetCharge(float to) {
  charge = std::clamp(to, 0.f, 1.f);
  ProgressChanged(charge);
}

Task<> BombTool::Cool(float step) {
  // A step of 0 ends the task at once, which is how the mutator switches cooling off.
  while (step > 0) {
    co_await Delay(.2f);
    // A full charge no longer cools. Otherwise .5 with a step of .1 falls to .4, and never below 0
    // thanks to the clamp in SetCharge.
    if (charge > 0 && charge < 1) SetCharge(charge - step);
  }
}

PaintEventResult BombTool::OnPaint(const PaintTouch& touch) {
  // Owned bombs go first; the charge pays only when there are none.
  if (Owned() < 1 && charge >= 1) {
    SetCharge(0);
    Emit(BombCharged{.IsUsed = true});
  } else if (!TryUse()) {
    return PaintEventResult::Break;
  }
  std::vector<DrawingSegment*> all;
  for (auto* segment : Image().SegmentsAt(touch.Point, WidthOfPicture() * radius))
    if (!segment->IsPainted)
      for (auto* member : Image().GroupOf(*segment)) {
        Image().Paint(*member, touch.Point, Distance(member->Center(), touch.Point) / Blast);
        all.push_back(member);
      }
  Tell(touch.Point, std::move(all));
  SetEnabled(false);
  return PaintEventResult::Break;
}

static void Explode(paint_screen::Level& level, Vec3 at) {
  constexpr Color Colors[] = {{.49f, .35f, .86f}, {.11f, .7f, .67f}, {.93f, .29f, .45f}, {1, .75f, .18f}};
  float size = 2.5f;
  // The size grows before each use, so the four splashes measure 2.9, 3.3, 3.7 and 4.1.
  for (auto color : Colors) paint_screen::Splash::Play(level.Effects, at, color, size += .4f);
  ui::SoundManager::PlayEffect("bomb", ui::SoundChannelType::Gameplay);
  Device::Haptic(HapticStrength::Heavy);
  Tween::Punch(*level.Controller.Scaler->Object().Parent(), {10, 6, 0}, .35f, 4);
}

std::unique_ptr<BaseTool> BombBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BombTool>(level.Controller, *this);
  // Holds the level by reference, so the level must outlive the tool.
  tool->WhenUsed([&level](const ToolApplied& event) { Explode(level, event.ClickPosition); });
  return tool;
}

}  // namespace play
