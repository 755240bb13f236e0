/*
 * Turns text with tags into placed glyphs, in two steps. Set takes the tags out, picks a font for
 * each character, has HarfBuzz shape the runs and keeps pieces measured in units of the text's
 * size. Arrange can therefore try other sizes and widths again and again without shaping. Break is
 * the line breaker behind Width, Height and Arrange, so all three agree on where lines end. Set
 * comes before any of them, and Arrange before the glyphs and the places of links are read. The
 * language is shared by all layouts.
 */
#include "engine/render/text_layout.h"

#include <hb.h>

#include <charconv>
#include <limits>

#include "engine/core/convert.h"
#include "engine/core/text.h"

namespace engine {
namespace {

constexpr float Endless = std::numeric_limits<float>::infinity();

hb_language_t language = hb_language_from_string("en", -1);
std::uint32_t version = 1;

// ---- where lines may end ----

bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x3000 || c == 0x200B; }

// Chinese and Japanese, which know no spaces. Korean does.
bool IsIdeograph(char32_t c) {
  // Korean syllables lie between these ranges, from 0xAC00, and the gap at 0x3130 leaves out
  // single Korean letters, so Korean breaks at its blanks.
  return (c >= 0x2E80 && c < 0x3130) || (c >= 0x31A0 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) ||
         (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool IsClosing(char32_t c) {
  // Small kana and the long vowel mark are here too, as no line should begin with them.
  static constexpr std::u32string_view all =
      U"!),.:;?]}%»’”…‥、。，．・：；？！゛゜ヽヾゝゞ々ー）〕］｝〉》」』】〙〗｠％‰°′″℃～〜"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
  return all.find(c) != all.npos;
}

bool IsOpening(char32_t c) {
  static constexpr std::u32string_view all = U"([{«¿¡‘“（〔［｛〈《「『【〘〖｟＄￥";
  return all.find(c) != all.npos;
}

bool IsHyphen(char32_t c) { return c == '-' || c == 0x2010 || c == 0x2013 || c == 0x2014; }
// Setting bit 32 turns capitals of ASCII into small letters. Digits stay below 'a' and are none,
// which keeps 3-4 in one piece.
bool IsLetter(char32_t c) { return (c | 32) >= 'a' && ((c | 32) <= 'z' || c >= 0xC0) && !IsHyphen(c) && !IsClosing(c); }

// Needs a character on both sides, so before runs from 1 to the last index. The order of the tests
// counts: blanks decide first, then marks that cling to a neighbour, and only then may ideographs
// part anywhere. A hyphen needs letters on both sides: well-known may break behind it, -5 may not.
bool MayBreak(std::u32string_view text, std::size_t before) {
  char32_t left = text[before - 1], right = text[before];
  // The break comes behind the last blank of a row, so blanks stay at the end of a line and the
  // next one starts with a letter.
  if (IsSpace(right)) return false;
  if (IsSpace(left)) return std::u32string_view(U"!?:;%»").find(right) == text.npos;  // French has blanks before them
  if (IsClosing(right) || IsOpening(left)) return false;
  if (IsIdeograph(left) || IsIdeograph(right)) return true;
  return IsHyphen(left) && IsLetter(right) && before > 1 && IsLetter(text[before - 2]);
}

// ---- tags ----

struct Look {
  // A factor of the text's size, not a size in itself.
  float size = 1;
  Color color{0, 0, 0, -1};
  // An index into the list of links, -1 outside of one.
  int link = -1;
  bool bold = false, slanted = false;
};

struct MarkedText {
  std::u32string text;
  std::vector<Look> looks;  // of each character
  std::vector<std::string> links;
};

// The constructor does all the work. It walks through the text once, and Apply changes the look
// that the characters after a tag are stored with. A tag that Apply refuses is read on from its
// '<' as plain characters. Text and looks grow together, so one index serves both.
class TagReader {
public:
  TagReader(std::string_view text, float size, bool tags) : size(size) {
    while (!text.empty()) {
      if (tags && text.front() == '<') {
        auto end = text.find('>');
        if (end != text.npos && Apply(text.substr(1, end - 1))) {
          text.remove_prefix(end + 1);
          continue;
        }
      }
      char32_t c = TakeCodePoint(text);
      if (c == '\r') continue;
      result.text += c;
      result.looks.push_back(look);
    }
  }
  MarkedText result;

private:
  float size;
  Look look;
  std::vector<std::pair<std::string, Look>> open;  // with the look before

  bool Apply(std::string_view tag) {  // false when it is plain text
    // Without '=' the whole tag is the name and the value is empty.
    auto equals = std::min(tag.find('='), tag.size());
    std::string name = ToLower(tag.substr(0, equals));
    std::string_view value = tag.substr(std::min(equals + 1, tag.size()));
    if (name.starts_with('/')) {
      // Searches from the innermost tag outwards. Going back to the look before it also closes
      // whatever was opened inside: in <b>x<i>y</b>z the z is neither bold nor slanted.
      auto begun = std::find_if(open.rbegin(), open.rend(), [&](auto& tag) { return tag.first == name.substr(1); });
      if (begun == open.rend()) return false;
      look = begun->second;
      open.erase(std::prev(begun.base()), open.end());
      return true;
    }
    Look next = look;
    if (name == "b") {
      next.bold = true;
    } else if (name == "i") {
      next.slanted = true;
    } else if (name == "size") {
      float number = 0;
      auto end = std::from_chars(value.data(), value.data() + value.size(), number).ptr;
      if (number <= 0) return false;
      // At a text size of 40, 20 gives 0.5 and 80% gives 0.8. Both refer to the text's size, not
      // to a size tag around this one. An empty value leaves number at 0 and was refused above.
      next.size = number / (end != value.data() + value.size() && *end == '%' ? 100 : size);
    } else if (name == "color") {
      try {
        next.color = Parse<Color>(value);
      } catch (const std::exception&) {
        return false;
      }
    } else if (name == "link" && !value.empty()) {
      next.link = static_cast<int>(result.links.size());
      result.links.emplace_back(value);
    } else {
      return false;
    }
    // The old look goes on the stack while the new one takes its place.
    open.emplace_back(name, std::exchange(look, next));
    return true;
  }
};

// ---- fonts ----

// Marks that Western and Eastern texts share, but draw differently.
bool IsShared(char32_t c) { return c == 0xB7 || (c >= 0x2010 && c <= 0x2027); }

// Blanks keep the main font, so that they don't split a run of it. Ideographs take an Eastern font
// even if the main one has them; other characters do so only if it lacks them.
std::vector<const Font*> FontsOf(std::u32string_view text, const Font& font) {
  std::vector<const Font*> fonts;
  for (char32_t c : text) fonts.push_back(IsSpace(c) || (!IsIdeograph(c) && font.Has(c)) ? &font : &Font::Eastern(c));
  // For the first character i - 1 wraps around to a huge number, which the comparison with the
  // size turns away.
  auto eastern = [&](std::size_t i) { return i < text.size() && IsIdeograph(text[i]); };
  for (std::size_t i = 0; i < text.size(); ++i)
    if (IsShared(text[i]) && (eastern(i - 1) || eastern(i + 1))) fonts[i] = &Font::Eastern(text[i]);
  return fonts;
}

}  // namespace

void TextLayout::SetLanguage(std::string_view tag) {
  auto next = hb_language_from_string(tag.data(), static_cast<int>(tag.size()));
  // HarfBuzz gives the same pointer for the same language, so comparing pointers is enough, and
  // setting a language twice leaves the version alone.
  if (std::exchange(language, next) != next) ++version;
}

std::uint32_t TextLayout::Version() { return version + Font::Version(); }

// Replaces pieces and links but not the glyphs, which stay those of the last Arrange until the
// next.
void TextLayout::Set(std::string_view from, const TextFormat& as) {
  format = as;
  pieces.clear();
  hasColors = false;
  auto [text, looks, names] = TagReader(from, format.Size, format.Tags).result;
  links.clear();
  for (auto& name : names) links.push_back({std::move(name), {}});
  const Font& font = Font::Named(format.Font);
  auto fonts = FontsOf(text, font.For(text));

  auto own = format.Language.empty() ? language : hb_language_from_string(format.Language.c_str(), -1);
  static hb_buffer_t* buffer = hb_buffer_create();
  for (std::size_t start = 0, end; start < text.size(); start = end) {
    // A run ends where font or size changes. Color, weight, slant and link don't end it, so
    // letters are shaped together across such tags.
    for (end = start + 1; end < text.size() && fonts[end] == fonts[start] && looks[end].size == looks[start].size;)
      ++end;
    hb_buffer_clear_contents(buffer);
    // HarfBuzz gets the whole text and the part to shape. It sees the neighbours of the run, and
    // its clusters count from the start of the text, which is why they can index looks and text
    // below.
    hb_buffer_add_codepoints(buffer, reinterpret_cast<const hb_codepoint_t*>(text.data()),
                             static_cast<int>(text.size()), static_cast<unsigned>(start),
                             static_cast<int>(end - start));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    if (fonts[start]->IsEastern()) hb_buffer_set_script(buffer, HB_SCRIPT_HAN);
    hb_buffer_set_language(buffer, own);
    // Guesses only what is still unset, so it has to come after the direction, script and
    // language.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(fonts[start]->Shaper(), buffer, nullptr, 0);
    unsigned count = 0;
    auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    auto* positions = hb_buffer_get_glyph_positions(buffer, nullptr);
    for (unsigned i = 0; i < count; ++i) {
      // Glyphs of one cluster have next equal to at, except for the last of them, so no line ends
      // between them. For a ligature of two letters next is at + 2, and it has the look of the
      // first.
      std::size_t at = infos[i].cluster, next = i + 1 < count ? infos[i + 1].cluster : end;
      const Look& look = looks[at];
      float em = look.size / Font::Em;
      Piece piece{};
      Vec2 offset = Vec2(positions[i].x_offset, positions[i].y_offset) * em;
      // Moves the glyphs of another font up or down until its middle is level with that of the
      // named font.
      offset.y += (font.Middle() - fonts[start]->Middle()) * look.size;
      piece.glyph = {fonts[start], infos[i].codepoint, offset, look.size, look.color, look.bold, look.slanted};
      piece.advance = positions[i].x_advance * em + format.Spacing * look.size;
      piece.link = look.link;
      piece.blank = IsSpace(text[at]);
      if (text[at] == '\n') {
        piece.after = Piece::MustBreak;
        piece.advance = 0;
      } else if (next > at && next < text.size() && MayBreak(text, next)) {
        piece.after = Piece::MayBreak;
      }
      pieces.push_back(piece);
      hasColors |= piece.glyph.color.a >= 0;
    }
  }
}

// Fills each line as far as it goes, then ends it at the last allowed place, or inside the word if
// there was none, which sets cut. There is always at least one line: an empty text has one of
// LineHeight.
TextLayout::Lines TextLayout::Break(float width) const {
  Lines lines;
  std::size_t from = 0, mayEnd = 0;
  float at = 0;
  auto end = [&](std::size_t to) {
    Line line{from, to, 0, 0};
    float pen = 0;
    for (std::size_t i = from; i < to; ++i) {
      pen += pieces[i].advance;
      // Blanks at the end don't count for the width, nor does the spacing behind the last letter.
      if (!pieces[i].blank) line.width = pen - format.Spacing * pieces[i].glyph.size;
      line.height = std::max(line.height, pieces[i].glyph.size * format.LineHeight);
    }
    if (from == to) line.height = format.LineHeight;
    lines.all.push_back(line);
    lines.size = {std::max(lines.size.x, line.width), lines.size.y + line.height};
    from = mayEnd = to;
    at = 0;
  };
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    const Piece& piece = pieces[i];
    // Blanks may stick out. As i > from is required, each line takes at least one piece, and the
    // loop ends even for a width of 0.
    if (!piece.blank && i > from && at + piece.advance - format.Spacing * piece.glyph.size > width) {
      lines.cut |= mayEnd == from;
      end(mayEnd == from ? i : mayEnd);
      // The pieces behind the break are measured again on the new line; ++i then leads to its
      // first one.
      i = from - 1;
      continue;
    }
    at += piece.advance;
    if (piece.after == Piece::MayBreak) mayEnd = i + 1;
    if (piece.after == Piece::MustBreak) end(i + 1);
  }
  end(pieces.size());
  return lines;
}

// Break counts in units of the text's size: at size 34 a room of 340 is 10 wide.
float TextLayout::Width() const { return Break(Endless).size.x * format.Size; }
float TextLayout::Height(float width) const {
  return Break(format.Wrap && width > 0 ? width / format.Size : Endless).size.y * format.Size;
}

// Halves the way from a good one to a bad one so many times. Answers the last good one.
template <class Test>
static float Search(float good, float bad, int times, const Test& isGood) {
  // Neither end is tested. If nothing between them is good, the first good comes back. Seven
  // rounds leave 1/128 of the gap.
  for (int i = 0; i < times; ++i) {
    float middle = (good + bad) / 2;
    (isGood(middle) ? good : bad) = middle;
  }
  return good;
}

// Settles the scale first, then the lines, then the places. The pieces stay as they are, so it can
// be called again for another room.
void TextLayout::Arrange(const Rect& room, Vec2 align) {
  Vec2 limit{room.width > 0 ? room.width / format.Size : Endless,
             room.height > 0 ? room.height / format.Size : Endless};
  Lines lines = Break(Endless);
  float scale = 1;
  if (format.Fit) {
    // At most 1: a text already smaller than LeastSize is not enlarged.
    float least = std::min(1.f, format.LeastSize / format.Size);
    scale = std::min({1.f, limit.x / lines.size.x, limit.y / lines.size.y});
    if (format.Wrap && scale < std::max(format.ShrinkBeforeWrap, least)) {
      auto fits = [&](float scale) {
        Lines wrapped = Break(limit.x / scale);
        return !wrapped.cut && wrapped.size.y * scale <= limit.y;
      };
      // Full size if the wrapped text fits with it, else the largest scale found at which it fits
      // without cutting a word.
      scale = least == 1 || fits(1) ? 1 : Search(least, 1, 7, fits);
    }
    scale = std::max(scale, least);
  }
  // A hair wider, so that rounding doesn't push down a word that just fits.
  if (format.Wrap) lines = Break(limit.x / scale * 1.0001f);
  if (format.Fit && lines.all.size() > 1) {
    // No single word below a full line: as narrow as so many lines can be.
    Search(lines.size.x, lines.size.x / static_cast<float>(lines.all.size()), 6, [&](float width) {
      // Each width that keeps the number of lines leaves its result in lines, so what Search
      // returns isn't needed.
      Lines narrower = Break(width);
      bool isEnough = narrower.cut == lines.cut && narrower.all.size() == lines.all.size();
      if (isEnough) lines = std::move(narrower);
      return isEnough;
    });
  }

  glyphs.clear();
  for (auto& link : links) link.places.clear();
  // y points up. With a room 200 high and 80 of text, an align.y of 1 puts the top at 200 and 0
  // puts it at 80.
  float size = format.Size * scale, top = room.y + lines.size.y * size + (room.height - lines.size.y * size) * align.y;
  float middle = Font::Named(format.Font).Middle() / format.LineHeight;
  constexpr float Leading = .45f, Tolerance = 1;  // lines are higher than their letters
  fits = !lines.cut && lines.size.x * scale <= limit.x + Tolerance / format.Size &&
         (lines.size.y - Leading) * scale <= limit.y + Tolerance / format.Size;
  for (auto& line : lines.all) {
    float height = line.height * size;
    Vec2 pen{room.x + (room.width - line.width * size) * align.x, top - height * (.5f + middle)};
    for (std::size_t i = line.from; i < line.to; ++i) {
      const Piece& piece = pieces[i];
      if (!piece.blank) {
        Glyph& glyph = glyphs.emplace_back(piece.glyph);
        // Until here at held the shaper's offset in units of the text's size.
        glyph.at = pen + glyph.at * size;
        glyph.size *= size;
      }
      if (piece.link >= 0) {
        auto& places = links[piece.link].places;
        // A new rectangle starts with each line and each link; the pieces after it widen it,
        // blanks too.
        if (i == line.from || pieces[i - 1].link != piece.link) places.push_back({pen.x, top - height, 0, height});
        places.back().width += piece.advance * size;
      }
      pen.x += piece.advance * size;
    }
    top -= height;
  }
}

bool TextLayout::IsReadable() const {
  // Glyph 0 is what a font gives for a letter it lacks.
  return fits && std::ranges::none_of(glyphs, [](auto& glyph) { return glyph.id == 0; });
}

}  // namespace engine
