/*
 * Makes views small at a starting point and draws them frame by frame to places worked out from
 * their order among the children. The bindings set where a view starts; the pile, the table and
 * the hand of cards know nothing of them and work on whatever active children they find. All three
 * move a child through `Glide`, which takes a share of the remaining way and stops writing at the
 * goal. A last component cuts the number of children down to a limit after a delay.
 */
#include "engine/core/curve.h"
#include "engine/core/time.h"
#include "engine/scene/callbacks.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/scene_utils.h"

// Lists whose views glide to their places: a binding makes them small where they come from, and a layout beside it
// draws them in.
namespace binding {

struct SmoothGridBinding : GridBinding {
  Ref<Node> SpawnPosition;  // of what comes later; what is there at first comes from the middle
  float SpawnScale = .1f;
  Callbacks ItemCreated;

protected:
  void Bind() override {
    // `from` must be set before the base binds, since views made during that call already read it
    // in `OnMade`. `isBound` follows afterwards, so these first ones don't take the spawn
    // position.
    from = Object().Position();
    GridBinding::Bind();
    isBound = collection != nullptr;
  }
  void Unbind() override {
    isBound = false;
    GridBinding::Unbind();
  }
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override {
    if (isBound) from = Spawn();
    GridBinding::OnItemInsert(index, item);
  }
  void OnMade(Node& view, int) override {
    view.SetPosition(from);
    view.SetLocalScale({SpawnScale, SpawnScale, SpawnScale});
    ItemCreated();
  }
  Vec3 Spawn() const { return SpawnPosition ? SpawnPosition->Position() : Object().Position(); }
  // Where the next view starts; it has to be set before the view is made.
  Vec3 from;
  bool isBound = false;
};
REFLECT(SmoothGridBinding, GridBinding, SpawnPosition, SpawnScale, ItemCreated)

struct DelayedSmoothGridBinding : SmoothGridBinding {
  float Delay = .2f;

protected:
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override {
    if (!isBound) return SmoothGridBinding::OnItemInsert(index, item);
    // An empty place is held at once, so that the indices of `items` go on matching the collection
    // while the view is waited for.
    items.emplace(items.begin() + index);
    // The starting point is taken now, so a spawn node that moves during the delay doesn't change
    // it.
    Detach(MakeLater(item, Spawn()));
  }

private:
  // The list may be another by then.
  Task<> MakeLater(std::shared_ptr<binding::Context> item, Vec3 position) {
    co_await engine::Delay(Delay);
    for (int i = 0; collection && i < std::min<int>(std::ssize(items), collection->Count()); ++i)
      if (!items[i] && collection->GetBaseItem(i) == item) {
        from = position;
        MakeView(i, item);
        break;
      }
  }
};
REFLECT(DelayedSmoothGridBinding, SmoothGridBinding, Delay)

namespace {

// What has arrived is left alone, so that nothing is drawn anew.
void Glide(Node& child, Vec3 position, Vec3 scale, float part, bool round = false) {
  // A step that covers a share of the rest would come ever closer without arriving. Within 0.05 of
  // the place, or 0.001 of the scale, the goal itself is set, and from then on the comparison
  // finds nothing to do.
  auto isNear = [](Vec3 a, Vec3 b, float distance) { return Distance(a, b) < distance; };
  Vec3 at = child.LocalPosition(), size = child.LocalScale();
  if (at != position)
    child.SetLocalPosition(isNear(at, position, .05f) ? position
                           : round                    ? Slerp(at, position, part)
                                                      : Lerp(at, position, part));
  if (size != scale) child.SetLocalScale(isNear(size, scale, .001f) ? scale : Lerp(size, scale, part));
}

void Turn(Node& child, float degrees, float part) {
  Quat to = Quat::Euler({0, 0, degrees});
  if (child.LocalRotation() != to) child.SetLocalRotation(Slerp(child.LocalRotation(), to, part));
}

// The clamp keeps long frames from overshooting. At 0.02 s a factor of 50 gives 1, a jump straight
// to the goal, while a factor of 2 gives 0.04.
float Part(float factor) { return Clamp01(Time::Delta() * factor); }

}  // namespace

// A pile: the last child lies on top, in its place, those before it further and further away.
struct SmoothGrid : Component {
  Vec2 Spacing{10, 10};
  float SpacingMultiplier = 1;  // of each gap to the one before it, from the one with this number on
  int SpacingMultiplierIdx = 0;
  Vec3 TargetScale{1, 1, 1};
  float LerpFactor = 50;

