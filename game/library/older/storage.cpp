/*
 * Shows picture packs and won pictures as dashboard pages, with a window for the pictures of a
 * single set. Both pages turn their sets into cards through ShelfPage, and a card opens the window
 * for its set. Buying a pack refreshes the open window and the storage page through the Changed
 * event. The "Sets" handler opens the same window straight from an id.
 */
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/library/older/pictures.h"
#include "game/meta/dashboard/dashboard_window.h"

// Where there is no library, packs and won pictures stand in the list of quests.
namespace library {
namespace {

// ---- one that is open ----

struct PictureSetWindow : ui::Window {
  const std::shared_ptr<PictureList> Pictures = std::make_shared<PictureList>();
  explicit PictureSetWindow(PictureSetPtr set)
      : set(std::move(set)), bought(Get<PinePacksController>().Changed.Subscribe([this] { Fill(); })) {}

protected:
  void OnActivated() override { Fill(); }
  // Marked on leaving, so the new pictures keep their marks while the window is open.
  void OnDeactivated() override { set->MarkAsSeen(); }

private:
  void Fill() {
    Pictures->Show(set, LevelSorting::None, [this] { Destroy(); });
    for (int i = Pictures->Levels.Count(); i-- > 0;)  // the last new one comes into sight
      if (Pictures->Levels[i]->IsNew) return Pictures->Levels.SelectItem(i);
  }
  const PictureSetPtr set;
  Subscription bought;
};
REFLECT(PictureSetWindow, ui::Window, Pictures)

void Open(const PictureSetPtr& set) { ui::Make<PictureSetWindow>(set)->SetActive(true); }

// An offer shows the pack that it is about.
OLDER_LIBRARY("Sets", [](const PineConfigurator& place) {
  if (Get<PineStoryController>().IsEnabled() || place.Id.empty()) return false;
  // A pack is looked for first, then a won category. False means that nothing was opened.
  if (auto pack = Get<PinePacksController>().GetPack(place.Id)) {
    Open(MakeSet(pack));
    return true;
  }
  auto* won = Get<RewardedLevelsController>().GetCategoryDef(place.Id);
  if (won) Open(MakeSet(*won));
  return won != nullptr;
})

// ---- all of them ----

struct ShelfPage : meta::DashboardPage {
  Collection<PackCard> Cards;
  using DashboardPage::DashboardPage;
  virtual std::vector<PictureSetPtr> GetSets() const = 0;
  bool IsDirty() const override {
    return std::ranges::any_of(GetSets(), [](auto& set) { return set->MakeCard()->IsNew.Value(); });
  }

protected:
  void OnShowing() override {
    std::vector<std::shared_ptr<PackCard>> cards;
    // Stays -1 if no card is new, and SelectItem is then called with -1. If the third and fifth
    // cards are new, it is 2.
    int firstNew = -1;
    for (auto& set : GetSets()) {
      auto& card = cards.emplace_back(set->MakeCard());
      // Captured by value, because the list from GetSets ends with the loop and the card is opened
      // later.
      card->OnOpen = [set] { Open(set); };
      if (firstNew < 0 && card->IsNew) firstNew = static_cast<int>(cards.size()) - 1;
    }
    Cards.SetItems(cards);
    Cards.SelectItem(firstNew);
  }
};
REFLECT(ShelfPage, meta::DashboardPage, Cards)

struct StoragePage : ShelfPage {
  StoragePage() : ShelfPage("UI/DashboardWindow/StoragePage", meta::DashboardPageType::Storage) {}
  bool IsLocked() const override { return GetSets().empty(); }
  std::vector<PictureSetPtr> GetSets() const override {  // the player's own first, also once one is bought here
    std::vector<PictureSetPtr> own, others;
    for (auto& pack : Get<PinePacksController>().GetPacks())
      if (pack->CountAcquired() > 0) own.push_back(MakeSet(pack));
      else if (IsPasses(pack->Restriction)) others.push_back(MakeSet(pack));
    own.insert(own.end(), others.begin(), others.end());
    return own;
  }

private:
  // Builds the cards again after a purchase, which moves the bought pack among the player's own.
  const Subscription bought = Get<PinePacksController>().Changed.Subscribe([this] { OnShowing(); });
};
REFLECT(StoragePage, ShelfPage)
DASHBOARD_PAGE(StoragePage)

struct CollectionsPage : ShelfPage {
  CollectionsPage() : ShelfPage("UI/DashboardWindow/CollectionsPage", meta::DashboardPageType::LevelSets) {}
  bool CanBeShown() const override { return !GetSets().empty(); }
  std::vector<PictureSetPtr> GetSets() const override { return GetWonSets(); }
};
REFLECT(CollectionsPage, ShelfPage)
DASHBOARD_PAGE(CollectionsPage, AfterAll)

}  // namespace
}  // namespace library
