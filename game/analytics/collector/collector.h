#pragma once
#include "engine/net/request.h"
#include "game/analytics/analytics.h"
#include "game/analytics/collector/outbox.h"
#include "game/foundation/application_event_provider.h"

namespace platform {
class AdvertisingIdProvider;
}

namespace analytics {

// What a report says that carries "revenue_amount" and "revenue_currency", as servers know it.
struct RevenueCalculator {
  // In the smallest coins of that currency; nothing for what is no code of one.
  static std::optional<double> TryCalculate(std::string_view currency, double price);
};

class AnalyticsSession;
std::unique_ptr<IAnalyticsProvider> MakeCollectorProvider();

// Carries reports to the address in the setting "Servers.Analytics". Without one nothing leaves the device, and nothing
// is kept. It takes 40 at a time, a JSON object a line, and lets go of them when the server has them. They are packed
// if "Servers.AnalyticsPacking" is "gzip".
class Collector {
public:
  static constexpr int BatchInterval = 6, LongestPause = 64;  // seconds
  static constexpr std::chrono::seconds LongestFarewell{2};
  static constexpr std::size_t BatchSize = 40;

  Collector(AnalyticsSession& session, ApplicationEventProvider& application,
            const platform::AdvertisingIdProvider& ids);
  ~Collector();  // tells what is left, if the game is closed
  void Add(const std::string& id, const EventParams& params);
  void Hurry();                      // with what is there: the game may crash before the next batch goes
  void Forget() { outbox.Clear(); }  // the player doesn't want it
  const Outbox& GetOutbox() const { return outbox; }

private:
  enum class Answer { Taken, Refused, None };
  Task<> Deliver();
  Task<Answer> Send(Request request);
  Request Pack(const std::vector<EventData>& batch) const;
  std::string LineOf(const EventData& event) const;

  AnalyticsSession& session;
  const platform::AdvertisingIdProvider& ids;
  Outbox outbox;
  bool isLeaving = false, isClosing = false, isHurried = false;
  std::vector<Subscription> leaving;

public:
  Scope scope;
};

}  // namespace analytics
