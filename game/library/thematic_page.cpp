/*
 * Shows the pictures of one topic as cards and starts painting the chosen one. The model picks,
 * sorts and trims the levels; the logic turns them into cells, whose kind tells what the picture
 * wants: energy, an ad, a subscription or more finished pictures. ThematicPlace ties the visits
 * together: CreateMode writes the scroll and the played picture into a copy, and a model built
 * from it later puts the player back there. Changing the tab starts a new place.
 */
#include "game/library/thematic_page.h"

#include "game/foundation/container.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/model/economy/subscription.h"
#include "game/play/start/start_game_windows.h"

namespace library {

using model::LevelRarity;

LIBRARY_PAGE(Thematic, PineThematicPageModel, BeforeAll)

std::optional<LevelTopic> FindTopicToPaint() {
  auto isLeft = [](auto& level) {
    return level.Def.GetRarity() == LevelRarity::Common && !Get<PineStoryController>().IsLevelCompleted(level.Def.Id);
  };
  // Topics are tried in the order of the enum, and the first with an unfinished common picture
  // wins.
  for (auto& value : EnumValues(typeid(LevelTopic)))
    if (auto topic = static_cast<LevelTopic>(value.value);
        std::ranges::any_of(Get<LevelsProvider>().GetLevelsByTopic(topic), isLeft))
      return topic;
  return {};
}

PineThematicPageModel::PineThematicPageModel(ThematicPlace place)
    : MvvmElement("UI/PineThematicPage/PineThematicPage"), Place(std::move(place)) {
  LoadLevels();
}

void PineThematicPageModel::GoToTopic(LevelTopic topic) {
  // A tap on the open tab must not go further: it would lose the scroll and the list of finished
  // pictures.
  if (topic == Place.Topic) return;
  // The other fields take their defaults, so the new topic starts at the top with nothing finished
  // or played.
  Place = {topic};
  LoadLevels();
  // Before the view exists there is no logic to tell; InitializeInternal creates the cards then.
  if (Logic()) Logic()->CreateLevels();
}

// Whoever has painted none of the library's pictures yet sees those alone that he can paint now: nothing that is
// locked, nor what wants an ad or a subscription.
static bool IsForFirstTime(const LevelDataExt& level) {
  // The call needs somewhere to write the level; the value isn't used here.
  int minLevel = 0;
  return level.InProgress || (level.Def.GetRarity() == LevelRarity::Common &&
                              Get<LevelsProvider>().IsThematicLevelAvailable(level.Def, minLevel));
}

void PineThematicPageModel::LoadLevels() {
  Levels = Get<LevelsProvider>().GetLevelsByTopic(Place.Topic);
  // Progress is needed already here, because the filter reads InProgress and the sorting is to see
  // IsCompleted.
  LoadProgress(Levels);
  if (Get<PineStoryController>().GetNumCompletedLevels() == 0)
    std::erase_if(Levels, [](auto& level) { return !IsForFirstTime(level); });
  auto isJustFinished = [&](auto& level) { return std::ranges::count(Place.Finished, level.Def.Id) > 0; };
  // Pictures finished since the tab was chosen pass for unfinished while sorting, so they don't
  // move away from where the player left them.
  for (auto& level : Levels) level.IsCompleted = level.IsCompleted && !isJustFinished(level);
  Levels = LevelsProvider::SortThematicLevels(std::move(Levels));
  // Cut after filtering and sorting, so the 80 kept are the first ones of the final order. The
  // minimum keeps a shorter list from being filled up with blank levels.
  Levels.resize(std::min(Levels.size(), MostLevels));
  // Loaded a second time to bring back the true IsCompleted, which was altered for the sorting.
  LoadProgress(Levels);
}

void PineThematicPageLogic::InitializeInternal() {
  // The cards must be set up before CreateLevels shows anything through them.
  cards.Set(*View, [this](auto& cell) { return CreateMode(cell); });
  CreateTabs();
  CreateLevels();
}

void PineThematicPageLogic::DeInitializeInternal() {
  tabs->Destroy();
  cards.Destroy();
}

void PineThematicPageLogic::CreateTabs() {
  std::vector<ui::TabItemData<LevelTopic>> topics;
  std::vector<std::string> names;
  for (auto& value : EnumValues(typeid(LevelTopic))) {
    topics.push_back({static_cast<LevelTopic>(value.value), "", "UI/PineThematicPage/TabItem"});
    // Taken from the entry just added, so names and topics stay in the same order.
    names.push_back(EnumName(topics.back().Key));
  }
  tabs = std::make_unique<Tabs>(topics, LevelTopic{});
  tabs->Set(*View->Tabs);
  NameTabs(*View, names, "ui.topic.");
  Subscriptions.ListenEvent(tabs->OnTabClick, [this](LevelTopic topic) { Model->GoToTopic(topic); });
  // Should this raise a click, GoToTopic returns at once, as the topic is already the model's, and
  // the kept scroll survives.
  tabs->SetCurrentTab(Model->Place.Topic);
}

void PineThematicPageLogic::CreateLevels() {
  // The order matters: the cells are shown first, then the scroller is stopped and placed, and
  // Settle comes last because it needs the cells as children.
  cards.Show(Model->Levels, [this](auto& data) { return CreateCell(data); });
  View->Scroller->Stop();
  View->Scroller->SetPosition({0, Model->Place.Scroll});
  Settle();
}

// Cards settle one after another; whoever comes back sees the one that was played come forward.
void PineThematicPageLogic::Settle() {
  constexpr int FirstCards = 12;  // more than a screen shows
  auto& places = *View->RecycableCells->Get<ui::RecycableCellsElementView>()->CellsContainer;
  auto settle = [&](std::size_t i, float from, float after) {
    // Cards are found by position: child i is taken for level i.
    auto& place = *places.Child(static_cast<int>(i));
    place.SetLocalScale({from, from, 1});
    Tween::Scale(place, 1, .3f).With(Ease::OutBack).After(after);
  };
  auto played = std::ranges::find(Model->Levels, Model->Place.Played, [](auto& level) { return level.Def.Id; });
  // The played card alone starts larger, at 1.07, and shrinks to 1; the others stay still.
  if (played != Model->Levels.end()) return settle(played - Model->Levels.begin(), 1.07f, .25f);
  // Each card starts .03 after the one before it: the first at .05, the twelfth at .05 + 11 * .03
  // = .38.
  for (std::size_t i = 0; i < Model->Levels.size() && i < FirstCards; ++i)
    settle(i, .92f, .05f + .03f * static_cast<float>(i));
}

// What the player has begun comes first, then what is finished, then what can't be opened yet.
std::shared_ptr<LevelElementModel> PineThematicPageLogic::CreateCell(const LevelDataExt& data) {
  // Asked before CreateKnown, so a begun or finished picture that wants a subscription gets this
  // window and not the cell for known ones.
  if (NeedsSubscription(data.Def) && (data.InProgress || data.IsCompleted))  // also to paint on, for whoever had one
    return cards.Create<play::StartGameForSubscriptionWindowModel>(data.InProgress ? "Paused" : "Subscription", data);
  if (auto known = cards.CreateKnown(data)) return known;
  int minLevel = 0;
  if (!Get<LevelsProvider>().IsThematicLevelAvailable(data.Def, minLevel))
    return cards.Create("Lock", data, [minLevel](auto& cell) {
      // Tells how many pictures are still to finish: with minLevel 10 and 7 finished it is 3. It
      // never falls below 1, since the card is locked even if the count is reached.
      cell.ViewHint(std::max(minLevel - Get<PineStoryController>().GetNumCompletedLevels(), 1));
    });
  if (data.Def.GetRarity() == LevelRarity::Common) {
    auto cell = cards.Create<play::StartGameForEnergyWindowModel>("Energy", data);
    // Compared by address, so data must be the element of Model->Levels itself; a copy would never
    // get the guide.
    if (&data == &Model->Levels.front()) cell->Guide = "PineWindow/PineThematicPage/FirstLevel";
    return cell;
  }
  if (data.Def.GetRarity() == LevelRarity::Legendary && model::FindSubscription())
    return cards.Create<play::StartGameForSubscriptionWindowModel>("Subscription", data);
  // Left for what is neither common nor behind a subscription; a legendary picture comes here too
  // when no subscription is found.
  return cards.Create<play::StartGameForAdvertisingWindowModel>(
      "Advertising", data, Get<PineStoryController>().GetDef().PineThematic.AdPlacementIdForRare);
}

std::shared_ptr<play::IGameMode> PineThematicPageLogic::CreateMode(const LevelElementModel& cell) const {
  // A copy, so the page's own place stays unchanged if the painting never starts.
  auto place = Model->Place;
  place.Scroll = View->Scroller->Position().y;
  place.Played = cell.Data.Def.Id;
  return std::make_shared<PineThematicGameMode>(cell.Data.Def, place);
}

}  // namespace library
