/*
 * Keeps views from a pool on the part of a long list that is in sight, either in a computed row or
 * column or on cells laid out elsewhere. `Init` takes the new size or cells and hands all views
 * back; the next late update compares what is in sight with what has a view, returns what left and
 * spawns what came. `Fill` runs in the middle of that pass and may itself call `Init`, so both
 * loops check their state again.
 */
#include "game/binding/lists/recycable.h"

#include "game/foundation/scene_utils.h"

namespace binding {

REFLECT_ENUM(RecycableListAxis, Horizontal, Vertical)
REFLECT(RecycableList, Component, ItemTemplate, ViewportRect, ContentRect, Space, Axis, StartOffset, EndOffset)
REFLECT(RecycableCells, Component, bounds, poolTransform, itemTemplate, startCapacity)

void RecycableList::Init(int to) {
  if (!ItemTemplate || !ViewportRect || !ContentRect) throw std::runtime_error("the list lacks a part");
  const int axis = static_cast<int>(Axis);
  // The pool is made once, so a template or content node set after the first `Init` has no effect
  // on it.
  if (!pool) pool.emplace(*ItemTemplate->Root, *ContentRect);
  itemSize = ItemTemplate->Root->Size()[axis];
  count = std::max(0, to);
  // No space follows the last item: 3 items of 100 with a space of 10 need 320. For no items this
  // gives -Space, hence the lower bound of 0 below.
  float length = (itemSize + static_cast<float>(Space)) * static_cast<float>(count) - static_cast<float>(Space);
  ContentRect->SetSize(axis, std::max(0.f, length));
  // A list that became shorter ends in sight.
  if (float beyond = Scrolled() - std::max(0.f, length - ViewportRect->Size()[axis]); beyond > 0) {
    Anchors anchors = ContentRect->RectAnchors();
    anchors.Position[axis] += axis == 1 ? -beyond : beyond;
    ContentRect->SetRectAnchors(anchors);
  }
  // `first` keeps its old value. With no views `last` equals `first`, so the next late update sees
  // a difference and fills the list even if it stands where it was.
  pool->UnspawnAll();
  visibleItems.clear();
}

Vec3 RecycableList::CalculateItemPosition(int index) const {
  float at = static_cast<float>(index) * (itemSize + static_cast<float>(Space));
  return Axis == RecycableListAxis::Vertical ? Vec3(0, -at, 0) : Vec3(at, 0, 0);
}

float RecycableList::Scrolled() const {
  Rect content = ContentRect->LocalRect();
  Vec2 at = ContentRect->RectAnchors().Position;
  return Axis == RecycableListAxis::Vertical ? content.Max().y + at.y : -(content.x + at.x);
}

void RecycableList::OnLateUpdate() {
  const float step = itemSize + static_cast<float>(Space);
  // `count` is 0 until `Init` has made the pool, so this also keeps the pool from being used too
  // early.
  if (!count || step <= 0 || !ViewportRect || !ContentRect) return;
  const int axis = static_cast<int>(Axis);
  float viewport = ViewportRect->Size()[axis] + StartOffset + EndOffset, scrolled = Scrolled() - StartOffset;
  // Here `end` is still the last item itself, one more than fits, because the first may be cut
  // off. With a step of 110, a viewport of 400 and 329 scrolled, `begin` is 2 and `end` 6; item 6
  // starts at 660, before the edge at 729.
  int begin = ToInt(std::floor(scrolled / step)), end = begin + ToInt(std::ceil(viewport / step));
  begin = std::clamp(begin, 0, count - 1);
  end = std::clamp(end, 0, count - 1) + 1;

  // What leaves is free for what comes.
  int last = first + static_cast<int>(visibleItems.size());
  if (begin == first && end == last) return;
  std::vector<Ref<Node>> now(static_cast<std::size_t>(end - begin));
  for (int i = first; i < last; ++i) {
    auto& view = visibleItems[i - first];
    if (i >= begin && i < end) now[i - begin] = std::move(view);
    else pool->Unspawn(view.Get());
  }
  visibleItems = std::move(now);
  first = begin;
  for (int i = begin; i < end; ++i) {
    if (visibleItems[i - begin]) continue;
    Node& view = pool->Spawn();
    visibleItems[i - begin] = &view;
    view.SetLocalPosition(CalculateItemPosition(i));
    view.Name = std::to_string(i);
    Fill(i, &view);
    // A handler that called `Init` has emptied `visibleItems`, and going on would index past its
    // end. The next late update starts over.
    if (first != begin || visibleItems.size() != static_cast<std::size_t>(end - begin)) return;  // it was filled anew
  }
}

void RecycableCells::Init(std::vector<Ref<Node>> to) {
  if (!itemTemplate || !poolTransform || !bounds) throw std::runtime_error("the cells lack a part");
  if (pool) pool->UnspawnAll();
  else pool.emplace(*itemTemplate->Root, *poolTransform).Allocate(startCapacity);
  cells = std::move(to);
  items.assign(cells.size(), {});
}

Node* RecycableCells::ViewAt(int index) const {
  return index >= 0 && index < static_cast<int>(items.size()) ? items[index].Get() : nullptr;
}

void RecycableCells::OnLateUpdate() {
  if (!bounds || cells.empty()) return;
  Rect seen = GetWorldRect(*bounds);
  // New cells are collected first and served after the loop, so that views freed by later cells
  // can be used for earlier ones.
  std::vector<int> come;
  for (int i = 0; i < static_cast<int>(cells.size()); ++i) {
    bool isInSight = cells[i] && GetWorldRect(*cells[i]).Overlaps(seen);
    if (isInSight == static_cast<bool>(items[i])) continue;
    if (items[i]) pool->Unspawn(std::exchange(items[i], nullptr).Get());
    else come.push_back(i);
  }
  for (int i : come) {
    // `Fill` may have replaced the cells since `come` was gathered, so an index from it can be out
    // of range or already have a view.
    if (i >= static_cast<int>(cells.size()) || !cells[i] || items[i]) continue;
    Node& view = pool->Spawn();
    items[i] = &view;
    view.SetParent(cells[i].Get(), Placement::KeepLocal);
    Anchors anchors = view.RectAnchors();
    anchors.Position = {};
    view.SetRectAnchors(anchors);
    Fill(i, &view);
  }
}

}  // namespace binding
