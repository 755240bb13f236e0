#include "engine/device/device.h"
#include "engine/motion/tween.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/splash.h"
#include "game/play/tool.h"
#include "game/ui/sound/sound_manager.h"

namespace play {

struct BombBoosterDef : BoosterDef {
  float Radius = .14f;  // in widths of the picture
  std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const override;
};
REFLECT(BombBoosterDef, BoosterDef, Radius)

// Paints everything around the point that is touched.
class BombTool : public BaseTool {
public:
  BombTool(painting::DrawingImageController& controller, float radius) : BaseTool(controller), radius(radius) {}

protected:
  void OnEnabled() override { WaitForTouch(); }
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  static constexpr float Blast = 9;  // how fast it spreads, in the world
  float radius;
};

PaintEventResult BombTool::OnPaint(const PaintTouch& touch) {
  if (!TryUse()) return PaintEventResult::Break;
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
  for (auto color : Colors) paint_screen::Splash::Play(level.Effects, at, color, size += .4f);
  ui::SoundManager::PlayEffect("bomb", ui::SoundChannelType::Gameplay);
  Device::Haptic(HapticStrength::Heavy);
  Tween::Punch(*level.Controller.Scaler->Object().Parent(), {10, 6, 0}, .35f, 4);
}

std::unique_ptr<BaseTool> BombBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BombTool>(level.Controller, Radius);
  tool->WhenUsed([&level](const ToolApplied& event) { Explode(level, event.ClickPosition); });
  return tool;
}

}  // namespace play
