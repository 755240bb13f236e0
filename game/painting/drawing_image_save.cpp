/*
 * Reads how far a picture is painted, mends what can't be read, and fits the ids to the picture as
 * it is now. Of parses the text or, when that throws, picks the numbers out of it by hand; Mend
 * then weighs the ids against Places. FindAgain comes after, since it needs the picture: it looks
 * up moved and unreadable ids by their places and then drops Places. Before the next save AddPlace
 * has to be called for each painted id, in the same order.
 */
#include "game/painting/drawing_image_save.h"

#include <charconv>
#include <limits>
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
  // Segments count from 0 and saved ids from 1, which leaves 0 free for none.
  return found ? found->Id + 1 : 0;
}

constexpr int Unreadable = std::numeric_limits<int>::min();

int NumberIn(std::string_view item) {
  int number = 0;
  auto [stop, error] = std::from_chars(item.data(), item.data() + item.size(), number);
  // The whole item has to be a number that fits: "12x", an empty item and 2147483648 are all
  // Unreadable.
  return error == std::errc() && stop == item.data() + item.size() ? number : Unreadable;
}

std::string_view After(std::string_view text, const std::string& name) {
  auto start = text.find(name);
  return start == text.npos ? "" : text.substr(start + name.size());
}

// Whole numbers up to the end of a list, wherever the text breaks off: the last one may have lost digits then.
std::vector<int> Numbers(std::string_view text, const std::string& name) {
  std::vector<int> numbers;
  text = After(text, "\"" + name + "\":[");
  while (!text.empty() && text[0] != ']') {
    auto end = text.find_first_of(",]");
    // An item that can't be read keeps its slot, so that the others still match their Places.
    // "[3,1,2" gives 3, 1 and Unreadable, as the 2 may have been 25.
    numbers.push_back(end == text.npos ? Unreadable : NumberIn(text.substr(0, end)));
    if (end == text.npos || text[end] == ']') break;
    text.remove_prefix(end + 1);
  }
  return numbers;
}

}  // namespace

DrawingImageSave DrawingImageSave::Of(std::string_view text, PaintDamage& damage) {
  DrawingImageSave save;
  try {
    Fill(save, ParseJson(text));
    damage = save.Mend();
    return save;
  } catch (const std::exception&) {
    // Filling may have stopped halfway, so nothing of it is kept.
    save = {};
  }
  save.PaintedSegments = Numbers(text, "PaintedSegments");
  save.Places = Numbers(text, "Places");
  save.SparkledSegments = Numbers(text, "SparkledSegments");
  save.PaintedBySparkleSegments = Numbers(text, "PaintedBySparkleSegments");
  auto count = After(text, "\"SegmentsCount\":");
  // An unreadable count is negative and becomes 0, the same as in files that have none.
  save.SegmentsCount = std::max(0, NumberIn(count.substr(0, count.find_first_of(",}"))));
  damage = std::max(save.Mend(), save.PaintedSegments.empty() ? PaintDamage::Lost : PaintDamage::Mended);
  return save;
}

PaintDamage DrawingImageSave::Mend() {
  auto isUnreadable = [](int number) { return number == Unreadable; };
  bool wasAligned = Places.size() == PaintedSegments.size() * 2, isAligned = wasAligned;
  bool arePlacesGood = Places.size() % 2 == 0 && !Places.empty() && std::ranges::none_of(Places, isUnreadable);
  bool isMissing = Places.size() > PaintedSegments.size() * 2 || std::ranges::any_of(PaintedSegments, isUnreadable);
  // When the ids are too few or unreadable but the places are whole, the places decide. Two ids
  // beside ten place numbers become five unreadable ids, which FindAgain looks up.
  if (!isAligned && arePlacesGood && isMissing) {
    PaintedSegments.assign(Places.size() / 2, Unreadable);
    isAligned = true;
  }
  if (isAligned) {
    // Each gets a negative number of its own, -1 for the first slot and -3 for the third, which
    // matches no region and so sends FindAgain to the place.
    for (int i = 0; i < std::ssize(PaintedSegments); ++i)
      if (PaintedSegments[i] == Unreadable) PaintedSegments[i] = -1 - i;
    return wasAligned ? PaintDamage::None : PaintDamage::Mended;
  }
  bool hadPlaces = !Places.empty();  // older files have none
  Places.clear();
  // Without usable places an id below 1 can't be found again, so it goes and the progress counts
  // as Lost.
  bool isLost = std::erase_if(PaintedSegments, [](int id) { return id < 1; }) > 0 || PaintedSegments.empty();
  return isLost ? PaintDamage::Lost : hadPlaces ? PaintDamage::Mended : PaintDamage::None;
}

int DrawingImageSave::CountPainted(int segmentsCount) const {
  int painted = static_cast<int>(PaintedSegments.size());
  if (IsFinished()) return segmentsCount;
  // An unfinished picture must not look finished because it has fewer regions now: 8 painted of 10
  // count as 5 when 6 are left.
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
  auto placeAt = [&](std::size_t i) { return Int2{Places[i * 2], Places[i * 2 + 1]}; };
  auto isAt = [&](int id, Int2 place) {
    return id >= 1 && id <= count && InTenths(PlaceOf(*image.segments[id - 1])) == place;
  };
  std::vector<std::size_t> moved;
  // Collected before anything is changed, because the number of moved ones decides below whether
  // the picture or the file has changed.
  for (std::size_t i = 0; i < PaintedSegments.size() && Places.size() == PaintedSegments.size() * 2; ++i)
    if (!isAt(PaintedSegments[i], placeAt(i))) moved.push_back(i);
  for (auto i : moved) {
    int& id = PaintedSegments[i];
    auto place = placeAt(i);
    int found = IdAt(image, Vec2{static_cast<float>(place.x), static_cast<float>(place.y)} / Tenths);
    // When all others are where they were, it is not the picture that has changed: one of its numbers is damaged.
    bool isPlaceDamaged = moved.size() == 1 && PaintedSegments.size() > 2 && id >= 1 && id <= count;
    // The id is kept unless a region stands exactly at the saved place. So a damaged place loses
    // to a good id, and a damaged id to a good place.
    if (isPlaceDamaged && !isAt(found, place)) continue;
    now[id] = found;
    id = found;
  }
  std::erase(PaintedSegments, 0);
  // Glitter follows the paint to the new ids, and goes where the region is gone.
  for (auto* ids : {&SparkledSegments, &PaintedBySparkleSegments}) {
    for (int& id : *ids)
      if (auto found = now.find(id); found != now.end()) id = found->second;
    std::erase(*ids, 0);
  }
  Places.clear();
  if (!wasFinished) return;
  // Regions that are still blank in a finished picture are added at the end, which leaves the
  // order of the others as it was. Ids outside the picture are skipped, as they would index past
  // the list.
  std::vector<char> painted(count + 1);
  for (int id : PaintedSegments)
    if (id >= 1 && id <= count) painted[id] = true;
  for (int id = 1; id <= count; ++id)
    if (!painted[id]) PaintedSegments.push_back(id);
}

}  // namespace painting