  void OnUpdate() override {
    Vec2 target, step = Spacing;
    for (int i = Object().ChildCount(), placed = 0; i-- > 0;) {
      Node& child = *Object().Child(i);
      // An inactive child takes up no room in the pile: neither `target` nor `placed` moves on.
      if (!child.IsActiveSelf()) continue;
      Glide(child, target, TargetScale, Part(LerpFactor));
      target = target + step;
      // With a spacing of 10, a multiplier of .5 and an index of 1, the children lie at 0, 10, 20,
      // 25 and 27.5, counted from the last one.
      if (placed++ >= SpacingMultiplierIdx) step = step * SpacingMultiplier;
    }
  }
};
REFLECT(SmoothGrid, Component, Spacing, SpacingMultiplier, SpacingMultiplierIdx, TargetScale, LerpFactor)

struct TableGrid : Component {
  enum AxisLimitDirection { Rows = 0, Columns = 1 };
  AxisLimitDirection AxisLimitation = Columns;
  int AxisLimit = 5;
  Ref<Node> TableCenter;
  Vec2 Spacing{10, 10};
  Vec3 TargetScale{1, 1, 1};
  float LerpFactor = 2;

  void OnUpdate() override {
    if (AxisLimit <= 0) return;
    // With `Columns` a line fills along x and the next one follows along y; with `Rows` it is the
    // other way round. The count includes inactive children, which leave a gap here, as places go
    // by child index.
    const int along = AxisLimitation == Columns ? 0 : 1, count = Object().ChildCount();
    const float limit = static_cast<float>(AxisLimit);
    Vec2 lines(limit, static_cast<float>(count) / limit), offset;
    if (along == 1) std::swap(lines.x, lines.y);
    // Both positions are local, so the offset is right when the center and this object hang on the
    // same parent.
    if (TableCenter) offset = Vec2(TableCenter->LocalPosition() - Object().LocalPosition());
    for (int i = count; i-- > 0;) {
      Node& child = *Object().Child(i);
      if (!child.IsActiveSelf()) continue;
      Vec2 place;
      place[along] = static_cast<float>(i % AxisLimit);
      place[1 - along] = static_cast<float>(i / AxisLimit);
      // Half the table is taken off to center it, and half a cell added because children stand in
      // the middle of theirs. For 10 children in 5 columns with a spacing of 10, the first goes to
      // (-2, -.5) * 10 = (-20, -5) and the last to (20, 5).
      Glide(child, offset + Spacing * (place - lines * .5f + Vec2(.5f, .5f)), TargetScale, Part(LerpFactor));
      // Views that arrive tilted are set upright on the way.
      Turn(child, 0, Part(LerpFactor));
    }
  }
};
REFLECT_ENUM(TableGrid::AxisLimitDirection, Rows, Columns)
REFLECT(TableGrid, Component, AxisLimitation, AxisLimit, TableCenter, Spacing, TargetScale, LerpFactor)

// Cards in a hand: a row that is lifted and tilted along two curves.
struct FanGrid : Component {
  Vec2 Spacing{10, 10};  // y: how high the curve lifts them
  Curve OffsetY, Rotation;
  float RotationFactor = 50;
  float SpacingMultiplier = 1;
  int SpacingMultiplierIdx = 0;
  Vec3 TargetScale{1, 1, 1};
  float LerpFactor = 50;

  void OnUpdate() override {
    const int count = Object().ChildCount();
    const float start = Spacing.x * static_cast<float>(count) * -.5f;
    Vec2 step = Spacing;
    for (int i = count, placed = 0; i-- > 0;) {
      Node& child = *Object().Child(i);
      if (!child.IsActiveSelf()) continue;
      // The curves are read strictly between their ends: three cards take .25, .5 and .75, and a
      // single card .5, the middle.
      float along = static_cast<float>(i + 1) / static_cast<float>(count + 1);
      // Three cards with a spacing of 10 start at -15 and stand at -10, 0 and 10. `step` scales
      // the whole distance from `start`, not the gap to the neighbour as in the pile, so a
      // multiplier other than 1 shifts cards towards or away from that edge.
      Vec3 target(start + step.x * (static_cast<float>(i) + .5f), step.y * OffsetY.At(along), 0);
      Glide(child, target, TargetScale, Part(LerpFactor), true);
      Turn(child, RotationFactor * Rotation.At(along), Part(LerpFactor));
      if (placed++ >= SpacingMultiplierIdx) step = step * SpacingMultiplier;
    }
  }
};
REFLECT(FanGrid, Component, Spacing, OffsetY, Rotation, RotationFactor, SpacingMultiplier, SpacingMultiplierIdx,
        TargetScale, LerpFactor)

struct RemoveOverLimitItems : Component {
  float Delay = 1;
  int Limit = 6;

  void OnChildrenChanged() override {
    // Several changes in a row start several waits.
    if (Object().ChildCount() > Limit) Run(RemoveOldest());
  }

private:
  // The count is read anew after the wait and after each removal, so overlapping runs don't take
  // away too many. `DestroyNow` is needed for that, as the loop relies on the child being gone at
  // once. The bound of 0 lets the loop end for a negative limit.
  Task<> RemoveOldest() {
    co_await engine::Delay(Delay);
    while (Object().ChildCount() > std::max(0, Limit)) Object().Child(0)->DestroyNow();
  }
};
REFLECT(RemoveOverLimitItems, Component, Delay, Limit)

}  // namespace binding
