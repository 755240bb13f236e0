#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/story/scenes/scenario_player.h"
#include "game/world/rooms/locations.h"

namespace gallery {

// Plays a scene again and again, so that its writer sees at once what he has changed.
struct ScenesPage : Component {
  std::string Scene;
  Ref<Button> Pause;

  void OnStart() override {
    Run(Begin());
    if (Pause) Pause->Clicked.Always([] { Time::SetScale(Time::Scale() > 0 ? 0 : 1); });
  }
  void Play(std::string scene) {
    auto& player = Container::Get<story::ScenarioPlayer>();
    player.Stop();
    player.Play("Scenes/" + scene);
  }
  void OnDestroy() override {
    Time::SetScale(1);
    Container::Get<story::ScenarioPlayer>().Stop();
  }

private:
  Task<> Begin() {
    co_await Until([] { return Container::Find<world::LocationsData>() != nullptr; });  // the player's state is there
    Play(Scene);
  }
};
REFLECT(ScenesPage, Component, Scene, Pause)

struct PlaysScene : Component {
  std::string Scene;
  void OnPointerClick(PointerEvent&) override { Object().GetAbove<ScenesPage>()->Play(Scene); }
};
REFLECT(PlaysScene, Component, Scene)

}  // namespace gallery
