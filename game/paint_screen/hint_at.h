#pragma once
#include "game/foundation/container.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/hint_manager.h"

namespace paint_screen {

// For two seconds beside a tween target. Without the target there is nothing to explain.
inline void ShowHintAt(std::string_view target, std::shared_ptr<ui::HintData> hint, ui::HintAlignment alignment,
                       float width) {
  if (auto* place = ui::TweenTarget::Get(target))
    Detach(Get<ui::HintManager>().ShowHint(std::move(hint), place->Position(), alignment, width, 2));
}

}  // namespace paint_screen
