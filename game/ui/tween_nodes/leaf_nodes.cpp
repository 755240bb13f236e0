#include "engine/assets/template.h"
#include "game/foundation/random_utils.h"
#include "game/ui/flight.h"
#include "game/ui/hud.h"
#include "game/ui/sound_manager.h"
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
    if (Icon) co_await Tween::Scale(*Icon, 1, DownScaleDuration).With(DownScaleEasing);
  }
};
REFLECT(BounceTweenNode, TweenNode, Icon, Scale, UpScaleDuration, DownScaleDuration, UpScaleEasing, DownScaleEasing)

struct RandomSoundTweenNode : TweenNode {
  std::vector<Asset<Sound>> clips;
  SoundChannelType Channel = SoundChannelType::UI;
  Task<> Play(TweenArgs) override {
    if (auto* clip = GetRandom(clips)) SoundManager::PlayEffect(*clip, Channel);
    co_return;
  }
};
REFLECT(RandomSoundTweenNode, TweenNode, clips, Channel)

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
    auto& flow = Instantiate(*effect, &HUD::GetFlights(), {.Position = MiddleOf(*from)});
    co_await flow.Play(amount, *to, {});
  }
};
REFLECT(ResourceFlowTweenNode, TweenNode, EffectTemplate, StartPoint, EndPoint, AmountFieldName)

}  // namespace ui
