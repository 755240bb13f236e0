#include "engine/async/waits.h"
#include "engine/ui/graphic.h"
#include "game/binding/lists/ring.h"
#include "game/ui/tween_nodes/tween_node.h"

// How the ring of prizes moves.
namespace events {
namespace {

// Turns to the item that the message names.
struct SpinTweenNode : ui::TweenNode {
  Ref<binding::RingRecycleList> ListView;
  std::string IndexField;
  int NumLoops = 2;
  float Duration = 3;
  engine::Curve Curve = engine::Curve::Of(Ease::InOutCubic);

  Task<> Play(ui::TweenArgs arg) override {
    auto& ring = ui::Need(ListView);
    while (ring.GetTapeSize() <= 0) co_await NextFrame();  // it was just shown
    float from = ring.GetContentPosition();
    float to = -ring.GetBlockSize() * arg.GetFloat(IndexField) - ring.GetTapeSize() * static_cast<float>(NumLoops);
    co_await Tween::Value(ring, from, to, Duration, [&ring](float at) { ring.SetContentPosition(at); }).With(Curve);
  }
};
REFLECT(SpinTweenNode, ui::TweenNode, ListView, IndexField, NumLoops, Duration, Curve)

// Its items appear one after the other when it is shown, the last one first.
struct FairRouletteRewardsAnimation : Component {
  Ref<binding::RingRecycleList> list;
  float duration = .25f, period = .06f;
  Vec3 startScale{.3f, .3f, 1};
  void OnEnable() override { Run(Appear()); }

private:
  Task<> Appear() {
    co_await Until([this] { return !ui::Need(list).GetVisibleItems().empty(); });
    std::vector<Ref<CanvasGroup>> items;
    for (auto* view : list->GetVisibleItems())
      if (auto* group = view->Get<CanvasGroup>()) items.emplace_back(group)->Alpha = 0;
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
      if (!*item) continue;
      Tween::Alpha(**item, 1, duration);
      (*item)->Object().SetLocalScale(startScale);
      Tween::Scale((*item)->Object(), 1, duration);
      co_await Delay(period);
    }
  }
};
REFLECT(FairRouletteRewardsAnimation, Component, list, duration, period, startScale)

}  // namespace
}  // namespace events
