/*
 * Builds the library's premium pages: the shelf of packs, the page of one pack, and the window
 * before a picture that the player doesn't have. Pages aren't patched when packs change or the
 * sale ends: they go to a new page made by AtPack or AtPacks, which hold what is needed to open
 * it. A card on the shelf leads to its pack's page, and the card at the head of that page leads
 * back to the shelf, scrolled to the pack. ShowPack and OpenPackPicture reach a pack or a picture
 * of it without going through the shelf.
 */
#include "engine/async/waits.h"
#include "engine/ui/layout.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/library/library_page.h"
#include "game/library/owned/start_game_window.h"
#include "game/library/packs/shelf.h"
#include "game/model/economy/purchases.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_manager.h"

namespace library {

// Made at the first call, so that cards can be added during static initialisation, whatever order
// the files are initialised in.
static Lineup<MakePackCard>& FirstCards() {
  static Lineup<MakePackCard> cards;
  return cards;
}
bool detail::AddPackCard(const char* name, MakePackCard make) { return FirstCards().Add(name, make); }
std::vector<std::shared_ptr<PackCard>> MakeFirstPackCards() {
  // Cards are made anew on each call. A maker may return null when it has nothing to show, and is
  // then left out.
  std::vector<std::shared_ptr<PackCard>> cards;
  for (auto make : FirstCards().All())
    if (auto card = make()) cards.push_back(std::move(card));
  return cards;
}

// Without a card, IsSold tells that the sale pack was bought; if it wasn't, IsNone is set.
REFLECT(SalePack, Context, Card, IsThere, IsSold, IsNone, NextTime)
SalePack::SalePack(std::shared_ptr<PackCard> card)
    : Card(std::move(card)),
      IsThere(Card != nullptr),
      IsSold(Get<PinePacksController>().IsSalePackPurchased()),
      IsNone(!IsThere && !IsSold),
      NextTime(Get<PinePacksController>().GetSaleEndTime()) {}

namespace {

// ---- before a picture that the player doesn't have: what it is sold with ----

struct StartGameWithPackWindow : play::StartGameWindowModel {
  std::shared_ptr<PackCard> Pack;

  // Closes itself as soon as the picture is the player's, whether the pack was bought here or came
  // another way.
  StartGameWithPackWindow(std::shared_ptr<play::IGameMode> mode, LevelDataExt data, const PinePackPtr& pack)
      : StartGameWindowModel(std::move(mode), std::move(data), "StartGameWithPackWindow", play::GameLaunchType::Pack),
        Pack(Get<PinePacksController>().MakeCard(*pack)),
        changed(Get<PinePacksController>().Changed.Subscribe([this, pack] {
          if (pack->IsAcquired(Data.Def.Id)) Destroy();
        })) {}

private:
  Subscription changed;
};
REFLECT(StartGameWithPackWindow, play::StartGameWindowModel, Pack)

// What is cheap today, and a page that comes again when another pack is.
Task<> FollowSale(PineConfigurator page) {
  auto& packs = Get<PinePacksController>();
  // Comes before the end time is read, or that could still be the end of the previous sale.
  packs.UpdateSale();
  Get<state::GameStateController>().Save("PinePacksShown");  // it may have been drawn just now
  auto& time = Get<TimeProvider>();
  auto end = packs.GetSaleEndTime();
  // An end that isn't ahead even after the update means that no other sale follows. Without this
  // return the page would be made again at once, over and over.
  if (time.GetUtcTime() >= end) co_return;  // no pack is ever cheap
  while (time.GetUtcTime() < end) co_await Delay(1);
  // The new page starts its own FollowSale, which waits for the next end.
  GoToLibraryPage(std::move(page));
}

// ---- one pack ----

struct PinePackPageView : PinePageView {
  Ref<Node> PackContainer;
};
REFLECT(PinePackPageView, PinePageView, PackContainer)

class PinePackPageLogic;
struct PinePackPageModel : ui::MvvmElement<PinePackPageLogic> {
  const PinePackPtr Pack;
  explicit PinePackPageModel(PinePackPtr pack)
      : MvvmElement("UI/PinePremiumPackPage/PinePackPage"),
        Pack(std::move(pack)),
        changed(Get<PinePacksController>().Changed.Subscribe([this] {
          // Set before leaving, because Dispose reads it: a page that is merely replaced must not
          // mark its pictures as seen, or the next one would show none as new.
          comesAgain = true;
          GoToLibraryPage(AtPack(Pack));
        })) {}
  void Dispose() override {
    if (!comesAgain) Get<PinePacksController>().MarkPackAsSeen(*Pack);
  }

private:
  bool comesAgain = false;  // with pictures that nobody has seen yet
  Subscription changed;
  // Declared after Pack, which its initialiser reads.
  Task<> sale = FollowSale(AtPack(Pack));
};

class PinePackPageLogic : public ui::ViewLogic<PinePackPageView, PinePackPageModel> {
  void InitializeInternal() override {
    auto& pack = Model->Pack;
    auto& packs = Get<PinePacksController>();
    cards.Set(*View, [pack](auto& card) {
      analytics::EventParams params{{"Section", static_cast<int>(PinePageType::Premium)}};
      return std::make_shared<OwnedPictureMode>(*pack, card.Data.Def, AtPack(pack), params);
    });
    std::vector<LevelDataExt> levels;
    for (auto& level : pack->Levels) levels.push_back({.Def = level, .IsNew = packs.IsLevelNew(level.Id)});
    // Must come before Show: CreateCard picks the look by InProgress and IsCompleted, which aren't
    // set above.
    LoadProgress(levels, *pack);
    cards.Show(levels, [&](auto& data) { return CreateCard(data, pack); });

    auto head = packs.MakeCard(*pack);
    // The card of the pack would have nothing to open on its own page, so here it goes back to the
    // shelf.
    head->OnOpen = [id = pack->Id] { GoToLibraryPage(AtPacks(id)); };
    binding::SetItem(*View->PackContainer, head, 0);
  }
  void DeInitializeInternal() override { cards.Destroy(); }

