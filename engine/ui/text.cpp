/*
 * Looks up text styles and turns a string into glyph quads. Update is the gate: it takes over a
 * changed style, then lays the text out again if anything that shapes it differs. Measuring,
 * checking for changes and filling call it first, so none of them depends on another having run.
 * Fill then arranges the layout in the object's rectangle and adds the quads.
 */
#include "engine/ui/text.h"

#include <set>

#include "engine/assets/asset.h"

namespace engine {
namespace {

struct TextStyles {
  OrderedMap<std::string, TextStyle> Styles;
};

constexpr float Soft = .05f;  // room for the edge of a glyph that is drawn small, in em
constexpr float TagBold = .06f, TagSlant = .2f;

}  // namespace

REFLECT(TextStyle, void, Font, Size, LineHeight, Spacing, Color, ShrinkBeforeWrap, Embolden, OutlineColor, Outline,
        OutlineBelow, ShadowColor, Shadow, ShadowSoftness)
REFLECT(TextStyles, void, Styles)
REFLECT(Text, Graphic, Value, Style, Size, OutlineColor, Alignment, Wrap, Fit, LeastSize, Tags, Language)

const TextStyle& TextStyle::Named(std::string_view name) {
  static Asset<TextStyles> all;
  // While loading fails, each further call tries again.
  if (!all) all = LoadNow<TextStyles>("Styles/text");
  static const TextStyle plain;
  if (auto* style = all ? all->Styles.Find(name) : nullptr) return *style;
  static std::set<std::string, std::less<>> missing;
  // Told once for each name, however many texts ask for it.
  if (missing.emplace(name).second) Console::Error("There is no text style " + std::string(name));
  return plain;
}

void Text::Update() {
  if (!style || styleName != Style) {
    const TextStyle& next = TextStyle::Named(Style);
    // A negative red means that no colour was set. One that equals the old style's counts as
    // inherited, so the comparison has to come before style is replaced.
    if (Color.r < 0 || (style && Color.WithAlpha(1) == style->Color.WithAlpha(1)))
      Color = next.Color.WithAlpha(Color.a);  // it may stand for something else
    if (OutlineColor.r < 0 || (style && OutlineColor == style->OutlineColor)) OutlineColor = next.OutlineColor;
    if (Size <= 0 || (style && Size == style->Size)) Size = next.Size;
    style = &next;
    styleName = Style;
  }
  std::uint32_t language = TextLayout::Version();
  auto now = std::tie(Value, style, Size, Wrap, Fit, LeastSize, Tags, Language, language);
  // The language version is part of the comparison, so switching the language renews texts whose
  // own members are unchanged.
  if (set == now) return;
  set = now;
  layout.Set(Value, {style->Font, Size, style->LineHeight, style->Spacing, Wrap, Fit, style->ShrinkBeforeWrap,
                     LeastSize, Tags, Language});
  stale = true;
}

float Text::Preferred(int axis) const {
  const_cast<Text&>(*this).Update();
  return axis == 0 ? layout.Width() : layout.Height(Object().Size().x);
}

float Text::WidthOf(std::string_view text) const {
  const_cast<Text&>(*this).Update();
  TextLayout own;
  // Measured without wrapping or fitting, and in a separate layout, so the shown one stays as it
  // is.
  own.Set(text, {style->Font, Size, style->LineHeight, style->Spacing, false, false, 1, LeastSize, Tags, Language});
  return own.Width();
}

bool Text::HasChanged() {
  Update();
  return stale || filled != std::tuple(Alignment, OutlineColor, GlyphPage::Version());
}

void Text::Arrange() {
  int align = static_cast<int>(Alignment);
  // Alignments count row by row from the top left: 0 becomes (0, 1) and 4 the middle, (.5, .5).
  layout.Arrange(Object().LocalRect(), Vec2{static_cast<float>(align % 3), static_cast<float>(2 - align / 3)} / 2);
}

bool Text::IsReadable() {
  Update();
  Arrange();
  return layout.IsReadable();
}

void Text::Fill(Geometry& geometry) {
  Update();
  // Noted before glyphs are placed: if placing them changes the page version, HasChanged asks for
  // another fill.
  filled = {Alignment, OutlineColor, GlyphPage::Version()};
  stale = false;
  Arrange();

  // Outlines lie below all letters: they are wider than the gaps.
  bool outlined = style->Outline > 0 && OutlineColor.a > 0, shadowed = style->ShadowColor.a > 0;
  if (outlined || shadowed) {
    Set("_Outline", style->Outline);
    Set("_OutlineBelow", style->OutlineBelow);
    Set("_OutlineColor", OutlineColor);
    Set("_ShadowColor", style->ShadowColor);
    Set("_ShadowOffset", Vec4{style->Shadow.x, style->Shadow.y});
    Set("_ShadowSoftness", style->ShadowSoftness);
    AddGlyphs(geometry, true);
  }
  AddGlyphs(geometry, false);
  geometry.texture = GlyphPage::Texture();
}

void Text::AddGlyphs(Geometry& geometry, bool below) {
  const Font& own = Font::Named(style->Font);  // others are heavy enough
  for (auto& glyph : layout.Glyphs()) {
    GlyphPlace place = glyph.font->Place(glyph.id);
    // The four vertices of one more quad keep the count within 65'535.
    if (place.scale <= 0 || geometry.vertices.size() > 65'531) continue;
    // Halved, as a stroke grows on both sides: the .06 of a bold tag adds .03 to each.
    float grow = ((below || glyph.font != &own ? 0 : style->Embolden) + (glyph.bold ? TagBold : 0)) / 2;
    float more = grow + Soft + (below ? style->Outline : 0);
    Vec2 min = place.min - Vec2{more, more}, max = place.max + Vec2{more, more};
    // The quad has to hold the shadow and the lower outline as well, or they would be cut off.
    if (below) {
      Vec2 shadow = style->Shadow;
      min = {min.x + std::min(0.f, shadow.x), min.y + std::min(-style->OutlineBelow, shadow.y)};
      max = {max.x + std::max(0.f, shadow.x), max.y + std::max(0.f, shadow.y)};
    }
    std::uint32_t color = 0xFFFFFFFF;
    // A negative alpha marks a glyph without a colour of its own.
    if (HasOwnColors())
      color = PackColor(glyph.color.a < 0 || below ? Color : glyph.color.WithAlpha(glyph.color.a * Color.a));
    constexpr float Page = GlyphPage::Size;
    geometry.AddQuad(glyph.at + min * glyph.size, glyph.at + max * glyph.size,
                     (place.origin + min * place.scale) / Page, (place.origin + max * place.scale) / Page, color);
    for (auto& vertex : std::span(geometry.vertices).last(4)) {
      // The normal holds no direction here, but the glyph's scale, its growth and which pass it
      // belongs to.
      vertex.normal = {place.scale, grow, below ? 1.f : 0.f};
      // Shifts by a fifth of the height above the glyph's origin: 10 units up means 2 to the
      // right.
      if (glyph.slanted) vertex.position.x += (vertex.position.y - glyph.at.y) * TagSlant;
    }
  }
}

std::string Text::LinkAt(Vec3 world) const {
  Vec2 at = Object().ToLocal(world);
  // One link can have several places, and these are as the last Arrange left them.
  for (auto& link : layout.Links())
    for (auto& place : link.places)
      if (place.Contains(at)) return link.id;
  return {};
}

}  // namespace engine
