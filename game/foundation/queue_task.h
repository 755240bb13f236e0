#pragma once
#include <chrono>
#include <map>
#include <string>

#include "engine/async/task.h"
#include "engine/core/console.h"

namespace foundation {

// What has to happen at a certain moment, one step after the other. Each has a place in the order; it may be a task:
//
//   quitCore.Add(130, "PlayMetaMusic", [&] { sound.PlayMeta(); });
//   co_await quitCore.Run(result);                                    steps may take the result
//
// A step that fails ends the run.
template <class... Args>
class QueueTask {
public:
  template <class Step>
  void Add(int place, std::string name, Step step) {
    steps.emplace(place, Named{std::move(name), [step = std::move(step)](const Args&... args) -> engine::Task<> {
                                 if constexpr (requires { step(args...); }) return Call(step, args...);
                                 else return Call(step);
                               }});
  }

  engine::Task<> Run(Args... args) {
    using Clock = std::chrono::steady_clock;
    for (auto step = steps.begin(); step != steps.end(); ++step) {  // also those that come meanwhile
      auto& name = step->second.name;
      engine::Console::Log("[" + name + "] Started");
      auto start = Clock::now();
      co_await step->second.call(args...);
      auto time = std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - start);
      engine::Console::Log("[" + name + "] Completed in " + std::to_string(time.count()) + "ms");
    }
  }

private:
  struct Named {
    std::string name;
    std::function<engine::Task<>(const Args&...)> call;
  };
  static engine::Task<> Call(auto& step, const auto&... args) {
    if constexpr (std::is_void_v<decltype(step(args...))>) return step(args...), engine::Task<>();
    else return step(args...);
  }
  std::multimap<int, Named> steps;

public:
  engine::Scope scope;
};

}  // namespace foundation
