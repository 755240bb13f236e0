#include "engine/async/waits.h"
#include "engine/space/camera_rig.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/variables.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/scenario_player.h"
#include "game/world/camera/location_camera.h"
#include "game/world/camera/world_camera.h"
#include "game/world/rooms/location_manager.h"

// The eye and the light of a scene.
namespace story {

// Shows all of the room, or comes nearer to a part of it. People stand above what they say.
struct CameraBehaviour : TimelineClip {
  std::string Place;
  Vec3 From, To;        // what is to be seen
  float Floor = .27f;   // how high in the picture it begins
  bool IsFace = false;  // of one person: nearer, if nobody else speaks

  void OnPlay() override {
    Node* room = Get<world::LocationManager>().Location();
    auto* home = room ? room->GetBelow<VirtualCamera>() : nullptr;
    if (!home || std::exchange(isSet, true)) return;
    bool isNear = IsFace && From.x == To.x && From.z == To.z;
    if (isNear) Floor = -.12f;
    const float Nearest = isNear ? .42f : .66f, Beside = 1, Above = .4f, Person = 1.8f;
    Quat turn = home->Object().Rotation();
    Vec3 at = room->ToLocal(home->Object().Position()), ahead = room->DirectionToLocal(turn * Vec3{0, 0, 1});
    float most = -at.z, away = most;
    float high = 2 * std::tan(home->FieldOfView / 2 * Pi / 180), half = high * 8 / 9;  // of what is 1 metre away
    if (Place != "all" && From.x <= To.x) {
      float breadth = (To.x - From.x) / 2 + Beside;
      float height = std::max(To.y, Person) + Above;
      float wanted = std::max(breadth / half - From.z, height / high / (1 - Floor) - std::min(From.z, 0.f));
      away = std::clamp(wanted, most * Nearest, most);
      float aside = half * (most - away);  // no further than the whole picture goes
      at.x = std::clamp((From.x + To.x) / 2, at.x - aside, at.x + aside);
    }
    at.z = -away;
    at.y = high * away * (.5f - Floor) - away * ahead.y / ahead.z;
    Node& eye = Player().Object().AddChild("Eye");
    eye.SetPosition(room->ToWorld(at));
    eye.SetRotation(turn);
    eye.Add<VirtualCamera>()->FieldOfView = home->FieldOfView;
  }

private:
  bool isSet = false;
};
REFLECT(CameraBehaviour, TimelineClip, Place, From, To, Floor, IsFace)

// The player's own camera goes to where the scene's is, as far as the place lets it: what he has seen last stays in
// sight when the scene is over.
struct SyncCameraBehaviour : SignalBehaviour {
  void ExecuteImpl() override { Detach(Sync()); }

private:
  static Task<> Sync() {
    co_await NextFrame();
    auto* manager = Find<world::LocationManager>();
    Node* room = manager ? manager->Location() : nullptr;
    auto* own = room ? room->GetBelow<world::LocationCamera>(true) : nullptr;
    auto* rig = WorldPicture::Find().Get<CameraRig>();
    if (!own || !rig) co_return;
    auto* seen = rig->From() ? rig->From() : rig->Live();
    if (seen) own->SetWorldPosition(seen->Object().Position(), 0);
  }
};
REFLECT(SyncCameraBehaviour, SignalBehaviour)

ASIDE("Touches in the room", [] { return world::WorldLock(); })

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
    if (!light->Hours.empty()) light->SetHour(light->Hours[0].Name);
  }
};
SERVICE(RoomHours)
AT(Init, Before("Location"), "RoomHours", [] { Get<RoomHours>(); })

}  // namespace story
