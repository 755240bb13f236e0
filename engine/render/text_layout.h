#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/font.h"

namespace engine {

struct TextFormat {
  std::string Font = "Manrope-Bold";
  float Size = 34;
  float LineHeight = 1.25f, Spacing = 0;  // in em
  bool Wrap = true;                       // where the room ends
  bool Fit = false;                       // smaller where there is too little room
  float ShrinkBeforeWrap = .75f;          // down to this part of its size; sentences wrap first, with 1
  float LeastSize = 20;
  bool Tags = true;      // else a text shows them as they are: what players write
  std::string Language;  // else that of all texts, see SetLanguage
  bool operator==(const TextFormat&) const = default;
};

// A text as glyphs in lines. Tags: <b>, <i>, <size=40>, <size=80%>, <color=#FFC24D>, <link=id>, and </b> and so on.
class TextLayout {
public:
  struct Glyph {
    const Font* font;
    std::uint32_t id;
    Vec2 at;  // on the baseline
    float size;
    Color color;  // alpha is negative when no tag gives one
    bool bold, slanted;
  };
  struct Link {
    std::string id;
    std::vector<Rect> places;  // one a line
  };

  // Decides which forms Chinese characters have: "zh-Hans", "zh-Hant", "ja", "ko" … Texts that stand have to be set
  // again; the version tells them.
  static void SetLanguage(std::string_view tag);
  static std::uint32_t Version();

  void Set(std::string_view text, const TextFormat& format);
  bool HasColors() const { return hasColors; }  // from tags
  float Width() const;                          // on the lines that the text itself makes
  float Height(float width) const;              // when it may be so wide

  // Lines in a rectangle. 0, 0 aligns to its lower left, 1, 1 to its upper right. A side of 0 sets no limit.
  void Arrange(const Rect& room, Vec2 align);
  const std::vector<Glyph>& Glyphs() const { return glyphs; }
  const std::vector<Link>& Links() const { return links; }
  // Nothing lies outside the rectangle, no word is broken, and fonts have all letters.
  bool IsReadable() const;

private:
  struct Piece {
    Glyph glyph;  // at and size in units of the text's size
    float advance;
    int link;
    enum { Keep, MayBreak, MustBreak } after;
    bool blank;
  };
  struct Line {
    std::size_t from, to;
    float width, height;
  };
  struct Lines {
    std::vector<Line> all;
    Vec2 size;
    bool cut = false;  // inside a word
  };
  Lines Break(float width) const;

  TextFormat format;
  std::vector<Piece> pieces;
  bool hasColors = false;
  std::vector<Glyph> glyphs;
  std::vector<Link> links;
  bool fits = true;
};

}  // namespace engine
