/*
 * Keeps reports in an outbox and posts them in batches, as lines of JSON, to the server in the
 * settings. Add fills the outbox; the loop in Deliver, begun by the constructor, takes a batch,
 * awaits Send and removes the batch once the server has taken or refused it. Without such an
 * answer it stays and is tried again later. A pause of the game saves the outbox and speeds up
 * delivery, and when the game quits the destructor sends what is left.
 */
#include "game/analytics/collector/collector.h"

#include "engine/core/codec.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/net/fetch_file.h"
#include "game/analytics/collector/session.h"
#include "game/foundation/decorated_logger.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/platform/advertising_id.h"
#include "game/platform/release_settings.h"

namespace analytics {

SERVICE(Collector)

namespace {

constexpr auto Version = "1.0.27", MovedTo = "kg-analytics-sdk-url";  // as the server knows them

const DecoratedLogger logger("[Analytics]");

// That of the server, as with all others; the whole one is good, too.
std::string Address() {
  // A setting "host" and a setting "host/" both become "host/v1/events". An empty one stays empty,
  // which the callers take as "no server".
  constexpr std::string_view Path = "/v1/events";
  auto address = platform::ReleaseSetting("Servers.Analytics");
  if (address.empty() || address.ends_with(Path)) return address;
  if (address.ends_with('/')) address.pop_back();
  return address.append(Path);
}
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

// It is there before all who have something to tell, so that it also hears how they end.
AT(Connect, After("Consent"), "Collector", [] {
  if (AnalyticsController::IsEnabled() && !Address().empty()) Get<Collector>();
})

}  // namespace

std::optional<double> RevenueCalculator::TryCalculate(std::string_view currency, double price) {
  static const std::map<std::string_view, double> coins = [] {
    std::map<std::string_view, double> known;
    for (auto* code : {"BIF", "CLP", "DJF", "GNF", "ISK", "JPY", "KMF", "KRW", "PYG", "RWF", "UGX", "VND", "VUV", "XAF",
                       "XOF", "XPF", "UYI"})
      known[code] = 1;
    for (auto* code : {"BHD", "IQD", "JOD", "KWD", "LYD", "OMR", "TND"}) known[code] = 1000;
    for (auto* code : {"CLF", "UYW"}) known[code] = 10'000;
    return known;
  }();
  // Any other three characters pass, and a code that isn't in the table counts in hundredths: 2.5
  // "usd" gives 250, while 1.5 "KWD" gives 1500 and 120 "JPY" stays 120.
  if (currency.size() != 3 || currency.find_first_not_of(' ') == currency.npos) return {};
  auto found = coins.find(ToUpper(currency));
  return price * (found == coins.end() ? 100 : found->second);
}

std::unique_ptr<IAnalyticsProvider> MakeCollectorProvider() { return std::make_unique<CollectorProvider>(); }

Collector::Collector(AnalyticsSession& session, ApplicationEventProvider& application,
                     const platform::AdvertisingIdProvider& ids)
    : session(session), ids(ids) {
  leaving.push_back(application.ApplicationPaused.Subscribe([this](bool isPaused) {
    // Saves on return as well as on leaving; isLeaving is cleared on return, and Deliver goes back
    // to its usual interval.
    outbox.Save();
    isLeaving = isPaused;
  }));
  leaving.push_back(application.ApplicationQuit.Subscribe([this] {
    outbox.Save();
    isClosing = true;
  }));
  Detach(Deliver());
}

// Others tell that the game ends, too: only now is all of it there. The window has gone, so nobody waits for this. A
// game that only begins anew tells it later.
Collector::~Collector() {
  auto url = KeyValueStorage().GetString(MovedTo).value_or("");
  if (url.empty()) url = Address();
  using Clock = std::chrono::steady_clock;
  // Sends batch after batch and blocks meanwhile. The time is checked between batches, and each
  // request gets the same limit for itself. The first answer outside 200 to 299, a redirect
  // included, ends it; what is left is saved below for the next start.
  for (auto end = Clock::now() + LongestFarewell; isClosing && !outbox.IsEmpty() && Clock::now() < end;) {
    auto batch = outbox.First(BatchSize);
    auto request = Pack(batch);
    request.url = url;
    request.timeLimit = static_cast<int>(LongestFarewell.count());
    if (SendAndWait(request).status / 100 != 2) break;
    outbox.Remove(batch);
  }
  outbox.Save();
}

void Collector::Add(const std::string& id, const EventParams& params) {
  // The cedid is made once, here, and stays with the report in the outbox. If a batch goes out
  // twice because its answer got lost, the receiver can tell by it that the report is the same.
  EventData event{.id = id, .createdAtTimestamp = Now(), .sessionId = session.Id(), .cedid = NewGuid()};
  event.nonce = Md5(event.cedid).substr(0, 9);
  event.timeSpent = session.Duration();
  for (auto& [name, value] : params) {
    auto* flag = std::get_if<bool>(&value);
    // Everything becomes text, a bool "1" or "0". LineOf counts on that when it reads the amount
    // and the currency as strings.
    event.parameters.push_back({name, flag ? (*flag ? "1" : "0") : TextOf(value)});
  }
  event.parameters.push_back({"cedid", event.cedid});
  outbox.Add(std::move(event));
}

void Collector::Hurry() {
  // Saved first, so that the reports are kept even if the game ends before Deliver wakes up.
  outbox.Save();
  isHurried = true;
}

Task<> Collector::Deliver() {
  int pause = BatchInterval;
  for (std::size_t size = BatchSize;;) {
    // Whoever leaves may never come back: all that waits goes at once.
    double due = Time::Real() + pause;
    co_await Until([&] {
      // Haste counts only at the usual interval. After a failure the longer pause is kept, or a
      // player who leaves while the server is down would make it ask again without a break.
      return Time::Real() >= due || ((isLeaving || isHurried) && pause == BatchInterval && !outbox.IsEmpty());
    });
    // Cleared before sending, so that a Hurry during the request counts for the next round.
    isHurried = false;
    auto batch = outbox.First(size);
    // With no server the batch counts as taken and is removed below, since nothing is kept without
    // an address.
    auto answer = batch.empty() || Address().empty() ? Answer::Taken : co_await Send(Pack(batch));
    // Failures in a row make it wait 6, 12, 24, 48 and then 64 seconds, and shrink the batch from
    // 40 to 20, 10, 5, 2 and 1. Any answer brings the pause back to 6 at once, but the size only
    // doubles: 2, 4, 8 and so on up to 40.
    pause = answer == Answer::None ? std::min(pause * 2, LongestPause) : BatchInterval;
    // What a slow network doesn't carry in time would never get there as a whole.
    size = answer == Answer::None ? std::max<std::size_t>(size / 2, 1) : std::min(size * 2, BatchSize);
    if (answer == Answer::Refused) logger.Print("The server refuses these reports: they are dropped");
    // Refused reports go, too: they would be refused again and hold up those behind them.
    if (answer != Answer::None) outbox.Remove(batch);
    outbox.Save();
  }
}

std::string Collector::LineOf(const EventData& event) const {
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
                  {"gps_adid", ids.GetId().OkOrEmpty()},
                  {"event_name", event.id},
                  {"created_at", event.createdAtTimestamp},
                  {"sent_at", Now()},
                  {"nonce", event.nonce},
                  {"sid", event.sessionId},
                  {"cedid", event.cedid},
                  {"time_spent", event.timeSpent},
                  {"tracking_enabled", 1},
                  {"tracking_limited", 0}};
  // The pointers lead into told, so this has to be done before told is moved away below. Both must
  // be there. "2.5" and "usd" become currency "USD", revenue 250 and revenue_float 2.5; an amount
  // that is no number or a currency that is no code adds none of the three.
  if (auto *amount = told.if_contains("revenue_amount"), *currency = told.if_contains("revenue_currency");
      amount && currency) {
    double price = 0;
    std::string_view text = amount->get_string(), code = currency->get_string();
    bool isNumber = std::from_chars(text.data(), text.data() + text.size(), price).ec == std::errc();
    if (auto revenue = isNumber ? RevenueCalculator::TryCalculate(code, price) : std::nullopt) {
      line["currency"] = ToUpper(code);
      line["revenue"] = *revenue;
      line["revenue_float"] = price;
    }
  }
  line["publisher_parameters"] = std::move(told);
  return Write(Json(std::move(line)));
}

