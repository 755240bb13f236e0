/*
 * Declares a button for one sharing service, with the state its view binds to, and a function that
 * makes one button for each service in the content.
 */
#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/model/levels.h"
#include "game/play/sharing_controller.h"

namespace paint_screen {

// Shows the finished picture to others, once.
struct SharingButtonItem : Context {
  std::string Icon;
  int GoldReward = 0;
  Property<bool> IsShared;
  // Raised after a successful share, and only if the service has a reward.
  Event<const model::Reward&> Rewarded;

  SharingButtonItem(const play::SharingServiceDef& def, model::LevelDef level, std::string name);
  void OnClick();

private:
  Task<> Share();
  // A copy, so the button does not depend on the list of services staying as it was.
  play::SharingServiceDef def;
  model::LevelDef level;
  std::string name;
  Task<> sharing;
};

std::vector<std::shared_ptr<SharingButtonItem>> MakeSharingButtons(const model::LevelDef& level,
                                                                   const std::string& name);

}  // namespace paint_screen
