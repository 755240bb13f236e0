#pragma once
#include <chrono>

#include "engine/core/console.h"

namespace foundation {

// Logs how long its scope has taken: ProfileSample time("[Rooms] Home");
class ProfileSample {
public:
  explicit ProfileSample(std::string name) : name(std::move(name)) {}
  ProfileSample(const ProfileSample&) = delete;
  ~ProfileSample() {
    auto time = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start);
    engine::Console::Log(name + ": " + std::to_string(time.count()) + "ms");
  }

private:
  std::string name;
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

}  // namespace foundation
