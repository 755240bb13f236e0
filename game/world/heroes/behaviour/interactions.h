#pragma once
#include "game/world/heroes/behaviour/hero_action.h"

// Where people may go in a place, and what they can do there.
namespace world {

// A numbered box; neighbours have neighbouring numbers. On an object with a box collider and a trigger.
struct HeroVolume : engine::Component {
  int index = 0;
  std::vector<engine::Ref<HeroView>> Heroes;  // who is inside

  engine::Bounds GetBounds() const;
  bool Contains(engine::Vec3 point) const;
  engine::Vec3 Clamp(engine::Vec3 point) const;
  void OnEnable() override;
  void OnDisable() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerLeave(engine::Collider& other) override;
};

class HeroVolumeManager {
public:
  void Register(HeroVolume& volume);  // throws for a second one with the same number
  void Unregister(HeroVolume& volume);
  HeroVolume* GetVolume(engine::Vec3 point) const;
  HeroVolume* GetNearestVolume(engine::Vec3 point) const;
  std::vector<HeroVolume*> GetNeighbours(int index) const;
  bool HasVolumes() const { return !volumes.empty(); }
  std::optional<engine::Vec3> GetRandomPoint() const;

private:
  std::map<int, HeroVolume*> volumes;
};

// A box in which somebody stays.
struct HeroHabitat : engine::Component {
  std::vector<HeroType> heroes;
  bool Contains(engine::Vec3 point) const;
  engine::Vec3 GetRandomPoint() const;
  void OnEnable() override;
  void OnDisable() override;
};

class HeroHabitatManager {
public:
  void Register(HeroHabitat& habitat) { habitats.push_back(&habitat); }
  void Unregister(HeroHabitat& habitat) { std::erase(habitats, &habitat); }
  bool HasHabitats(HeroType type) const { return !GetHabitats(type).empty(); }
  bool IsInsideOfHabitat(HeroType type, engine::Vec3 point) const;
  HeroHabitat* GetRandomHabitat(HeroType type) const;
  std::vector<HeroHabitat*> GetHabitats(HeroType type) const;

private:
  std::vector<HeroHabitat*> habitats;
};

struct IHeroInteraction {
  virtual ~IHeroInteraction() = default;
  virtual HeroType Hero() const = 0;  // who can do it
  virtual bool IsFor(HeroType type) const { return Hero() == type; }
  virtual engine::Vec3 Position() const = 0;
  virtual HeroAction* Action() const = 0;
  virtual void OnInteractionStarted() {}
  virtual bool CanBeStarted() const { return true; }
};

class HeroInteractionManager {
public:
  void Register(IHeroInteraction& interaction) { all.push_back(&interaction); }
  void Unregister(IHeroInteraction& interaction) { std::erase(all, &interaction); }
  IHeroInteraction* FindNearestInteraction(HeroType type, engine::Vec3 position) const;
  IHeroInteraction* GetRandomInteraction(HeroType type) const;

private:
  std::vector<IHeroInteraction*> all;
};

// There as long as it is enabled.
struct HeroInteraction : engine::Component, IHeroInteraction {
  HeroType hero = HeroType::Painter;
  engine::Ref<HeroAction> action;
  HeroType Hero() const override { return hero; }
  engine::Vec3 Position() const override { return Object().Position(); }
  HeroAction* Action() const override { return action.Get(); }
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace world
