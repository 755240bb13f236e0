/*
 * Leads the player through the story's pictures in order and, once all are done, keeps offering
 * finished ones drawn from a pseudo-random sequence. The controller decides which picture stands
 * at an index, what it pays and what comes next. It hands out one game mode for the next picture,
 * which moves the story on when finished, and another for replays, which doesn't. The step at Init
 * must run before pictures are queued for loading, and later draws follow from MoveNext.
 */
#include "game/levels/story_levels.h"

#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/foundation/pseudo_random_sequence_generator.h"
#include "game/foundation/service.h"
#include "game/foundation/time_provider.h"
#include "game/library/library_controller.h"
#include "game/library/owned/start_game_window.h"
#include "game/model/sections.h"
#include "game/painting/preview.h"
#include "game/painting/texture_bundle_setter.h"
#include "game/platform/asset_loading.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_controller.h"

namespace levels {

REFLECT(RandomLevelDef, void, StartIndent, EndIndent)
REFLECT(StoryLevelsDef, void, Random, NumCachingLevels, Reward, Levels)
SECTION(StoryLevelsDef, "StoryLevels")
REFLECT(StoryLevelsSave, void, LastCompletedLevelIdx, NextRandomLevelIdx, IsNextRandomLevelNew, RandomState)
SAVED_SECTION(StoryLevelsSave, "StoryLevels")
SERVICE(StoryLevelsController)
AT(Init, "StoryLevels", [] { Get<StoryLevelsController>().UpdateNextRandomLevel(); })

// Nobody waits for the next pictures when he wants to paint them.
static void CacheNextLevels() {
  auto pictures = Get<StoryLevelsController>().GetCachingLevels();
  if (!pictures.empty()) Get<platform::LoadAddressablesQueueManager>().AddLoadRemoteToQueue(std::move(pictures));
}
AT(Init, After("StoryLevels"), "NextLevels", CacheNextLevels)
AT(QuitCore, "NextLevels", CacheNextLevels)

namespace {
// Its def isn't const, unlike that of the replay mode, because the picture may be exchanged during
// the game.
struct StoryLevelsGameMode : play::IGameMode, play::IRerollingGameMode {
  const int index;
  model::LevelDef def;

  StoryLevelsGameMode(int index, model::LevelDef def) : index(index), def(std::move(def)) {}
  std::string GameModeType() const override { return "Story"; }
  const model::LevelDef& GetDef() const override { return def; }
  bool NeedToShowAd() const override { return true; }
  bool NeedAdToContinue() const override { return true; }
  bool IsMainMode() const override { return true; }
  int RequiredEnergy() const override { return def.RequiredEnergy; }
  model::Rewards GetExpectedRewards() const override { return Get<StoryLevelsController>().CalculateRewards(def); }
  play::LevelData StartGame() override { return {.Idx = index, .Def = def}; }
  play::LevelData RerollGame() override {
    // Asks again by the same index: after an exchange GetLevel gives the replacement, while the
    // place in the story stays the same.
    def = Get<StoryLevelsController>().GetLevel(index);
    return StartGame();
  }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override {
    // The reward comes before MoveNext, since finishing the last picture makes IsOver true, and
    // CalculateRewards would then leave out the "OneTime" parts.
    auto result = GiveWhatWasPromised(isCompleted);
    if (!isCompleted) return result;
    Get<StoryLevelsController>().MoveNext();
    library::TellProgress(index + 1, Get<state::PlayerController>().GetTimeFromFirstLaunch());
    return result;
  }
};

struct ReplayStoryGameMode : play::IGameMode {
  const int index;
  const model::LevelDef def;

  ReplayStoryGameMode(int index, model::LevelDef def) : index(index), def(std::move(def)) {}
  std::string GameModeType() const override { return "ReplayStory"; }
  const model::LevelDef& GetDef() const override { return def; }
  bool NeedToShowAd() const override { return true; }
  bool NeedAdToContinue() const override { return true; }
  bool IsAlreadyCompleted() const override { return true; }
  int RequiredEnergy() const override { return def.RequiredEnergy; }
  model::Rewards GetExpectedRewards() const override {
    return Get<StoryLevelsController>().CalculateRewards(def, true);
  }
  play::LevelData StartGame() override { return {.Idx = index, .Def = def}; }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override { return GiveWhatWasPromised(isCompleted); }
};

// Stands in the window before a picture that comes again: lots have chosen it.
struct RandomLevelPanel : library::StartGamePanel {
  // Read before the constructor's body marks the picture as seen; the other way round it would
  // never appear as new.
  const bool IsNewRandomLevel = Get<StoryLevelsController>().IsNextRandomLevelNew();
  RandomLevelPanel() : StartGamePanel("UI/StartGameWindowUI1/Random") {
    Get<StoryLevelsController>().MarkNextLevelAsSeen();
  }
};
REFLECT(RandomLevelPanel, library::StartGamePanel, IsNewRandomLevel)
START_GAME_PANEL("Random", [](auto& window) {
  bool isRandom = window.Mode().GameModeType() == "Story" && Get<StoryLevelsController>().IsOver();
  return isRandom ? std::make_shared<RandomLevelPanel>() : nullptr;
})

// The sheet of a frame at home shows each hour another one of all that the player has finished, but for the latest,
// which hang beside it. It changes while nobody looks.
struct RandomCanvasView : painting::TextureBundleSetter {
  int ChangePeriod = 3600;  // seconds
  int Beside = 3;

