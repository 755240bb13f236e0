#pragma once
#include <stdlib.h>
#include <unistd.h>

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

}  // namespace engine
