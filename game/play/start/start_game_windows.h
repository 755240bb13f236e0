#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/render/texture.h"
#include "game/play/start/game_launcher.h"
#include "game/ui/windows/window.h"

// The windows before a picture. They differ in how the player gets in; each has a view of its own.
//
//   Make<StartGameForEnergyWindowModel>(mode, data)->SetActive(true);
namespace play {

struct StartGameReward : Context {
  Property<std::string> Icon;
  Property<int> Amount;
};

struct StartGameColor : Context {
  Property<engine::Color> Color;
};

struct StartGameWindowModel : ui::Window {
  const GameLaunchType LaunchType;
  const LevelDataExt Data;
  Property<std::string> Name, Rarity, Percent;  // the first two are keys of texts
  Property<Asset<engine::Sprite>> Preview;              // as far as the player has painted it
  Property<float> Painted;
  Property<int> RequiredEnergy, ColorsCount;
  Collection<StartGameReward> Rewards;
  Collection<StartGameColor> Colors;  // some of them
  std::shared_ptr<Property<int>> Energy;  // what the player has

  StartGameWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data, const std::string& view,
                       GameLaunchType launchType);
  virtual void HandlePlayButtonClick();
  void HandleRestartButtonClick();
  void HandleCloseButtonClick();

protected:
  void OnActivated() override;
  GameLauncher& gameLauncher;
  GameModeLauncher gameModeLauncher;

private:
  Task<> ShowPicture();
  void ShowRewards();
  bool isFirstActivation = true;
  Asset<engine::Template> image;  // ready when the player is
};

struct StartGameSimpleWindowModel : StartGameWindowModel {
  StartGameSimpleWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameSimpleWindow", GameLaunchType::Free) {}
};

// One that was begun: paint on, or start over.
struct StartGameContinueWindowModel : StartGameWindowModel {
  StartGameContinueWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameContinueWindow", GameLaunchType::Free) {}
};

// One that was finished.
struct StartGameRestartWindowModel : StartGameWindowModel {
  StartGameRestartWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameRestartWindow", GameLaunchType::Rewarded) {}
};

struct StartGameForAdvertisingWindowModel : StartGameWindowModel {
  const std::string AdPlacementId;
  StartGameForAdvertisingWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data, std::string adPlacementId)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameForAdvertisingWindow",
                             GameLaunchType::Rewarded),
        AdPlacementId(std::move(adPlacementId)) {}
};

// The energy flies from the player's counter to the button, and the picture opens.
struct StartGameForEnergyWindowModel : StartGameWindowModel {
  StartGameForEnergyWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameForEnergyWindow", GameLaunchType::Energy) {}
  void HandlePlayButtonClick() override;

private:
  Task<> PlayEffectAndStartGame();
  bool isPaying = false;
};

}  // namespace play
