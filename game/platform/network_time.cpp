/*
 * Finds the current UTC time from web pages, time servers or the device's own clock. RequestTime
 * asks all pages at once, and their tasks share one answer and one count of those still open.
 * DeviceTime instead weighs the clock against values stored at earlier calls. The Connect step
 * picks between the two by the setting and passes the result to the TimeProvider, or reports a
 * failure.
 */
#include "game/platform/network_time.h"

#include <fstream>
#include <sstream>

#include "engine/core/time.h"
#include "engine/net/request.h"
#include "engine/net/time_server.h"
#include "game/foundation/container.h"
#include "game/foundation/dates.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"
#include "game/platform/connection.h"
#include "game/platform/release_settings.h"

namespace platform {
namespace {

using Answer = Completion<std::optional<std::int64_t>>;

constexpr std::string_view TimeServer = "ntp://";

Task<std::optional<std::int64_t>> AskPage(std::string page) {
  // The headers are enough, so no body is requested, and the status is not looked at.
  auto response = co_await Request{.url = page, .method = Request::Head, .timeLimit = TimeLimit}.Send();
  std::string date(response.Header("date"));  // an answer that refuses has one, too
  auto time = ParseDate(date, "%a, %d %b %Y %H:%M:%S GMT");
  if (!time) Console::Important("[NetworkTime] No date: " + (date.empty() ? response.error : date));
  co_return time;
}

Task<> Ask(std::string page, Answer answer, std::shared_ptr<std::size_t> rest) {
  bool isServer = page.starts_with(TimeServer);
  auto time = co_await (isServer ? AskTimeServer(page.substr(TimeServer.size()), TimeLimit) : AskPage(page));
  Console::Important("[NetworkTime] " + page + ": " + (time ? FormatDate(*time, "%Y-%m-%d %H:%M:%S") : "no answer"));
  if (time && *time < Time::Earliest()) time.reset();  // that clock is wrong
  // A time completes the answer without lowering the count, so the failures of the other pages
  // can't bring it to zero afterwards. Only when all have failed does the last one complete it
  // with nothing.
  if (time || --*rest == 0) answer.Complete(time);
}

}  // namespace

Task<std::optional<std::int64_t>> RequestTime(std::vector<std::string> pages) {
  // With no page there would be no task to complete the answer, and the wait would not end.
  if (pages.empty()) co_return std::nullopt;
  Answer answer;
  auto rest = std::make_shared<std::size_t>(pages.size());
  for (auto& page : pages) Detach(Ask(page, answer, rest));
  co_return co_await answer;
}

std::int64_t DeviceTime() {
  KeyValueStorage kept("DeviceClock");
  std::string run;
  std::ifstream("/proc/sys/kernel/random/boot_id") >> run;
  // The start is when the machine booted by its present clock: 1600 after running for 600 makes
  // 1000. Moving the clock moves the start by as much.
  double running = Time::SinceBoot(), start = Time::UtcExact() - running;
  double latest = kept.GetDouble("latest").value_or(0), least = static_cast<double>(Time::Earliest());
  auto asked = kept.GetDouble("asked");
  // If the boot id can't be read, run is empty and never counts as the same run.
  bool isSameRun = !run.empty() && kept.GetString("run") == run && asked && running > *asked + 1;
  double first = isSameRun ? kept.GetDouble("start").value_or(start) : start;
  // The furthest time reached grows with the seconds run since the last call. Say the start was
  // 1000 and the last call came at 595: at 600 the furthest is 1600. A clock now a week ahead has
  // the start 605800, but it is capped at 1600 - 600, so the result stays 1600.
  double furthest = kept.GetDouble("furthest").value_or(0) + (isSameRun ? running - *asked : 0);
  bool wasAhead = start < first && start + running >= least, wasBehind = first + running < latest;
  // Set back by hand and forward again it is believed, too, as far as it was before.
  first = wasAhead || wasBehind ? start : std::max(first, std::min(start, furthest - running));
  double now = first + running;
  if (now < least) now = std::max(latest, least);
  kept.SetString("run", run);
  kept.SetDouble("start", first);
  kept.SetDouble("furthest", std::max(furthest, first + running));
  kept.SetDouble("asked", running);
  // After a clock that was ahead, the latest time must be allowed to go down. Otherwise the next
  // call would take the corrected clock for one that was behind.
  kept.SetDouble("latest", wasAhead ? now : std::max(latest, now));
  return static_cast<std::int64_t>(now);
}

// The setting "Servers.Time" has the pages, with spaces between them. Without any the device has to be believed.
// Who tests the game moves its clock by the setting "DebugTimeShift", in seconds.
AT(Connect, After("Consent"), "Time", []() -> Task<> {
  std::istringstream setting(ReleaseSetting("Servers.Time"));
  std::vector<std::string> pages(std::istream_iterator<std::string>(setting), {});
  std::optional<std::int64_t> time;
  if (pages.empty()) time = DeviceTime();
  else time = co_await RequestTime(std::move(pages));
  if (time) Get<TimeProvider>().SyncTime(*time + KeyValueStorage().GetInt("DebugTimeShift").value_or(0));
  else Get<ConnectionManager>().ReportFail("STT");
})

}  // namespace platform
