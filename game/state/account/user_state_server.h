#pragma once
#include "engine/core/codec.h"
#include "game/platform/request_manager.h"

namespace state {

// Who the player is for the server.
struct UserIdentifier {
  std::optional<std::string> Id;     // given by the server with the first upload
  std::optional<std::string> Idfa;   // the device's advertising id
  std::optional<std::string> Login;  // of the social account

  bool IsEmpty() const { return !Id && !Idfa && !Login; }
};

enum class CloudSaveStatus {
  Registered = 0,  // saved under a new id
  Loaded,
  Saved,
  UnknowUser,
  Resolved,
  Error,
  Denied  // the server has a newer state than the one that this was made from
};

// Keys are lower case on the wire.
struct ServerAnswer {
  CloudSaveStatus status = CloudSaveStatus(-1);
  std::optional<std::string> id, state, statePatch, message;  // texts of states are packed on the wire, not here
  std::int64_t timestamp = 0;                                 // which state it has: the higher, the newer
};
using ServerResult = platform::SendResult<ServerAnswer>;

// Keeps the player's state for all of the player's devices. What makes no sense counts as no answer.
class UserStateServer {
public:
  explicit UserStateServer(platform::RequestManager requestManager) : requestManager(std::move(requestManager)) {}
  bool IsThere() const { return requestManager.HasAddress(); }

  Task<ServerResult> Load(UserIdentifier user, int timeout = -1) const;
  // `timestamp` is that of the state that this one was made from; -1 when there was none.
  // `isLast`: it is on its way when the call returns.
  Task<ServerResult> Save(UserIdentifier user, std::string reason, std::string state, std::int64_t timestamp,
                          bool isLast = false) const;
  Task<ServerResult> Resolve(UserIdentifier user, std::string oldId) const;
  Task<ServerResult> ConfirmPatches(UserIdentifier user) const;

  static std::string Compress(std::string_view text) { return ToBase64(Gzip(text)); }
  static std::string Decompress(std::string_view text);

private:
  Task<ServerResult> Send(std::string endPoint, UserIdentifier user, NameValues fields, int timeout = -1) const;
  platform::RequestManager requestManager;
};

}  // namespace state
