#pragma once
#include "engine/render/text_layout.h"
#include "engine/ui/graphic.h"

namespace engine {

// How a kind of text looks. Lengths are in em, but for the size.
struct TextStyle {
  std::string Font = "Manrope-Bold";
  float Size = 34, LineHeight = 1.25f, Spacing = 0;
  engine::Color Color{0, 0, 0, 1};  // without its alpha, which is each text's own
  float ShrinkBeforeWrap = .75f;    // see TextFormat
  float Embolden = 0;               // how much thicker strokes are; not for Chinese, Japanese and Korean
  engine::Color OutlineColor{0, 0, 0, 0};
  float Outline = 0, OutlineBelow = 0;  // it reaches further down
  engine::Color ShadowColor{0, 0, 0, 0};
  Vec2 Shadow;
  float ShadowSoftness = 0;

  // From content/styles/text.json.
  static const TextStyle& Named(std::string_view name);
};

// Text in the rectangle of its object. Without one it stands in the world, around the object's position.
struct Text : Graphic, Measured {
  std::string Value;  // may have tags, see TextLayout
  std::string Style = "Text";
  float Size = 0;  // until these three are set, they are those of the style
  engine::Color OutlineColor{-1, -1, -1, 1};
  Align Alignment = Align::Center;
  bool Wrap = true, Fit = false;  // see TextFormat
  float LeastSize = 20;
  bool Tags = true;
  std::string Language;  // "ja": for a text that is always in that one

  Text() { Color = {-1, -1, -1, 1}; }
  float Preferred(int axis) const override;
  float WidthOf(std::string_view text) const;  // in its looks
  std::string LinkAt(Vec3 world) const;        // empty beside all links
  bool IsReadable();                           // see TextLayout

  void OnWake() override { Update(); }
  bool InTreeOrder() const override { return Object().HasRect(); }

protected:
  void Fill(Geometry& geometry) override;
  bool HasChanged() override;
  bool HasOwnColors() const override { return layout.HasColors(); }

private:
  void Update();  // style and layout, when something has changed
  void Arrange();
  void AddGlyphs(Geometry& geometry, bool below);

  const TextStyle* style = nullptr;
  std::string styleName;
  std::tuple<std::string, const TextStyle*, float, bool, bool, float, bool, std::string, std::uint32_t> set;
  std::tuple<Align, engine::Color, std::uint32_t> filled;
  TextLayout layout;
  bool stale = true;
};

}  // namespace engine
