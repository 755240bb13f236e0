#pragma once
#include <filesystem>
#include <functional>
#include <thread>

namespace engine {

// Whoever starts the program where it runs already rings here, and the first one comes to the front.
class Doorbell {
public:
  Doorbell(const std::filesystem::path& folder, std::function<void()> rung);  // which a thread of its own calls
  ~Doorbell();
  Doorbell(const Doorbell&) = delete;
  Doorbell& operator=(const Doorbell&) = delete;
  static bool Ring(const std::filesystem::path& folder);  // false: nobody hears it

private:
  int pipe;
  std::thread listener;
};

}  // namespace engine
