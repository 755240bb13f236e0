/*
 * Turns seconds into UTC text and back, where ParseDate checks its own result through FormatDate.
 */
#include "game/foundation/dates.h"

#include <time.h>

namespace foundation {

std::string FormatDate(std::int64_t seconds, const char* pattern) {
  time_t at = seconds;
  tm date{};
  gmtime_r(&at, &date);
  char text[100];
  return {text, strftime(text, sizeof text, pattern, &date)};
}

std::optional<std::int64_t> ParseDate(const std::string& text, const char* pattern) {
  tm date{};
  date.tm_mday = 1;  // for patterns without a day
  const char* end = strptime(text.c_str(), pattern, &date);
  if (!end || *end) return std::nullopt;
  std::int64_t seconds = timegm(&date);
  // timegm rolls 2026.02.30 over to 2026.03.02, which is not the text given, so it is refused.
  if (FormatDate(seconds, pattern) != text) return std::nullopt;
  return seconds;
}

}  // namespace foundation
