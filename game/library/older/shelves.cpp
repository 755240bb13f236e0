/*
 * Builds the two shelf pages and the page of one open set, and runs the scene in which a picture
 * drawn by lot flies to its set. A shelf turns its sets into cards, and opening a card puts a
 * PinePackPage in the window, which keeps the shelf's type so that its callback can go to that
 * shelf again. Fill rebuilds a page's contents on activation and after a change of sorting, and on
 * the pack pages also when the packs controller reports a change. MakeEventOffer ties the offer
 * panel to ShowTaken, which needs the event page to be current right after GoToPage.
 */
#include "engine/async/waits.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/library/older/pictures.h"
#include "game/library/owned/level_window.h"
#include "game/ui/windows/window.h"

// The older library has packs and won pictures on two pages of their own: cards in a list, and each opens as one.
namespace library {
namespace {

using Fields = std::vector<SortingField>;

// ---- one that is open ----

struct PinePackPage : PicturesPage {
  PinePackPage(const PinePage& shelf, PictureSetPtr set, LevelSorting sorting)
      : PicturesPage("UI/PinePackPage/PinePackPage", shelf.Type, shelf.Window), set(std::move(set)), sorting(sorting) {}

  void OnActivated() override {
    Fill();
    bought = Get<PinePacksController>().Changed.Subscribe([this] { Fill(); });
  }
  void OnWindowActivated() override { Fill(); }
  void OnDeactivated() override { set->MarkAsSeen(); }
  Fields GetSortingFields() const override {
    // ChangeSorting casts these numbers straight to LevelSorting, so they must agree with that
    // enum's values.
    return {{"ui.PineSorting.Progress", {{0, "ui.PineSorting.Incompleted"}, {1, "ui.PineSorting.Completed"}}, true},
            {"ui.PineSorting.Size", {{2, "ui.PineSorting.BigFirst"}, {3, "ui.PineSorting.SmallFirst"}}, true},
            {"ui.PineSorting.Date", {{4, "ui.PineSorting.NewFirst"}, {5, "ui.PineSorting.OldFirst"}}, true}};
  }
  std::set<int> GetSorting() const override { return {static_cast<int>(sorting)}; }
  void ChangeSorting(bool isEnabled, int option) override {
    sorting = isEnabled ? static_cast<LevelSorting>(option) : LevelSorting::None;
    Fill();
  }

private:
  void Fill() {
    // The callback holds the window and a copy of the type instead of this page, so only the
    // window has to be alive when it runs.
    Pictures->Show(set, sorting, [&window = Window, type = Type] { window.GoToPage(type); });
  }
  const PictureSetPtr set;
  LevelSorting sorting;
  Subscription bought;
};
REFLECT(PinePackPage, PicturesPage)

// ---- all of them ----

struct PineShelfPage : PinePage {
  Collection<PackCard> Cards;
  using PinePage::PinePage;
  virtual std::vector<PictureSetPtr> GetSets() const = 0;
  virtual LevelSorting FirstSorting() const { return LevelSorting::None; }

  bool IsNew() const override {
    // Makes a passing card for one set after another, and stops at the first that is new.
    return std::ranges::any_of(GetSets(), [](auto& set) { return set->MakeCard()->IsNew.Value(); });
  }
  void OnTabLeft() override {
    for (auto& set : GetSets()) set->MarkAsSeen();
  }
  // An id that no set has leaves the current page as it is.
  void OpenSet(const std::string& id) override {
    for (auto& set : GetSets())
      if (set->GetId() == id) return Open(set);
  }

protected:
  virtual void Open(const PictureSetPtr& set) {
    Window.SetCurrentPage(std::make_shared<PinePackPage>(*this, set, FirstSorting()));
  }
  std::shared_ptr<PackCard> MakeCard(const PictureSetPtr& set) {
    auto card = set->MakeCard();
    // The card shares ownership of the set but holds the page as a bare pointer, so it must not be
    // opened once the page is gone. Open is virtual, so a card on the packs page also notes its id
    // for the report.
    card->OnOpen = [this, set] { Open(set); };
    return card;
  }
};
REFLECT(PineShelfPage, PinePage, Cards)

struct PinePacksPage : PineShelfPage {
  VariableContext<SalePack> Sale;  // large, beside all others

  explicit PinePacksPage(PineWindow& window)
      : PineShelfPage("UI/PinePacksPage/PinePacksPage", PinePageType::Premium, window) {}
  std::string GetTab() const override { return "UI/PineWindowUI1/TabItemPremium"; }
  bool IsTabVisible() const override { return Packs().CanBeUnlocked(); }
  bool IsUnlocked() const override { return Get<PinePacksData>().IsUnlocked; }
  void Unlock() override { Packs().UnlockFeature(); }
  std::vector<PictureSetPtr> GetSets() const override {
    std::vector<PictureSetPtr> sets;
    for (auto& pack : Packs().GetDiscoveredPacks()) sets.push_back(MakeSet(pack));
    return sets;
  }

