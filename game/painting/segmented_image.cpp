/*
 * Turns packed picture data into segment objects with meshes, labels, palettes and groups, and
 * packs them again. Unpack checks all ids first and creates the segments in the order of the data,
 * so that an id is also an index into the list of segments. Palettes are filled before groups,
 * because a group takes only segments that have its palette's number. Uniting the outlines comes
 * last, as it overwrites the normals that each mesh first got on its own. Pack goes the other way
 * and calculates the outlines from the meshes.
 */
#include "game/painting/segmented_image.h"

#include <ranges>
#include <stdexcept>

#include "engine/assets/template.h"
#include "game/painting/contour_calculator.h"
#include "game/painting/polygon.h"

namespace painting {
namespace {

// The square around the region is 0 to 1.
void GenerateUv(Mesh& mesh) {
  Bounds bounds = mesh.Bounds();
  Vec2 middle = bounds.Center(), size = bounds.Size();
  float side = std::max(size.x, size.y);
  for (auto& vertex : mesh.vertices) vertex.uv = (Vec2(vertex.position) - middle) / side + Vec2{.5f, .5f};
}

}  // namespace

REFLECT(BaseImage, Component)
REFLECT(SegmentedImageColorsProvider, Component)
REFLECT(SegmentedImage, BaseImage, packedData2, segmentsRoot, maxScale, overlapSegments)

bool SegmentedImage::CanUnpack() const {
  if (!packedData2 || packedData2->Segments.empty()) return false;
  // Unpack uses ids as indices without another check, so one out of range has to be caught here.
  // With three segments, 0 to 2 pass and 3 doesn't.
  auto areThere = [count = std::ssize(packedData2->Segments)](const std::vector<int>& ids) {
    return std::ranges::all_of(ids, [&](int id) { return id >= 0 && id < count; });
  };
  return std::ranges::all_of(packedData2->Palettes, areThere, &PackedPaletteData::segments) &&
         std::ranges::all_of(packedData2->Groups, areThere, &SegmentsGroupData::segments) &&
         std::ranges::all_of(packedData2->UnitedSegmentsData, areThere, &UnitedSegmentsData::Segments);
}

void SegmentedImage::Unpack() {
  if (!CanUnpack()) throw std::runtime_error(Object().Path() + ": there is no picture to unpack");
  // Takes the data out of the component: a second call then fails the check above instead of
  // adding all segments again. The local variable keeps it alive until the end.
  auto data = std::exchange(packedData2, nullptr);
  auto number = LoadNow<Template>("Common/Text");
  if (!number) throw std::runtime_error("Resource Common/Text not found");
  for (auto& segment : data->Segments) CreateSegment(segment, *number->Root);
  Console::Log("Segments count: [ " + std::to_string(segments.size()) + " ]");

  auto find = [&](int id) -> Segment& { return *segments[id]; };
  // A provider beside the picture goes before the list in the data. Without either, the list comes
  // from the segments, each colour once in the order of its first appearance.
  colorList = data->colors;
  if (auto* provider = Get<SegmentedImageColorsProvider>()) colorList = provider->GetColors();
  else if (colorList.empty())
    for (auto* segment : segments)
      if (!std::ranges::count(colorList, segment->Color)) colorList.push_back(segment->Color);

  if (data->Palettes.empty()) NumberColors();
  for (auto& palette : data->Palettes) {
    // Items are numbered from 1 by their place in the list; a number that the data holds isn't
    // read. The reference is only good until the next emplace_back.
    auto& item = paletteItems.emplace_back(static_cast<int>(paletteItems.size()) + 1, palette.mainColors);
    for (int id : palette.segments) item.AddSegment(find(id));
  }
  for (auto& group : data->Groups) {
    auto& item = segmentsGroups.emplace_back(static_cast<int>(segmentsGroups.size()) + 1, group.paletteId);
    for (int id : group.segments) {
      item.AddSegment(find(id));
      find(id).GroupId = item.id;
    }
  }
  for (auto& united : data->UnitedSegmentsData) {
    auto& set = unitedSegments.emplace_back();
    for (int id : united.Segments) set.push_back(&find(id));
  }
  UniteOutlines();
}

void SegmentedImage::NumberColors() {
  // The place in the list makes the number: the first colour is 1. Colours have to be exactly
  // equal to match, and one without any segment is an error, as the player could never use its
  // number.
  for (auto& color : colorList) {
    auto& item = paletteItems.emplace_back(static_cast<int>(paletteItems.size()) + 1, std::vector{color});
    for (auto* segment : segments)
      if (segment->Color == color) item.AddSegment(*segment);
    if (item.segments.empty())
      throw std::runtime_error(Object().Path() + ": no segment has colour " + std::to_string(item.id));
  }
}

Segment& SegmentedImage::CreateSegment(const PackedSegmentData2& data, const Node& number) {
  static const auto material = LoadNow<Material>("Segment");
  // Taken before the segment is added, so the id equals its future index.
  int id = static_cast<int>(segments.size());
  std::vector<Contour> contours;
  for (auto& contour : data.Shape.PackedPolygon) contours.emplace_back(contour.Points);
  auto name = "Region_" + std::to_string(id);
  auto mesh = PolygonUtils::CreateMeshByPolygon(Polygon(std::move(contours)), data.Color, name);
  if (!mesh->vertices.empty()) GenerateUv(*mesh);
  NormalGenerator::GenerateNormals(*mesh);

  auto& object = segmentsRoot->AddChild(std::move(name));
  object.SetLocalPosition(data.Shape.Position);
  auto* shape = object.Add<MeshRenderer>();
  shape->Mesh = std::move(mesh);
  shape->Material = material;
  shape->Order = data.Shape.SortingOrder;

  auto& label = Instantiate(number, &object);
  label.SetLocalPosition({data.TextPosition, -1});
  label.SetLocalScale(Vec3{1, 1, 1} * data.TextScale);

  auto& segment = *object.Add<Segment>();
  segment.Color = data.Color;
  // An original colour that isn't opaque counts as missing, and the paint colour takes its place.
  segment.OriginalColor = data.OriginalColor.a >= 1 ? data.OriginalColor : data.Color;
  segment.Shape = shape;
  segment.Text = label.Get<Text>();
  segment.Text->Order = shape->Order;
  segment.Area = data.Area;
  segment.Id = id;
  segments.push_back(&segment);
  return segment;
}

// What leads away from the outline of a segment must lead away from that of its set, and nowhere inside.
void SegmentedImage::UniteOutlines() {
  // Not bool, because exchange needs a reference to a real element and vector<bool> has none to
  // give.
  std::vector<char> done(segments.size());
  for (auto& set : unitedSegments) {
    std::vector<RawContourCalculator::Placed> meshes;
    // Each mesh has its own origin, so its position goes with it; only then do the edges of
    // neighbours meet.
    for (auto* segment : set) meshes.push_back({segment->Shape->Mesh.get(), segment->Object().LocalPosition()});
    auto contours = RawContourCalculator::CalculateContours(meshes);
    auto vectors = NormalGenerator::GenerateNormals(contours);
    for (auto* segment : set) {
      if (std::exchange(done[segment->Id], true)) continue;  // the first of its sets counts
      auto& mesh = *segment->Shape->Mesh;
      for (auto& vertex : mesh.vertices) {
        // Compared in the coordinates that the whole set shares. A vertex on none of the united
        // contours ends with a zero normal, whatever it had before.
        Vec2 at = vertex.position + segment->Object().LocalPosition(), normal;
        bool isFound = false;
        for (std::size_t i = 0; i < contours.size() && !isFound; ++i)
          for (std::size_t j = 0; j < contours[i].size() && !isFound; ++j)
            if (Distance(at, contours[i][j]) < RawContourCalculator::DistanceEpsilon) {
              normal = vectors[i][j];
              isFound = true;
            }
        vertex.normal = normal;
      }
      mesh.Changed();
    }
  }
}

// Needs a picture that is unpacked: it reads the segment objects, not the packed data, which
// Unpack has taken away.
PackedSegmentedImage2 SegmentedImage::Pack() const {
  PackedSegmentedImage2 data;
  data.colors = colorList;
  auto ids = [](const std::vector<Segment*>& members) {
    std::vector<int> ids;
    for (auto* member : members) ids.push_back(member->Id);
    return ids;
  };
  for (auto* segment : segments) {
    PackedSegmentData2 packed{{segment->Object().LocalPosition()}, segment->Color, segment->OriginalColor};
    for (auto& contour : ContourCalculator::CalculateContours(*segment->Shape->Mesh))
      packed.Shape.PackedPolygon.push_back({std::move(contour)});
    if (packed.Shape.PackedPolygon.empty())  // without it, the others would change their ids
      throw std::runtime_error(segment->Object().Path() + " has no outline");
    // Stored in a signed byte, so only orders from -128 to 127 come back unchanged.
    packed.Shape.SortingOrder = static_cast<std::int8_t>(segment->Shape->Order);
    packed.TextPosition = segment->Text->Object().LocalPosition();
    // The scale before SetText shrank it. Number 10 shows a label of .6 at .4; storing the .4
    // would shrink it once more at the next unpacking.
    packed.TextScale = segment->TextScale();
    packed.Area = segment->Area;
    data.Segments.push_back(std::move(packed));
  }
  // Main colours that were derived from the segments are written out too, so a palette that came
  // without any gets them here.
  for (auto& palette : paletteItems)
    data.Palettes.push_back({palette.id, ids(palette.segments), palette.GetMainColors()});
  for (auto& group : segmentsGroups) data.Groups.push_back({group.id, group.paletteId, ids(group.segments)});
  for (auto& set : unitedSegments) data.UnitedSegmentsData.push_back({ids(set)});
  return data;
}

void SegmentedImage::SetUpVisibilityDistances() {
  // The minimum and maximum below need at least one element. The first segment's label stands for
  // those of all.
  if (segments.empty() || !segments[0]->Text) return;
  auto scale = [](Segment* segment) { return segment->Text->Object().LocalScale().x; };
  auto [min, max] = std::ranges::minmax(segments | std::views::transform(scale));
  // The smallest label gets 0 and the largest 1: between .25 and 1, a scale of .5 gives a third.
  // Equal scales would divide by zero, so all get 1.
  for (auto* segment : segments) segment->SetVisibilityDistance(max > min ? (scale(segment) - min) / (max - min) : 1);
}

}  // namespace painting
