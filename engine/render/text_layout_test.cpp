/*
 * Tests line breaks, shrinking, tags, links and the choice of fonts through the public calls of
 * TextLayout. The fixture opens the content once, by a relative path, so the tests have to run in
 * the directory that holds build. Most break tests go through Lines, which sums up a layout as
 * glyph counts and so needs no coordinates.
 */
#include "engine/render/text_layout.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"

using namespace engine;

namespace {

// How many glyphs each line has, when the room is as wide as `wide`. Of the letters fi and ff there is one for both.
std::string Lines(std::string_view text, std::string_view wide, TextFormat format = {}) {
  TextLayout layout;
  layout.Set(wide, format);
  // The room is measured from a sample text, so the expected breaks don't rest on a width in
  // numbers.
  float width = layout.Width();
  layout.Set(text, format);
  layout.Arrange({0, 0, width, 0}, {0, 1});
  std::string counts;
  int count = 0;
  for (std::size_t i = 0; i < layout.Glyphs().size(); ++i) {
    ++count;
    // Lines of size 34 are 42.5 apart, so a step of more than 10 is a new line, while small shifts
    // between fonts are not. Blanks make no glyphs and aren't counted.
    if (i + 1 == layout.Glyphs().size() || layout.Glyphs()[i + 1].at.y < layout.Glyphs()[i].at.y - 10)
      counts += std::to_string(std::exchange(count, 0)) + " ";
  }
  return counts;
}

struct TextLayouts : testing::Test {
  static void SetUpTestSuite() { Catalogue::Open("build/content"); }
};

}  // namespace

TEST_F(TextLayouts, LinesEndWhereTheLanguageAllows) {
  // In チョコレートケーキ four letters would fit, but ー may not begin a line and takes レ down with it, then
  // ケ in the same way: 3 3 3. The second line of "C'est fini !" counts 4, as fi is one glyph.
  struct {
    const char *text, *wide, *lines;
  } cases[] = {
      {"one two three", "one two", "6 5 "},
      {"one\n\ntwo", "one two", "3 3 "},
      {"well-known fact", "well-kno", "5 5 4 "},
      {"minus -5 and 3-4", "minus -", "5 5 3 "},
      {"Quoi ? Non", "Quoi", "4 1 3 "},        // too narrow for both: cut, not refused
      {"C'est fini !", "C'est fini", "5 4 "},  // the mark takes its word along
      {"Donaudampfschiff", "Donaudampf", "10 5 "},
      {"港口的颜色都不见了", "港口的颜", "4 4 1 "},
      {"港口的颜，都不见了", "港口的颜", "3 4 2 "},  // no line begins with a comma
      {"港口的「颜」都不见", "港口的「", "3 4 2 "},  // nor ends with an opening bracket
      {"チョコレートケーキ", "チョコレ", "3 3 3 "},
      {"ミラがちょっと", "ミラがち", "3 4 "},
      {"하나도 남지 않았어", "하나도 남", "3 2 3 "},  // Korean words stay whole
      {"Level 5 港口", "Level 5 港", "7 1 "},
  };
  for (auto& [text, wide, lines] : cases) EXPECT_EQ(Lines(text, wide), lines) << text;
}

TEST_F(TextLayouts, LinesAreOfLikeLength) {
  // Filling the first line would give 17 and 8 glyphs. Narrowing while there are still two lines
  // moves Keep down: 13 and 12. In the second case ShrinkBeforeWrap = 1 makes the sentence wrap
  // rather than shrink.
  EXPECT_EQ(Lines("Where the Woods Keep the Light", "Where the Woods Keep", {.Fit = true}), "13 12 ");
  EXPECT_EQ(
      Lines("There are no wrong ones. I checked.", "There are no wrong ones. I ", {.Fit = true, .ShrinkBeforeWrap = 1}),
      "15 14 ");
}

TEST_F(TextLayouts, ShrinksALittleBeforeItWraps) {
  TextLayout layout;
  TextFormat format{.Size = 40, .Fit = true};
  layout.Set("Paint again", format);
  float width = layout.Width(), height = layout.Height(0);
  // Tells whether the text has wrapped, by its last glyph lying lower than its first, and the size
  // it is drawn in.
  auto arrange = [&](float wide, float high) {
    layout.Arrange({0, 0, wide, high}, {0, 1});
    return std::pair(layout.Glyphs().back().at.y < layout.Glyphs().front().at.y - 10, layout.Glyphs().front().size);
  };
  EXPECT_EQ(arrange(width, height), std::pair(false, 40.f));
  // 0.8 is above the 0.75 of ShrinkBeforeWrap, so it stays on one line at 40 * 0.8 = 32, though
  // there is height for more lines.
  auto [wrapped, size] = arrange(width * .8f, height * 3);
  EXPECT_FALSE(wrapped);
  EXPECT_NEAR(size, 32, .1f);
  // 0.7 is below 0.75, and two lines fit at full size.
  EXPECT_EQ(arrange(width * .7f, height * 3), std::pair(true, 40.f));
  // One line is 50 high, so the room has 75. Two lines need 100 at size 40 and fit at 30; the
  // search comes near that in steps, hence the tolerance.
  std::tie(wrapped, size) = arrange(width * .7f, height * 1.5f);  // two lines, each lower
  EXPECT_TRUE(wrapped);
  EXPECT_NEAR(size, 30, .5f);
  // Stops at the least size even though the text doesn't fit.
  EXPECT_EQ(arrange(10, 10).second, format.LeastSize);

  format.Size = 25;  // so near the least size that it can't shrink to 75%
  layout.Set("Paint again", format);
  // 20 / 25 is 0.8, more than the 0.78 that a single line would need, so it wraps and keeps its
  // size.
  EXPECT_EQ(arrange(layout.Width() * .78f, height * 2), std::pair(true, 25.f));
}

