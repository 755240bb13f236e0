#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/ui/text.h"
#include "game/library/library_def.h"
#include "game/library/older/pictures.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/scroll_to.h"
#include "game/ui/tween_nodes/tween_node.h"

// How pictures move between slots. The page's view spells it out for each message, whose SlotIdx says where to.
namespace library {
namespace {

Node* CellOf(ui::TransformRef& grid, int index) {
  auto* cells = grid.Value();
  return cells ? cells->Find(std::to_string(index)) : nullptr;
}
constexpr auto Gently = Ease::InOutCubic;

// What was drawn flies straight into its slot, and stays there.
struct PineMoveLevelToSlotTweenNode : ui::TweenNode {
  ui::TransformRef Grid, AnimatableObject;
  float Duration = .5f, DestinationScale = .4f;
  Task<> Play(ui::TweenArgs arg) override {
    Node *flying = AnimatableObject.Value(), *slot = CellOf(Grid, arg.GetInt("SlotIdx"));
    if (!flying || !slot) co_return;
    Tween::Scale(*flying, DestinationScale, Duration);
    co_await ui::Fly(*flying, *slot, {}, {.Seconds = Duration, .Progress = Curve::Of(Gently)});
  }
};
REFLECT(PineMoveLevelToSlotTweenNode, ui::TweenNode, Grid, AnimatableObject, Duration, DestinationScale)

// A copy of the picture that arrives goes in an arc from where it waited to its slot.
struct PineMoveReplacementToSlotTweenNode : ui::TweenNode {
  Asset<Template> LevelTemplate;
  ui::TransformRef Source, Destination;  // the second has the slots
  float MovingDuration = .5f, AnimationDuration = 0;
  Task<> Play(ui::TweenArgs arg) override {
    Node *source = Source.Value(), *slot = CellOf(Destination, arg.GetInt("SlotIdx"));
    auto* level = foundation::Get<PineStoryDef>().FindLevel(arg.GetString("LevelId"));
    if (!source || !slot || !level || !LevelTemplate) co_return;
    Ref<Node> copy = Instantiate(*LevelTemplate->Root, &Object());
    copy->Add<ItemDataContext>()->SetContext(std::make_shared<LevelContent>(*level));
    copy->SetPosition(ui::MiddleOf(*source));
    co_await ui::Fly(*copy, *slot, {0, 1.5f, 0}, {.Seconds = MovingDuration, .Progress = Curve::Of(Gently)});
    co_await Delay(std::max(AnimationDuration - MovingDuration, 0.f));
    if (copy) copy->Destroy();
  }
};
REFLECT(PineMoveReplacementToSlotTweenNode, ui::TweenNode, LevelTemplate, Source, Destination, MovingDuration,
        AnimationDuration)

// A text that counts from one number to another, as a clip leads `t` from 0 to 1.
struct PineNumberAnimationHelper : Component {
  int StartValue = 0, DestinationValue = 0;
  float t = 0;
  void OnUpdate() override {
    float value = Lerp(static_cast<float>(StartValue), static_cast<float>(DestinationValue), std::clamp(t, 0.f, 1.f));
    if (auto* text = Get<Text>()) text->Value = std::to_string(std::lrint(value));
  }
};
REFLECT(PineNumberAnimationHelper, Component, StartValue, DestinationValue, t)

// Brings an item of a list into sight: that of the message, or a fixed one.
struct PineScrollToTweenNode : ui::TweenNode {
  std::string FieldName = "SlotIdx";
  int ItemIndex = 0;
  ui::TransformRef Scroller;
  float Speed = 2000, MaxDuration = .4f;  // in pixels a second
  Task<> Play(ui::TweenArgs arg) override {
    auto* list = Scroller.Value() ? Scroller.Value()->Get<ScrollView>() : nullptr;
    int index = FieldName.empty() ? ItemIndex : arg.GetInt(FieldName);
    auto* item = list && list->Content ? list->Content->Find(std::to_string(index)) : nullptr;
    if (!item) co_return;
    Vec2 to = ui::PositionFor(*item, *list);
    float way = std::abs(to.y - list->Position().y) * list->Content->Size().y * (1 - list->PartInSight().y);
    list->Stop();
    co_await Tween::Scroll(*list, to, std::min(way / Speed, MaxDuration)).With(Ease::InOutSine);
  }
};
REFLECT(PineScrollToTweenNode, ui::TweenNode, FieldName, ItemIndex, Scroller, Speed, MaxDuration)

}  // namespace
}  // namespace library
