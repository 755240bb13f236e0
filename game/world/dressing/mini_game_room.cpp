/*
 * Plays in the room what the controller decides. Prepare has to finish before Begin, since showing
 * a step needs the painter. From then on a loop runs: an idle animator makes the game Ready, a
 * choice locks it and triggers a clip, and the clip's events come back through the controller to
 * change the skin, move on to the next step and ask whether all is done.
 */
#include "game/world/dressing/mini_game_room.h"

#include "engine/async/waits.h"
#include "engine/figures/figure.h"
#include "game/analytics/funnel.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/world/wardrobe/wardrobe_room.h"

namespace world {

REFLECT(MiniGame01Behaviour, Component, cameraTarget, cameraFollow, spawnPointTransform, miniGameCamera, onlooker)

// Beside her animator: her clips say through it how far they are.
struct MiniGame01AnimatorEventsCallback : Component {
  void Callback(std::string value) { Container::Get<MiniGame01Controller>().AnimatorEventsCallback(value); }
};
REFLECT(MiniGame01AnimatorEventsCallback, Component, Callback)

void MiniGame01Behaviour::OnWake() { game = &Container::Get<MiniGame01Controller>(); }

// The subscriptions last until OnDisable clears them, so enabling the room again doesn't answer an
// event twice.
void MiniGame01Behaviour::OnEnable() {
  subscriptions.push_back(game->OnShowNextStep.Subscribe([this](auto& step) { ShowStep(step); }));
  subscriptions.push_back(game->OnMakeSelection.Subscribe([this](int index, bool isValid) { React(index, isValid); }));
  subscriptions.push_back(game->OnApplySkin.Subscribe([this] { Run(ChangeSkin()); }));
  subscriptions.push_back(game->OnAnimationFinish.Subscribe([this] { game->CheckForFinish(); }));
  subscriptions.push_back(game->OnMiniGameFinish.Subscribe([this] {
    // Stops OnLateUpdate from setting Ready again once the game is over.
    isStarted = false;
    miniGameCamera->SetActive(false);
    Feel("Calm");
    if (onlooker) onlooker->Speaker->Clear();
  }));
}

Task<> MiniGame01Behaviour::Prepare() {
  auto& def = game->Def();
  auto* model = co_await platform::AssetService::GetAssetInstance(def.PainterTemplatePath, *spawnPointTransform,
                                                                  {.AtOrigin = true});
  // A model that didn't load and one without a HeroView both end in the throw below.
  painter = model ? model->Get<HeroView>() : nullptr;
  if (!painter) throw std::runtime_error("[MiniGame01Behaviour] we cant get " + def.PainterTemplatePath);
  Get<WardrobeRoomBehaviour>()->Welcome(*painter);
  // Awaited, so the camera comes on after her skin has been set. Without any steps CurrentStep is
  // -1 and GetStepDef throws.
  co_await painter->SetSkin(game->GetStepDef(game->CurrentStep()).SkinId);
  cameraTarget->SetLocalPosition(def.InitialCameraTargetPosition);
  cameraFollow->SetLocalPosition(def.InitialCameraFollowPosition);
  miniGameCamera->SetActive(true);
}

Task<> MiniGame01Behaviour::Begin() {
  co_await Delay(game->Def().DelayBeforeFirstStep);
  ShowStep(game->GetStepDef(game->CurrentStep()));
  isStarted = true;
  game->SetState(MiniGame01State::Ready);
}

// After her animator has moved: no second choice slips in while she begins to answer the first.
void MiniGame01Behaviour::OnLateUpdate() {
  if (!isStarted || !painter) return;
  auto& animator = *painter->Animator;
  // While she blends into or out of Idle she still counts as busy.
  bool isIdle = animator.Present().Name == "Idle" && !animator.IsInTransition();
  // Has to come before SetState: the old state tells that she has just come to rest, so the mood
  // is reset once and not in every frame.
  if (isIdle && game->State() == MiniGame01State::Locked) Feel("Calm");
  game->SetState(isIdle ? MiniGame01State::Ready : MiniGame01State::Locked);
}

void MiniGame01Behaviour::ShowStep(const MiniGame01StepDef& step) {
  // Steps count from 0, the funnel from 1: the first is StartMinigameStep1.
  Container::Get<analytics::FunnelController>().RegisterStep("StartMinigameStep" +
                                                             std::to_string(game->CurrentStep() + 1));
  // A move still under way from the step before would pull the same node towards its old goal.
  cameraMove.Kill();
  targetMove.Kill();
  cameraMove = Tween::Move(*cameraFollow, step.CameraFollowPosition, step.CameraMoveDuration);
  targetMove = Tween::Move(*cameraTarget, step.CameraTargetPosition, step.CameraMoveDuration);
  Detach(painter->SetSkin(step.SkinId));
}

void MiniGame01Behaviour::React(int index, bool isValid) {
  auto& step = game->GetStepDef(game->CurrentStep());
  // Locked at once, without waiting for OnLateUpdate to notice that she has left Idle.
  game->SetState(MiniGame01State::Locked);
  painter->Animator->SetTrigger(isValid ? step.ValidReactionAnimationTrigger : step.InvalidReactionAnimationTrigger);
  Feel(isValid ? "Laugh" : "Shrug");
  // The controller passes on any index, so the range is checked before the button is read.
  bool hasAnswer = index >= 0 && index < std::ssize(step.Buttons) && !step.Buttons[index].Answer.empty();
  if (onlooker && hasAnswer) onlooker->Speaker->Speak(platform::Localize(step.Buttons[index].Answer), 4);
  if (isValid && !step.ValidReactionTemplate.empty()) Detach(ShowReaction(step.ValidReactionTemplate));
}

// The key is taken by value, because the detached task outlives the caller's reference. The
// instance is held by a Ref and tested again after the wait, as it may have gone with the room
// meanwhile.
Task<> MiniGame01Behaviour::ShowReaction(std::string key) {
  Ref<Node> reaction = co_await platform::AssetService::GetAssetInstance(key, *spawnPointTransform, {.AtOrigin = true});
  auto* clips = reaction ? reaction->Get<ClipPlayer>() : nullptr;
  if (clips) co_await clips->Ended();
  if (reaction) reaction->Destroy();
}

Task<> MiniGame01Behaviour::ChangeSkin() {
  co_await NextFrame();
  // Read before ProceedNextStage, after which CurrentStep may already name the next step.
  bool isLast = game->GetStepDef(game->CurrentStep()).IsLastStep;
  game->ProceedNextStage();
  // Past the end of the list no step is shown, so nobody else would take the last step's skin off
  // her.
  if (isLast) co_await painter->SetSkin("Default");
}

void MiniGame01Behaviour::SendOnlookerAway() {
  if (!onlooker) return;
  constexpr float Metres = 3, Speed = 1.5f;
  auto& node = onlooker->Object();
  node.SetLocalRotation(Quat::Euler({0, 90, 0}));
  onlooker->Animator->Set("IsWalking", 1);
  // 3 metres at 1.5 a second take 2 seconds, and the linear ease keeps the pace even for the
  // walking clip.
  Tween::Move(node, node.LocalPosition() + Vec3{Metres, 0, 0}, Metres / Speed).With(Ease::Linear).OnEnd([&node] {
    node.SetActive(false);
  });
}

void MiniGame01Behaviour::Feel(const char* mood) const {
  // A model without a Face simply shows no mood.
  if (auto* face = painter->Object().GetBelow<Face>()) face->Mood = mood;
}

}  // namespace world
