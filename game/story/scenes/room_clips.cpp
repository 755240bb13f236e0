#include "engine/space/camera_rig.h"
#include "engine/space/room_light.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/variables.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/play.h"
#include "game/story/scenes/scenario_player.h"
#include "game/world/camera/world_camera.h"
#include "game/world/rooms/location_manager.h"

// The eye and the light of a scene.
namespace story {

// Looks at a place from nearer, or at all of the room. During scenes the eye stands lower, so that people are seen
// above what they say.
struct CameraBehaviour : TimelineClip {
  std::string Place;

  void OnPlay() override {
    Node* room = Get<world::LocationManager>().Location();
    auto* home = room ? room->GetBelow<VirtualCamera>() : nullptr;
    if (!home || std::exchange(isSet, true)) return;
    constexpr float Lower = .5f, Nearer = .3f, Aside = .6f, Eyes = 1.1f;
    Vec3 from = home->Object().Position(), ahead = home->Object().Rotation() * Vec3{0, 0, 1};
    Vec3 at = from - Vec3{0, Lower, 0};
    if (Node* place = Place == "all" ? nullptr : FindPlace(*room, Place)) {
      Vec3 way = place->Position() + Vec3{0, Eyes - Lower, 0} - from;
      float depth = Dot(way, ahead);
      at = from + (way - ahead * depth) * Aside + ahead * (depth * Nearer);
    }
    Node& eye = Player().Object().AddChild("Eye");
    eye.SetPosition(at);
    eye.SetRotation(home->Object().Rotation());
    eye.Add<VirtualCamera>()->FieldOfView = home->FieldOfView;
  }

private:
  bool isSet = false;
};
REFLECT(CameraBehaviour, TimelineClip, Place)

ASIDE(20, "Touches in the room", [] { return world::WorldLock(); })

// The light of the room follows the hour that the story has reached.
struct RoomHours {
  Subscription loaded, changed;

  RoomHours() {
    loaded = Get<world::LocationManager>().LocationLoaded.Subscribe([this] { Show(); });
    changed = Get<model::VariablesData>().VariableChanged.Subscribe([this](const std::string& name) {
      if (name == "Hour") Show();
    });
    Show();
  }
  void Show() {
    Node* room = Get<world::LocationManager>().Location();
    auto* light = room ? room->Get<RoomLight>() : nullptr;
    auto hour = Get<model::VariablesData>().GetVariable("Hour");
    if (!light || !hour) return;
    int now = std::atoi(hour->c_str());
    using Names = std::array<const char*, 2>;  // rooms have different ones
    Names names = *hour == "Rain"        ? Names{"Rain", "Day"}
                  : now < 5 || now >= 22 ? Names{"Night", "Evening"}
                  : now < 11             ? Names{"Morning", "Day"}
                  : now < 18             ? Names{"Day", "Noon"}
                                         : Names{"Evening", "Dusk"};
    for (auto* name : names)
      if (std::ranges::count(light->Hours, name, &RoomHour::Name)) return light->SetHour(name);
  }
};
SERVICE(RoomHours)
AT(Init, 249, "RoomHours", [] { Get<RoomHours>(); })

}  // namespace story
