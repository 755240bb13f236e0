#pragma once
#include <map>
#include <string>

#include "engine/core/event.h"

namespace platform {

// Messages from afar. No server sends any to a computer: testers lay one into the player's folder as Push.json, an
// object of texts, which arrives at the start.
class RemotePushService {
public:
  using Message = std::map<std::string, std::string>;
  engine::Event<const Message&> MessageReceived;

  void Initialize();            // the first time only
  void SendPushNotification();  // again

private:
  bool isInited = false;
};

}  // namespace platform
