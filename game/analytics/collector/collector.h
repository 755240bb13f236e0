#pragma once
#include "game/analytics/analytics.h"
#include "game/analytics/collector/outbox.h"
#include "game/foundation/application_event_provider.h"

namespace analytics {

class AnalyticsSession;
std::unique_ptr<IAnalyticsProvider> MakeCollectorProvider();

// Carries reports to the address in the setting "Servers.Analytics". Without one nothing leaves the device, and nothing
// is kept. It takes 40 at a time, a JSON object a line, and lets go of them when the server has them.
class Collector {
public:
  static constexpr int BatchInterval = 6, LongestPause = 64;  // seconds
  static constexpr std::size_t BatchSize = 40;

  Collector(AnalyticsSession& session, ApplicationEventProvider& application);
  ~Collector() { outbox.Save(); }  // others tell that the game ends, too
  void Add(const std::string& id, const EventParams& params);
  void Forget() { outbox.Clear(); }  // the player doesn't want it
  const Outbox& GetOutbox() const { return outbox; }

private:
  enum class Answer { Taken, Refused, None };
  Task<> Deliver();
  Task<Answer> Send(std::vector<EventData> batch);

  AnalyticsSession& session;
  Outbox outbox;
  bool isLeaving = false;
  std::vector<Subscription> leaving;

public:
  Scope scope;
};

}  // namespace analytics