TEST_F(TextLayouts, TagsChangeTheirLettersAndWhatIsNoneIsText) {
  TextLayout layout;
  // Returns a copy, so glyphs from one call outlast the next Set.
  auto glyphs = [&](std::string_view text) {
    layout.Set(text, {.Size = 40});
    layout.Arrange({}, {});
    return layout.Glyphs();
  };
  auto all = glyphs("a<b>b<size=20>c</size></b><COLOR=#FF000080>d</color><i><size=50%>e");
  ASSERT_EQ(all.size(), 5u);
  EXPECT_TRUE(!all[0].bold && all[1].bold && all[2].bold && !all[3].bold);
  // 50% of 40 is 20, and </size> goes back to 40.
  EXPECT_TRUE(all[2].size == 20 && all[3].size == 40 && all[4].size == 20 && all[4].slanted);
  EXPECT_EQ(all[3].color, (Color{1, 0, 0, 128 / 255.f}));
  EXPECT_LT(all[2].color.a, 0);
  // Nothing here is a valid tag, so all characters but the blanks show: 3 + 4 + 3 + 12 + 7 = 29.
  EXPECT_EQ(glyphs("1<2 </b> <3> <color=blau> <size=>").size(), 29u);
}

TEST_F(TextLayouts, LinksKnowWhereTheyAreOnEachLine) {
  TextLayout layout;
  layout.Set("Read the <link=terms>terms of use</link> now", {.Size = 40});
  float width = layout.Width();
  // 0.6 of the width forces a break inside the link.
  layout.Arrange({-width / 2, 0, width * .6f, 200}, {0, 1});
  ASSERT_EQ(layout.Links().size(), 1u);
  auto& link = layout.Links()[0];
  EXPECT_EQ(link.id, "terms");
  ASSERT_EQ(link.places.size(), 2u);
  EXPECT_GT(link.places[0].x, 0 - width / 2 + 50);
  EXPECT_EQ(link.places[1].x, -width / 2);
  EXPECT_EQ(link.places[0].Max().y, 200);
  // Each rectangle is as high as its line, so the two touch.
  EXPECT_EQ(link.places[1].Max().y, link.places[0].y);
}

TEST_F(TextLayouts, NoTitleIsWrittenInCursiveCyrillic) {
  TextLayout layout;
  layout.Set("2 дня", {.Font = "Comfortaa-Bold"});
  layout.Arrange({}, {});
  // The digit changes its font as well: the choice is made for the text as a whole, not for each
  // letter.
  for (auto& glyph : layout.Glyphs()) EXPECT_EQ(glyph.font, &Font::Named("Manrope-ExtraBold"));
}

TEST_F(TextLayouts, EveryLanguageFindsItsLetters) {
  const char* languages[][2] = {{"en", "“Hello”, it’s 5 – 3…"},    {"ru", "Съешь ещё этих мягких французских булок №1"},
                                {"zh-Hant", "「骨」——直接，變！"}, {"zh-Hans", "“骨”——直接，变！"},
                                {"ja", "チョコレート、ぜんぶ。"},  {"de", "„Größe“ ÄÖÜẞ"},
                                {"fr", "« Œuvre naïve » ÇÉÈÊ"},    {"pt-BR", "ações não órfãs"},
                                {"es", "¿Qué? ¡Año! ªº"},          {"it", "perché città"},
                                {"ko", "갤러리 “봐,” 뷁"}};
  std::uint32_t bone[2] = {};
  for (auto& [language, text] : languages)
    for (auto* font : {"Comfortaa-Bold", "Manrope-Bold", "Manrope-ExtraBold"}) {
      // Has to come before Set, which reads the language when it shapes.
      TextLayout::SetLanguage(language);
      TextLayout layout;
      layout.Set(text, {.Font = font});
      layout.Arrange({}, {});
      for (auto& glyph : layout.Glyphs()) EXPECT_NE(glyph.id, 0u) << language << " " << font;
      if (std::string_view(language).starts_with("zh"))
        bone[language == std::string_view("zh-Hans")] = layout.Glyphs()[1].id;
    }
  EXPECT_NE(bone[0], bone[1]);  // drawn differently in Taiwan
  // The language is shared by all layouts, so tests that run later need it put back.
  TextLayout::SetLanguage("en");
}
