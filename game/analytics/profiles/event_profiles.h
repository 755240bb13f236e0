#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace analytics {

enum class EventType { Generic, Funnel };

// A report that a table describes, in place of a struct.
struct EventProfile {
  std::string eventId;
  EventType eventType{};
  std::vector<std::string> providers;               // who gets it: "DebugLog", "Korvitel"
  std::vector<std::string> parameters, categories;  // what it tells; a category is a list that several share
  std::vector<std::string> attachedEvents;          // what they tell, it tells, too
  std::string attributionToken;                     // see Attribution
};

// Steps of which each is told once on this device.
struct FunnelProfile {
  struct Step {
    std::string index, step;
  };
  std::string funnelId;
  std::vector<Step> funnelSteps;
};

struct ParametersCategory {
  std::string name;
  std::vector<std::string> parameters;
};

// content/records/AnalyticsEvents.json
struct EventsContainer {
  bool suppressExceptions = false;  // a value that nobody knows is told as such, else the report fails
  std::string funnelParameter = "funnel_id", funnelStepParameter = "step_id", funnelIndexParameter = "index";
  std::optional<std::vector<std::string>> usedEvents;  // else all
  std::vector<EventProfile> eventProfiles;
  std::vector<FunnelProfile> funnelProfiles;
  std::vector<ParametersCategory> categories;
};

// From a zip archive of tables, as those write them who plan what to measure: Events.csv, Parameters.csv, Funnels.csv,
// FunnelSteps.csv, and ObservableParameters.csv with what the game should know by itself. All providers get them.
EventsContainer ReadEventTables(std::string_view archive);

}  // namespace analytics
