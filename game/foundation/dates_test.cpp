/*
 * Checks both directions over one table: texts that must survive the round trip, and texts that
 * must be refused.
 */
#include "game/foundation/dates.h"

#include <gtest/gtest.h>

using namespace foundation;

TEST(Dates, AreWrittenAndReadExactly) {
  struct Case {
    const char *pattern, *text;
    std::optional<std::int64_t> seconds;
  };
  // The second before 1970 is -1 and valid, so a refusal has to be an empty optional, not a
  // special number.
  for (auto [pattern, text, seconds] : std::initializer_list<Case>{
           {GeneralDate, "1/5/2026 9:05:31 PM", 1767647131},
           {GeneralDate, "12/31/1969 11:59:59 PM", -1},
           {"%Y-%m-%d/%H:%M:%S", "2021-03-22/07:00:00", 1616396400},
           {"%a, %d %b %Y %H:%M:%S GMT", "Mon, 22 Mar 2021 07:00:00 GMT", 1616396400},
           {"%Y.%m", "2026.02", 1769904000},
           {"%Y.%m.%d", "2026.2.3", {}},
           {"%Y.%m.%d", "2026.02.30", {}},
           {"%Y.%m.%d", "2026.02.03 ", {}},
           {"%Y.%m.%d", "", {}},
       }) {
    EXPECT_EQ(ParseDate(text, pattern), seconds) << text;
    // A refused text has no seconds to write.
    if (seconds) EXPECT_EQ(FormatDate(*seconds, pattern), text);
  }
}
