/*
 * Shows the won event pictures in the library: a list of sets under tabs, a page for one set, and
 * the panel that sells a random picture. The models hold which set or tab is meant; the logics
 * build the cards in InitializeInternal and destroy them in DeInitializeInternal. AtCategory and
 * AtCategories wrap a page in a configurator, and through these the two pages lead to each other.
 * A bought picture goes from HandleTakeClick through OnTake to ShowTaken, which rebuilds the list
 * before it looks for the place of the set. An action opens the same list for what an event has
 * left.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/text.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/foundation/dictionary_utils.h"
#include "game/library/library_page.h"
#include "game/library/owned/event_levels.h"
#include "game/library/owned/level_window.h"
#include "game/library/owned/start_game_window.h"
#include "game/model/continual_queue.h"
#include "game/painting/preview.h"
#include "game/play/shop_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_manager.h"

namespace library {

// ---- a picture by lot ----

REFLECT(RandomEventLevelPanel, Context, Cost, HasNextLevel, IsVisible, HandleTakeClick)

RandomEventLevelPanel::RandomEventLevelPanel()
    : Cost(Get<PineEventController>().GetRandomLevelCost()),
      HasNextLevel(Get<PineEventController>().HasNextRandomLevel()) {}

static void ShowNoNextLevelHint() {
  auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.PineEvent.NoNextLevelHint"));
  Detach(Get<ui::HintManager>().ShowHint(hint, {}, ui::HintAlignment::None));
}

// The order of the checks matters: a player who has every picture gets the hint and is not sent to
// buy gold that he could not spend here. Together they also keep TakeRandomLevel from throwing.
void RandomEventLevelPanel::HandleTakeClick() {
  auto& events = Get<PineEventController>();
  if (!HasNextLevel) return ShowNoNextLevelHint();
  if (!events.CanTakeRandomLevel()) return play::OpenShop(model::ResourceType::Gold, "CashbackEventWindow");
  auto& level = events.TakeRandomLevel();
  // Saved before OnTake starts the show, so a game closed while the picture is still large keeps
  // both the payment and the picture.
  Get<state::GameStateController>().Save("PineEventLevelTaken");
  HasNextLevel = events.HasNextRandomLevel();
  OnTake(level);
}

namespace {

// The names are data as well: GetEventType looks for them in ids and tags, and the path of a tab's
// item ends in one. Unknown is never the type of a set.
enum class EventType { Unknown = 0, BattlePass = 10, Cream = 20, Bosca = 30, Other = 1000 };
REFLECT_ENUM(EventType, Unknown, BattlePass, Cream, Bosca, Other)

// The id of a set says which tab it belongs to, or a tag.
EventType GetEventType(const RewardedLevelCategoryDef& category) {
  // Letter case does not count in the id, and the first match in this order wins: "SummerCREAM2"
  // gives Cream, "bosca_cream" also gives Cream, and "Easter" without such a tag gives Other.
  auto id = ToLower(category.Id);
  for (auto type : {EventType::BattlePass, EventType::Cream, EventType::Bosca})
    if (id.find(ToLower(EnumName(type))) != id.npos || category.HasTag(EnumName(type))) return type;
  return EventType::Other;
}

// ---- one set ----

struct PineEventCategoryPageView : PinePageView {
  Ref<Node> CategoryContainer;
};
REFLECT(PineEventCategoryPageView, PinePageView, CategoryContainer)

LevelDataExt CardOf(const RewardedLevelCategoryDef& category) {
  // A set is dressed up as a picture, with its icon as the preview, so that the cards made for
  // pictures can show it. Def.Id on such a card is the id of a set.
  return {.Def = {.Id = category.Id, .Name = category.Name, .Preview = category.Icon},
          .IsNew = Get<RewardedLevelsController>().HasNewLevels(category)};
}
void Count(LevelElementModel& card, const RewardedLevelCategoryDef& category) {
  // Three won of twelve read "3/12"; the second number includes those still missing.
  card.Amount = std::to_string(Get<RewardedLevelsController>().GetNumAcquiredLevels(category)) + "/" +
                std::to_string(category.Levels.size());
}

PineConfigurator AtCategories(std::string categoryId);

class PineEventCategoryPageLogic;
struct PineEventCategoryPageModel : ui::MvvmElement<PineEventCategoryPageLogic> {
  const RewardedLevelCategoryDef Category;
  explicit PineEventCategoryPageModel(RewardedLevelCategoryDef category)
      : MvvmElement("UI/PineEventCategoryPage/PineEventCategoryPage"), Category(std::move(category)) {}
  // Only when the page goes, so that the marks of new pictures can be shown while it is open.
  void Dispose() override { Get<RewardedLevelsController>().MarkAsSeen(Category); }
};

class PineEventCategoryPageLogic : public ui::ViewLogic<PineEventCategoryPageView, PineEventCategoryPageModel> {
  void InitializeInternal() override {
    auto& owned = Get<RewardedLevelsController>();
    auto& id = Model->Category.Id;
    cards.Set(*View, [&](auto& card) {
      analytics::EventParams params{{"Section", static_cast<int>(PinePageType::Event)}, {"CategoryId", id}};
      return std::make_shared<OwnedPictureMode>(owned, card.Data.Def, AtCategory(id), params);
    });
    std::vector<LevelDataExt> levels;
    // A missing picture gets no card; the count on the head is what tells that there are more.
    for (auto& level : owned.GetVisibleLevels(Model->Category))
      if (owned.IsAcquired(level.Id)) levels.push_back({.Def = level, .IsNew = owned.IsNew(level.Id)});
    // Comes after the list is complete, as it numbers the pictures by their place, and before the
    // cards are made from them.
    LoadProgress(levels, owned);
    cards.Show(levels, [this](auto& data) {
      auto known = cards.CreateKnown(data);
      return known ? known : cards.Create<StartGameWindow>("New", data);
    });
    // The head leads back to the list and passes the id of this set, so that the list scrolls to
    // it.
    head = cards.Create("Head", CardOf(Model->Category),
                        [](auto& card) { GoToLibraryPage(AtCategories(card.Data.Def.Id)); });
    Count(*head, Model->Category);
    head->Create(*View->CategoryContainer);
  }
  void DeInitializeInternal() override {
    head->Destroy();
    cards.Destroy();
  }
  LibraryCards cards;
  // Kept apart from the cards, since it hangs in a container of its own and has to be destroyed
  // separately.
  std::shared_ptr<LevelElementModel> head;
};

// ---- all sets ----

struct PineEventCategoriesPageView : PinePageView {
  Ref<Node> PanelContainer, NoCategoriesPlaceholder;
};
REFLECT(PineEventCategoriesPageView, PinePageView, PanelContainer, NoCategoriesPlaceholder)

class PineEventCategoriesPageLogic;
struct PineEventCategoriesPageModel : ui::MvvmElement<PineEventCategoriesPageLogic> {
  const std::string SelectedCategoryId;  // it comes forward
  EventType CurrentTab;
  explicit PineEventCategoriesPageModel(const std::string& categoryId = {})
      : MvvmElement("UI/PineEventCategoriesPage/PineEventCategoriesPage"), SelectedCategoryId(categoryId) {
    // An id that no set has falls back to the front of this list, the latest set won. Without a
    // won set the tab is Other.
    auto sets = Get<PineEventController>().GetAcquiredCategories();
    auto* category = Get<RewardedLevelsController>().GetCategoryDef(categoryId);
    if (!category && !sets.empty()) category = sets[0];
    CurrentTab = category ? GetEventType(*category) : EventType::Other;
  }
  static bool IsTabEnabled() { return Get<PineEventController>().IsTabEnabled(); }
};
LIBRARY_PAGE(Event, PineEventCategoriesPageModel)

class PineEventCategoriesPageLogic : public ui::ViewLogic<PineEventCategoriesPageView, PineEventCategoriesPageModel> {
  void InitializeInternal() override {
    cards.Set(*View, {});
    std::vector<ui::TabItemData<EventType>> types;
    std::vector<std::string> names;
    for (auto type : {EventType::BattlePass, EventType::Cream, EventType::Bosca, EventType::Other}) {
      names.push_back(EnumName(type));
      types.push_back({type, "", "UI/PineEventCategoriesPage/TabItem/TabItem" + names.back()});
    }
    // Starts on Unknown, which none of the tabs has, until SetCurrentTab below picks one.
    tabs = std::make_unique<Tabs>(types, EventType::Unknown);
    tabs->Set(*View->Tabs);
    Subscriptions.ListenEvent(tabs->OnTabClick, [this](EventType type) { ShowCategories(type); });
    tabs->SetCurrentTab(Model->CurrentTab);
    ShowCategories(Model->CurrentTab);
    // Has to follow ShowCategories, because Show searches the sets that it has filled in.
    if (!Model->SelectedCategoryId.empty()) Detach(Show(Model->SelectedCategoryId));
    auto panel = std::make_shared<RandomEventLevelPanel>();
    // Set before the view gets the panel: a tap would otherwise call an empty function, which
    // throws.
    panel->OnTake = [this](auto& level) { Detach(ShowTaken(level)); };
    View->PanelContainer->Add<ItemDataContext>()->SetContext(panel);
  }
  void DeInitializeInternal() override {
    tabs->Destroy();
    cards.Destroy();
  }

  // Rebuilds the tab from what the player owns at this moment, so a set won since the last call
  // turns up and the counts are new. The index in sets is also the place in the list, on which
  // Show relies.
  void ShowCategories(EventType type) {
    Model->CurrentTab = type;
    sets.clear();
    for (auto* category : Get<PineEventController>().GetAcquiredCategories())
      if (GetEventType(*category) == type) sets.push_back(CardOf(*category));
    View->NoCategoriesPlaceholder->SetActive(sets.empty());
    cards.Show(sets, [this](auto& data) {
      auto card = cards.Create("Category", data, [](auto& card) { GoToLibraryPage(AtCategory(card.Data.Def.Id)); });
      Count(*card, *Get<RewardedLevelsController>().GetCategoryDef(data.Def.Id));
      return card;
    });
  }

  // The list scrolls to a set. Its place there, which comes forward; null when the set is on another tab.
  Task<Node*> Show(std::string categoryId) {
    co_await NextFrame();  // the cards take their places
    auto found = std::ranges::find(sets, categoryId, [](auto& set) { return set.Def.Id; });
    if (found == sets.end()) co_return nullptr;
    auto index = found - sets.begin();
    // At least 1, or a single set would divide zero by zero. The top of the list is 1 and its
    // bottom 0: of five sets, the one at index 1 is at 1 - 1/4 = 0.75.
    float last = static_cast<float>(std::max(std::ssize(sets) - 1, std::ptrdiff_t{1}));
    if (View->Scroller->PartInSight().y < 1)
      Tween::Scroll(*View->Scroller, {0, 1 - static_cast<float>(index) / last}, .3f);
    auto& cells = *View->RecycableCells->Get<ui::RecycableCellsElementView>()->CellsContainer;
    auto* place = cells.Child(static_cast<int>(index));
    place->SetLocalScale({1.07f, 1.07f, 1});
    Tween::Scale(*place, 1, .3f).With(Ease::OutBack).After(.25f);
    co_return place;
  }

  // Large at first; a tap, and it flies into its set.
  Task<> ShowTaken(model::LevelDef level) {
    // The level is a copy because the coroutine waits for a tap long after the caller's reference
    // may be gone.
    auto& set = *Get<RewardedLevelsController>().FindCategoryByLevel(level.Id);
    auto type = GetEventType(set);
    auto id = set.Id;
    auto window = ui::Make<PineLevelWindow>(level);
    window->SetActive(true);
    co_await window->Tapped;
    // Taken only after the tap, which needs input itself, and held until the coroutine ends, so it
    // covers the change of tab and the flight.
    InputLock lock;
    // The set may be on another tab, or not in the list yet if this is its first picture, so both
    // are brought up to date before Show looks for it. When it finds no place, the window closes
    // without a flight.
    tabs->SetCurrentTab(type);
    ShowCategories(type);
    if (auto* place = co_await Show(id)) co_await window->FlyTo(*place);
    window->Destroy();
  }

  using Tabs = ui::TabItemsElementModel<EventType>;
  std::unique_ptr<Tabs> tabs;
  LibraryCards cards;
  std::vector<LevelDataExt> sets;  // on this tab
};

// Opens the list even when no set has this id; the model then chooses the tab.
PineConfigurator AtCategories(std::string categoryId) {
  auto open = [categoryId = std::move(categoryId)](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Event, std::make_unique<PineEventCategoriesPageModel>(categoryId));
  };
  return {PinePageType::Event, "", open};
}

// ---- after its event ----

// What an event has left hangs in the library from now on: the event's own last step leaves the id of its set.
struct ShowPineEventCategoryWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно добавления новой коллекции"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    // Each gap ends in null: no context, no bag or no entry. The any_cast gives null for a null
    // pointer and also for a value that is not exactly a std::string, so a string literal put into
    // the bag would not count.
    auto* left = context && context->Bag ? FindValue(*context->Bag, "CategoryId") : nullptr;
    auto* id = std::any_cast<std::string>(left);
    auto* category = id ? Get<RewardedLevelsController>().GetCategoryDef(*id) : nullptr;
    int owned = category ? Get<RewardedLevelsController>().GetNumAcquiredLevels(*category) : 0;
    // Zero stands for the gaps above as well as for a set of which nothing was won; neither the
    // window nor the library opens then.
    if (owned == 0) co_return model::ActionResult::Skipped;
    auto card = CardOf(*category);
    // Not compared with the end, as owned above zero means that there is one to find.
    auto found = std::ranges::find_if(category->Levels,
                                      [](auto& level) { return Get<RewardedLevelsController>().IsAcquired(level.Id); });
    card.Def.Preview = found->GetPreview();  // one of his
    auto text = Format(platform::Localize("ui.PineEvent.HangsHere"), owned, std::ssize(category->Levels));
    auto window = ui::Make<PineLevelWindow>(card.Def, text);
    window->SetActive(true);
    co_await window->Tapped;
    window->Destroy();
    ShowLibrary(AtCategories(card.Def.Id));
    auto& screen = Get<ui::HistoryWindowManager>();  // what follows waits until the player is at home again
    co_await Until([&] { return !dynamic_cast<model::IMainScreen*>(screen.GetCurrentScreen().get()); });
    co_return model::ActionResult::Completed;
  }
};
// Definitions name the action by this type name under "$Type", so renaming it means changing them
// too.
REFLECT(ShowPineEventCategoryWindowActionDef, model::ActionDef)

}  // namespace

PineConfigurator AtCategory(std::string categoryId) {
  // The id is copied into the lambda, not moved, since the return below needs it again. The set is
  // looked up only when the window opens, and for an unknown id no page is set.
  auto open = [categoryId](PineWindowModel& window) {
    if (auto* category = Get<RewardedLevelsController>().GetCategoryDef(categoryId))
      window.SetCurrentPage(PinePageType::Event, std::make_unique<PineEventCategoryPageModel>(*category));
  };
  return {PinePageType::Event, categoryId, open};
}

}  // namespace library
