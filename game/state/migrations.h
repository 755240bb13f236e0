#pragma once
#include "engine/core/json.h"

namespace state {

// Brings a saved state from one version of its layout to the next.
struct Migration {
  int Version;  // the one that it begins with
  const char* Name;
  void (*Run)(Json& state);
};

// All steps from the state's own version on. Throws when one fails; the state is of no use then.
void Migrate(Json& state, std::span<const Migration> migrations);
// Those of the folder migrations/. A change of the layout adds one there, and one to AppStateVersion.
std::span<const Migration> AllMigrations();

}  // namespace state
