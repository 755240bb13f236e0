#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/ordered_map.h"

// What players do, for those who want to know. Features send events and know nobody who listens.
namespace analytics {

using EventParams = OrderedMap<std::string, std::string>;

struct IAnalyticsProvider {
  virtual ~IAnalyticsProvider() = default;
  virtual void SendEvent(const std::string& id, const EventParams& params) = 0;
};

// Writes each event into the log. Nothing leaves the device.
struct LogAnalyticsProvider : IAnalyticsProvider {
  void SendEvent(const std::string& id, const EventParams& params) override;
};

struct AnalyticsController {
  // Each event also carries what the features have registered with AddCommonParam. One provider's failure is logged and
  // the next one gets the event. Without providers it is dropped.
  static void SendEvent(const std::string& id, const EventParams& params = {});
  // In place of the one that writes to the log.
  static void SetProviders(std::vector<std::unique_ptr<IAnalyticsProvider>> providers);
  static void SetEnabled(bool isEnabled);
};

// Adds a value that every event tells, such as the player's gold at that moment:
//   static const bool gold = AddCommonParam(3, "GoldAmount", [] { … });
// The number is its place among them. An empty answer leaves it out.
bool AddCommonParam(int place, const char* name, std::function<std::string()> value);

}  // namespace analytics
