#pragma once
#include "game/play/tool.h"

namespace play {

using painting::DrawingImageController;

// Flies to the smallest region of the chosen colour that is still to paint, and then to the next larger one.
class SearchTool : public BaseTool {
public:
  explicit SearchTool(DrawingImageController& controller, BoosterData* model = nullptr);

protected:
  void OnEnabled() override;
  PaintEventResult OnPaint(const PaintTouch&) override { return PaintEventResult::Continue; }

private:
  void EndHighlight();
  Ref<DrawingSegment> last, shown;
  Tween highlight;
  Subscription touched;
};

// Whatever the finger strokes gets its own colour, until the brush is empty.
class BrushTool : public BaseTool {
public:
  Event<float> ProgressChanged;  // how much is left, from 1 to 0
  BrushTool(DrawingImageController& controller, const BrushBoosterDef& def, BoosterData* model = nullptr)
      : BaseTool(controller, model), def(def) {}

protected:
  void OnEnabled() override;
  void OnDisabled() override;
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  BrushBoosterDef def;
  int segmentCount = 0, left = 0;
};

// Fills all regions with the number of the one that is touched.
class BucketTool : public BaseTool {
public:
  Event<> Poured;
  using BaseTool::BaseTool;

protected:
  void OnEnabled() override { WaitForTouch(); }
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  Task<> Pour(std::vector<Ref<DrawingSegment>> targets, Vec3 from);
  bool pouring = false;

public:
  Scope scope;
};

// Paints everything around the point that is touched.
class BombTool : public BaseTool {
public:
  Event<Vec3> Exploded;
  BombTool(DrawingImageController& controller, const BombBoosterDef& def, BoosterData* model = nullptr)
      : BaseTool(controller, model), def(def) {}

protected:
  void OnEnabled() override { WaitForTouch(); }
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  BombBoosterDef def;
};

}  // namespace play
