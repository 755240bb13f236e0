/*
 * Turns a zip archive of CSV tables into an EventsContainer and makes its types known to
 * reflection. Events come before their parameters and funnels before their steps, since the later
 * rows look up the entries that the earlier ones made. A missing table, a short row, a doubled
 * event, an unknown type or a step without its funnel throws, so no half-read container gets out.
 */
#include "game/analytics/profiles/event_profiles.h"

#include "engine/core/codec.h"
#include "engine/core/text.h"
#include "game/analytics/profiles/device_facts.h"
#include "game/foundation/csv.h"

namespace analytics {

REFLECT_ENUM(EventType, Generic, Funnel)
REFLECT(EventProfile, void, eventId, eventType, providers, parameters, categories, attachedEvents, attributionToken)
REFLECT(FunnelProfile::Step, void, index, step)
REFLECT(FunnelProfile, void, funnelId, funnelSteps)
REFLECT(ParametersCategory, void, name, parameters)
REFLECT(EventsContainer, void, suppressExceptions, funnelParameter, funnelStepParameter, funnelIndexParameter,
        usedEvents, eventProfiles, funnelProfiles, categories)

EventsContainer ReadEventTables(std::string_view archive) {
  auto files = Unzip(archive);
  // Rows without their heading, which begins with the column of ids: further on these may be names of parameters. Each
  // cell is without space around it.
  auto table = [&](const std::string& name, std::size_t columns) {
    // The number of columns is a minimum: longer rows pass, which Parameters.csv relies on. Each
    // call asks for one at least, so callers may use row[0] freely.
    auto file = files.find(name);
    if (file == files.end()) throw std::runtime_error("The archive has no " + name);
    auto rows = ParseCsv(file->second);
    for (auto& row : rows) {
      for (auto& cell : row) cell = std::string(Trim(cell));
      if (row.size() < columns) throw std::runtime_error("A line of " + name + " is too short: " + row[0]);
    }
    // Goes by the first cell and not by the position, so no event or funnel can itself be called
    // "id" or "funnel_id". A heading has to pass the length check above as well.
    std::erase_if(rows, [](auto& row) { return row[0] == "id" || row[0] == "funnel_id"; });
    return rows;
  };
  EventsContainer all;
  for (auto& row : table("Events.csv", 4)) {
    if (std::ranges::count(all.eventProfiles, row[0], &EventProfile::eventId))
      throw std::runtime_error("Events.csv has two events " + row[0]);
    if (row[2] != "Generic" && row[2] != "Funnel") throw std::runtime_error(row[0] + " is of no known type: " + row[2]);
    EventProfile event{.eventId = row[0], .eventType = row[2] == "Funnel" ? EventType::Funnel : EventType::Generic};
    event.attributionToken = row[1];
    std::istringstream others(row[3]);
    // Ids are parted by bars, and blank pieces are dropped: "A | | B" attaches A and B.
    for (std::string other; std::getline(others, other, '|');)
      if (auto id = Trim(other); !id.empty()) event.attachedEvents.emplace_back(id);
    // The ids as they are now: a provider set after the reading isn't in the list.
    event.providers = AnalyticsController::ProviderIds();
    all.eventProfiles.push_back(std::move(event));
  }
  for (auto& row : table("Parameters.csv", 1)) {
    auto event = std::ranges::find(all.eventProfiles, row[0], &EventProfile::eventId);
    // Parameters of an event that Events.csv lacks are passed over, whereas a step of an unknown
    // funnel is an error.
    if (event == all.eventProfiles.end()) continue;
    // Cell 0 is the event's id. Blank cells are skipped, since they appear wherever a row is
    // shorter than the widest one.
    for (std::size_t i = 1; i < row.size(); ++i)
      if (!row[i].empty()) event->parameters.push_back(row[i]);
  }
  for (auto& row : table("Funnels.csv", 1)) all.funnelProfiles.push_back({.funnelId = row[0]});
  for (auto& row : table("FunnelSteps.csv", 3)) {
    auto funnel = std::ranges::find(all.funnelProfiles, row[0], &FunnelProfile::funnelId);
    if (funnel == all.funnelProfiles.end()) throw std::runtime_error("Funnels.csv has no funnel " + row[0]);
    // Steps stay in the order of their rows; the index is kept as text, so "01" is told as "01".
    funnel->funnelSteps.push_back({row[1], row[2]});
  }
  for (auto& row : table("ObservableParameters.csv", 1))
    if (!GetCommonParam(row[0]) && !GetDeviceFact(row[0]))
      Console::Warning("The game doesn't tell " + row[0] + " by itself: whoever sends a report must");
  return all;
}

}  // namespace analytics
