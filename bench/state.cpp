/*
 * Measures saving and restoring a game whose album holds 4,000 pictures, and adding an entry to
 * the log. Played prepares such a game on settings in a temporary folder and takes it down again.
 * The bare write puts the text of a finished save into the settings without the controller, so the
 * difference to the full save is the cost of gathering and formatting.
 */
#include <benchmark/benchmark.h>

#include "engine/device/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/foundation/file_log_writer.h"
#include "game/model/game_def.h"
#include "game/state/game_state_controller.h"
#include "game/state/restore.h"

// Saving a state of 300 KB, all on the main thread, beside the bare writing of such a text. Goal: 2 ms.
namespace {

struct PaintedSave {
  std::string Id;
  int Progress = 0, Coins = 0;
  std::int64_t Time = 0;
};
struct AlbumSave {
  std::vector<PaintedSave> Pictures;
};
// Save hands out the data itself as its base, without a copy; Restore replaces the whole list.
struct AlbumData : AlbumSave {
  const AlbumSave& Save() const { return *this; }
  void Restore(const AlbumSave& save) { Pictures = save.Pictures; }
};
REFLECT(PaintedSave, void, Id, Progress, Coins, Time)
REFLECT(AlbumSave, void, Pictures)
SAVED_SECTION(AlbumData, "Album")

struct Played {
  TempFolder folder;
  Played() {
    Settings::Open(folder.path);
    Container::Register<model::GameDef>();
    Detach(state::Restore());
    // Entry 123 is "Nature/Picture123" with progress 100, 123 % 50 = 23 coins and the time
    // 1768471323.
    for (int i = 0; i < 4000; ++i)
      Get<AlbumData>().Pictures.push_back({"Nature/Picture" + std::to_string(i), 100, i % 50, 1768471200 + i});
  }
  // The folder is a member and goes after this body, so the settings are closed while it still
  // exists.
  ~Played() {
    Scene::Clear();
    Container::Clear();
    Settings::Close();
  }
  static void Save() {
    Get<state::GameStateController>().Save("Bench", true);
    // No loop runs here, so the end of the frame is announced by hand; what waits for it is
    // measured as well.
    Loop::FrameEnded()();
  }
};

void StateSave(benchmark::State& state) {
  Played played;
  for (auto _ : state) played.Save();
  state.counters["KB"] = static_cast<double>(Get<state::CloudStateSaver>().GetCurrentState().size()) / 1000;
}
BENCHMARK(StateSave)->Unit(benchmark::kMillisecond);

// An entry that the log file keeps: rewards write three for each part.
void LogImportant(benchmark::State& state) {
  TempFolder folder;
  // Never called by name, but it must live as long as entries are written, and go before its
  // folder.
  FileLogWriter log(folder.path / "log.txt");
  for (int i = 0; i < 1000; ++i) Console::Important("[RewardsController] Applying reward");
  for (auto _ : state) Console::Important("[RewardsController] Applying reward");
}
BENCHMARK(LogImportant)->Unit(benchmark::kMicrosecond);

void StateBareWrite(benchmark::State& state) {
  Played played;
  played.Save();
  auto text = Get<state::CloudStateSaver>().GetCurrentState();
  for (auto _ : state) Settings::SetText("text", text);
}
BENCHMARK(StateBareWrite)->Unit(benchmark::kMillisecond);

void StateRestore(benchmark::State& state) {
  Played played;
  played.Save();
  for (auto _ : state) Detach(Get<state::GameStateController>().RestoreLastState());
}
BENCHMARK(StateRestore)->Unit(benchmark::kMillisecond);

}  // namespace
