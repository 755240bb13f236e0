/*
 * Keeps the state of a picture while it is painted: which regions are done, in what order, and
 * what the palette has left. Initialize wraps each region of the segmented image in a
 * DrawingSegment and must run before the rest, which uses the image, the palette and the boxes it
 * sets. Paint, Unpaint and Restore then change the region, the painted list and the palette
 * together. The queries at the end find regions under a finger or those the player may overlook.
 */
#include "game/painting/drawing_image.h"

#include "engine/render/camera.h"
#include "engine/scene/scene.h"

namespace painting {
namespace {

// A region .6 across is worth zooming to, but is not yet searched for because of its size alone.
constexpr float HardToHit = .7f, HardToSee = .5f;  // across, in the world

std::vector<PaletteItem> PaletteOf(const SegmentedImage& image) {
  std::vector<PaletteItem> items;
  for (auto& item : image.paletteItems) {
    auto colors = item.GetMainColors();
    // An item without colours gets no place in the palette; one with a single colour uses it
    // twice.
    if (colors.empty()) continue;
    int amount = static_cast<int>(item.segments.size());
    items.push_back({item.id, colors[0], colors.size() > 1 ? colors[1] : colors[0], amount, amount});
  }
  return items;
}

}  // namespace

REFLECT(DrawingImage, Component)

void DrawingImage::Initialize(SegmentedImage& from) {
  constexpr float Seen = 2;  // the card knows both ways to draw it before the first touch
  SegmentShape::SpreadFor(Seen);
  image = from;
  for (auto* segment : from.segments) {
    auto& drawing = *segment->Object().Add<DrawingSegment>();
    // Fragment ids count from 1, as GetFragment expects, while the list itself counts from 0.
    drawing.Construct(static_cast<int>(segments.size()) + 1, *segment, segment->PaletteItemId,
                      from.overlapSegments ? SegmentShape::Overlap : 0);
    segments.push_back(&drawing);
    // Box i belongs to segment i and is measured in the segment's parent, so SegmentsAt can rule
    // out most regions without asking for their exact distance.
    Vec2 position = segment->Object().LocalPosition(), size = drawing.MeshBounds().Size();
    Vec2 corner = position + Vec2(drawing.MeshBounds().min);
    boxes.push_back({corner.x, corner.y, size.x, size.y});
  }
  Console::Log("Segments count: [ " + std::to_string(segments.size()) + " ]");
  from.SetUpVisibilityDistances();
  palette.emplace(PaletteOf(from));
  // Subscribed before the first item is selected, so that its regions are marked too.
  palette->SelectedItemChanged.Always([this](PaletteItem* item) { SelectFragments(item->Id); });
  if (!palette->Items().empty()) palette->SelectItem(palette->Items()[0]->Id);
}

DrawingSegment* DrawingImage::GetFragment(int id) const {
  return id >= 1 && id <= static_cast<int>(segments.size()) ? segments[id - 1] : nullptr;
}

void DrawingImage::SelectFragments(int colorId) {
  for (auto* segment : segments) segment->SetSelected(segment->ColorId == colorId);
}

// Refuses a painted region, so it is neither listed nor taken from the palette twice.
bool DrawingImage::Enter(DrawingSegment& segment) {
  if (segment.IsPainted) return false;
  painted.push_back(&segment);
  return true;
}

// Listeners hear of the region when it is already last in the painted list and its colour is used
// up by one; the end of the picture is announced after that.
bool DrawingImage::Paint(DrawingSegment& segment, Vec3 from, float delay) {
  if (!Enter(segment)) return false;
  segment.Paint(from, delay);
  palette->UseColor(segment.ColorId);
  OnFragmentPainted(&segment);
  if (IsFinished()) OnFinished();
  return true;
}

float DrawingImage::PaintedPart() const {
  return segments.empty() ? 0 : static_cast<float>(painted.size()) / static_cast<float>(segments.size());
}

bool DrawingImage::Unpaint(DrawingSegment& segment, Vec3 to) {
  if (!segment.IsPainted) return false;
  segment.Unpaint(to);
  std::erase(painted, &segment);
  palette->ReturnColor(segment.ColorId);
  OnFragmentUnpainted(&segment);
  return true;
}

// Brings back earlier progress: no delay and no OnFragmentPainted, so effects and sounds that
// listen to it stay quiet. OnFinished is still sent if this was the last region.
void DrawingImage::Restore(DrawingSegment& segment) {
  if (!Enter(segment)) return;
  segment.Paint(segment.Center(), DrawingSegment::AtOnce);
  palette->UseColor(segment.ColorId);
  if (IsFinished()) OnFinished();
}

std::vector<DrawingSegment*> DrawingImage::GroupOf(DrawingSegment& segment, bool all) const {
  std::vector<DrawingSegment*> members{&segment};
  // Group ids count from 1 and 0 means no group; the Id of a member counts from 0. The given
  // segment comes first and is kept even if it is painted.
  if (int group = segment.Segment->GroupId)
    for (auto* other : image->segmentsGroups[group - 1].segments)
      if (auto* member = segments[other->Id]; member != &segment && (all || !member->IsPainted))
        members.push_back(member);
  return members;
}

std::vector<DrawingSegment*> DrawingImage::SegmentsAt(Vec3 world, float radius) const {
  const Node& root = *image->segmentsRoot;
  Vec2 at = root.ToLocal(world);
  // The boxes are in the root's units: a radius of .2 in a root scaled to .01 becomes 20.
  radius /= root.WorldScale().x;
  struct Touched {
    float distance;
    DrawingSegment* segment;
  };
  std::vector<Touched> touched;
  for (std::size_t i = 0; i < boxes.size(); ++i) {
    const Rect& box = boxes[i];
    if (at.x < box.x - radius || at.y < box.y - radius || at.x > box.x + box.width + radius ||
        at.y > box.y + box.height + radius)
      continue;
    Vec2 middle = segments[i]->Object().LocalPosition();
    float distance = segments[i]->Segment->DistanceTo(at);
    // Regions that contain the point get -1 and so come before those merely within the radius,
    // which are ordered by how far their middle is. The id settles ties.
    if (distance <= radius) touched.push_back({distance > 0 ? Distance(at, middle) : -1, segments[i]});
  }
  std::ranges::sort(touched, {}, [](auto& one) { return std::pair(one.distance, one.segment->Id); });
  std::vector<DrawingSegment*> result;
  for (auto& one : touched) result.push_back(one.segment);
  return result;
}

// Null when no colour is selected or none of its regions is left.
DrawingSegment* DrawingImage::SmallestLeft() const {
  DrawingSegment* smallest = nullptr;
  auto* color = palette->SelectedItem();
  for (auto* segment : segments)
    if (color && !segment->IsPainted && segment->ColorId == color->Id &&
        (!smallest || segment->WorldSize() < smallest->WorldSize()))
      smallest = segment;
  return smallest;
}

DrawingSegment* DrawingImage::GetSegmentToZoom() const {
  auto* smallest = SmallestLeft();
  return smallest && smallest->WorldSize() < HardToHit ? smallest : nullptr;
}

DrawingSegment* DrawingImage::GetSegmentToSearch() const {
  auto* smallest = SmallestLeft();
  // Null leaves here too, so the colour can be read from `smallest` below.
  if (!smallest || smallest->WorldSize() < HardToSee) return smallest;
  auto* camera = Camera::Main();
  for (auto* segment : segments)
    if (!segment->IsPainted && segment->ColorId == smallest->ColorId && camera) {
      Vec3 at = camera->WorldToViewport(segment->Object().Position());
      if (at.x >= 1 || at.y >= 1) return segment;
    }
  return nullptr;
}

void DrawingImage::ResetView(float seconds) {
  for (auto* segment : segments) segment->ResetView(seconds);
}

void DrawingImage::RestoreView(bool immediate) {
  for (auto* segment : segments) segment->RestoreView(immediate);
}

}  // namespace painting
