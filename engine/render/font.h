#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <unordered_map>

#include "engine/core/math.h"
#include "engine/render/texture.h"

struct hb_font_t;

namespace engine {

// Where a glyph lies on the page of glyphs: a point p, in em from where the glyph is set down, is the texel
// origin + p * scale.
struct GlyphPlace {
  Vec2 min, max;  // around the outline, in em
  Vec2 origin;
  float scale = 0;  // 0 for blanks
};

// One weight of a typeface. Lengths are in em.
class Font {
public:
  // By its key, the name of its file without the ending.
  static const Font& Named(std::string_view name);
  // Chinese, Japanese and Korean, and whatever else the others lack. What no text of the game's own needs lies in fonts
  // of its own, perhaps still on a server: it comes by itself, and Version tells that texts have to be set again.
  static const Font& Eastern(char32_t sign);
  static std::uint32_t Version();
  // This one, or another where this one has only cursive Cyrillic, in which д reads as g: the whole text changes.
  const Font& For(std::u32string_view text) const;

  bool Has(char32_t character) const;
  GlyphPlace Place(std::uint32_t glyph) const;  // puts it on the page when it is not there
  float Middle() const { return middle; }       // of a line, above its baseline
  bool IsEastern() const { return eastern; }
  hb_font_t* Shaper() const { return shaper; }

  static constexpr int Em = 1 << 14;  // in the shaper's units

private:
  explicit Font(std::string_view name);
  float Scale(std::uint32_t glyph) const;  // texels an em
  hb_font_t* shaper;
  float middle;
  bool eastern, cursive;
  std::array<std::uint32_t, 10> digits{};
  mutable std::unordered_map<std::uint32_t, GlyphPlace> places;
  mutable std::uint32_t version = 0;
};

// The picture of all glyphs in use. It holds distances to their outlines, in em, positive inside, so that they stay
// sharp at every size and can be grown, outlined and blurred.
//
// Vertices of glyphs tell their shader in `normal`: texels an em; how much strokes grow on either side, in em; 1 for
// the copy that lies below all letters of a text and draws their outline and shadow, else 0.
struct GlyphPage {
  static constexpr int Size = 2048;
  static constexpr float Reach = .16f;  // the greatest distance
  // A shader may look this far beyond the field of a glyph, for shadows, without meeting the next one.
  static constexpr float Gap = .1f;

  // With all glyphs that were placed so far.
  static const std::shared_ptr<engine::Texture>& Texture();
  // Another number means that all places are void: the page was full. Ask before placing the glyphs of a frame.
  static std::uint32_t Version();
};

}  // namespace engine
