/*
 * Shows rewards as cards and sends them flying when they are collected. Each reward with an icon
 * becomes a Given, which the list in the view binds to a card; Fly later finds the cards in the
 * scene and reads the Given back from them. ClosesAfter serves views that close by themselves.
 */
#include "game/ui/windows/give_window.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/model/rewards.h"
#include "game/platform/localization.h"
#include "game/ui/motion/flight.h"

namespace ui {

REFLECT(Given, Context, Icon, Amount, AmountText)
REFLECT(GiveWindow, Window, Rewards, Collect)

static std::string TextOf(const model::RewardDef& reward, int amount) {
  if (amount == 1 && reward.GetGroupId().empty()) return "";  // there is but one of it: nobody counts
  if (!reward.IsTimeReward()) return Format("{0:N0}", amount);
  constexpr int Minute = 60, Hour = 60 * Minute;
  // Time is counted in seconds and shown in whole hours where it divides evenly: 7200 gives 2
  // hours, 5400 gives 90 minutes.
  return amount % Hour == 0 ? std::to_string(amount / Hour) + platform::Localize("ui.common.hours.short")
                            : std::to_string(amount / Minute) + platform::Localize("ui.common.minutes.short");
}

Given::Given(const model::Reward& reward, std::string view) : IPageContext(std::move(view)) { Set(reward); }
void Given::Set(const model::Reward& reward) {
  Reward = reward;
  Icon = GetIcon(*reward);
  Amount = reward->GetAmount();
  AmountText = TextOf(*reward, Amount);
}
void Given::Add(int amount) {
  Amount += amount;
  // The text is made from the new sum: a lone reward without a group has none at 1, but adding 2
  // makes it "3".
  AmountText = TextOf(*Reward, Amount);
}

GiveWindow::GiveWindow(std::string view, const model::Rewards& rewards, Landed landed)
    : Window(std::move(view)), landed(std::move(landed)) {
  for (auto& reward : rewards)
    if (HasIcon(*reward)) Rewards.Add(std::make_shared<Given>(reward));
}

void GiveWindow::Collect() {
  if (IsDestroyed()) return;
  // The flights start from the cards' places, so they must begin before the window is destroyed.
  Fly();
  Destroy();
}

void GiveWindow::Fly() {
  // The callback and the reward are copied into each flight, which may land after this window has
  // gone.
  for (auto* card : SceneObject()->AllBelow<ItemDataContext>())
    if (auto given = std::dynamic_pointer_cast<Given>(card->Context))
      FlyReward(MiddleOf(card->Object()), *given->Reward, [landed = landed, reward = given->Reward](int share) {
        if (landed) landed(*reward, share);
      });
}

// Lies on a view that only says something: its window closes by itself.
struct ClosesAfter : Component {
  float Seconds = 2.4f;
  void OnStart() override { Run(Close()); }

private:
  Task<> Close() {
    co_await Delay(Seconds);
    auto* model = Object().GetAbove<DataContext>();
    if (auto window = model ? std::dynamic_pointer_cast<Window>(model->Context) : nullptr) window->Destroy();
  }
};
REFLECT(ClosesAfter, Component, Seconds)

}  // namespace ui
