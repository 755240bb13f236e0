/*
 * Shows the wheel, the button that opens it and the pointer at its rim, and hands out what was
 * drawn. A click on the button makes a window, whose Spin waits for the controller to pay and
 * draw. The reward isn't applied until the window is disposed of, which also tells the button's
 * callback, and through it the finished picture. If the game ended in between, the reward is still
 * in the saved data, and GiveRouletteRewardActionDef gives it later.
 */
#include "game/offers/gifts/roulette_window.h"

#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/model/actions.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/level.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/sound/sound_manager.h"

namespace offers {

REFLECT(RouletteWindow, ui::Window, Rewards, Won, RewardIdx, IsSpinning, HasAdTickets, OnSpinButtonClick,
        OnTakeRewardButtonClick, OnCloseButtonClick)
REFLECT(RouletteIconItem, Context, Icon)
REFLECT(RouletteButton, Context, IsVisible, Icons, OnClick)

RouletteWindow::RouletteWindow(OnClose onClose) : controller(Get<RouletteController>()), onClose(std::move(onClose)) {
  // Added in the order of the sectors, since Spin uses the drawn sector as an index here.
  for (auto& reward : controller.PrepareRewards()) Rewards.Add(std::make_shared<ui::Given>(reward));
  auto& ads = Get<ads::AdsController>();
  HasAdTickets = ads.TakesTicket(controller.AdPlacementId());
  ads.UpdatePlacementShowInfo(controller.AdPlacementId());
}

void RouletteWindow::OnSpinButtonClick() {
  // A window has one turn: once RewardIdx is set, further clicks do nothing.
  if (!isPaying && !IsSpinning && RewardIdx < 0) Detach(Spin());
}

Task<> RouletteWindow::Spin() {
  isPaying = true;
  int sector = co_await controller.GenerateReward();
  // Reset before the sector is looked at, so that the player can try again after a payment that
  // failed.
  isPaying = false;
  if (sector < 0) co_return;
  // Set before RewardIdx, so that the reward is there when the sector becomes known.
  Won = Rewards[sector];
  RewardIdx = sector;
}

void RouletteWindow::OnTakeRewardButtonClick() {
  // Taking just closes the window; Dispose does the giving.
  if (RewardIdx >= 0) OnCloseButtonClick();
}

void RouletteWindow::OnCloseButtonClick() {
  // The window stays while a payment is pending, because Spin still has to write the result into
  // it.
  if (!isPaying && !IsSpinning) Destroy();
}

void RouletteWindow::Dispose() {
  // A reward that this window hasn't shown, with RewardIdx still at -1, is left in the saved data.
  auto won = controller.HasGeneratedReward() && RewardIdx >= 0 ? controller.ApplyReward() : nullptr;
  // The callback is taken out before the call, so it can't run twice, and what it holds is let go
  // afterwards.
  if (auto call = std::exchange(onClose, nullptr)) call(won);
}

RouletteButton::RouletteButton(std::function<void(const model::Reward&)> onPlayed)
    : IsVisible(Get<RouletteController>().IsAvailable()), onPlayed(std::move(onPlayed)) {
  if (!IsVisible) return;
  for (auto& icon : Get<RouletteController>().GetRouletteButtonIcons())
    Icons.Add(std::make_shared<RouletteIconItem>(icon));
}

void RouletteButton::OnClick() {
  if (!IsVisible) return;
  // Holding the button itself keeps it alive until the window has closed, even if its view goes
  // first.
  auto played = [self = std::static_pointer_cast<RouletteButton>(shared_from_this())](const model::Reward& won) {
    // No turn was made, so the button stays for another try.
    if (!won) return;
    self->IsVisible = false;  // one turn for each picture
    if (auto& playing = Get<play::LobbyData>().PlayingLevel) playing->NumPlayedRoulettes += 1;
    if (self->onPlayed) self->onPlayed(won);
  };
  ui::Make<RouletteWindow>(played)->SetActive(true);
}

namespace {

// Beside what a picture has brought stands the wheel. What it gives is collected with the rest.
struct RouletteAfterPicture : paint_screen::LevelPart {
  Subscription shown;
  explicit RouletteAfterPicture(paint_screen::Level& level) : shown(level.RewardsShown.Subscribe(Come)) {}

private:
  static void Come(paint_screen::GameRewards* rewards) {
    // The weak pointer doesn't keep the picture's rewards alive. If they have gone, the player
    // still has what was won, as ApplyReward came first; it just isn't added to their list.
    auto add = [to = std::weak_ptr(rewards->weak_from_this())](const model::Reward& won) {
      if (auto rewards = std::static_pointer_cast<paint_screen::GameRewards>(to.lock())) rewards->AddReward(won);
    };
    auto button = std::make_shared<RouletteButton>(add);
    if (!button->IsVisible) return;
    auto& view = platform::AssetService::GetAssetInstanceSync("UI/RouletteWindow/RouletteButton", &*rewards->Extras);
    view.Add<ItemDataContext>()->SetContext(button);
  }
};
LEVEL_PART(RouletteAfterPicture, After("Finish"))

// The game was cut off while the wheel turned: what it would have shown is the player's all the same.
struct GiveRouletteRewardActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Выдать награду рулетки, если игру закрыли до ее получения"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& roulette = Get<RouletteController>();
    if (!roulette.HasGeneratedReward()) co_return model::ActionResult::Skipped;
    // Applied and saved before the window opens, so closing the game now loses nothing.
    model::Rewards won{roulette.ApplyReward()};
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.RouletteWindow.Title"), won);
    window->NeedToPlayEffect = true;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(GiveRouletteRewardActionDef, model::ActionDef)

}  // namespace

// The pointer at the rim of the wheel. Each border that passes below it clicks and pushes it aside.
struct WheelPointer : Component {
  Ref<Node> Wheel;
  float SectorAngle = 45, Push = 24;  // degrees
  std::vector<Asset<Sound>> Clicks;

  // Starting from where the wheel stands keeps the first frame from clicking.
  void OnStart() override { last = Border(); }
  void OnLateUpdate() override {
    if (!Wheel) return;
    // The exchange keeps last up to date in every frame. Several borders passed within one frame
    // make a single click.
    if (int now = Border(); std::exchange(last, now) != now) Click();
    if (tilt == 0) return;
    // The tilt halves about every .05 seconds, whatever the frame rate. From 24 degrees it drops
    // below .2 after some .37 seconds; then it becomes zero, is written once more, and the check
    // above rests.
    tilt = tilt < .2f ? 0 : tilt * std::exp(-Time::Delta() * 13);
    Object().SetLocalRotation(Quat::Euler({0, 0, -tilt}));
  }

private:
  int last = 0;
  float tilt = 0;
  double heard = -1;

  // The half puts the borders midway between multiples of SectorAngle: with 45, an angle of 20
  // gives 0 and one of 25 gives 1.
  int Border() const { return ToInt(std::floor(Wheel->LocalRotation().ToEuler().z / SectorAngle + .5f)); }
  void Click() {
    tilt = Push;
    // The pointer has been pushed by now, so it moves even when the sound is left out.
    if (Clicks.empty() || Time::Now() - heard < .05) return;  // more would rattle
    heard = Time::Now();
    ui::SoundManager::PlayEffect(Clicks[Random::Range(0, static_cast<int>(Clicks.size()))],
                                 ui::SoundChannelType::UIEffects);
  }
};
REFLECT(WheelPointer, Component, Wheel, SectorAngle, Push, Clicks)

}  // namespace offers
