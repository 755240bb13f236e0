#pragma once
#include "game/analytics/analytics.h"
#include "game/analytics/profiles/event_profiles.h"

namespace analytics {

struct FunnelCompletionReport {
  std::string FunnelId;
  std::vector<std::string> CompletedSteps;
};

// Sends what tables describe (event_profiles.h), by its name. The game's own reports are structs, see analytics.h: this
// is for those that change without a new build.
//
//   Get<AnalyticsService>().SendEvent("LevelTechPerformance", {{"timing_id", std::int64_t{30}}, …});
//
// What all reports can tell, such as GoldAmount, it knows by itself; it wins over a value that is handed in.
class AnalyticsService {
public:
  using Formatter = EventParams (*)(const EventParams&);
  static EventParams PackAllToOne(const EventParams& all);  // into one value "data"

  explicit AnalyticsService(EventsContainer events) : events(std::move(events)) {}
  Event<std::string> OnEventSent;  // was asked for

  // Any thread: from another one it is sent with the next frame. A report that lacks something throws, and none is
  // sent.
  void SendEvent(const std::string& id, const EventParams& values = {}, Formatter format = nullptr);
  void SendFunnelEvent(const std::string& id, const std::string& funnel, const std::string& step,
                       const EventParams& values = {}, Formatter format = nullptr);  // each step once

  void Register(const EventsContainer& more);  // none of them may be known
  std::vector<EventProfile> EventProfiles() const;
  const std::vector<FunnelProfile>& FunnelProfiles() const { return events.funnelProfiles; }

  // Which steps were told, to take them to another device.
  std::vector<FunnelCompletionReport> GetFunnelsReport() const;
  void ApplyFunnelCompletionReport(const FunnelCompletionReport& report);
  void ClearFunnel();  // all steps may be told again

private:
  const EventProfile& Find(const std::string& id) const;
  const FunnelProfile& FindFunnel(const std::string& id) const;
  EventParams ValuesOf(const EventProfile& profile, const EventParams& values) const;
  EventsContainer events;
};

}  // namespace analytics
