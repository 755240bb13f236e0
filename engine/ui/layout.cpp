/*
 * Sizes and places rectangles by what their content asks for. LayoutAll serves the whole scene
 * type by type, LayoutNow one subtree from the top down. Both lean on PreferredSize, which asks
 * the Measured components of a fitted node; groups among them ask it again for their visible
 * children, so wishes travel up from the innermost node. Axis 0 is the width and 1 the height.
 * Groups count from the left and the top, and Put turns that into anchors, whose y runs up.
 */
#include "engine/ui/layout.h"

#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"

namespace engine {

REFLECT_ENUM(Align, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
REFLECT_ENUM(KeepAspect::Mode, Inside, Around, WidthFromHeight, HeightFromWidth)
REFLECT(Padding, void, Left, Right, Top, Bottom)
REFLECT(LayoutElement, Component, Preferred, Least, Ignore)
REFLECT(LayoutGroup, Component, Padding, ChildAlign)
REFLECT(LineLayout, LayoutGroup, Spacing, Expand)
REFLECT(RowLayout, LineLayout)
REFLECT(ColumnLayout, LineLayout)
REFLECT(GridLayout, LayoutGroup, CellSize, Spacing, Columns, Give)
REFLECT(FitContent, Component, Width, Height)
REFLECT(KeepAspect, Component, Aspect, By)

float PreferredSize(const Node& node, int axis) {
  // A Preferred that is set wins, then the largest wish measured under an enabled FitContent, then
  // the present size. Least is a floor under all three: a wish of 50 with a Least of 60 gives 60.
  auto* element = node.Get<LayoutElement>();
  float least = element ? element->Least[axis] : -1;
  if (element && element->Preferred[axis] >= 0) return std::max(least, element->Preferred[axis]);
  if (auto* fit = node.Get<FitContent>(); fit && fit->IsEnabled() && (axis == 0 ? fit->Width : fit->Height)) {
    float most = -1;
    for (auto* measured : node.GetAll<Measured>()) most = std::max(most, measured->Preferred(axis));
    if (most >= 0) return std::max(least, most);
  }
  return std::max(least, node.Size()[axis]);
}

std::vector<LayoutGroup::Child> LayoutGroup::Visible() const {
  std::vector<Child> all;
  for (auto& child : Object().Children()) {
    if (!child->IsActiveSelf() || !child->HasRect()) continue;
    auto* element = child->Get<LayoutElement>();
    if (element && element->Ignore) continue;
    all.push_back(
        {child.get(), {PreferredSize(*child, 0), PreferredSize(*child, 1)}, element ? element->Least : Vec2{-1, -1}});
  }
  return all;
}

// Places are counted from the left or the top of the parent.
void LayoutGroup::Put(Node& child, int axis, float from, float length, float whole) {
  Anchors anchors = child.RectAnchors();
  float low = axis == 0 ? from : whole - from - length;  // y runs up
  // Pins this axis to the low edge of the parent, which ends any stretching along it. In a parent
  // 100 high, a child of 20 put at 0 gets low = 80 and, with its pivot in the middle, the position
  // 90.
  anchors.Min[axis] = anchors.Max[axis] = 0;
  anchors.Size[axis] = length;
  anchors.Position[axis] = low + length * anchors.Pivot[axis];
  child.SetRectAnchors(anchors);
}

float LayoutGroup::Start(int axis, float used, float whole) const {
  float before = static_cast<float>(axis == 0 ? Padding.Left : Padding.Top);
  // Column or row of the nine alignments, as 0, 1 or 2 halves of the free room. With 300 wide,
  // paddings of 5 and 15, 110 used and the right column, that is 5 + 170 = 175.
  int place = axis == 0 ? static_cast<int>(ChildAlign) % 3 : static_cast<int>(ChildAlign) / 3;
  return before + (whole - Pad(axis) - used) * .5f * static_cast<float>(place);
}

void LineLayout::Place() {
  auto children = Visible();
  if (children.empty()) return;
  const int along = Axis(), across = 1 - along;
  Vec2 whole = Object().Size();
  float used = Spacing * static_cast<float>(children.size() - 1);
  for (auto& child : children) used += child.size[along];
  float left = whole[along] - Pad(along) - used;
  if (Expand && left > 0) {
    // Equal shares, whatever the sizes: two children of 50 in 300 get 100 more each.
    for (auto& child : children) child.size[along] += left / static_cast<float>(children.size());
    used += left;
  } else if (left < 0) {
    float most = 0;
    // Never below zero, since PreferredSize has already raised the size to Least.
    auto give = [&](const Child& child) { return child.least[along] < 0 ? 0 : child.size[along] - child.least[along]; };
    for (auto& child : children) most += give(child);
    // All give the same part of what they can. Sizes 200 and 100 with Least 100 and 80 in a room
    // of 240 lack 60 of a possible 120, so they become 150 and 90. The cap at 1 keeps everyone at
    // Least or above; what is still too long sticks out.
    float part = most > 0 ? std::min(1.f, -left / most) : 0;
    for (auto& child : children) child.size[along] -= give(child) * part;
    used -= most * part;
  }
  float at = Start(along, used, whole[along]);
  for (auto& [node, size, least] : children) {
    Put(*node, along, at, size[along], whole[along]);
    at += size[along] + Spacing;
    auto& anchors = node->RectAnchors();
    // Anchors that lie apart stretch the child across the line, and Put would end that.
    if (anchors.Min[across] == anchors.Max[across])
      Put(*node, across, Start(across, size[across], whole[across]), size[across], whole[across]);
  }
}

float LineLayout::Preferred(int axis) const {
  auto children = Visible();
  float sum =
      axis == Axis() ? Spacing * static_cast<float>(std::max<int>(0, static_cast<int>(children.size()) - 1)) : 0;
  // Lengths add up along the line; across it the largest child decides.
  for (auto& child : children) sum = axis == Axis() ? sum + child.size[axis] : std::max(sum, child.size[axis]);
  return sum + Pad(axis);
}

int GridLayout::ColumnCount() const {
  if (Columns > 0) return Columns;
  // The last column needs no spacing after it, so the room gets one extra. At 300 wide, cells of
  // 80 without spacing make 3 columns, but with a Give of 0.1 each counts as 72 and 4 fit. The .01
  // keeps a rounding error from costing a column.
  float each = (CellSize.x + Spacing.x) * (1 - Give), room = Object().Size().x - Pad(0) + Spacing.x * (1 - Give) + .01f;
  return each > 0 ? std::max(1, static_cast<int>(room / each)) : 1;
}

float GridLayout::Scale() const {
  // Those 4 cells would take 320, so all are scaled by 300 / 320 = .9375 and drawn 75 wide. The
  // factor can also exceed 1 to fill the row.
  float full = static_cast<float>(ColumnCount()) * (CellSize.x + Spacing.x) - Spacing.x;
  return Give > 0 && full > 0 ? std::max(0.f, Object().Size().x - Pad(0)) / full : 1;
}

void GridLayout::Place() {
  auto children = Visible();
  float scale = Scale();
  Vec2 whole = Object().Size(), step = (CellSize + Spacing) * scale;
  int columns = ColumnCount(), count = static_cast<int>(children.size()), rows = (count + columns - 1) / columns;
  Vec2 used = Vec2(static_cast<float>(std::min(columns, count)), static_cast<float>(rows)) * step - Spacing * scale;
  // In the middle a row that isn't full stands in the middle, too.
  int missing = ChildAlign == Align::Center && rows > 1 ? rows * columns - count : 0;
  for (int i = 0; i < count; ++i) {
    Node& child = *children[i].node;
    if (Give > 0) child.SetLocalScale({scale, scale, 1});
    for (int axis : {0, 1}) {
      float place = static_cast<float>(axis == 0 ? i % columns : i / columns);
      // Three cells in two columns leave one gap, so the last row moves right by half a step.
      if (axis == 0 && i / columns == rows - 1) place += static_cast<float>(missing) * .5f;
      float pivot = axis == 0 ? child.RectAnchors().Pivot.x : 1 - child.RectAnchors().Pivot.y;
      // The rectangle keeps CellSize and shrinks about its pivot, so it has to start elsewhere for
      // the drawn cell to lie right: 80 at .9375 with a middle pivot starts at -2.5 and is drawn
      // from 0 to 75.
      float from = Start(axis, used[axis], whole[axis]) + place * step[axis] + CellSize[axis] * (scale - 1) * pivot;
      Put(child, axis, from, CellSize[axis], whole[axis]);
    }
  }
}

float GridLayout::Preferred(int axis) const {
  int count = static_cast<int>(Visible().size()), columns = ColumnCount();
  int cells = axis == 0 ? std::min(columns, count) : (count + columns - 1) / columns;
  // Without cells the sum below would count a negative spacing.
  if (!cells) return Pad(axis);
  return (static_cast<float>(cells) * (CellSize[axis] + Spacing[axis]) - Spacing[axis]) * Scale() + Pad(axis);
}

namespace {

void Fit(const FitContent& fit) {
  Node& node = fit.Object();
  auto* line = node.Parent() ? node.Parent()->Get<LineLayout>() : nullptr;  // which knows how much room there is
  auto* element = line && line->IsActive() ? node.Get<LayoutElement>() : nullptr;
  // Width comes first, because the height of a grid depends on how many columns fit. Along an
  // active line, a child with a LayoutElement that isn't ignored is left to the line, whose
  // stretching or shrinking would otherwise be undone here.
  for (int axis : {0, 1})
    if ((axis == 0 ? fit.Width : fit.Height) && !(element && !element->Ignore && line->Axis() == axis))
      if (float size = PreferredSize(node, axis); size != node.Size()[axis]) node.SetSize(axis, size);
}

void Keep(const KeepAspect& keep) {
  Node& node = keep.Object();
  float aspect = keep.Aspect;
  // Without an aspect of its own the node takes that of its measured content; if that has no
  // height either, its size stays.
  if (aspect <= 0)
    if (auto* measured = node.Get<Measured>(); measured && measured->Preferred(1) > 0)
      aspect = measured->Preferred(0) / measured->Preferred(1);
  if (aspect <= 0) return;
  if (keep.By == KeepAspect::WidthFromHeight) return node.SetSize(0, node.Size().y * aspect);
  if (keep.By == KeepAspect::HeightFromWidth) return node.SetSize(1, node.Size().x / aspect);
  Vec2 room = node.Parent() ? node.Parent()->Size() : Vec2();
  // For a room of 300x100 and an aspect of 2, Inside goes by height and gives 200x100, Around by
  // width and gives 300x150.
  bool byWidth = (room.x < room.y * aspect) == (keep.By == KeepAspect::Inside);
  node.SetSize(0, byWidth ? room.x : room.y * aspect);
  node.SetSize(1, byWidth ? room.x / aspect : room.y);
}

// Sizes come from the inside out, places from the outside in.
void Arrange(Node& node) {
  if (!node.IsActiveSelf()) return;
  // Taken in the order they have on the node: a FitContent ahead of a group sets the size in which
  // the group then places.
  for (auto& component : node.Components()) {
    if (!component->IsEnabled()) continue;
    if (auto* keep = dynamic_cast<KeepAspect*>(component.get())) Keep(*keep);
    else if (auto* fit = dynamic_cast<FitContent*>(component.get())) Fit(*fit);
    else if (auto* group = dynamic_cast<LayoutGroup*>(component.get())) group->Place();
  }
  for (auto& child : node.Children()) Arrange(*child);
}

template <class T, class Call>
void EachActive(const Call& call) {
  for (T* one : Scene::All<T>()) try {
      // One that throws is logged with its path and type, and the rest still get their turn.
      if (one->IsActive()) call(*one);
    } catch (...) {
      LogCurrentException(one->Object().Path() + ": " + TypeName(*one));
    }
}

}  // namespace

// For callers that need sizes before the frame's own layout. It fits no canvas, and exceptions
// reach the caller.
void LayoutNow(Node& below) { Arrange(below); }

void LayoutAll() {
  // Canvases come first, as the rectangles below them are measured against theirs.
  for (auto* canvas : Scene::All<Canvas>()) canvas->Fit();
  // From lists per type, so that objects without layout cost nothing. Outer ones were switched on first.
  EachActive<KeepAspect>(Keep);
  EachActive<FitContent>(Fit);
  EachActive<LayoutGroup>([](LayoutGroup& group) { group.Place(); });
}

}  // namespace engine
