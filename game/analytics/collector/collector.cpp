#include "game/analytics/collector/collector.h"

#include "engine/core/codec.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/net/request.h"
#include "game/analytics/collector/session.h"
#include "game/foundation/decorated_logger.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/platform/advertising_id.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"

namespace analytics {

SERVICE(Collector)

namespace {

constexpr auto Version = "1.0.27", MovedTo = "kg-analytics-sdk-url";  // as the server knows them

const DecoratedLogger logger("[Analytics]");

std::string Address() { return platform::ReleaseSetting("Servers.Analytics"); }
bool IsSafe(const std::string& url) { return platform::RequestManager(url).HasAddress(); }
std::int64_t Now() { return static_cast<std::int64_t>(Time::UtcExact() * 1000); }

struct CollectorProvider : IAnalyticsProvider {
  std::string_view Id() const override { return "Korvitel"; }
  void SendEvent(const std::string& id, const EventParams& params) override {
    if (!Address().empty()) Get<Collector>().Add(id, params);
  }
  void Forget() override {
    if (!Address().empty()) Get<Collector>().Forget();
  }
};

std::string LineOf(const EventData& event) {
  JsonObject told;
  for (auto& [key, value] : event.parameters) told[key] = value;
  JsonObject line{{"activity_kind", "event"},
                  {"adid", Device::Id()},
                  {"app_token", platform::ReleaseSetting("Servers.AnalyticsKey")},
                  {"app_id", Device::ApplicationId()},
                  {"app_name", Device::ApplicationId()},
                  {"app_version", Device::Version()},
                  {"app_version_short", Device::Version()},
                  {"sdk_version", Version},
                  {"os_name", "android"},
                  {"store", "google"},
                  {"android_id", Device::Id()},
                  {"gps_adid", Get<platform::AdvertisingIdProvider>().GetId().OkOrEmpty()},
                  {"event_name", event.id},
                  {"created_at", event.createdAtTimestamp},
                  {"sent_at", Now()},
                  {"nonce", event.nonce},
                  {"sid", event.sessionId},
                  {"cedid", event.cedid},
                  {"time_spent", event.timeSpent},
                  {"tracking_enabled", 1},
                  {"tracking_limited", 0}};
  line["publisher_parameters"] = std::move(told);
  return Write(Json(std::move(line)));
}

// It is there before all who have something to tell, so that it also hears how they end.
AT(Connect, After("Consent"), "Collector", [] {
  if (AnalyticsController::IsEnabled() && !Address().empty()) Get<Collector>();
})

}  // namespace

std::unique_ptr<IAnalyticsProvider> MakeCollectorProvider() { return std::make_unique<CollectorProvider>(); }

Collector::Collector(AnalyticsSession& session, ApplicationEventProvider& application) : session(session) {
  leaving.push_back(application.ApplicationPaused.Subscribe([this](bool isPaused) {
    outbox.Save();
    isLeaving = isPaused;
  }));
  leaving.push_back(application.ApplicationQuit.Subscribe([this] { outbox.Save(); }));
  Detach(Deliver());
}

void Collector::Add(const std::string& id, const EventParams& params) {
  EventData event{.id = id, .createdAtTimestamp = Now(), .sessionId = session.Id(), .cedid = NewGuid()};
  event.nonce = Md5(event.cedid).substr(0, 9);
  event.timeSpent = session.Duration();
  for (auto& [name, value] : params) {
    auto* flag = std::get_if<bool>(&value);
    event.parameters.push_back({name, flag ? (*flag ? "1" : "0") : TextOf(value)});
  }
  event.parameters.push_back({"cedid", event.cedid});
  outbox.Add(std::move(event));
}

Task<> Collector::Deliver() {
  for (int pause = BatchInterval;;) {
    // Whoever leaves may never come back: all that waits goes at once.
    double due = Time::Real() + pause;
    co_await Until([&] { return Time::Real() >= due || (isLeaving && pause == BatchInterval && !outbox.IsEmpty()); });
    auto batch = outbox.First(BatchSize);
    auto answer = batch.empty() || Address().empty() ? Answer::Taken : co_await Send(batch);
    pause = answer == Answer::None ? std::min(pause * 2, LongestPause) : BatchInterval;
    if (answer == Answer::Refused) logger.Print("The server refuses these reports: they are dropped");
    if (answer != Answer::None) outbox.Remove(batch);
    outbox.Save();
  }
}

Task<Collector::Answer> Collector::Send(std::vector<EventData> batch) {
  std::string lines;
  for (auto& event : batch) lines += (lines.empty() ? "" : "\n") + LineOf(event);
  KeyValueStorage kept;
  auto known = kept.GetString(MovedTo).value_or(""), url = known.empty() ? Address() : known;
  bool isForGood = true;  // all moves so far
  for (int hops = 0; hops < 5 && IsSafe(url); ++hops) {
    auto response = co_await Request{.url = url,
                                     .method = Request::Post,
                                     .headers = {{"Content-Type", "application/x-ndjson"},
                                                 {"User-Agent", std::string("kg-analytics-sdk/") + Version}},
                                     .body = lines,
                                     .followRedirects = false}
                        .Send();
    int status = response.status;
    if (status >= 200 && status < 300) {
      if (isForGood && url != Address()) kept.SetString(MovedTo, url);
      co_return Answer::Taken;
    }
    bool hasMoved = status == 301 || status == 302 || status == 307 || status == 308;
    if (!hasMoved && status >= 400 && status < 500 && status != 408 && status != 429) co_return Answer::Refused;
    if (!hasMoved) break;
    isForGood &= status == 301 || status == 308;
    url = response.Header("Location");
  }
  if (!known.empty()) kept.SetString(MovedTo, "");  // the next time it is asked where it was at first
  co_return Answer::None;
}

}  // namespace analytics
