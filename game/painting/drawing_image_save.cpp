#include "game/painting/drawing_image_save.h"

#include <charconv>
#include <map>

#include "engine/core/json.h"
#include "game/painting/segmented_image.h"

namespace painting {

REFLECT(DrawingImageSave, void, PaintedSegments, SparkledSegments, PaintedBySparkleSegments, SelectedColor, Places,
        SegmentsCount)

namespace {

constexpr float Tenths = 10;
constexpr float Near = .2f;  // places are rounded, and some regions are thin

Vec2 PlaceOf(const Segment& segment) {
  return Vec2(segment.Object().LocalPosition()) + Vec2(segment.Text->Object().LocalPosition());
}
Int2 InTenths(Vec2 place) { return {ToInt(place.x * Tenths), ToInt(place.y * Tenths)}; }

// The id of the region at a place, 0 for none. Where several overlap, the one whose number is nearest.
int IdAt(const SegmentedImage& image, Vec2 place) {
  const Segment* found = nullptr;
  for (auto* segment : image.segments)
    if (segment->DistanceTo(place) < Near &&
        (!found || Distance(PlaceOf(*segment), place) < Distance(PlaceOf(*found), place)))
      found = segment;
  return found ? found->Id + 1 : 0;
}

// Whole numbers up to the end of a list, wherever the text breaks off. One that makes no sense is 0.
std::vector<int> Numbers(std::string_view text, std::string_view name) {
  std::vector<int> numbers;
  auto start = text.find("\"" + std::string(name) + "\":[");
  if (start == text.npos) return numbers;
  text.remove_prefix(text.find('[', start) + 1);
  while (true) {
    auto end = text.find_first_of(",]");
    if (end == text.npos) return numbers;  // the last one may have lost digits
    auto item = text.substr(0, end);
    int number = 0;
    auto [stop, error] = std::from_chars(item.data(), item.data() + item.size(), number);
    numbers.push_back(error == std::errc() && stop == item.data() + item.size() ? number : 0);
    if (text[end] == ']') return numbers;
    text.remove_prefix(end + 1);
  }
}

}  // namespace

DrawingImageSave DrawingImageSave::Of(std::string_view text, bool& isWhole) {
  DrawingImageSave save;
  try {
    Fill(save, ParseJson(text));
    isWhole = true;
    return save;
  } catch (const std::exception&) {
    isWhole = false;
  }
  save = {};
  auto places = Numbers(text, "Places"), painted = Numbers(text, "PaintedSegments");
  bool hasPlaces = places.size() == painted.size() * 2;
  for (std::size_t i = 0; i < painted.size(); ++i) {
    if (painted[i] < 1) continue;
    save.PaintedSegments.push_back(painted[i]);
    if (hasPlaces) save.Places.insert(save.Places.end(), {places[i * 2], places[i * 2 + 1]});
  }
  save.SparkledSegments = Numbers(text, "SparkledSegments");
  save.PaintedBySparkleSegments = Numbers(text, "PaintedBySparkleSegments");
  return save;
}

int DrawingImageSave::CountPainted(int segmentsCount) const {
  int painted = static_cast<int>(PaintedSegments.size());
  if (IsFinished()) return segmentsCount;
  return SegmentsCount > 0 ? std::min(painted, segmentsCount - 1) : painted;
}

void DrawingImageSave::AddPlace(const SegmentedImage& image, int id) {
  auto place = InTenths(PlaceOf(*image.segments[id - 1]));
  Places.insert(Places.end(), {place.x, place.y});
}

void DrawingImageSave::FindAgain(const SegmentedImage& image) {
  bool wasFinished = IsFinished();
  int count = static_cast<int>(image.segments.size());
  std::map<int, int> now;  // ids by those that were saved
  for (std::size_t i = 0; i < PaintedSegments.size() && Places.size() == PaintedSegments.size() * 2; ++i) {
    int id = PaintedSegments[i];
    Int2 place{Places[i * 2], Places[i * 2 + 1]};
    bool isThere = id >= 1 && id <= count && InTenths(PlaceOf(*image.segments[id - 1])) == place;
    if (!isThere) now[id] = IdAt(image, Vec2{static_cast<float>(place.x), static_cast<float>(place.y)} / Tenths);
  }
  for (auto* ids : {&PaintedSegments, &SparkledSegments, &PaintedBySparkleSegments}) {
    for (int& id : *ids)
      if (auto found = now.find(id); found != now.end()) id = found->second;
    std::erase(*ids, 0);
  }
  Places.clear();
  if (!wasFinished) return;
  std::vector<char> painted(count + 1);
  for (int id : PaintedSegments)
    if (id >= 1 && id <= count) painted[id] = true;
  for (int id = 1; id <= count; ++id)
    if (!painted[id]) PaintedSegments.push_back(id);
}

}  // namespace painting
