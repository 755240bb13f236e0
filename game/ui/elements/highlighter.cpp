/*
 * Darkens the screen and lifts chosen elements above the dark by raising the order of their
 * canvases. Highlight registers a group with the ElementManager, and the first element that
 * matches takes hold of the dark and, if wanted, of the touches. At the end the fade screen takes
 * over the elements and lets them down after its fade-out. The screen has to wake before, since
 * OnWake registers it.
 */
#include "game/ui/elements/highlighter.h"

#include "engine/motion/motion.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/ui/elements/elements.h"

namespace ui {

REFLECT(HighlighterFadeScreen, Component, image)

void HighlighterFadeScreen::OnWake() {
  Container::Register(*this);
  uses.OnChange().Always([this](bool isUsed) { SetVisible(isUsed); });
  blocks.OnChange().Always([this](bool isBlocked) {
    if (image) image->TakesTouches = isBlocked;
  });
  image->Color.a = 0;
  image->TakesTouches = false;
  Object().SetActive(false);
}

void HighlighterFadeScreen::SetVisible(bool visible) {
  tween.Kill();
  if (!image) return;  // the game ends
  if (visible) Object().SetActive(true);
  float seconds = Motion::Rests(0) ? .25f : 1;  // nobody may be there to see it: each frame draws the whole window
  tween = Tween::Alpha(*image, visible ? Most : 0, seconds);
  if (visible) return;
  tween.OnEnd([this] {
    // Lets the elements down now that no dark is left to cover them.
    ending.clear();
    Object().SetActive(false);
  });
}

int OrderAboveDark() {
  auto* screen = Find<HighlighterFadeScreen>();
  return screen ? screen->Get<Canvas>()->Order + 1 : 0;
}

// Any part of the interface. While it is highlighted, it has a canvas above the fade screen.
struct UIElement : BehaviourElement {
  void SetHighlighted(bool highlighted) override {
    // Several highlights may hold one element: just the steps from 0 to 1 and from 1 to 0 change
    // the canvas.
    holders += highlighted ? 1 : -1;
    if (holders != (highlighted ? 1 : 0) || Object().IsDead()) return;
    int above = OrderAboveDark();
    auto* canvas = Get<Canvas>();
    if (highlighted && !canvas) {
      int order = 0;
      // Starts from the order of the nearest canvas that has one of its own or no canvas above it.
      for (auto* node = &Object(); node; node = node->Parent())
        if (auto* nearest = node->Get<Canvas>();
            nearest && (nearest->OwnOrder || !node->Parent()->GetAbove<Canvas>())) {
          order = nearest->Order;
          break;
        }
      added = canvas = Object().Add<Canvas>();
      canvas->Order = order;
      canvas->OwnOrder = true;
    }
    // Added rather than set, so lifted elements keep their order among themselves: with the dark
    // at 100, 0 and 2 become 101 and 103.
    if (canvas) canvas->Order += highlighted ? above : -above;
    if (auto own = std::exchange(added, highlighted ? added : nullptr); own && !highlighted) own->DestroyNow();
  }

  Button* FindButton() const override { return Object().GetBelow<Button>(true); }

  void SetLocked(bool locked) override {
    if (Object().IsDead()) return;
    if (locked) Lock();
    else if (auto undo = std::exchange(unlock, nullptr)) undo();
  }

private:
  // A list, a button, or a part of the view with all that is in it.
  void Lock() {
    // The list comes first, as FindButton could find a button among its items.
    if (Ref<ScrollView> list = Object().Get<ScrollView>()) {
      // What is off already stores no undo, so unlocking won't switch on what others switched off.
      if (!list->IsEnabled()) return;
      list->SetEnabled(false);
      unlock = [list] {
        if (list) list->SetEnabled(true);
      };
    } else if (Ref<Button> button = FindButton()) {
      if (!button->Interactable) return;
      button->Interactable = false;
      unlock = [button] {
        if (button) button->Interactable = true;
      };
    } else if (Ref<CanvasGroup> group = Object().Get<CanvasGroup>()) {
      if (!group->TakesTouches) return;
      group->TakesTouches = false;
      unlock = [group] {
        if (group) group->TakesTouches = true;
      };
    }
  }
  std::function<void()> unlock;
  Ref<Canvas> added;
  int holders = 0;
};
REFLECT(UIElement, BehaviourElement)

namespace {

struct Lit : Subscription::Slot {
  Subscription elements, dark, block, touches;
  void End() override {
    // Handed over before the dark ends, since that may start the fade-out which lets them down.
    if (auto* screen = Find<HighlighterFadeScreen>(); screen && dark) screen->EndWhenLight(std::move(elements));
    elements.End();
    dark.End();
    block.End();
    touches.End();
  }
};

}  // namespace

Subscription Highlight(const std::string& regexp, std::function<void()> onTouchBeside) {
  auto& screen = Get<HighlighterFadeScreen>();
  auto lit = std::make_shared<Lit>();
  bool blocks = static_cast<bool>(onTouchBeside);
  if (blocks) lit->touches = screen.Touched.Subscribe(std::move(onTouchBeside));
  // Weak, since lit owns the subscription that keeps this handler: a shared pointer would close a
  // circle, and neither would be freed.
  auto light = [&screen, blocks, weak = std::weak_ptr(lit)](BehaviourElement& element) {
    element.SetHighlighted(true);
    auto lit = weak.lock();
    if (!lit) return;  // it is only waiting for the light
    // Taken with the first element and kept until the end, even when the elements have gone.
    if (!lit->dark) lit->dark = screen.Use();
    if (blocks && !lit->block) lit->block = screen.Block();
  };
  lit->elements = Get<ElementManager>().RegisterGroup(regexp, light,
                                                      [](BehaviourElement& element) { element.SetHighlighted(false); });
  return Subscription(lit);
}

Subscription Darken(Subscription lifted) {
  auto lit = std::make_shared<Lit>();
  // Takes the place of the elements, so End leaves it to the screen until it is light.
  lit->elements = std::move(lifted);
  lit->dark = Get<HighlighterFadeScreen>().Use();
  return Subscription(lit);
}

}  // namespace ui
