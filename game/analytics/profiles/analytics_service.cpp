/*
 * Sends events that tables describe: a profile names an event's parameters and the providers that
 * get it. SendEvent looks up the profile, fills in the values, delivers them and, for a funnel's
 * event, marks the step as told; SendFunnelEvent checks the step and adds its index before it
 * takes the same path. The marks lie in the device's key-value storage, one JSON text for each
 * funnel, and are read afresh each time, so no copy in memory has to agree with them. Failed
 * checks throw before anything is delivered.
 */
#include "game/analytics/profiles/analytics_service.h"

#include "engine/assets/asset.h"
#include "engine/async/worker.h"
#include "game/analytics/profiles/device_facts.h"
#include "game/foundation/key_value_storage.h"

namespace analytics {

// Without the table the service is there but knows no event, so sending throws until Register adds
// some.
SERVICE(AnalyticsService, [] {
  auto events = LoadNow<EventsContainer>("AnalyticsEvents");
  return std::make_shared<AnalyticsService>(events ? *events : EventsContainer());
})

// ---- the steps that were told: on this device, for good ----

struct FunnelStepsData {
  std::vector<std::string> steps;
};
REFLECT(FunnelStepsData, void, steps)

static std::string KeyOf(const std::string& funnel) { return "funnel_event_pass_mark-" + funnel; }

static std::vector<std::string> CompletedSteps(const std::string& funnel) {
  FunnelStepsData data;
  try {
    if (auto kept = KeyValueStorage().GetString(KeyOf(funnel))) Fill(data, ParseJson(*kept));
  } catch (const std::exception& error) {
    Console::Important("The steps of " + funnel + " can't be read, and begin anew: " + error.what());
  }
  return data.steps;
}
static void Complete(const std::string& funnel, const std::string& step) {
  FunnelStepsData data{CompletedSteps(funnel)};
  if (std::ranges::count(data.steps, step)) return;
  data.steps.push_back(step);
  KeyValueStorage().SetString(KeyOf(funnel), Write(data));
}

std::vector<FunnelCompletionReport> AnalyticsService::GetFunnelsReport() const {
  std::vector<FunnelCompletionReport> reports;
  for (auto& funnel : events.funnelProfiles) reports.push_back({funnel.funnelId, CompletedSteps(funnel.funnelId)});
  return reports;
}
void AnalyticsService::ApplyFunnelCompletionReport(const FunnelCompletionReport& report) {
  auto& funnel = FindFunnel(report.FunnelId);
  for (auto& step : report.CompletedSteps) {
    // An unknown step gets a warning and is marked all the same; an unknown funnel has thrown
    // above. Marks are only added here, so a report can't make a told step untold.
    if (!std::ranges::count(funnel.funnelSteps, step, &FunnelProfile::Step::step))
      Console::Warning("Funnel with id: " + funnel.funnelId + " not contains step: " + step);
    Complete(funnel.funnelId, step);
  }
}
void AnalyticsService::ClearFunnel() {
  for (auto& funnel : events.funnelProfiles) Settings::Delete(KeyOf(funnel.funnelId));
}

// ---- what is known ----

void AnalyticsService::Register(const EventsContainer& more) {
  // Both checks come before the first insert, so a throw leaves the tables as they were.
  for (auto& event : more.eventProfiles)
    if (std::ranges::count(events.eventProfiles, event.eventId, &EventProfile::eventId))
      throw std::invalid_argument("Event profile with id: " + event.eventId + " already registered.");
  for (auto& funnel : more.funnelProfiles)
    if (std::ranges::count(events.funnelProfiles, funnel.funnelId, &FunnelProfile::funnelId))
      throw std::invalid_argument("Funnel profile with id: " + funnel.funnelId + " already registered.");
  auto add = [](auto& to, auto& from) { to.insert(to.end(), from.begin(), from.end()); };
  add(events.eventProfiles, more.eventProfiles);
  add(events.funnelProfiles, more.funnelProfiles);
  add(events.categories, more.categories);
  // Where a list of used events exists, an event outside it counts as unknown, so the new ones
  // must join it.
  if (events.usedEvents)
    for (auto& event : more.eventProfiles) events.usedEvents->push_back(event.eventId);
}

std::vector<EventProfile> AnalyticsService::EventProfiles() const {
  auto used = events.eventProfiles;
  std::erase_if(
      used, [&](auto& event) { return events.usedEvents && !std::ranges::count(*events.usedEvents, event.eventId); });
  return used;
}
const EventProfile& AnalyticsService::Find(const std::string& id) const {
  auto found = std::ranges::find(events.eventProfiles, id, &EventProfile::eventId);
  if (found == events.eventProfiles.end() || (events.usedEvents && !std::ranges::count(*events.usedEvents, id)))
    throw std::invalid_argument("Event with id: " + id + " not registered.");
  return *found;
}
const FunnelProfile& AnalyticsService::FindFunnel(const std::string& id) const {
  auto found = std::ranges::find(events.funnelProfiles, id, &FunnelProfile::funnelId);
  if (found == events.funnelProfiles.end()) throw std::invalid_argument("Funnel with id: " + id + " not registered.");
  return *found;
}

EventParams AnalyticsService::ValuesOf(const EventProfile& profile, const EventParams& values) const {
  EventParams all;
  auto add = [&](const std::vector<std::string>& names) {
    for (auto& name : names) {
      if (all.Find(name)) continue;
      // The game's own value comes first, then a fact of the device, then what was handed in: if
      // GoldAmount is known here, a GoldAmount in `values` goes unused.
      auto value = GetCommonParam(name);
      if (!value) value = GetDeviceFact(name);
      if (auto* own = values.Find(name); own && !value) value = *own;
      auto problem = "Can't resolve parameter: " + name + " for event: " + profile.eventId;
      if (!value && !events.suppressExceptions) throw std::invalid_argument(problem);
      if (!value) Console::Warning(problem + ".");
      // With suppressExceptions a missing value becomes this fixed text, so the event can still go
      // out.
      all.emplace_back(name, value.value_or("value provider not resolved"));
    }
  };
  for (auto& category : events.categories)
    if (std::ranges::count(profile.categories, category.name)) add(category.parameters);
  add(profile.parameters);
  for (auto& [name, value] : values)
    if (!all.Find(name)) all.emplace_back(name, value);
  return all;
}

// ---- sending ----

static const std::string& TextIn(const EventParams& all, const std::string& name) {
  // The reference returned points into `all` and lives no longer than it. A number under this name
  // throws just like a missing value.
  auto* value = all.Find(name);
  auto* text = value ? std::get_if<std::string>(value) : nullptr;
  if (!text) throw std::invalid_argument("A funnel event needs a text in its parameter " + name);
  return *text;
}

void AnalyticsService::SendEvent(const std::string& id, const EventParams& values, Formatter format) {
  if (!IsMainThread())
    return Post([=] {
      // Looked up anew, as the service may have gone by the time this runs. What throws here
      // doesn't reach the first caller.
      if (auto* service = Container::Find<AnalyticsService>()) service->SendEvent(id, values, format);
    });
  // A copy: a listener of OnEventSent that calls Register could move the tables under a reference.
  auto profile = Find(id);
  auto known = AnalyticsController::ProviderIds();
  for (auto& provider : profile.providers)
    if (!std::ranges::count(known, provider))
      throw std::invalid_argument("Provider with id: " + provider + " not registered.");
  auto all = ValuesOf(profile, values);
  // Attached events only add names that are still missing, and their own attachments aren't
  // followed.
  for (auto& other : profile.attachedEvents)
    for (auto& [name, value] : ValuesOf(Find(other), values))
      if (!all.Find(name)) all.emplace_back(name, value);
  std::string funnel, step;
  if (profile.eventType == EventType::Funnel) {
    funnel = FindFunnel(TextIn(all, events.funnelParameter)).funnelId;
    step = TextIn(all, events.funnelStepParameter);
  }
  // Raised before the two checks below, so listeners hear also of a step that was told already and
  // of an event without providers.
  OnEventSent(id);
  if (!funnel.empty() && std::ranges::count(CompletedSteps(funnel), step))
    return Console::Log("[AnalyticsService] " + funnel + " has told of " + step + " already");
  if (profile.providers.empty()) return Console::Warning("Nobody is to get the event " + id + ": it isn't sent");
  AnalyticsController::Deliver(
      id, format ? format(all) : all,
      {.GoesTo = [&](IAnalyticsProvider& provider) { return std::ranges::count(profile.providers, provider.Id()) > 0; },
       .Attribution = {.Token = profile.attributionToken}});
  // Marked after the delivery, so a step whose delivery throws can be told again.
  if (!funnel.empty()) Complete(funnel, step);
}

void AnalyticsService::SendFunnelEvent(const std::string& id, const std::string& funnel, const std::string& step,
                                       const EventParams& values, Formatter format) {
  auto& steps = FindFunnel(funnel).funnelSteps;
  auto found = std::ranges::find(steps, step, &FunnelProfile::Step::step);
  if (found == steps.end())
    throw std::invalid_argument("Step with id: " + step + " not registered in funnel " + funnel + ".");
  EventParams all{{events.funnelParameter, funnel},
                  {events.funnelIndexParameter, found->index},
                  {events.funnelStepParameter, step}};
  for (auto& [name, value] : values) {
    if (all.Find(name)) throw std::invalid_argument("A funnel event tells " + name + " itself");
    all.emplace_back(name, value);
  }
  // Only a profile of type Funnel gets its step marked there; with another type the step would be
  // told every time.
  SendEvent(id, all, format);
}

EventParams AnalyticsService::PackAllToOne(const EventParams& all) {
  JsonObject data;
  // visit keeps the types: a = 1 and b = "x" become the text {"a":1,"b":"x"} under "data".
  for (auto& [name, value] : all) std::visit([&](auto& it) { data[name] = it; }, value);
  return {{"data", Write(Json(std::move(data)))}};
}

}  // namespace analytics
