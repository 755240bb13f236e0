#pragma once
#include <string>
#include <vector>

#include "engine/async/task.h"

namespace foundation {

// How far something has come, from 0 to 1, and what it is about.
struct Progress {
  engine::Event<float> OnProgressUpdated;
  engine::Event<std::string> OnMessageUpdated;
  float ProgressValue = 0;

  void Report(float value) {
    ProgressValue = value;
    OnProgressUpdated(value);
  }
  void Report(const std::string& message) { OnMessageUpdated(message); }
};

struct IInitializable {
  virtual ~IInitializable() = default;
  virtual engine::Task<> Initialize(Progress& progress) = 0;
};

// Initialises one after the other, in the order in which they were added, and tells how far all of them have come.
class Initializer : public Progress {
public:
  void Add(IInitializable& unit);  // throws for one that it has
  engine::Task<> Initialize();     // the first failure is thrown, with the unit's own inside; the others are left out

private:
  std::vector<IInitializable*> units;

public:
  engine::Scope scope;
};

}  // namespace foundation
