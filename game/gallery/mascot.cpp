/*
 * Gives each thing the mascot can do a method without arguments, which a view can call by name,
 * and passes it on to the IMascot in the container.
 */
#include "game/ui/mascot/mascot.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"

namespace gallery {

// Wanda, and all that she can do.
struct MascotPage : Component {
  std::string Text;

  void OnDestroy() override {
    // Find and not Get, since there may be no mascot when the page goes.
    if (auto* mascot = Container::Find<ui::IMascot>()) mascot->Hide();
  }
  void ShowLeft() { Get().Show(ui::MascotAlignment::Left); }
  void ShowRight() { Get().Show(ui::MascotAlignment::Right); }
  void Talk() { Get().Say(platform::Localize(Text)); }
  void BeQuiet() { Get().Say({}); }
  // The assignment flips the flag and passes on its new value: the first call sends true, the next
  // false.
  void ThumbsUp() { Get().ShowThumbsUp(isUp = !isUp); }
  void Clap() { Get().PlayAnimation(ui::MascotAnimation::Clapping); }
  void Hide() { Get().Hide(); }

private:
  bool isUp = false;
  static ui::IMascot& Get() { return Container::Get<ui::IMascot>(); }
};
REFLECT(MascotPage, Component, Text, ShowLeft, ShowRight, Talk, BeQuiet, ThumbsUp, Clap, Hide)

}  // namespace gallery
