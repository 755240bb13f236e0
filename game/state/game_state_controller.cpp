/*
 * Writes the player's state at the end of a frame, on pause and on quitting, and reads it back at
 * the start. Save notes a request; Flush first repeats files that workers could not write, then
 * FlushState takes the request and Write hands a Snapshot to the CloudStateSaver. RestoreLastState
 * has to run first: requests made before it wait until it sets isRestored. It reads through
 * TryRestore, which fills gaps in a damaged text with sections of an older one, and falls back to
 * the state of the day before when nothing can be read.
 */
#include "game/state/game_state_controller.h"

#include <numeric>

#include "engine/async/worker.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/device/settle.h"
#include "engine/loop.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/service.h"
#include "game/model/economy/purchases.h"
#include "game/state/account/given_up_purchases.h"
#include "game/state/damaged_text.h"
#include "game/state/file_wish.h"
#include "game/state/migrations.h"
#include "game/state/past_moments.h"

namespace state {

SERVICE(GameStateController)
// What the store has sold is given when it is on the device.
SERVICE(model::GameRewardApplier, [] {
  return std::make_shared<model::GameRewardApplier>(
      Get<model::InAppService>(), Get<model::InAppsDef>(), Get<model::InAppsController>(),
      Get<model::RewardsController>(), [](std::string reason) -> Task<> {
        co_await Get<GameStateController>().SaveAndWait(std::move(reason));
        SettleSettings();
      });
})

REFLECT_ENUM(StateProblemType, NotSaved, SavedAgain, Unreadable, FromFuture, OtherFromFuture)
REFLECT(StateProblem, IEvent, Type)

namespace {
constexpr double RetryDelay = 5;
constexpr int ServerTimeout = 5;
// Beside the settings, so that it is there when all of them are lost.
constexpr const char* DayBeforeFile = "State/DayBefore";
}  // namespace

GameStateController::GameStateController(GameData& gameData, TimeProvider& timeProvider,
                                         CloudStateSaver& cloudStateSaver, ApplicationEventProvider& application)
    : gameData(gameData), timeProvider(timeProvider), cloudStateSaver(cloudStateSaver) {
  frameEnded = Loop::FrameEnded().Subscribe([this] { Flush(false); });
  paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
    isAsleep = isPaused;
    if (isPaused) Flush(true);
  });
  quit = application.ApplicationQuit.Subscribe([this] {
    isAsleep = true;
    Flush(true);
  });
}

// ---- saving ----

struct GameStateController::LockSlot : Subscription::Slot {
  // Shared with the controller, so a lock may end after it is gone.
  std::shared_ptr<std::vector<std::string>> locks;
  std::string id;
  void End() override { locks->erase(std::ranges::find(*locks, id)); }
};

Subscription GameStateController::Lock(std::string lockId) {
  auto slot = std::make_shared<LockSlot>();
  slot->locks = locks;
  slot->id = lockId;
  locks->push_back(std::move(lockId));
  return Subscription(std::move(slot));
}

void GameStateController::Tell(StateProblemType type) { Emit(StateProblem{.Type = type}); }

void GameStateController::Save(const std::string& reason, bool isImportant) {
  // This is just a message: the request is noted all the same and waits for the locks to end.
  if (!locks->empty())
    Console::Important("[GameStateController] Попытка сохранения " + reason + " заблокирована: " + Join(*locks, ","));
  // An ordinary request doesn't displace an important one that still waits: Save("A", true) and
  // then Save("B") leave A.
  if (isImportant || !asked || !asked->isImportant) asked = Request{reason, isImportant};
  ++savesAsked;
  if (isAsleep) Flush(true);
}

Task<> GameStateController::SaveAndWait(std::string reason) {
  Save(reason, true);
  Flush(true);
  // One write answers all requests before it, so this may end through a later save than its own.
  co_await Until([this, mine = savesAsked] { return saves >= mine; });
}

