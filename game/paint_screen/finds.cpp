/*
 * Hangs marks on regions that hold a find, and flies what is taken to a counter. Hang puts up a
 * mark; Take removes it and sends off the effect. The amount grows when that lands, or at once if
 * there is no effect. Show replaces the amount instead of adding to it, so it belongs before the
 * first Take. Clear removes the marks and leaves the counter as it is.
 */
#include "game/paint_screen/finds.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/motion/tween.h"
#include "engine/ui/text.h"
#include "game/foundation/effect_manager.h"
#include "game/ui/motion/flight.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace paint_screen {

REFLECT(FindsCounter, Context, Icon, Amount)

namespace {

// Stays above the number of its region while the picture moves, and can be seen and touched past at any zoom.
struct FindMark : Component {
  Ref<Image> Icon;
  Ref<painting::DrawingSegment> Segment;

  void OnLateUpdate() override {
    if (!Segment) return;
    Object().SetPosition(Segment->Segment->Text->Object().Position());
    // A region of size 2 gives .8; one of size 1 would give .4 and is raised to .55, one of size 4
    // would give 1.6 and is held at 1.2.
    float size = std::clamp(Segment->WorldSize() * .4f, LeastSize, MostSize);
    Object().SetLocalScale({size, size, 1});
  }

private:
  static constexpr float LeastSize = .55f, MostSize = 1.2f;
};
REFLECT(FindMark, Component, Icon)

struct HoldsFind : Component {};  // on the region, also when the find has gone
REFLECT(HoldsFind, Component)

// "+2" pops up where it was found, stays long enough to be read, and flies to its counter.
struct FindEffect : foundation::Effect {
  Ref<Image> Icon;
  Ref<engine::Text> Text;
  ui::FlightPath Path;
  float Rest = .45f;  // seconds

  Task<> Fly(Ref<Node> target, std::function<void()> landed) {
    Object().SetLocalScale({0, 0, 1});
    Tween::Scale(Object(), 1, .18f).With(Ease::OutBack);
    co_await Delay(Rest);
    // Remembers where the target was last seen, so the flight still has an end when the counter
    // goes away meanwhile.
    auto place = [target, last = Object().Position()]() mutable {
      return last = target ? ui::MiddleOf(*target) : last;
    };
    Vec3 way = place() - Object().Position();
    Tween::Scale(Object(), .55f, Path.Seconds).With(Ease::InQuad);
    // Swings out to the right of its way by 12% of it: (100, 0) gives (0, -12).
    co_await ui::Fly(Object(), place, Vec3(way.y, -way.x, 0) * .12f, Path);
    landed();
    Unspawn();
  }
};
REFLECT(FindEffect, foundation::Effect, Icon, Text, Path, Rest)

}  // namespace

// The member is read here, since the parameter of the same name has been moved from.
Finds::Finds(Level& level, std::string icon) : level(level), icon(std::move(icon)) { counter->Icon = this->icon; }

Node& Finds::Counter() {
  if (!view) {
    view = level.AddItem("Finds", "UI/PaintingScreen/FindsCounter");
    view->Add<ItemDataContext>()->SetContext(counter);
  }
  return *view;
}

void Finds::Hang(painting::DrawingSegment& segment) {
  auto mark = LoadNow<Template>("UI/PaintingScreen/FindMark");
  if (!mark) return;
  auto& node = Instantiate(*mark->Root, &level.Effects);
  node.Get<FindMark>()->Icon->Sprite = LoadNow<Sprite>(icon);
  node.Get<FindMark>()->Segment = segment;
  marks[&segment] = node;
  if (!WasIn(segment)) segment.Object().Add<HoldsFind>();
  Counter();
}
bool Finds::WasIn(const painting::DrawingSegment& segment) { return segment.Get<HoldsFind>(); }

void Finds::Take(painting::DrawingSegment& segment, int amount, const std::string& effect) {
  // A region without a mark gives an empty handle, so something can also be taken where nothing
  // was hung.
  if (auto mark = marks.extract(&segment); mark && mark.mapped()) mark.mapped()->Destroy();
  auto& target = Counter();
  // Holds the shared counter and a Ref instead of this, so the amount can still land when Finds or
  // its view has gone.
  auto landed = [counter = counter, target = Ref(target), amount] {
    counter->Amount += amount;
    if (target)
      for (auto* node : target->GetAll<ui::TweenNode>()) Detach(ui::PlayNode(node, {}));
  };
  auto* flight = foundation::EffectManager::Get<FindEffect>(effect);
  if (!flight) return landed();
  flight->Object().SetParent(&level.Effects);
  flight->Object().SetPosition(segment.Segment->Text->Object().Position());
  flight->Icon->Sprite = LoadNow<Sprite>(icon);
  flight->Text->Value = Format("+{0}", amount);
  flight->Run(flight->Fly(target, landed));
}

void Finds::Show(int amount) {
  counter->Amount = amount;
  // With 0 the counter stays away until something is hung or taken.
  if (amount > 0) Counter();
}

void Finds::Clear() {
  for (auto& [segment, mark] : marks)
    if (mark) mark->Destroy();
  marks.clear();
}

}  // namespace paint_screen
