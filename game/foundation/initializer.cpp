/*
 * Runs the added units one at a time and blends their progress into one value. Each unit reports
 * into a Progress of its own, whose events are passed on through the Initializer's Report.
 */
#include "game/foundation/initializer.h"

#include <numeric>
#include <stdexcept>

#include "engine/core/reflect.h"

namespace foundation {

void Initializer::Add(IInitializable& unit) {
  if (std::ranges::find(units, &unit) != units.end())
    throw std::logic_error("Can't add same instance of " + TypeName(unit) + " twice.");
  units.push_back(&unit);
}

Task<> Initializer::Initialize() {
  std::vector<Progress> parts(units.size());
  for (auto& part : parts) {
    part.OnProgressUpdated.Always([&](float) {
      float sum = 0;
      // Units weigh the same: with two, .5 from the first gives (.5 + 0) / 2 = .25.
      for (auto& each : parts) sum += each.ProgressValue;
      Report(sum / static_cast<float>(parts.size()));
    });
    part.OnMessageUpdated.Always([this](const std::string& message) { Report(message); });
  }
  try {
    for (std::size_t i = 0; i < parts.size(); ++i) {
      co_await units[i]->Initialize(parts[i]);
      Report("");
    }
  } catch (...) {
    // Listeners get 1 on failure too, so 1 alone doesn't mean success.
    Report(1);
    std::throw_with_nested(std::runtime_error("Initialization process failed. For reason see inner exception."));
  }
  Report(1);
  Report("");
}

}  // namespace foundation
