/*
 * Carries out four painting tools: search, brush, bucket and bomb. Each reacts to being enabled or
 * to a touch, pays through TryUse before it has its effect, and reports the regions concerned
 * through Tell. Search and bomb switch themselves off within the same call, the brush when its
 * allowance is used up, and the bucket at the end of a coroutine that runs over many frames.
 */
#include "game/play/boosters.h"

#include "engine/async/waits.h"

namespace play {
namespace {

constexpr float FoundSize = 2.2f;  // of a region that was searched for, in the world
constexpr float PouringTime = 1.6f, LongestPause = .09f;
constexpr float Blast = 9;  // how fast it spreads, in the world

float WidthOf(const painting::DrawingImage& image) { return image.Image().GetSize().x * image.Object().WorldScale().x; }

}  // namespace

SearchTool::SearchTool(DrawingImageController& of, BoosterData* model) : BaseTool(of, model) {
  touched = of.OnAnyActionEvent.Subscribe([this] { EndHighlight(); });
}

void SearchTool::EndHighlight() {
  highlight.Kill();
  // Taking the region out first makes a second call harmless: it finds null and emits nothing.
  auto segment = std::exchange(shown, nullptr);
  if (!segment) return;
  // A painted region is left as it is; only one still to paint gets its selected look back.
  if (!segment->IsPainted) segment->Segment->Shape->Set("_SelectionProgress", 1.f);
  Emit(ToolDeactivated{.Tool = this});
}

void SearchTool::OnEnabled() {
  EndHighlight();
  std::vector<DrawingSegment*> candidates;
  auto* color = Image().Palette().SelectedItem();
  for (auto* segment : Image().Segments())
    if (color && !segment->IsPainted && segment->ColorId == color->Id) candidates.push_back(segment);
  // TryUse comes second, so nothing is paid when no region of the colour is left.
  if (!candidates.empty() && TryUse()) {
    // The id settles equal areas, so the order is the same at each search and stepping through it
    // works.
    std::ranges::sort(candidates, {}, [](auto* segment) { return std::pair(segment->Segment->Area, segment->Id); });
    auto before = std::ranges::find(candidates, last.Get());
    // With A, B and C in order of size, A is followed by B, and C by A again. If the last one was
    // painted meanwhile, it is not found and the search starts at A.
    auto& found = before >= candidates.end() - 1 ? *candidates[0] : *before[1];
    last = found;
    // Dividing by the current scale gives the size at scale 1, whatever the zoom is now.
    Vec3 size = found.MeshBounds().Size() * found.Object().WorldScale().x / Scaler().CurrentScale();
    // A region .5 across asks for 2.2 / .5 = 4.4; a very large one is held at one and a half times
    // the soft minimum.
    float scale = std::max(FoundSize / std::max(size.x, size.y), Scaler().SoftRange.Min * 1.5f);
    Scaler().FocusOn(found.Center(), scale, .8f);
    shown = found;
    highlight = Tween::Set(*found.Segment->Shape, "_SelectionProgress", 1.7f, .45f).With(Ease::InOutSine).Swing();
    Tell(found.Center(), {&found});
  }
  // The search is over at once, while the highlight goes on until the next action or search.
  SetEnabled(false);
}

void BrushTool::OnEnabled() {
  WaitForTouch();
  left = segmentCount = def.GetSegmentCount(static_cast<int>(Image().Segments().size()));
  controller->SetPaintsByDragging(true);
  Scaler().SetLocked(true);
  Scaler().FocusOut(.5f);
  ProgressChanged(1.f);
}

void BrushTool::OnDisabled() {
  controller->SetPaintsByDragging(false);
  Scaler().SetLocked(false);
}

PaintEventResult BrushTool::OnPaint(const PaintTouch& touch) {
  std::vector<DrawingSegment*> all;
  for (auto* segment : Image().SegmentsAt(touch.Point, WidthOf(Image()) * def.Radius)) {
    if (segment->IsPainted) continue;
    if (left == segmentCount && !TryUse()) break;  // the first touch pays
    // With an allowance of 2, the third unpainted region finds 0 and ends the brush. A whole group
    // takes only one from the allowance.
    if (left-- <= 0) {
      SetEnabled(false);
      break;
    }
    for (auto* member : Image().GroupOf(*segment)) {
      Image().Paint(*member, touch.Point);
      all.push_back(member);
    }
  }
  Tell(touch.Point, std::move(all));
  // The count falls to -1 when the brush ends, hence the lower bound. With 30 of 40 left this
  // reports .75.
  ProgressChanged(static_cast<float>(std::max(left, 0)) / static_cast<float>(segmentCount));
  return PaintEventResult::Break;
}

PaintEventResult BucketTool::OnPaint(const PaintTouch& touch) {
  if (pouring || touch.Segments.empty() || touch.Segments[0]->IsPainted) return PaintEventResult::Continue;
  if (!TryUse()) return PaintEventResult::Break;
  // Pouring takes many frames, so the regions are held by Ref and checked again before each is
  // painted.
  std::vector<Ref<DrawingSegment>> targets;
  for (auto* segment : Image().Segments())
    if (!segment->IsPainted && segment->ColorId == touch.Segments[0]->ColorId) targets.emplace_back(segment);
  std::ranges::sort(targets, {}, [&](auto& target) { return Distance(target->Center(), touch.Point); });
  Detach(Pour(std::move(targets), touch.Point));
  return PaintEventResult::Break;
}

Task<> BucketTool::Pour(std::vector<Ref<DrawingSegment>> targets, Vec3 from) {
  pouring = true;
  EndWait();
  Poured();
  Image().Paint(*targets[0], from);  // the touched one answers at once
  Tell(from, {targets[0].Get()});
  Scaler().SetLocked(true);
  co_await Scaler().FocusOut(.5f);
  // Ten regions would give .16 and are held to .09; forty give .04, so a large colour pours
  // faster.
  float pause = std::min(LongestPause, PouringTime / static_cast<float>(targets.size()));
  for (auto& target : targets) {
    if (!target || target->IsPainted) continue;
    Image().Paint(*target, target->Center());
    Tell(target->Center(), {target.Get()});
    co_await Delay(pause);
  }
  // A finished picture stays locked.
  if (!Image().IsFinished()) Scaler().SetLocked(false);
  pouring = false;
  SetEnabled(false);
}

PaintEventResult BombTool::OnPaint(const PaintTouch& touch) {
  if (!TryUse()) return PaintEventResult::Break;
  auto near = Image().SegmentsAt(touch.Point, WidthOf(Image()) * def.Radius);
  std::vector<DrawingSegment*> all;
  Exploded(touch.Point);
  for (auto* segment : near)
    if (!segment->IsPainted)
      for (auto* member : Image().GroupOf(*segment)) {
        // A region 4.5 away gets .5, so the colour spreads outward from the touch.
        Image().Paint(*member, touch.Point, Distance(member->Center(), touch.Point) / Blast);
        all.push_back(member);
      }
  Tell(touch.Point, std::move(all));
  SetEnabled(false);
  return PaintEventResult::Break;
}

}  // namespace play
