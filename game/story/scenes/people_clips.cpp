#include "engine/core/time.h"
#include "engine/figures/figure.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/container.h"
#include "game/foundation/scene_utils.h"
#include "game/story/plays/places.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/navigation_path.h"
#include "game/story/scenes/scenario_heroes.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/location_manager.h"

// People on stage.
namespace story {
namespace {

struct Stand {
  Vec3 position, ahead;
};

}  // namespace

struct HeroControlBehaviour;
// Who acts does at most two things at once: the oldest gives way.
struct Actor : Component {
  std::vector<HeroControlBehaviour*> Acts;
  std::string Posture;  // goes on from one clip to the next
  double Since = 0;
};
REFLECT(Actor, Component)

// Somebody does something somewhere. All values are those of the room.
struct HeroControlBehaviour : TimelineClip {
  std::string Point, ClipName;
  std::string Over;          // what the hands do besides
  Asset<engine::Clip> Clip;  // in place of a name
  Vec3 Position;
  float Yaw = 180;
  bool UseNavmesh = true;

  void OnPlay() override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    constexpr float Shortest = .12f;  // else it is over before it can be seen
    if (!animator || input >= 0 || Duration < Shortest) return;
    animator->SetMode(world::HeroAnimatorMode::Graph);
    auto* set = Bound()->Get<world::HeroAnimationSet>();
    std::shared_ptr<const engine::Clip> clip = std::shared_ptr<engine::Clip>(Clip);
    if (!clip && set) clip = set->GetAnimationClip(ClipName);
    if (!clip && set) clip = set->GetAnimationClip("Idle");
    auto& actor = GetOrAdd<Actor>(*Bound());
    if (actor.Acts.size() == 2) actor.Acts.front()->Detach();
    if (clip) {
      input = animator->AttachClip(clip);
      actor.Acts.push_back(this);
    }
    bool isPosture = ClipName == "Idle" || ClipName == "Sit" || ClipName == "Lie";
    if (!isPosture || std::exchange(actor.Posture, ClipName) != ClipName) actor.Since = Time::Now();
    if (!isPosture) actor.Posture.clear();
    began = actor.Since;
    if (auto* figure = Over.empty() ? nullptr : Bound()->Get<Figure>()) figure->Lay(Over);
    Begin();
  }
  void OnFrame(const ClipFrame& frame) override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    if (!animator || input < 0) return;
    animator->SetWeight(input, frame.Weight);
    // It went on while the timeline waited.
    animator->SetTime(input, static_cast<float>(Time::Now() - began) * rate);
  }
  void OnPause(PauseReason reason) override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    if (!animator || input < 0) return;
    if (reason == PauseReason::Paused) animator->Autoplay();
    else Detach();
  }
  virtual Stand Where() const {
    if (!seat) return end;
    return {seat->Position(), seat->Rotation() * Vec3{0, 0, 1}};  // it may be on rails
  }

protected:
  float rate = 1;
  virtual void Begin() {
    Node* room = Get<world::LocationManager>().Location();
    if (!room) return;
    // The player may just have put another sofa there, and a tram may be small in the distance.
    seat = Point.find('/') != Point.npos ? FindPlace(*room, Point) : nullptr;
    Bound()->Parent()->SetLocalScale(seat && Point.starts_with("Tram") ? seat->WorldScale() : Vec3{1, 1, 1});
    end.position = seat ? seat->Position() : room->ToWorld(Position);
    bool isOnFloor = UseNavmesh && !seat && std::abs(Position.y) < .1f;
    if (auto free = isOnFloor ? Walking::Nearest(end.position, 1) : std::nullopt) end.position = *free;
    end.ahead = seat ? seat->Rotation() * Vec3{0, 0, 1} : room->Rotation() * Quat::Euler({0, Yaw, 0}) * Vec3{0, 0, 1};
  }
  Stand end;
  Ref<Node> seat;

private:
  void Detach() {
    std::erase(GetOrAdd<Actor>(*Bound()).Acts, this);
    if (auto* figure = Over.empty() ? nullptr : Bound()->Get<Figure>()) figure->Lift(Over);
    auto& animator = *Bound()->Get<world::HeroAnimator>();
    if (animator.Mode() == world::HeroAnimatorMode::Graph) animator.DetachClip(input);
    input = -1;
  }
  int input = -1;
  double began = 0;
};
REFLECT(HeroControlBehaviour, TimelineClip, Point, ClipName, Over, Clip, Position, Yaw, UseNavmesh)

struct ActionHeroBehaviour : HeroControlBehaviour {};
REFLECT(ActionHeroBehaviour, HeroControlBehaviour)
struct ActionHeroWeakBehaviour : HeroControlBehaviour {};
REFLECT(ActionHeroWeakBehaviour, HeroControlBehaviour)

