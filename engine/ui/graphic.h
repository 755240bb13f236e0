#pragma once
#include "engine/assets/asset.h"
#include "engine/render/canvas.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "engine/ui/layout.h"

namespace engine {

// Fades everything below it, and decides whether it takes touches.
struct CanvasGroup : Component {
  float Alpha = 1;
  bool TakesTouches = true;
  bool IsBehind = false;  // others of its group, which must not let it shine through: comes last and goes first

  float ShownAlpha() const;  // with those above
  bool ShownTakesTouches() const;
  static CanvasGroup* Above(const Node& node);  // or on it

  void OnEnable() override { seen = {Alpha, TakesTouches}; }
  void OnLateUpdate() override;  // tells those below what has changed

private:
  CanvasGroup* Next() const;
  std::pair<float, bool> seen;
  mutable CanvasGroup* next = nullptr;  // as long as the scene has this version
  mutable std::uint32_t version = 0;
};

// Cuts off what leaves the rectangle. Touches there fall through.
struct Mask : ClipArea {};

struct MeshEffect;

// A part of the interface that is drawn into its rectangle.
struct Graphic : Renderer {
  engine::Color Color;
  bool TakesTouches = true;

  void Refresh() override;
  void Build(Geometry& geometry) final;
  bool InTreeOrder() const override { return true; }
  bool Contains(Vec3 world) const;  // and may be touched there

protected:
  virtual Rect TouchRect() const { return Object().LocalRect(); }
  virtual void Fill(Geometry& geometry) = 0;
  virtual bool HasChanged() { return false; }          // since it was last filled
  virtual bool HasOwnColors() const { return false; }  // Fill colours the triangles itself

private:
  Vec2 filledSize{-1, -1};
  engine::Color shown{-1, 0, 0, 0};
  bool ownColors = false;        // an effect mixes colours: they go into the triangles
  CanvasGroup* group = nullptr;  // this and the effects hold as long as the scene has this version
  std::vector<MeshEffect*> effects;
  std::uint32_t version = 0;
};

struct Image : Graphic, Measured {
  enum FillKind { None, FromLeft, FromRight, FromBottom, FromTop, Circle };

  Asset<engine::Sprite> Sprite;  // none: a plain rectangle
  bool Sliced = true;            // where the sprite has borders
  float BorderScale = 1;         // of these, for larger or smaller things of the same kind
  bool Tiled = false;            // repeated from the upper left
  bool KeepAspect = false;
  bool Additive = false;
  FillKind FillBy = None;
  float Amount = 1;  // 0 to 1, of what is filled

  float Preferred(int axis) const override { return Sprite ? Sprite->Size()[axis] : 0; }
  void SetNativeSize();

protected:
  void Fill(Geometry& geometry) override;
  bool HasChanged() override;

private:
  struct Look {
    const engine::Sprite* sprite = nullptr;  // another one may lie where it was …
    int texture = 0;                         // … but has a texture of its own
    Rect place;
    bool sliced = true, tiled = false, keepAspect = false, additive = false;
    FillKind by = None;
    float amount = 1, borderScale = 1;
    bool operator==(const Look&) const = default;
  } filled;
};

// A texture as it is: cameras, videos, previews.
struct RawImage : Graphic {
  std::shared_ptr<engine::Texture> Texture;
  Rect Part{0, 0, 1, 1};

protected:
  void Fill(Geometry& geometry) override;
  bool HasChanged() override;

private:
  std::pair<int, Rect> filled;  // which texture
};

// Takes touches and draws nothing.
struct HitArea : Graphic {
  float Outset = 0;  // on all sides, for what looks smaller than a fingertip

protected:
  Rect TouchRect() const override;
  void Fill(Geometry&) override {}
};

// Sits beside a graphic and rewrites its triangles each time that they are made.
struct MeshEffect : Component {
  virtual void Change(Geometry& geometry) = 0;
  virtual bool HasChanged() { return false; }
  virtual bool MixesColors() const { return false; }
};

struct Shadow : MeshEffect {
  engine::Color Color{0, 0, 0, .5f};
  Vec2 Offset{0, -6};
  float Softness = 0;  // how far its edge fades
  void Change(Geometry& geometry) override;
  bool HasChanged() override {
    return std::exchange(seen, {Color, Offset, Softness}) != std::tuple(Color, Offset, Softness);
  }
  bool MixesColors() const override { return true; }

private:
  std::tuple<engine::Color, Vec2, float> seen;
};

struct Outline : MeshEffect {
  engine::Color Color{0, 0, 0, 1};
  float Width = 4;
  void Change(Geometry& geometry) override;
  bool HasChanged() override { return std::exchange(seen, {Color, Width}) != std::pair(Color, Width); }
  bool MixesColors() const override { return true; }

private:
  std::pair<engine::Color, float> seen;
};

template <>
inline constexpr bool onlyOne<CanvasGroup> = true;

}  // namespace engine
