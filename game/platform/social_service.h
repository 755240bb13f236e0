#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/async/task.h"

namespace platform {

// An account elsewhere through which players are known on all of their devices.
struct ISocialService {
  std::string Id;

  virtual ~ISocialService() = default;
  virtual std::string UserId() const = 0;
  virtual bool IsSignedIn() const = 0;
  virtual engine::Task<bool> SignIn() = 0;  // false: the player did not want to, or could not
  virtual void SignOut() = 0;
  virtual engine::Task<std::string> GetName() { co_return ""; }  // of the player there; empty: it tells none
};

// Those of this device. The desktop has a simulated one, a book into which players write their names. It takes their
// word for it: a server that is open to the world must ask for more.
std::vector<std::shared_ptr<ISocialService>> MakeSocialServices();

}  // namespace platform
