#include "game/state/game_state_controller.h"
#include "game/state/state_choice.h"
#include "game/state/state_notice.h"
#include "game/ui/windows/window_examples.h"

namespace state {
namespace {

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
