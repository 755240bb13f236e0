#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/text.h"

namespace model {
struct RewardDef;
}

// What the player earns flies to where it belongs.
namespace ui {

engine::Vec3 MiddleOf(const engine::Node& node);  // in the world

// The way of everything that flies from one place of the screen to another: it swings out to a side and comes home.
struct FlightPath {
  float Seconds = .5f;
  engine::Curve Progress = engine::Curve::Of(engine::Ease::InQuad);          // how far it is, over times from 0 to 1
  engine::Curve Swing = engine::Curve::Through({{0, 0}, {.5f, 1}, {1, 0}});  // how far to the side, by how far it is
};
// The target may move. Ends silently with what flies.
engine::Tween Fly(engine::Node& what, std::function<engine::Vec3()> target, engine::Vec3 side, const FlightPath& path);
engine::Tween Fly(engine::Node& what, engine::Node& target, engine::Vec3 side,
                  const FlightPath& path);  // to its middle

// An amount as a stream of icons: they burst out of their place, fly off one after the other, and each brings its
// share. On the root of a view, which goes when all have landed.
struct ResourceFlowEffect : engine::Component {
  engine::Ref<engine::Image> Icon;  // those that fly are its copies
  engine::Ref<engine::Text> text;   // says how much flies, "+25"; may be missing
  int maxParticles = 8;
  float Burst = 3;  // how far they jump apart, in world units
  float BurstSeconds = .2f, Interval = .045f;
  FlightPath Path;

  using Landed = std::function<void(int share)>;
  engine::Task<> Play(int amount, engine::Node& target, Landed landed);

protected:
  virtual const FlightPath& PathOf(int index) const { return Path; }

private:
  engine::Task<> FlyIcon(int index, float angle, engine::Ref<engine::Node> target);
};

// In several streams, which the icons join by turns.
struct MultiResourceFlowEffect : ResourceFlowEffect {
  std::vector<FlightPath> Paths;

protected:
  const FlightPath& PathOf(int index) const override { return Paths.empty() ? Path : Paths[index % Paths.size()]; }
};

// From a place in the world to where such rewards belong. The target's tween nodes play for each icon that lands, and
// `landed` is told of its share. Without a target all of it is there at once.
void FlyReward(engine::Vec3 from, const model::RewardDef& reward, ResourceFlowEffect::Landed landed = {},
               const std::string& targetId = {});  // none: the reward's own

}  // namespace ui
