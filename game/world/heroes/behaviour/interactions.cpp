/*
 * Keeps registries of volumes, habitats and interactions, and picks from them where somebody goes
 * or what he does next. Components join when enabled and leave when disabled; the managers hold
 * plain pointers, so that leaving is what keeps them valid. The two actions at the end turn a pick
 * into a place, weigh how hidden he would be there, and leave it on the blackboard for a later
 * action. Both finish while they begin, so a sequence goes on to its next part at a later tick.
 */
#include "game/world/heroes/behaviour/interactions.h"

#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/nav_mesh_utils.h"
#include "game/world/heroes/sight.h"

namespace world {

SERVICE(HeroVolumeManager)
SERVICE(HeroHabitatManager)
SERVICE(HeroInteractionManager)

namespace {

// Without a box collider the result is an empty box at the object's position, so such a component
// contains just that point.
Bounds BoxOf(const Component& component) {
  auto* box = component.Get<BoxCollider>();
  return box ? box->Bounds() : Bounds{component.Object().Position(), component.Object().Position()};
}
// The closest point of a box to a point inside it is that point itself, at distance 0. The small
// tolerance absorbs rounding, and the faces count as inside.
bool IsIn(const Bounds& box, Vec3 point) { return Distance(box.Closest(point), point) < 1e-5f; }

// Measures from the centre: a box of size 4, 2, 6 gives offsets up to 2, 1 and 3 either way. An
// empty box gives its centre.
Vec3 PointIn(const Bounds& box) {
  Vec3 half = box.Size() * .5f;
  return box.Center() +
         Vec3{Random::Range(-half.x, half.x), Random::Range(-half.y, half.y), Random::Range(-half.z, half.z)};
}

}  // namespace

// ---- volumes ----

// Beside a collider of somebody: volumes know him by it.
struct HeroVolumeRegistrator : Component {
  // Set it where the collider isn't on the hero's own object; otherwise waking looks for a hero
  // beside it.
  Ref<HeroView> hero;
  void OnWake() override {
    if (!hero) hero = Get<HeroView>();
  }
};
REFLECT(HeroVolumeRegistrator, Component, hero)
REFLECT(HeroVolume, Component, index)

Bounds HeroVolume::GetBounds() const { return BoxOf(*this); }
bool HeroVolume::Contains(Vec3 point) const { return IsIn(GetBounds(), point); }
Vec3 HeroVolume::Clamp(Vec3 point) const {
  auto* box = Get<BoxCollider>();
  return box ? box->Closest(point) : Object().Position();
}
void HeroVolume::OnEnable() { Container::Get<HeroVolumeManager>().Register(*this); }
void HeroVolume::OnDisable() { Container::Get<HeroVolumeManager>().Unregister(*this); }
void HeroVolume::OnTriggerEnter(Collider& other) {
  if (auto* known = other.Get<HeroVolumeRegistrator>(); known && known->hero) Heroes.push_back(known->hero);
}
// Uses the occasion to drop heroes who no longer exist, even when the collider that leaves belongs
// to nobody known.
void HeroVolume::OnTriggerLeave(Collider& other) {
  auto* known = other.Get<HeroVolumeRegistrator>();
  std::erase_if(Heroes, [&](auto& hero) { return !hero || (known && hero == known->hero); });
}

void HeroVolumeManager::Register(HeroVolume& volume) {
  // The first volume with a number keeps its place; a second one throws and isn't entered.
  if (!volumes.try_emplace(volume.index, &volume).second)
    throw std::invalid_argument("There are two hero volumes with the number " + std::to_string(volume.index));
}
void HeroVolumeManager::Unregister(HeroVolume& volume) {
  auto found = volumes.find(volume.index);
  // A volume that was refused for its number must not take out the one that holds it.
  if (found != volumes.end() && found->second == &volume) volumes.erase(found);
}
// Where volumes overlap, the first in the map's order wins; outside all of them the answer is
// null.
HeroVolume* HeroVolumeManager::GetVolume(Vec3 point) const {
  for (auto& [index, volume] : volumes)
    if (volume->Contains(point)) return volume;
  return nullptr;
}
// A point inside a volume is at distance 0 from it. Null only if there are no volumes.
HeroVolume* HeroVolumeManager::GetNearestVolume(Vec3 point) const {
  HeroVolume* nearest = nullptr;
  float least = std::numeric_limits<float>::max();
  for (auto& [index, volume] : volumes)
    if (float far = Distance(volume->Clamp(point), point); far < least) {
      least = far;
      nearest = volume;
    }
  return nearest;
}
std::optional<Vec3> HeroVolumeManager::GetRandomPoint() const {
  if (volumes.empty()) return std::nullopt;
  // Chooses the volume first, then a point in it, so a small volume is as likely as a large one.
  return PointIn(std::next(volumes.begin(), Random::Range(0, static_cast<int>(volumes.size())))->second->GetBounds());
}
// Neighbours are known by number, not by position: volume 3 has 2 and 4. A gap in the numbers or
// the end of the row leaves fewer, or none.
std::vector<HeroVolume*> HeroVolumeManager::GetNeighbours(int index) const {
  std::vector<HeroVolume*> neighbours;
  for (int beside : {index - 1, index + 1})
    if (auto found = volumes.find(beside); found != volumes.end()) neighbours.push_back(found->second);
  return neighbours;
}

// ---- habitats ----

REFLECT(HeroHabitat, Component, heroes)

bool HeroHabitat::Contains(Vec3 point) const { return IsIn(BoxOf(*this), point); }
Vec3 HeroHabitat::GetRandomPoint() const { return PointIn(BoxOf(*this)); }
void HeroHabitat::OnEnable() { Container::Get<HeroHabitatManager>().Register(*this); }
void HeroHabitat::OnDisable() { Container::Get<HeroHabitatManager>().Unregister(*this); }

std::vector<HeroHabitat*> HeroHabitatManager::GetHabitats(HeroType type) const {
  std::vector<HeroHabitat*> own;
  std::ranges::copy_if(habitats, std::back_inserter(own),
                       [&](auto* habitat) { return std::ranges::count(habitat->heroes, type); });
  return own;
}
bool HeroHabitatManager::IsInsideOfHabitat(HeroType type, Vec3 point) const {
  return std::ranges::any_of(GetHabitats(type), [&](auto* habitat) { return habitat->Contains(point); });
}
HeroHabitat* HeroHabitatManager::GetRandomHabitat(HeroType type) const {
  auto own = GetHabitats(type);
  // GetRandom gives a pointer to an element, or null for an empty list, so the list has to outlive
  // it.
  auto* chosen = GetRandom(own);
  return chosen ? *chosen : nullptr;
}

// ---- interactions ----

IHeroInteraction* HeroInteractionManager::FindNearestInteraction(HeroType type, Vec3 position) const {
  // Doesn't ask whether the interaction can be started now, unlike the random choice below. At
  // equal distance the earlier one stays.
  IHeroInteraction* nearest = nullptr;
  for (auto* one : all)
    if (one->IsFor(type) && (!nearest || Distance(one->Position(), position) < Distance(nearest->Position(), position)))
      nearest = one;
  return nearest;
}
IHeroInteraction* HeroInteractionManager::GetRandomInteraction(HeroType type) const {
  std::vector<IHeroInteraction*> possible;
  std::ranges::copy_if(all, std::back_inserter(possible),
                       [&](auto* one) { return one->IsFor(type) && one->CanBeStarted(); });
  auto* chosen = GetRandom(possible);
  return chosen ? *chosen : nullptr;
}

REFLECT(HeroInteraction, Component, hero, action)
void HeroInteraction::OnEnable() { Container::Get<HeroInteractionManager>().Register(*this); }
void HeroInteraction::OnDisable() {
  Container::Get<HeroInteractionManager>().Unregister(*this);
  // Ending the action raises its Finished event, so whoever waits for it is released even if the
  // object is switched off halfway. An action that isn't running ignores this.
  if (action) action->Finish();
}

struct ItemHeroInteraction : HeroInteraction {};
REFLECT(ItemHeroInteraction, HeroInteraction)

// Two people do something together: the other one stands still for it.
struct HeroHeroInteraction : HeroInteraction {
  Ref<HeroAgent> passiveHero;
  Ref<Node> target;  // has to be on the floor

