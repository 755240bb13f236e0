#pragma once
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"

namespace paint_screen {

// How much is painted, and the chest that waits at the end. A picture that is painted again has none.
struct ProgressBar : Component {
  Ref<Image> Bar, Chest;
  Ref<Text> Percent;
  Ref<Image> Marker;  // of something that comes before the end

  void Show(float part, bool animated);
  void SetNextRewardMarker(float at, const std::string& icon);  // from 0 to 1
  void SetRewardMarkerVisible(bool value) { Marker->Object().SetActive(value); }
};

}  // namespace paint_screen
