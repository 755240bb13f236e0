#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/painting/levels_progress.h"
#include "game/play/booster_model.h"
#include "game/play/lobby/game_mode_launcher.h"

namespace paint_screen {
struct Level;
}

namespace play {

struct LobbyDef {
  std::string StartLevelPlacementId, EndLevelPlacementId;  // ads before and after a picture; empty: none
};

// The picture that is being played, from its start until the player is back where it was chosen.
struct PlayingLevelData : Context {
  LevelData Level;
  std::shared_ptr<IGameMode> Mode;
  analytics::EventParams LaunchParams;  // for all reports about it
  RuntimeCoreDef Core;
  std::set<BoosterType> Preboosters, PaidPreboosters;  // the latter by this start
  bool IsContinuing = false, IsReplaying = false;
  Property<int> NumPlayedRoulettes;
  std::shared_ptr<EndGameResult> Result;  // once it has ended
};

struct LobbyData : Context {
  static constexpr std::size_t History = 10;
  Property<int> NumPlayingAttempts;      // pictures that were ever started
  std::vector<int> LastPlayedRoulettes;  // in each of the last ones, the oldest first
  std::string OpenLevel;                 // until it has ended, also when the game was cut off
  std::shared_ptr<PlayingLevelData> PlayingLevel;
  bool HasPlayedLevelThisSession = false;
};

// What the player has spent and got, by name: "GoldResource", "BrushBooster", "PaintedSegment", "Time".
struct GameStats {
  using Counts = std::map<std::string, int>;
  Counts Spent, Earned;                    // since the picture was begun
  Counts SpentThisRound, EarnedThisRound;  // since it was opened
};

// Brings pictures to the screen and takes them away. Whoever shows them says how.
struct IGameLoader {
  virtual ~IGameLoader() = default;
  virtual paint_screen::Level* GetLevel() const = 0;                 // null while none is open
  virtual Task<bool> LoadGame(const PlayingLevelData& playing) = 0;  // false: it can't be shown, and the player knows
  virtual Task<> UnloadGame() = 0;
};

// The life of the one picture that can be played at a time: StartGame, perhaps ReloadGame, EndGame, UnloadGame.
class LobbyController {
public:
  Event<PlayingLevelData*> OnGameStarting;  // who has something to report about it adds it to its LaunchParams
  Event<> OnGameStarted;                    // it can be painted
  Event<> OnGameEnded;                      // and what it brought is the player's
  Event<> OnGameReloading;
  Event<const EndGameResult&> OnGameUnloading, PreGameUnloaded, OnGameUnloaded;

  LobbyController(LobbyData& data, IGameLoader& loader) : data(data), loader(loader) {}

  bool IsInGame() const { return data.PlayingLevel != nullptr; }
  PlayingLevelData* GetPlayingLevel() const { return data.PlayingLevel.get(); }  // null when there is none
  IGameMode* GetGameMode() const { return IsInGame() ? data.PlayingLevel->Mode.get() : nullptr; }
  paint_screen::Level* GetLevel() const { return loader.GetLevel(); }  // what is on the screen of it

  // Takes the price. Throws when it can't be paid; a picture that then can't be shown gives it back.
  void StartGame(GameModeLauncher launcher);
  // Another picture of the same mode takes its place.
  void ReloadGame(const GameStats& stats);
  // Gives what the picture brings and saves that. A second call changes nothing.
  std::shared_ptr<EndGameResult> EndGame(LevelResult result, const GameStats& stats);
  void UnloadGame();
  void Forget() { data.PlayingLevel = nullptr; }  // it has gone from the screen without an end: it can be continued

private:
  Task<> Load(std::shared_ptr<PlayingLevelData> playing, int paid);
  Task<> Unload(std::shared_ptr<EndGameResult> result);
  PlayingLevelData& Playing() const;  // throws when there is none
  LobbyData& data;
  IGameLoader& loader;
  bool isUnloading = false;

public:
  Scope scope;
};

}  // namespace play
