/*
 * Turns sets of pictures into the lists that the older looks show. PackSet and WonSet give packs
 * and won categories one interface, so PictureList can ask either for its card, its levels and
 * their states without knowing the kind. Showing a set builds a LevelContent for each picture,
 * sorts them and hands them to the plain Show, which adds the numbers to jump by. A click on a
 * picture goes back to its set to open it, or to Buy while it carries a price.
 */
#include "game/library/older/pictures.h"

#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/library/owned/start_game_window.h"
#include "game/live_events/event_def.h"
#include "game/painting/levels_progress.h"

namespace library {

REFLECT(LevelContent, Context, Preview, Name, Size, Quality, Frame, Corners, CompletionPercentText, IsCompleted,
        IsLocked, IsNew, IsSelected, CostText, CostIcon, ShowEffect, OnClick, OnReplaceButtonClick)
REFLECT(PictureList::Number, Context, Value, OnClick)
REFLECT(PictureList, Context, Levels, Numbers, Head, HasHead, RowsAbove)
REFLECT(PicturesPage, PinePage, Pictures)

// ---- one ----

static std::string KindOf(const model::LevelDef& level, LevelContent::State state) {
  // The index is clamped, so a Quality of 5 counts as 3 and a negative one as 0. An open level of
  // Quality 1 gets "Parts/frame-rare"; a completed one gets gold whatever its grade.
  constexpr const char* Grades[] = {"", "-rare", "-epic", "-gold"};
  return state == LevelContent::Completed ? "-gold" : Grades[std::clamp(level.Quality, 0, 3)];
}

static std::string PercentOf(const model::LevelDef& level) {
  auto& progress = Get<painting::LevelsProgressController>();
  return progress.IsLevelInProgress(level) ? progress.CompletionPercentText(level) : "";
}

// Frame, percentage and IsCompleted are fixed here for the life of the object. IsLocked can change
// later, as it does after a purchase.
LevelContent::LevelContent(const model::LevelDef& def, State state)
    : Def(def),
      Frame("Parts/frame" + KindOf(def, state)),
      Corners("Parts/corners" + KindOf(def, state)),
      CompletionPercentText(state == Open ? PercentOf(def) : ""),
      IsCompleted(state == Completed),
      IsLocked(state == Locked) {}

// ---- sets ----

namespace {

struct PackSet : PictureSet {
  const PinePackPtr pack;
  explicit PackSet(PinePackPtr pack) : pack(std::move(pack)) {}
  std::string GetId() const override { return pack->Id; }
  std::shared_ptr<PackCard> MakeCard() const override { return Get<PinePacksController>().MakeCard(*pack); }
  std::vector<model::LevelDef> GetLevels() const override { return pack->Levels; }
  bool IsAcquired(const std::string& levelId) const override { return pack->IsAcquired(levelId); }
  bool IsCompleted(const std::string& levelId) const override { return pack->IsCompleted(levelId); }
  bool IsNew(const std::string& levelId) const override { return Get<PinePacksController>().IsLevelNew(levelId); }
  void MarkAsSeen() const override { Get<PinePacksController>().MarkPackAsSeen(*pack); }
  void Open(const model::LevelDef& level) const override {
    // The offer is looked for only when the picture isn't acquired and the story controller is
    // off. Without an offer, the picture itself opens.
    auto offer = pack->IsAcquired(level.Id) || Get<PineStoryController>().IsEnabled() ? nullptr : pack->GetOffer();
    if (offer) offer->RecordDef->Event->Open(offer);
    else OpenPackPicture(pack, level);
  }
};

struct WonSet : PictureSet {
  const RewardedLevelCategoryDef set;
  explicit WonSet(RewardedLevelCategoryDef set) : set(std::move(set)) {}
  static RewardedLevelsController& Won() { return Get<RewardedLevelsController>(); }

