#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/hint_manager.h"

namespace meta {

// On something that can't be used yet: a bubble says why.
struct HintOnClick : Component {
  std::string Text;
  void OnPointerClick(PointerEvent&) override {
    Detach(foundation::Get<ui::HintManager>().ShowHint(std::make_shared<rewards::HelpHint>(platform::Localize(Text)),
                                                       Object().Position(), ui::HintAlignment::Top));
  }
};
REFLECT(HintOnClick, Component, Text)

}  // namespace meta
