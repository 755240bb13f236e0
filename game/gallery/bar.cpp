#include "engine/assets/catalogue.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/world/rooms/location_manager.h"

namespace gallery {

// Names all pages of the gallery; a tap opens one in place of the page that it stands on.
struct GalleryBar : Component {
  Ref<Node> Link;

  void OnStart() override {
    if (!Link) return;
    for (auto& file : Catalogue::Files("views/Gallery")) {
      Node& link = Instantiate(*Link, &Object());
      link.Name = file.Name();
      link.Get<Text>()->Value = link.Name;
      link.SetActive(true);
      opened.push_back(link.Get<Button>()->Clicked.Subscribe([this, key = file.key] { Open(key); }));
    }
  }

private:
  std::vector<Subscription> opened;

  void Open(const std::string& key) {
    Node* page = Object().Parent();
    Node* place = page->Parent();
    page->DestroyNow();  // first: the next one may open the same room
    platform::AssetService::GetAssetInstanceSync(key, place);
  }
};
REFLECT(GalleryBar, Component, Link)

// Lies on the root of each page. Brings the bar, and shows the whole page where the screen is narrower than it was
// drawn for.
struct GalleryPage : Component {
  void OnStart() override { platform::AssetService::GetAssetInstanceSync("Gallery/Parts/Bar", &Object()); }
  void OnRectChanged() override {
    Vec2 room = Object().Parent()->Size();
    float scale = std::min(1.f, room.x / 1920);
    if (scale <= 0) return;
    Anchors anchors = Object().RectAnchors();
    anchors.Size = room * (1 / scale - 1);
    Object().SetRectAnchors(anchors);
    Object().SetLocalScale({scale, scale, 1});
  }
  void OnDestroy() override {
    if (auto* world = Container::Find<world::LocationManager>()) world->Unload();
  }
};
REFLECT(GalleryPage, Component)

}  // namespace gallery
