#include "engine/assets/content_server.h"
#include "engine/assets/needs.h"
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/motion/tween.h"
#include "engine/render/particles.h"
#include "engine/ui/graphic.h"
#include "engine/ui/mesh_effects.h"
#include "game/binding/binding.h"
#include "game/binding/values/latest_load.h"
#include "game/binding/values/string_arguments.h"
#include "game/binding/values/variants.h"
#include "game/foundation/container.h"
#include "game/painting/sprite_asset_provider.h"

// Colours, sprites and textures that the model chooses.
namespace binding {

struct ColorBinding : ValueBinding<Color> {
  void OnChange() override {
    if (auto* color = Value()) Own<Graphic>().Color = *color;
  }
};
REFLECT(ColorBinding, Binding)

struct ParticleColorBinding : ValueBinding<Color> {
  void OnChange() override {
    if (auto* color = Value()) Own<Particles>().StartColor = *color;
  }
};
REFLECT(ParticleColorBinding, Binding)

struct ImageSpriteBinding : ValueBinding<Asset<Sprite>> {
  bool NativeSize = false;
  void OnChange() override {
    if (!Value()) return;
    auto& image = Own<Image>();
    image.Sprite = *Value();
    if (NativeSize) image.SetNativeSize();
  }
};
REFLECT(ImageSpriteBinding, Binding, NativeSize)

struct RawImageBinding : ValueBinding<std::shared_ptr<Texture>> {
  bool NativeSize = false;
  void OnChange() override {
    if (!Value()) return;
    auto& texture = Own<RawImage>().Texture = *Value();
    if (!NativeSize || !texture) return;
    Object().SetSize(0, static_cast<float>(texture->Size().x));
    Object().SetSize(1, static_cast<float>(texture->Size().y));
  }
};
REFLECT(RawImageBinding, Binding, NativeSize)

// ---- one for each text that the value may have ----

REFLECT(ColorVariant, void, Value, Color)

struct ColorEnumBinding : PropertyBinding {
  std::vector<ColorVariant> Variants;
  Color DefaultColor;
  void OnChange() override {
    if (!property) return;
    auto found = std::ranges::find(Variants, property->GetStringValue(), &ColorVariant::Value);
    Target() = found == Variants.end() ? DefaultColor : found->Color;
  }

protected:
  virtual Color& Target() const { return Own<Graphic>().Color; }
};
REFLECT(ColorEnumBinding, PropertyBinding, Variants, DefaultColor)
struct ShadowColorEnumBinding : ColorEnumBinding {
  Color& Target() const override { return Own<Shadow>().Color; }
};
REFLECT(ShadowColorEnumBinding, ColorEnumBinding)
struct GradientColorEnumBinding : ColorEnumBinding {  // of a gradient from white on
  Color& Target() const override { return Own<GradientEffect>().Tint; }
};
REFLECT(GradientColorEnumBinding, ColorEnumBinding)

REFLECT(ImageVariant, void, Value, Sprite)

struct ImageEnumBinding : PropertyBinding {
  std::vector<ImageVariant> Variants;
  Asset<Sprite> DefaultSprite;
  bool NativeSize = false;
  void OnChange() override {
    if (!property) return;
    auto found = std::ranges::find(Variants, property->GetStringValue(), &ImageVariant::Value);
    auto& image = Own<Image>();
    image.Sprite = found == Variants.end() ? DefaultSprite : found->Sprite;
    if (NativeSize) image.SetNativeSize();
  }
};
REFLECT(ImageEnumBinding, PropertyBinding, Variants, DefaultSprite, NativeSize)

// ---- sprites by name, loaded while the view goes on ----

// What can't be loaded is not drawn: an image without a sprite is a plain rectangle. Whatever is there has told why.
static void Show(Image& image, const Asset<Sprite>& sprite, const std::string& name) {
  image.Sprite = sprite;
  image.SetEnabled(static_cast<bool>(sprite));
  if (!sprite && FilesOf(name).empty()) Console::Warning("There is no sprite " + name);
}

// Nothing is drawn until it is there: it may still lie on a server. A hidden view holds none and loads the one of then
// when it is shown again.
struct ImageBundleBinding : ValueBinding<std::string> {
  std::string IsLoadedPath;  // a flag of the model that this writes
  bool NativeSize = false;
  bool DontReleaseSpriteBeforeLoading = false;  // the old one stays until the new one is there, also while hidden
  bool DontUseOverride = false;                 // the picture as it came, not as the player has painted it
  Ref<Graphic> NotLoadedGraphic;                // stands in its place until it is there