  std::string GetId() const override { return set.Id; }
  std::shared_ptr<PackCard> MakeCard() const override {
    // With 3 of 12 won the card reads "3/12" and isn't owned; at 12 of 12 it is owned. A price is
    // put on it only while something is missing and the category can be acquired.
    int all = static_cast<int>(set.Levels.size()), won = Won().GetNumAcquiredLevels(set);
    auto card = std::make_shared<PackCard>(set.Icon, set.Name, all);
    card->Count = std::to_string(won) + "/" + std::to_string(all);
    card->IsOwned = won == all;
    card->IsNew = Won().HasNewLevels(set);
    auto& events = Get<PineEventController>();
    if (won < all && events.IsAcquirable(set)) card->Gold = events.GetRandomLevelCost();
    return card;
  }
  std::vector<model::LevelDef> GetLevels() const override {
    auto visible = Won().GetVisibleLevels(set);
    return {visible.begin(), visible.end()};
  }
  bool IsAcquired(const std::string& levelId) const override { return Won().IsAcquired(levelId); }
  bool IsCompleted(const std::string& levelId) const override { return Won().IsCompleted(levelId); }
  bool IsNew(const std::string& levelId) const override { return Won().IsNew(levelId); }
  void MarkAsSeen() const override { Won().MarkAsSeen(set); }
  const RewardedLevelAcquirePolicyDef* SoldBy() const override { return set.AcquirePolicy.get(); }
  void Open(const model::LevelDef& level) const override {
    // A locked picture doesn't open. If it is for sale, the list sends the click to Buy instead.
    if (!IsAcquired(level.Id)) return;
    if (!Get<PineStoryController>().IsEnabled()) return OpenRewardedLevel(level.Id);
    analytics::EventParams params{{"Section", static_cast<int>(PinePageType::Event)}, {"CategoryId", set.Id}};
    auto mode = std::make_shared<OwnedPictureMode>(Won(), level, AtCategory(set.Id), params);
    ui::Make<StartGameWindow>(mode)->SetActive(true);
  }
};

}  // namespace

PictureSetPtr MakeSet(PinePackPtr pack) { return std::make_shared<PackSet>(std::move(pack)); }
PictureSetPtr MakeSet(const RewardedLevelCategoryDef& won) { return std::make_shared<WonSet>(won); }

std::vector<PictureSetPtr> GetWonSets() {
  auto& events = Get<PineEventController>();
  auto won = events.GetAcquiredCategories();
  // Stable, so categories acquired at the same time keep the order in which the controller gave
  // them.
  std::ranges::stable_sort(won, std::greater(), [&](auto* set) { return events.GetAcquisitionTime(*set); });
  std::vector<PictureSetPtr> sets;
  for (auto* set : won) sets.push_back(MakeSet(*set));
  return sets;
}

// ---- many ----

void PictureList::Show(const std::vector<std::shared_ptr<LevelContent>>& levels) {
  Levels.SetItems(levels);
  Numbers.Clear();
  // Up to 10 pictures get no numbers. 25 get 1, 10, 20 and 25; 20 get 1, 10 and 20, the last one
  // not twice.
  for (int number = 1, count = Levels.Count(); number <= count && count > 10; ++number)
    if (number == 1 || number % 10 == 0 || number == count) {
      auto item = std::make_shared<Number>(number);
      item->Clicked.Always([this, number] {
        Levels.SelectItem(-1);  // also when it was chosen last
        Levels.SelectItem(number - 1);
      });
      Numbers.Add(item);
    }
  // Depends on HasHead, so whoever shows a head must set it before calling this.
  RowsAbove = HasHead || Numbers.Count() > 0 ? 1 : 0;
}

// Takes set and level as shared pointers by value: they must survive the wait for the purchase
// even if the list shows something else by then. The shop is borrowed from the set.
Task<> PictureList::Buy(PictureSetPtr set, std::shared_ptr<LevelContent> level) {
  auto& shop = *set->SoldBy();
  if (!shop.CanBePurchased(level->Def.Id)) {  // it has closed meanwhile
    level->CostText = "";
    co_return;
  }
  if (!co_await shop.Purchase(level->Def.Id)) co_return;
  // Asks the set again instead of assuming that the purchase has unlocked the picture.
  level->IsLocked = !set->IsAcquired(level->Def.Id);
  level->CostText = "";
  level->ShowEffect = true;
  // Changes only the count on the card in place, since a new card would lose the way back stored
  // in OnOpen.
  if (Head) Head->Count = set->MakeCard()->Count.Value();
}

void PictureList::Show(const PictureSetPtr& set, LevelSorting sorting, std::function<void()> goBack) {
  auto card = set->MakeCard();
  card->OnOpen = std::move(goBack);
  Head = card;
  HasHead = true;
  std::vector<std::shared_ptr<LevelContent>> levels;
  for (auto& def : set->GetLevels()) {
    // Locked is tested first, so a picture that isn't acquired shows as locked even if the set
    // calls it completed.
    auto state = !set->IsAcquired(def.Id)   ? LevelContent::Locked
                 : set->IsCompleted(def.Id) ? LevelContent::Completed
                                            : LevelContent::Open;
    auto& level = *levels.emplace_back(std::make_shared<LevelContent>(def, state));
    level.IsNew = set->IsNew(def.Id);
    // A price text marks a picture as for sale. While one purchase runs, clicks on others with a
    // price do nothing. Buy empties the text, so the next click opens the picture. The level is
    // held by a bare pointer, because it owns this handler.
    level.Clicked.Always([this, set, level = &level] {
      if (level->CostText->empty()) set->Open(level->Def);
      else if (buying.IsOver()) buying = Buy(set, std::static_pointer_cast<LevelContent>(level->shared_from_this()));
    });
    if (auto* shop = set->SoldBy(); shop && level.IsLocked && shop->CanBePurchased(def.Id)) {
      level.CostText = shop->GetCostText(def.Id);
      level.CostIcon = shop->GetCostIcon();
    }
  }
  // Lower keys come first and the lock leads the pair, so unlocked pictures precede locked ones in
  // every sorting. The entries of turns must stay in the order of LevelSorting: BigFirst is 2 and
  // picks -size, which puts size 3 (-3) before size 1 (-1).
  auto turn = [sorting](auto& level) {
    int size = static_cast<int>(level->Def.GetSize());
    int turns[] = {level->IsCompleted, !level->IsCompleted, -size, size, !level->IsNew, level->IsNew};
    return std::pair(level->IsLocked.Value(), turns[static_cast<int>(sorting)]);
  };
  // None is -1 and would index before the array, so it must not reach turn. It leaves the set's
  // own order, which the stable sort also keeps among equals.
  if (sorting != LevelSorting::None) std::ranges::stable_sort(levels, {}, turn);
  Show(levels);
}

namespace {

// Brings into sight what is chosen in a list.
struct ScrollToSelected : binding::Binding {
protected:
  void Bind() override {
    list = FindCollection(Path);
    if (!list) return;
    subscriptions.push_back(list->OnSelectionChange.Subscribe([this] { Scroll(); }));
    // Scrolls at once, for a selection made before the binding was there.
    Scroll();
  }
  void Scroll() {
    // At least 1, so a list with one picture doesn't divide by zero. In a list of 21, index 5
    // gives 1 - 5/20 = 0.75; the first gives 1 and the last 0.
    float last = static_cast<float>(std::max(list->Count() - 1, 1));
    // A negative index means that nothing is selected, as after SelectItem(-1) in the number's
    // handler, and the view stays where it is.
    if (list->SelectedIndex >= 0)
      Tween::Scroll(Own<ScrollView>(), {0, 1 - static_cast<float>(list->SelectedIndex) / last}, .4f);
  }
  std::shared_ptr<binding::AnyCollection> list;
};
REFLECT(ScrollToSelected, Binding)

}  // namespace
}  // namespace library
