/*
 * Builds the two reports about a picture and hands them to analytics. Each has a fixed part, a
 * struct whose fields are listed for reflection, and a loose part of named parameters. The start
 * sends the launch parameters as they are; the end puts them together with the place of the
 * picture and the counts from GameStats.
 */
#include "game/play/lobby/level_events.h"

#include "game/foundation/container.h"

namespace play {
namespace {

struct LevelStartEvent {
  std::string LevelId;
  model::LevelSize LevelSize{};
  int LevelQuality = 0;
  std::string ModeType;
  bool IsReplaying = false, IsContinued = false;
  int picture_fragments_total = 0, picture_fragments_painted = 0;
  bool no_ads_prebooster_used = false;
};
// The fields are listed by hand here, so a new one has to be added to the list as well as to the
// struct.
REFLECT(LevelStartEvent, void, LevelId, LevelSize, LevelQuality, ModeType, IsReplaying, IsContinued,
        picture_fragments_total, picture_fragments_painted, no_ads_prebooster_used)

struct LevelEndEvent {
  std::string LevelId;
  model::LevelSize LevelSize{};
  int LevelQuality = 0;
  std::string ModeType;
  bool IsCompleted = false, IsFailed = false, IsSkipped = false, IsReplaying = false, IsContinued = false;
  bool no_ads_prebooster_used = false;
};
REFLECT(LevelEndEvent, void, LevelId, LevelSize, LevelQuality, ModeType, IsCompleted, IsFailed, IsSkipped, IsReplaying,
        IsContinued, no_ads_prebooster_used)

}  // namespace

void SendLevelStart(const PlayingLevelData& playing) {
  auto& def = playing.Level.Def;
  // Used as a share from 0 to 1, whatever its name says: with 200 segments and .25, 50 are
  // reported as painted.
  float painted = Get<painting::LevelsProgressController>().GetCompletionPercent(def);
  analytics::Send(LevelStartEvent{.LevelId = def.Id,
                                  .LevelSize = def.GetSize(),
                                  .LevelQuality = def.Quality,
                                  .ModeType = playing.Mode->GameModeType(),
                                  .IsReplaying = playing.IsReplaying,
                                  .IsContinued = playing.IsContinuing,
                                  .picture_fragments_total = def.SegmentsCount,
                                  .picture_fragments_painted = ToInt(static_cast<float>(def.SegmentsCount) * painted),
                                  .no_ads_prebooster_used = playing.Preboosters.contains(BoosterType::NoAds)},
                  {.More = playing.LaunchParams});
}

void SendLevelEnd(const PlayingLevelData& playing, std::optional<LevelResult> result, const GameStats& stats) {
  auto& def = playing.Level.Def;
  analytics::EventParams more;
  // -1 means that the picture has no place in its mode, so the parameter is left out instead of
  // sending a false number.
  if (playing.Level.Idx != -1) more["LevelIdx"] = std::int64_t{playing.Level.Idx};
  auto add = [&](const std::string& prefix, const GameStats::Counts& counts) {
    // The prefix keeps the four tables apart, as the same name may occur in several: a count of 5
    // for "Hint" in Spent becomes "Spent_Hint" with 5.
    for (auto& [name, count] : counts) more[prefix + name] = std::int64_t{count};
  };
  add("Spent_", stats.Spent);
  add("Earned_", stats.Earned);
  add("SpentThisRound_", stats.SpentThisRound);
  add("EarnedThisRound_", stats.EarnedThisRound);
  // Added last, so a launch parameter replaces an entry of the same name from above.
  for (auto& [name, value] : playing.LaunchParams) more[name] = value;
  // An empty result equals neither Completed nor Failed, so only IsSkipped is set. Aborted sets
  // none of the three flags, and that is how the report tells it from the others.
  analytics::Send(LevelEndEvent{.LevelId = def.Id,
                                .LevelSize = def.GetSize(),
                                .LevelQuality = def.Quality,
                                .ModeType = playing.Mode->GameModeType(),
                                .IsCompleted = result == LevelResult::Completed,
                                .IsFailed = result == LevelResult::Failed,
                                .IsSkipped = !result,
                                .IsReplaying = playing.IsReplaying,
                                .IsContinued = playing.IsContinuing,
                                .no_ads_prebooster_used = playing.Preboosters.contains(BoosterType::NoAds)},
                  {.More = std::move(more)});
}

}  // namespace play
