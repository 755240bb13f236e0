#include "engine/core/time.h"
#include "engine/figures/figure.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/container.h"
#include "game/foundation/scene_utils.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/play.h"
#include "game/story/scenes/scenario_player.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/location_manager.h"

// People on stage. A scene brings its own cast; whoever lives in the room waits until it is over.
namespace story {
namespace {

// All below one root, pets too: also those who would come with the room to which a scene goes.
struct PeopleAway {
  Ref<Node> people = Get<world::HeroesController>().Root();
  PeopleAway() { people->SetActive(false); }
  PeopleAway(const PeopleAway&) = delete;
  ~PeopleAway() {
    if (people) people->SetActive(true);
  }
};
ASIDE(30, "People", [] { return PeopleAway(); })

struct Stand {
  Vec3 position, ahead;
};

}  // namespace

struct HeroControlBehaviour;
// Who acts does at most two things at once: the oldest gives way.
struct Actor : Component {
  std::vector<HeroControlBehaviour*> Acts;
};
REFLECT(Actor, Component)

// Somebody does something somewhere. All values are those of the room.
struct HeroControlBehaviour : TimelineClip {
  std::string Point, ClipName;
  Vec3 Position;
  float Yaw = 180;

  void OnPlay() override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    constexpr float Shortest = .12f;  // else it is over before it can be seen
    if (!animator || input >= 0 || Duration < Shortest) return;
    animator->SetMode(world::HeroAnimatorMode::Graph);
    auto* set = Bound()->Get<world::HeroAnimationSet>();
    auto clip = set ? set->GetAnimationClip(ClipName) : nullptr;
    if (!clip && set) clip = set->GetAnimationClip("Idle");
    auto& acts = GetOrAdd<Actor>(*Bound()).Acts;
    if (acts.size() == 2) acts.front()->Detach();
    if (clip) input = animator->AttachClip(clip), acts.push_back(this);
    began = Time::Now();
    Begin();
  }
  void OnFrame(const ClipFrame& frame) override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    if (!animator || input < 0) return;
    animator->SetWeight(input, frame.Weight);
    animator->SetTime(input, static_cast<float>(Time::Now() - began));  // it went on while the timeline waited
  }
  void OnPause(PauseReason reason) override {
    auto* animator = Bound() ? Bound()->Get<world::HeroAnimator>() : nullptr;
    if (!animator || input < 0) return;
    if (reason == PauseReason::Paused) animator->Autoplay();
    else Detach();
  }
  virtual Stand Where() const { return end; }

protected:
  virtual void Begin() {
    Node* room = Get<world::LocationManager>().Location();
    if (!room) return;
    // The player may just have put another sofa there, and a tram may be small in the distance.
    Node* seat = Point.find('/') != Point.npos ? FindPlace(*room, Point) : nullptr;
    Bound()->Parent()->SetLocalScale(seat && Point.starts_with("Tram") ? seat->WorldScale() : Vec3{1, 1, 1});
    end.position = seat ? seat->Position() : room->ToWorld(Position);
    bool isOnFloor = !seat && std::abs(Position.y) < .1f;
    if (auto free = isOnFloor ? Walking::Nearest(end.position, 1) : std::nullopt) end.position = *free;
    end.ahead = seat ? seat->Rotation() * Vec3{0, 0, 1} : room->Rotation() * Quat::Euler({0, Yaw, 0}) * Vec3{0, 0, 1};
  }
  Stand end;

private:
  void Detach() {
    std::erase(GetOrAdd<Actor>(*Bound()).Acts, this);
    auto& animator = *Bound()->Get<world::HeroAnimator>();
    if (animator.Mode() == world::HeroAnimatorMode::Graph) animator.DetachClip(input);
    input = -1;
  }
  int input = -1;
  double began = 0;
};
REFLECT(HeroControlBehaviour, TimelineClip, Point, ClipName, Position, Yaw)

struct ActionHeroWeakBehaviour : HeroControlBehaviour {};
REFLECT(ActionHeroWeakBehaviour, HeroControlBehaviour)

// On the shortest way over the floor, round what stands there.
struct MoveHeroWeakBehaviour : HeroControlBehaviour {
  Stand Where() const override {
    if (way.size() < 2) return end;
    float left = std::clamp((Player().Time() - Start) / Duration, 0.f, 1.f) * length;
    for (std::size_t i = 1; i < way.size(); ++i) {
      float part = Distance(way[i - 1], way[i]);
      if (left <= part || i + 1 == way.size())
        return {Lerp(way[i - 1], way[i], part > 0 ? left / part : 1), way[i] - way[i - 1]};
      left -= part;
    }
    return end;
  }

protected:
  void Begin() override {
    HeroControlBehaviour::Begin();
    way = {Bound()->Position()};
    if (Distance(way[0], end.position) > 50) way = {end.position};  // from outside
    for (auto& corner : Walking::Way(way[0], end.position)) way.push_back(corner);
    way.push_back(end.position);
    length = 0;
    for (std::size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
    if (length < .01f) way.clear();
  }

private:
  std::vector<Vec3> way;
  float length = 0;
};
REFLECT(MoveHeroWeakBehaviour, HeroControlBehaviour)

// Puts somebody where his clips want him, and turns him there.
struct HeroControlTrack : TimelineTrack {
  void OnFrame(TimelinePlayer&) override {
    auto* animator = Bound ? Bound->Get<world::HeroAnimator>() : nullptr;
    if (Muted || !animator) return;
    Stand sum{};
    float weights = 0;
    for (auto& clip : Clips)
      if (auto* control = dynamic_cast<HeroControlBehaviour*>(clip.get()); control && clip->Weight() > 0) {
        auto stand = control->Where();
        sum.position = sum.position + stand.position * clip->Weight();
        sum.ahead = sum.ahead + stand.ahead * clip->Weight();
        weights += clip->Weight();
      }
    if (weights <= 0) return;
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
REFLECT(HeroControlTrack, TimelineTrack)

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
