#pragma once
#include "engine/scene/component.h"

// What makes the things of a room feel alive. Effects stand on a thing's own object; whoever brings none gets the usual
// ones, see SlotView.
namespace world {

// Where a thing is, without the bubble over it.
engine::Bounds BoundsOf(const engine::Node& thing);

// When it has come into its slot. `from` is in the world: where the player's finger was.
struct BuildingEffect : engine::Component {
  virtual void Play(engine::Vec3 from) = 0;
};

// When a decoration goes.
struct DestroyEffect : engine::Component {
  virtual void Play() = 0;
};

// When it is tapped.
struct UserInteractionEffect : engine::Component {
  bool disable = false;
  virtual void Play() = 0;
  void TryPlay() {
    if (!disable) Play();
  }
};

// While it is tried and not owned yet.
struct IPreviewEffect {
  virtual ~IPreviewEffect() = default;
  virtual void Apply() = 0;
  virtual void Abort() {}
};

}  // namespace world
