/*
 * Defines the bucket booster and its tool, which paints every open region of the touched colour. A
 * touch is checked and paid for first, then the targets are gathered and sorted by distance, and a
 * detached coroutine paints them one after another. The pouring flag spans that whole time and
 * keeps further touches from starting a second pour.
 */
#include "engine/async/waits.h"
#include "game/paint_screen/level.h"
#include "game/play/tool.h"
#include "game/ui/sound/sound_manager.h"

namespace play {

struct BucketBoosterDef : BoosterDef {
  std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const override;
};
REFLECT(BucketBoosterDef, BoosterDef)

// Fills all regions with the number of the one that is touched.
class BucketTool : public BaseTool {
public:
  using BaseTool::BaseTool;

protected:
  void OnEnabled() override { WaitForTouch(); }
  PaintEventResult OnPaint(const PaintTouch& touch) override;

private:
  static constexpr float PouringTime = 1.6f, LongestPause = .09f;
  Task<> Pour(std::vector<Ref<DrawingSegment>> targets, Vec3 from);
  bool pouring = false;

public:
  Scope scope;
};

std::unique_ptr<BaseTool> BucketBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BucketTool>(level.Controller);
  tool->WhenUsed([](auto&) { ui::SoundManager::PlayEffect("bucket", ui::SoundChannelType::Gameplay); });
  return tool;
}

PaintEventResult BucketTool::OnPaint(const PaintTouch& touch) {
  // These touches cost nothing, since they are turned away before TryUse.
  if (pouring || touch.Segments.empty() || touch.Segments[0]->IsPainted) return PaintEventResult::Continue;
  if (!TryUse()) return PaintEventResult::Break;
  std::vector<Ref<DrawingSegment>> targets;
  for (auto* segment : Image().Segments())
    if (!segment->IsPainted && segment->ColorId == touch.Segments[0]->ColorId) targets.emplace_back(segment);
  // Nearest first, so the colour runs outward from the finger. Pour reads the first target
  // unchecked and relies on the list not being empty.
  std::ranges::sort(targets, {}, [&](auto& target) { return Distance(target->Center(), touch.Point); });
  Detach(Pour(std::move(targets), touch.Point));
  return PaintEventResult::Break;
}

Task<> BucketTool::Pour(std::vector<Ref<DrawingSegment>> targets, Vec3 from) {
  pouring = true;
  EndWait();
  Image().Paint(*targets[0], from);  // the touched one answers at once
  Tell(from, {targets[0].Get()});
  Scaler().SetLocked(true);
  co_await Scaler().FocusOut(.5f);
  // Up to 17 regions wait .09 each; from 18 on they share 1.6, so 80 wait .02 each.
  float pause = std::min(LongestPause, PouringTime / static_cast<float>(targets.size()));
  for (auto& target : targets) {
    // A region may have gone or been painted since the list was made; it is skipped without a
    // pause.
    if (!target || target->IsPainted) continue;
    Image().Paint(*target, target->Center());
    Tell(target->Center(), {target.Get()});
    co_await Delay(pause);
  }
  // The view is released only if there is still something to paint.
  if (!Image().IsFinished()) Scaler().SetLocked(false);
  pouring = false;
  SetEnabled(false);
}

}  // namespace play
