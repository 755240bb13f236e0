#pragma once
#include "game/play/booster_model.h"

namespace paint_screen {

// An arrow that points at the magnifying glass when the player has painted nothing for a while.
struct SearchHint : Component {
  Ref<Node> Arrow;

  void Show(const play::SearchBoosterDef& def);  // not now, but if nothing happens for so long
  void Hide();

private:
  Task<> Wait(float seconds);
  Running waiting;
  std::optional<std::int64_t> lastTime;  // that it was shown; UTC
};

}  // namespace paint_screen
