/*
 * Fills windows and hints with rewards and tells the caller when a window is closed. RewardWindow
 * passes its landing icons through Whole, which reports once the amount is reached;
 * DayRewardWindow adds counters tied to the live resources. Each close handler empties onClose
 * before calling it, so the callback runs at most once.
 */
#include "game/meta/rewards/reward_windows.h"

#include "engine/core/text.h"
#include "game/foundation/container.h"
#include "game/model/resources.h"

namespace meta {

REFLECT(RewardWindow, ui::GiveWindow, Title, Message, IsUnpacked, NeedToPlayEffect, OnUnpackButtonClick,
        OnCloseButtonClick)
REFLECT(DayRewardWindow, RewardWindow, GoldAmount, EnergyAmount, EnergyCapacity, StarAmount)
REFLECT(LetterWindow, ui::Window, Image, Text, Rewards, HasRewards, OnCloseButtonClick)
REFLECT(TemplateRewardWindow, ui::Window, TemplatePath, OnCloseButtonClick)
REFLECT(HelpHint, ui::HintData, Message)
REFLECT(RewardHint, ui::HintData, Rewards)

// Each icon that lands brings a share; the last one ends the flight.
static ui::GiveWindow::Landed Whole(std::shared_ptr<RewardWindow::Landed> ended) {
  // The sum lives in the returned function from call to call, hence mutable. For one reward of 10
  // in shares of 4, 4 and 2 it goes 4, 8, 10, and only the third icon reports.
  return [ended = std::move(ended), sum = 0](const model::RewardDef& reward, int share) mutable {
    sum += share;
    if (sum >= reward.GetAmount()) (*ended)(reward);
  };
}

// The base class is built before the members, so Whole gets its copy of ended before the pointer
// is moved into OnEffectMoveEnded. Both then share one event.
RewardWindow::RewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose, std::string view,
                           std::shared_ptr<Landed> ended)
    : GiveWindow(std::move(view), rewards, Whole(ended)),
      Title(ToUpper(title)),
      OnEffectMoveEnded(std::move(ended)),
      onClose(std::move(onClose)) {}

void RewardWindow::OnCloseButtonClick() {
  // A tap before unpacking, or after the window is destroyed, must not use up the callback.
  if (!IsUnpacked || IsDestroyed()) return;
  if (auto call = std::exchange(onClose, nullptr)) call();
  NeedToPlayEffect ? Collect() : Destroy();
}

static std::shared_ptr<Property<int>> Own(const VariableContext<model::ResourceData>& resource,
                                          Property<int> model::ResourceData::* field) {
  // Points to the one field but shares ownership of the whole resource, which thus lives as long
  // as the window's counter does. The resource must exist, as its field is reached without a
  // check.
  return {resource.Value(), &(resource.Value().get()->*field)};
}

DayRewardWindow::DayRewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose)
    : RewardWindow(title, rewards, std::move(onClose), "UI/DayRewardWindow/DayRewardWindow") {
  auto& resources = Get<model::ResourcesData>();
  GoldAmount = Own(resources.Gold, &model::ResourceData::Amount);
  EnergyAmount = Own(resources.Energy, &model::ResourceData::Amount);
  EnergyCapacity = Own(resources.Energy, &model::ResourceData::Capacity);
  StarAmount = Own(resources.Star, &model::ResourceData::Amount);
}

static void Fill(Collection<ui::Given>& rows, const model::Rewards& rewards) {
  for (auto& reward : rewards) rows.Add(std::make_shared<ui::Given>(reward));
}

LetterWindow::LetterWindow(Asset<Sprite> image, std::string text, const model::Rewards& rewards, OnClose onClose)
    : Window("UI/LetterWindow/LetterWindow"),
      Image(std::move(image)),
      Text(std::move(text)),
      HasRewards(!rewards.empty()),
      onClose(std::move(onClose)) {
  Fill(Rewards, rewards);
}

void LetterWindow::OnCloseButtonClick() {
  if (auto call = std::exchange(onClose, nullptr)) call();
  Destroy();
}

void TemplateRewardWindow::OnCloseButtonClick() {
  if (auto call = std::exchange(onClose, nullptr)) call();
  Destroy();
}

RewardHint::RewardHint(const model::Rewards& rewards) : HintData("UI/RewardHint/RewardHint") { Fill(Rewards, rewards); }

}  // namespace meta
