#pragma once
#include "game/play/tool.h"

namespace level_parts {

struct BombBoosterDef : play::BoosterDef {
  float Radius = .14f;      // in widths of the picture
  float BombBonusStep = 0;  // who has none charges one by painting: so much with each touch …
  float CoolingStep = 0;    // … and so much is lost again every fifth of a second
  // At these parts of a picture, from 0 to 1, an ad arms one. The offer stands for so many seconds.
  std::vector<float> ProgressActivation;
  float ActivationTime = 0;
  std::string UseAdPlacement;
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override;
};

// Paints everything around the point that is touched.
class BombTool : public play::BaseTool {
public:
  BombTool(painting::DrawingImageController& controller, const BombBoosterDef& def);
  bool CanEnable() const override { return charge >= 1 || play::BaseTool::CanEnable(); }
  void Arm() {  // the next one costs nothing, whatever the player has
    isArmed = true;
    SetCharge(1);
  }
  play::ToolRest Rest() const override { return {.Type = model->Type, .Charges = charge >= 1}; }
  void Resume(const play::ToolRest&) override { Arm(); }
  Event<const play::ToolApplied&> Charging;  // by this touch

protected:
  void OnEnabled() override { WaitForTouch(); }
  painting::PaintEventResult OnPaint(const painting::PaintTouch& touch) override;

private:
  void SetCharge(float to);
  Task<> Cool(float step);
  float radius, charge = 0;
  bool isArmed = false;
  Subscription painted, received;

public:
  Scope scope;
};

}  // namespace level_parts
