/*
 * Builds an empty cell for every item of a collection, lets `RecycableCells` put views on those in
 * sight, and scrolls the content to the selected item. The shared base does the binding, filling
 * and tweening; the two grids below it differ in how they create cells, which index they scroll to
 * and how far the content may go. The cells are made once in `Bind`, so `rects` keeps its size
 * until `Unbind` even if the collection changes. Indices pass through `ClampIdx` before a cell is
 * looked up.
 */
#include "game/binding/lists/scroll_grids.h"

#include "engine/ui/layout.h"
#include "game/foundation/scene_utils.h"

namespace binding {

REFLECT_ENUM(ScrollAlignment, Left, Center, Right)
REFLECT_ENUM(ScrollOutOfRangeBehaviour, ScrollToEdge, DontScroll)
REFLECT(ScrollGridBinding, Binding, CellTemplate, RecycableCells, ContentRect, ViewportRect, ScrollDuration, Alignment)
REFLECT(ChunkGridBinding, ScrollGridBinding, ChunkSize, ChunkBlockTemplate, SeparatorBlockTemplate, ScrollBorder,
        OutOfRangeBehaviour)
REFLECT(RecycableCellsBinding, ScrollGridBinding, StartScrollBorder, EndScrollBorder, ClampScrolling, RefillOnClear,
        IgnoreNegativeIndex)

// ---- what both do ----

void ScrollGridBinding::Bind() {
  collection = FindCollection(Path);
  if (!collection) return;
  if (!CellTemplate || !RecycableCells || !ContentRect || !ViewportRect)
    throw std::runtime_error("the scrolling grid lacks a part");
  // The order matters: the cells must exist before the layout can place them, and the subscription
  // to `Fill` must stand before the first late update hands out views.
  CreateCells();
  LayoutNow(*ContentRect);  // else all cells would seem to be in sight
  RecycableCells->Init(rects);
  subscriptions.push_back(RecycableCells->Fill.Subscribe([this](int index, Node* view) { Fill(index, *view); }));
  subscriptions.push_back(collection->OnSelectionChange.Subscribe([this] { UpdateSelectionPosition(); }));
  UpdateSelectionPosition();
}

void ScrollGridBinding::Unbind() {
  Binding::Unbind();
  // Without a collection `Bind` has created nothing, so there is nothing to take down. `Fill` and
  // both `ScrollTo` also test `collection` and do nothing once it is null.
  if (!std::exchange(collection, nullptr)) return;
  scrollTween.Kill();
  rects.clear();
  DestroyChildren(Object());  // with the views in them
}

void ScrollGridBinding::AddCell(Node& parent) { rects.emplace_back(Instantiate(*CellTemplate->Root, &parent)); }

void ScrollGridBinding::Fill(int index, Node& view) {
  auto item = collection ? collection->GetBaseItem(index) : nullptr;
  // A cell can outlive its item. Its view is then hidden rather than left with old content, and
  // shown again when a later fill finds an item.
  view.SetActive(item != nullptr);
  if (!item) return;
  SetItem(view, item, index);
  view.Name = std::to_string(index);
  if (auto* told = dynamic_cast<IRecycableCellContext*>(item.get())) told->OnFill();
}

Vec2 ScrollGridBinding::CalculateScrollPosition(int index) const {
  LayoutNow(*ContentRect);
  Node& cell = *rects.at(index);
  Rect of = cell.LocalRect();
  float left = ContentRect->ToLocal(cell.ToWorld(of.Min())).x, right = ContentRect->ToLocal(cell.ToWorld(of.Max())).x;
  float part = static_cast<float>(Alignment) / 2;
  // `part` is 0, .5 or 1 and picks the same point of the cell and of the viewport. A cell from
  // 1000 to 1200 in a viewport of 800 gives 1000 for left, 1100 - 400 = 700 for center and 1200 -
  // 800 = 400 for right. The result is negative because the content moves left to show what lies
  // further right.
  return {-ClampPosition(Lerp(left, right, part) - ContentRect->LocalRect().x - ViewportRect->Size().x * part), 0};
}

void ScrollGridBinding::ScrollTo(int index) {
  if (!collection || rects.empty()) return;
  scrollTween.Kill();
  scrollTween = Tween::MoveAnchored(*ContentRect, CalculateScrollPosition(ClampIdx(index)), ScrollDuration);
}

Task<> ScrollGridBinding::ScrollTo(int index, float speed, float maxDuration, Ease ease) {
  if (!collection || rects.empty()) co_return;
  scrollTween.Kill();
  Vec2 target = CalculateScrollPosition(ClampIdx(index));
  float way = Distance(target, ContentRect->RectAnchors().Position);
  // The speed sets the time, up to a limit: 1200 units at 600 a second would take 2 s, but end
  // after 1.5 if that is `maxDuration`. A speed of 0 or less takes `maxDuration` as it is.
  scrollTween = Tween::MoveAnchored(*ContentRect, target, speed > 0 ? std::min(way / speed, maxDuration) : maxDuration);
  scrollTween.With(ease);
  co_await scrollTween.Ended();
}

// ---- blocks ----

void ChunkGridBinding::CreateCells() {
  if (!ChunkBlockTemplate) throw std::runtime_error("there is no template for blocks");
  Node* block = nullptr;
  for (int i = 0; i < collection->Count(); ++i) {
    // Item 0 always opens a block, so `block` is set before the first cell is added. 23 items in
    // blocks of 10 give blocks of 10, 10 and 3 with a separator before the second and the third.
    if (i % std::max(1, ChunkSize) == 0) {
      if (i && SeparatorBlockTemplate) Instantiate(*SeparatorBlockTemplate->Root, &Object());
      block = &Instantiate(*ChunkBlockTemplate->Root, &Object());
    }
    AddCell(*block);
  }
}

void ChunkGridBinding::UpdateSelectionPosition() {
  int index = collection->SelectedIndex;
  bool isInRange = index >= 0 && index < collection->Count();
  // With `ScrollToEdge` an index out of range goes on to `ClampIdx`, which turns -1 into 0.
  if (isInRange || OutOfRangeBehaviour != ScrollOutOfRangeBehaviour::DontScroll) ScrollTo(index);
}

// With 30 cells and a border of 6, index 4 becomes 0, 10 stays and 27 becomes 23. In a list
// shorter than its border the upper limit is negative and the result is 0.
int ChunkGridBinding::ClampIdx(int index) const {
  const int count = static_cast<int>(rects.size());
  if (index < ScrollBorder) index = 0;
  return std::clamp(std::min(index, count - ScrollBorder - 1), 0, std::max(0, count - 1));
}

// ---- single cells ----

void RecycableCellsBinding::Bind() {
  ScrollGridBinding::Bind();
  if (collection && RefillOnClear)
    subscriptions.push_back(collection->OnItemsClear.Subscribe([this] { Detach(RefillItems()); }));
}

void RecycableCellsBinding::CreateCells() {
  for (int i = 0; i < collection->Count(); ++i) AddCell(Object());
}

Task<> RecycableCellsBinding::RefillItems() {
  // The clearing is announced before the new items are in, so the views are filled a frame later.
  // Cells out of sight have no view and get their content when they come into sight.
  co_await NextFrame();
  for (int i = 0; i < std::ssize(rects); ++i)
    if (auto* view = RecycableCells ? RecycableCells->ViewAt(i) : nullptr) Fill(i, *view);
}

void RecycableCellsBinding::UpdateSelectionPosition() {
  int index = collection->SelectedIndex;
  if (!isScrollingBlocked && (index >= 0 || !IgnoreNegativeIndex)) ScrollTo(index);
}

// Letting go of the block doesn't scroll by itself; the next change of the selection does. A
// direct `ScrollTo` is not held back.
void RecycableCellsBinding::SetScrollingBlocked(bool isBlocked) {
  isScrollingBlocked = isBlocked;
  if (isBlocked) StopScrolling();
}

int RecycableCellsBinding::ClampIdx(int index) const {
  const int count = static_cast<int>(rects.size()), last = count - EndScrollBorder - 1;
  // The end is tested first and wins where the borders overlap: of 10 cells with borders of 6,
  // `last` is 3, so index 5 becomes 3 and not 0.
  index = index > last ? last : index < StartScrollBorder ? 0 : index;
  return std::clamp(index, 0, std::max(0, count - 1));
}

float RecycableCellsBinding::ClampPosition(float x) const {
  // Without the clamp even a negative x is kept, unlike in the base class, so a first cell can be
  // centered: 100 - 400 = -300 moves the content 300 to the right.
  if (!ClampScrolling) return x;
  auto* parent = ContentRect->Parent();
  // A content of 3000 in a parent of 800 can go from 0 to 2200; one that is narrower than its
  // parent stays at 0.
  return std::clamp(x, 0.f, std::max(0.f, ContentRect->Size().x - (parent ? parent->Size().x : 0)));
}

}  // namespace binding
