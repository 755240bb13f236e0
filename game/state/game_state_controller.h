#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/time_provider.h"
#include "game/state/account/cloud_state_saver.h"
#include "game/state/game_data.h"

namespace state {

// The stored state was written by a newer version of the game, which is needed to go on. It stays as it is.
struct StateFromFutureException : std::runtime_error {
  StateFromFutureException() : std::runtime_error("The player's state comes from a newer version of the game") {}
};

// What the player has to know about the saved state.
enum class StateProblemType {
  NotSaved,        // the device takes nothing, its disk may be full; the game goes on and tries again
  SavedAgain,      // that is over
  Unreadable,      // some or all of it was damaged and is kept aside
  FromFuture,      // it needs a newer version of the game; nothing is saved
  OtherFromFuture  // the one that the server has needs it; this device's goes on
};
struct StateProblem : IEvent {
  StateProblemType Type = StateProblemType::NotSaved;
};

// The one door through which the player's state is written and read:
//
//   Get<GameStateController>().Save("SlotInstalled");            on the device by the end of this frame
//   Get<GameStateController>().Save("EventCompleted:1", true);   important: soon on the server, too
//   auto lock = Get<GameStateController>().Lock(tutorial.Id);    nothing is saved before it goes, and then all at once
class GameStateController {
public:
  GameStateController(GameData& gameData, TimeProvider& timeProvider, CloudStateSaver& cloudStateSaver,
                      ApplicationEventProvider& application);

  void Save(const std::string& reason, bool isImportant = false);
  bool IsSaved() const { return saves == savesAsked; }  // all that was asked for is on the device
  // An important one, inside the call. Over when it is on the device: a lock or a full disk may hold it back.
  Task<> SaveAndWait(std::string reason);
  [[nodiscard]] Subscription Lock(std::string lockId);
  Event<> BeforeSave;  // for what is only brought up to date when it is saved

  // Until then nothing is saved. Throws StateFromFutureException.
  Task<> RestoreLastState();
  bool WasDamaged() const { return isDamaged; }       // some of it is older than the device's files, or gone
  std::shared_ptr<GameSave> GetAnotherState() const;  // of a conflict; throws StateFromFutureException, too
  std::shared_ptr<GameSave> Snapshot();

private:
  struct Request {
    std::string reason;
    bool isImportant = false;
  };
  struct LockSlot;

  void Flush(bool isLastChance);
  void FlushState(bool isLastChance);
  void FlushFiles(bool isLastChance);
  bool Write(const Request& request);
  void KeepDayBefore();
  void RestoreDayBefore();
  std::shared_ptr<GameSave> Read(const std::string& text, bool& isWhole) const;
  bool TakeFromDayBefore(GameSave& save) const;
  bool TryRestore(const std::string& text);
  void Tell(StateProblemType type);

  GameData& gameData;
  TimeProvider& timeProvider;
  CloudStateSaver& cloudStateSaver;
  std::shared_ptr<std::vector<std::string>> locks = std::make_shared<std::vector<std::string>>();
  std::optional<Request> asked;
  int savesAsked = 0, saves = 0;  // how many of those that were asked for are on the device
  bool isRestored = false;
  bool isAsleep = false;  // paused or quitting: there may be no other frame
  bool isStateFailing = false, areFilesFailing = false, isTold = false;
  bool mustKeepAside = false;
  bool isDamaged = false;      // something of what lay here can't be read
  bool isStoredWhole = false;  // the text that lies here can
  int keptOn = 0;              // the day when the state of the day before was kept
  double retryAt = 0, retryFilesAt = 0;
  Subscription frameEnded, paused, quit;

public:
  Scope scope;
};

}  // namespace state
