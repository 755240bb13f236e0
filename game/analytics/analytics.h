#pragma once
#include <functional>
#include <memory>
#include <string>
#include <variant>

#include "engine/core/each.h"
#include "engine/core/ordered_map.h"

// What players do, for those who want to know. Features send reports and know nobody who listens. One is a struct: its
// listed fields are what it tells, and its name without "Event" is its id.
//
//   struct OfferViewEvent { std::string OfferId; int PopupCounter = 0; };
//   REFLECT(OfferViewEvent, void, OfferId, PopupCounter)
//   analytics::Send(OfferViewEvent{.OfferId = id, .PopupCounter = count});
//
// Those who attribute players to advertisements hear of it, too, if they have a name for it: the setting
// "AttributionTokens.OfferView".
namespace analytics {

using EventValue = std::variant<std::string, std::int64_t, double, bool>;
using EventParams = OrderedMap<std::string, EventValue>;
std::string TextOf(const EventValue& value);

// What those are told who find out which advertisement has brought a player, and what it was worth.
struct Attribution {
  std::string Token;          // the report's name there: six letters and digits
  EventParams PartnerParams;  // handed on to whoever has shown the advertisement
  double Revenue = 0;
  std::string CurrencyCode;
  std::string TransactionId;  // one purchase counts once
};

struct IAnalyticsProvider {
  virtual ~IAnalyticsProvider() = default;
  virtual void SendEvent(const std::string& id, const EventParams& params) = 0;
  virtual void Attribute(const Attribution&, const EventParams&) {}  // after SendEvent, if the report has a token
  virtual void Forget() {}                            // what is still on its way: the player doesn't want it to leave
  virtual std::string_view Id() const { return {}; }  // as tables of reports name it (profiles/)
};

// Writes each report into the log. Nothing leaves the device.
struct LogAnalyticsProvider : IAnalyticsProvider {
  void SendEvent(const std::string& id, const EventParams& params) override;
  void Attribute(const Attribution& attribution, const EventParams& params) override;
  std::string_view Id() const override { return "DebugLog"; }
};

struct SendOptions {
  std::string Id;                                     // in place of the struct's name
  EventParams More;                                   // what only the sender knows
  bool WithCommonParams = true;                       // see AddCommonParam
  std::function<bool(IAnalyticsProvider&)> GoesTo{};  // else all of them get it
  analytics::Attribution Attribution;                 // without a token: that of the settings counts
};

struct AnalyticsController {
  // One provider's failure is logged and the next one gets the report. Without providers it is dropped.
  static void SendEvent(const std::type_info& type, const void* event, const SendOptions& options);
  static void SendEvent(const std::type_info& type, const void* event);
  static void Deliver(const std::string& id, const EventParams& all, const SendOptions& options);  // as it stands
  // In place of the usual ones: the log, and the collector if there is one.
  static void SetProviders(std::vector<std::unique_ptr<IAnalyticsProvider>> providers);
  static std::vector<std::string> ProviderIds();  // of those that have one
  static void SetEnabled(bool isEnabled);
  static bool IsEnabled();  // else nobody else is told who plays, either
};

template <class Event>
void Send(const Event& event) {
  AnalyticsController::SendEvent(typeid(Event), &event);
}
template <class Event>
void Send(const Event& event, const SendOptions& options) {
  AnalyticsController::SendEvent(typeid(Event), &event, options);
}

// Adds a value that every report tells, such as the player's gold at that moment:
//   COMMON_PARAM("GoldAmount", [] { … })
// An empty text leaves it out.
bool AddCommonParam(const char* name, std::function<EventValue()> value);
std::optional<EventValue> GetCommonParam(std::string_view name);

}  // namespace analytics

#define COMMON_PARAM(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::analytics::AddCommonParam(__VA_ARGS__);
