#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/ui/text.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/moving_effect.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/tween_nodes/tween_node.h"

// Looks and likes on their way from one window to the next.
namespace events {
namespace {

// They gather where they come from, and fly on as soon as the place is there where they belong: it may lie on a page
// that is still to come. On the root of a view, which goes with the last of them.
struct LikeCloudEffect : Component {
  Ref<Particles> ps;
  Ref<ui::MoveParticlesModule> moveModule;
  Ref<Text> text;  // how many there are; may be missing
  int maxParticles = 150;

  void Play(int amount, Vec3 from, std::string endPoint) {
    Object().SetPosition(from);
    moveModule->endPoint = from;
    if (text) text->Value = Format("+{0:N0}", amount);
    ps->SetBurstCount(std::min(amount, maxParticles));
    ps->Play();
    Run(Lead(std::move(endPoint)));
  }

private:
  Task<> Lead(std::string endPoint) {
    Ref<Node> target;
    auto landed = moveModule->ParticleDead.Subscribe([&target](int) {
      if (target)
        for (auto* node : target->GetAll<ui::TweenNode>()) Detach(ui::PlayNode(node, {}));
    });
    for (; ps->IsPlaying(); co_await NextFrame()) {
      if (!target) target = ui::TweenTarget::Get(endPoint);
      if (target) moveModule->endPoint = ui::MiddleOf(*target);
    }
    Object().Destroy();
  }
};
REFLECT(LikeCloudEffect, Component, ps, moveModule, text, maxParticles)

// Lasts until the next window may come. The cloud goes on without it.
struct LikeCloudTweenNode : ui::TweenNode {
  Asset<Template> EffectTemplate;
  Ref<Node> StartPoint;
  std::string EndPoint;  // a tween target

protected:
  Task<> Fly(int amount, float seconds) {
    auto* effect = EffectTemplate ? EffectTemplate->Root->Get<LikeCloudEffect>() : nullptr;
    if (!effect) throw std::runtime_error("It has no cloud of likes");
    Instantiate(*effect, &ui::HUD::GetFlights()).Play(amount, ui::MiddleOf(ui::Need(StartPoint)), EndPoint);
    co_await Delay(seconds);
  }
};
REFLECT(LikeCloudTweenNode, ui::TweenNode, EffectTemplate, StartPoint, EndPoint)

// Looks fly from home to their page.
struct ShowExhibitionLikeEffectTweenNode : LikeCloudTweenNode {
  std::string AmountField = "Delta";  // of the message
  float InstantiateWindowDelay = 1;
  Task<> Play(ui::TweenArgs args) override {
    int amount = args.GetInt(AmountField);
    return amount > 0 ? Fly(amount, InstantiateWindowDelay) : Task<>();
  }
};
REFLECT(ShowExhibitionLikeEffectTweenNode, LikeCloudTweenNode, AmountField, InstantiateWindowDelay)

// … and become likes, which fly on to the market.
struct ShowExhibitionConversionEffectTweenNode : LikeCloudTweenNode {
  float FairEventWindowDelay = 1;
  int MinLikesAmount = 1, MaxLikesAmount = 150;
  Task<> Play(ui::TweenArgs args) override {
    return Fly(std::clamp(args.GetInt("DeltaLikes"), MinLikesAmount, MaxLikesAmount), FairEventWindowDelay);
  }
};
REFLECT(ShowExhibitionConversionEffectTweenNode, LikeCloudTweenNode, FairEventWindowDelay, MinLikesAmount,
        MaxLikesAmount)

}  // namespace
}  // namespace events
