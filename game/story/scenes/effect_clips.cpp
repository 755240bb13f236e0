/*
 * Each clip here lays one post effect over the picture of the world and drives its material from
 * the timeline. The shared base builds the effect when a frame finds none, lets the derived clip
 * fill the material through SetUp, then on every frame passes the weight and calls Move. Derived
 * clips differ in their shader, in the values they set up and in which pauses take the effect
 * away. SetUp runs once for each effect built, so whatever must change while a clip runs belongs
 * in Move.
 */
#include "engine/assets/template.h"
#include "engine/core/curve.h"
#include "engine/space/world_picture.h"
#include "game/painting/preview.h"
#include "game/story/scenes/clips.h"

// What lies over the picture of the place while a clip lasts, as strong as its weight.
namespace story {

struct MaterialEffectBehaviour : TimelineClip {
  void OnFrame(const ClipFrame& frame) override {
    // Built on a frame and not on play, so a clip that goes on after a pause gets a new material
    // and a new SetUp.
    if (!effect) {
      effect = WorldPicture::Find().Object().Add<CameraMaterialPostEffect>();
      effect->Material = std::make_shared<Material>(Shader());
      SetUp(*effect->Material);
    }
    effect->Material->Set("_Value", frame.Weight);
    Move(*effect->Material, frame.Time);
  }
  // While the timeline waits, the plain picture is seen.
  void OnPause(PauseReason) override { Remove(); }

protected:
  virtual const char* Shader() const = 0;
  virtual void SetUp(Material& material) const {}
  virtual void Move(Material& material, float time) const {}
  void Remove() {
    // The reference is not cleared here: OnFrame counts on it testing empty once its target is
    // destroyed.
    if (effect) effect->DestroyNow();
  }

private:
  Ref<CameraMaterialPostEffect> effect;
};
REFLECT(MaterialEffectBehaviour, TimelineClip)

struct FadeEffectBehaviour : MaterialEffectBehaviour {
  const char* Shader() const override { return "PostEffects/Fade"; }
};
REFLECT(FadeEffectBehaviour, MaterialEffectBehaviour)

// Lasts through pauses.
struct GrayscaleEffectBehaviour : MaterialEffectBehaviour {
  const char* Shader() const override { return "PostEffects/Grayscale"; }
  void OnPause(PauseReason reason) override {
    // A paused timeline keeps the effect with its last weight; any other reason, such as the end
    // of the span, still removes it.
    if (reason != PauseReason::Paused) Remove();
  }
};
REFLECT(GrayscaleEffectBehaviour, MaterialEffectBehaviour)

struct HoleEffectBehaviour : MaterialEffectBehaviour {
  float X = 0, Y = 0, Edge = .05f;  // the middle from -1 to 1
  const char* Shader() const override { return "PostEffects/HoleFade"; }
  void SetUp(Material& material) const override {
    material.Set("_Center", Vec4{X, Y, 0, 0});
    material.Set("_Edge", Edge);
  }
};
REFLECT(HoleEffectBehaviour, MaterialEffectBehaviour, X, Y, Edge)

struct DreamHoleEffectBehaviour : HoleEffectBehaviour {
  Asset<Texture> SecondTexture;
  float SecondTextureScale = 1, SecondTextureSpeed = 0;
  Color Tint{0, 0, 0, 1};
  const char* Shader() const override { return "PostEffects/HoleFade_Dream"; }
  void SetUp(Material& material) const override {
    // This override replaces the whole set-up, so without the base call _Center and _Edge would
    // stay unset.
    HoleEffectBehaviour::SetUp(material);
    material.Set("_SecondTexScale", SecondTextureScale);
    material.Set("_SecondTextureSpeed", SecondTextureSpeed);
    material.Set("_Tint", Tint);
    // With no texture chosen, the material keeps the value it was made with.
    if (SecondTexture) material.Set("_SecondTex", std::shared_ptr<Texture>(SecondTexture));
  }
  void Move(Material& material, float time) const override { material.Set("_Time", time); }
};
REFLECT(DreamHoleEffectBehaviour, HoleEffectBehaviour, SecondTexture, SecondTextureScale, SecondTextureSpeed, Tint)

struct TintColorEffectBehaviour : MaterialEffectBehaviour {
  engine::Gradient Gradient;
  float Time = 0;
  const char* Shader() const override { return "PostEffects/TintColor"; }
  // Time is a fixed place in the gradient, not the running time of the clip: the colour is picked
  // once, and afterwards only the weight changes.
  void SetUp(Material& material) const override { material.Set("_Color", Gradient.At(Time)); }
};
REFLECT(TintColorEffectBehaviour, MaterialEffectBehaviour, Gradient, Time)

struct TintHoleEffectBehaviour : HoleEffectBehaviour {
  // The type is written with its namespace because the field of the same name hides it inside the
  // struct.
  engine::Color Color{1, 1, 1, 1};
  float Amount = 1;
  const char* Shader() const override { return "PostEffects/TintHoleFade"; }
  void SetUp(Material& material) const override {
    HoleEffectBehaviour::SetUp(material);
    material.Set("_Amount", Amount);
    material.Set("_Color", Color);
  }
};
REFLECT(TintHoleEffectBehaviour, HoleEffectBehaviour, Color, Amount)

// A picture as its painter has left it, which becomes the place that it shows.
struct PaintedPictureBehaviour : MaterialEffectBehaviour {
  std::string Picture;  // as "Transport/LastTram"
  const char* Shader() const override { return "PostEffects/PaintedPicture"; }
  // The picture is drawn here so that it happens once for each effect and not on every frame. If
  // the image can't be loaded or drawn, _Picture stays unset and the clip runs on.
  void SetUp(Material& material) const override {
    auto level = painting::LevelOf(Picture);
    auto drawing = LoadNow<Template>(level.GetImage());
    if (!drawing) return;
    drawing.LetGo();
    if (auto painted = painting::DrawFinished(level, *drawing->Root)) material.Set("_Picture", painted);
  }
};
REFLECT(PaintedPictureBehaviour, MaterialEffectBehaviour, Picture)

}  // namespace story
