#pragma once
#include "engine/core/math.h"
#include "game/world/slots/effects.h"

namespace world {

// Now and then a light runs over a thing, so that it is seen among its neighbours. Whatever is tried has one.
struct SelectionEffect : engine::Component, IPreviewEffect {
  engine::Color SelectionColor{1, .92f, .5f, .55f};  // the last: how strong
  float SelectionPeriod = 4;                         // seconds from one to the next

  void SetEnabled(bool isChosen);
  void Apply() override { SetEnabled(true); }
  void Abort() override { SetEnabled(false); }

private:
  engine::Task<> Shine();
  Running shining;
};

// Several things that are to be had one after the other: those that the player has stand there, and the chosen one.
struct PreviewSceneView : engine::Component {
  std::vector<engine::Ref<SelectionEffect>> rewards;
  void SelectReward(int rewardIdx, int lastPurchasedIdx);
};

}  // namespace world