  // What was bought is free of ads for good.
  std::shared_ptr<LevelElementModel> CreateCard(const LevelDataExt& data, const PinePackPtr& pack) {
    if (!pack->IsAcquired(data.Def.Id)) {
      auto locked = cards.Create<StartGameWithPackWindow>("Locked", data, pack);
      // Wraps the click that Create gave: the window with the pack opens only if ExplainLocked had
      // nothing to tell about this picture.
      locked->OnClick = [pack, buy = locked->OnClick](LevelElementModel& card) {
        if (!pack->ExplainLocked(card.Data.Def)) buy(card);
      };
      return locked;
    }
    auto known = cards.CreateKnown(data);
    // A known card is used only while part of the pack is missing. Once all of it is acquired the
    // card is made below, so that its game starts as Pack and not as Free.
    if (known && !pack->IsFullyAcquired()) return known;
    // Progress goes first: a finished picture that is being painted again looks "Free", not
    // "Painted".
    auto look = data.InProgress ? "Free" : data.IsCompleted ? "Painted" : "New";
    return cards.Create<StartGameWindow>(
        look, data, pack->IsFullyAcquired() ? play::GameLaunchType::Pack : play::GameLaunchType::Free);
  }
  LibraryCards cards;
};

// ---- all packs ----

struct PineOfferViewEvent {  // when the player leaves the shelf
  std::vector<std::string> SeenOffers, PurchasedOffers, AvailableForPurchaseOffers;
};
REFLECT(PineOfferViewEvent, void, SeenOffers, PurchasedOffers, AvailableForPurchaseOffers)

// A card of the shelf. Only those in sight have a view.
class PackElementLogic;
struct PackElement : ui::MvvmElement<PackElementLogic> {
  const std::string Id;
  const std::shared_ptr<PackCard> Card;
  PackElement(std::string id, std::shared_ptr<PackCard> card, std::shared_ptr<ui::ViewPool> pool)
      : MvvmElement(std::move(pool)), Id(std::move(id)), Card(std::move(card)) {}
};
class PackElementLogic : public ui::ViewLogic<ui::ViewFacade, PackElement> {
  void InitializeInternal() override {
    View->Object().Name = Model->Id;
    binding::SetItem(View->Object(), Model->Card, 0);
  }
};

struct PinePacksPageView : PinePageView {
  Ref<Node> PackContainer;
};
REFLECT(PinePacksPageView, PinePageView, PackContainer)

class PinePacksPageLogic;
struct PinePacksPageModel : ui::MvvmElement<PinePacksPageLogic> {
  const std::string SelectedPackId;
  // Shared by all pages of this kind and not cleared after a report, so each report lists the
  // packs opened so far, not just those since the last one.
  static inline std::vector<std::string> Opened;  // in this run

