/*
 * Hangs one Legendary thematic picture over the library for a limited time. Two cooldowns drive
 * it: one runs as long as the offer lasts, the other must be over before a new one begins. The
 * overlay starts or resumes an offer when it is built, and FindLevel derives the picture from the
 * end time. A click opens a window that starts the game with an ad, and the game mode then records
 * the picture and ends the offer.
 */
#include "game/ads/ads_controller.h"
#include "game/foundation/container.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/play/start/start_game_windows.h"

// One of the pictures for subscribers hangs over the library for some hours: an ad opens it for good.
namespace library {
namespace {

const LevelByRewardDef& Def() { return Get<PineStoryController>().GetDef().LevelByReward; }

// The same one as long as it hangs there, also after a restart.
std::optional<model::LevelDef> FindLevel(std::int64_t endTime) {
  constexpr int Day = 24 * 3600;
  std::vector<model::LevelDef> large;
  for (auto& level : Get<LevelsProvider>().GetAllThematicLevels())
    if (level.Def.GetRarity() == model::LevelRarity::Legendary) large.push_back(level.Def);
  // The end time alone decides where the search begins, so the choice needs no saving. An end on
  // day 20 with 7 pictures gives 20 % 7 = 6, the last one. An empty list is left out, as it would
  // mean a modulo by zero.
  if (!large.empty()) std::ranges::rotate(large, large.begin() + endTime / Day % std::ssize(large));
  // From there the first untouched picture is taken, so the choice moves on once that one is begun
  // or finished.
  auto found = std::ranges::find_if(large, [](auto& level) {
    return !Get<PineStoryController>().IsLevelCompleted(level.Id) &&
           !Get<painting::LevelsProgressController>().IsLevelInProgress(level);
  });
  return found == large.end() ? std::nullopt : std::optional(*found);
}

struct LevelByRewardGameMode : PineThematicGameMode {
  using PineThematicGameMode::PineThematicGameMode;
  play::GameCheckResult Check() const override { return play::GameCheckResult::Success; }
  play::LevelData StartGame() override {
    Get<LevelByRewardData>().OpenedLevels.push_back(level.Id);
    // Ends the offer before its time, as the picture is now opened.
    Get<model::CooldownsController>().RemoveCooldown(Def().DurationCooldownId);
    return PineThematicGameMode::StartGame();
  }
};

struct StartGameByRewardWindowModel : play::StartGameWindowModel {
  std::int64_t EndTime = Get<model::CooldownsController>().GetUnlockTime(Def().DurationCooldownId);
  explicit StartGameByRewardWindowModel(const model::LevelDef& level)
      : StartGameWindowModel(
            std::make_shared<LevelByRewardGameMode>(level, ThematicPlace{level.GetTopic().value_or(LevelTopic{})}),
            {.Def = level}, "StartGameByRewardWindow", play::GameLaunchType::Rewarded) {
    OfferAd(Def().AdPlacementId);
  }

protected:
  void StartGame() override { gameLauncher.StartGameWithAd(gameModeLauncher, Def().AdPlacementId); }
};
REFLECT(StartGameByRewardWindowModel, play::StartGameWindowModel, EndTime)

struct LevelByRewardOverlay : PineComponent {
  // Stays -1 when there is no offer.
  std::int64_t EndTime = -1;
  Property<bool> IsVisible;
  Property<Asset<Sprite>> Preview;

  explicit LevelByRewardOverlay(model::CooldownsController& cooldowns)
      : PineComponent("UI/LevelByRewardOverlay/LevelByRewardOverlay") {
    auto& def = Def();
    if (!def.IsFeatureEnabled || !Get<PineStoryController>().IsUI2Enabled()) return;  // older looks have no page for it
    // Unlocked means that nothing hangs now. A running offer skips this block, so it stays even if
    // the restriction no longer passes.
    if (cooldowns.IsUnlocked(def.DurationCooldownId)) {
      if (!IsPasses(def.Restriction) || !cooldowns.IsUnlocked(def.StartCooldownId)) return;
      cooldowns.UseCooldown(def.StartCooldownId);
      cooldowns.UseCooldown(def.DurationCooldownId);
    }
    // Read after UseCooldown, since a new offer gets its end there and FindLevel depends on it.
    EndTime = cooldowns.GetUnlockTime(def.DurationCooldownId);
    level = FindLevel(EndTime);
    IsVisible = level.has_value();
    if (level) Detach(ShowPreview());
  }
  void OnClick() {
    // The time may have run out while the library was open; the tap then only hides the overlay.
    IsVisible = !Get<model::CooldownsController>().IsUnlocked(Def().DurationCooldownId);
    if (IsVisible) ui::Make<StartGameByRewardWindowModel>(*level)->SetActive(true);
  }

private:
  Task<> ShowPreview() { Preview = co_await painting::LoadPreview(*level); }
  std::optional<model::LevelDef> level;

public:
  Scope scope;
};
REFLECT(LevelByRewardOverlay, Context, EndTime, IsVisible, Preview, OnClick)
LIBRARY_COMPONENT(LevelByRewardOverlay, AfterAll)

}  // namespace
}  // namespace library
