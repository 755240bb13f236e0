/*
 * Lets clicks, presses, drags, drops, keys and links in a text run commands of the model. Most
 * types here are a CommandBinding that calls Invoke from one input hook. OnLinkClickBinding
 * instead looks up a command for each of its links when it binds and picks one by the link that
 * was hit.
 */
#include "game/binding/values/command_bindings.h"

#include "engine/device/input.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"

// What players do becomes a command of the model.
namespace binding {

REFLECT(OnClickBinding, CommandBinding, Click)
REFLECT(OnAnimationEventBinding, CommandBinding, OnAnimationEvent)

void OnClickBinding::Click() {
  // Without a command OnClick isn't raised either.
  if (!command) return;
  // The command may destroy this binding. The Ref is then empty, and OnClick, which would be gone
  // as well, isn't touched.
  Ref<OnClickBinding> self = this;
  Invoke();
  if (self) OnClick();
}

void OnClickBinding::OnPointerClick(PointerEvent&) {
  // Only a real click asks the button; code that calls Click directly gets past one that is off.
  auto* button = Get<Button>();
  if (!button || button->IsInteractable()) Click();
}

struct OnPressBinding : CommandBinding {
  void OnPointerDown(PointerEvent&) override { Invoke(); }
};
REFLECT(OnPressBinding, CommandBinding)

// The nearest one that takes drags gets all of them: so these three do.
struct OnDragBinding : CommandBinding {
  void OnDrag(PointerEvent&) override { Invoke(); }
};
REFLECT(OnDragBinding, CommandBinding)

struct OnBeginDragBinding : CommandBinding {
  void OnBeginDrag(PointerEvent&) override { Invoke(); }
  void OnDrag(PointerEvent&) override {}
};
REFLECT(OnBeginDragBinding, CommandBinding)

struct OnEndDragBinding : CommandBinding {
  void OnDrag(PointerEvent&) override {}
  void OnEndDrag(PointerEvent&) override { Invoke(); }
};
REFLECT(OnEndDragBinding, CommandBinding)

struct OnDropBinding : CommandBinding {
  void OnDrop(PointerEvent&) override { Invoke(); }
};
REFLECT(OnDropBinding, CommandBinding)

// Takes drags that begin upwards. All others belong to whoever is above, such as a list that scrolls.
struct OnBeginDragFromAngleBinding : CommandBinding {
  float draggingAngle = 0;  // from straight up, to either side

  void OnBeginDrag(PointerEvent& event) override {
    isMine = false;
    if (!command) return;
    float length = Length(event.Delta);
    // Degrees between the movement and straight up: (0, 1) gives 0 and (1, 1) gives 45. No
    // movement counts as 0, which avoids a division by zero, and the clamp keeps rounding errors
    // out of the range where acos has no result.
    float angle = length < 1e-15f ? 0 : std::acos(std::clamp(event.Delta.y / length, -1.f, 1.f)) * 57.29578f;
    // With a draggingAngle of 30, a start at 45 degrees goes up. isMine stays false, so the rest
    // of that drag follows it.
    if (angle > draggingAngle) return PassUp(Object(), hook::OnBeginDrag, &Component::OnBeginDrag, event);
    isMine = true;
    Invoke();
  }
  void OnDrag(PointerEvent& event) override {
    if (!isMine) PassUp(Object(), hook::OnDrag, &Component::OnDrag, event);
  }
  void OnEndDrag(PointerEvent& event) override {
    if (!std::exchange(isMine, false)) PassUp(Object(), hook::OnEndDrag, &Component::OnEndDrag, event);
  }

private:
  bool isMine = false;
};
REFLECT(OnBeginDragFromAngleBinding, CommandBinding, draggingAngle)

struct OnKeyDownBinding : CommandBinding {
  int Key = 0;  // see engine::Key; letters have their own code
  void OnUpdate() override {
    if (command && Input::KeyDown(Key)) Invoke();
  }
};
REFLECT(OnKeyDownBinding, CommandBinding, Key)

// ---- links within a text ----

struct LinkToPathPair {
  std::string Link, Path;
  binding::Command Command;
};
// Command isn't listed, as Bind fills it in from Path.
REFLECT(LinkToPathPair, void, Link, Path)

struct OnLinkClickBinding : BaseBinding {
  std::vector<LinkToPathPair> Links;

  void OnPointerClick(PointerEvent& event) override {
    auto link = Own<Text>().LinkAt(event.Hit.Point);
    auto found = std::ranges::find(Links, link, &LinkToPathPair::Link);
    // An empty link matches nothing, not even a pair whose Link was left blank. Of several pairs
    // with the same Link the first one counts.
    if (link.empty() || found == Links.end()) return;
    // Runs a copy, because the command may lead to Unbind, which clears the stored one.
    if (auto command = found->Command) command();
  }

protected:
  void Bind() override {
    for (auto& link : Links) link.Command = FindCommand(link.Path);
  }
  void Unbind() override {
    for (auto& link : Links) link.Command = nullptr;
  }
};
REFLECT(OnLinkClickBinding, BaseBinding, Links)

}  // namespace binding
