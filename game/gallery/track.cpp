/*
 * Feeds a page with a sample track: five gold presents at rising scores, and a model that starts
 * part of the way along it.
 */
#include "game/meta/events/track.h"
#include "engine/core/time.h"
#include "game/binding/binding.h"
#include "game/model/reward_kinds.h"

namespace gallery {
namespace {

const meta::TrackDef& Presents() {
  // Built on the first call and shared by later ones.
  static const auto presents = [] {
    meta::TrackDef track;
    for (int score : {10, 30, 50, 80, 120}) {
      auto gold = std::make_shared<model::ResourceRewardDef>();
      gold->ResourceType = model::ResourceType::Gold;
      gold->Amount = score;
      track.push_back({score, gold});
    }
    return track;
  }();
  return presents;
}

struct TrackModel : Context {
  // Must stay above Track, whose initialiser reads both. At 45 the steps 10 and 30 are reached;
  // one Paint makes 55 and reaches 50.
  Property<int> Score{45}, Taken{1};
  std::int64_t EndTime = static_cast<std::int64_t>(Time::Utc()) + 86400;
  std::shared_ptr<meta::Track> Track = std::make_shared<meta::Track>(Presents(), Score, Taken);
  void Paint() { Score += 10; }
};
REFLECT(TrackModel, Context, Score, EndTime, Track, Paint)

// How far one is in an event, and its presents.
struct TrackPage : DataContext {
  void OnWake() override { Context = std::make_shared<TrackModel>(); }
};
REFLECT(TrackPage, DataContext)

}  // namespace
}  // namespace gallery
