/*
 * Checks glyphs through the page they are drawn on: a test gets a glyph's number from the shaper,
 * has Font::Place put it on the page, and may read single texels back from the shared texture's
 * pixels. Fonts, page and clock outlive a test. The one that moves the clock therefore sets it
 * back.
 */
#include "engine/render/font.h"

#include <gtest/gtest.h>
#include <hb.h>

#include <cstring>

#include "engine/assets/catalogue.h"
#include "engine/core/time.h"
#include "engine/render/player.h"

using namespace engine;

namespace {

// Glyph numbers differ from font to font; 0, the missing glyph, comes back when the font lacks the
// sign.
std::uint32_t GlyphOf(const Font& font, char32_t character) {
  hb_codepoint_t glyph = 0;
  hb_font_get_nominal_glyph(font.Shaper(), character, &glyph);
  return glyph;
}

// What the page says about a point of a glyph, in em from its foot.
float DistanceAt(const GlyphPlace& place, Vec2 point) {
  Vec2 at = place.origin + point * place.scale;
  _Float16 value;
  // Texels lie row by row with two bytes each; the copy turns them into a half float without a
  // misaligned or mistyped read.
  std::memcpy(&value, &GlyphPage::Texture()->Pixels()[(ToInt(at.y) * GlyphPage::Size + ToInt(at.x)) * 2], 2);
  return static_cast<float>(value);
}

struct Fonts : testing::Test {
  static void SetUpTestSuite() { Catalogue::Open("build/content"); }
};

}  // namespace

TEST_F(Fonts, ThePageHoldsTheDistanceToTheOutline) {
  const Font& font = Font::Named("Manrope-Bold");
  GlyphPlace stem = font.Place(GlyphOf(font, 'l'));  // an upright rectangle
  float middle = (stem.min.x + stem.max.x) / 2, half = (stem.max.x - stem.min.x) / 2, texel = 1 / stem.scale;
  EXPECT_NEAR(DistanceAt(stem, {middle, .3f}), half, texel);
  EXPECT_NEAR(DistanceAt(stem, {stem.max.x + .1f, .3f}), -.1f, texel);
  // Left by .06 and down by .08 is .1 from the corner: the root of .0036 + .0064.
  EXPECT_NEAR(DistanceAt(stem, {stem.min.x - .06f, stem.min.y - .08f}), -.1f, texel);  // from the corner
}

TEST_F(Fonts, OverlappingShapesLeaveNoSeam) {
  const Font& font = Font::Named("Manrope-ExtraBold");
  GlyphPlace place = font.Place(GlyphOf(font, U'œ'));
  // Along the middle bar, from the bowl of the o to that of the e.
  float y = (place.min.y + place.max.y) / 2, width = place.max.x - place.min.x;
  // A seam inside the bar would show as a distance near 0.
  for (float x = .45f; x < .6f; x += .01f) EXPECT_GT(DistanceAt(place, {place.min.x + width * x, y}), .015f) << x;
}

TEST_F(Fonts, ANewGlyphChangesNothingThatShowsOthers) {
  const Font& font = Font::Named("Manrope-Bold");
  font.Place(GlyphOf(font, 'l'));
  Change last = Player::LastChange(*GlyphPage::Texture());
  GlyphPlace fresh = font.Place(GlyphOf(font, U'Ж'));
  EXPECT_GT(DistanceAt(fresh, (fresh.min + fresh.max) * .5f), 0);
  EXPECT_EQ(Player::LastChange(*GlyphPage::Texture()), last) << "a room with signs would be drawn anew";
}

TEST_F(Fonts, AFullPageIsBegunAnewInTheNextFrame) {
  const Font& font = Font::Named("Signs");
  std::uint32_t version = GlyphPage::Version(), first = GlyphOf(font, U'一');
  // Glyphs go on in order until Place answers a scale of 0, taken here as a full page.
  std::uint32_t glyph = first;
  while (font.Place(glyph).scale > 0 && glyph < first + 5000) ++glyph;
  EXPECT_GT(glyph, first + 500);
  EXPECT_GT(font.Place(first).scale, 0);  // stays for the rest of this frame
  EXPECT_EQ(GlyphPage::Version(), version);
  Time::Advance(.02f);
  EXPECT_NE(GlyphPage::Version(), version);
  // The glyph that found no room before fits now.
  EXPECT_GT(font.Place(glyph).scale, 0);
  Time::Reset();
}
