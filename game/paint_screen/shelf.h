#pragma once
#include "engine/assets/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/painting/packed_image.h"
#include "game/platform/localized_views.h"

namespace paint_screen {

struct ShelfCard : Component {
  Ref<Image> Picture, Bar;
  Ref<Text> Percent;
  Ref<platform::LocalizeText> Title;
  Ref<Node> Drops;
};

// All pictures, each as far as it is painted. A tap opens it. While another screen covers them, they rest.
struct Shelf : Component {
  Ref<Node> Cards, Cover;

  void OnWake() override;
  void OnStart() override;

private:
  Task<> Open(std::string picture);
  void OnScreenChanged();
  void Return();
  struct Entry {
    painting::PictureInfo info;
    int painted = 0;  // regions
    Ref<ShelfCard> card;
  };
  static int CountPainted(const painting::PictureInfo& info);
  void ShowCard(int place);
  Task<> ShowPreview(Ref<ShelfCard> card, std::string picture);
  std::vector<Entry> entries;
  std::string opened;  // the picture that is being painted
  bool opening = false;
  Subscription screens;
};

}  // namespace paint_screen