  explicit PinePacksPageModel(std::string packId = {})
      : MvvmElement("UI/PinePremiumPacksPage/PinePacksPage"),
        SelectedPackId(std::move(packId)),
        changed(Get<PinePacksController>().Changed.Subscribe([] { GoToLibraryPage(AtPacks()); })) {
    // Comes before FollowSale, which is why sale is assigned here and not in its declaration.
    Get<PinePacksController>().UnlockFeature();
    sale = FollowSale(AtPacks());
  }
  static bool IsTabEnabled() { return Get<PinePacksController>().CanBeUnlocked(); }
  void Dispose() override { ReportPacks(Opened); }

private:
  Subscription changed;
  Task<> sale;
};
LIBRARY_PAGE(Premium, PinePacksPageModel, After("Thematic"))

class PinePacksPageLogic : public ui::ViewLogic<PinePacksPageView, PinePacksPageModel> {
  void InitializeInternal() override {
    auto& packs = Get<PinePacksController>();
    cells.Set(*View->RecycableCells);
    pool.Set(*View->Pools);
    std::shared_ptr<PackCard> cheap;
    // The sale pack has its own place and is left out of the list, so ScrollTo doesn't find it and
    // goes to the top.
    auto ofTheDay = packs.GetSalePack();
    for (auto& pack : packs.GetDiscoveredPacks())
      if (pack == ofTheDay) cheap = MakeCard(pack);
      else all.push_back(std::make_shared<PackElement>(pack->Id, MakeCard(pack), pool.GetPool()));
    binding::SetItem(*View->PackContainer, std::make_shared<SalePack>(cheap), 0);
    // The order matters: Show sorts by the current tab, and ScrollTo needs the sorted list.
    CreateTabs();
    Show();
    ScrollTo(Model->SelectedPackId);
  }
  void DeInitializeInternal() override {
    tabs->Destroy();
    cells.Destroy();
    pool.Destroy();
  }

  static std::shared_ptr<PackCard> MakeCard(const PinePackPtr& pack) {
    auto card = Get<PinePacksController>().MakeCard(*pack);
    card->OnOpen = [pack] {
      // An id is noted once, however often its card is opened.
      if (!std::ranges::count(PinePacksPageModel::Opened, pack->Id)) PinePacksPageModel::Opened.push_back(pack->Id);
      GoToLibraryPage(AtPack(pack));
    };
    return card;
  }

  void CreateTabs() {
    std::vector<ui::TabItemData<PackSorting>> orders;
    std::vector<std::string> names;
    for (auto order : {PackSorting::Acquired, PackSorting::Cheap, PackSorting::Expensive, PackSorting::New}) {
      orders.push_back({order, "", "UI/PineThematicPage/TabItem"});
      names.push_back(EnumName(order));
    }
    tabs = std::make_unique<Tabs>(orders, PackSorting::Default);
    tabs->Set(*View->Tabs);
    NameTabs(*View, names, "ui.PineSorting.");
    auto& packs = Get<PinePacksController>();
    // The stored sorting may be one without a tab; then New is chosen.
    tabs->SetCurrentTab(std::ranges::count(orders, packs.GetSorting(), &ui::TabItemData<PackSorting>::Key)
                            ? packs.GetSorting()
                            : PackSorting::New);
    Subscriptions.ListenEvent(tabs->OnTabClick, [this](PackSorting order) {
      Get<PinePacksController>().SetSorting(order);
      Show();
      ScrollTo({});
    });
  }

