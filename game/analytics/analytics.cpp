/*
 * Turns a listed struct into named values and hands them to the providers. SendEvent gathers the
 * common parameters, the struct's fields and the sender's extras, finds the id and passes them to
 * Deliver, which looks for an attribution token and calls one provider after another. The provider
 * list, the switch and the common parameters are shared by the whole program.
 */
#include "game/analytics/analytics.h"

#include "engine/core/convert.h"
#include "engine/core/format.h"
#include "engine/core/json.h"
#include "game/analytics/collector/collector.h"
#include "game/foundation/key_value_storage.h"

namespace analytics {
namespace {

// A local static is made at its first use, so COMMON_PARAM can add to it from other files before
// main, whatever the order of their initialisation. The keys are views: a name must live as long
// as the map, as a literal does.
auto& CommonParams() {
  static std::map<std::string_view, std::function<EventValue()>> params;
  return params;
}

std::vector<std::unique_ptr<IAnalyticsProvider>> theProviders = [] {
  std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<LogAnalyticsProvider>());
  providers.push_back(MakeCollectorProvider());
  return providers;
}();
bool enabled = true;

// EventValue knows four types, so int is widened to 64 bits and float to double. Enums go as text,
// and what has no case here is written out by WriteValue.
EventValue ValueOf(const Field& field, const void* event) {
  const void* value = field.In(const_cast<void*>(event));
  switch (field.type->kind) {
    case ValueType::Bool: return *static_cast<const bool*>(value);
    case ValueType::Int: return std::int64_t{*static_cast<const int*>(value)};
    case ValueType::Long: return *static_cast<const std::int64_t*>(value);
    case ValueType::Float: return double{*static_cast<const float*>(value)};
    case ValueType::Double: return *static_cast<const double*>(value);
    case ValueType::Text:
    case ValueType::Enum: return ToText(*field.type, value);
    default: return WriteValue(*field.type, value);
  }
}

}  // namespace

std::string TextOf(const EventValue& value) {
  return std::visit(
      [](auto& it) -> std::string {
        // The variant is const, so that is what decltype yields for a text; a comparison with
        // plain std::string would not match.
        if constexpr (std::same_as<decltype(it), const std::string&>) return it;
        else return ToText(it);
      },
      value);
}

static void Log(std::string line, const EventParams& params) {
  for (auto& [name, value] : params) line += " " + name + "=" + TextOf(value);
  Console::Log(std::move(line));
}

void LogAnalyticsProvider::SendEvent(const std::string& id, const EventParams& params) {
  Log("[Analytics] " + id, params);
}
void LogAnalyticsProvider::Attribute(const Attribution& attribution, const EventParams&) {
  auto line = "[Attribution] " + attribution.Token;
  if (!attribution.TransactionId.empty())
    line += " " + attribution.TransactionId + " " + NumberText(attribution.Revenue) + " " + attribution.CurrencyCode;
  Log(std::move(line), attribution.PartnerParams);
}

void AnalyticsController::SendEvent(const std::type_info& type, const void* event, const SendOptions& options) {
  // Comes before the type is looked up, so an unlisted struct throws only while somebody listens.
  if (!enabled || theProviders.empty()) return;
  auto* info = FindType(type);
  if (!info) throw std::logic_error("The report " + ShortName(type) + " is not listed");
  EventParams all;
  if (options.WithCommonParams)
    for (auto& [name, tell] : CommonParams()) try {  // what can't be told stops nobody's game
        // Only an empty text is left out; a number 0 or a false is still told.
        if (auto value = tell(); value != EventValue("")) all.emplace_back(name, std::move(value));
      } catch (...) {
        LogCurrentException("analytics");
      }
  // Assigned by name after the common parameters: a field replaces one of the same name, and the
  // sender's extras replace both.
  info->EachField([&](const Field& field) { all[std::string(field.name)] = ValueOf(field, event); });
  for (auto& [name, value] : options.More) all[name] = value;
  constexpr std::string_view ending = "Event";
  auto id = options.Id.empty() ? std::string(info->name) : options.Id;
  // Shortens only the struct's own name. An id chosen by the sender stays whole, even if it ends
  // in "Event".
  if (options.Id.empty() && id.ends_with(ending)) id.resize(id.size() - ending.size());
  Deliver(id, all, options);
}

void AnalyticsController::Deliver(const std::string& id, const EventParams& all, const SendOptions& options) {
  if (!enabled) return;
  // A copy, since the options are const and the token may have to be filled in. The sender's token
  // wins over that of the settings; if neither has one, Attribute isn't called.
  auto attribution = options.Attribution;
  if (attribution.Token.empty())
    attribution.Token = foundation::KeyValueStorage("AttributionTokens").GetString(id).value_or("");
  for (auto& provider : theProviders) {
    // Inside the loop, so a failure costs only this provider the report. If its SendEvent throws,
    // its Attribute is skipped, too.
    try {
      if (options.GoesTo && !options.GoesTo(*provider)) continue;
      provider->SendEvent(id, all);
      if (!attribution.Token.empty()) provider->Attribute(attribution, all);
    } catch (...) {
      LogCurrentException("analytics");
    }
  }
}

void AnalyticsController::SendEvent(const std::type_info& type, const void* event) { SendEvent(type, event, {}); }

void AnalyticsController::SetProviders(std::vector<std::unique_ptr<IAnalyticsProvider>> providers) {
  theProviders = std::move(providers);
}
std::vector<std::string> AnalyticsController::ProviderIds() {
  std::vector<std::string> ids;
  for (auto& provider : theProviders)
    if (!provider->Id().empty()) ids.emplace_back(provider->Id());
  return ids;
}
void AnalyticsController::SetEnabled(bool isEnabled) {
  enabled = isEnabled;
  // The switch is already off here, so nothing new comes in through SendEvent or Deliver while the
  // providers forget what they hold.
  if (!enabled)
    for (auto& provider : theProviders) provider->Forget();
}

bool AnalyticsController::IsEnabled() { return enabled; }

std::optional<EventValue> GetCommonParam(std::string_view name) {
  auto found = CommonParams().find(name);
  // Asks for the value at this moment. Unlike in SendEvent, an exception reaches the caller and an
  // empty text is returned as it is.
  return found == CommonParams().end() ? std::nullopt : std::optional(found->second());
}

bool AddCommonParam(const char* name, std::function<EventValue()> value) {
  // The first one to take a name keeps it; a second one changes nothing and gets false.
  return CommonParams().emplace(name, std::move(value)).second;
}

}  // namespace analytics
