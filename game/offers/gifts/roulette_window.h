#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/offers/gifts/roulette.h"
#include "game/ui/windows/give_window.h"

namespace offers {

// One turn of the wheel.
struct RouletteWindow : ui::Window {
  using OnClose = std::function<void(const model::Reward& won)>;  // null: the wheel didn't turn

  Collection<ui::Given> Rewards;  // by sector
  VariableContext<ui::Given> Won;
  Property<int> RewardIdx{-1};  // the sector, as soon as it is drawn
  Property<bool> IsSpinning;    // the view says so
  Property<bool> HasAdTickets;

  explicit RouletteWindow(OnClose onClose = {});
  void OnSpinButtonClick();
  void OnTakeRewardButtonClick();
  void OnCloseButtonClick();
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }

protected:
  void Dispose() override;  // whatever closes it, the player gets what was drawn

private:
  Task<> Spin();
  RouletteController& controller;
  OnClose onClose;
  bool isPaying = false;
};

struct RouletteIconItem : Context {
  std::string Icon;
  explicit RouletteIconItem(std::string icon) : Icon(std::move(icon)) {}
};

// Beside a finished picture, if there is an ad to be had.
struct RouletteButton : Context {
  Property<bool> IsVisible;
  Collection<RouletteIconItem> Icons;

  explicit RouletteButton(std::function<void(const model::Reward& won)> onPlayed = {});
  void OnClick();

private:
  std::function<void(const model::Reward&)> onPlayed;
};

}  // namespace offers