  bool CanBeStarted() const override {
    // Somebody crossing a gap would be stopped in the middle of it, and a target more than .1 from
    // the walkable floor couldn't be reached.
    return passiveHero && passiveHero->IsActive() && !passiveHero->IsOnOffMeshLink() && target &&
           Walking::Nearest(target->Position(), .1f);
  }
  void OnInteractionStarted() override {
    // Disabling his agent finishes whatever he was doing; enabling it again starts his root action
    // from the beginning. This must be called while the action still runs, as
    // SlotInteractionHeroAction does, or Finished would have passed already and he would stay
    // disabled.
    passiveHero->SetEnabled(false);
    ended = action->Finished.Subscribe([this] {
      if (passiveHero) passiveHero->SetEnabled(true);
      ended = {};
    });
  }

private:
  Subscription ended;
};
REFLECT(HeroHeroInteraction, HeroInteraction, passiveHero, target)

// ---- where to go next ----

// Goes to the volume beside that in which he stands.
struct GeneratePointInNeighborVolumeHeroAction : HeroAction {
  std::string positionVariable, rotationVariable;

  void OnEnter() override {
    auto& volumes = Container::Get<HeroVolumeManager>();
    Vec3 here = args.Hero->Object().Position();
    auto* volume = volumes.GetVolume(here);
    auto beside = volume ? volumes.GetNeighbours(volume->index) : std::vector<HeroVolume*>();
    auto* chosen = GetRandom(beside);
    // With no neighbour, or when he stands outside every volume, the nearest one serves, which may
    // be the one he is in. Without any volumes he stays where he is.
    auto* next = chosen ? *chosen : volumes.GetNearestVolume(here);
    Vec3 there = next ? GetPointWithRadiusInBounds(PointIn(next->GetBounds()), .5f) : here;
    args.Blackboard->Set(positionVariable, PlaceInSight(args.Hero->Object(), there));
    // A rotation left by an earlier round would otherwise still be found under this name.
    args.Blackboard->Remote(rotationVariable);
    Finish();
  }
};
REFLECT(GeneratePointInNeighborVolumeHeroAction, HeroAction, positionVariable, rotationVariable)

struct GeneratePointInHabitatHeroAction : HeroAction {
  float radius = 1;
  std::string positionVariable, rotationVariable;

