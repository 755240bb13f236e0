#include "game/library/thematic_page.h"

#include "game/foundation/container.h"
#include "game/levels/levels_provider.h"
#include "game/library/play.h"
#include "game/library/story_controller.h"
#include "game/painting/levels_progress.h"

namespace library {

using model::LevelRarity;

REFLECT(PineThematicPageView, ui::ViewFacade, Tabs, RecycableCells, Scroller, Pools)

PineThematicPageModel::PineThematicPageModel(ThematicPlace place)
    : MvvmElement("UI/PineThematicPage/PineThematicPage"), Place(std::move(place)) {
  LoadLevels();
}

void PineThematicPageModel::GoToTopic(LevelTopic topic) {
  if (topic == Place.Topic) return;
  Place = {topic};
  LoadLevels();
  if (Logic()) Logic()->CreateLevels();
}

void PineThematicPageModel::LoadLevels() {
  auto& story = Get<PineStoryController>();
  auto& progress = Get<painting::LevelsProgressController>();
  Levels = Get<levels::LevelsProvider>().GetLevelsByTopic(Place.Topic);
  for (auto& level : Levels) {
    level.InProgress = progress.IsLevelInProgress(level.Def);
    level.IsCompleted = story.IsLevelCompleted(level.Def.Id) && !std::ranges::count(Place.Finished, level.Def.Id);
  }
  Levels = levels::LevelsProvider::SortThematicLevels(std::move(Levels));
  Levels.resize(std::min(Levels.size(), MostLevels));
  for (int i = 0; auto& level : Levels) {
    level.Idx = i++;
    level.IsCompleted = story.IsLevelCompleted(level.Def.Id);
  }
}

void PineThematicPageLogic::InitializeInternal() {
  cells.Set(*View->RecycableCells);
  for (auto& pool : View->Pools->Children())
    pools.try_emplace(pool->Name, "UI/LevelItem/LevelElementThematic" + pool->Name).first->second.Set(*pool);
  CreateTabs();
  CreateLevels();
}

void PineThematicPageLogic::DeInitializeInternal() {
  tabs->Destroy();
  cells.Destroy();
  for (auto& [name, pool] : pools) pool.Destroy();
}

void PineThematicPageLogic::CreateTabs() {
  std::vector<ui::TabItemData<LevelTopic>> topics;
  for (auto& value : EnumValues(typeid(LevelTopic)))
    topics.push_back({static_cast<LevelTopic>(value.value), "", "UI/PineThematicPage/TabItem"});
  tabs = std::make_unique<Tabs>(topics, LevelTopic{});
  tabs->Set(*View->Tabs);
  auto& row = *View->Tabs->Get<ui::TabItemsElementView>()->TabsContainer;
  for (int i = 0; auto& topic : topics) {
    auto& tab = *row.Child(i++);
    tab.Name = EnumName(topic.Key);
    tab.GetBelow<platform::LocalizeText>()->Show("ui.topic." + tab.Name);
  }
  Subscriptions.ListenEvent(tabs->OnTabClick, [this](LevelTopic topic) { Model->GoToTopic(topic); });
  tabs->SetCurrentTab(Model->Place.Topic);
}

void PineThematicPageLogic::CreateLevels() {
  ui::RecycableCellsElementModel::Elements elements;
  for (auto& level : Model->Levels) elements.push_back(CreateCell(level));
  cells.SetElements(std::move(elements));
  View->Scroller->Stop();
  View->Scroller->SetPosition({0, Model->Place.Scroll});
}

// What the player has begun comes first, then what is finished, then what can't be opened yet.
std::shared_ptr<LevelElementModel> PineThematicPageLogic::CreateCell(const LevelDataExt& data) {
  int minLevel = 0;
  const char* kind = data.InProgress    ? "Free"
                     : data.IsCompleted ? "Painted"
                     : !Get<levels::LevelsProvider>().IsThematicLevelAvailable(data.Def, minLevel) ? "Lock"
                     : data.Def.GetRarity() == LevelRarity::Common                                 ? "Energy"
                                                                                                   : "Advertising";
  auto cell = std::make_shared<LevelElementModel>(data, pools.at(kind).GetPool());
  if (kind == std::string_view("Lock")) cell->OnClick = [minLevel](auto& cell) { cell.ViewHint(minLevel); };
  else cell->OnClick = [this](auto& cell) { Open(cell); };
  return cell;
}

void PineThematicPageLogic::Open(const LevelElementModel& cell) const {
  auto place = Model->Place;
  place.Scroll = View->Scroller->Position().y;
  Play(std::make_shared<PineThematicGameMode>(cell.Data.Def, place));
}

}  // namespace library