// On the shortest way over the floor, round what stands there, or on one that the room's author has marked.
struct MoveHeroBehaviour : HeroControlBehaviour {
  Stand Where() const override {
    Stand stand;
    Quat rotation;
    path.Sample((Player().Time() - Start) / Duration, stand.position, rotation);
    stand.ahead = rotation * Vec3{0, 0, 1};
    return stand;
  }

protected:
  void Begin() override {
    HeroControlBehaviour::Begin();
    Node* room = Get<world::LocationManager>().Location();
    Node* place = room ? FindPlace(*room, Point) : nullptr;
    auto* marked = place ? place->Get<NavigationPath>() : nullptr;
    Vec3 from = Bound()->Position();
    Vec3 first = marked ? marked->GetPath().Points[0].Position : end.position;
    std::vector<Vec3> way;
    if (Distance(from, first) < 50) {  // else he comes from outside
      way = Walking::Way(from, first);
      way.insert(way.begin(), from);
    }
    way.push_back(first);
    if (marked)
      for (auto& point : marked->GetPath().Points) way.push_back(point.Position);
    if (marked) way.push_back(end.position);  // where there is room for him
    path = Path(way);
    seat = nullptr;
    // Feet hold on to the ground at this speed, and children take smaller steps.
    constexpr float Stride = 1.5f;
    if (path.Length > .1f) rate = path.Length / Duration / (Stride * Bound()->WorldScale().y);
  }

private:
  Path path;
};
REFLECT(MoveHeroBehaviour, HeroControlBehaviour)
struct MoveHeroWeakBehaviour : MoveHeroBehaviour {};
REFLECT(MoveHeroWeakBehaviour, MoveHeroBehaviour)

struct HideHeroBehaviour : HeroControlBehaviour {
  void OnPlay() override {
    if (Bound()) Bound()->SetActive(false);
  }
  void OnFrame(const ClipFrame&) override {}
  void OnPause(PauseReason reason) override {
    if (reason != PauseReason::Paused && Bound()) Bound()->SetActive(true);
  }
};
REFLECT(HideHeroBehaviour, HeroControlBehaviour)

// Puts somebody where his clips want him, and turns him there.
struct HeroControlTrack : TimelineTrack {
  bool ResetPosition = false;  // between his clips he is away

  void OnStarted() override {
    if (!Bound) return;
    GetOrAdd<world::HeroAnimator>(*Bound);  // pets are moved by scenes alone
    GetOrAdd<world::HeroAnimationSet>(*Bound);
    if (auto* pet = Bound->Get<world::MinionView>()) pet->SetAi(false);
    if (auto* hero = Bound->Get<world::HeroView>()) Get<ScenarioHeroesController>().AddScenarioHero(*hero);
  }
  void OnEnded() override {
    if (auto* animator = Bound ? Bound->Get<world::HeroAnimator>() : nullptr)
      animator->SetMode(world::HeroAnimatorMode::StateMachine);
  }
  void OnFrame(TimelinePlayer&) override {
    auto* animator = Bound ? Bound->Get<world::HeroAnimator>() : nullptr;
    if (Muted || !animator) return;
    Stand sum{};
    float weights = 0;
    for (auto& clip : Clips)
      if (auto* control = dynamic_cast<HeroControlBehaviour*>(clip.get());
          control && clip->Weight() > 0 && !dynamic_cast<HideHeroBehaviour*>(control)) {
        auto stand = control->Where();
        sum.position = sum.position + stand.position * clip->Weight();
        sum.ahead = sum.ahead + stand.ahead * clip->Weight();
        weights += clip->Weight();
      }
    if (weights <= 0) {
      if (ResetPosition) Bound->SetPosition(world::HeroesController::HeroSpawnPoint);
      return;
    }
    Bound->SetPosition(sum.position * (1 / weights));
    sum.ahead.y = 0;
    if (Distance(sum.ahead, {}) > .01f) {
      float to = YawTo(sum.ahead), from = YawOf(*Bound), by = std::remainder(to - from, 360.f);
      float most = turned ? 540 * Time::Delta() : 360;
      Bound->SetRotation(Quat::Euler({0, from + std::clamp(by, -most, most), 0}));
      turned = true;
    }
    if (animator->Mode() == world::HeroAnimatorMode::Graph) animator->Evaluate();
  }

private:
  bool turned = false;
};
REFLECT(HeroControlTrack, TimelineTrack, ResetPosition)

// What somebody holds for a while: in the right hand, and if that is taken in the left one.
struct HeroSocketBehaviour : TimelineClip {
  std::string Item;

  void OnPlay() override {
    auto* sockets = Bound() ? Bound()->Get<world::HeroSockets>() : nullptr;
    if (!sockets || hand) return;
    auto prop = LoadNow<Template>("Props/" + Item);
    if (!prop) return;
    bool isTaken = static_cast<bool>(sockets->GetSocket(world::HeroSocketType::RightHand).Item);
    hand = isTaken ? world::HeroSocketType::LeftHand : world::HeroSocketType::RightHand;
    sockets->SetItem(*hand, prop.Get());
  }
  void OnPause(PauseReason reason) override {
    if (reason == PauseReason::Paused || !hand) return;
    if (auto* sockets = Bound() ? Bound()->Get<world::HeroSockets>() : nullptr) sockets->SetItem(*hand, nullptr);
    hand.reset();
  }

private:
  std::optional<world::HeroSocketType> hand;
};
REFLECT(HeroSocketBehaviour, TimelineClip, Item)

}  // namespace story
