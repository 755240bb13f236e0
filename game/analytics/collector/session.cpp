/*
 * Decides whether a start or a return goes on with the last session or begins a new one, by the
 * time that was last kept. That time is written on pause, on quitting and every 60 seconds, so
 * after a break-off it is about a minute old at most. Come has to compare it before Keep renews
 * it.
 */
#include "game/analytics/collector/session.h"

#include "engine/core/codec.h"
#include "engine/core/time.h"
#include "game/foundation/key_value_storage.h"

namespace analytics {

SERVICE(AnalyticsSession)
REFLECT(AnalyticsSession::Data, void, sessionId, reportTime, sessionStartTime)

constexpr auto Key = "session-watcher-data";

AnalyticsSession::AnalyticsSession(ApplicationEventProvider& application) {
  try {
    if (auto kept = KeyValueStorage().GetString(Key)) Fill(data, ParseJson(*kept));
  } catch (const std::exception& error) {
    Console::Important("The last session can't be read: " + std::string(error.what()));
  }
  Come();
  leaving.push_back(application.ApplicationPaused.Subscribe([this](bool isPaused) { isPaused ? Keep() : Come(); }));
  leaving.push_back(application.ApplicationQuit.Subscribe([this] { Keep(); }));
  Detach(KeepOften());
}

void AnalyticsSession::Come() {
  // Exactly 1800 seconds away still go on with the session, 1801 begin a new one.
  if (data.sessionId.empty() || Time::Utc() - data.reportTime > AllowedGap) data = {NewGuid(), 0, Time::Utc()};
  Keep();
}
void AnalyticsSession::Keep() {
  data.reportTime = Time::Utc();
  KeyValueStorage().SetString(Key, Write(data));
}
Task<> AnalyticsSession::KeepOften() {
  while (true) {
    co_await DelayReal(UpdateInterval);
    Keep();
  }
}
int AnalyticsSession::Duration() const {
  return static_cast<int>(std::max<std::int64_t>(0, Time::Utc() - data.sessionStartTime));
}

}  // namespace analytics