  void Show() {
    // Smaller keys come first, and false before true, hence the negations for new and owned. By
    // price, owned packs go last and the others follow Cents; Expensive negates them, so that 499
    // (-499) comes before 199 (-199).
    auto order = [by = tabs->CurrentTab](auto& element) {
      auto& card = *element->Card;
      if (by == PackSorting::New) return std::pair(!card.IsNew, 0);
      if (by == PackSorting::Acquired) return std::pair(!card.IsOwned, 0);
      return std::pair(card.IsOwned.Value(), by == PackSorting::Cheap ? card.Cents : -card.Cents);
    };
    // Sorts the list in place and keeps equal cards as they were, so ties keep the order that the
    // previous tab left.
    std::ranges::stable_sort(all, {}, order);
    ui::RecycableCellsElementModel::Elements elements;
    // These stay in front whatever the sorting is, as they never enter the sorted list.
    for (auto& card : MakeFirstPackCards())
      elements.push_back(std::make_shared<PackElement>("First", card, pool.GetPool()));
    elements.insert(elements.end(), all.begin(), all.end());
    cells.SetElements(std::move(elements));
  }

  // The list goes as far down as the pack is among the others: then it is in sight.
  void ScrollTo(const std::string& packId) {
    auto found = std::ranges::find(all, packId, [](auto& element) { return element->Id; });
    // The third of five packs gives 2 / 4 = .5, the last one 1. An unknown id gives 0, the top,
    // and so does a list of one, where the division would be by zero.
    float part = found == all.end() || all.size() < 2
                     ? 0
                     : static_cast<float>(found - all.begin()) / static_cast<float>(all.size() - 1);
    View->Scroller->Stop();
    View->Scroller->SetPosition({0, 1 - part});
  }

  using Tabs = ui::TabItemsElementModel<PackSorting>;
  std::unique_ptr<Tabs> tabs;
  ui::RecycableCellsElementModel cells;
  ui::PoolModel pool{"UI/PinePremiumPacksPage/PackItem"};
  std::vector<std::shared_ptr<PackElement>> all;
};

}  // namespace

PineConfigurator AtPack(PinePackPtr pack) {
  // Holds the pack, not a page: each use makes a new model, so the same configurator can be opened
  // again.
  auto open = [pack](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Premium, std::make_unique<PinePackPageModel>(pack));
  };
  return {PinePageType::Premium, pack->Id, open};
}

PineConfigurator AtPacks(std::string packId) {
  auto open = [packId = std::move(packId)](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Premium, std::make_unique<PinePacksPageModel>(packId));
  };
  return {PinePageType::Premium, "", open};
}

void ShowPack(std::string_view packId) {
  auto pack = Get<PinePacksController>().GetPack(packId);
  // Checked before the history is destroyed, so an unknown id leaves the windows as they are.
  if (!pack) return Console::Error("There is no pack " + std::string(packId));
  Get<ui::HistoryWindowManager>().DestroyHistory(0);
  // If the library is open already only its page changes, else it is opened at the pack.
  if (Get<ui::WindowManager>().GetWindow<PineWindowModel>()) GoToLibraryPage(AtPack(pack));
  else ShowLibrary(AtPack(pack));
}

void OpenPackPicture(const PinePackPtr& pack, const model::LevelDef& level) {
  analytics::EventParams params{{"Section", static_cast<int>(PinePageType::Premium)}};
  // Without the story an empty configurator is passed as the way back, not the pack's page.
  auto wayBack = Get<PineStoryController>().IsEnabled() ? AtPack(pack) : PineConfigurator();
  auto mode = std::make_shared<OwnedPictureMode>(*pack, level, wayBack, params);
  std::vector<LevelDataExt> data{{.Def = level}};
  LoadProgress(data, *pack);
  auto type = pack->IsFullyAcquired() ? play::GameLaunchType::Pack : play::GameLaunchType::Free;
  // The same choice as on the pack's page: an acquired picture can be started, a locked one is
  // explained if there is something to tell, and otherwise shown with its pack for sale.
  if (pack->IsAcquired(level.Id)) ui::Make<StartGameWindow>(mode, data[0], type)->SetActive(true);
  else if (!pack->ExplainLocked(level)) ui::Make<StartGameWithPackWindow>(mode, data[0], pack)->SetActive(true);
}

void ReportPacks(std::vector<std::string> seen) {
  // The ids given are those whose cards were opened. Each discovered pack then goes into exactly
  // one of the other two lists, and a pack with some parts still closed counts as available.
  PineOfferViewEvent report{.SeenOffers = std::move(seen)};
  for (auto& pack : Get<PinePacksController>().GetDiscoveredPacks())
    (pack->IsFullyAcquired() ? report.PurchasedOffers : report.AvailableForPurchaseOffers).push_back(pack->Id);
  analytics::Send(report);
}

}  // namespace library
