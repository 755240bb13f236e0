#include <fstream>

#include "game/foundation/key_value_storage.h"
#include "game/state/account/state_choice.h"
#include "game/state/account/state_notice.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace state {
namespace {

// The player comes from an older version: what it has saved lies where the next start looks for it. Followed by "kill".
const ::Command saved("saved FILE.json", [](TestGame&, Words& words) {
  auto name = words.Rest();
  std::ifstream file(name);
  std::string state((std::istreambuf_iterator<char>(file)), {});
  if (state.empty()) throw std::runtime_error("there is no state in " + name);
  KeyValueStorage("stateSaver").SetString("localState", state);
});

// What is stored has the layout of this version of the game.
const ::Command newest("newest", [](TestGame&, Words&) {
  auto state = ParseJson(KeyValueStorage("stateSaver").GetString("localState").value_or("{}"));
  if (int version = ReadMember<int>(state, "Version"); version != GameData::AppStateVersion)
    throw std::runtime_error("the state is still stored as version " + std::to_string(version));
});

const ui::Example<GameSave> save([] { return Get<GameStateController>().Snapshot(); });
const ui::Example<StateOrigin> origin([] { return StateOrigin::Remote; });

const ui::WindowExample notSaved("CustomWindow, not saved",
                                 [] { Emit(StateProblem{.Type = StateProblemType::NotSaved}); });
const ui::WindowExample unreadable("CustomWindow, unreadable",
                                   [] { Emit(StateProblem{.Type = StateProblemType::Unreadable}); });
const ui::WindowExample fromFuture("ForceUpdateWindow, from the future",
                                   [] { Emit(StateProblem{.Type = StateProblemType::OtherFromFuture}); });

}  // namespace
}  // namespace state