  void OnActivated() override {
    // The sale is updated before Fill, which takes the sale pack out of the list. Subscribing
    // comes last, so a Changed raised by these calls does not fill the page a second time.
    Packs().UnlockFeature();
    Packs().UpdateSale();
    Get<state::GameStateController>().Save("PinePacksShown");  // the cheap one may have been drawn just now
    Fill();
    bought = Packs().Changed.Subscribe([this] { Fill(); });
  }
  void OnDeactivated() override {
    bought = {};
    // The exchange leaves an empty list behind, so the next visit reports only what was opened
    // during it. A pack opened twice in one visit is in the list twice.
    ReportPacks(std::exchange(opened, {}));
  }
  Fields GetSortingFields() const override {
    // The numbers are both PackSorting values and indices into the turns of TurnOf; a change of
    // order here needs the same change there.
    return {{"ui.PineSorting.Progress", {{0, "ui.PineSorting.Completed"}, {1, "ui.PineSorting.Incompleted"}}, true},
            {"ui.PineSorting.Cost", {{2, "ui.PineSorting.CheapFirst"}, {3, "ui.PineSorting.ExpensiveFirst"}}, true},
            {"ui.PineSorting.Date", {{4, "ui.PineSorting.NewFirst"}, {5, "ui.PineSorting.OldFirst"}}, true}};
  }
  std::set<int> GetSorting() const override { return {static_cast<int>(Packs().GetSorting())}; }
  void ChangeSorting(bool isEnabled, int option) override {
    Packs().SetSorting(isEnabled ? static_cast<PackSorting>(option) : PackSorting::Default);
    Fill();
  }

protected:
  void Open(const PictureSetPtr& set) override {
    // The id is noted before the page changes, so that it is already in the list if that change
    // deactivates this page and sends the report.
    opened.push_back(set->GetId());
    PineShelfPage::Open(set);
  }

private:
  static PinePacksController& Packs() { return Get<PinePacksController>(); }

  // Splits the discovered packs into the one on sale, which goes to Sale, and the others, which
  // are sorted and follow the cards of MakeFirstPackCards. If no discovered pack is on sale, cheap
  // stays null and SalePack is made with null.
  void Fill() {
    struct Placed {
      std::shared_ptr<PackCard> card;
      int turn;
    };
    std::vector<Placed> placed;
    std::shared_ptr<PackCard> cheap;
    auto ofTheDay = Packs().GetSalePack();
    for (auto& pack : Packs().GetDiscoveredPacks()) {
      auto card = MakeCard(MakeSet(pack));
      if (pack == ofTheDay) cheap = card;
      else placed.push_back({card, TurnOf(*pack, *card)});
    }
    // A stable sort keeps packs with the same turn in the order in which the controller gives
    // them.
    std::ranges::stable_sort(placed, {}, &Placed::turn);
    Sale = std::make_shared<SalePack>(cheap);
    auto cards = MakeFirstPackCards();
    for (auto& one : placed) cards.push_back(one.card);
    Cards.SetItems(cards);
  }
  // Gives the sort key, where smaller comes first, so descending orders are negated. With packs at
  // 299 and 499 cents and an owned one, option 2 gives 299, 499 and the largest int, which puts
  // the owned one last; option 3 gives -299 and -499 for the first two, so 499 leads.
  static int TurnOf(const PinePack& pack, const PackCard& card) {
    auto isCompleted = [&pack](auto& level) { return pack.IsCompleted(level.Id); };
    int completed = static_cast<int>(std::ranges::count_if(pack.Levels, isCompleted));
    int cheap = card.IsOwned ? std::numeric_limits<int>::max() : card.Cents;  // what is paid has no price
    int turns[] = {-completed, completed, cheap, -card.Cents, !card.IsNew, card.IsNew};
    // A negative value becomes a huge unsigned one, so the single comparison below covers both
    // ends of the range. Whatever lies outside the table puts new packs first.
    auto sorting = static_cast<unsigned>(Packs().GetSorting());
    return sorting < std::size(turns) ? turns[sorting] : !card.IsNew;
  }

  std::vector<std::string> opened;  // since the last report
  Subscription bought;
};
REFLECT(PinePacksPage, PineShelfPage, Sale)
OLDER_LIBRARY_PAGE(PinePacksPage)

struct PineEventPage : PineShelfPage {
  VariableContext<RandomEventLevelPanel> Offer;

