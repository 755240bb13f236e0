#pragma once
#include "game/play/booster_model.h"
#include "game/ui/windows/give_window.h"

namespace meta {

// A booster that the player may use from now on: what it is for, and the first ones of it, which he has already.
struct NewBoosterWindow : ui::GiveWindow {
  std::string Name, Description, Icon;
  int Amount;

  NewBoosterWindow(const play::BoosterDef& booster, const std::shared_ptr<play::BoosterRewardDef>& given);
};

}  // namespace meta
