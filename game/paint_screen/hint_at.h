#pragma once
#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/history_window_manager.h"

namespace paint_screen {

// For two seconds beside a tween target. Without the target there is nothing to explain.
inline void ShowHintAt(std::string_view target, std::shared_ptr<ui::HintData> hint, ui::HintAlignment alignment,
                       float width) {
  if (auto* place = ui::TweenTarget::Get(target))
    Detach(Get<ui::HintManager>().ShowHint(std::move(hint), place->Position(), alignment, width, 2));
}

// Whether nobody else explains something in a picture that has just opened.
inline Task<bool> IsHintTime() {
  co_await Delay(1);  // Bibi's cards may come by themselves
  co_return !ui::IsTutorialPlaying() && !Get<ui::HintManager>().IsVisible() &&
      !Get<ui::HistoryWindowManager>().GetCurrentWindow();
}

}  // namespace paint_screen
