/*
 * Drives a progress bar that ends in a start button. SetProgress moves the bar in absolute steps,
 * while the download calls fill part of what those steps leave; both write the same Progress and
 * neither lowers it. At 1 the screen becomes ready, and the button then sends an event and
 * destroys the window. Dispose completes the result that WhenLeft hands out, whether or not the
 * button was used.
 */
#include "game/meta/launch/launch_screen.h"

#include "engine/core/format.h"
#include "engine/core/time.h"
#include "game/analytics/analytics.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/pseudo_random_sequence_generator.h"
#include "game/library/library_controller.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/state/account/social_service_controller.h"
#include "game/story/quests/quests.h"

namespace meta {

struct GameStartedEvent {
  std::string LastQuest;
  int CurrentLevel = 0;
};
REFLECT(GameStartedEvent, void, LastQuest, CurrentLevel)

REFLECT(LaunchScreen, ui::Window, Progress, ProgressText, IsReady, IsSocialConnected, OnStartButtonClick)

static std::string NextLine() {  // never the same twice running
  static const char* const lines[] = {
      "ui.LaunchScreen.Colours", "ui.LaunchScreen.Brushes", "ui.LaunchScreen.Soup", "ui.LaunchScreen.Window",
      "ui.LaunchScreen.Kettle",  "ui.LaunchScreen.Rug",     "ui.LaunchScreen.Moon", "ui.LaunchScreen.Sky",
  };
  // The generator's state is kept between runs, so the next start goes on in the sequence instead
  // of beginning it again.
  KeyValueStorage kept("LaunchScreen");
  int state = kept.GetInt("line").value_or(0);
  int line = PseudoRandomSequenceGenerator(0, std::ssize(lines) - 1).Next(state);
  kept.SetInt("line", state);
  return platform::Localize(lines[line]);
}

// ProgressText is declared before line, so it is already built when line copies it.
LaunchScreen::LaunchScreen() : Window("UI/LaunchScreen/LaunchScreen"), ProgressText(NextLine()), line(ProgressText) {
  Container::Register(*this);
}

void LaunchScreen::SetProgress(float progress) {
  // Keeps the bar from running back: with 0.7 already shown by a download, a call with 0.6 leaves
  // both values at 0.7.
  beforeDownload = std::max(Progress.Value(), progress);
  Progress = beforeDownload;
  if (progress < 1 || IsReady) return;
  ticks = Get<ApplicationEventProvider>().ApplicationTick.Subscribe([this] {  // the player may sign in here
    auto* accounts = Find<state::SocialServiceController>();
    IsSocialConnected = accounts && accounts->IsSignedIn();
  });
  IsReady = true;
}

void LaunchScreen::SetProgressText(const std::string& text) { ProgressText = text.empty() ? line : text; }

void LaunchScreen::ShowDownload(float part) {  // half of what is left of the bar: more may follow
  // From 0.6, a part of 0.5 goes a quarter of the way to 1 and gives 0.7; a finished download
  // gives 0.8.
  Progress = std::max(Progress.Value(), Lerp(beforeDownload, 1.f, part / 2));
}

void LaunchScreen::SetProgressText(float progress) {
  ShowDownload(progress);
  ProgressText = Format("{1} {0:N1}%", progress * 100, platform::Localize("ui.LaunchScreen.Boxes"));
}

void LaunchScreen::OnDownLoad(std::int64_t loadedBytes, std::int64_t totalBytes) {
  // Lets through only the first report of a frame.
  if (std::exchange(textFrame, Time::Frame()) == Time::Frame()) return;
  ShowDownload(static_cast<float>(loadedBytes) / static_cast<float>(std::max<std::int64_t>(totalBytes, 1)));
  ProgressText = Format("{2}  {0} KB / {1} KB", loadedBytes / 1024, totalBytes / 1024,
                        platform::Localize("ui.LaunchScreen.Boxes"));
}

void LaunchScreen::OnStartButtonClick() {
  if (!IsReady || !IsActive() || IsDestroyed()) return;
  // Set before Destroy, as Dispose reads it to tell waiters how the screen ended.
  isStarted = true;
  auto& quests = Get<story::QuestsData>().CompletedQuests.Items();
  analytics::Send(GameStartedEvent{.LastQuest = quests.empty() ? "" : quests.back(),
                                   .CurrentLevel = Get<library::PineStoryController>().GetNumCompletedLevels() + 1},
                  {.WithCommonParams = false});
  Destroy();
}

bool LaunchScreen::OnBackButtonClick() { return IsReady && ui::Window::Open("ExitGameWindow"); }

void LaunchScreen::Dispose() {
  if (auto* view = SceneObject()) platform::AssetService::Forget(*view);  // its pictures are needed once
  left.Complete(isStarted);
}

}  // namespace meta