Request Collector::Pack(const std::vector<EventData>& batch) const {
  Request request{
      .method = Request::Post,
      .headers = {{"Content-Type", "application/x-ndjson"}, {"User-Agent", std::string("kg-analytics-sdk/") + Version}},
      .followRedirects = false};
  // A line break goes between reports, not after the last one.
  for (auto& event : batch) request.body += (request.body.empty() ? "" : "\n") + LineOf(event);
  if (platform::ReleaseSetting("Servers.AnalyticsPacking") == "gzip") {
    request.headers.emplace_back("Content-Encoding", "gzip");
    request.body = Gzip(request.body);
  }
  return request;
}

Task<Collector::Answer> Collector::Send(Request request) {
  KeyValueStorage kept;
  auto known = kept.GetString(MovedTo).value_or(""), url = known.empty() ? Address() : known;
  // One temporary move on the way is enough to clear it: after 301 and then 302 the new address is
  // used this time but not remembered.
  bool isForGood = true;  // all moves so far
  // Five requests at most, so servers that point at each other can't hold it forever.
  for (int hops = 0; hops < 5; ++hops) {
    request.url = url;
    auto response = co_await request.Send();
    int status = response.status;
    if (status >= 200 && status < 300) {
      if (isForGood && url != Address()) kept.SetString(MovedTo, url);
      co_return Answer::Taken;
    }
    bool hasMoved = status == 301 || status == 302 || status == 307 || status == 308;
    // 408 (timeout) and 429 (too many requests) may pass, so they count as no answer and the batch
    // is kept. Other 4xx would come again for the same content. 5xx and failed connections leave
    // the loop by the break below.
    if (!hasMoved && status >= 400 && status < 500 && status != 408 && status != 429) co_return Answer::Refused;
    if (!hasMoved) break;
    isForGood &= status == 301 || status == 308;
    url = response.Header("Location");
  }
  // The remembered address may be out of date; without it the next try begins at the one in the
  // settings.
  if (!known.empty()) kept.SetString(MovedTo, "");  // the next time it is asked where it was at first
  co_return Answer::None;
}

}  // namespace analytics
