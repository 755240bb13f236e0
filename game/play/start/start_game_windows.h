#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/render/texture.h"
#include "game/foundation/lineup.h"
#include "game/play/start/game_launcher.h"
#include "game/ui/windows/give_window.h"

// The windows before a picture. They differ in how the player gets in; each has a view of its own.
//
//   Make<StartGameForEnergyWindowModel>(mode, data)->SetActive(true);
namespace play {

// What a picture brings beside what its mode says. Whoever adds something tells it from his own file:
//
//   PICTURE_PROMISE("Tea", [](auto& mode) { … })
inline foundation::Lineup<model::Rewards (*)(const IGameMode& mode)> picturePromises;

struct StartGameColor : Context {
  Property<engine::Color> Color;
};

struct StartGameWindowModel : ui::Window {
  const GameLaunchType LaunchType;
  const LevelDataExt Data;
  Property<std::string> Name, Rarity, Percent;  // the first two are keys of texts
  Property<Asset<engine::Sprite>> Preview;      // as far as the player has painted it
  Property<float> Painted;
  Property<int> RequiredEnergy, ColorsCount;
  Collection<ui::Given> Rewards;
  Collection<StartGameColor> Colors;  // some of them
  std::shared_ptr<Property<bool>> HasEndlessEnergy;
  Property<bool> HasAd;  // one comes before the picture, or a ticket is taken
  Property<bool> HasAdTicket;
  Property<bool> HasGameBoards, HasDirtyBoards;  // frames to choose from; one of them is new

  StartGameWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data, const std::string& view,
                       GameLaunchType launchType);
  virtual void HandlePlayButtonClick() { Detach(Begin(false)); }
  void HandleRestartButtonClick();
  void HandleCloseButtonClick();
  void OnChangeBoardButtonClick();

protected:
  void OnActivated() override;
  virtual void StartGame() { gameLauncher.StartGame(gameModeLauncher); }
  virtual void RestartGame() { gameLauncher.RestartGame(gameModeLauncher); }
  void OfferAd(const std::string& placementId);
  Task<> FlyEnergy();         // from the player's counter to the button
  Task<bool> FetchPicture();  // before an ad is watched or energy taken for it; false: the player knows why
  GameLauncher& gameLauncher;
  GameModeLauncher gameModeLauncher;

private:
  Task<> ShowPicture();
  void ShowRewards();
  Task<> Begin(bool isRestart);
  Task<> Restart();
  bool isFirstActivation = true, isFetching = false;
  Asset<engine::Template> image;  // ready when the player is
};

struct StartGameSimpleWindowModel : StartGameWindowModel {
  StartGameSimpleWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameSimpleWindow", GameLaunchType::Free) {}
};

// One that was begun: paint on, or start over after an ad.
struct StartGameContinueWindowModel : StartGameWindowModel {
  static constexpr auto AdPlacementId = "LoadLevelSave";
  StartGameContinueWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameContinueWindow", GameLaunchType::Free) {
    OfferAd(AdPlacementId);
  }

protected:
  void RestartGame() override { gameLauncher.RestartGameWithAd(gameModeLauncher, AdPlacementId); }
};

// One that was finished.
struct StartGameRestartWindowModel : StartGameWindowModel {
  static constexpr auto AdPlacementId = StartGameContinueWindowModel::AdPlacementId;
  StartGameRestartWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameRestartWindow", GameLaunchType::Rewarded) {
    OfferAd(AdPlacementId);
  }

protected:
  void StartGame() override { gameLauncher.StartGameWithAd(gameModeLauncher, AdPlacementId); }
};

struct StartGameForAdvertisingWindowModel : StartGameWindowModel {
  const std::string AdPlacementId;
  StartGameForAdvertisingWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data, std::string adPlacementId)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameForAdvertisingWindow",
                             GameLaunchType::Rewarded),
        AdPlacementId(std::move(adPlacementId)) {
    if (gameModeLauncher.GetGameMode()->NeedToShowAd()) OfferAd(AdPlacementId);
  }

protected:
  void StartGame() override {
    if (gameModeLauncher.GetGameMode()->NeedToShowAd()) gameLauncher.StartGameWithAd(gameModeLauncher, AdPlacementId);
    else StartGameWindowModel::StartGame();
  }
};

// For those who have a subscription. All others are told what it is.
struct StartGameForSubscriptionWindowModel : StartGameWindowModel {
  Property<bool> HasSubscription;
  StartGameForSubscriptionWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameForSubscriptionWindow",
                             GameLaunchType::Subscription) {}
  void HandleSubscribeButtonClick();

protected:
  void OnActivated() override;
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

#define PICTURE_PROMISE(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::play::picturePromises.Add(__VA_ARGS__);
