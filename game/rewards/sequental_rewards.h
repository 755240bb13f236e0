#pragma once
#include "game/rewards/reward_windows.h"

namespace rewards {

// Many presents at once, which the player has already: frames come first, then pictures, then all others. Each tap lets
// one group fly to where it belongs, and the next one come.
struct SequentalRewardWindow : ui::GiveWindow {
  std::string GiftTemplate, Title, Text;  // what they come out of, a picture; whose they are; a line about it
  Property<bool> IsOpen;

  SequentalRewardWindow(model::Rewards rewards, std::string giftTemplate, std::string title, std::string text = {},
                        OnClose onClose = {});
  void OnContinueButtonClick();
  bool OnBackButtonClick() override {
    OnContinueButtonClick();
    return true;
  }

private:
  std::vector<model::Rewards> groups;  // that are still to come
  OnClose onClose;
};

}  // namespace rewards
