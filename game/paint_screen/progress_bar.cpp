/*
 * Shows the painted share of the picture as a bar and a percentage, and answers taps with hints.
 * The level part creates the bar, fills it without animation at the start and animates it after
 * each painted fragment; the share comes from the level saver. A tap on the bar tells the counts
 * of segments, a tap on the chest the rewards.
 */
#include "game/paint_screen/progress_bar.h"

#include "engine/core/format.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/hint_at.h"
#include "game/paint_screen/saving.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/rewards/reward_windows.h"

namespace paint_screen {

REFLECT(ProgressBar, Component, Bar, Chest, Percent, Marker)

void ProgressBar::Show(float part, bool animated) {
  Tween::Fill(*Bar, part, animated ? .5f : 0).With(Ease::OutCubic);
  Percent->Value = painting::PercentText(part);
}

void ProgressBar::SetNextRewardMarker(float at, const std::string& icon) {
  Marker->Sprite = LoadNow<Sprite>(icon);
  auto place = Marker->Object().RectAnchors();
  // With both anchors at the same fraction the marker keeps its place when the parent changes
  // width: .25 is a quarter of the way along.
  place.Min.x = place.Max.x = at;
  Marker->Object().SetRectAnchors(place);
}

namespace {

struct Progress : LevelPart {
  Level& level;
  painting::LevelSaver& saver;
  Ref<ProgressBar> bar;
  Subscription painted;

  explicit Progress(Level& level) : level(level), saver(level.Get<Saving>().Saver) {
    // In a mode that is already completed no bar is made and nothing is subscribed, so bar stays
    // empty and Start has to check it.
    if (auto* mode = Get<play::LobbyController>().GetGameMode(); mode && mode->IsAlreadyCompleted()) return;
    bar = level.AddItem("TopProgress", "UI/PaintingScreen/Progress").Get<ProgressBar>();
    painted = level.Image.OnFragmentPainted.Subscribe([this](auto*) { Show(true); });
    bar->Percent->Order = 1;
    bar->Chest->Sprite = LoadNow<Sprite>("Icons/Chest" + ChestOf(level.Def.GetRarity()));
    bar->Get<Button>()->Clicked.Always([this] { TellCounts(); });
    bar->Chest->Get<Button>()->Clicked.Always([this] { TellRewards(); });
  }
  Task<> Start() override {
    if (bar) Show(false);
    co_return;
  }
  void Show(bool animated) { bar->Show(saver.CompletionPercent(), animated); }

  void TellCounts() {
    auto& image = level.Image;
    auto text =
        Format(platform::Localize("ui.core.progress.tooltip"), image.PaintedSegments().size(), image.Segments().size());
    ShowHintAt("CoreProgress/Hint", std::make_shared<rewards::HelpHint>(text), ui::HintAlignment::Bottom, 400);
  }

  void TellRewards() {
    auto rewards = level.Get<MidGameRewardProvider>().GetRewards();
    // With no rewards to tell, a tap on the chest shows nothing.
    if (rewards.empty()) return;
    ShowHintAt("CoreProgress/RewardHint", std::make_shared<rewards::RewardHint>(rewards), ui::HintAlignment::Bottom,
               600);
  }
};
LEVEL_PART(Progress)

}  // namespace

}  // namespace paint_screen
