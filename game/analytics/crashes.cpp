#include "game/analytics/analytics.h"
#include "game/analytics/collector/collector.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/platform/crash_reporting.h"

// Whoever runs the game hears where it has broken off.
namespace analytics {

struct CrashEvent {
  std::string Report;
};
REFLECT(CrashEvent, void, Report)

AT(Connect, After("CrashReporting"), "Crashes", [] {
  auto& report = Get<platform::CrashReportingController>().Last;
  if (report.empty()) return;
  Send(CrashEvent{report}, {.WithCommonParams = false});  // nobody knows yet who plays
  if (auto* collector = Find<Collector>()) collector->Hurry();
})

}  // namespace analytics