  void OnEnable() override { OnChange(); }
  void OnDisable() override {
    Cancel();
    if (DontReleaseSpriteBeforeLoading) return;
    assetName.reset();
    if (auto* image = Get<Image>()) image->Sprite = nullptr;
  }

protected:
  virtual std::string GetNewAssetName() const { return property->Value(); }
  virtual void Begin() { Load(); }
  void Bind() override {
    ValueBinding::Bind();
    if (property && !IsLoadedPath.empty()) isLoaded = FindProperty<bool>(IsLoadedPath);
  }
  void Unbind() override {
    ValueBinding::Unbind();
    isLoaded = nullptr;
  }
  void OnChange() override {
    if (!property || !IsActive()) return Cancel();
    auto name = GetNewAssetName();
    if (name == assetName) return Tell(isShown);
    StopLoading();
    isShown = false;
    assetName = name;
    if (!DontReleaseSpriteBeforeLoading) Show(nullptr);
    if (name.empty()) Tell(false);
    else Begin();
  }
  void Cancel() {
    StopLoading();
    if (!isShown) assetName.reset();
  }
  void StopLoading() {
    StopTasks();  // one may still wait to begin
    load.Stop();
  }
  void Load() {
    auto& sprites = Container::Get<painting::SpriteAssetProvider>();
    auto wanted = DontUseOverride ? sprites.GetSpriteNoOverride(*assetName) : sprites.GetSprite(*assetName);
    load.Start(std::move(wanted), [this](const Asset<Sprite>& sprite) {
      Show(sprite);
      isShown = static_cast<bool>(sprite);
      if (!sprite && FilesOf(*assetName).empty()) Console::ErrorOnce("There's no bundle for asset " + *assetName);
      else if (NativeSize) Own<Image>().SetNativeSize();
      Tell(isShown);
      if (ContentServer::IsOpen() && (!sprite || sprite.Key() == "Wait/sheet")) Run(LoadAgain());
    });
  }
  // Once it has come. The log has said that it is lacking: each try to load it would say so again.
  Task<> LoadAgain() {
    constexpr double Pause = 10;  // seconds
    for (auto key = assetName->substr(0, assetName->find('@'));;) {
      co_await DelayReal(Pause);
      auto download = ContentServer::Download(key);
      co_await download;
      if (download.Status() != AssetStatus::Failed) co_return Load();
    }
  }
  void Show(const Asset<Sprite>& sprite) {
    auto& image = Own<Image>();
    image.Sprite = sprite;
    image.SetEnabled(static_cast<bool>(sprite));
  }
  virtual void Tell(bool loaded) {
    if (NotLoadedGraphic) NotLoadedGraphic->Color.a = loaded ? 0.f : 1.f;
    if (auto flag = isLoaded) *flag = loaded;
  }

private:
  std::shared_ptr<Property<bool>> isLoaded;
  std::optional<std::string> assetName;  // the one that is shown or on its way
  bool isShown = false;
  LatestLoad<Sprite> load;
};
REFLECT(ImageBundleBinding, Binding, IsLoadedPath, NativeSize, DontReleaseSpriteBeforeLoading, DontUseOverride,
        NotLoadedGraphic)

struct ImageBundleFormattedBinding : ImageBundleBinding {
  std::string Format = "{0}";

protected:
  std::string GetNewAssetName() const override {
    return property->Value().empty() ? "" : engine::Format(Format, property->Value());
  }
};
REFLECT(ImageBundleFormattedBinding, ImageBundleBinding, Format)

// The picture grows into its place once it is there.
struct TweenedImageBundleBinding : ImageBundleFormattedBinding {
  void OnDisable() override {
    growing.Kill();
    ImageBundleFormattedBinding::OnDisable();
  }

protected:
  void Tell(bool loaded) override {
    ImageBundleFormattedBinding::Tell(loaded);
    if (std::exchange(isThere, loaded) == loaded) return;
    growing.Kill();
    if (!loaded) return Object().SetLocalScale({});
    growing = Tween::Scale(Object(), 1, .2f).With(Ease::OutBack);
  }

private:
  bool isThere = true;
  Tween growing;
};
REFLECT(TweenedImageBundleBinding, ImageBundleFormattedBinding)

// For values that change quickly: only the one that stays is loaded.
struct DelayedImageBundleBinding : ImageBundleBinding {
  float Delay = 1;

protected:
  void Begin() override {
    Tell(false);
    Run(Wait());
  }

private:
  Task<> Wait() {
    co_await engine::Delay(Delay);
    Load();
  }
};
REFLECT(DelayedImageBundleBinding, ImageBundleBinding, Delay)

// An empty value keeps what is shown.
struct ImageStringBinding : ValueBinding<std::string> {
  std::string Format = "{0}";
  bool NativeSize = false;

protected:
  void Unbind() override {
    ValueBinding::Unbind();
    load.Stop();
    if (auto* image = Get<Image>(); image && std::exchange(isShown, false)) image->Sprite = nullptr;
  }
  void OnChange() override {
    load.Stop();
    if (!property || property->Value().empty()) return;
    auto name = engine::Format(Format, property->Value());
    load.Start(name, [this, name](const Asset<Sprite>& sprite) {
      Show(Own<Image>(), sprite, name);
      isShown = true;
      if (NativeSize) Own<Image>().SetNativeSize();
    });
  }

private:
  bool isShown = false;
  LatestLoad<Sprite> load;
};
REFLECT(ImageStringBinding, Binding, Format, NativeSize)

// The same for a name of several values. What can't be loaded shows nothing.
struct ImageMultiStringBinding : MultiStringBinding {
  bool NativeSize = false;

protected:
  void Unbind() override {
    MultiStringBinding::Unbind();
    load.Stop();
    if (auto* image = Get<Image>()) image->Sprite = nullptr;
  }
  void OnChange() override {
    auto name = Compose();
    load.Start(name, [this, name](const Asset<Sprite>& sprite) {
      Show(Own<Image>(), sprite, name);
      if (NativeSize) Own<Image>().SetNativeSize();
    });
  }

private:
  LatestLoad<Sprite> load;
};
REFLECT(ImageMultiStringBinding, MultiStringBinding, NativeSize)

}  // namespace binding
