/*
 * Takes one picture from its price to the way home. StartGame builds a PlayingLevelData, charges
 * for it, puts it in data.PlayingLevel and leaves the showing to Load, which runs on its own;
 * EndGame settles the result, and UnloadGame passes that result to Unload. Load keeps its own
 * pointer to the picture and compares it with data.PlayingLevel to see whether the player has left
 * meanwhile. isUnloading makes a new Load wait until the loader is done with the last picture.
 */
#include "game/play/lobby/lobby_controller.h"

#include "engine/async/waits.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/continual_queue.h"
#include "game/model/economy/generator.h"
#include "game/model/economy/resources.h"
#include "game/model/sections.h"
#include "game/painting/level_saver.h"
#include "game/play/lobby/level_events.h"

namespace play {

using model::ResourceType, model::ResourceChangedReason;

SERVICE(LobbyController)
AT(Init, After("Events"), "Lobby", [] { Get<LobbyController>(); })  // from now on pictures can be played
REFLECT(LobbyDef, void, StartLevelPlacementId, EndLevelPlacementId)
SECTION(LobbyDef, "Lobby")
REFLECT(PlayingLevelData, Context, NumPlayedRoulettes)
REFLECT(LobbyData, Context, NumPlayingAttempts, LastPlayedRoulettes, OpenLevel)
SAVED_SECTION(LobbyData, "Lobby")

static void SpendEnergy(int amount, const PlayingLevelData& playing) {
  OrderedMap<std::string, std::string> more;
  for (auto& [name, value] : playing.LaunchParams) more[name] = analytics::TextOf(value);
  Get<model::ResourcesController>().Spend(ResourceType::Energy, amount, ResourceChangedReason::LevelStarted,
                                          playing.Level.Def.Id, more);
}

// Definitions without a booster are faults that were reported when they were read.
static RuntimeCoreDef MakeCore(const LevelData& level, bool isFirstStart) {
  // The boosters go in first, so that mutators find them in the core. The definition's mutators
  // are applied before those of this level, and empty entries are skipped.
  RuntimeCoreDef core{.IsFirstStart = isFirstStart};
  std::ranges::copy_if(Get<BoostersDef>().Boosters, std::back_inserter(core.Boosters),
                       [](auto& def) { return def != nullptr; });
  for (auto* mutators : {&level.Def.Mutators, &level.Mutators})
    for (auto& mutator : *mutators)
      if (mutator) mutator->Apply(core);
  return core;
}

PlayingLevelData& LobbyController::Playing() const {
  if (!IsInGame()) throw std::logic_error("Игра не запущена");
  return *data.PlayingLevel;
}

// A picture that can't be shown costs nothing. Without a network, that may be any.
static void GiveBack(const PlayingLevelData& playing, int energy) {
  playing.Mode->GiveBack();
  // Preboosters may also hold some that were added in OnGameStarting or came from the picture
  // before; those are not returned.
  for (auto type : playing.PaidPreboosters) {
    Get<BoostersData>().GetBooster(type).Add(1);
    analytics::TrackReceive(EnumName(type), 1, ResourceChangedReason::LevelStarted);
  }
  if (energy > 0) {
    // StartGame marked the picture as begun with progress 0. With the energy back, that mark has
    // to go, or the next start would be free.
    Get<painting::LevelsProgressController>().RemoveLevelProgress(playing.Level.Def);
    Get<model::ResourcesController>().Add(ResourceType::Energy, energy, ResourceChangedReason::LevelStarted, true);
  }
  Get<state::GameStateController>().Save("PriceReturned");
}

void LobbyController::StartGame(GameModeLauncher launcher) {
  // A second start is logged and ignored, while a failed check throws; neither has taken anything
  // yet.
  if (IsInGame()) return Console::Error("Игра уже запущена");
  if (auto check = launcher.Check(); check != GameCheckResult::Success)
    throw std::logic_error("Game cannot be started: " + EnumName(check));
  auto& progress = Get<painting::LevelsProgressController>();
  // When progress can't be used, no energy is taken here: EndGame charges it instead.
  int energy = progress.CanUseLevelProgress() ? launcher.RequiredEnergy() : 0;
  // Asked before launcher.StartGame() and the progress update below, so the answers describe the
  // picture as it stood before this start.
  bool isBegun = launcher.IsPaid();
  auto playing = std::make_shared<PlayingLevelData>();
  playing->Mode = launcher.GetGameMode();
  playing->IsContinuing = launcher.IsContinuingGame();
  playing->IsReplaying = launcher.IsReplayingGame();
  playing->LaunchParams = launcher.GetEventParams();
  playing->Level = launcher.StartGame();
  if (playing->Level.Idx != -1) playing->LaunchParams["LevelIdx"] = std::int64_t{playing->Level.Idx};

  auto& def = playing->Level.Def;
  playing->Core = MakeCore(playing->Level, !isBegun && !playing->IsReplaying);
  bool hasMutators = !def.Mutators.empty() || !playing->Level.Mutators.empty();

  // LevelIdx is in LaunchParams by now, so the energy report carries it too.
  if (energy > 0) SpendEnergy(energy, *playing);
  playing->Preboosters = playing->PaidPreboosters = launcher.Preboosters;
  for (auto type : playing->PaidPreboosters) {
    Get<BoostersData>().GetBooster(type).Add(-1);
    analytics::TrackSpend(EnumName(type), 1, ResourceChangedReason::BoosterUsed);
  }
  // The picture counts as begun from now on: whoever leaves before the first fill, or is cut off, neither pays nor gets
  // anything again.
  bool isKnown = isBegun || energy > 0 || hasMutators || !playing->Preboosters.empty();
  // A continued picture is left out, since this writes a progress of 0.
  if (isKnown && !playing->IsContinuing) progress.UpdateLevelProgress(0, def);
  data.NumPlayingAttempts += 1;
  data.PlayingLevel = playing;
  data.OpenLevel = def.Id;
  // Subscribers may add to LaunchParams and Preboosters here, so this comes before the report and
  // before Preboosters is checked again below.
  OnGameStarting(playing.get());
  SendLevelStart(*playing);
  if (energy > 0 || hasMutators || !playing->Preboosters.empty()) Get<state::GameStateController>().Save("EnergySpent");
  // The energy a failed Load returns: 3 for a picture that cost 3, but 0 while energy is endless.
  bool isEndless = Get<model::ResourcesController>().GetResource(ResourceType::Energy).IsInfinite;
  Detach(Load(playing, isEndless ? 0 : energy));
}

Task<> LobbyController::Load(std::shared_ptr<PlayingLevelData> playing, int paid) {
  auto lettersWait = Get<model::ContinualQueueWatcher>().IsBusy.Hold();  // the player is on his way out of home
  bool isOpen = false;
  // UnloadGame clears data.PlayingLevel at once, so a new start can get here while the loader is
  // still taking the old picture down.
  co_await Until([this] { return !isUnloading; });
  try {
    // An exception leaves isOpen false, so it ends in a refund like a picture that can't be shown.
    isOpen = co_await loader.LoadGame(*playing);
  } catch (...) {
    LogCurrentException("lobby");
  }
  // After UnloadGame or Forget this is null, after ReloadGame another picture; either way nothing
  // is refunded.
  if (data.PlayingLevel != playing) co_return;  // the player was quick, and has left
  if (isOpen) {
    bool isFull = Get<painting::LevelsProgressController>().GetCompletionPercent(playing->Level.Def) >= 1;
    if (isFull || playing->Result) co_return;  // it was cut off before its end, which follows now
    OnGameStarted();
    co_return co_await Reach(foundation::Moment::StartCore);
  }
  GiveBack(*playing, paid);
  data.PlayingLevel = nullptr;
  data.OpenLevel.clear();
  // Unload dereferences its result, so an empty one stands in for the end that this picture didn't
  // have.
  co_await Unload(std::make_shared<EndGameResult>());
}

void LobbyController::ReloadGame(const GameStats& stats) {
  auto& old = Playing();
  if (old.Result) throw std::logic_error("Игра уже завершена");
  // A mode can be rerolled if it also implements IRerollingGameMode.
  auto* mode = dynamic_cast<IRerollingGameMode*>(old.Mode.get());
  if (!mode) throw std::logic_error("Игра не поддерживает реролл");
  SendLevelEnd(old, std::nullopt, stats);
  auto& progress = Get<painting::LevelsProgressController>();
  // Read before the old painting is cleared, so that clearing can't change the answer.
  bool isPaid = progress.IsLevelInProgress(old.Level.Def);
  painting::LevelSaver::Clear(old.Level.Def);
  auto playing = std::make_shared<PlayingLevelData>();
  playing->Level = mode->RerollGame();
  auto& next = playing->Level.Def;
  auto saved = painting::LevelSaver::Read(next.Id);
  bool isFinished = saved && saved->IsFinished() && !progress.IsLevelInProgress(next);
  if (isFinished) painting::LevelSaver::Clear(next);  // elsewhere: here it is a new one
  if (isPaid) progress.UpdateLevelProgress(0, next);  // whoever leaves now doesn't pay again
  playing->Mode = old.Mode;
  playing->IsReplaying = old.IsReplaying;
  playing->Core = old.Core;
  // PaidPreboosters stays empty: these were not paid by this start, so a failed load doesn't
  // return them.
  playing->Preboosters = old.Preboosters;
  // This may free what old refers to, so everything needed from it is copied above.
  data.PlayingLevel = playing;
  data.OpenLevel = next.Id;
  OnGameStarting(playing.get());
  SendLevelStart(*playing);
  OnGameReloading();
  Detach(Load(playing, 0));
}

std::shared_ptr<EndGameResult> LobbyController::EndGame(LevelResult result, const GameStats& stats) {
  auto& playing = Playing();
  if (playing.Result) return playing.Result;
  auto& def = playing.Level.Def;
  auto& progress = Get<painting::LevelsProgressController>();
  bool isCompleted = result == LevelResult::Completed;
  // Set before the mode is asked, so that a mode that throws or returns null still leaves a
  // result, which UnloadGame requires.
  playing.Result = std::make_shared<EndGameResult>();
  // Takes what there is if that is less than the price: with 2 left of a required 3, it spends 2.
  if (!progress.CanUseLevelProgress())  // else it was paid at the start
    if (int energy = std::min(def.RequiredEnergy, Get<model::ResourcesController>().Get(ResourceType::Energy));
        energy > 0)
      SpendEnergy(energy, playing);
  try {
    if (auto given = playing.Mode->EndGame(isCompleted)) playing.Result = given;
    // All that was painted stays until then: a picture whose rewards have failed ends again the next time.
    if (isCompleted) progress.RemoveLevelProgress(def);
    else if (result == LevelResult::Failed) painting::LevelSaver::Clear(def);
  } catch (...) {
    LogCurrentException("lobby");
  }
  data.HasPlayedLevelThisSession = true;
  data.OpenLevel.clear();
  SendLevelEnd(playing, result, stats);
  Get<model::GeneratorController>().Unpause();
  // Asked for after the reward and the clearing of OpenLevel, so that both can go into what is
  // saved.
  Get<state::GameStateController>().Save("LevelCompleted:" + def.Id, isCompleted);
  OnGameEnded();
  return playing.Result;
}

void LobbyController::UnloadGame() {
  auto& playing = Playing();
  if (!playing.Result) throw std::logic_error("Игра не завершена");
  auto& last = data.LastPlayedRoulettes;
  last.push_back(playing.NumPlayedRoulettes);
  // With a history of 10, the eleventh entry pushes out the oldest.
  if (last.size() > LobbyData::History) last.erase(last.begin(), last.end() - LobbyData::History);
  // The exchange empties data.PlayingLevel before Unload is called, so IsInGame() is already false
  // for its subscribers. The reference playing must not be used after this.
  Detach(Unload(std::exchange(data.PlayingLevel, nullptr)->Result));
}

Task<> LobbyController::Unload(std::shared_ptr<EndGameResult> result) {
  isUnloading = true;
  OnGameUnloading(*result);
  try {
    co_await loader.UnloadGame();
  } catch (...) {
    LogCurrentException("lobby");
  }
  // Reset after a failure too, or the next Load would wait forever.
  isUnloading = false;
  PreGameUnloaded(*result);
  OnGameUnloaded(*result);
  co_await Reach(foundation::Moment::QuitCore, result);
}

}  // namespace play
