#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/lineup.h"
#include "game/play/start/start_game_windows.h"

namespace library {

using play::BoosterDef, play::GameLaunchType, play::IGameMode, play::LevelDataExt;

struct StartGameWindow;

// A line above the play button: a switch, or what regular guests have. One that others add is null when it isn't the
// moment:
//
//   START_GAME_PANEL("Tea", [](auto& window) { … })
struct StartGamePanel : Context, IPageContext {
  using IPageContext::IPageContext;
};
using MakeStartGamePanel = std::function<std::shared_ptr<StartGamePanel>(const StartGameWindow& window)>;
inline foundation::Lineup<MakeStartGamePanel> startGamePanels;

// A booster that works for all of the picture, such as no ads. Who has none left can buy some.
struct Prebooster : StartGamePanel {
  std::string Icon;
  Property<bool> IsSelected;
  std::shared_ptr<Property<int>> Amount;
  const std::shared_ptr<BoosterDef> Def;
  std::function<void(const std::string& result)> Report;  // what the player did with it

  explicit Prebooster(std::shared_ptr<BoosterDef> def);
  void OnClick();
};

// Before a picture that the player owns, be it new, begun or finished, wherever it was tapped. If an ad comes first, a
// switch keeps it away: once for each picture, however often it is left before its end.
struct StartGameWindow : play::StartGameWindowModel {
  Collection<StartGamePanel> Panels;
  Property<bool> IsBegun, IsFinished;

  explicit StartGameWindow(const std::shared_ptr<IGameMode>& mode)
      : StartGameWindow(mode, LevelDataExt{.Def = mode->GetDef()}) {}
  StartGameWindow(std::shared_ptr<IGameMode> mode, LevelDataExt data, GameLaunchType launchType = GameLaunchType::Free);
  const IGameMode& Mode() const { return *gameModeLauncher.GetGameMode(); }
  void OnSharingButtonClick();

protected:
  void OnActivated() override;
  void StartGame() override;

private:
  Task<> ShowAdAndStart();
  Task<> Share();
  std::shared_ptr<Prebooster> quiet;  // null when no ad comes
  Subscription switched;
  bool isStarting = false, isSharing = false, continuesWithAd = false;
};

}  // namespace library

#define START_GAME_PANEL(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::library::startGamePanels.Add(__VA_ARGS__);
