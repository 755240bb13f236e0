/*
 * Counts the colours of a texture, divides them into at most 256 boxes and writes a PNG whose
 * pixels are numbers of boxes. The boxes are spans over one list of shades, and the one that would
 * lose the most is split first, until none loses anything or the palette is full. Each is then
 * shown by its most frequent shade, so an image of 256 colours or fewer keeps them all. Alpha is
 * dropped.
 */
#include "tools/picture/small_png.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <unordered_map>

namespace painting {
namespace {

using Rgb = std::array<std::uint8_t, 3>;
struct Shade {
  Rgb color;
  int count;
};

// Colours that are replaced by the most frequent of them.
struct Box {
  std::span<Shade> shades;
  int channel = 0;    // in which they differ most
  double weight = 0;  // what is lost by taking them for one

  // Needs at least one shade. The loss is the squared width times the pixels: 40 pixels that
  // differ by up to 10 in red give 10 * 10 * 40 = 4000. A single colour keeps the weight 0 and so
  // isn't split.
  explicit Box(std::span<Shade> all) : shades(all) {
    double count = 0;
    for (auto& shade : shades) count += shade.count;
    for (int c = 0; c < 3; ++c) {
      auto part = [c](const Shade& shade) { return shade.color[c]; };
      auto [least, most] = std::ranges::minmax(shades, {}, part);
      double width = part(most) - part(least), loss = width * width * count;
      if (loss > weight) {
        weight = loss;
        channel = c;
      }
    }
  }

  // Where half of the pixels are on each side.
  std::pair<Box, Box> Split() const {
    // Sorts the caller's list in place, which disturbs no other box, as their spans don't overlap.
    std::ranges::sort(shades, {}, [c = channel](const Shade& shade) { return shade.color[c]; });
    long all = 0, before = shades[0].count;
    for (auto& shade : shades) all += shade.count;
    // Each side gets at least one shade, so there must be two. Counts of 1, 2, 3, 2 have 4 as
    // their half: 1 + 2 fits, 3 more don't, and the cut comes after the second.
    std::size_t at = 1;
    while (at + 1 < shades.size() && before + shades[at].count <= all / 2) before += shades[at++].count;
    return {Box(shades.first(at)), Box(shades.subspan(at))};
  }
};

// Highest byte first, as PNG wants it: 1440 becomes 0, 0, 5, 160.
std::string Number(std::uint32_t number) {
  std::string bytes;
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
  return bytes;
}

std::string Chunk(const std::string& kind, const std::string& data) {
  auto checked = kind + data;
  // The checksum covers the kind and the data, the length below the data alone.
  auto sum = crc32(0, reinterpret_cast<const Bytef*>(checked.data()), static_cast<uInt>(checked.size()));
  return Number(static_cast<std::uint32_t>(data.size())) + checked + Number(static_cast<std::uint32_t>(sum));
}

std::string Deflate(const std::string& data) {
  // Goes in as the room there is and comes back as the bytes used.
  auto size = compressBound(data.size());
  std::string packed(size, '\0');
  compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(data.data()), data.size(),
            Z_DEFAULT_COMPRESSION);
  packed.resize(size);
  return packed;
}

}  // namespace

std::string ToSmallPng(engine::Texture& image) {
  auto [width, height] = image.Size();
  auto& pixels = image.Pixels();
  auto at = [&](std::size_t pixel) { return pixels[pixel] << 16 | pixels[pixel + 1] << 8 | pixels[pixel + 2]; };
  std::unordered_map<int, int> counts;  // then the place in the palette
  for (std::size_t i = 0; i < pixels.size(); i += 4) ++counts[at(i)];
  std::vector<Shade> shades;
  for (auto [color, count] : counts)
    shades.push_back({{static_cast<std::uint8_t>(color >> 16), static_cast<std::uint8_t>(color >> 8),
                       static_cast<std::uint8_t>(color)},
                      count});
  std::ranges::sort(shades, {}, &Shade::color);  // the same file each time

  std::vector<Box> boxes{Box(shades)};
  while (boxes.size() < 256) {
    auto worst = std::ranges::max_element(boxes, {}, &Box::weight);
    if (worst->weight <= 0) break;
    auto [one, other] = worst->Split();
    *worst = one;
    // Comes after worst is overwritten, since a growing vector can invalidate that iterator.
    boxes.push_back(other);
  }
  std::string palette;
  for (std::size_t i = 0; i < boxes.size(); ++i) {
    auto& shown = std::ranges::max_element(boxes[i].shades, {}, &Shade::count)->color;
    palette.append(shown.begin(), shown.end());
    for (auto& [color, count] : boxes[i].shades)
      counts[color[0] << 16 | color[1] << 8 | color[2]] = static_cast<int>(i);
  }
  std::string rows;
  // PNG begins with the top row, the texture with the bottom one.
  for (int y = height; y-- > 0;) {
    rows += '\0';  // as it is, without a filter
    for (int x = 0; x < width; ++x)
      rows += static_cast<char>(counts[at((static_cast<std::size_t>(y) * width + x) * 4)]);
  }
  std::string kind{8, 3, 0, 0, 0};  // 8 bits, with a palette
  return "\x89PNG\r\n\x1a\n" +
         Chunk("IHDR", Number(static_cast<std::uint32_t>(width)) + Number(static_cast<std::uint32_t>(height)) + kind) +
         Chunk("PLTE", palette) + Chunk("IDAT", Deflate(rows)) + Chunk("IEND", "");
}

}  // namespace painting
