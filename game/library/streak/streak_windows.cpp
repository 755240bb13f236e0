/*
 * Draws the progress of the streak in the library and hands out what it has earned. The action
 * takes waiting stages from the controller one by one, opens a window for each and waits until it
 * is destroyed; the window's callback applies the reward and saves. Component and windows draw
 * their marks with the same helper. Rewards with ad tickets get a window of their own, which shows
 * their parts in turn.
 */
#include "engine/core/format.h"
#include "game/foundation/cheats.h"
#include "game/foundation/container.h"
#include "game/library/library_window.h"
#include "game/library/streak/streak.h"
#include "game/model/actions.h"
#include "game/model/reward_kinds.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

// What the player sees of the streak: a mark for each picture, and what they bring.
namespace library {
namespace {

struct LevelItem : Context {
  Property<int> Number;
  Property<bool> IsCompleted;
};
REFLECT(LevelItem, Context, Number, IsCompleted)

void FillLevels(Collection<LevelItem>& levels, int count, int completed) {
  // Marks are numbered from 1 but compared from 0: with a count of 5 and 2 completed, marks 1 and
  // 2 are done and 3 to 5 are not.
  for (int i = 0; i < count; ++i) {
    auto level = std::make_shared<LevelItem>();
    level->Number = i + 1;
    level->IsCompleted = i < completed;
    levels.Add(std::move(level));
  }
}

// The streak, at the foot of the library.
struct PineStrikeComponent : PineComponent {
  Collection<LevelItem> Levels;
  Property<bool> IsVisible;

  explicit PineStrikeComponent(PineStrikeController& streak)
      : PineComponent("UI/PineStrikeComponent/PineStrikeComponent") {
    // The numbers are read once, here; nothing in the component follows the streak afterwards. A
    // streak that has ended gives 0 marks, which hides the component.
    FillLevels(Levels, streak.GetMaxLevels(), streak.GetNumCompletedLevels());
    IsVisible = streak.IsEnabled() && Levels.Count() > 0;
  }
};
REFLECT(PineStrikeComponent, Context, Levels, IsVisible)
LIBRARY_COMPONENT(PineStrikeComponent, BeforeAll)

// The first tap opens it, the second one gives all of it.
struct PineStrikeRewardWindow : rewards::RewardWindow {
  Collection<LevelItem> Levels;

  PineStrikeRewardWindow(int levels, const model::Rewards& rewards, rewards::OnClose onClose)
      : RewardWindow(platform::Localize("ui.streak.title"), rewards, std::move(onClose),
                     "UI/PineStrikeRewardWindow/PineStrikeRewardWindow") {
    // The stage is finished, so the same number serves twice and each mark is shown as completed.
    FillLevels(Levels, levels, levels);
    Message = Format(platform::Localize("ui.streak.earned"), levels);
    NeedToPlayEffect = true;
  }
};
REFLECT(PineStrikeRewardWindow, rewards::RewardWindow, Levels)

// Tickets bring one thing after the other, a tap for each.
struct PineStrikeAdTicketsWindow : PineStrikeRewardWindow {
  // The list must not be empty: the base window gets its first reward and the others wait here.
  // MakeWindow keeps to this, as it picks this class after finding a ticket in the list.
  PineStrikeAdTicketsWindow(int levels, const model::Rewards& rewards, rewards::OnClose onClose)
      : PineStrikeRewardWindow(levels, {rewards[0]}, std::move(onClose)), waiting(rewards.begin() + 1, rewards.end()) {}

  void OnCloseButtonClick() override {
    // The base class handles the tap that unpacks and the one after which nothing waits. With
    // three rewards, tap 1 unpacks, taps 2 and 3 bring the second and third, and tap 4 goes to the
    // base again.
    if (!IsUnpacked || waiting.empty()) return PineStrikeRewardWindow::OnCloseButtonClick();
    // Fly comes while Rewards still holds what is on show; the next lines replace it.
    Fly();
    Rewards.Clear();
    Rewards.Add(std::make_shared<ui::Given>(waiting.front()));
    waiting.erase(waiting.begin());
  }

private:
  model::Rewards waiting;
};
REFLECT(PineStrikeAdTicketsWindow, PineStrikeRewardWindow)

bool IsAdTicket(const model::Reward& reward) {
  // The cast gives null for a missing reward or one of another kind, and neither counts as a
  // ticket.
  auto* resource = dynamic_cast<const model::ResourceRewardDef*>(reward.get());
  return resource && resource->ResourceType == model::ResourceType::AdTicket;
}

std::shared_ptr<ui::Window> MakeWindow(const PineStrikeController::Earned& earned) {
  model::Rewards rewards;
  // These copies are for the window to show. What the player receives comes from ApplyReward,
  // which reads the stage again.
  for (auto* part : model::Unpack({earned.Reward})) rewards.push_back(Clone(*part));
  auto apply = [] {
    // The save must come second, so that it holds both the reward and the queue without its stage.
    // The controller doesn't save by itself.
    Get<PineStrikeController>().ApplyReward();
    Get<state::GameStateController>().Save("PineStrikeReward");
  };
  if (std::ranges::any_of(rewards, IsAdTicket))
    return ui::Make<PineStrikeAdTicketsWindow>(earned.NumCompletedLevels, rewards, apply);
  return ui::Make<PineStrikeRewardWindow>(earned.NumCompletedLevels, rewards, apply);
}

struct ShowPineStrikeRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать награды заработанные в PineStrike"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto& streak = Get<PineStrikeController>();
    if (!streak.IsEnabled() || !streak.GetUnappliedReward()) co_return model::ActionResult::Skipped;
    while (auto earned = streak.GetUnappliedReward()) {
      // Counted after GetUnappliedReward, which may drop outdated stages itself. Counted before
      // it, such a drop would look like a reward that was taken.
      int before = streak.GetUnappliedRewardCount();
      auto window = MakeWindow(*earned);
      window->SetActive(true);
      co_await window->WhenDestroyed();
      // Without this stop, a window closed without applying its reward would open again and again
      // for the same stage.
      if (streak.GetUnappliedRewardCount() == before) break;  // it could not be taken: the next time, then
    }
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowPineStrikeRewardsActionDef, model::ActionDef)

CHEATS("PINE", {"ShowPineStrikeRewardWindow",
                [] {  // with something in it that nobody gets
                  auto some = [](model::ResourceType type, int amount) {
                    auto reward = std::make_shared<model::ResourceRewardDef>();
                    reward->ResourceType = type;
                    reward->Amount = amount;
                    return reward;
                  };
                  // The ticket is shown first and the gold waits, so the step from one to the
                  // other can be seen.
                  model::Rewards rewards{some(model::ResourceType::AdTicket, 5), some(model::ResourceType::Gold, 40)};
                  // No callback is given, so ApplyReward and the save are not reached and the
                  // streak stays as it was.
                  ui::Make<PineStrikeAdTicketsWindow>(1, rewards, nullptr)->SetActive(true);
                },
                true})

}  // namespace
}  // namespace library
