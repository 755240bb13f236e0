// A picture of 600 regions with curved borders. Targets: imported in 1 s, unpacked for play in 30 ms.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <malloc.h>

#include "engine/core/json.h"
#include "engine/scene/scene.h"
#include "game/painting/segmented_image.h"
#include "tools/picture/import.h"

using namespace painting;

namespace {

// Cells of 30 by 20, each with four wavy sides that its neighbours have, too: 46 points a region, as in our richest.
std::string DrawCells() {
  std::string svg = R"(<svg viewBox="0 0 900 600">)";
  // Gives -6, -3, 0, 3 or 6. For i = 1 and j = 2: 33 % 5 is 3, less 2 is 1, times 3 is 3.
  auto wave = [](int i, int j) { return ((i * 7 + j * 13) % 5 - 2) * 3; };
  for (int x = 0; x < 30; ++x)
    for (int y = 0; y < 20; ++y) {
      int left = x * 30, top = y * 30, right = left + 30, bottom = top + 30;
      // Sides on the outer border get no wave, so the picture stays an exact rectangle of 900 x
      // 600.
      auto across = [&](int i, int j) { return j % 20 ? wave(i, j) : 0; };
      auto down = [&](int i, int j) { return i % 30 ? wave(j, i) : 0; };
      // Each path runs top, right, bottom, left. A cell's bottom uses the wave of the top of the
      // cell below, with its control points in reverse order, so both draw the same curve and
      // leave no gap. The red part is 0 to 190 in steps of 10, and differs between cells that
      // share a side: x = 5, y = 4 gives 190, written BE.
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
    // 30 x 20 cells must come back as 600 regions. A fault, or a region lost or joined, ends the
    // run, since its time would be that of another picture.
    if (!import.Faults.empty() || import.Image.Segments.size() != 600)
      throw std::runtime_error(import.Faults.empty() ? "regions are missing" : import.Faults[0].Text);
    // The sum over all regions; 46 for each of the 600 would be 27,600.
    state.counters["points"] = [&] {
      double count = 0;
      for (auto& segment : import.Image.Segments)
        for (auto& contour : segment.Shape.PackedPolygon) count += static_cast<double>(contour.Points.size());
      return count;
    }();
  }
}
BENCHMARK(ImportPicture)->Unit(benchmark::kMillisecond);

void ReadPictureAsText(benchmark::State& state) {
  // Imported and written once, before the loop, so only parsing and filling are timed.
  auto text = Write(Import(DrawCells()).Image);
  for (auto _ : state) {
    PackedSegmentedImage2 image;
    Fill(image, ParseJsonToRead(text));
    benchmark::DoNotOptimize(image);
  }
  state.counters["KB"] = static_cast<double>(text.size()) / 1000;
}
BENCHMARK(ReadPictureAsText)->Unit(benchmark::kMillisecond);

void ReadPicture(benchmark::State& state) {
  // The same picture in the form that ToFile gives, so that its time and size can be set beside
  // those of the text.
  auto file = ToFile(Import(DrawCells()).Image);
  for (auto _ : state) {
    auto image = FromFile(file);
    benchmark::DoNotOptimize(image);
  }
  state.counters["KB"] = static_cast<double>(file.size()) / 1000;
}
BENCHMARK(ReadPicture)->Unit(benchmark::kMillisecond);

void UnpackPicture(benchmark::State& state) {
  Catalogue::Open("build/content");
  // Shared by all passes, so the import is not part of the time.
  auto data = std::make_shared<PackedSegmentedImage2>(Import(DrawCells()).Image);
  std::size_t bytes = 0;
  for (auto _ : state) {
    // Bytes in use in malloc's heap. Blocks so large that malloc maps them on their own are not in
    // this number.
    auto before = mallinfo2().uordblks;
    auto& root = Scene::Root().AddChild("Picture");
    auto& image = *root.Add<SegmentedImage>();
    // The root for the segments and the packed data are both set before Unpack is called.
    image.segmentsRoot = root.AddChild("Segments");
    image.packedData2 = data;
    image.Unpack();
    image.SetUpVisibilityDistances();
    state.PauseTiming();
    // Read before the scene is cleared, while the unpacked picture still exists. The last pass
    // gives the reported size.
    bytes = mallinfo2().uordblks - before;
    Scene::Clear();
    state.ResumeTiming();
  }
  state.counters["KB"] = static_cast<double>(bytes) / 1000;
}
BENCHMARK(UnpackPicture)->Unit(benchmark::kMillisecond);

}  // namespace
