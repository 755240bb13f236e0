#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/play/start/start_game_windows.h"

namespace play {

// A switch before a picture: a booster that works for all of it, such as no ads. Who has none left can buy some.
struct Prebooster : Context, IPageContext {
  std::string Icon;
  Property<bool> IsSelected;
  std::shared_ptr<Property<int>> Amount;
  const std::shared_ptr<BoosterDef> Def;

  explicit Prebooster(std::shared_ptr<BoosterDef> def);
  void OnClick();
};

// Before a picture that the player owns. If an ad comes first, there is a switch against it.
struct StartGameWindow : StartGameWindowModel {
  Collection<Prebooster> Preboosters;
  StartGameWindow(std::shared_ptr<IGameMode> mode, LevelDataExt data);

protected:
  void OnActivated() override;
  void StartGame() override { Detach(ShowAdAndStart()); }

private:
  Task<> ShowAdAndStart();
};

}  // namespace play
