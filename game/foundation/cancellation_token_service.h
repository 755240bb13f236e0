#pragma once
#include <typeindex>
#include <unordered_map>

#include "engine/async/cancel.h"

namespace foundation {

// A token for each type of owner of long work, so that a restart can cancel them all.
class CancellationTokenService {
public:
  // Cancels what this owner did before.
  template <class Owner>
  engine::CancelToken Register() {
    Cancel<Owner>();
    return (sources[typeid(Owner)] = engine::CancelSource()).Token();
  }
  template <class Owner>
  engine::CancelToken Get() const {  // never cancelled when the owner has none
    auto found = sources.find(typeid(Owner));
    return found == sources.end() ? engine::CancelToken() : found->second.Token();
  }
  template <class Owner>
  void Cancel() {
    if (auto found = sources.find(typeid(Owner)); found != sources.end()) engine::CancelSource(found->second).Cancel();
  }
  void Cancel();  // all

private:
  std::unordered_map<std::type_index, engine::CancelSource> sources;
};

}  // namespace foundation
