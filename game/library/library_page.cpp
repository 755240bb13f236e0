/*
 * Fills the parts that library pages share: named tabs, and a scrolling list of cards drawn from
 * one pool for each kind. LibraryCards::Set has to come first, as it fills the pools that Create
 * takes its cards from. LoadProgress belongs before CreateKnown, which picks a card by the flags
 * it sets.
 */
#include "game/library/library_page.h"

#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/painting/levels_progress.h"
#include "game/play/start/start_game_windows.h"
#include "game/ui/elements/tab_items.h"

namespace library {

REFLECT(PinePageView, ui::ViewFacade, Tabs, RecycableCells, Scroller, Pools, Cards)

void LibraryCards::Set(PinePageView& view, MakeMode mode) {
  makeMode = std::move(mode);
  cells.Set(*view.RecycableCells);
  // try_emplace keeps a pool that is already known by this name, so a second Set binds the same
  // model to the new node.
  for (auto& pool : view.Pools->Children())
    pools.try_emplace(pool->Name, view.Cards + pool->Name).first->second.Set(*pool);
}

void LibraryCards::Show(const std::vector<LevelDataExt>& levels,
                        const std::function<std::shared_ptr<LevelElementModel>(const LevelDataExt&)>& create) {
  ui::RecycableCellsElementModel::Elements elements;
  for (auto& level : levels) elements.push_back(create(level));
  cells.SetElements(std::move(elements));
}

void LibraryCards::Destroy() {
  cells.Destroy();
  for (auto& [name, pool] : pools) pool.Destroy();
}

std::shared_ptr<LevelElementModel> LibraryCards::Create(const std::string& kind, const LevelDataExt& data,
                                                        Click click) {
  // A kind is the name of a node below Pools; at() throws for one that Set hasn't seen.
  auto card = std::make_shared<LevelElementModel>(data, pools.at(kind).GetPool());
  card->OnClick = std::move(click);
  return card;
}

std::shared_ptr<LevelElementModel> LibraryCards::CreateKnown(const LevelDataExt& data) {
  // Progress is tested first, so a finished picture that was begun again is offered to go on and
  // not to restart.
  if (data.InProgress) return Create<play::StartGameContinueWindowModel>("Free", data);
  return data.IsCompleted ? Create<play::StartGameRestartWindowModel>("Painted", data) : nullptr;
}

void NameTabs(const PinePageView& page, const std::vector<std::string>& names, const std::string& words) {
  auto& row = *page.Tabs->Get<ui::TabItemsElementView>()->TabsContainer;
  // Tabs are taken by position, so the row needs at least as many children as there are names.
  for (int i = 0; auto& name : names) {
    auto& tab = *row.Child(i++);
    tab.Name = name;
    tab.GetBelow<platform::LocalizeText>()->Show(words + name);
  }
}

void LoadProgress(std::vector<LevelDataExt>& levels) {
  auto& library = Get<PineStoryController>();
  auto& progress = Get<painting::LevelsProgressController>();
  for (int i = 0; auto& level : levels) {
    // Idx is the place in this very list, so sorting or filtering afterwards leaves it pointing to
    // the old order.
    level.Idx = i++;
    level.InProgress = progress.IsLevelInProgress(level.Def);
    level.IsCompleted = library.IsLevelCompleted(level.Def.Id);
  }
}

}  // namespace library
