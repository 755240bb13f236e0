#pragma once
#include "engine/scene/component.h"

namespace world {

enum class SceneVisibilityCategory { None, WorldUi, Crowd, All = 0x7fffffff };

constexpr SceneVisibilityCategory operator|(SceneVisibilityCategory a, SceneVisibilityCategory b) {
  return static_cast<SceneVisibilityCategory>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr SceneVisibilityCategory Without(SceneVisibilityCategory a, SceneVisibilityCategory b) {
  return static_cast<SceneVisibilityCategory>(static_cast<int>(a) & ~static_cast<int>(b));
}

// On whatever has to go while something else is looked at: people who walk about, bubbles in the air.
struct SceneVisibilityComponent : engine::Component {
  SceneVisibilityCategory Category{};
  void OnWake() override;
  void OnDestroy() override;
};

// Each SetVisible and SetInvisible has its Revert, also when it changes nothing: better take an Undisturbed.
class SceneVisibilityManager {
public:
  void Register(SceneVisibilityComponent& component);
  void Unregister(SceneVisibilityComponent& component) { std::erase(components, &component); }
  SceneVisibilityCategory GetVisibleCategories() const { return currentState; }
  void SetVisible(SceneVisibilityCategory category);
  void SetInvisible(SceneVisibilityCategory category);
  void Revert();
  void SetNewState(SceneVisibilityCategory state);

private:
  void Apply(SceneVisibilityComponent& component) const;
  std::vector<SceneVisibilityComponent*> components;
  std::vector<SceneVisibilityCategory> history;
  SceneVisibilityCategory currentState = SceneVisibilityCategory::All;
};

// Hides what distracts for as long as it lives, speech bubbles too.
class Undisturbed {
public:
  Undisturbed();
  Undisturbed(const Undisturbed&) = delete;
  ~Undisturbed();

private:
  engine::Subscription hud;
};

}  // namespace world