  void OnEnter() override {
    args.Blackboard->Set(positionVariable, GeneratePoint(10));
    args.Blackboard->Set(rotationVariable, args.Hero->Object().Rotation());
    Finish();
  }

private:
  // Starts from a random point of a random habitat and tries to better it with points around him,
  // each exactly radius away in a random direction. It stops early once a point isn't hidden at
  // all.
  Vec3 GeneratePoint(int attempts) const {
    auto& habitats = Container::Get<HeroHabitatManager>();
    Vec3 here = args.Hero->Object().Position();
    auto type = args.Hero->Type;
    // Has to come first: GetRandomHabitat gives null for a type without a habitat, and its result
    // is used unchecked below.
    if (!habitats.HasHabitats(type)) {
      Console::Error("[GeneratePointInHabitatHeroAction] There is no any habitat for hero " + EnumName(type));
      return here;
    }
    auto& hero = args.Hero->Object();
    Vec3 best = habitats.GetRandomHabitat(type)->GetRandomPoint();
    for (float least = HiddenAt(hero, best); attempts-- && least > 0;) {
      auto turn = Quat::Euler({0, static_cast<float>(Random::Range(0, 360)), 0});
      Vec3 point = here + turn * Vec3{0, 0, radius};
      // A point outside his habitats gets the present best value, so it can't win but uses up an
      // attempt. With a best of 2, a point inside at 1 is taken, and a later one at 1 is not.
      float hidden = habitats.IsInsideOfHabitat(type, point) ? HiddenAt(hero, point) : least;
      if (hidden < least) {
        least = hidden;
        best = point;
      }
    }
    return best;
  }
};
REFLECT(GeneratePointInHabitatHeroAction, HeroAction, radius, positionVariable, rotationVariable)

}  // namespace world
