/*
 * Raises a state one version at a time: the new number is written only after the step has run, and
 * a version without a step ends the walk.
 */
#include "game/state/migrations.h"

#include "engine/core/format.h"

namespace state {

void Migrate(Json& state, std::span<const Migration> migrations) {
  for (;;) {
    int version = ReadMember<int>(state, "Version");
    auto step = std::ranges::find(migrations, version, &Migration::Version);
    if (step == migrations.end()) return;
    Console::Log(Format("[MigrationRunner]: Migrating GameState from version {0} to {1} by {2}", version, version + 1,
                        step->Name));
    step->Run(state);
    state.as_object()["Version"] = version + 1;
  }
}

}  // namespace state
