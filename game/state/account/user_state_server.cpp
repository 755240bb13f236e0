/*
 * Talks to the server that keeps the player's state. The public calls put their fields together
 * and go through Send, which adds the app, the player's identifiers and the proof of the login,
 * and checks the status of the answer. Save packs the state and Load unpacks it, so callers deal
 * with plain JSON. A state that can't be unpacked or read comes back as a ServerResult with an
 * Error, not as an exception.
 */
#include "game/state/account/user_state_server.h"

#include "engine/async/worker.h"
#include "engine/device/device.h"
#include "game/foundation/container.h"
#include "game/state/account/social_service_controller.h"

namespace state {

namespace {
// Holds for 0 to 6, as Registered is the first status and Denied the last; a new one has to go
// between them. The default of -1, for an answer without a status, falls outside.
bool IsKnown(CloudSaveStatus status) {
  return status >= CloudSaveStatus::Registered && status <= CloudSaveStatus::Denied;
}
}  // namespace

REFLECT(UserIdentifier, void, Id, Idfa, Login)
REFLECT(ServerAnswer, void, status, id, state, statePatch, message, timestamp)

std::string UserStateServer::Decompress(std::string_view text) {
  auto plain = Gunzip(FromBase64(text));
  // Those three bytes are the UTF-8 byte order mark, which is no part of the JSON.
  return plain.starts_with("\xEF\xBB\xBF") ? plain.substr(3) : plain;
}

Task<ServerResult> UserStateServer::Send(std::string endPoint, UserIdentifier user, NameValues fields,
                                         int timeout) const {
  NameValues all{{"bundleId", Device::ApplicationId()}, {"appVersion", Device::Version()}};
  // An identifier that is not set is left out altogether, not sent as an empty field.
  if (user.Id) all.emplace_back("id", *user.Id);
  if (user.Idfa) all.emplace_back("idfa", *user.Idfa);
  if (user.Login) all.emplace_back("login", *user.Login);
  // Nobody may have asked for the accounts yet: the start asks the server first.
  auto* account = Find<CloudStateSaver>() ? Get<SocialServiceController>().Current() : nullptr;
  if (account && !account->Proof.empty()) all.emplace_back("loginProof", account->Proof);
  std::ranges::move(fields, std::back_inserter(all));
  auto result = co_await requestManager.SendAsync<ServerAnswer>(endPoint, std::move(all), timeout);
  if (result.Response && !IsKnown(result.Response->status))
    co_return ServerResult{.Error = "The answer has no status that is known"};
  co_return result;
}

Task<ServerResult> UserStateServer::Load(UserIdentifier user, int timeout) const {
  auto result = co_await Send("load", std::move(user), {{"compressed", "true"}}, timeout);
  // Other answers have no state to unpack and go to the caller as they are, errors included.
  if (!result.Response || result.Response->status != CloudSaveStatus::Loaded) co_return result;
  try {
    // Unpacking and parsing may take long for a big state, so they run on a worker. The answer is
    // moved there and back; after an exception the moved-from rest is not used, and a new result
    // is returned.
    result.Response = co_await OnWorker([answer = std::move(*result.Response)]() mutable {
      for (auto* text : {&answer.state, &answer.statePatch})
        if (text->has_value() && !(*text)->empty()) *text = Decompress(**text);
      // Parsed just as a check, the result is dropped. What is not an object ends in the catch
      // below.
      if (!ParseJsonToRead(answer.state.value_or("")).is_object()) throw std::runtime_error("it is no object");
      return std::move(answer);
    });
  } catch (const std::exception& error) {
    co_return ServerResult{.Error = "The server's state can't be read: " + std::string(error.what())};
  }
  co_return result;
}

Task<ServerResult> UserStateServer::Save(UserIdentifier user, std::string reason, std::string state,
                                         std::int64_t timestamp, bool isLast) const {
  // The last save is packed on the calling thread: waiting for a worker would return to the caller
  // before anything is sent.
  auto packed = isLast ? Compress(state) : co_await OnWorker([state = std::move(state)] { return Compress(state); });
  co_return co_await Send("save", std::move(user),
                          {{"reason", std::move(reason)},
                           {"state", std::move(packed)},
                           {"compressed", "true"},
                           {"timestamp", std::to_string(timestamp)}});
}

Task<ServerResult> UserStateServer::Resolve(UserIdentifier user, std::string oldId) const {
  return Send("resolve", std::move(user), {{"oldId", std::move(oldId)}, {"compressed", "true"}});
}

Task<ServerResult> UserStateServer::ConfirmPatches(UserIdentifier user) const {
  // Shares the end point with Resolve. The fields tell the two apart: statePatch here, oldId
  // there.
  return Send("resolve", std::move(user), {{"statePatch", ""}, {"compressed", "true"}});
}

}  // namespace state
