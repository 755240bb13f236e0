#include "engine/render/mesh_renderer.h"
#include "game/world/slots/slot_view.h"

// What stands beside a slot and changes with what is in it, like the awning over a door. The slot has its SlotView in
// the room's file.
namespace world {
namespace {

template <class Look>
struct Companion : Component {
  Ref<SlotView> slotView;
  Ref<MeshRenderer> meshRenderer;  // none: the one beside it

  void OnWake() override {
    if (!meshRenderer) meshRenderer = Get<MeshRenderer>();
    if (!slotView) return Console::Error(Object().Path() + " follows no slot");
    changed = slotView->ItemChanged.Subscribe([this](const std::string& itemId) {
      if (meshRenderer) Change(itemId);
    });
  }

protected:
  virtual void Change(const std::string& itemId) = 0;
  static const Look* Find(const std::vector<Look>& looks, const std::string& itemId) {
    auto found = std::ranges::find(looks, itemId, &Look::Key);
    return found == looks.end() ? nullptr : &*found;
  }

private:
  Subscription changed;
};

}  // namespace

struct StringColorPair {
  std::string Key;
  engine::Color Color;
};
REFLECT(StringColorPair, void, Key, Color)

// Its solids are white, else their own colours are multiplied.
struct ChangeColorOnItemChange : Companion<StringColorPair> {
  std::vector<StringColorPair> colors;
  void Change(const std::string& itemId) override {
    if (auto* look = Find(colors, itemId)) meshRenderer->Set("_Color", look->Color);
    else Console::Error("Can't find color for item " + itemId);
  }
};
REFLECT(ChangeColorOnItemChange, Component, slotView, meshRenderer, colors)

struct StringMaterialPair {
  std::string Key;
  Asset<engine::Material> Material;
};
REFLECT(StringMaterialPair, void, Key, Material)

struct ChangeMaterialOnItemChange : Companion<StringMaterialPair> {
  std::vector<StringMaterialPair> materials;
  Asset<Material> defaultMaterial;
  void Change(const std::string& itemId) override {
    auto* look = Find(materials, itemId);
    meshRenderer->Material = look ? look->Material : defaultMaterial;
  }
};
REFLECT(ChangeMaterialOnItemChange, Component, slotView, meshRenderer, materials, defaultMaterial)

struct StringTexturePair {
  std::string Key;
  Asset<engine::Texture> Texture;
};
REFLECT(StringTexturePair, void, Key, Texture)

struct ChangeTextureOnItemChange : Companion<StringTexturePair> {
  std::vector<StringTexturePair> textures;
  void Change(const std::string& itemId) override {
    if (auto* look = Find(textures, itemId)) meshRenderer->Set("_MainTex", look->Texture);
    else Console::Error("Can't find texture for image " + itemId);
  }
};
REFLECT(ChangeTextureOnItemChange, Component, slotView, meshRenderer, textures)

}  // namespace world
