/*
 * Turns a picture into compressed bytes and back. One template walks the lists and fields in a
 * fixed order and is run with either a writer or a reader, so the two sides can't drift apart. The
 * bytes hold neither names nor a version: changing the order or the type of a field makes files
 * written before unreadable.
 */
#include "game/painting/packed_image.h"

#include <cstring>
#include <stdexcept>

#include "engine/assets/asset.h"
#include "engine/core/codec.h"

namespace painting {
namespace {

// Small numbers take a byte each, others as many as they need.
struct Writer {
  std::string Bytes;

  // The sign moves to the lowest bit, so -1 becomes 1 and 1 becomes 2. Then seven bits go into
  // each byte, and 128 marks that more follow: 63 becomes 126 and takes one byte, 64 becomes 128
  // and takes two.
  void Number(int& number) {
    auto rest = static_cast<unsigned>(number) << 1 ^ static_cast<unsigned>(number >> 31);
    for (; rest > 127; rest >>= 7) Bytes += static_cast<char>(rest | 128);
    Bytes += static_cast<char>(rest);
  }
  template <class T>
  void Plain(T& value) {
    // The memory as it is, so the type's layout and byte order belong to the format.
    Bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  template <class T>
  void Resize(std::vector<T>& list) {
    int count = static_cast<int>(list.size());
    Number(count);
  }
};

struct Reader {
  std::string_view Rest;

  const char* Take(std::size_t count) {
    if (Rest.size() < count) throw std::runtime_error("it ends too early");
    auto* from = Rest.data();
    Rest.remove_prefix(count);
    return from;
  }
  void Number(int& number) {
    unsigned all = 0, byte = 128;
    // Five bytes at most, with shifts from 0 to 28, are enough for 32 bits.
    for (int shift = 0; byte > 127 && shift < 32; shift += 7) {
      byte = static_cast<unsigned char>(*Take(1));
      all |= (byte & 127) << shift;
    }
    number = static_cast<int>(all >> 1 ^ -(all & 1));
  }
  template <class T>
  void Plain(T& value) {
    std::memcpy(&value, Take(sizeof value), sizeof value);
  }
  template <class T>
  void Resize(std::vector<T>& list) {
    int count = 0;
    Number(count);
    // Each item takes at least a byte, so a greater count must be wrong, and it is refused before
    // memory is taken for it.
    if (count < 0 || count > std::ssize(Rest)) throw std::runtime_error("it is damaged");
    list.resize(count);
  }
};

template <class File>
void List(File& file, auto& list, auto each) {
  file.Resize(list);
  for (auto& item : list) each(item);
}

// Curves hardly turn from one point to the next: what is kept is how much.
struct Coordinate {
  unsigned at = 0, step = 0;

  template <class File>
  void Pass(File& file, float& value) {
    // What remains after going on by the last step: 10, 12, 14, 15 are kept as 10, -8, 0, -1. It
    // is reckoned unsigned so that an overflow wraps around. When reading, Number replaces this
    // value.
    int turn = static_cast<int>(static_cast<unsigned>(std::lround(value / PointStep)) - at - step);
    file.Number(turn);
    at += step += static_cast<unsigned>(turn);
    // Writing rounds the point as well, which is why ToFile works on a copy.
    value = static_cast<float>(static_cast<int>(at)) * PointStep;
  }
};

// The order of a file, for writing and reading.
template <class File>
void Pass(File& file, PackedSegmentedImage2& image) {
  auto numbers = [&](auto& list) { List(file, list, [&](int& number) { file.Number(number); }); };
  auto colors = [&](auto& list) { List(file, list, [&](Color& color) { file.Plain(color); }); };
  List(file, image.Segments, [&](PackedSegmentData2& segment) {
    file.Plain(segment.Shape.Position);
    file.Number(segment.Shape.SortingOrder);
    file.Plain(segment.Color);
    file.Plain(segment.OriginalColor);
    file.Plain(segment.TextPosition);
    file.Plain(segment.TextScale);
    file.Plain(segment.Area);
    List(file, segment.Shape.PackedPolygon, [&](PackedContour& contour) {
      // New for each contour, so none depends on the points of the one before.
      Coordinate x, y;
      List(file, contour.Points, [&](Vec2& point) {
        x.Pass(file, point.x);
        y.Pass(file, point.y);
      });
    });
  });
  List(file, image.Palettes, [&](PackedPaletteData& palette) {
    file.Number(palette.id);
    numbers(palette.segments);
    colors(palette.mainColors);
  });
  List(file, image.Groups, [&](SegmentsGroupData& group) {
    file.Number(group.id);
    file.Number(group.paletteId);
    numbers(group.segments);
  });
  colors(image.colors);
  List(file, image.UnitedSegmentsData, [&](auto& united) { numbers(united.Segments); });
}

// The value isn't the point: setting it adds the loader while the program's globals are set up.
const bool loads = AddLoader<PackedSegmentedImage2>({"picture"}, [](const ContentFile& file) {
  return std::make_shared<PackedSegmentedImage2>(FromFile(file.Read()));
});

}  // namespace

std::string ToFile(PackedSegmentedImage2 image) {
  Writer writer;
  Pass(writer, image);
  return Gzip(writer.Bytes);
}

PackedSegmentedImage2 FromFile(std::string_view file) {
  auto bytes = Gunzip(file);
  // Only looks into bytes, which must outlive it.
  Reader reader{bytes};
  PackedSegmentedImage2 image;
  Pass(reader, image);
  return image;
}

REFLECT(PackedContour, void, Points)
REFLECT(PackedMeshData2, void, Position, PackedPolygon, SortingOrder)
REFLECT(PackedSegmentData2, void, Shape, Color, OriginalColor, TextPosition, TextScale, Area)
REFLECT(PackedPaletteData, void, id, segments, mainColors)
REFLECT(SegmentsGroupData, void, id, paletteId, segments)
REFLECT(UnitedSegmentsData, void, Segments)
REFLECT(PackedSegmentedImage2, void, Segments, Palettes, Groups, colors, UnitedSegmentsData)
REFLECT(PictureInfo, void, Key, Title, Topic, Rarity, Size, SegmentsCount, Colors)
REFLECT(PictureIndex, void, Version, Pictures)

}  // namespace painting
