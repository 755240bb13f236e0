/*
 * Reads Push.json as a flat object of strings and raises MessageReceived with it. Initialize has
 * to come first, since sending does nothing until then.
 */
#include "game/platform/remote_push.h"

#include "engine/device/files.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/service.h"

namespace platform {

SERVICE(RemotePushService)

void RemotePushService::Initialize() {
  // The flag must be set before the call below, which checks it.
  if (std::exchange(isInited, true)) return;
  Console::Log("[RemotePushService] Initializing");
  SendPushNotification();
}

void RemotePushService::SendPushNotification() {
  auto text = isInited ? Files::ReadText("Push.json") : std::nullopt;
  if (!text) return;
  Message message;
  try {
    auto json = ParseJson(*text);
    // A value that is no string throws, so the whole message is dropped, not just that pair.
    for (auto& [key, value] : json.as_object()) message.emplace(key, value.as_string());
  } catch (const std::exception& error) {
    return Console::Error("[RemotePushService] Push.json is no message: " + std::string(error.what()));
  }
  if (message.empty()) return;
  std::vector<std::string> pairs;
  for (auto& [key, value] : message) pairs.push_back(key + "=" + value);
  Console::Log("[RemotePushService] PushReceived: " + Join(pairs, ", "));
  MessageReceived(message);
}

}  // namespace platform
