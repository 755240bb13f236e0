#pragma once
#include "game/play/booster_model.h"

namespace play {

struct SearchBoosterDef : BoosterDef {
  bool ShowHint = false;                  // an arrow points at it when nothing was painted for a while
  float HintDelay = 0, HintCooldown = 0;  // in seconds
  std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const override;
};

}  // namespace play
