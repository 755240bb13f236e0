#pragma once
#include <string_view>
#include <vector>

namespace painting {

struct SegmentedImage;

enum class PaintDamage { None, Mended, Lost };

// How far a picture is painted, as its file tells it.
struct DrawingImageSave {
  std::vector<int> PaintedSegments;  // in the order in which they were painted
  std::vector<int> SparkledSegments, PaintedBySparkleSegments;
  int SelectedColor = 0;
  std::vector<int> Places;  // of the painted ones' numbers: x and y of each, in tenths of the picture's units
  int SegmentsCount = 0;    // of the whole picture; like Places, older files have none

  // Which regions are painted stands there twice, by id and by place: of a damaged file one of them is still good. One
  // whose id can't be read has a negative one until FindAgain.
  static DrawingImageSave Of(std::string_view text, PaintDamage& damage);
  bool IsFinished() const { return SegmentsCount > 0 && std::ssize(PaintedSegments) >= SegmentsCount; }
  int CountPainted(int segmentsCount) const;  // of a picture that may have another number of them by now

  void AddPlace(const SegmentedImage& image, int id);
  // Ids are the order in the picture's file. Where it was drawn anew, what lies at the same place takes the paint, and
  // what was finished stays so.
  void FindAgain(const SegmentedImage& image);

private:
  PaintDamage Mend();
};

}  // namespace painting
