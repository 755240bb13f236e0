#pragma once
#include "engine/motion/tween.h"
#include "game/play/tool.h"

namespace play {

struct SearchBoosterDef : BoosterDef {
  bool ShowHint = false;                  // an arrow points at it when nothing was painted for a while
  float HintDelay = 0, HintCooldown = 0;  // in seconds
  std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const override;
};

// Flies to the smallest region of the chosen colour that is still to paint, and then to the next larger one.
class SearchTool : public BaseTool {
public:
  SearchTool(painting::DrawingImageController& of, BoosterData& owned);

protected:
  void OnEnabled() override;
  PaintEventResult OnPaint(const PaintTouch&) override { return PaintEventResult::Continue; }

private:
  static constexpr float FoundSize = 2.2f;  // of the region, in the world
  void EndHighlight();
  Task<> FlyTo(Vec3 place, float scale);
  Ref<DrawingSegment> last, shown;
  Tween highlight;
  Subscription touched;

public:
  Scope scope;
};

}  // namespace play
