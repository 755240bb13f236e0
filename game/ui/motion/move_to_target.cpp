/*
 * Moves a node under HUD::GetFlights() and from there to the place a TweenTarget id stands for.
 * Both components begin with Lift, which finds the target and puts the node on top. MoveToTarget
 * then runs tweens of a set length in a task and can hold back the target's number until it
 * arrives, while LerpToTarget closes in a little at each update. HeldBack objects share one list,
 * by which several flights to the same counter agree on what it shows.
 */
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "game/foundation/scene_utils.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/motion/type_writer.h"

// Things that fly by themselves to a target as soon as they are shown.
namespace ui {
namespace {

// Above all windows.
Node* Lift(Node& node, const std::string& targetId) {
  // The target is looked up first, so a node without one keeps its old parent and canvas.
  Node* target = TweenTarget::Get(targetId);
  if (!target) {
    Console::Error(node.Path() + " can't find target " + targetId);
    return nullptr;
  }
  node.SetParent(&HUD::GetFlights());
  auto& canvas = GetOrAdd<Canvas>(node);
  canvas.OwnOrder = true;
  canvas.Order = 999;
  return target;
}

// While something is on its way, the counter shows what was there before.
class HeldBack {
public:
  // Expects the counter to have its new value already: at "120" with "+25" on the way it shows 95,
  // and 120 again at the end. Text that NumberIn can't read, such as "2,480", is reported and left
  // as it is.
  HeldBack(Node& target, Text* delta) {
    auto* found = target.GetBelow<Text>();
    auto amount = delta ? NumberIn(delta->Value) : std::nullopt, value = found ? NumberIn(found->Value) : std::nullopt;
    if (!amount || !value) {
      Console::Error(target.Path() + " and what flies there don't both show a number");
      return;
    }
    text = found;
    whole = found->Value;
    held = *amount;
    // A second "+25" finds "95", which the first one wrote, and takes over its "120" as the whole;
    // the counter goes on to 70. A text that nobody here wrote is a new whole.
    for (auto* other : all)  // it comes with several
      if (other->text == found && other->shown == whole) whole = other->whole;
    // Before Show, which notes the written text only in those on the list.
    all.push_back(this);
    Show(*value - held);
  }
  // The list holds addresses, and a copy would not be on it.
  HeldBack(const HeldBack&) = delete;
  ~HeldBack() {
    // Off the list first, so that its own share no longer counts: with another 25 on the way,
    // "120" becomes 95, and the last one puts back the text itself.
    std::erase(all, this);
    if (!text) return;
    int others = 0;  // hold back what is still on its way
    for (auto* other : all) others += other->text == text ? other->held : 0;
    if (others) Show(NumberIn(whole).value_or(0) - others);
    else text->Value = whole;
  }

private:
  void Show(int value) {
    text->Value = std::to_string(value);
    for (auto* one : all)
      if (one->text == text) one->shown = text->Value;
  }
  static inline std::vector<HeldBack*> all;
  Ref<Text> text;
  std::string whole, shown;
  int held = 0;
};

struct MoveToTarget : Component {
  std::string MovingTarget;  // the id of a tween target
  Curve MovingCurve = Curve::Of(Ease::InOutQuad), ScaleCurve = MovingCurve, AlphaCurve = MovingCurve;
  float ScaleTarget = 1, AlphaTarget = 1;
  Vec2 Duration{1, 1};  // from, to
  bool DestroyOnComplete = true, BounceTargetOnComplete = true, IncreaseTargetText = false;
  Ref<Text> DeltaValueText;  // says how much it brings

  void SetMovingTarget(std::string movingTarget) { MovingTarget = std::move(movingTarget); }

  void OnEnable() override { Run(Fly()); }

private:
  Task<> Fly() {
    co_await NextFrame();  // the target may come with it
    // A Ref, since the target may go during the flight; it is asked again after the wait.
    Ref<Node> target = Lift(Object(), MovingTarget);
    if (!target) co_return;
    float seconds = Random::Range(Duration.x, Duration.y);
    // Lives as long as this task, so the counter gets its number back when the flight is over.
    std::optional<HeldBack> heldBack;
    if (IncreaseTargetText) heldBack.emplace(*target, DeltaValueText.Get());
    // Tweens already running on the node would pull against the new ones.
    Tween::KillAll(Object());
    Tween::Scale(Object(), ScaleTarget, seconds).With(ScaleCurve);
    if (auto* group = Get<CanvasGroup>(); group && AlphaTarget < 1)
      Tween::Alpha(*group, AlphaTarget, seconds).With(AlphaCurve);
    // Only the move is waited for; scale and alpha take the same time beside it. The target's
    // position is read once, at the start.
    co_await Tween::MoveInWorld(Object(), target->Position(), seconds).With(MovingCurve);
    if (target && BounceTargetOnComplete)
      Sequence(*target).Append(Tween::Scale(*target, .95f, .01f)).Append(Tween::Scale(*target, 1, .1f));
    if (DestroyOnComplete) Object().Destroy();
  }
};
REFLECT(MoveToTarget, Component, MovingTarget, MovingCurve, ScaleCurve, AlphaCurve, ScaleTarget, AlphaTarget, Duration,
        DestroyOnComplete, BounceTargetOnComplete, IncreaseTargetText, DeltaValueText, SetMovingTarget)

// Drawn to its target, faster the further away it is; there it goes.
struct LerpToTarget : Component {
  std::string Target;
  float LerpFactor = 50, TargetScale = .1f;

  void OnStart() override { target = Lift(Object(), Target); }
  void OnUpdate() override {
    // Also the way out when Lift found nothing.
    if (!target) return Object().Destroy();
    // The share of the remaining way for this frame: at a factor of 50 and .01 seconds it is half.
    float part = LerpFactor * Time::Delta();
    Object().SetPosition(Lerp(Object().Position(), target->Position(), part));
    Object().SetLocalScale(Lerp(Object().LocalScale(), Vec3(TargetScale, TargetScale, TargetScale), part));
    // Going by shares of the rest need not ever end exactly there, so close by is enough.
    if (Distance(Object().Position(), target->Position()) < .03f) Object().Destroy();
  }

private:
  Ref<Node> target;
};
REFLECT(LerpToTarget, Component, Target, LerpFactor, TargetScale)

}  // namespace
}  // namespace ui
