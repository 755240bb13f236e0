/*
 * Spreads the views of one list over several columns, each with a limited number of places.
 * GridBinding first makes a view below this object; RearrangeItems then sorts all views and moves
 * them into columns. It runs after the first filling, after each insert or removal and when a view
 * reports a change of visibility.
 */
#include "game/binding/lists/page_columns.h"

#include "game/binding/values/boolean_binding.h"
#include "game/foundation/scene_utils.h"

namespace binding {

REFLECT(ColumnPriority, Component, ColumnIndex, Priority)
REFLECT(ColumnVisibility, Component, isVisible)
struct BoolColumnVisibilityBinding : BooleanBinding {
  void ApplyNewValue(bool value) override {
    if (auto* visibility = Get<ColumnVisibility>()) visibility->SetVisible(value);
  }
};
REFLECT(BoolColumnVisibilityBinding, BooleanBinding)

REFLECT(PageColumnsBinding::Column, void, Transform, MaxAmount)
REFLECT(PageColumnsBinding, GridBinding, Columns)

void PageColumnsBinding::Bind() {
  // Holds back the arranging after each replayed insert; it is done once when all views are there.
  isFilling = true;
  GridBinding::Bind();
  isFilling = false;
  RearrangeItems();
}

void PageColumnsBinding::OnMade(Node& view, int) {
  if (auto* visibility = view.Get<ColumnVisibility>())
    visibilities.push_back(visibility->VisibilityChanged.Subscribe([this] { RearrangeItems(); }));
}

void PageColumnsBinding::OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) {
  GridBinding::OnItemInsert(index, item);
  RearrangeItems();
}

void PageColumnsBinding::OnItemRemove(int index) {
  GridBinding::OnItemRemove(index);
  RearrangeItems();
}

void PageColumnsBinding::OnItemsClear() {
  visibilities.clear();
  GridBinding::OnItemsClear();
  // Arranged views are no longer below this object, so the base clear does not reach them.
  for (auto& column : Columns)
    if (column.Transform) DestroyChildren(*column.Transform);
}

void PageColumnsBinding::RearrangeItems() {
  if (isFilling || Columns.empty()) return;
  struct Item {
    Node* view;
    ColumnPriority* priority;
    bool isVisible;
    int index;
    // Sorted from greatest to least, this puts higher priorities first and, among equals, earlier
    // items first. Priorities 5, none and 5 give the order 0, 2, 1. Hidden views count as -1.
    auto Key() const { return std::pair(isVisible && priority ? priority->Priority : -1, -index); }
  };
  std::vector<Item> order;
  for (auto& view : items) {
    if (!view) continue;
    auto* visibility = view->Get<ColumnVisibility>();
    order.push_back({view.Get(), view->Get<ColumnPriority>(), !visibility || visibility->IsVisible(),
                     static_cast<int>(order.size())});
  }
  std::ranges::sort(order, std::greater(), &Item::Key);

  int capacity = 0;
  std::vector<int> places;  // free ones
  for (auto& column : Columns) {
    capacity += column.MaxAmount;
    int taken = 0;
    if (column.Transform)
      for (auto& child : column.Transform->Children())
        taken += std::ranges::find(order, child.get(), &Item::view) == order.end();
    places.push_back(column.MaxAmount - taken);
  }
  for (int i = 0; i < std::ssize(order); ++i) {
    auto& [view, priority, isVisible, index] = order[i];
    int column = priority ? priority->ColumnIndex : -1;
    // A view without a valid column, or whose column is full, goes to the one with the most free
    // places. Columns is not empty here, so there is always one to find.
    if (column < 0 || column >= std::ssize(Columns) || places[column] <= 0)
      column = static_cast<int>(std::ranges::max_element(places) - places.begin());
    --places[column];
    if (Node* to = Columns[column].Transform.Get()) {
      view->SetParent(to, Placement::KeepLocal);
      // Moving each view to the end makes the column follow the sorted order, also for views that
      // were already in it.
      view->SetSiblingIndex(to->ChildCount() - 1);
    }
    // Views past the total capacity keep a column but are inactive, until a later arrangement
    // moves them forward.
    view->SetActive(i < capacity && isVisible);
  }
}

}  // namespace binding
