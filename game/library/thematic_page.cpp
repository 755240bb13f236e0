#include "game/library/thematic_page.h"

#include "game/foundation/container.h"
#include "game/levels/levels_provider.h"
#include "game/library/story_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/painting/levels_progress.h"
#include "game/play/start/start_game_windows.h"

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
  Settle();
}

// Cards settle one after another; whoever comes back sees the one that was played come forward.
void PineThematicPageLogic::Settle() {
  constexpr int FirstCards = 12;  // more than a screen shows
  auto& places = *View->RecycableCells->Get<ui::RecycableCellsElementView>()->CellsContainer;
  auto settle = [&](std::size_t i, float from, float after) {
    auto& place = *places.Child(static_cast<int>(i));
    place.SetLocalScale({from, from, 1});
    Tween::Scale(place, 1, .3f).With(Ease::OutBack).After(after);
  };
  auto played = std::ranges::find(Model->Levels, Model->Place.Played, [](auto& level) { return level.Def.Id; });
  if (played != Model->Levels.end()) return settle(played - Model->Levels.begin(), 1.07f, .25f);
  for (std::size_t i = 0; i < Model->Levels.size() && i < FirstCards; ++i)
    settle(i, .92f, .05f + .03f * static_cast<float>(i));
}

template <class Window, class... Args>
static void Open(const std::shared_ptr<play::IGameMode>& mode, const LevelDataExt& data, const Args&... args) {
  ui::Make<Window>(mode, data, args...)->SetActive(true);
}

// What the player has begun comes first, then what is finished, then what can't be opened yet.
std::shared_ptr<LevelElementModel> PineThematicPageLogic::CreateCell(const LevelDataExt& data) {
  using Click = std::function<void(LevelElementModel&)>;
  auto cell = [&](const char* kind, Click click) {
    auto made = std::make_shared<LevelElementModel>(data, pools.at(kind).GetPool());
    made->OnClick = std::move(click);
    return made;
  };
  int minLevel = 0;
  if (data.InProgress)
    return cell("Free", [this](auto& cell) { Open<play::StartGameContinueWindowModel>(CreateMode(cell), cell.Data); });
  if (data.IsCompleted)
    return cell("Painted",
                [this](auto& cell) { Open<play::StartGameRestartWindowModel>(CreateMode(cell), cell.Data); });
  if (!Get<levels::LevelsProvider>().IsThematicLevelAvailable(data.Def, minLevel))
    return cell("Lock", [minLevel](auto& cell) { cell.ViewHint(minLevel); });
  if (data.Def.GetRarity() == LevelRarity::Common)
    return cell("Energy",
                [this](auto& cell) { Open<play::StartGameForEnergyWindowModel>(CreateMode(cell), cell.Data); });
  return cell("Advertising", [this](auto& cell) {
    auto& placement = Get<PineStoryController>().GetDef().PineThematic.AdPlacementIdForRare;
    Open<play::StartGameForAdvertisingWindowModel>(CreateMode(cell), cell.Data, placement);
  });
}

std::shared_ptr<play::IGameMode> PineThematicPageLogic::CreateMode(const LevelElementModel& cell) const {
  auto place = Model->Place;
  place.Scroll = View->Scroller->Position().y;
  place.Played = cell.Data.Def.Id;
  return std::make_shared<PineThematicGameMode>(cell.Data.Def, place);
}

}  // namespace library
