/*
 * Fills the blank regions of one or several colours, drop by drop, for one booster. A touch, or
 * merely taking the tool if it is instant, leads to Fill, which gathers the targets, pays and
 * starts Pour as a detached task. Pour sends the drops and paints each region a little later. The
 * list of targets and the pouring flag are shared: Rest saves the ids that are still blank, Resume
 * pours those without paying again, and Complete paints them in one go.
 */
#include "engine/async/waits.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"
#include "game/play/tool.h"
#include "game/ui/sound/sound_manager.h"

namespace level_parts {

struct BucketBoosterDef : play::BoosterDef {
  bool InstantActivation = false;  // fills at once, without waiting for a touch …
  // With 2, three colours are filled. A negative number counts as 0, which leaves the chosen one
  // alone.
  int AffectedColor = 0;           // … the chosen colour and so many others
  std::unique_ptr<play::BaseTool> MakeTool(paint_screen::Level& level) const override;
};
REFLECT(BucketBoosterDef, play::BoosterDef, InstantActivation, AffectedColor)

// Fills all regions with the number of the one that is touched.
class BucketTool : public play::BaseTool {
public:
  BucketTool(painting::DrawingImageController& controller, const BucketBoosterDef& def)
      : play::BaseTool(controller, &def.Owned()), isInstant(def.InstantActivation), more(def.AffectedColor) {}
  void Complete() override;
  bool IsBusy() const override { return pouring; }
  play::ToolRest Rest() const override;
  void Resume(const play::ToolRest& rest) override;
  Event<painting::DrawingSegment*> Dropping;  // a drop is on its way there

protected:
  void OnEnabled() override;
  painting::PaintEventResult OnPaint(const painting::PaintTouch& touch) override;

private:
  // In seconds. Up to 17 regions the drops leave .09 apart; from 18 on the pause shrinks, so that
  // they all set out within about 1.6.
  static constexpr float PouringTime = 1.6f, LongestPause = .09f, Flight = .4f;
  void FillColors();
  void Fill(const std::vector<int>& colors, Vec3 from);
  Task<> Pour(Vec3 from);
  void Paint(painting::DrawingSegment* target);
  std::vector<Ref<painting::DrawingSegment>> targets;  // of what is being poured
  bool isInstant, pouring = false;
  int more;

public:
  Scope scope;
};

std::unique_ptr<play::BaseTool> BucketBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<BucketTool>(level.Controller, *this);
  // Each drop flies from the bucket's button to the middle of its region. Without a button there
  // is no drop to see, but the region is painted all the same, since Pour does not wait for the
  // effect.
  tool->Dropping.Always([&level](painting::DrawingSegment* target) {
    auto* bucket = level.Boosters.Get(play::BoosterType::Bucket);
    if (!bucket) return;
    paint_screen::FlyFromToEffect::Play(
        "BucketEffect", level.Effects, bucket->Object().Position(), [to = target->Center()] { return to; },
        target->Segment->Color);
  });
  tool->WhenApplied([&level](const play::ToolApplied& event) {
    if (!event.IsFirst) return;  // others splash by themselves
    ui::SoundManager::PlayEffect("bucket", ui::SoundChannelType::Gameplay);
    paint_screen::TouchEffect::Play(level.Effects, event.ClickPosition, event.Segments[0]->Segment->Color, 1.6f);
  });
  return tool;
}

void BucketTool::OnEnabled() { isInstant ? FillColors() : WaitForTouch(); }

painting::PaintEventResult BucketTool::OnPaint(const painting::PaintTouch& touch) {
  // While it pours, over nothing or on a painted region, a touch neither pays nor changes the
  // targets that Pour is working through.
  if (pouring || touch.Segments.empty() || touch.Segments[0]->IsPainted) return painting::PaintEventResult::Continue;
  Fill({touch.Segments[0]->ColorId}, touch.Point);
  return painting::PaintEventResult::Break;
}