void GameStateController::Flush(bool isLastChance) {
  FlushFiles(isLastChance);
  FlushState(isLastChance);
  bool isFailing = isStateFailing || areFilesFailing;
  // isTold is what was told last, so three failures in a row tell NotSaved once, and the next
  // success tells SavedAgain.
  if (std::exchange(isTold, isFailing) != isFailing)
    Tell(isFailing ? StateProblemType::NotSaved : StateProblemType::SavedAgain);
}

// What workers could not write. The state itself doesn't wait for it.
void GameStateController::FlushFiles(bool isLastChance) {
  if (!isLastChance && Time::Real() < retryFilesAt) return;
  areFilesFailing = FileWish::AnyWaits() && !FileWish::Repeat();
  retryFilesAt = areFilesFailing ? Time::Real() + RetryDelay : 0;
}

void GameStateController::FlushState(bool isLastChance) {
  // A last chance skips the delay after a failure, but neither a lock nor an unfinished restore.
  if (!asked || !isRestored || !locks->empty() || (!isLastChance && Time::Real() < retryAt)) return;
  if (cloudStateSaver.GetStatus() == StateSaverStatus::NeedToReload) return;  // this state is given up
  // Has to come before Write, which takes the snapshot of what the listeners bring up to date.
  BeforeSave();
  auto request = *std::exchange(asked, std::nullopt);
  Console::Important("[GameStateController] Сохранение с причиной " + request.reason + " (" +
                     (request.isImportant ? "в облако" : "локально") + ")");
  // Counted before the writing: what is asked for meanwhile belongs to the next write. After three
  // requests in the first frame, saves goes from 0 to 3 at once.
  int written = savesAsked;
  bool isWritten = Write(request);
  if (isWritten) {
    saves = written;
  } else {
    asked = std::move(request);
    retryAt = Time::Real() + RetryDelay;
  }
  isStateFailing = !isWritten;
}

std::shared_ptr<GameSave> GameStateController::Snapshot() {
  auto save = std::make_shared<GameSave>();
  auto failed = gameData.Save(*save);
  save->Timestamp = timeProvider.GetUtcTime();
  if (failed.empty()) return save;
  // One feature's fault must not cost the others their progress, nor its own what it had.
  try {
    auto last = ParseJson(cloudStateSaver.GetCurrentState());
    // Save may have left these unfinished; the last stored text fills them, if it has them.
    for (auto section : failed) save->ReadSection(section, last);
  } catch (const std::exception&) {
    Console::Error("There is no older state to take them from");
  }
  return save;
}

bool GameStateController::Write(const Request& request) {
  // The damaged text that lies there would be written over, so nothing is saved until a copy is
  // aside.
  if (mustKeepAside && !cloudStateSaver.KeepAside()) return false;
  mustKeepAside = false;
  // Before the save, while GetCurrentState still gives the older text.
  KeepDayBefore();
  bool isWritten = cloudStateSaver.Save(Snapshot()->ToText(), request.isImportant, request.reason);
  isStoredWhole |= isWritten;
  return isWritten;
}

// The first save of a day replaces the last state of the day before, which is kept until the next day.
void GameStateController::KeepDayBefore() {
  KeyValueStorage storage("stateSaver");
  int today = static_cast<int>(Time::Utc() / (24 * 60 * 60));
  // A damaged text must not replace a good one of an earlier day. keptOn spares the look into the
  // storage for the rest of this run, dayBeforeKeptOn holds across runs.
  if (!isStoredWhole || keptOn == today || Files::Folder().empty()) return;
  keptOn = today;
  if (storage.GetInt("dayBeforeKeptOn") == today) return;
  // The wish and the text are made here and not on the worker, so the turn of the file follows the
  // order of these calls.
  WriteOnWorker([file = FileWish(DayBeforeFile), text = cloudStateSaver.GetCurrentState()] { file.Write(text); });
  storage.SetInt("dayBeforeKeptOn", today);
}

// ---- restoring ----

