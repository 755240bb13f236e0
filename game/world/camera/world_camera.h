#pragma once
#include "engine/space/collider.h"

namespace world {

enum class WorldRaycasterFilter { None = 0, Objects = 1, Floor = 2, SlotBubbles = 4 };
constexpr WorldRaycasterFilter operator|(WorldRaycasterFilter a, WorldRaycasterFilter b) {
  return static_cast<WorldRaycasterFilter>(static_cast<int>(a) | static_cast<int>(b));
}

// Layers of what stands in the world.
constexpr int FloorLayer = 1, SlotBubbleLayer = 2;

// The camera that draws whatever place is seen, and brings touches to the things there. Get<WorldCamera>() finds it.
struct WorldCamera : Component {
  void OnWake() override;
  WorldRaycasterFilter Filter() const { return filter; }
  void SetFilter(WorldRaycasterFilter filter);
  void SetLocked(bool locked);  // as often unlocked as locked
  bool IsLocked() const { return numLocks > 0; }
  void SetActive(bool active) { Object().SetActive(active); }

private:
  WorldRaycasterFilter filter = WorldRaycasterFilter::None;
  int numLocks = 0;
};

// No thing of the world takes touches while this lives.
class WorldLock {
public:
  WorldLock();
  ~WorldLock();
  WorldLock(const WorldLock&) = delete;
  WorldLock& operator=(const WorldLock&) = delete;

private:
  Ref<WorldCamera> camera;
};

}  // namespace world