  explicit PineEventPage(PineWindow& window)
      : PineShelfPage("UI/PineEventPage/PineEventPage", PinePageType::Event, window) {}
  std::string GetTab() const override { return "UI/PineWindowUI1/TabItemEvent"; }
  bool IsTabVisible() const override { return Get<PineEventController>().IsTabEnabled(); }
  LevelSorting FirstSorting() const override { return LevelSorting::NewFirst; }

  enum Sorting { NewFirst, OldFirst, FullFirst, EmptyFirst };  // as states have them
  std::vector<PictureSetPtr> GetSets() const override {
    auto sets = GetWonSets();
    int sorting = Get<PineEventData>().CategorySorting;
    // NewFirst has no branch of its own: it is the order in which GetWonSets returns the sets, and
    // OldFirst is its reverse.
    if (sorting == OldFirst) std::ranges::reverse(sets);
    auto missing = [](auto& set) {
      auto levels = set->GetLevels();
      auto isMissing = [&](auto& level) { return !set->IsAcquired(level.Id); };
      // The share of pictures the player lacks: 3 of 10 give 0.3. FullFirst sorts it upwards, so a
      // complete set with 0 leads. Without the casts, integer division would make every incomplete
      // set that has some picture 0 as well.
      return static_cast<float>(std::ranges::count_if(levels, isMissing)) / static_cast<float>(levels.size());
    };
    if (sorting == FullFirst) std::ranges::stable_sort(sets, {}, missing);
    if (sorting == EmptyFirst) std::ranges::stable_sort(sets, std::greater(), missing);
    return sets;
  }

  void OnActivated() override {
    Offer = MakeEventOffer(Window);
    Fill();
  }
  Fields GetSortingFields() const override {
    return {{"ui.PineSorting.Date", {{NewFirst, "ui.PineSorting.NewFirst"}, {OldFirst, "ui.PineSorting.OldFirst"}}},
            {"ui.PineSorting.Fullness",
             {{EmptyFirst, "ui.PineSorting.EmptyFirst"}, {FullFirst, "ui.PineSorting.FullFirst"}}}};
  }
  std::set<int> GetSorting() const override { return {Get<PineEventData>().CategorySorting}; }
  void ChangeSorting(bool, int option) override {
    // The flag is ignored, since this page has no unsorted state: one of the four options stays
    // chosen.
    Get<PineEventData>().CategorySorting = option;
    Fill();
  }

  // The place of the set that has this picture, which comes into sight.
  int ShowSetOf(const std::string& levelId) {
    auto* won = Get<RewardedLevelsController>().FindCategoryByLevel(levelId);
    auto sets = GetSets();
    auto found = std::ranges::find(sets, won ? won->Id : "", [](auto& set) { return set->GetId(); });
    // If no set matches, the index equals the number of sets. SelectItem then gets -1, and the
    // caller gets an index past the last set.
    int index = static_cast<int>(found - sets.begin());
    Cards.SelectItem(index < Cards.Count() ? index : -1);
    return index;
  }

private:
  void Fill() {
    std::vector<std::shared_ptr<PackCard>> cards;
    for (auto& set : GetSets()) cards.push_back(MakeCard(set));
    Cards.SetItems(cards);
  }
};
REFLECT(PineEventPage, PineShelfPage, Offer)
OLDER_LIBRARY_PAGE(PineEventPage, AfterAll)

// ---- a picture by lot ----

Task<> ShowTaken(PineWindow& window, model::LevelDef level) {
  // The level is taken by value because this coroutine outlives the call that started it; a
  // reference could dangle after the first wait.
  auto shown = ui::Make<PineLevelWindow>(level);
  shown->SetActive(true);
  co_await shown->Tapped;
  // Held until the coroutine ends, so input stays locked while the page changes and the picture
  // flies.
  InputLock lock;
  window.GoToPage(PinePageType::Event);
  // The cast is unchecked and relies on GoToPage having made the event page current before it
  // returns.
  auto& page = static_cast<PineEventPage&>(*window.CurrentPage.Value());
  int index = page.ShowSetOf(level.Id);
  co_await Delay(.45f);  // the list is there, and has come to rest
  auto* view = window.SceneObject();
  // Cards are looked up by their index as a name. Without a view or a card the flight is skipped,
  // and the picture's window is still destroyed.
  auto* card = view ? view->Find("Page/PineEventPage/List/Cards/" + std::to_string(index)) : nullptr;
  if (card) co_await shown->FlyTo(*card);
  shown->Destroy();
}

}  // namespace

std::shared_ptr<RandomEventLevelPanel> MakeEventOffer(PineWindow& window) {
  auto offer = std::make_shared<RandomEventLevelPanel>();
  offer->OnTake = [&window](auto& level) { window.Flow = ShowTaken(window, level); };
  return offer;
}

}  // namespace library
