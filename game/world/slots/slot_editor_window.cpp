#include "game/meta/main_screen/main_screen.h"
#include "game/world/slots/slot_editor.h"

namespace world {

// Over the room while the player furnishes it.
struct SlotEditorWindow : ui::Window {
  SlotEditorWindow() { Get<SlotEditorController>().Enable(); }

protected:
  void Dispose() override {
    if (auto* editor = Find<SlotEditorController>()) editor->Disable();
  }
};
REFLECT(SlotEditorWindow, ui::Window)

struct SlotEditorScreenComponent : meta::MainScreenComponent {
  SlotEditorScreenComponent() : MainScreenComponent("UI/MainScreen/SlotEditorScreenComponent") {}
  void OnSlotEditorButtonClick() {  // the window stands at once, and the button is there for a moment more
    if (!Get<SlotEditorController>().IsEnabled()) ui::Make<SlotEditorWindow>()->SetActive(true);
  }
};
REFLECT(SlotEditorScreenComponent, Context, OnSlotEditorButtonClick)
MAIN_SCREEN(SlotEditorScreenComponent, BottomLeft, After("WardrobeScreenComponent"))

}  // namespace world
