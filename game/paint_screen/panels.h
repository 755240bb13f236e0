#pragma once
#include "engine/motion/tween.h"
#include "game/platform/localized_views.h"

namespace paint_screen {

// Something at the edge of the screen that slides in and out.
struct SlidingPanel : Component {
  Vec2 Away;  // to where it leaves, from its place
  bool IsShown = true;

  void OnWake() override;
  void Show(bool shown, float seconds = .3f);

private:
  Vec2 home;
  Tween motion;
};

// What to do with the tool that waits for a touch. It takes the place of the palette meanwhile.
struct HintComponent : Component {
  Ref<SlidingPanel> Palette;
  Ref<platform::LocalizeText> HintText;

  void SetHint(const std::string& hint);              // the key of a text, or its words; empty: none
  void Tell(const std::string& hint, float seconds);  // and then it goes again
  bool HasHint() const { return Get<SlidingPanel>()->IsShown; }

private:
  Task<> HideLater(float seconds);
  Running hiding;
};

}  // namespace paint_screen
