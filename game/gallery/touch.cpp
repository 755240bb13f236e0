#include "engine/device/settings.h"
#include "engine/render/camera.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/ui/touch/input_module.h"

// What the page of touches needs.
namespace gallery {

// The text of the field beside it is there again at the next start.
struct KeepsText : Component {
  std::string Key;

  void OnStart() override {
    auto* field = Get<InputField>();
    field->SetText(Settings::GetText(Key).value_or(""));
    changed = field->Changed.Subscribe([this](const std::string& text) { Settings::SetText(Key, text); });
  }

private:
  Subscription changed;
};
REFLECT(KeepsText, Component, Key)

struct FollowsFinger : Component {
  void OnBeginDrag(PointerEvent& event) override {
    Object().SetSiblingIndex(Object().Parent()->ChildCount() - 1);
    Get<Image>()->TakesTouches = false;  // what lies below takes it
  }
  void OnDrag(PointerEvent& event) override {
    Vec3 at;
    if (event.PressCamera && event.PressCamera->PointOn(Object(), event.Position, at)) Object().SetPosition(at);
  }
  void OnEndDrag(PointerEvent&) override { Get<Image>()->TakesTouches = true; }
};
REFLECT(FollowsFinger, Component)

// Names each finger on the screen.
struct ShowsTouches : Component {
  void OnUpdate() override {
    std::string all;
    for (auto& touch : Input::Touches()) all += ui::ToFullString(touch) + "\n";
    Get<Text>()->Value = all;
  }
};
REFLECT(ShowsTouches, Component)

struct CountsDrops : Component {
  Ref<Text> Shown;
  void OnDrop(PointerEvent& event) override {
    event.Dragged->Destroy();
    Shown->Value = std::to_string(++count);
  }

private:
  int count = 0;
};
REFLECT(CountsDrops, Component, Shown)

}  // namespace gallery
