#pragma once
#include "game/foundation/application_event_provider.h"
#include "game/foundation/time_provider.h"
#include "game/state/account/cloud_state_saver.h"

namespace state {

// Whoever has left this device alone for a while may have played on elsewhere. Before he goes on here, the server is
// asked: else he would paint on an older progress, and have to give up one of the two.
class Absence {
public:
  Absence(ApplicationEventProvider& application, TimeProvider& time, CloudStateSaver& server);

private:
  void See();
  Task<> AskServer();
  Task<> Ask(Completion<> answer, int patience);
  TimeProvider& time;
  CloudStateSaver& server;
  std::int64_t seenAt;
  double lastUse = 0;
  Subscription tick, paused;

public:
  Scope scope;
};

}  // namespace state
