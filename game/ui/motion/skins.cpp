/*
 * Gives a view its look by matching ids: a UISkin lists colours, sprites, templates, gradients and
 * scales by id, and each SkinComponent names the id it wants and the objects that take it.
 * UISkinApplier goes through its components, with its own skin on waking or with one that a
 * binding hands over. EnumSkinBinding picks among skins that are already listed, while
 * StringSkinBinding makes a name from the value and loads it. At the end stands a separate
 * component that places a scroll view's content.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/ui/controls.h"
#include "engine/ui/mesh_effects.h"
#include "game/binding/binding.h"
#include "game/binding/values/latest_load.h"
#include "game/foundation/scene_utils.h"

// One view in several looks: a skin is a file that says what is behind each id, and the view says where each id goes.
namespace ui {
namespace {

struct SkinColor {
  std::string Id;
  Color Value;
};
REFLECT(SkinColor, void, Id, Value)
struct SkinSprite {
  std::string Id;
  Asset<engine::Sprite> Sprite;
  // Otherwise the image keeps the size it has in the view.
  bool HasNativeSize = false;
};
REFLECT(SkinSprite, void, Id, Sprite, HasNativeSize)
struct SkinTemplate {
  std::string Id;
  Asset<engine::Template> Template;
};
REFLECT(SkinTemplate, void, Id, Template)
struct SkinGradient {
  std::string Id;
  Gradient Value;
};
REFLECT(SkinGradient, void, Id, Value)
struct SkinScale {
  std::string Id;
  Vec3 Value{1, 1, 1};
};
REFLECT(SkinScale, void, Id, Value)

struct UISkin {
  std::vector<SkinColor> Colors;
  std::vector<SkinSprite> Sprites;
  std::vector<SkinTemplate> Templates;
  std::vector<SkinGradient> Gradients;
  std::vector<SkinScale> Scales;
};
REFLECT(UISkin, void, Colors, Sprites, Templates, Gradients, Scales)

template <class T>
const T* FindAspect(const std::vector<T>& all, const std::string& id) {
  // The first of several equal ids wins. The pointer leads into the skin's own list, so it is good
  // only while that list stays unchanged.
  auto found = std::ranges::find(all, id, &T::Id);
  return found == all.end() ? nullptr : &*found;
}

// One of the three takes what fits it.
struct SkinComponent {
  std::string Id;
  Ref<engine::Graphic> Graphic;
  Ref<MeshEffect> Effect;  // a shadow, an outline or a gradient
  Ref<Node> Transform;

  void Apply(const UISkin& skin) const {  // an id stands for the first kind that has it
    // The kinds are asked in this order, so an id that is both a colour and a sprite acts as a
    // colour. An id the skin doesn't have changes nothing, and the former look stays.
    if (auto* color = FindAspect(skin.Colors, Id)) {
      if (Graphic) Graphic->Color = color->Value;
      // A cast to a kind that the effect isn't gives null, so one colour id can serve a graphic, a
      // shadow or an outline.
      if (auto* shadow = dynamic_cast<Shadow*>(Effect.Get())) shadow->Color = color->Value;
      if (auto* outline = dynamic_cast<Outline*>(Effect.Get())) outline->Color = color->Value;
    } else if (auto* sprite = FindAspect(skin.Sprites, Id)) {
      auto* image = dynamic_cast<Image*>(Graphic.Get());
      if (!image) return;
      image->Sprite = sprite->Sprite;
      // After the sprite is set, since the size is taken from it.
      if (sprite->HasNativeSize) image->SetNativeSize();
    } else if (auto* view = FindAspect(skin.Templates, Id)) {
      if (!Transform) return;
      // The old children go even when the new template is empty, so a skin can clear a place.
      DestroyChildren(*Transform);
      if (view->Template) Instantiate(*view->Template->Root, &*Transform);
    } else if (auto* gradient = FindAspect(skin.Gradients, Id)) {
      if (auto* effect = dynamic_cast<GradientEffect*>(Effect.Get())) effect->gradient = gradient->Value;
    } else if (auto* scale = FindAspect(skin.Scales, Id)) {
      if (Transform) Transform->SetLocalScale(scale->Value);
    }
  }
};
REFLECT(SkinComponent, void, Id, Graphic, Effect, Transform)

struct UISkinApplier : Component {
  std::vector<SkinComponent> Components;
  Asset<UISkin> UiSkin;

  // Without a skin of its own it waits for a binding to call Apply.
  void OnWake() override {
    if (UiSkin) Apply(*UiSkin);
  }
  void Apply(const UISkin& skin) {
    // Components without an id are passed over, so they can't match an entry whose id was left
    // empty.
    for (auto& component : Components)
      if (!component.Id.empty()) component.Apply(skin);
  }
};
REFLECT(UISkinApplier, Component, Components, UiSkin)

struct SkinVariant {
  std::string Value;
  Asset<UISkin> Skin;
};
REFLECT(SkinVariant, void, Value, Skin)

struct EnumSkinBinding : PropertyBinding {
  std::vector<SkinVariant> Variants;
  Asset<UISkin> Default;
  void OnChange() override {
    if (!property) return;
    // Variants are compared with the property's value as text, so they work for enums by name.
    auto found = std::ranges::find(Variants, property->GetStringValue(), &SkinVariant::Value);
    // An unknown value and a variant without a skin both fall back to Default. If that is empty
    // too, the last look remains.
    auto& skin = found == Variants.end() || !found->Skin ? Default : found->Skin;
    if (skin) Own<UISkinApplier>().Apply(*skin);
  }
};
REFLECT(EnumSkinBinding, PropertyBinding, Variants, Default)

struct StringSkinBinding : ValueBinding<std::string> {
  std::string Format = "{0}";

protected:
  void OnChange() override {
    if (!Value()) return;
    // With the format "Skins/{0}" and the value "winter" it loads "Skins/winter". If nothing comes
    // of it, the view keeps its look.
    skin.Start(engine::Format(Format, *Value()), [this](Asset<UISkin> loaded) {
      if (loaded) Own<UISkinApplier>().Apply(*loaded);
    });
  }
  // A load still under way is stopped as well, so that no skin of the old value arrives after the
  // binding has let go.
  void Unbind() override {
    ValueBinding::Unbind();
    skin.Stop();
  }

private:
  LatestLoad<UISkin> skin;
};
REFLECT(StringSkinBinding, Binding, Format)

// Begins in the middle of its content.
struct ScrolRectPositionAtStart : Component {
  void OnStart() override { Run(Center()); }

private:
  Task<> Center() {
    // The content may get its size only in its first frame, and the position is computed from that
    // size.
    co_await NextFrame();
    auto* view = Get<ScrollView>();
    if (!view || !view->Content) co_return;
    Anchors anchors = view->Content->RectAnchors();
    // Just the directions in which the view scrolls are set; the other keeps its place.
    if (view->Horizontal) anchors.Position.x = anchors.Size.x / 2;
    if (view->Vertical) anchors.Position.y = -anchors.Size.y / 2;
    view->Content->SetRectAnchors(anchors);
  }
};
REFLECT(ScrolRectPositionAtStart, Component)

}  // namespace
}  // namespace ui
