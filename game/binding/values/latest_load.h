#pragma once
#include <functional>

#include "engine/assets/asset.h"

namespace binding {

// Loads what a value names, for views that show only the newest: what was asked for before comes to nothing. The asset
// is held by whoever `show` gives it to; an empty one says that there is none. It may be shown inside the call.
template <class T>
class LatestLoad {
public:
  using Show = std::function<void(engine::Asset<T>)>;
  void Start(std::string key, Show show) {
    Stop();
    engine::Detach(Run(std::move(key), std::move(show)));
  }
  // What something else than the content answers.
  void Start(engine::Task<engine::Asset<T>> load, Show show) {
    Stop();
    engine::Detach(Run(std::move(load), std::move(show)));
  }
  void Stop() { scope.Stop(); }

private:
  engine::Task<> Run(engine::Task<engine::Asset<T>> load, Show show) {
    auto loaded = co_await load;
    show(std::move(loaded));
  }
  engine::Task<> Run(std::string key, Show show) {
    auto loaded = co_await engine::Load<T>(key);
    show(std::move(loaded));
  }

public:
  engine::Scope scope;
};

}  // namespace binding