  void OnEnable() override {
    if (!Container::Find<StoryLevelsSave>()) return;  // its icon is being drawn
    auto& library = Container::Get<library::PineStoryController>();
    auto& story = Container::Get<StoryLevelsController>();
    // Leaves out the latest finished pictures. With ten finished and three beside it, count is 7,
    // and hour 100 gives index 100 % 7 = 2. With three or fewer finished, nothing is set.
    int count = (library.IsEnabled() ? library.GetNumCompletedLevels() : story.GetLastCompletedLevelIdx() + 1) - Beside;
    if (count <= 0) return;
    int index = static_cast<int>(Container::Get<TimeProvider>().GetUtcTime() / ChangePeriod % count);
    if (!library.IsEnabled()) return SetAssetName(painting::PreviewName(story.GetLevel(index).Id));
    // Starts at the hour's index and goes once around, taking the first picture the library still
    // knows. If it knows none, the name isn't set.
    for (int i = 0; i < count; ++i)  // the library forgets those of days long ago
      if (auto* level = library.GetCompletedLevel((index + i) % count))
        return SetAssetName(painting::PreviewName(level->Id));
  }
};
REFLECT(RandomCanvasView, painting::TextureBundleSetter, ChangePeriod, Beside)
}  // namespace

// A story entry with its own preview and no replacement is returned as it is. Otherwise the
// picture is looked up in the library's definition by Id, and the replacement or the entry itself
// serves if it isn't found there. Mutators and reward stay those of the place in the story, so an
// exchange changes the picture but not what it pays. The index must be in range, as at() throws.
model::LevelDef StoryLevelsController::GetLevel(int index, bool isOriginal) const {
  auto& own = def.Levels.at(index);
  auto* shown = Replacement && !isOriginal ? Replacement(index) : nullptr;
  if (!shown && own.Preview) return own;
  auto* known = Get<library::PineStoryDef>().FindLevel(shown ? shown->Id : own.Id);
  model::LevelDef level = known ? *known : shown ? *shown : own;
  level.RequiredEnergy =
      own.Preview ? own.RequiredEnergy : Get<library::PineStoryDef>().PineThematic.RequiredEnergyForCommon;
  level.Mutators = own.Mutators;
  level.Reward = own.Reward;
  return level;
}

std::vector<std::string> StoryLevelsController::GetCachingLevels() const {
  std::vector<std::string> pictures;
  int next = data.LastCompletedLevelIdx + 1, count = static_cast<int>(def.Levels.size());
  // Covers the next picture and NumCachingLevels after it, cut off at the end of the story. With 4
  // finished last and a number of 3, these are 5 to 8. After the last picture the list is empty.
  for (int i = next; i < std::min(next + 1 + def.NumCachingLevels, count); ++i)
    pictures.push_back(GetLevel(i).GetImage());
  return pictures;
}

model::Rewards StoryLevelsController::CalculateRewards(const model::LevelDef& level, bool isReplaying) const {
  model::Rewards rewards;
  for (auto* part : model::Unpack({def.Reward, level.Reward}))
    if (!model::HasTag(*part, IsOver() || isReplaying ? "OneTime" : "ExceptFirstTime")) rewards.push_back(Clone(*part));
  SeededRandom luck(std::hash<std::string>()(level.Id));  // what was shown is what comes
  for (auto& reward : rewards) reward->Randomize();
  rewards = model::Group(rewards);
  if (!isReplaying) return rewards;
  // A replay pays half: 10 becomes 5, while a reward of 1 falls below 1 and is dropped.
  for (auto& reward : rewards) reward->Amount /= 2;
  std::erase_if(rewards, [](auto& reward) { return reward->Amount < 1; });
  return rewards;
}

std::shared_ptr<play::IGameMode> StoryLevelsController::CreateMode() {
  // There must be a next picture: a negative index makes GetLevel throw, so callers check for it
  // first.
  int index = GetNextPlayingLevelIdx();
  return std::make_shared<StoryLevelsGameMode>(index, GetLevel(index));
}

std::shared_ptr<play::IGameMode> StoryLevelsController::CreateMode(int index) {
  if (index == GetNextPlayingLevelIdx()) return CreateMode();
  return std::make_shared<ReplayStoryGameMode>(index, GetLevel(index));
}

void StoryLevelsController::MoveNext() {
  // Once the story is over, clearing the drawn index is what makes UpdateNextRandomLevel draw
  // again; otherwise it would keep the old one.
  if (IsOver()) data.NextRandomLevelIdx = -1;
  else data.LastCompletedLevelIdx += 1;
  UpdateNextRandomLevel();
}

void StoryLevelsController::UpdateNextRandomLevel() {
  // Both ends are included. With 100 pictures, a StartIndent of 10 and an EndIndent of 5, the draw
  // is from 10 to 94. An empty range or an unfinished story gives -1.
  int first = def.Random.StartIndent, last = static_cast<int>(def.Levels.size()) - 1 - def.Random.EndIndent;
  if (!IsOver() || last < first || first < 0) {
    // An index already drawn stays as long as it lies within the list, so a restart offers the
    // same picture. RandomState is saved with it, and the sequence goes on from there.
    data.NextRandomLevelIdx = -1;
  } else if (data.NextRandomLevelIdx < 0 || data.NextRandomLevelIdx >= std::ssize(def.Levels)) {
    data.NextRandomLevelIdx = foundation::PseudoRandomSequenceGenerator(first, last).Next(data.RandomState);
    data.IsNextRandomLevelNew = true;
  }
}

// Goes on as if the player had painted it.
CHEATS_AT(After("Rodo: Move Next"), "FAVORITES", {"Move next level", [] {
                                                    auto& story = Get<StoryLevelsController>();
                                                    if (story.GetNextPlayingLevelIdx() < 0) return;
                                                    story.CreateMode()->EndGame(true);
                                                    Get<state::GameStateController>().Save("LevelCompleted");
                                                  }})

}  // namespace levels
