/*
 * Checks that text is measured and cut in characters or 16-bit units and not in bytes, and that
 * repair and change of case go character by character.
 */
#include "engine/core/text.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Texts, AreCountedAndCutByCharacter) {
  std::string text = "aя画🎨!";
  EXPECT_EQ(CodePoints(text), 5u);
  // 🎨 lies beyond U+FFFF and takes two units, the other four characters one each: 4 + 2 = 6.
  EXPECT_EQ(Utf16Length(text), 6u);
  EXPECT_EQ(Utf16Length(FirstUtf16(text, 3)), 3u);
  EXPECT_EQ(FirstCodePoints(text, 0), "");
  EXPECT_EQ(FirstCodePoints(text, 2), "aя");
  EXPECT_EQ(FirstCodePoints(text, 4), "aя画🎨");
  EXPECT_EQ(FirstCodePoints(text, 9), text);
}

TEST(Texts, WhatIsNoUtf8IsReplacedAndNothingElse) {
  // Bytes that could still begin a character share one mark, others get one each: F0 9F 8E gives
  // one, E0 80 80 three.
  struct {
    const char *text, *repaired;
  } cases[] = {
      {"\x7F ß ࠀ \uFFFF 𐀀 \U0010FFFF", "\x7F ß ࠀ \uFFFF 𐀀 \U0010FFFF"},
      {"a\xFFz", "a\uFFFDz"},
      {"\x80\xC0\xAF", "\uFFFD\uFFFD\uFFFD"},            // overlong
      {"\xE0\x80\x80", "\uFFFD\uFFFD\uFFFD"},            // overlong
      {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},            // half of a pair
      {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},  // beyond the last
      {"\xF0\x9F\x8E", "\uFFFD"},                        // cut off
      {"\xE7\x94я", "\uFFFDя"},                          // cut off within
  };
  for (auto& [text, repaired] : cases) EXPECT_EQ(RepairText(text), repaired);
}

TEST(Texts, ChangeCaseInAllLanguagesOfTheGame) {
  EXPECT_EQ(ToUpper("straße, Über ça çà ñandú žluťoučký"), "STRAßE, ÜBER ÇA ÇÀ ÑANDÚ ŽLUŤOUČKÝ");
  EXPECT_EQ(ToUpper("ещё ёж щука ÿ画가i"), "ЕЩЁ ЁЖ ЩУКА Ÿ画가I");
  EXPECT_EQ(ToLower("ЕЩЁ ÄÖÜ ÀÉÎÕ ΑΩ I"), "ещё äöü àéîõ αω i");
}
