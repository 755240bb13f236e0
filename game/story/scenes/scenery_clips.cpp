#include "engine/figures/figure.h"
#include "engine/space/world_picture.h"
#include "engine/walking/agent.h"
#include "game/foundation/container.h"
#include "game/foundation/scene_utils.h"
#include "game/story/plays/places.h"
#include "game/story/scenes/clips.h"
#include "game/world/rooms/location_manager.h"

// What belongs to a place and moves or changes in scenes.
namespace story {

// Remembers how things were, until the scene is over.
struct SceneThings : Component {
  void Show(Node& thing, bool isShown) {
    before.try_emplace(&thing, Ref<Node>(thing), thing.IsActiveSelf());
    thing.SetActive(isShown);
  }
  void OnDestroy() override {
    for (auto& [address, was] : before)
      if (was.first) was.first->SetActive(was.second);
  }

private:
  std::map<Node*, std::pair<Ref<Node>, bool>> before;
};
REFLECT(SceneThings, Component)

// A thing that only scenes need stands in its room, switched off: below "Things".
struct ShowThingBehaviour : SignalBehaviour {
  std::string Id;
  bool Activate = true;
  void ExecuteImpl() override {
    Node* room = Get<world::LocationManager>().Location();
    Node* thing = room ? FindPlace(*room, Id) : nullptr;
    if (!thing) return;
    if (thing->GetBelow<Figure>(true)) thing->SetLayer(PeopleLayer);            // passengers breathe
    for (auto* agent : thing->AllBelow<Agent>(true)) agent->SetEnabled(false);  // and stay where they are
    GetOrAdd<SceneThings>(Player().Object()).Show(*thing, Activate);
  }
};
REFLECT(ShowThingBehaviour, SignalBehaviour, Id, Activate)

struct TramBehaviour : TimelineClip {
  bool Arrives = true;
};
REFLECT(TramBehaviour, TimelineClip, Arrives)

// This is the last stop: the tram comes from the left with whoever is in it, and goes back there. When a scene lets it
// arrive, it isn't there before.
struct TramTrack : TimelineTrack {
  void OnStarted() override {
    Node* room = Get<world::LocationManager>().Location();
    tram = room ? FindPlace(*room, "Tram") : nullptr;
    if (tram) {
      home = tram->LocalPosition();
      layer = tram->Layer();
    }
  }
  void OnFrame(TimelinePlayer& player) override {
    if (!tram || Muted) return;
    auto arrives = [](TimelineClip& clip) { return static_cast<TramBehaviour&>(clip).Arrives; };
    float away = arrives(*Clips[0]) ? 1 : 0;
    for (auto& clip : Clips) {
      float part = std::min(1.f, (player.Time() - clip->Start) / clip->Duration);
      if (part >= 0) away = arrives(*clip) ? (1 - part) * (1 - part) : part * part;
    }
    Move(away);
  }
  void OnEnded() override {
    if (tram) Move(0);
  }

private:
  Ref<Node> tram;
  Vec3 home;
  int layer = 0;
  float shown = 0;

  void Move(float away) {
    if (std::exchange(shown, away) == away) return;
    constexpr float Way = 10;
    bool moves = away > 0 && away < 1;
    tram->SetLayer(moves ? PeopleLayer : layer);  // at rest it is part of the place's picture
    tram->SetActive(away < 1);
    tram->SetLocalPosition(home - Vec3{Way * away, 0, 0});
  }
};
REFLECT(TramTrack, TimelineTrack)

}  // namespace story
