/*
 * Draws a picture as a small PNG, as if one brush stroke had gone over it. FindRegions fills a
 * raster finer than the pixels with the number of the region at each point, and BrushStroke gives
 * the share of each pixel that is painted. DrawPreview looks up colours by those numbers and
 * averages the points of a pixel. Numbers begin at 1 in the order of the segments, and the table
 * of tones has to keep that order.
 */
#include "tools/picture/preview.h"

#include <numeric>

#include "tools/picture/drawing.h"
#include "tools/picture/small_png.h"

namespace painting {
namespace {

constexpr int Width = 800, Height = 600, Fine = 3, Across = Width * Fine, Down = Height * Fine;  // points in a pixel
constexpr int Line = 2;                                                                          // half of an outline

// The number of the region at each point, from the upper left corner; 0 for none.
const std::vector<std::uint16_t>& FindRegions(const PackedSegmentedImage2& image) {
  // The caller gets a reference to this, so the next call on the same thread overwrites it.
  thread_local std::vector<std::uint16_t> regions;  // so much memory is slow to get
  regions.assign(std::size_t{Across} * Down, 0);
  std::vector<std::pair<int, float>> crossings;  // of the border with a row of points
  std::uint16_t number = 0;
  for (auto& [shape, color, original, text, scale, area] : image.Segments) {
    ++number;
    crossings.clear();
    for (auto& [points] : shape.PackedPolygon)
      for (std::size_t i = 0; i < points.size(); ++i) {
        auto place = [&](Vec2 point) {
          point += shape.Position;
          // From the centre with y upwards to the upper left corner with y downwards: 0,0 becomes
          // 1200,900.
          return Vec2{point.x + Width / 2.f, Height / 2.f - point.y} * Fine;
        };
        Vec2 above = place(points[i]), below = place(points[(i + 1) % points.size()]);
        if (above.y > below.y) std::swap(above, below);  // so that neighbours find the same
        // A row counts when its middle lies from above.y up to, but not including, below.y: 2.5 to
        // 4.5 gives rows 2 and 3. So a border that runs down through a corner crosses there once,
        // and a level edge gives no row and no division by zero.
        int last = std::min(Down, ToInt(std::ceil(below.y - .5f)));
        for (int row = std::max(0, ToInt(std::ceil(above.y - .5f))); row < last; ++row) {
          float part = (static_cast<float>(row) + .5f - above.y) / (below.y - above.y);
          crossings.emplace_back(row, Lerp(above.x, below.x, part));
        }
      }
    // Closed contours cross a row an even number of times, so the crossings pair up once sorted by
    // row and then by x; a hole is the space between two pairs.
    std::ranges::sort(crossings);
    for (std::size_t i = 0; i + 1 < crossings.size(); i += 2) {
      auto column = [&](float x) { return std::clamp(ToInt(std::ceil(x - .5f)), 0, Across); };
      auto* row = &regions[std::size_t{Across} * crossings[i].first];
      std::fill(row + column(crossings[i].second),
                row + std::max(column(crossings[i].second), column(crossings[i + 1].second)), number);
    }
  }
  return regions;
}

// How much of each pixel the wet bristles have touched. There are three ways to draw the stroke: upwards, downwards,
// and upwards again, but steeper.
constexpr int Ways = 3;
std::vector<float> BrushStroke(int way) {
  constexpr int Starts[] = {125, 60, 30, 45, 20, 75, 55, 150}, Ends[] = {645, 700, 675, 750, 725, 770, 710, 665};
  constexpr int Steps = 500;
  constexpr float Radius = 16.5f;
  std::vector<float> touched(std::size_t{Width} * Height);
  for (int bristle = 0; bristle < 8; ++bristle)
    for (int step = 0; step <= Steps; ++step) {
      float t = static_cast<float>(step) / Steps, s = 1 - t, lower = static_cast<float>(bristle) * 29;
      auto start = static_cast<float>(Starts[bristle]), end = static_cast<float>(Ends[bristle]);
      Vec2 at = Vec2{start, 310 + lower} * (s * s * s) + Vec2{start + 225, 265 + lower} * (3 * s * s * t) +
                Vec2{end - 250, 120 + lower} * (3 * s * t * t) + Vec2{end, 135 + lower} * (t * t * t);
      if (way == 1) at.x = Width - at.x;
      if (way == 2) {
        constexpr Vec2 Middle{Width / 2, Height / 2};
        constexpr float Cos = .95f, Sin = .31f;
        at -= Middle;
        // Turns the stroke by about 18 degrees; y runs downwards here, so its right end rises.
        at = Middle + Vec2{Cos * at.x + Sin * at.y, Cos * at.y - Sin * at.x};
      }
      for (int y = std::max(0, ToInt(at.y - Radius - 1)); y < std::min<int>(Height, ToInt(at.y + Radius + 2)); ++y)
        for (int x = std::max(0, ToInt(at.x - Radius - 1)); x < std::min<int>(Width, ToInt(at.x + Radius + 2)); ++x) {
          float away = Distance(at, Vec2{static_cast<float>(x) + .5f, static_cast<float>(y) + .5f});
          auto& pixel = touched[std::size_t{Width} * y + x];
          // The edge is soft: full up to 16 away, half at 16.5, nothing from 17. The largest value
          // is kept, because the discs overlap and a sum would harden the edge.
          pixel = std::max(pixel, std::clamp(Radius - away + .5f, 0.f, 1.f));
        }
    }
  return touched;
}

}  // namespace

std::string DrawPreview(const PackedSegmentedImage2& image, const std::string& name) {
  static const std::vector<float> brushes[Ways] = {BrushStroke(0), BrushStroke(1), BrushStroke(2)};
  // The sum of the characters chooses: "ab" gives 97 + 98 = 195, which leaves 0 when divided by 3.
  auto& brush = brushes[std::accumulate(name.begin(), name.end(), 0) % Ways];  // the same each time
  constexpr Vec3 Paper{.996f, .996f, .976f}, Ink{.557f, .51f, .651f};
  auto& regions = FindRegions(image);
  struct Tones {
    Vec3 full, faint, line;
  };
  std::vector<Tones> tones{{Paper, Paper, Paper}};  // of what no region covers, then of each
  for (auto& segment : image.Segments) {
    Vec3 full{segment.Color.r, segment.Color.g, segment.Color.b}, faint = Lerp(Paper, full, .45f);
    tones.push_back({full, faint, Lerp(faint, Ink, .7f)});
  }
  std::vector<std::uint8_t> pixels(std::size_t{4} * Width * Height, 255);
  for (int y = 0; y < Height; ++y)
    for (int x = 0; x < Width; ++x) {
      float painted = brush[std::size_t{Width} * y + x];
      Vec3 sum;
      for (int row = y * Fine; row < (y + 1) * Fine; ++row)
        for (int column = x * Fine; column < (x + 1) * Fine; ++column) {
          auto* at = &regions[std::size_t{Across} * row + column];
          auto& tone = tones[*at];
          // A point belongs to the outline when the one Line away is in another region. Both
          // regions draw their side, so a border is 4 points or 1 1/3 pixels wide. Testing the
          // bounds first keeps the look sideways from wrapping into a neighbouring row.
          bool isLine = (column >= Line && at[-Line] != *at) || (column + Line < Across && at[Line] != *at) ||
                        (row >= Line && at[-Line * Across] != *at) || (row + Line < Down && at[Line * Across] != *at);
          sum += Lerp(isLine ? tone.line : tone.faint, tone.full, painted);
        }
      // The rows are turned over: the top one, y = 0, is stored as row 599.
      auto* pixel = &pixels[(std::size_t{Width} * (Height - 1 - y) + x) * 4];
      for (int part = 0; part < 3; ++part)
        pixel[part] = static_cast<std::uint8_t>(std::lround((&sum.x)[part] * 255 / (Fine * Fine)));
    }
  Texture preview({Width, Height});
  preview.SetPixels(std::move(pixels));
  return ToSmallPng(preview);
}

}  // namespace painting
