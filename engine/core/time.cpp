/*
 * Holds one set of clocks, which Advance moves once a frame and the getters read. Game time grows
 * by the limited and scaled step, real time by the whole one. After SetUtc, UTC and the time since
 * boot follow real time instead of the system's clocks, until Reset.
 */
#include "engine/core/time.h"

#include <time.h>

#include <algorithm>
#include <chrono>
#include <optional>

namespace engine {
namespace {
struct Clocks {
  double now = 0, real = 0;
  float delta = 0, smooth = 0, realDelta = 0, scale = 1;
  std::int64_t frame = 0;
  std::optional<double> utcAtStart;  // of a day that a test has chosen
} clocks;
}  // namespace

double Time::Now() { return clocks.now; }
float Time::Delta() { return clocks.delta; }
float Time::SmoothDelta() { return clocks.smooth; }
double Time::Real() { return clocks.real; }
float Time::RealDelta() { return clocks.realDelta; }
float Time::Scale() { return clocks.scale; }
void Time::SetScale(float scale) { clocks.scale = std::max(0.f, scale); }
std::int64_t Time::Frame() { return clocks.frame; }

double Time::SinceBoot() {
  if (clocks.utcAtStart) return 1000 + clocks.real;
  timespec now;
  clock_gettime(CLOCK_BOOTTIME, &now);
  return now.tv_sec + now.tv_nsec * 1e-9;
}

double Time::UtcExact() {
  if (clocks.utcAtStart) return *clocks.utcAtStart + clocks.real;
  return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
std::int64_t Time::Earliest() { return clocks.utcAtStart ? 0 : BUILT; }
std::int64_t Time::Utc() { return static_cast<std::int64_t>(UtcExact()); }

std::int64_t Time::ToLocal(std::int64_t utc) {
  time_t at = utc;
  tm wall{};
  localtime_r(&at, &wall);
  return timegm(&wall);
}

std::int64_t Time::FromLocal(std::int64_t local) {
  time_t at = local;
  tm wall{};
  gmtime_r(&at, &wall);
  // Lets mktime find out whether summer time holds; the 0 from gmtime_r would claim that it does
  // not.
  wall.tm_isdst = -1;
  return mktime(&wall);
}

void Time::Advance(float seconds) {
  // After a hitch of 0.5 seconds both deltas are 0.1 at scale 1, while real time still gains 0.5.
  clocks.realDelta = std::clamp(seconds, 0.f, .1f);
  clocks.delta = clocks.realDelta * clocks.scale;
  clocks.smooth = clocks.frame ? clocks.smooth * .8f + clocks.delta * .2f : clocks.delta;
  clocks.real += std::max(0.f, seconds);
  clocks.now += clocks.delta;
  ++clocks.frame;
}

void Time::Reset() { clocks = {}; }
// With 5 seconds already run, 100 is kept as 95, so that UtcExact gives 100 now.
void Time::SetUtc(double utc) { clocks.utcAtStart = utc - clocks.real; }

}  // namespace engine
