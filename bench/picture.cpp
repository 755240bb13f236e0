// A picture of 600 regions with curved borders. Targets: imported in 1 s, unpacked for play in 30 ms.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/core/json.h"
#include "tools/picture/import.h"

using namespace painting;

namespace {

// Cells of 30 by 20, each with four wavy sides that its neighbours have, too: 46 points a region, as in our richest.
std::string DrawCells() {
  std::string svg = R"(<svg viewBox="0 0 900 600">)";
  auto wave = [](int i, int j) { return ((i * 7 + j * 13) % 5 - 2) * 3; };
  for (int x = 0; x < 30; ++x)
    for (int y = 0; y < 20; ++y) {
      int left = x * 30, top = y * 30, right = left + 30, bottom = top + 30;
      auto across = [&](int i, int j) { return j % 20 ? wave(i, j) : 0; };
      auto down = [&](int i, int j) { return i % 30 ? wave(j, i) : 0; };
      svg += fmt::format(
          R"(<path fill="#{:02X}8040" d="M{} {}C{} {} {} {} {} {}C{} {} {} {} {} {}C{} {} {} {} {} {}C{} {} {} {} {} {}Z"/>)",
          (x * 3 + y) % 20 * 10, left, top,                                                          //
          left + 10, top + across(x, y), left + 20, top - across(x, y), right, top,                  //
          right + down(x + 1, y), top + 10, right - down(x + 1, y), top + 20, right, bottom,         //
          left + 20, bottom - across(x, y + 1), left + 10, bottom + across(x, y + 1), left, bottom,  //
          left - down(x, y), top + 20, left + down(x, y), top + 10, left, top);
    }
  return svg + "</svg>";
}

void ImportPicture(benchmark::State& state) {
  auto svg = DrawCells();
  for (auto _ : state) {
    Import import(svg);
    if (!import.Faults.empty() || import.Image.Segments.size() != 600)
      throw std::runtime_error(import.Faults.empty() ? "regions are missing" : import.Faults[0].Text);
    state.counters["points"] = [&] {
      double count = 0;
      for (auto& segment : import.Image.Segments)
        for (auto& contour : segment.Shape.PackedPolygon) count += static_cast<double>(contour.Points.size());
      return count;
    }();
  }
}
BENCHMARK(ImportPicture)->Unit(benchmark::kMillisecond);

void ReadPicture(benchmark::State& state) {
  auto text = Write(Import(DrawCells()).Image);
  for (auto _ : state) {
    PackedSegmentedImage2 image;
    Fill(image, ParseJson(text));
    benchmark::DoNotOptimize(image);
  }
  state.counters["KB"] = static_cast<double>(text.size()) / 1000;
}
BENCHMARK(ReadPicture)->Unit(benchmark::kMillisecond);

void BuildMeshes(benchmark::State& state) {
  auto image = Import(DrawCells()).Image;
  for (auto _ : state)
    for (auto& segment : image.Segments) {
      std::vector<Contour> contours;
      for (auto& contour : segment.Shape.PackedPolygon) contours.emplace_back(contour.Points);
      auto mesh = PolygonUtils::CreateMeshByPolygon(Polygon(std::move(contours)), segment.Color, "");
      NormalGenerator::GenerateNormals(*mesh);
    }
}
BENCHMARK(BuildMeshes)->Unit(benchmark::kMillisecond);

}  // namespace
