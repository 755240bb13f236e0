/*
 * Sends icons from one place to a target and reports the amount piece by piece as they land.
 * FlyReward sets up a flow on the HUD and starts Play, which launches one FlyIcon task for each
 * icon and then awaits them in order. The flight itself is a tween that asks for the target's
 * position at each step, so it can follow a target that moves.
 */
#include "game/ui/motion/flight.h"

#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "game/foundation/vector_utils.h"
#include "game/model/rewards.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace ui {

REFLECT(FlightPath, void, Seconds, Progress, Swing)
REFLECT(ResourceFlowEffect, Component, Icon, text, maxParticles, Burst, BurstSeconds, Interval, Path)
REFLECT(MultiResourceFlowEffect, ResourceFlowEffect, Paths)

Vec3 MiddleOf(const Node& node) { return node.ToWorld(node.LocalRect().Center()); }

Tween Fly(Node& what, std::function<Vec3()> target, Vec3 side, const FlightPath& path) {
  auto place = [&what, from = what.Position(), target = std::move(target), side, path](float t) {
    // Swing is read at the way covered, not at the time, so the curve keeps its shape whatever the
    // pace. Half way from 0 to 100 with a swing of .5 and a side of 40 gives 50 + 20.
    float part = path.Progress.At(t);
    what.SetPosition(LerpUnclamped(from, target(), part) + side * path.Swing.At(part));
  };
  // Linear, because Progress already shapes the pace.
  return Tween::Value(what, 0.f, 1.f, path.Seconds, std::move(place)).With(Ease::Linear);
}

Tween Fly(Node& what, Node& target, Vec3 side, const FlightPath& path) {
  // Remembers the last place seen, so the flight still ends there if the target is destroyed on
  // the way.
  auto place = [to = Ref<Node>(target), last = MiddleOf(target)]() mutable { return last = to ? MiddleOf(*to) : last; };
  return Fly(what, std::move(place), side, path);
}

Task<> ResourceFlowEffect::Play(int amount, Node& target, Landed landed) {
  Ref<Node> to = target;
  int count = std::min(std::abs(amount), maxParticles);
  if (text) text->Value = (amount < 0 ? "" : "+") + std::to_string(amount);
  std::vector<Task<>> icons;
  float first = Random::Value();
  for (int i = 0; i < count; ++i) {
    // Each icon gets its own slice of the circle, moved by up to .3 of a slice: with four icons
    // that is 90 degrees, give or take 27.
    float turn = (static_cast<float>(i) + Random::Range(-.3f, .3f)) / static_cast<float>(count);
    icons.push_back(FlyIcon(i, 360 * (first + turn), to));
  }
  for (int i = 0, left = amount; i < count; ++i) {
    co_await icons[i];
    // Dividing what is left by the icons left loses nothing to rounding: 10 over four icons lands
    // as 2, 2, 3, 3. Negative amounts split the same way.
    int share = left / (count - i);
    left -= share;
    if (to)
      for (auto* node : to->GetAll<TweenNode>()) Detach(PlayNode(node, {}));
    if (landed) landed(share);
  }
  // Last, because the icons are children of this object.
  Object().Destroy();
}

Task<> ResourceFlowEffect::FlyIcon(int index, float angle, Ref<Node> target) {
  Node& icon = Instantiate(Icon->Object(), &Object());
  icon.SetActive(true);
  icon.SetLocalScale({0, 0, 1});
  Vec3 apart = AngleToDirection(angle) * (Burst * Random::Range(.6f, 1.f));
  float wait = BurstSeconds + static_cast<float>(index) * Interval;  // it drifts on until it is its turn
  Tween::Scale(icon, 1, BurstSeconds).With(Ease::OutBack);
  Tween::Turn(icon, Random::Range(-25.f, 25.f), wait);
  // Only the move is awaited; the turn lasts equally long and the scaling is over by then.
  co_await Tween::MoveInWorld(icon, icon.Position() + apart, wait).With(Ease::OutCubic);
  auto& path = PathOf(index);
  Tween::Turn(icon, 0, path.Seconds);
  Tween::Scale(icon, .8f, path.Seconds).With(Ease::InQuad);
  auto place = [target, last = icon.Position()]() mutable { return last = target ? MiddleOf(*target) : last; };
  co_await Fly(icon, place, apart * .5f, path);
  icon.Destroy();
}

void FlyReward(Vec3 from, const model::RewardDef& reward, ResourceFlowEffect::Landed landed,
               const std::string& targetId) {
  auto view = LoadNow<Template>("UI/Hud/RewardFlow");
  Node* target = TweenTarget::Get(targetId.empty() ? model::GetEffectTarget(reward) : targetId);
  if (!target || !view) {
    // With nothing to show, the whole amount is still reported, so a caller that waits for it gets
    // its count.
    if (landed) landed(reward.GetAmount());
    return;
  }
  auto& flow = *Instantiate(*view->Root, &HUD::GetFlights(), {.Position = from}).Get<ResourceFlowEffect>();
  // A reference to the image's own sprite, so the fallback below changes the image too.
  auto& icon = flow.Icon->Sprite = LoadNow<Sprite>(model::GetIcon(reward));
  if (!icon) icon = LoadNow<Sprite>(model::GetDefaultIcon(reward));  // of a picture that was won
  // One icon carries the whole amount. This must come before Play, which reads the limit.
  if (reward.IsTimeReward()) flow.maxParticles = 1;
  Detach(flow.Play(reward.GetAmount(), *target, std::move(landed)));
}

}  // namespace ui
