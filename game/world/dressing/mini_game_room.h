#pragma once
#include "engine/async/task.h"
#include "engine/motion/tween.h"
#include "game/world/dressing/mini_game.h"
#include "game/world/heroes/hero_view.h"

namespace world {

// On the root of the room, beside the WardrobeRoomBehaviour, which goes on with her once she is clean.
struct MiniGame01Behaviour : engine::Component {
  engine::Ref<engine::Node> cameraTarget, cameraFollow, spawnPointTransform, miniGameCamera;
  engine::Ref<HeroView> onlooker;  // has something to say

  engine::Task<> Prepare();  // she stands there. Throws when she doesn't come
  engine::Task<> Begin();
  void SendOnlookerAway();  // who changes wants to be alone

  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override { subscriptions.clear(); }
  void OnLateUpdate() override;

private:
  MiniGame01Controller* game = nullptr;
  engine::Ref<HeroView> painter;
  engine::Tween cameraMove, targetMove;
  bool isStarted = false;
  std::vector<engine::Subscription> subscriptions;

  void ShowStep(const MiniGame01StepDef& step);
  void React(int index, bool isValid);
  engine::Task<> ShowReaction(std::string key);
  engine::Task<> ChangeSkin();
  void Feel(const char* mood) const;
};

}  // namespace world
