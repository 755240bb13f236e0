/*
 * Measures frame rate, memory and free storage while the game runs, and sends a
 * LevelTechPerformance report at each of the Moments. Two tasks share the four sample lists:
 * SampleOften adds a value to each every few frames, and Run waits for the next moment and reports
 * on all that has gathered since the start. Run owns the sampling and stops it however it ends.
 */
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "game/analytics/profiles/analytics_service.h"
#include "game/foundation/cheats.h"

// How the device copes with a picture, for a minute and a half after a tester asks for it.
namespace analytics {
namespace {

constexpr auto Id = "LevelTechPerformance";
constexpr double Moments[] = {0, 1, 3, 5, 10, 20, 30, 40, 50, 60, 70, 80, 90};  // seconds after the start
constexpr int FramesBetween = 5;
constexpr double LowEnd = .02, HighEnd = .98;  // the worst and the best of a hundred, or one

// Keeps its values in ascending order, so that positions serve as ranks. Median and Average need
// at least one value.
struct Samples {
  std::vector<double> values;
  void Add(double value) { values.insert(std::ranges::upper_bound(values, value), value); }
  // With an even count this is the lower of the two in the middle: of four values, the one at
  // index 1.
  double Median() const { return values[(values.size() - 1) / 2]; }
  // Takes the mean of a slice by rank, rounded outwards so that it is never empty. With 11 values,
  // 0 to .02 covers indices 0 and 1, and .98 to 1 covers 9 and 10; a single value is its own
  // average.
  double Average(double from, double to) const {
    double last = static_cast<double>(values.size() - 1), sum = 0;
    auto begin = static_cast<std::size_t>(last * from), end = static_cast<std::size_t>(std::ceil(last * to)) + 1;
    for (auto i = begin; i < end; ++i) sum += values[i];
    return sum / static_cast<double>(end - begin);
  }
};

struct TechPerformanceEventSender {
  void SendEvents() {
    // A second request during a run must not clear the lists that the run is still reading.
    if (!run.IsOver()) return Console::Warning("attempted to SendEvents while already is in progress");
    fps = used = available = storage = {};
    run = Run();
  }

private:
  Samples fps, used, available, storage;
  double memory = Device::About().Memory;
  Task<> run, sampling;

  void Sample() {
    double now = Device::UsedMemory();
    // The lower bound on the time keeps a frame of length zero from dividing by zero. The rate is
    // then held within 1 to 240: a frame of 2 s counts as 1 and one of 2 ms as 240.
    fps.Add(std::clamp(1. / std::max(Time::RealDelta(), 1e-6f), 1., 240.));
    used.Add(now);
    available.Add(memory - now);
    storage.Add(static_cast<double>(Files::FreeSpace()));
  }
  Task<> SampleOften() {
    // Has no end of its own: Ending in Run stops it.
    for (;;) {
      Sample();
      for (int i = 0; i < FramesBetween; ++i) co_await NextFrame();
    }
  }
  Task<> Run() {
    struct Ending {  // also when the report is refused
      Task<>& task;
      ~Ending() { task.Stop(); }
    } ending{sampling};
    // The report for moment 0 follows without a wait, so the first sample has to be there when
    // this returns.
    sampling = SampleOften();
    double before = 0;
    for (double moment : Moments) {
      // Waits only for the difference and remembers the new moment: from 1 to 3 it is 2 seconds.
      if (moment > before) co_await Delay(moment - std::exchange(before, moment));
      // The medians and averages cover the whole run so far, not the time since the last report;
      // ram_available alone is read afresh here.
      Get<AnalyticsService>().SendEvent(Id, {{"timing_id", static_cast<std::int64_t>(moment)},
                                             {"median_fps", fps.Median()},
                                             {"min_fps", fps.Average(0, LowEnd)},
                                             {"max_fps", fps.Average(HighEnd, 1)},
                                             {"median_ram_used", used.Median()},
                                             {"min_ram_used", used.Average(0, LowEnd)},
                                             {"max_ram_used", used.Average(HighEnd, 1)},
                                             {"ram_available", memory - Device::UsedMemory()},
                                             {"median_ram_available", available.Median()},
                                             {"median_storage_available", storage.Median()}});
    }
  }

public:
  Scope scope;
};
SERVICE(TechPerformanceEventSender)

CHEATS("ANALYTICS", {"Measure performance for 90 s", [] { Get<TechPerformanceEventSender>().SendEvents(); }, true})

}  // namespace
}  // namespace analytics