namespace {
// Times of a damaged state end where the sums and differences of two of them still fit.
void LimitTimes(Json& in) {
  // About 9.007e15. Two of them make 2^54 at most, far within 64 bits. It limits each signed whole
  // number, not times alone.
  constexpr std::int64_t Most = std::int64_t{1} << 53;
  if (in.is_int64()) in = std::clamp(in.get_int64(), -Most, Most);
  if (in.is_object())
    for (auto& [name, member] : in.get_object()) LimitTimes(member);
  if (in.is_array())
    for (auto& item : in.get_array()) LimitTimes(item);
}

// A new player has neither: an empty text is never written.
bool HadState() { return KeyValueStorage("stateSaver").GetString("localState") || FileWish::Read(DayBeforeFile); }

Json ReadText(const std::string& text, std::int64_t now, bool& isWhole) {
  Json json;
  try {
    json = ParseJson(text);
    isWhole = true;
  } catch (const std::exception& error) {
    json = ReadDamaged(text);
    isWhole = false;
    if (json.as_object().size() < 2) throw;  // nothing, or only its version
    Console::Error("The player's state can't be read as a whole: " + std::string(error.what()));
  }
  LimitTimes(json);
  if (!FindMember(json, "Version")) {
    // The first version had no number, and no quests yet.
    if (FindMember(json, "Quests")) json.as_object()["Version"] = GameData::AppStateVersion;
    else if (!FindMember(json, "Player")) throw std::runtime_error("it is no player's state");
  }
  Migrate(json, AllMigrations());
  if (ReadMember<int>(json, "Version") > GameData::AppStateVersion) throw StateFromFutureException();
  MendPastMoments(json, now);
  return json;
}
}  // namespace

std::shared_ptr<GameSave> GameStateController::Read(const std::string& text, bool& isWhole) const {
  auto json = ReadText(text, timeProvider.GetUtcTime(), isWhole);
  auto save = std::make_shared<GameSave>();
  isWhole &= save->Read(json);
  return save;
}

namespace {
// One wrong letter in the name of a record, and it looks like one that the game doesn't know.
bool HasDamagedName(const GameSave& save) {
  auto others = save.Others.find("");
  if (others == save.Others.end()) return false;
  std::string_view text = others->second;
  auto isIn = [&](std::string_view name) {
    for (auto end = text.find("\":"); end != text.npos; end = text.find("\":", end + 1)) {
      // The opening quote must stand just before, so names of another length are passed over; the
      // first test keeps the index from going below zero.
      if (end < name.size() + 1 || text[end - name.size() - 1] != '"') continue;
      auto found = text.substr(end - name.size(), name.size());
      // Counts the letters that differ: Plaxer and Player give 1, which is a match; equal names
      // give 0 and are none.
      if (std::inner_product(name.begin(), name.end(), found.begin(), 0, std::plus(), std::not_equal_to()) == 1)
        return true;
    }
    return false;
  };
  return std::ranges::any_of(save.All(),
                             [&](auto& section) { return !save.Has(section.type->name) && isIn(section.type->name); });
}
}  // namespace

// What is damaged is as it was the day before, or before the server's state came.
bool GameStateController::TakeFromDayBefore(GameSave& save) const {
  auto has = [&](auto& section) { return save.Has(section.type->name); };
  if (std::ranges::all_of(save.All(), has)) return false;
  // The state that the server's one replaced comes first, the day before is next.
  auto text = KeyValueStorage("stateSaver").GetString("replacedState");
  if (!text || text->empty()) text = FileWish::Read(DayBeforeFile);
  if (!text) return false;
  bool isAnyTaken = false;
  try {
    bool isWhole = false;
    auto before = ReadText(*text, timeProvider.GetUtcTime(), isWhole);
    // ReadSection answers true for an absent record as well, so Has is asked again before it
    // counts as taken.
    for (auto& section : save.All())
      if (!save.Has(section.type->name) && save.ReadSection(section.type->name, before) &&
          save.Has(section.type->name)) {
        Console::Important("[GameStateController] " + std::string(section.type->name) + " is an older one");
        isAnyTaken = true;
      }
  } catch (const std::exception& error) {
    Console::Error("The older state can't be read: " + std::string(error.what()));
  }
  return isAnyTaken;
}

