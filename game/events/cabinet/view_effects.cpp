#include "engine/async/waits.h"
#include "engine/motion/clip.h"
#include "game/ui/motion/tween_target.h"

// How things come out of their drawer.
namespace events {
namespace {

// What lies in it comes one after the other whenever it is shown. Each has a clip for that.
struct CuriositySectorsView : Component {
  float Delay = .1f;
  std::string ClipName = "Showing";
  void OnEnable() override { Run(ShowAll()); }

private:
  Task<> ShowAll() {
    co_await NextFrame();  // the list is made by then
    std::vector<Ref<ClipPlayer>> players;
    for (auto& child : Object().Children())
      if (auto* player = child->Get<ClipPlayer>()) {
        player->Sample(ClipName, 0);
        players.push_back(*player);
      }
    for (auto& player : players) {
      if (player) player->Play(ClipName);
      co_await DelayReal(Delay);
    }
  }
};
REFLECT(CuriositySectorsView, Component, Delay, ClipName)

// Flies into its place from that of something else, which the model names: a picture out of its drawer.
struct AnimateFromSource : Component {
  std::string SourceId;  // a tween target
  Ref<Node> AnimatableObject;
  float Duration = .35f;

  void SetSourceId(std::string value) {
    SourceId = std::move(value);
    Run(Fly());
  }

private:
  Task<> Fly() {
    co_await NextFrame();  // its window has taken its place
    auto* source = ui::TweenTarget::Get(SourceId);
    if (!source || !AnimatableObject) co_return;
    Node& moved = *AnimatableObject;
    moved.SetLocalScale(source->LocalScale());
    moved.SetPosition(source->Position());
    moved.SetRotation(source->Rotation());
    Tween::Move(moved, {}, Duration).InRealTime();
    Tween::Scale(moved, 1, Duration).InRealTime();
    Tween::Turn(moved, 0, Duration).InRealTime();
  }
};
REFLECT(AnimateFromSource, Component, SourceId, AnimatableObject, Duration, SetSourceId)

}  // namespace
}  // namespace events
