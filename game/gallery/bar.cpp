#include "engine/assets/catalogue.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/platform/asset_service.h"

namespace gallery {

// Names all pages of the gallery; a tap opens one in place of the page that it stands on.
struct GalleryBar : Component {
  Ref<Node> Link;

  void OnStart() override {
    if (!Link) return;
    for (auto& file : Catalogue::Files("views/Gallery")) {
      Node& link = Instantiate(*Link, &Object());
      link.Name = file.Name();
      link.Get<Text>()->Value = "  " + link.Name + "  ";
      link.SetActive(true);
      opened.push_back(link.Get<Button>()->Clicked.Subscribe([this, key = file.key] { Open(key); }));
    }
  }

private:
  std::vector<Subscription> opened;

  void Open(const std::string& key) {
    Node* page = Object().Parent();
    Node& next = platform::AssetService::GetAssetInstanceSync(key, page->Parent());
    if (!next.GetBelow<GalleryBar>()) Object().SetParent(&next, Placement::KeepLocal);  // it comes along
    page->Destroy();
  }
};
REFLECT(GalleryBar, Component, Link)

}  // namespace gallery