std::shared_ptr<GameSave> GameStateController::GetAnotherState() const {
  bool isWhole = true;
  return Read(cloudStateSaver.GetAnotherState(), isWhole);
}

bool GameStateController::TryRestore(const std::string& text) {
  bool isWhole = false, isThere = false;
  try {
    auto save = Read(text, isWhole);
    // A wrong letter alone is no proof: when the older state has nothing for the gap, the text
    // still counts as whole and the name stays among Others.
    if (!isWhole || HasDamagedName(*save)) isWhole &= !TakeFromDayBefore(*save);
    gameData.Restore(*save);
    isThere = true;
  } catch (const StateFromFutureException&) {
    // Must pass by the next handler, which would treat a newer text as a damaged one.
    throw;
  } catch (const std::exception& error) {
    Console::Error("The player's state can't be read: " + std::string(error.what()));
    isWhole = false;
  }
  isStoredWhole = isWhole;
  if (isWhole) return true;
  // When no copy can be made now, Write tries again before it overwrites anything.
  mustKeepAside = !cloudStateSaver.KeepAside();
  if (!isThere && !mustKeepAside) cloudStateSaver.Forget();
  isDamaged |= cloudStateSaver.GetCurrentState() == text;  // else it was the server's, and the device has its own again
  return isThere;
}

void GameStateController::RestoreDayBefore() {
  auto text = FileWish::Read(DayBeforeFile);
  if (!text) return;
  try {
    bool isWhole = false;
    gameData.Restore(*Read(*text, isWhole));
    Console::Important("[GameStateController] The state of the day before takes the place of one that can't be read");
  } catch (const std::exception& error) {
    Console::Error("Nor can the state of the day before: " + std::string(error.what()));
  }
}

// The first save that has them forgets the state that was replaced.
static void KeepGivenUpPurchases(std::int64_t now) {
  auto text = KeyValueStorage("stateSaver").GetString("replacedState").value_or("");
  if (text.empty()) return;
  try {
    GameSave replaced;
    bool isWhole = false;
    replaced.ReadSection("InApps", ReadText(text, now, isWhole));
    Get<GivenUpPurchases>().Add(replaced.Get<model::InAppsSave>().Purchases);
  } catch (const std::exception& error) {
    Console::Error("The purchases of the replaced state can't be read: " + std::string(error.what()));
  }
}

Task<> GameStateController::RestoreLastState() {
  bool isThere = false;
  std::optional<std::string> unreadable;
  isDamaged = Settings::WereDamaged();
  // A second time when what lay here was damaged: the server may have it.
  for (int attempt = 0; attempt < 2 && !isThere; ++attempt) {
    co_await cloudStateSaver.Await(ServerTimeout);
    // FlushState writes nothing while this status lasts, and the text read next is the reloaded
    // one.
    if (cloudStateSaver.GetStatus() == StateSaverStatus::NeedToReload) cloudStateSaver.MarkAsReloaded();
    auto text = cloudStateSaver.GetCurrentState();
    // The same text would fail again. An empty one without any trace of an earlier state means a
    // new player.
    if (text == unreadable || (text.empty() && !HadState())) break;
    if (text.empty()) {
      if (!std::exchange(isDamaged, true)) Console::Error("The player's state is lost");
      cloudStateSaver.Forget();
    } else {
      isThere = TryRestore(text);
    }
    unreadable = std::move(text);
  }
  if (isThere) KeepGivenUpPurchases(timeProvider.GetUtcTime());
  else if (isDamaged) RestoreDayBefore();
  if (isDamaged) Tell(StateProblemType::Unreadable);
  // Set after all reading, so earlier requests can't write over what was there. A
  // StateFromFutureException leaves it false.
  isRestored = true;
  // No current state was read, so what gameData holds now is written at once; if that fails, Save
  // leaves a request that Flush repeats.
  if (!isThere && !Write({"Initial"})) Save("Initial");
}

}  // namespace state
