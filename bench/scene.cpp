// 10,000 objects of which 1,000 have an update, and 100,000 waiting tasks: what a frame costs when little happens.
#include <benchmark/benchmark.h>

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// Gives the updates an effect that outlasts them, so that the compiler can't drop the calls.
int sum = 0;
struct Counter : Component {
  int Step = 1;
  void OnUpdate() override { sum += Step; }
};
struct Still : Component {};

// What the updates cost by themselves, to compare with the frame below, which has as many of them.
void UpdatesInAPlainLoop(benchmark::State& state) {
  std::vector<std::unique_ptr<Component>> all;
  for (int i = 0; i < 1000; ++i) all.push_back(std::make_unique<Counter>());
  for (auto _ : state)
    for (auto& component : all) component->OnUpdate();
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(UpdatesInAPlainLoop)->Unit(benchmark::kMicrosecond);

void FrameOf10000Objects(benchmark::State& state) {
  for (int i = 0; i < 10'000; ++i) {
    Node& node = Scene::Root().AddChild("object");
    if (i % 10 == 0) node.Add<Counter>();
    else node.Add<Still>();
  }
  for (auto _ : state) {
    Time::Advance(1 / 60.f);
    Scene::RunStarts();
    Scene::RunUpdates();
    RunTasks();
    // Updates and tasks may add objects, so starts run again before the late updates. Here nothing
    // is added, and this is the price of finding that out.
    Scene::RunStarts();
    Scene::RunRectChanges();
    Scene::RunLateUpdates();
    Scene::EndFrame();
  }
  Scene::Clear();
}
BENCHMARK(FrameOf10000Objects)->Unit(benchmark::kMicrosecond);

// In each frame a hundred of them have waited long enough, and begin anew.
void FrameOf100000WaitingTasks(benchmark::State& state) {
  constexpr int Count = 100'000, DueInAFrame = 100;
  constexpr float Frame = 1 / 64.f;
  int woken = 0;
  auto wait = [&woken](double first) -> Task<> {
    // After its first wait a task sleeps 1/64 * 100,000 / 100 = 15.625 seconds, which is 1,000
    // frames.
    for (co_await Delay(first);; co_await Delay(Frame * Count / DueInAFrame)) ++woken;
  };
  // Spreads the first waits evenly: tasks 0 to 99 are due after one frame, task 250 after three,
  // the last hundred after 1,000, when the first are nearly due again.
  for (int i = 0; i < Count; ++i) Detach(wait(Frame * (i / DueInAFrame + 1)));
  for (auto _ : state) {
    Time::Advance(Frame);
    RunTasks();
  }
  state.counters["woken"] = benchmark::Counter(woken, benchmark::Counter::kAvgIterations);
  // The tasks never end by themselves and reach `woken` through the lambda, so they must not run
  // on once this function has returned.
  EndRun();
}
BENCHMARK(FrameOf100000WaitingTasks)->Unit(benchmark::kMicrosecond);

void Copy300ObjectsWith600Components(benchmark::State& state) {
  Node tree("tree");
  for (int i = 0; i < 300; ++i) {
    Node& node = tree.AddChild("child");
    node.Add<Counter>();
    node.Add<Still>();
  }
  for (auto _ : state) {
    Instantiate(tree).DestroyNow();
    Scene::EndFrame();
  }
}
BENCHMARK(Copy300ObjectsWith600Components)->Unit(benchmark::kMicrosecond);

}  // namespace

REFLECT(Counter, Component, Step)
REFLECT(Still, Component)
