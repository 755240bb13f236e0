/*
 * Does three things directly, without running other nodes: it makes an icon bounce, plays sounds
 * that climb from clip to clip, and lets resources fly from one point to another. The bounce and
 * the flight last until their motion is over, while the sound ends its run at once and keeps its
 * step for the next one.
 */
#include "engine/assets/template.h"
#include "engine/core/time.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/flight.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/tween_node.h"

// Nodes that do something themselves.
namespace ui {

struct BounceTweenNode : TweenNode {
  Ref<Node> Icon;
  float Scale = 1.1f, UpScaleDuration = .2f, DownScaleDuration = .1f;
  Ease UpScaleEasing{}, DownScaleEasing{};
  Task<> Play(TweenArgs) override {
    if (!Icon) throw std::runtime_error("It has no Icon");
    co_await Tween::Scale(*Icon, Scale, UpScaleDuration).With(UpScaleEasing);
    // The icon may have gone while it grew. It ends at a scale of 1, whatever it had before.
    if (Icon) co_await Tween::Scale(*Icon, 1, DownScaleDuration).With(DownScaleEasing);
  }
};
REFLECT(BounceTweenNode, TweenNode, Icon, Scale, UpScaleDuration, DownScaleDuration, UpScaleEasing, DownScaleEasing)

// Climbs from clip to clip while runs follow each other, and stays on the last.
struct RisingSoundTweenNode : TweenNode {
  std::vector<Asset<Sound>> clips;
  SoundChannelType Channel = SoundChannelType::UIEffects;

  Task<> Play(TweenArgs) override {
    double pause = Time::Now() - last;
    if (clips.empty() || pause < .07) co_return;  // more would rattle
    // A pause between .07 and .5 s goes one clip further; a longer one starts again at the first.
    next = pause > .5 ? 0 : std::min(next + 1, clips.size() - 1);
    last = Time::Now();
    SoundManager::PlayEffect(clips[next], Channel);
  }

private:
  double last = -1;
  std::size_t next = 0;
};
REFLECT(RisingSoundTweenNode, TweenNode, clips, Channel)

// A field of the message says how much flies.
struct ResourceFlowTweenNode : TweenNode {
  Asset<Template> EffectTemplate;
  TransformRef StartPoint, EndPoint;
  std::string AmountFieldName;

  Task<> Play(TweenArgs arg) override {
    int amount = arg.GetInt(AmountFieldName);
    Node *from = StartPoint.Value(), *to = EndPoint.Value();
    auto* effect = EffectTemplate ? EffectTemplate->Root->Get<ResourceFlowEffect>() : nullptr;
    if (!from || !to || !effect) throw std::runtime_error("It has no way to fly");
    // Begins at the middle of the start point, among the flights of the HUD.
    auto& flow = Instantiate(*effect, &HUD::GetFlights(), {.Position = MiddleOf(*from)});
    co_await flow.Play(amount, *to, {});
  }
};
REFLECT(ResourceFlowTweenNode, TweenNode, EffectTemplate, StartPoint, EndPoint, AmountFieldName)

}  // namespace ui
