/*
 * Charges the rocket booster while a picture is painted, and sets rockets off. Touches and helpers
 * fill the bar through Add; each full bar raises step, which chooses the next increment and the
 * number of rockets. Progress counts the full bars too, so 2.4 is the third bar at four tenths,
 * and cooling never takes a full one back. The tally in earned becomes the score in GetResult and
 * is put back by Restore.
 */
#include "game/events/race/firework.h"

#include "engine/async/waits.h"
#include "game/foundation/list_utils.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/effects.h"

namespace events {

using namespace play;

// The tallies get one entry for each charge amount, since Add writes to them by index. A booster's
// animation holds a cooling lock in animations, and erasing the entry lets it go.
FireworkTool::FireworkTool(paint_screen::Level& level, const FireworkBoosterDef& def)
    : BaseTool(level.Controller, &def.Owned()), level(level), def(def) {
  model->Amount = 0;
  earned.StepsEarned.resize(def.ChargeAmounts.size());
  earned.BarIncrements.resize(def.ChargeAmounts.size());
  subscriptions.push_back(Subscribe([this](const ToolApplied& applied) { OnToolApplied(applied); }));
  subscriptions.push_back(Subscribe([this](const BoosterUsed& used) { OnBoosterUsed(used.BoosterType); }));
  subscriptions.push_back(
      Subscribe([this](const BoosterAnimationStarted& started) { animations[started.BoosterType] = LockCooling(); }));
  subscriptions.push_back(
      Subscribe([this](const BoosterAnimationEnded& ended) { animations.erase(ended.BoosterType); }));
  if (auto* brush = level.Boosters.Get(BoosterType::Brush))
    subscriptions.push_back(brush->Tool->ProgressChanged.Subscribe([this](float left) {
      // The brush tells what is left of it: from 1 to .7 it has used .3, which brings .3 of
      // BrushBonus. A rise gives a negative number and is skipped.
      float used = std::exchange(brushLeft, left) - left;
      if (used > 0) AddByHelper(this->def.BrushBonus * used);
    }));
  Detach(Cool());
}

Subscription FireworkTool::LockCooling() { return isCoolingLocked.Hold(); }
// Bars beyond the last stage count for the last: with three amounts, step 5 gives 2.
int FireworkTool::Stage() const { return std::min(step, static_cast<int>(def.ChargeAmounts.size()) - 1); }
int FireworkTool::GetIncreaseAmount() const { return GetClamped(def.ChargeAmounts, step); }

CreativeRaceGameResult FireworkTool::GetResult() const {
  CreativeRaceGameResult result{earned};
  result.PaintedPictures = 1;
  result.FireworkCount = Owned();
  // Steps of 2, 1 and 1 at amounts of 1, 2 and 3 make 2 + 2 + 3 = 7.
  for (std::size_t i = 0; i < def.ChargeAmounts.size(); ++i)
    result.Score += earned.StepsEarned[i] * def.ChargeAmounts[i];
  return result;
}

void FireworkTool::Restore(int amount, int fullBars, const CreativeRaceStatistics& before) {
  auto stages = def.ChargeAmounts.size();
  earned = before;
  // The restored tallies may have another length than the present stages, and they are indexed by
  // stage.
  earned.StepsEarned.resize(stages);
  earned.BarIncrements.resize(stages);
  step = std::max(fullBars, 0);
  // Only full bars come back; one that was partly filled starts empty.
  Progress = static_cast<float>(step);
  model->Add(std::max(amount, 0));
}

// ---- the bar ----

// More than one full bar at once count, but bring the rockets of one.
void FireworkTool::Add(float bars) {
  float to = Progress + bars;
  if (to >= static_cast<float>(step + 1)) {
    // Read before step moves, so the rockets are those of the bar that was just filled.
    int charges = GetIncreaseAmount();
    for (int full = static_cast<int>(to); step < full; ++step) {
      earned.TotalStepsEarned += 1;
      earned.StepsEarned[Stage()] += 1;
    }
    // What goes over is dropped: at step 1, 1.8 and .5 make 2.3, which becomes 2.
    to = static_cast<float>(step);
    FireworkCharged(charges);
    model->Add(charges);
    Emit(BoosterReceived{.BoosterType = BoosterType::Firework, .Amount = charges});
  }
  Progress = to;
}
void FireworkTool::AddByHelper(float bars) {
  BoosterIncremented();
  Add(bars);
}

void FireworkTool::OnToolApplied(const ToolApplied& applied) {
  auto* brush = level.Boosters.Get(BoosterType::Brush);
  if (applied.Tool == &level.Finger) {  // a group of regions is one touch
    earned.BarIncrements[Stage()] += 1;
    Add(GetClamped(def.IncrementSteps, step));
    FlyToButton(applied);
  } else if (brush && applied.Tool == brush->Tool) {
    // Adds nothing to the bar, as the brush does that through ProgressChanged.
    FlyToButton(applied);
  }
}

void FireworkTool::OnBoosterUsed(BoosterType type) {
  auto found = std::ranges::find(earned.UsedBoosters, type, &UsedBooster::Type);
  if (found == earned.UsedBoosters.end()) earned.UsedBoosters.push_back({type, 1});
  else found->Count += 1;
  if (type == BoosterType::Bucket) AddByHelper(def.BucketBonus);
  if (type == BoosterType::Search) Detach(AddAfterSearch());
}
Task<> FireworkTool::AddAfterSearch() {
  auto* search = level.Boosters.Get(BoosterType::Search);
  // The bonus waits until the search tool is switched off; without such a booster it comes at
  // once.
  co_await Until([search] { return !search || !search->Tool->IsEnabled(); });
  AddByHelper(def.SearchBonus);
}

Task<> FireworkTool::Cool() {
  for (;; co_await Delay(Tick)) {
    auto full = static_cast<float>(step);
    if (!isCoolingLocked && Progress > full && def.CoolingStep > 0) {
      // Stops at the full bars: with a cooling step of .1, 2.05 goes to 2 and not to 1.95.
      Progress = std::max(full, Progress - def.CoolingStep);
      earned.CoolingsCount += 1;
    }
    // Kept below the next whole number, so the preview never shows a bar as full before it is.
    BoostedProgress = std::min(Progress + NextBonus(), full + .999f);
  }
}

float FireworkTool::NextBonus() const {
  auto& current = level.Boosters.GetCurrentTool();
  auto is = [&](BoosterType type) {
    auto* item = level.Boosters.Get(type);
    return item && item->Tool == &current;
  };
  // What the tool in hand would still bring: the brush by what is left of it, the bucket only
  // until it is busy.
  return is(BoosterType::Search)                        ? def.SearchBonus
         : is(BoosterType::Brush)                       ? def.BrushBonus * brushLeft
         : is(BoosterType::Bucket) && !current.IsBusy() ? def.BucketBonus
                                                        : 0;
}

void FireworkTool::FlyToButton(const ToolApplied& applied) const {
  auto* button = level.Boosters.Get(BoosterType::Firework);
  if (!button || applied.Segments.empty()) return;
  paint_screen::FlyFromToEffect::Play(
      "SegmentPaintedEffect", level.Effects, applied.ClickPosition, [to = button->Object().Position()] { return to; },
      applied.Segments[0]->Segment->Color);
}

// ---- the rocket ----

PaintEventResult FireworkTool::OnPaint(const PaintTouch& touch) {
  // TryUse comes last, so a touch that fails the check of its surroundings costs no rocket.
  if (!IsBlankAround(touch.Point, def.Radius) || !TryUse()) return PaintEventResult::Break;
  PaintAround(touch.Point, def.Radius);
  // The tool is put away after one rocket.
  SetEnabled(false);
  return PaintEventResult::Break;
}

}  // namespace events
