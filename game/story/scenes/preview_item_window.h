#pragma once
#include "game/ui/windows/window.h"

namespace story {

// Something that people hold, seen from near. Its words are "preview.ToyTram.name" and "preview.ToyTram.text", its
// picture is drawn from "Props/ToyTram".
struct PreviewItemWindow : ui::Window {
  std::string Item, Name, Description;

  explicit PreviewItemWindow(const std::string& prop);
  void OnClaimButtonClick() { Destroy(); }
};

}  // namespace story
