/*
 * Waits, scrolls, counts, flies and repeats by what the message says, combined with the settings
 * of the node. Play reads the values it needs from the message, by field name or through a
 * reference such as IntRef, and then runs a tween, an effect or another node for that long or that
 * often. FactorOf serves the nodes that stretch a time, and PlayTimes does the work of both
 * repeating nodes.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/convert.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/ui/elements/hud.h"
#include "game/ui/motion/moving_effect.h"
#include "game/ui/motion/type_writer.h"
#include "game/ui/tween_nodes/tween_node.h"

// Nodes whose time, number of runs or target the message says.
namespace ui {
namespace {

float FactorOf(const TweenArgs& args, const std::string& fieldName) {
  return fieldName.empty() ? 1 : args.GetFloat(fieldName);
}

struct DynamicDelayTweenNode : TweenNode {
  float Delay = 0;
  std::string MultiplierFieldName;
  Ref<ui::TweenNode> TweenNode;  // may be missing
  Task<> Play(TweenArgs args) override {
    co_await DelayReal(Delay * FactorOf(args, MultiplierFieldName));
    if (TweenNode) co_await PlayNode(TweenNode, std::move(args));
  }
};
REFLECT(DynamicDelayTweenNode, TweenNode, Delay, MultiplierFieldName, TweenNode)

// Scrolls to a row of a list: near its ends the list stays at that end.
struct DynamicIndexScrollTweenNode : TweenNode {
  Ref<ScrollView> ScrollRect;
  std::string IndexFieldName, CountFieldName, DurationMultiplierFieldName;
  int ScrollBorder = 0;  // so many rows at each end need no scrolling
  bool Invert = false;
  float Duration = 0;
  engine::Ease Ease = engine::Ease::Linear;

  Task<> Play(TweenArgs args) override {
    float to = CalculateScrollPosition(args.GetInt(IndexFieldName), args.GetInt(CountFieldName));
    auto& view = Need(ScrollRect);
    // Starts from the present place, so that the axis across the scrolling keeps its value. Invert
    // turns .25 into .75.
    Vec2 place = view.Position();
    (view.Horizontal ? place.x : place.y) = Invert ? 1 - to : to;
    co_await Tween::Scroll(view, place, Duration * FactorOf(args, DurationMultiplierFieldName)).With(Ease);
  }
  // With 11 rows and a border of 2, rows 0 to 2 give 0, rows 8 to 10 give 1, and row 5 gives 5 /
  // 10. The start is checked first, so a list too short for both borders stays at 0.
  float CalculateScrollPosition(int index, int count) const {
    if (index <= ScrollBorder) return 0;
    if (count - index - 1 <= ScrollBorder) return 1;
    return count < 2 ? 0 : static_cast<float>(index) / static_cast<float>(count - 1);
  }
};
REFLECT(DynamicIndexScrollTweenNode, TweenNode, ScrollRect, IndexFieldName, CountFieldName, DurationMultiplierFieldName,
        ScrollBorder, Invert, Duration, Ease)

struct DynamicNumberToValueTweenNode : TweenNode {
  TransformRef Transform;
  IntRef StartValue, EndValue, CountValue;  // it starts there when the text is no number
  float Multiplier = 0;                     // seconds for each of CountValue
  std::string Format = "{0}";
  bool LocalizeFormat = false;
  Task<> Play(TweenArgs args) override {
    auto& text = Need<Text>(Need<Node>(Transform.Value()).Get<Text>());
    // Counting goes on from the number that is shown. The time grows with CountValue: 20 at a
    // Multiplier of .05 take 1 s.
    auto start = NumberIn(text.Value);
    co_await TweenUtils::TweenText(text, start ? *start : StartValue.GetValue(args), EndValue.GetValue(args),
                                   Multiplier * static_cast<float>(CountValue.GetValue(args)), Format, LocalizeFormat);
  }
};
REFLECT(DynamicNumberToValueTweenNode, TweenNode, Transform, StartValue, EndValue, CountValue, Multiplier, Format,
        LocalizeFormat)

struct MovingEffectTweenNode : TweenNode {
  Asset<Template> EffectTemplate;
  TransformRef StartPoint, EndPoint;  // none: the middle, and above it
  Task<> Play(TweenArgs) override {
    constexpr Vec3 Above{0, 3.75f, 0};
    // Looked up in the template before anything is made, so a wrong template throws and leaves
    // nothing behind.
    auto* made = EffectTemplate ? EffectTemplate->Root->Get<MovingEffect>() : nullptr;
    if (!made) throw std::runtime_error("It has no effect that moves");
    Node *from = StartPoint.Value(), *to = EndPoint.Value();
    // Held as a Ref, because the effect may be destroyed while it flies; the check after the wait
    // relies on that.
    Ref<MovingEffect> effect = Instantiate(*made, &HUD::GetFlights());
    co_await effect->Play(from ? from->Position() : Vec3(), to ? to->Position() : Above, HUD::GetFlights());
    if (effect) effect->Object().Destroy();
  }
};
REFLECT(MovingEffectTweenNode, TweenNode, EffectTemplate, StartPoint, EndPoint)

// Runs overlap: the next one doesn't wait for the last.
Task<> PlayTimes(Ref<TweenNode> node, int count, float interval, TweenArgs args) {
  std::vector<Task<>> runs;
  // The interval lies between starts, not after the last: three runs at .2 begin at 0, .2 and .4
  // s. A count of 0 or less starts nothing.
  for (int i = 0; i < count; ++i) {
    if (i > 0) co_await Delay(interval);
    runs.push_back(PlayNode(node, args));
    runs.back().Own();
  }
  co_await All(std::move(runs));
}

struct RepeatTweenNode : TweenNode {
  Ref<TweenNode> repeatNode;
  IntRef repeatsCount;
  float repeatInterval = 0;
  Task<> Play(TweenArgs args) override {
    // Play hands on this task and is no coroutine itself, so its args end with the call. PlayTimes
    // therefore takes its parameters by value; references would dangle.
    return PlayTimes(repeatNode, repeatsCount.GetValue(args), repeatInterval, args);
  }
};
REFLECT(RepeatTweenNode, TweenNode, repeatNode, repeatsCount, repeatInterval)

// So that the last one begins when the time is over.
struct RepeatDurationTweenNode : TweenNode {
  Ref<TweenNode> repeatNode;
  IntRef repeatsCount;
  int maxRepeats = 1;
  float duration = 0;
  Task<> Play(TweenArgs args) override {
    // Five runs in 1 s have four gaps of .25 s, the last one beginning at 1 s. A single run has no
    // gap, and the inner max keeps the division from 0.
    int count = std::min(repeatsCount.GetValue(args), maxRepeats);
    return PlayTimes(repeatNode, count, duration / static_cast<float>(std::max(count - 1, 1)), args);
  }
};
REFLECT(RepeatDurationTweenNode, TweenNode, repeatNode, repeatsCount, maxRepeats, duration)

}  // namespace
}  // namespace ui
