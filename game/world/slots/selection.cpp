#include "game/world/slots/selection.h"

#include "engine/async/waits.h"
#include "engine/motion/motion.h"
#include "game/world/camera/building_animation.h"

namespace world {

REFLECT(SelectionEffect, Component, SelectionColor, SelectionPeriod, Apply)
REFLECT(PreviewSceneView, Component, rewards)

void SelectionEffect::SetEnabled(bool isChosen) {
  shining.Stop();
  if (isChosen) shining = Run(Shine());
}

Task<> SelectionEffect::Shine() {
  constexpr float Seconds = 1.3f;
  for (float pause = Seconds;; pause = SelectionPeriod - Seconds) {  // at first it is flooded with paint
    co_await Delay(pause);
    if (!Motion::Rests(0)) co_await RunLightOver(Object(), SelectionColor, Seconds);
  }
}

void PreviewSceneView::SelectReward(int rewardIdx, int lastPurchasedIdx) {
  for (int i = 0; i < std::ssize(rewards); ++i) {
    if (!rewards[i]) continue;
    rewards[i]->Object().SetActive(i <= std::max(rewardIdx, lastPurchasedIdx));
    rewards[i]->SetEnabled(i == rewardIdx);
  }
}

}  // namespace world
