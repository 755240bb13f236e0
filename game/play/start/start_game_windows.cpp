/*
 * Runs the windows shown before a picture. The constructor fills the properties from the mode and
 * the saved progress, and starts a task that loads the picture. A play or restart tap reaches
 * Begin, which fetches the picture, checks the launcher, reports the click and then calls
 * StartGame or RestartGame, virtual so that some windows can put an ad first. The energy window
 * plays a flight of icons before it joins that path.
 */
#include "game/play/start/start_game_windows.h"

#include "game/ads/ads_controller.h"
#include "game/foundation/container.h"
#include "game/model/economy/subscription.h"
#include "game/model/reward_kinds.h"
#include "game/painting/packed_image.h"
#include "game/painting/preview.h"
#include "game/painting/segmented_image.h"
#include "game/play/boards/game_boards_window.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/question.h"

namespace play {

REFLECT(StartGameColor, Context, Color)
REFLECT(StartGameWindowModel, ui::Window, Name, Rarity, Percent, Preview, Painted, RequiredEnergy, ColorsCount, Rewards,
        Colors, HasEndlessEnergy, HasAd, HasAdTicket, HasGameBoards, HasDirtyBoards, HandlePlayButtonClick,
        HandleRestartButtonClick, HandleCloseButtonClick, OnChangeBoardButtonClick)

// Before the player loses what he has painted.
struct StartOverWindow : ui::Question {
  StartOverWindow() : Question("UI/StartGameWindow/StartOver") {}
};
REFLECT(StartOverWindow, ui::Question)

REFLECT(StartGameSimpleWindowModel, StartGameWindowModel)
REFLECT(StartGameContinueWindowModel, StartGameWindowModel)
REFLECT(StartGameRestartWindowModel, StartGameWindowModel)
REFLECT(StartGameForAdvertisingWindowModel, StartGameWindowModel)
REFLECT(StartGameForSubscriptionWindowModel, StartGameWindowModel, HasSubscription, HandleSubscribeButtonClick)
REFLECT(StartGameForEnergyWindowModel, StartGameWindowModel)

static analytics::EventParams LaunchParams(GameLaunchType type) {
  // A free start hands the launcher no LaunchType at all, rather than one that says Free.
  if (type == GameLaunchType::Free) return {};
  return {{"LaunchType", EnumName(type)}};
}

// A view that begins with "UI/" is taken as a whole path; "StartGameSimpleWindow" becomes
// "UI/StartGameWindow/StartGameSimpleWindow".
StartGameWindowModel::StartGameWindowModel(std::shared_ptr<IGameMode> mode, LevelDataExt data, const std::string& view,
                                           GameLaunchType launchType)
    : Window(view.starts_with("UI/") ? view : "UI/StartGameWindow/" + view),
      LaunchType(launchType),
      Data(std::move(data)),
      gameLauncher(Get<GameLauncher>()),
      gameModeLauncher(std::move(mode), LaunchParams(launchType)) {
  auto& progress = Get<painting::LevelsProgressController>();
  Name = gameModeLauncher.GetGameMode()->GetName();
  Rarity = "ui.StartGameWindow.Rarity." + EnumName(Data.Def.GetRarity());
  Painted = progress.GetCompletionPercent(Data.Def);
  Percent = progress.CompletionPercentText(Data.Def);
  RequiredEnergy = gameModeLauncher.RequiredEnergy();
  auto& energy = Get<model::ResourcesController>().GetResource(model::ResourceType::Energy);
  // This pointer leads to IsInfinite but shares ownership of the whole energy resource, so the
  // property stays valid as long as the window holds it.
  HasEndlessEnergy = std::shared_ptr<Property<bool>>(energy.shared_from_this(), &energy.IsInfinite);
  ShowRewards();
  Detach(ShowPicture());
}

void StartGameWindowModel::ShowRewards() {
  auto& mode = *gameModeLauncher.GetGameMode();
  auto rewards = mode.GetExpectedRewards();
  for (auto promise : picturePromises.All()) std::ranges::copy(promise(mode), std::back_inserter(rewards));
  // Each entry holds a clone, so the window does not share reward objects with the mode's
  // definition.
  for (auto* reward : Unpack(rewards)) Rewards.Add(std::make_shared<ui::Given>(Clone(*reward)));
}

static int CountColors(const painting::PackedSegmentedImage2& picture) {
  // Palettes decide the count if there are any. Otherwise distinct segment colours are counted:
  // red, red, blue gives 2.
  if (!picture.Palettes.empty()) return static_cast<int>(picture.Palettes.size());
  std::vector<engine::Color> colors;
  for (auto& segment : picture.Segments)
    if (!std::ranges::count(colors, segment.Color)) colors.push_back(segment.Color);
  return static_cast<int>(colors.size());
}

Task<> StartGameWindowModel::ShowPicture() {
  auto loading = engine::Load<Template>(Data.Def.GetImage());
  // Set before the full image is awaited, so the preview need not wait for it.
  Preview = co_await painting::LoadPreview(Data.Def);
  image = co_await loading;
  auto* picture = image ? image->Root->Get<painting::SegmentedImage>() : nullptr;
  // Without a packed picture the task stops with the preview set, and leaves Colors and
  // ColorsCount as they were.
  if (!picture || !picture->packedData2) co_return;
  auto list = co_await engine::Load<painting::PictureIndex>("Pictures");
  auto found = std::ranges::find(list->Pictures, Data.Def.GetImage(), &painting::PictureInfo::Key);
  if (found == list->Pictures.end()) co_return;
  Colors.Clear();  // whoever taps before the picture is here asks for it twice
  for (auto& color : found->Colors) {
    auto item = std::make_shared<StartGameColor>();
    item->Color = color;
    Colors.Add(item);
  }
  ColorsCount = CountColors(*picture->packedData2);
}

// Tells the view what to offer. The launcher asks for availability again at the tap, so an ad that
// is gone by then does not block the start.
void StartGameWindowModel::OfferAd(const std::string& placementId) {
  auto& ads = Get<ads::AdsController>();
  ads.UpdatePlacementShowInfo(placementId);
  HasAd = ads.IsAdAvailable(placementId) && !model::HasSubscription();
  HasAdTicket = ads.TakesTicket(placementId);
}

void StartGameWindowModel::OnActivated() {
  auto& boards = Get<GameBoardsController>();
  HasGameBoards = boards.HasAnyAcquiredBoard();
  HasDirtyBoards = boards.HasAnyDirtyBoard();
  // The boards are read at each activation, but the view is reported only at the first.
  if (std::exchange(isFirstActivation, false)) gameLauncher.SendStartGameEvent(gameModeLauncher, "window_view");
}

Task<bool> StartGameWindowModel::FetchPicture() {
  auto* picture = image ? image->Root->Get<painting::SegmentedImage>() : nullptr;
  if (picture && picture->CanUnpack()) co_return true;
  if (std::exchange(isFetching, true)) co_return false;  // a second tap
  bool isHere = co_await ui::Bring(Data.Def.GetImage(), "SGW");
  isFetching = false;
  // The image member was loaded before the picture came, so it is loaded anew. Nobody waits for
  // that: the caller goes on at once.
  if (isHere) Detach(ShowPicture());
  co_return isHere;
}

void StartGameWindowModel::HandleRestartButtonClick() { Detach(ToEnd(Restart())); }
Task<> StartGameWindowModel::Restart() {
  if (co_await ui::Ask(ui::Make<StartOverWindow>())) co_await Begin(true);
}

Task<> StartGameWindowModel::Begin(bool isRestart) {
  // The picture comes first, so a failed fetch opens no shop. A click is reported only when both
  // have passed.
  if (!co_await FetchPicture() || !gameLauncher.Check(gameModeLauncher)) co_return;
  gameLauncher.SendStartGameEvent(gameModeLauncher, isRestart ? "window_click_restart" : "window_click_play");
  if (isRestart) RestartGame();
  else StartGame();
}

Task<> StartGameWindowModel::FlyEnergy() {
  auto* counter = ui::TweenTarget::Get("StartGameWindow/ResourceBar/EnergyIcon");
  // With no counter on screen, no price or endless energy there is nothing to show, and the start
  // is not held up.
  if (!counter || RequiredEnergy < 1 || *HasEndlessEnergy) co_return;
  model::ResourceRewardDef price;
  price.ResourceType = model::ResourceType::Energy;
  price.Amount = RequiredEnergy;
  Completion<> landed;
  // Counts arriving shares down from the price: for 5, shares of 2, 2 and 1 leave 3, 1 and 0, and
  // the last one ends the wait below.
  auto count = [landed, left = price.Amount](int share) mutable {
    if ((left -= share) <= 0) landed.Complete();
  };
  ui::FlyReward(ui::MiddleOf(*counter), price, count, "StartGameWindow/EnergyIcon");
  co_await landed;
}

void StartGameWindowModel::HandleCloseButtonClick() {
  // Sent before Destroy, because it reads the launcher that this window owns.
  gameLauncher.SendStartGameEvent(gameModeLauncher, "window_close");
  Destroy();
}

void StartGameWindowModel::OnChangeBoardButtonClick() {
  ui::Make<GameBoardsWindow>(Get<GameBoardsController>(), Data)->SetActive(true);
}

void StartGameForSubscriptionWindowModel::OnActivated() {
  // The base part fills the board flags and reports the view, so it must not be left out.
  StartGameWindowModel::OnActivated();
  HasSubscription = model::HasSubscription();
}

void StartGameForSubscriptionWindowModel::HandleSubscribeButtonClick() {
  if (auto* subscription = model::FindSubscription())
    subscription->ShowSubscriptionWindow("SubscriptionWindowLevelStartLegendary");
}

void StartGameForEnergyWindowModel::HandlePlayButtonClick() {
  // Checked before the flight, so no icons fly for energy the player lacks. isPaying turns away
  // taps until the flight is over.
  if (!isPaying && gameLauncher.Check(gameModeLauncher)) Detach(PlayEffectAndStartGame());
}

// Only a show: the energy is taken when the picture starts. Whoever closes the window meanwhile keeps it.
Task<> StartGameForEnergyWindowModel::PlayEffectAndStartGame() {
  isPaying = true;
  bool isHere = co_await FetchPicture();
  if (isHere) co_await FlyEnergy();
  isPaying = false;
  // Names the base version on purpose: a plain call would come back to this class and play the
  // flight again. Begin then repeats the fetch and the check, since energy may have changed during
  // the flight.
  if (isHere) StartGameWindowModel::HandlePlayButtonClick();
}

}  // namespace play
