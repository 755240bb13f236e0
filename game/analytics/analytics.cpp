#include "game/analytics/analytics.h"

namespace analytics {
namespace {

struct CommonParam {
  const char* name;
  std::function<std::string()> value;
};
std::multimap<int, CommonParam>& CommonParams() {
  static std::multimap<int, CommonParam> params;
  return params;
}

std::vector<std::unique_ptr<IAnalyticsProvider>> theProviders = [] {
  std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<LogAnalyticsProvider>());
  return providers;
}();
bool enabled = true;

}  // namespace

void LogAnalyticsProvider::SendEvent(const std::string& id, const EventParams& params) {
  std::string line = "[Analytics] " + id;
  for (auto& [name, value] : params) line += " " + name + "=" + value;
  Console::Log(std::move(line));
}

void AnalyticsController::SendEvent(const std::string& id, const EventParams& params) {
  if (!enabled || theProviders.empty()) return;
  EventParams all;
  for (auto& [place, param] : CommonParams())
    if (auto value = param.value(); !value.empty()) all.emplace_back(param.name, std::move(value));
  for (auto& [name, value] : params) all[name] = value;
  for (auto& provider : theProviders) try {
      provider->SendEvent(id, all);
    } catch (...) {
      LogCurrentException("analytics");
    }
}

void AnalyticsController::SetProviders(std::vector<std::unique_ptr<IAnalyticsProvider>> providers) {
  theProviders = std::move(providers);
}
void AnalyticsController::SetEnabled(bool isEnabled) { enabled = isEnabled; }

bool AddCommonParam(int place, const char* name, std::function<std::string()> value) {
  CommonParams().emplace(place, CommonParam{name, std::move(value)});
  return true;
}

}  // namespace analytics
