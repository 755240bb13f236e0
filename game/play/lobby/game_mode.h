#pragma once
#include "game/analytics/analytics.h"
#include "game/model/levels.h"

// A way of playing pictures: a topic of the library, a pack, the pictures of an event. The feature that offers pictures
// says here what one costs and brings; all else that happens to a picture is the same for all of them.
//
//   struct PineDailyGameMode : IGameMode { … };
//   Make<StartGameSimpleWindowModel>(std::make_shared<PineDailyGameMode>(level), data)->SetActive(true);
namespace play {

enum class LevelResult { Aborted, Completed, Failed };
enum class GameCheckResult { Success, NotEnoughEnergy, NoSubscription };

struct LevelData {
  int Idx = -1;  // its place among those of the mode; -1: it has none
  model::LevelDef Def;
  model::LevelMutators Mutators;  // of the mode, after those of the picture itself
};

// One of a list from which players choose.
struct LevelDataExt {
  int Idx = -1;
  model::LevelDef Def;
  bool IsNew = false, InProgress = false, IsCompleted = false;
};

struct EndGameResult {  // modes may say more in one of their own
  bool IsCompleted = false;
  model::Rewards Rewards;  // they are the player's already
  virtual ~EndGameResult() = default;
};

struct IGameMode {
  virtual ~IGameMode() = default;
  virtual std::string GameModeType() const = 0;  // the same for all of its pictures; reports and conditions know it
  virtual const model::LevelDef& GetDef() const = 0;
  virtual std::string GetName() const { return GetDef().GetName(); }  // the key of a text, or its words
  virtual bool NeedToShowAd() const { return false; }                 // before it starts
  virtual bool NeedAdToContinue() const { return false; }             // if content wants one from whoever goes on
  virtual bool IsAlreadyCompleted() const { return false; }           // it is painted again
  virtual bool IsMainMode() const { return false; }
  virtual std::string LossByLeaving() const { return {}; }  // the key of what leavers are told; empty: none
  virtual int RequiredEnergy() const { return 0; }          // to begin it; nobody pays again to go on
  virtual GameCheckResult Check() const { return GameCheckResult::Success; }  // energy is looked after
  virtual model::Rewards GetExpectedRewards() const;  // as the window before it promises: its stars and its own reward
  virtual LevelData StartGame() { return {.Def = GetDef()}; }
  virtual void GiveBack() {}  // what StartGame took for the picture, such as a ticket: it couldn't be shown
  // Once for each picture that was played. When all is painted, it gives the rewards by RewardsController::Apply.
  virtual std::shared_ptr<EndGameResult> EndGame(bool isCompleted) = 0;
  virtual analytics::EventParams GetEventParams() const { return {}; }  // for all reports about the picture

protected:
  std::shared_ptr<EndGameResult> GiveWhatWasPromised(bool isCompleted) const;  // for EndGame
};

// One whose picture the player may exchange for another.
struct IRerollingGameMode {
  virtual ~IRerollingGameMode() = default;
  virtual LevelData RerollGame() = 0;
};

}  // namespace play