// The chosen one and those after it; where they end, those before it.
void BucketTool::FillColors() {
  // Say colours 1 to 5 are left, 4 is chosen and two more are wanted: 4, 5 go first, then 3, 2, 1,
  // and the cut after three leaves 4, 5, 3. Colours with an Amount of 0 are passed over.
  auto* chosen = Image().Palette().SelectedItem();
  if (!chosen) return SetEnabled(false);
  std::vector<int> before, colors;
  for (auto& color : Image().Palette().AllItems())
    if (color.Amount > 0) (color.Id < chosen->Id ? before : colors).push_back(color.Id);
  std::ranges::sort(colors);
  std::ranges::sort(before, std::greater());
  colors.insert(colors.end(), before.begin(), before.end());
  // The smaller of both sizes, so that resize only cuts and never adds colours with the id 0.
  colors.resize(std::min(colors.size(), static_cast<std::size_t>(std::max(more, 0)) + 1));
  Fill(colors, Image().Object().Position());
}

void BucketTool::Fill(const std::vector<int>& colors, Vec3 from) {
  targets.clear();
  for (auto* segment : Image().Segments())
    if (!segment->IsPainted && std::ranges::find(colors, segment->ColorId) != colors.end())
      targets.emplace_back(segment);
  // Looked at before paying: if nothing is blank, no booster is spent.
  if (targets.empty()) return SetEnabled(false);
  if (!TryUse()) return;
  // Nearest first, so the paint spreads from the touch, or from the middle of the picture if it is
  // instant.
  std::ranges::sort(targets, {}, [&](auto& target) { return Distance(target->Center(), from); });
  Detach(Pour(from));
}

void BucketTool::Paint(painting::DrawingSegment* target) {
  // Checked again, because a region may have been painted since it was chosen, and because
  // Complete goes through the whole list, including what is done.
  if (!target || target->IsPainted) return;
  Image().Paint(*target, target->Center());
  Tell(target->Center(), {target});
}

// Each region is painted when its drop has come.
Task<> BucketTool::Pour(Vec3 from) {
  // Set before the first wait, so that a touch or a save in between already sees it. Both callers
  // make sure that there is at least one target, as the first is used unchecked.
  pouring = true;
  EndWait();
  Emit(play::BoosterAnimationStarted{.BoosterType = play::BoosterType::Bucket});
  Image().Paint(*targets[0], from);  // the touched one answers at once
  Tell(from, {targets[0].Get()});
  Scaler().SetLocked(true);
  co_await Scaler().FocusOut(.5f);
  // With 11 regions the pause is .09 and a drop is 4 steps ahead: the one sent in step 1 paints
  // its region in step 5, about .36 seconds later.
  float pause = std::min(LongestPause, PouringTime / static_cast<float>(targets.size()));
  auto ahead = static_cast<std::size_t>(ToInt(Flight / pause));
  // Runs on for as many steps as a drop is ahead, otherwise the last regions would never be
  // painted. The first one is done already, so it starts at 1.
  for (std::size_t i = 1; i < targets.size() + ahead; ++i) {
    if (i < targets.size() && targets[i] && !targets[i]->IsPainted) Dropping(targets[i].Get());
    if (i > ahead) Paint(targets[i - ahead].Get());
    co_await Delay(pause);
  }
  // A finished picture stays locked.
  if (!Image().IsFinished()) Scaler().SetLocked(false);
  pouring = false;
  Emit(play::BoosterAnimationEnded{.BoosterType = play::BoosterType::Bucket});
  SetEnabled(false);
}

play::ToolRest BucketTool::Rest() const {
  play::ToolRest rest{.Type = model->Type};
  // The targets are kept after pouring, so the flag decides whether there is anything to save.
  if (pouring)
    for (auto& target : targets)
      if (target && !target->IsPainted) rest.Segments.push_back(target->Id);
  return rest;
}

// The game was cut off while it poured.
void BucketTool::Resume(const play::ToolRest& rest) {
  // Only Fill pays, and it is left out here. Ids that are no longer found, or are painted by now,
  // are dropped.
  targets.clear();
  for (int id : rest.Segments)
    if (auto* segment = Image().GetFragment(id); segment && !segment->IsPainted) targets.emplace_back(segment);
  if (!targets.empty()) Detach(Pour(targets[0]->Center()));
}

void BucketTool::Complete() {
  if (!pouring) return;
  scope.Stop();
  pouring = false;
  for (auto& target : targets) Paint(target.Get());
}

}  // namespace level_parts
