#pragma once
#include "game/play/tool.h"

namespace level_parts {

struct GlitterBoosterDef : play::BoosterDef {
  struct LargePack {
    int Amount = 0, Cost = 0;  // in gold; none: there is only the small one
    std::string Banner;
  };
  struct AdPack {
    std::string PlacementId, Banner;
    int Amount = 1;
  };
  int NumCharges = 1;  // regions that one of them is enough for
  bool IsSeveralWaysToBuy = false;
  LargePack GoldPackExtended;
  AdPack AdsPack;  // the other way
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override;
};

// Lets a region glitter, with all that are painted together with it; blank ones are painted first. A second tap takes
// the glitter off, and what it had painted; that gives the charge back. The first charge costs a booster.
class GlitterTool : public play::BaseTool {
public:
  GlitterTool(painting::DrawingImageController& controller, const GlitterBoosterDef& def)
      : play::BaseTool(controller, &def.Owned()), numCharges(std::max(1, def.NumCharges)) {}
  bool CanEnable() const override { return charges > 0 || wasUsed || play::BaseTool::CanEnable(); }
  play::ToolRest Rest() const override { return {.Type = model->Type, .Charges = charges}; }
  void Resume(const play::ToolRest& rest) override { SetCharges(rest.Charges); }
  Event<> Misfired;  // a tap needs a charge, and there is none
  Event<painting::DrawingSegment*, Vec3> Sparkling;

protected:
  void OnEnabled() override { WaitForTouch(); }
  painting::PaintEventResult OnPaint(const painting::PaintTouch& touch) override;

private:
  bool Sparkle(const std::vector<painting::DrawingSegment*>& group, Vec3 at);
  void Unsparkle(const std::vector<painting::DrawingSegment*>& group, Vec3 at);
  void SetCharges(int to);
  int numCharges, charges = 0;
  bool wasUsed = false;
  std::set<painting::DrawingSegment*> told;  // have brought what painting brings: once is enough
};

}  // namespace level_parts
