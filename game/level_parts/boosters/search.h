#pragma once
#include "engine/motion/tween.h"
#include "game/play/tool.h"

namespace level_parts {

struct SearchBoosterDef : play::BoosterDef {
  bool ShowHint = false;                  // an arrow points at it when nothing was painted for a while
  float HintDelay = 0, HintCooldown = 0;  // in seconds
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override;
};

// Flies to the smallest region of the chosen colour that is still to paint, and then to the next larger one.
class SearchTool : public play::BaseTool {
public:
  SearchTool(painting::DrawingImageController& of, play::BoosterData& owned);

protected:
  void OnEnabled() override;
  painting::PaintEventResult OnPaint(const painting::PaintTouch&) override {
    return painting::PaintEventResult::Continue;
  }

private:
  static constexpr float FoundSize = 2.2f;  // of the region, in the world
  void EndHighlight();
  Task<> FlyTo(Vec3 place, float scale);
  Ref<painting::DrawingSegment> last, shown;
  Tween highlight;
  Subscription touched;

public:
  Scope scope;
};

}  // namespace level_parts
