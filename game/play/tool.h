#pragma once
#include "game/painting/drawing_image_controller.h"

namespace play {

using painting::DrawingSegment, painting::PaintEventResult, painting::PaintTouch;

// Decides what a touch of the picture paints. One tool is enabled at a time, and it alone hears of touches.
class BaseTool {
public:
  Event<BaseTool*> IsEnabledChanged;

  explicit BaseTool(painting::DrawingImageController& controller) : controller(controller) {}
  virtual ~BaseTool() = default;
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool enabled);

protected:
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual PaintEventResult OnPaint(const PaintTouch& touch) = 0;
  painting::DrawingImage& Image() const { return *controller->Image; }
  painting::ContentScaler& Scaler() const { return *controller->Scaler; }

  Ref<painting::DrawingImageController> controller;

private:
  Subscription touches;
  bool enabled = false;
};

// The finger itself: paints what it touches if its colour is the chosen one.
class PointTool : public BaseTool {
public:
  Event<Vec3> Painted;  // where the finger was, in the world
  Event<DrawingSegment*> WrongColorTouched;
  using BaseTool::BaseTool;

protected:
  PaintEventResult OnPaint(const PaintTouch& touch) override;
};

}  // namespace play
