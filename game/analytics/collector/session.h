#pragma once
#include "game/foundation/application_event_provider.h"

namespace analytics {

// One visit of a player, however often the game is put aside or breaks off meanwhile: it ends after half an hour away.
class AnalyticsSession {
public:
  static constexpr int AllowedGap = 1800, UpdateInterval = 60;  // seconds

  explicit AnalyticsSession(ApplicationEventProvider& application);
  const std::string& Id() const { return data.sessionId; }
  int Duration() const;  // in seconds

  struct Data {
    std::string sessionId;
    std::int64_t reportTime = 0, sessionStartTime = 0;  // seconds of UTC
  };

private:
  void Come();  // goes on with the last one, or begins
  void Keep();
  Task<> KeepOften();
  Data data;
  std::vector<Subscription> leaving;

public:
  Scope scope;
};

}  // namespace analytics
