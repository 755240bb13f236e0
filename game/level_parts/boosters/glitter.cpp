/*
 * Puts glitter on regions and takes it off again, counting charges. OnPaint looks at the touched
 * group and calls Sparkle or Unsparkle, and both end in SetCharges, which shows the rest and puts
 * the tool away at zero. If a charge is needed and none can be paid for, Misfired reaches the
 * handler from MakeTool, which reports the booster as one that can't be enabled.
 */
#include "game/level_parts/boosters/glitter.h"

#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"
#include "game/ui/sound/sound_manager.h"

namespace level_parts {

REFLECT(GlitterBoosterDef::LargePack, void, Amount, Cost, Banner)
REFLECT(GlitterBoosterDef::AdPack, void, PlacementId, Banner, Amount)
REFLECT(GlitterBoosterDef, play::BoosterDef, NumCharges, IsSeveralWaysToBuy, GoldPackExtended, AdsPack)

std::unique_ptr<play::BaseTool> GlitterBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<GlitterTool>(level.Controller, *this);
  tool->Misfired.Always([&level] {
    if (auto* item = level.Boosters.Get(play::BoosterType::Glitter)) level.Boosters.CantBeEnabled(item);
  });
  tool->Sparkling.Always([&level](painting::DrawingSegment* segment, Vec3 at) {
    ui::SoundManager::PlayEffect("search", ui::SoundChannelType::Gameplay);
    paint_screen::TouchEffect::Play(level.Effects, at, segment->Segment->Color, .84f);
  });
  return tool;
}

painting::PaintEventResult GlitterTool::OnPaint(const painting::PaintTouch& touch) {
  // Dragging is left out, or one stroke would switch the same region on and off.
  if (touch.Mode == painting::PaintMode::Dragging || touch.Segments.empty())
    return painting::PaintEventResult::Continue;
  auto group = Image().GroupOf(*touch.Segments[0], true);
  // A group that glitters only in part is completed, not cleared.
  if (std::ranges::all_of(group, &painting::DrawingSegment::IsSparkled)) Unsparkle(group, touch.Point);
  else if (!Sparkle(group, touch.Point)) {
    SetEnabled(false);
    Misfired();
  }
  return painting::PaintEventResult::Break;
}

bool GlitterTool::Sparkle(const std::vector<painting::DrawingSegment*>& group, Vec3 at) {
  if (charges < 1) {
    // With two charges to a booster, the first region pays and leaves 1, the second leaves 0.
    if (Owned() < 1 || !TryUse()) return false;
    charges = numCharges;
  }
  wasUsed = true;
  Sparkling(group[0], at);
  std::vector<painting::DrawingSegment*> painted;
  for (auto* segment : group) {
    if (Image().Paint(*segment, at)) {
      // Marks only what was painted here. Unsparkle blanks just those and leaves alone what had
      // its colour before.
      segment->IsPaintedBySparkle = true;
      // insert succeeds once for each region, so painting it again after taking it off is not told
      // a second time.
      if (told.insert(segment).second) painted.push_back(segment);
    }
    segment->Sparkle(at, false);
  }
  if (!painted.empty()) Tell(at, std::move(painted));
  SetCharges(charges - 1);
  return true;
}

void GlitterTool::Unsparkle(const std::vector<painting::DrawingSegment*>& group, Vec3 at) {
  for (auto* segment : group) {
    segment->Unsparkle(at);
    if (std::exchange(segment->IsPaintedBySparkle, false)) Image().Unpaint(*segment, at);
  }
  SetCharges(charges + 1);
}

void GlitterTool::SetCharges(int to) {
  charges = to;
  // There can be more charges than one booster gives: use up two, pay for two more, then take the
  // glitter off the first two regions. The bar stays at full then.
  ProgressChanged(std::min(1.f, static_cast<float>(charges) / static_cast<float>(numCharges)));
  if (charges < 1) SetEnabled(false);
}

}  // namespace level_parts
