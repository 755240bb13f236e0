/*
 * Measures how long generated definitions take to load and how long a list of conditions takes to
 * check. Content writes eight JSON files and an index into a temporary folder and opens it as the
 * catalogue; the Row types are the sections which those files fill. LoadDefinitions registers a
 * fresh GameDef in each pass and plays the main loop until loading is over. Both benchmarks clear
 * the container, which they share, so that nothing registered is left for the next.
 */
#include <benchmark/benchmark.h>

#include <fstream>
#include <thread>

#include "engine/assets/catalogue.h"
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/resources.h"
#include "game/model/levels.h"
#include "game/model/values.h"
#include "game/state/definitions/definitions.h"

// Definitions from their files into the game, and conditions as features ask them.
namespace {

using namespace model;

// One entry as Content writes it: a nested level, a plain number and two lists whose elements name
// their own type in "$Type".
struct StallDef {
  LevelDef Level;
  IntValue Price;
  Restrictions Restriction;
  Rewards Gifts;
};
REFLECT(StallDef, void, Level, Price, Restriction, Gifts)
struct StallsDef {
  std::vector<StallDef> Stalls;
};
REFLECT(StallsDef, void, Stalls)

template <int>
struct Row : StallsDef {};
// The number makes each row a type of its own, so that one layout can serve as several sections.
// ROW(3) declares Row3 with the section "BenchRow3", which has to match the name that Content
// gives the file; rows and files must stay equal in number.
#define ROW(N)               \
  using Row##N = Row<N>;     \
  REFLECT(Row##N, StallsDef) \
  SECTION(Row##N, "BenchRow" #N)
ROW(0)
ROW(1)
ROW(2)
ROW(3)
ROW(4)
ROW(5)
ROW(6)
ROW(7)

struct Content {
  engine::TempFolder folder;
  std::size_t bytes = 0;
  Content() {
    std::ofstream index(folder.path / "index.txt");
    std::filesystem::create_directory(folder.path / "definitions");
    for (int row = 0; row < 8; ++row) {
      std::string text = "{\"Stalls\": [";
      // The size is checked before an entry is added, so a file passes 640,000 characters by less
      // than one entry and its closing brackets; the eight come to about 5 MB.
      for (int i = 0; text.size() < 640'000; ++i) {
        auto id = std::to_string(i);
        text += std::string(i ? ",\n" : "\n") + R"({"Level": {"Id": "Bench)" + id + R"(", "SegmentsCount": )" + id +
                R"(, "Topics": ["Nature", "Sea"], "Dates": ["2026-01-15"]}, "Price": )" + id +
                R"(, "Restriction": [{"$Type": "TimeRangeRestrictionDef", "Start": 1, "End": 2000000000}],)" +
                R"( "Gifts": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": )" + id + "}]}";
      }
      text += "]}";
      auto name = "BenchRow" + std::to_string(row);
      std::ofstream(folder.path / "definitions" / (name + ".json")) << text;
      index << "definition\tDefs/" << name << "\tdefinitions/" << name << ".json\n";
      bytes += text.size();
    }
    // Lines still in the stream's buffer would be missing from the index when the catalogue opens
    // it.
    index.close();
    engine::Catalogue::Open(folder.path);
  }
};

// From the first line of the files to the last filled section, by the clock on the wall; the main loop runs meanwhile.
void LoadDefinitions(benchmark::State& state) {
  Content content;
  // An empty job, so that what the first use of a worker costs falls before the measured loop.
  engine::RunOnWorker([] {});
  double longest = 0;
  for (auto _ : state) {
    auto& def = Container::Register<GameDef>();
    {
      ::state::Definitions definitions;
      auto loading = definitions.Load(def);
      // The sleep leaves the processor to the workers; it counts in the total time but not in the
      // longest step.
      while (!loading.IsOver()) {
        auto start = std::chrono::steady_clock::now();
        engine::RunPosts();
        engine::RunTasks();
        longest = std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        std::this_thread::sleep_for(std::chrono::microseconds(200));
      }
    }
    // By now the loader and its task are gone, as their block has ended; they were given a
    // reference to the GameDef that is cleared here.
    state.PauseTiming();
    Container::Clear();
    state.ResumeTiming();
  }
  state.SetBytesProcessed(static_cast<std::int64_t>(content.bytes) * state.iterations());
  state.counters["longest step on the main thread, ms"] = longest * 1000;
}
BENCHMARK(LoadDefinitions)->Unit(benchmark::kMillisecond)->UseRealTime();

// 2,500 calls with a list of four conditions make the ten thousand.
void TenThousandRestrictions(benchmark::State& state) {
  auto& resources = Container::Register<ResourcesData>();
  Restrictions all;
  engine::FillValue(engine::valueType<Restrictions>, &all, engine::ParseJson(R"([
      {"$Type": "ResourceRestrictionDef", "ResourceType": "Gold", "RequiredAmount": 0},
      {"$Type": "TimeRangeRestrictionDef", "Start": 1, "End": 4000000000},
      {"$Type": "NotRestrictionDef", "Restriction": {"$Type": "NeverRestrictionDef"}},
      {"$Type": "PlatformAndroidRestrictionDef"}])"));
  for (auto _ : state)
    for (int i = 0; i < 2500; ++i) benchmark::DoNotOptimize(IsPasses(all));
  benchmark::DoNotOptimize(&resources);
  Container::Clear();
}
BENCHMARK(TenThousandRestrictions)->Unit(benchmark::kMicrosecond);

}  // namespace
