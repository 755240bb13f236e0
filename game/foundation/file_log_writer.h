#pragma once
#include <filesystem>
#include <mutex>
#include <string>

#include "engine/core/console.h"

namespace foundation {

// The newest 10,240 characters of what went wrong and of what was called important, for whoever is asked for help. Each
// entry is in the file before the writing call returns, so that the file tells of a crash; the next run goes on with
// it.
class FileLogWriter {
public:
  explicit FileLogWriter(std::filesystem::path file);  // none: they are only remembered
  std::string Read() const;                            // any thread

private:
  void Write(const engine::LogEntry& entry);

  const std::filesystem::path file;
  mutable std::mutex mutex;
  std::string text;
  engine::Subscription entries;
};

}  // namespace foundation
