#include "engine/device/device.h"
#include "game/foundation/cheats.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"
#include "game/play/tool.h"

namespace level_parts {

struct BrushBoosterDef : play::BoosterDef {
  float Radius = .03f;               // in widths of the picture
  int SegmentCount = 15;             // regions that one brush paints
  bool DynamicSegmentCount = false;  // by the size of the picture: one in so many, but no fewer
  float SegmentCountCoeff = 20;
  int SegmentCountMin = 15;
  int GetSegmentCount(int ofPicture) const;
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override;
};
REFLECT(BrushBoosterDef, play::BoosterDef, Radius, SegmentCount, DynamicSegmentCount, SegmentCountCoeff,
        SegmentCountMin)

int BrushBoosterDef::GetSegmentCount(int ofPicture) const {
  if (!DynamicSegmentCount || SegmentCountCoeff <= 0) return SegmentCount;
  return std::max(SegmentCountMin, ToInt(std::ceil(static_cast<float>(ofPicture) / SegmentCountCoeff)));
}

// Whatever the finger strokes gets its own colour, until the brush is empty. What is left stays in it: whoever slips,
// or leaves the picture, strokes on later.
class BrushTool : public play::BaseTool {
public:
  BrushTool(paint_screen::Level& level, const BrushBoosterDef& def)
      : play::BaseTool(level.Controller, &def.Owned()), def(def), effects(level.Effects) {}
  bool CanEnable() const override { return left > 0 || play::BaseTool::CanEnable(); }
  play::ToolRest Rest() const override { return {.Type = model->Type, .Charges = left}; }
  void Resume(const play::ToolRest& rest) override {
    left = rest.Charges;
    ShowRest();
  }

protected:
  void OnEnabled() override;
  void OnDisabled() override;
  painting::PaintEventResult OnPaint(const painting::PaintTouch& touch) override;

private:
  int Full() const { return def.GetSegmentCount(static_cast<int>(Image().Segments().size())); }
  void ShowRest();
  BrushBoosterDef def;
  Node& effects;
  Ref<paint_screen::MagicBrushEffect> trail;  // behind the finger
  int left = 0;                               // regions that are paid
  bool isUsedUp = false;                      // since it was taken: the next one must be taken anew
};

std::unique_ptr<play::BaseTool> BrushBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BrushTool>(level, *this);
  tool->WhenApplied([&level](const play::ToolApplied& event) {
    paint_screen::TouchEffect::Play(level.Effects, event.ClickPosition, event.Segments.back()->Segment->Color, 1.3f);
    Device::Haptic(HapticStrength::Light);
  });
  return tool;
}

void BrushTool::OnEnabled() {
  WaitForTouch();
  isUsedUp = false;
  controller->SetPaintsByDragging(true);
  Scaler().SetLocked(true);
  if (!Get<CheatsData>().IsForMarketing) Scaler().FocusOut(.5f);
  ShowRest();
}

void BrushTool::ShowRest() {
  bool isNew = left < 1 && !isUsedUp;
  ProgressChanged(isNew ? 1 : static_cast<float>(left) / static_cast<float>(Full()));
}

void BrushTool::OnDisabled() {
  if (auto* glitter = std::exchange(trail, nullptr).Get()) glitter->Stop();
  controller->SetPaintsByDragging(false);
  Scaler().SetLocked(false);
}

painting::PaintEventResult BrushTool::OnPaint(const painting::PaintTouch& touch) {
  if (!trail) trail = paint_screen::MagicBrushEffect::Play(effects);
  if (trail) trail->SetPosition(touch.Point);
  std::vector<painting::DrawingSegment*> all;
  auto touched = Image().SegmentsAt(touch.Point, WidthOfPicture() * def.Radius);
  if (isUsedUp && !touched.empty()) {  // it is empty: away with it, also over what is painted
    SetEnabled(false);
    return painting::PaintEventResult::Break;
  }
  for (auto* segment : touched) {
    if (segment->IsPainted) continue;
    if (isUsedUp) {
      SetEnabled(false);
      break;
    }
    if (left < 1) {  // the first touch pays
      if (!TryUse()) break;
      left = Full();
    }
    isUsedUp = --left < 1;
    for (auto* member : Image().GroupOf(*segment)) {
      Image().Paint(*member, touch.Point);
      all.push_back(member);
    }
  }
  if (!all.empty()) Tell(touch.Point, std::move(all));
  ShowRest();
  return painting::PaintEventResult::Break;
}

}  // namespace level_parts
