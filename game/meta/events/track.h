#pragma once
#include "game/binding/context.h"
#include "game/model/rewards.h"

namespace analytics {
enum class ResourceChangedReason;
}

// Presents in a row, each for a score: levels of a pass, marks of an event. They are taken one after the other.
namespace meta {

struct TrackStepDef {
  int Score = 0;  // in all
  model::Reward Reward;
};
using TrackDef = std::vector<TrackStepDef>;

// Whether the next one may be taken, and all that may: then `taken` is where the player stands.
bool CanTake(const TrackDef& track, int score, int taken);
model::Rewards TakeAll(const TrackDef& track, int score, Property<int>& taken);

struct TrackStep : Context {
  int Number, Score, Amount;
  std::string Icon;
  Property<bool> IsTaken, IsReady;
  TrackStep(int number, const TrackStepDef& def);
};

// As pages show it: UI/Families/Page/Track. It follows score and place by itself.
struct Track : Context {
  Collection<TrackStep> Steps;
  Property<bool> IsReady;
  Property<int> Most;

  Track(const TrackDef& def, Property<int>& score, Property<int>& taken);
  // Gives the next one, saves, and shows it.
  void Take(analytics::ResourceChangedReason reason, const std::string& params);

private:
  void Update();
  const TrackDef& def;
  Property<int>&score, &taken;
  Subscription scored, moved;
};

}  // namespace meta
