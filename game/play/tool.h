#pragma once
#include "game/foundation/events_manager.h"
#include "game/painting/drawing_image_controller.h"
#include "game/play/booster_model.h"

namespace play {

using painting::DrawingSegment, painting::PaintEventResult, painting::PaintTouch;

class BaseTool;

// What is paid, and neither used up nor painted yet. It is kept with the picture.
struct ToolRest {
  play::BoosterType Type{};
  int Charges = 0;
  std::vector<int> Segments;  // paint is on its way there
};

// Messages for features that follow what is painted, and how.
struct ToolApplied : IEvent {
  BaseTool* Tool = nullptr;
  Vec3 ClickPosition;  // in the world
  std::vector<DrawingSegment*> Segments;
  bool IsFirst = false;  // since the tool was switched on
};
struct ToolDeactivated : IEvent {  // what a search has found is no longer shown
  BaseTool* Tool = nullptr;
};
struct BoosterUsed : IEvent {
  play::BoosterType BoosterType{};
  bool IsFromPainting = false;  // it was offered on the way, and cost none that the player has
};
struct BoosterAnimationStarted : IEvent {  // what it does goes on by itself, until the other one comes
  play::BoosterType BoosterType{};
};
struct BoosterAnimationEnded : IEvent {
  play::BoosterType BoosterType{};
};
struct BoosterReceived : IEvent {  // while a picture is painted
  int Cost = 0;                    // in gold
  play::BoosterType BoosterType{};
  int Amount = 0;
};

struct BombCharged : IEvent {  // by painting, without having one
  bool IsUsed = false;         // it has gone off
};

// Decides what a touch of the picture paints. One tool is enabled at a time, and it alone hears of touches.
class BaseTool {
public:
  Event<BaseTool*> IsEnabledChanged;
  Event<bool> WaitsForTouch;
  Event<float> ProgressChanged;  // how much is left of one that lasts, from 1 to 0

  // With a model, each use costs one of these boosters.
  explicit BaseTool(painting::DrawingImageController& controller, BoosterData* model = nullptr)
      : controller(controller), model(model) {}
  virtual ~BaseTool() = default;
  virtual bool CanEnable() const { return IsFree || Owned() > 0; }
  bool IsFree = false;  // the next use: the house pays
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool enabled);
  virtual bool IsBusy() const { return false; }  // it paints by itself, and no other is taken meanwhile
  virtual void Complete() {}                     // at once, what it is still about to paint: the player leaves
  virtual ToolRest Rest() const { return {}; }   // no charges and no regions: there is none
  virtual void Resume(const ToolRest& rest) {}   // in a later visit, when all is there that follows what is painted
  void EndWait();                                // all is lit again; a touch still counts
  void WhenUsed(std::function<void(const ToolApplied&)> show);     // for its own sound and sights: once for each use
  void WhenApplied(std::function<void(const ToolApplied&)> show);  // instead: with all that it paints

protected:
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual PaintEventResult OnPaint(const PaintTouch& touch) = 0;
  painting::DrawingImage& Image() const { return *controller->Image; }
  painting::ContentScaler& Scaler() const { return *controller->Scaler; }
  // In the world.
  float WidthOfPicture() const { return Image().Image().GetSize().x * Image().Object().WorldScale().x; }

  void WaitForTouch();  // of the picture, which alone is lit; one beside it puts the tool away
  bool TryUse();        // pays; false, and it is switched off, when there is none left
  bool IsBlankAround(Vec3 at, float radius) const;  // else nobody pays: there is nothing to paint
  // All that a disc touches, the nearer the sooner, and tells it.
  void PaintAround(Vec3 at, float radius);  // in widths of the picture
  int Owned() const { return model ? model->Amount.Value() : 1; }
  void Tell(Vec3 at, std::vector<DrawingSegment*> segments);

  Ref<painting::DrawingImageController> controller;
  BoosterData* model;

private:
  bool waits = false;  // for a touch
  Subscription touches, highlight, applied;
  bool enabled = false, isUsed = false;

public:
  Scope scope;
};

// The finger itself: paints what it touches if its colour is the chosen one.
class PointTool : public BaseTool {
public:
  Event<Vec3> Painted;  // where the finger was, in the world
  Event<DrawingSegment*> WrongColorTouched;
  std::function<bool(DrawingSegment& touched)> MayPaint;  // asked before each paint, if somebody minds
  using BaseTool::BaseTool;

protected:
  PaintEventResult OnPaint(const PaintTouch& touch) override;
};

}  // namespace play
