/*
 * Slides panels between their home place and an offset, and swaps the palette for a hint, so that
 * one comes in as the other goes out. A timed hint takes itself away unless another call to
 * SetHint stops it first.
 */
#include "game/paint_screen/panels.h"

namespace paint_screen {

REFLECT(SlidingPanel, Component, Away, IsShown)
REFLECT(HintComponent, Component, Palette, HintText)

void SlidingPanel::OnWake() {
  home = Object().RectAnchors().Position;
  Show(IsShown, 0);
}

void SlidingPanel::Show(bool shown, float seconds) {
  IsShown = shown;
  motion.Kill();
  motion = Tween::MoveAnchored(Object(), shown ? home : home + Away, seconds);
  motion.With(shown ? Ease::OutCubic : Ease::InCubic);
}

void HintComponent::SetHint(const std::string& hint) {
  hiding.Stop();
  if (hint.empty() && !HasHint()) return;
  if (!hint.empty()) HintText->Show(hint);
  Palette->Show(hint.empty());
  Get<SlidingPanel>()->Show(!hint.empty());
}

void HintComponent::Tell(const std::string& hint, float seconds) {
  SetHint(hint);
  hiding = Run(HideLater(seconds));
}

Task<> HintComponent::HideLater(float seconds) {
  co_await Delay(seconds);
  // SetHint stops whatever is in hiding, which is this very task; letting go of it first allows
  // the task to finish.
  hiding = {};
  SetHint("");
}

}  // namespace paint_screen
