/*
 * Compares the results of Format, FormatDuration and NumberText with expected texts, mostly from
 * tables of cases. Two of the tests change numberSigns or pluralForm, which the whole program
 * shares, and put them back at their end. They can rely on getting there because a failed EXPECT
 * lets the test go on.
 */
#include "engine/core/format.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/core/number_signs.h"
#include "engine/core/testing.h"

using namespace engine;

TEST(Formats, ShowValues) {
  // Must come before the table, since the cases are formatted while it is built.
  numberSigns = {};
  struct {
    std::string shown;
    const char* expected;
  } cases[] = {
      {Format("no values, {{braces}}"), "no values, {braces}"},
      {Format("{0}/{1} {0}", 3, "ten"), "3/ten 3"},
      {Format("{{{0}}}", 3), "{3}"},
      {Format("{0} {1}", true, false), "True False"},
      {Format("{0} {1} {2}", .1f, .1, 100000.f), "0.1 0.1 100000"},
      {Format("{0} {1} {2}", -0., 1e20, std::size_t{7}), "0 1e+20 7"},
      {Format("{0,4}|{0,-4}|{1,3}|{1,1}", 12, "яблоко"), "  12|12  |яблоко|яблоко"},
      {Format("{0,4}|", "я"), "   я|"},
      {Format("{0:00} {1:00} {2:00} {3:00}", 1, 12, 123, -5), "01 12 123 -05"},
      {Format("{0:0.00} {1:0.00} {2:00.000}", 1, 2.345f, 1.5), "1.00 2.35 01.500"},
      {Format("{0:F0} {1:F0} {2:F0} {3:F0} {4:F2}", .5, 2.5, -.4, 999.5, 1.005), "1 3 0 1000 1.01"},
      {Format("{0:N1} {1:N0} {2:N0} {3:N0}", 1234567.89, 999, 1000, -1234567), "1,234,567.9 999 1,000 -1,234,567"},
      {Format("{0:N0}", std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808"},
      {Format("{0:0.0} {1:F1}", 1e-7, -1e-7f), "0.0 0.0"},
      {Format("{0:N0} {1:F1}", std::numeric_limits<double>::infinity(), std::nan("")), "inf nan"},
      {Format("{0:00} {1:F1}", "text", true), "text True"},
  };
  for (auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
  // Thousands come first, then decimals: a space that does not break, and a comma.
  numberSigns = {"\u00A0", ","};
  EXPECT_EQ(Format("{0:N2} {0:0.00} {0}", -12345.5), "-12\u00A0345,50 -12345.50 -12345.5") << "only N is for people";
  numberSigns = {};
}

TEST(Formats, ChooseWordsByValue) {
  // The chosen part is itself a pattern: 1200 takes the second one, whose item then adds the
  // comma.
  const char* cups = "{0:plural:one cup|{0:N0} cups}";
  EXPECT_EQ(Format(cups, 1), "one cup");
  EXPECT_EQ(Format(cups, 1200), "1,200 cups");
  EXPECT_EQ(Format(cups, "1"), "one cup");  // bindings pass texts
  // The count 5 asks for form 1, but the only part is number 0, so the index is held to the last
  // one.
  EXPECT_EQ(Format("{0:plural:never mind}", 5), "never mind");

  // A rule with three forms: 1 takes the first, 3 the second and 7 the third.
  auto english = std::exchange(pluralForm, [](double count) { return count == 1 ? 0 : count < 5 ? 1 : 2; });
  for (auto [count, expected] : {std::pair(1, "1 кот"), {3, "3 кота"}, {7, "7 котов"}})
    EXPECT_EQ(Format("{0} {0:plural:кот|кота|котов}", count), expected);
  pluralForm = english;

  const char* who = "{0:choose:0=nobody|True=yes|Hero=she, {1}|{0} guests}";
  EXPECT_EQ(Format(who, 0, "Ina"), "nobody");
  EXPECT_EQ(Format(who, true, "Ina"), "yes");
  EXPECT_EQ(Format(who, "Hero", "Ina"), "she, Ina");
  EXPECT_EQ(Format(who, 8, "Ina"), "8 guests");
  // No part matches 2 and none is there for the rest, so the item is empty.
  EXPECT_EQ(Format("[{0:choose:1=x}]", 2), "[]");
}

TEST(Formats, AMistakeLeavesThePatternAndIsLoggedOnce) {
  // A mistake can also sit inside a chosen part: in {0:plural:{1}|b} the count 1 picks {1}, for
  // which there is no value, and the outer pattern still comes back whole.
  for (const char* pattern :
       {"{", "}", "{0", "{1}", "{}", "{x}", "{-1}", "{0,}", "{0,99999}", "{0:}}", "{0:0.0.0}", "{0:.0}", "{0:F}",
        "{0:F-1}", "{0:N999}", "{0:dd}", "{0:plural:{1}|b}", "{99999999999}"}) {
    ExpectLog("1 values: " + std::string(pattern));
    EXPECT_EQ(Format(pattern, 1), pattern);
    EXPECT_EQ(Format(pattern, 1), pattern);
  }
}

TEST(Formats, ShowDurations) {
  // 93784 seconds are 86400 + 7200 + 184, so one day and two hours are shown and the rest is
  // dropped.
  struct {
    int seconds;
    const char *pattern, *expected;
  } cases[] = {
      {3725, "hh':'mm':'ss", "01:02:05"}, {108000, "hh':'mm':'ss", "06:00:00"},
      {125, "m'м 's'с'", "2м 5с"},        {93784, "d'd 'h'h'", "1d 2h"},
      {3570, "mm\\:ss", "59:30"},         {-5, "mm:ss", "00:00"},
      {1000000, "d' days'", "11 days"},   {5, "s'open", "5open"},
  };
  for (auto& [seconds, pattern, expected] : cases) EXPECT_EQ(FormatDuration(seconds, pattern), expected);
}

TEST(Formats, NumbersReadBack) {
  // Exact equality is meant, from the smallest denormal double to the largest finite one.
  for (double value : {0., 1., -2.5, .1, 1. / 3, 1e-7, 123456789012345.6, 1e22, 5e-324, 1.7976931348623157e308})
    EXPECT_EQ(std::strtod(NumberText(value).c_str(), nullptr), value);
  // Needs the overload for float: widened to double, the same value would show as
  // 0.10000000149011612.
  EXPECT_EQ(NumberText(.1f), "0.1");
  EXPECT_EQ(NumberText(16777216.f), "16777216");
  EXPECT_EQ(NumberText(-2.5), "-2.5");
}
