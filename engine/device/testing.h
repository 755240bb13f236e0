#pragma once
#include <stdlib.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

namespace engine {

// An empty folder that goes with its test. In memory where there is such a place: flushing a disk takes milliseconds.
struct TempFolder {
  std::filesystem::path path;

  TempFolder() {
    std::filesystem::path memory = "/dev/shm";
    bool there = access(memory.c_str(), W_OK) == 0;
    std::string name = (there ? memory : std::filesystem::temp_directory_path()) / "vantorell-XXXXXX";
    path = mkdtemp(name.data());
  }
  TempFolder(const TempFolder&) = delete;
  ~TempFolder() { std::filesystem::remove_all(path); }
};

// While it lives, no file gets larger than that.
class FullDisk {
public:
  explicit FullDisk(rlim_t most = 1000) {
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit full{most, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  FullDisk(const FullDisk&) = delete;
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, handler);
  }

private:
  rlimit before{};
  void (*handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

}  // namespace engine
