/*
 * Shows a long list by giving each element a cell and creating views only for those near the
 * visible bounds. Setting the elements hides the old ones, fits the number of cells to the new
 * list and starts a check on each late update, which creates and destroys views as cells move in
 * and out. The other half builds a view pool that elements can share.
 */
#include "game/ui/elements/recycable_cells_element.h"

#include "engine/ui/layout.h"
#include "game/foundation/scene_utils.h"

namespace ui {

REFLECT(RecycableCellsElementView, ViewFacade, Bounds, ElementMargin, CellsContainer, CellTemplate)
REFLECT(PoolView, ViewFacade, PoolContainer, StartCapacity)

// ---- cells ----

void RecycableCellsElementModel::SetElements(Elements to) {
  // The old elements must be hidden before the list is replaced, because showFlags are indices
  // into the old one.
  if (Logic()) Logic()->HideAll();
  elements = std::move(to);
  if (Logic()) Logic()->Rebuild();
}

void RecycableCellsElementLogic::HideAll() {
  Subscriptions.Unsubscribe();
  for (std::size_t i = 0; i < showFlags.size(); ++i)
    if (showFlags[i]) Model->GetElements()[i]->Destroy();
  showFlags.clear();
}

void RecycableCellsElementLogic::Rebuild() {
  std::size_t count = Model->GetElements().size();
  showFlags.assign(count, false);
  for (; cells.size() > count; cells.pop_back())
    if (cells.back()) cells.back()->DestroyNow();
  while (cells.size() < count) cells.emplace_back(Instantiate(*View->CellTemplate->Root, &*View->CellsContainer));
  // The cells need their places before the first ShowVisible compares their rectangles with the
  // bounds.
  LayoutNow(*View->CellsContainer);
  Subscriptions.ListenEvent(View->LateUpdated, [this] { ShowVisible(); });
}

void RecycableCellsElementLogic::ShowVisible() {
  if (!View->Bounds) return;
  Rect bounds = GetWorldRect(*View->Bounds);
  int first = -1, last = -1, count = static_cast<int>(cells.size());
  for (int i = 0; i < count; ++i) {
    if (!cells[i] || !GetWorldRect(*cells[i]).Overlaps(bounds)) continue;
    if (first < 0) first = i;
    last = i;
  }
  if (first >= 0) {
    // One more is kept before than after. With a margin of 2 and cells 5 to 8 of 20 in sight,
    // views exist for 2 to 10.
    first = std::max(0, first - 1 - View->ElementMargin);
    last = std::min(count - 1, last + View->ElementMargin);
  }
  // A copy, so that these elements stay alive even if Create or Destroy leads to a new list.
  auto elements = Model->GetElements();
  for (bool show : {false, true})  // what leaves is free for what comes
    for (int i = 0; i < count && showFlags.size() == elements.size(); ++i) {
      bool isInSight = first >= 0 && i >= first && i <= last;
      if (isInSight != show || static_cast<bool>(showFlags[i]) == show) continue;
      showFlags[i] = show;
      if (!show) elements[i]->Destroy();
      else if (cells[i]) elements[i]->Create(*cells[i]);
    }
}

void RecycableCellsElementLogic::DeInitializeInternal() {
  // The elements' views stand in the cells, so they go first; a pooled view has to be back in its
  // pool before its cell is destroyed.
  HideAll();
  for (auto& cell : std::exchange(cells, {}))
    if (cell) cell->DestroyNow();
}

// ---- pools ----

std::shared_ptr<ViewPool> PoolModel::GetPool() const { return Logic() ? Logic()->pool : nullptr; }

void PoolLogic::InitializeInternal() {
  struct Kept {  // as long as anybody has the pool
    Asset<Template> view;
    ViewPool pool;
  };
  auto view = LoadNow<Template>(Model->TemplatePath);
  auto* facade = view ? view->Root->Get<ViewFacade>() : nullptr;
  if (!facade) throw std::runtime_error(Model->TemplatePath + " is no view for a pool");
  auto kept = std::make_shared<Kept>(Kept{view, ViewPool(*facade, *View->PoolContainer)});
  // This pointer leads to the pool but shares ownership of the whole Kept, so the template stays
  // as long as the pool is in use.
  pool = std::shared_ptr<ViewPool>(kept, &kept->pool);
  pool->Allocate(View->StartCapacity);
}

}  // namespace ui
