/*
 * Shows rewards in windows and hints, and calls the owner back when a window is closed.
 * RewardWindow has to be unpacked before it can close; then it either sends its icons flying
 * through Collect or just goes. Each callback is taken out of its member before it is called, so a
 * second click doesn't call it again. The callback comes before the flight, so an owner may give
 * the rewards in it.
 */
#include "game/rewards/reward_windows.h"

#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/model/economy/resources.h"

namespace rewards {

REFLECT(RewardWindow, ui::GiveWindow, Title, Message, IsUnpacked, NeedToPlayEffect, OnUnpackButtonClick,
        OnCloseButtonClick)
REFLECT(DayRewardWindow, RewardWindow, GoldAmount, EnergyAmount, EnergyCapacity, StarAmount)
REFLECT(LetterWindow, ui::GiveWindow, Image, Text, From, OnCloseButtonClick)
REFLECT(TemplateRewardWindow, ui::Window, TemplatePath, OnCloseButtonClick)
REFLECT(HelpHint, ui::HintData, Message)
REFLECT(RewardHint, ui::HintData, Rewards)

model::Rewards SingleRewards(const model::Reward& reward) {
  model::Rewards parts;
  // Parts come by reference, so each is cloned to be kept; a null reward gives an empty list.
  if (reward) reward->Unpack([&](const model::RewardDef& part) { parts.push_back(Clone(part)); });
  return parts;
}

// Each icon that lands brings a share; the last one ends the flight.
static ui::GiveWindow::Landed Whole(std::shared_ptr<RewardWindow::Landed> ended) {
  return [ended = std::move(ended), sum = 0](const model::RewardDef& reward, int share) mutable {
    // A reward of 10 that lands in shares of 4, 3 and 3 is told of at the third.
    sum += share;
    if (sum >= reward.GetAmount()) (*ended)(reward);
  };
}

// `ended` is copied for the flight before the member takes it, so both hold one event.
RewardWindow::RewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose, std::string view,
                           std::shared_ptr<Landed> ended)
    : GiveWindow(std::move(view), rewards, Whole(ended)),
      Title(ToUpper(title)),
      OnEffectMoveEnded(std::move(ended)),
      onClose(std::move(onClose)) {}

void RewardWindow::OnCloseButtonClick() {
  if (!IsUnpacked || IsDestroyed()) return;
  if (auto call = std::exchange(onClose, nullptr)) call();
  if (NeedToPlayEffect) Collect();
  else Destroy();
}

static std::shared_ptr<Property<int>> Own(const VariableContext<model::ResourceData>& resource,
                                          Property<int> model::ResourceData::* field) {
  // Points to one field but shares ownership of the whole ResourceData, so the window shows live
  // amounts and the data can't go before it.
  return {resource.Value(), &(resource.Value().get()->*field)};
}

DayRewardWindow::DayRewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose)
    : RewardWindow(title, rewards, std::move(onClose)) {
  auto& resources = Get<model::ResourcesData>();
  GoldAmount = Own(resources.Gold, &model::ResourceData::Amount);
  EnergyAmount = Own(resources.Energy, &model::ResourceData::Amount);
  EnergyCapacity = Own(resources.Energy, &model::ResourceData::Capacity);
  StarAmount = Own(resources.Star, &model::ResourceData::Amount);
  // With several descriptions the last one wins.
  for (auto& reward : rewards)
    if (!reward->Description.empty()) Message = reward->Description;
}

LetterWindow::LetterWindow(std::string image, std::string text, const model::Rewards& rewards, OnClose onClose)
    : GiveWindow(rewards), Image(std::move(image)), Text(std::move(text)), onClose(std::move(onClose)) {}

void LetterWindow::OnCloseButtonClick() {
  if (auto call = std::exchange(onClose, nullptr)) call();
  Collect();
}

void TemplateRewardWindow::OnCloseButtonClick() {
  if (auto call = std::exchange(onClose, nullptr)) call();
  Destroy();
}

RewardHint::RewardHint(const model::Rewards& rewards) : HintData("UI/RewardHint/RewardHint") {
  for (auto& reward : rewards) Rewards.Add(std::make_shared<ui::Given>(reward));
}

}  // namespace rewards
