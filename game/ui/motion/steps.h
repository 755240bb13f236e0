#pragma once
#include <functional>
#include <vector>

#include "engine/async/task.h"

// What a window shows one after the other: cards that turn, a bar that grows, something that flies. All of it is the
// player's and saved before; the end says how it looks, so nothing depends on a step having been seen:
//
//   co_await ui::ShowInTurn({
//       [&] { return Emit(TricksFound{first, last}); },
//       [&] { return bar.GrowTo(score); },
//   });
//   Update();
//
// Meanwhile no touch reaches the game: a tap goes on to the next step. A step that fails, or takes longer than two
// seconds, counts as shown.
namespace ui {

using Step = std::function<engine::Task<>()>;
engine::Task<> ShowInTurn(std::vector<Step> steps);

}  // namespace ui
