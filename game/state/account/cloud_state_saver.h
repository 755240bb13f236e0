#pragma once
#include "engine/async/gate.h"
#include "game/foundation/key_value_storage.h"
#include "game/state/account/user_state_server.h"

namespace state {

enum class StateSaverStatus {
  Regular = 0,
  NeedToResolve,  // the server has another progress: the player chooses
  NeedToReload    // the server's state lies on the device now, and the game has to load it
};
enum class ResolveSide { Current = 0, Another };

// Keeps the text of the player's state on the device, and the same on the server when there is one. It is written here
// at once; only the upload waits, so that a burst of saves is one.
class CloudStateSaver {
public:
  explicit CloudStateSaver(UserStateServer server, KeyValueStorage storage = KeyValueStorage("stateSaver"));

  // True when it is on the device. An important one is sent to the server, too.
  bool Save(std::string_view state, bool isImportant, const std::string& reason);
  void SendNow();  // all that is on the device: there may be no other frame
  bool Override(std::string_view state) { return storage.SetString("localState", state); }
  std::string GetCurrentState() const { return storage.GetString("localState").value_or(""); }
  bool KeepAside();  // a copy of a state that can't be read, under another key
  void Forget();     // the server's state takes its place at the next Await, if there is one

  StateSaverStatus GetStatus() const { return status; }
  void MarkAsReloaded();

  // An empty one clears it. With a new one the server is asked who that is before the next upload.
  void SetIdfa(std::string_view idfa);
  void SetLogin(std::string_view login);
  const UserIdentifier& User() const { return user; }

  Task<> Await(int timeout = -1);  // asks the server whether it has something newer
  const std::string& GetAnotherState() const;
  Task<bool> Resolve(ResolveSide side);  // false: nothing has changed, the player may try again
  Event<ResolveSide> ConflictResolved;

  // What support has sent for the player, until it is confirmed.
  const std::optional<std::string>& GetPatches() const { return patches; }
  bool IsInStep() const { return !needToReloadState; }  // the server has said what it has
  Task<bool> ConfirmPatches();

private:
  struct UserProfile {
    std::string Id, State;
    std::int64_t Timestamp = 0;
  };

  int Unsent() const { return storage.GetInt("localSaveOffset").value_or(0); }
  bool SetUnsent(int count) { return storage.SetInt("localSaveOffset", count); }
  std::int64_t CloudSaveTime() const;  // of the last state that the server and this device agree on; -1 for none
  void SetCloudSaveTime(std::int64_t time) { storage.SetString("cloudSaveTime", std::to_string(time)); }
  void Identify(std::optional<std::string> UserIdentifier::* part, std::string_view value, const char* message);
  void WriteUser() { storage.SetString("userIdentifier", Write(user)); }
  void Require(StateSaverStatus expected, const char* name) const;

  void ForgetOrigin();  // what lies here has not grown out of anything that was sent
  void TakeState(const std::string& state, std::int64_t timestamp);
  void Compare(const ServerAnswer& answer);
  Task<> TrySyncState(int timeout);
  Task<bool> TrySaveState(std::string reason, std::int64_t timestamp, bool isLast = false);
  Task<> Upload(bool isLast = false);

  UserStateServer server;
  KeyValueStorage storage;
  UserIdentifier user;
  std::optional<std::string> guestId;  // what the player was without his account: given up once the account has it all
  StateSaverStatus status = StateSaverStatus::Regular;
  bool needToReloadState = true;  // the server has to be asked what it has before anything is sent
  std::optional<UserProfile> anotherProfile;
  std::optional<std::string> patches;
  std::string uploadReason;
  bool isUploadPending = false;
  Gate gate;

public:
  Scope scope;
};

}  // namespace state
