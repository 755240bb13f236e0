/*
 * Turns touches of the picture into paint, and paint into messages. An enabled tool subscribes to
 * paint events; its OnPaint decides what to paint and ends in Tell, which emits ToolApplied for
 * listeners. Tools that cost boosters pay through TryUse, which switches the tool off when none is
 * left; PointTool does not call it.
 */
#include "game/play/tool.h"

#include "game/foundation/cheats.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/highlighter.h"

namespace play {

REFLECT(ToolRest, void, Type, Charges, Segments)
REFLECT(ToolApplied, IEvent, ClickPosition, IsFirst)
REFLECT(ToolDeactivated, IEvent)
REFLECT(BoosterUsed, IEvent, BoosterType, IsFromPainting)
REFLECT(BoosterAnimationStarted, IEvent, BoosterType)
REFLECT(BoosterAnimationEnded, IEvent, BoosterType)
REFLECT(BombCharged, IEvent, IsUsed)
REFLECT(BoosterReceived, IEvent, Cost, BoosterType, Amount)

void BaseTool::SetEnabled(bool to) {
  // The new state is stored before the hooks run, so OnEnabled may itself call SetEnabled(false).
  // The inner call then raises IsEnabledChanged, and the outer one stays silent.
  if (std::exchange(enabled, to) == to) return;
  if (to) {
    isUsed = false;
    touches = controller->OnPaintEvent.Subscribe([this](const PaintTouch& touch) { return OnPaint(touch); });
    OnEnabled();
  } else {
    touches.End();
    EndWait();
    OnDisabled();
  }
  if (enabled != to) return;  // its work was done at once, and that has been told
  IsEnabledChanged(this);
}

void BaseTool::WaitForTouch() {
  waits = true;
  if (!Get<CheatsData>().IsForMarketing)
    highlight = ui::Highlight("ImagePlacement/Quad|Segment.*|ProgressItem.*|BoosterItem/.*|BonusItem/.*|Hint|Palette",
                              [this] { SetEnabled(false); });
  WaitsForTouch(true);
}

void BaseTool::EndWait() {
  // Does nothing unless a wait is on, so it can be called twice and WaitsForTouch(false) is still
  // raised once.
  if (!std::exchange(waits, false)) return;
  highlight.End();
  WaitsForTouch(false);
}

void BaseTool::WhenUsed(std::function<void(const ToolApplied&)> show) {
  WhenApplied([show = std::move(show)](const ToolApplied& event) {
    if (event.IsFirst) show(event);
  });
}

void BaseTool::WhenApplied(std::function<void(const ToolApplied&)> show) {
  // WhenUsed ends up here too, and there is one `applied` for both, so a later call of either
  // replaces the earlier listener.
  applied = Subscribe([this, show = std::move(show)](const ToolApplied& event) {
    if (event.Tool == this) show(event);
  });
}

bool BaseTool::TryUse() {
  if (!model) return true;
  // Taken before the count is looked at, so a free use works with no boosters owned, and the flag
  // is good for one use.
  if (std::exchange(IsFree, false)) {
    Emit(BoosterUsed{.BoosterType = model->Type, .IsFromPainting = true});
    return true;
  }
  if (Owned() < 1) {
    SetEnabled(false);
    return false;
  }
  model->Add(-1);
  Emit(BoosterUsed{.BoosterType = model->Type});
  if (auto* state = Find<state::GameStateController>()) state->Save("BoosterUsed");  // as what it paints is
  return true;
}

void BaseTool::Tell(Vec3 at, std::vector<DrawingSegment*> segments) {
  // SetEnabled clears isUsed, so the first call after switching on gives true and later ones
  // false.
  bool isFirst = !std::exchange(isUsed, true);
  Emit(ToolApplied{.Tool = this, .ClickPosition = at, .Segments = std::move(segments), .IsFirst = isFirst});
}

bool BaseTool::IsBlankAround(Vec3 at, float radius) const {
  // The radius is in picture widths: 0.1 of a picture 20 wide reaches 2 in the world. Where no
  // segment is touched, all_of is true and the answer is false.
  return !std::ranges::all_of(Image().SegmentsAt(at, WidthOfPicture() * radius), &DrawingSegment::IsPainted);
}

void BaseTool::PaintAround(Vec3 at, float radius) {
  constexpr float Blast = 9;  // how fast it spreads, in the world
  std::vector<DrawingSegment*> all;
  for (auto* segment : Image().SegmentsAt(at, WidthOfPicture() * radius))
    if (!segment->IsPainted)
      for (auto* member : Image().GroupOf(*segment)) {
        // The whole group is painted, even members outside the disc. The delay grows with
        // distance: a centre 4.5 away waits 4.5 / 9 = 0.5.
        Image().Paint(*member, at, Distance(member->Center(), at) / Blast);
        all.push_back(member);
      }
  Tell(at, std::move(all));
}

PaintEventResult PointTool::OnPaint(const PaintTouch& touch) {
  auto* color = Image().Palette().SelectedItem();
  if (touch.Mode == painting::PaintMode::Dragging || !color) return PaintEventResult::Continue;
  auto found = std::ranges::find_if(
      touch.Segments, [&](DrawingSegment* segment) { return !segment->IsPainted && segment->ColorId == color->Id; });
  if (found != touch.Segments.end()) {
    // Asked about the touched segment alone, though its whole group is painted; a refusal paints
    // nothing and raises no event.
    if (MayPaint && !MayPaint(**found)) return PaintEventResult::Continue;
    auto group = Image().GroupOf(**found);
    for (auto* segment : group) Image().Paint(*segment, touch.Point);
    Tell(touch.Point, std::move(group));
    Painted(touch.Point);
  } else if (!touch.IsSecond && !touch.Segments.empty() && !touch.Segments[0]->IsPainted) {
    // Reached when no touched segment is unpainted and of the chosen colour. Touches marked
    // IsSecond, or with the first segment already painted, are not reported as mistakes.
    WrongColorTouched(touch.Segments[0]);
  }
  return PaintEventResult::Continue;
}

}  // namespace play
