#include "game/ui/windows/give_window.h"

#include "engine/async/waits.h"
#include "game/model/rewards.h"
#include "game/ui/motion/flight.h"

namespace ui {

REFLECT(Given, Context, Icon, Amount)
REFLECT(GiveWindow, Window, Rewards, Collect)

Given::Given(const model::Reward& reward) : Reward(reward), Icon(GetIcon(*reward)), Amount(reward->GetAmount()) {}

GiveWindow::GiveWindow(std::string view, const model::Rewards& rewards, Landed landed)
    : Window(std::move(view)), landed(std::move(landed)) {
  for (auto& reward : rewards) Rewards.Add(std::make_shared<Given>(reward));
}

void GiveWindow::Collect() {
  if (IsDestroyed()) return;
  Fly();
  Destroy();
}

void GiveWindow::Fly() {
  for (auto* card : SceneObject()->AllBelow<ItemDataContext>())
    if (auto given = std::dynamic_pointer_cast<Given>(card->Context))
      FlyReward(MiddleOf(card->Object()), *given->Reward, [landed = landed, reward = given->Reward](int share) {
        if (landed) landed(*reward, share);
      });
}

// On a view that only says something: its window closes by itself.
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
