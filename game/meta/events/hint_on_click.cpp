#include "game/model/rewards.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/give_window.h"
#include "game/ui/windows/hint_manager.h"

namespace meta {

// On something that can't be used yet: a bubble says why. On a reward without a text: what that says of itself, if
// anything.
struct HintOnClick : Component {
  std::string Text;
  void OnPointerClick(PointerEvent&) override {
    auto* item = Text.empty() ? Object().GetAbove<ItemDataContext>() : nullptr;
    auto given = item ? std::dynamic_pointer_cast<ui::Given>(item->Context) : nullptr;
    auto& text = given ? given->Reward->Description : Text;
    if (text.empty()) return;
    Detach(foundation::Get<ui::HintManager>().ShowHint(std::make_shared<rewards::HelpHint>(platform::Localize(text)),
                                                       Object().Position(), ui::HintAlignment::Top));
  }
};
REFLECT(HintOnClick, Component, Text)

}  // namespace meta
