/*
 * Lets the player draw a picture, play it from its slot, swap it for another when the slots are
 * full, and see new slots open. The controllers behind Slots() and Library() hold the state.
 * Refresh copies it into the bound properties, so a change made through a controller shows after
 * the next Refresh. The longer flows are coroutines that emit events and wait for each one before
 * going on. Finished pictures have a page of their own, reached through the sorting options, where
 * they can be replayed.
 */
#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/analytics.h"
#include "game/binding/input_lock.h"
#include "game/library/library_game_mode.h"
#include "game/library/library_page.h"
#include "game/library/older/pictures.h"
#include "game/library/older/slot_windows.h"
#include "game/library/older/slots.h"
#include "game/library/owned/level_window.h"
#include "game/library/owned/start_game_window.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/ui/elements/tutorial_state.h"

// The first page of the older library: pictures that were drawn, in the slots of the player's league.
namespace library {
namespace {

PictureSlotsController& Slots() { return Get<PictureSlotsController>(); }
PineStoryController& Library() { return Get<PineStoryController>(); }

// ---- playing them ----

struct PineStoryGameMode : LibraryGameMode {
  // The mode keeps the index as well as the picture, because EndGame has to empty this slot. The
  // slot must hold a picture when the mode is made, since the constructor dereferences what
  // GetSlotLevel returns.
  const int slot;
  explicit PineStoryGameMode(int slot) : LibraryGameMode(*Slots().GetSlotLevel(slot)), slot(slot) {}
  std::string GameModeType() const override { return "PineStory"; }
  bool NeedAdToContinue() const override { return true; }
  bool IsMainMode() const override { return true; }
  play::LevelData StartGame() override {
    auto data = LibraryGameMode::StartGame();
    data.Mutators = Library().CalculateActiveMutators();
    return data;
  }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override {
    // Only a finished picture leaves its slot. One that is left halfway stays there and can be
    // opened again.
    if (isCompleted) Slots().Clear(slot);
    return LibraryGameMode::EndGame(isCompleted);
  }

protected:
  PinePageType Page() const override { return PinePageType::Thematic; }
  PineConfigurator WayBack(bool) override { return {}; }
};

struct PineStoryReplayGameMode : LibraryGameMode {
  using LibraryGameMode::LibraryGameMode;
  std::string GameModeType() const override { return "PineStory"; }
  // A replay starts from the bare picture, without the active mutators that a slot game gets. It
  // has no slot either, so it does not override EndGame.
  play::LevelData StartGame() override { return {.Def = level}; }

protected:
  PinePageType Page() const override { return PinePageType::Thematic; }
  PineConfigurator WayBack(bool) override { return {}; }
};

// Says in the window before a picture how good and how large it is.
struct PineStoryStartGameWindowPanel : StartGamePanel {
  std::string QualityName, Size;
  explicit PineStoryStartGameWindowPanel(const model::LevelDef& level)
      : StartGamePanel("UI/StartGameWindowUI1/Grade"), Size(EnumName(level.GetSize())) {
    // A quality without a definition leaves QualityName empty.
    if (auto* grade = Library().GetQualityDef(level.Quality)) QualityName = grade->Name;
  }
};
REFLECT(PineStoryStartGameWindowPanel, StartGamePanel, QualityName, Size)
START_GAME_PANEL("Grade", [](auto& window) {
  auto& mode = window.Mode();
  // Replays report the same type as slot games, so the type alone does not tell them apart and
  // IsMainMode is asked too.
  bool isDrawn = mode.GameModeType() == "PineStory" && mode.IsMainMode();
  return isDrawn && !window.HasAd ? std::make_shared<PineStoryStartGameWindowPanel>(mode.GetDef()) : nullptr;
})

// ---- what is to be seen ----

struct LeagueContent : Context {
  std::string Icon, Progress;
  bool IsFinal = false;
  LeagueContent() {
    // While new slots wait to be shown, the league before the current one is displayed. With
    // current index 2 and two unapplied slots this gives 1; once UnlockSlots has applied them, the
    // next Refresh gives 2.
    int league = Library().GetCurrentLeagueIdx() - (Library().GetNumUnappliedSlots() > 0 ? 1 : 0);
    if (auto* def = Library().GetLeagueDef(league)) Icon = def->Icon;
    IsFinal = Library().IsFinalLeague(league);
    Progress = std::to_string(Library().GetCompletedLevelsInLeague(league));
    // The limit is optional: with it the text reads like "7/20", without it just "7".
    if (auto most = Library().GetMaxLevelsInLeague(league)) Progress += "/" + std::to_string(*most);
  }
  void OnClick() { ui::Window::Open("PineLeagueWindow"); }
};

struct SlotItem : Context {
  const int Index, Number;
  // An item starts locked and SetLevel is what unlocks it; nothing here locks it again.
  Property<bool> IsLocked{true}, ShowLock{true}, HasLevel, HasLeague, IsFree;
  VariableContext<LevelContent> Level;
  VariableContext<LeagueContent> League;
  explicit SlotItem(int index) : Index(index), Number(index + 1) {}
  // Marks a locked slot as the place where the league is shown, or takes the mark away when given
  // null. The lock is hidden in the final league.
  void SetLeague(std::shared_ptr<LeagueContent> league) {
    League = league;
    HasLeague = league != nullptr;
    ShowLock = IsLocked && !(league && league->IsFinal);
  }
  // Turns the item into an owned slot; null means owned but empty. IsLocked has to change before
  // SetLeague runs, because SetLeague works out ShowLock from it.
  void SetLevel(std::shared_ptr<LevelContent> level) {
    Level = level;
    IsLocked = false;
    SetLeague(nullptr);
    HasLevel = level != nullptr;
    IsFree = !level;
  }
  void OnClick() {
    // The league window opens from a locked slot only after the first finished picture, the same
    // condition under which Refresh shows the league.
    if (IsLocked && Library().GetNumCompletedLevels() > 0) ui::Window::Open("PineLeagueWindow");
  }
};

struct RandomOfferItem : Context {
  // Kept from the last Update so that Draw pays in the way the button showed.
  RandomLevelConditions conditions{};
  Property<int> Cost;
  Property<bool> IsForEnergy, CanTake, HasAdTickets, HasNextLevel;
  Event<> Taken;
  void Update() {
    conditions = Slots().GetRandomLevelConditions();
    IsForEnergy = conditions == RandomLevelConditions::Energy;
    CanTake = Slots().CanTakeRandomLevel(conditions);
    HasAdTickets = conditions == RandomLevelConditions::AdTicket;
    HasNextLevel = Slots().HasAvailableRandomLevels();
    Cost = Slots().GetRandomLevelCost();
    if (!IsForEnergy) Get<ads::AdsController>().UpdatePlacementShowInfo(Library().GetDef().RandomLevels.AdPlacement);
  }
  // Does not draw by itself: Taken is handled by the page, which starts Draw. With no picture
  // left, a window opens instead.
  void OnTakeButtonClick() {
    if (HasNextLevel) Taken();
    else ui::Make<PineNoNextLevelWindow>()->SetActive(true);
  }
};

// What happens to the slots. Each waits for whatever its listeners show.
struct PineStorySlotLevelTaken : IEvent {
  std::string LevelId;
};
struct PineStorySlotLevelPlaced : IEvent {
  int SlotIdx = 0;
};
struct PineStoryLevelReplacing : IEvent {};
struct PineStoryLevelRemoving : IEvent {
  int SlotIdx = 0;
  // Filled from SlotIdx, which must stay declared before it: creating the event with SlotIdx 3
  // alone gives the target "3".
  std::string TargetId = std::to_string(SlotIdx);
};
struct PineStoryLevelReplaced : IEvent {
  int SlotIdx = 0;
  std::string LevelId;
};
struct PineSlotUnlocking : IEvent {
  int SlotIdx = 0;
  std::string TargetId = std::to_string(SlotIdx);
};
struct PineLeagueChanged : IEvent {
  int FirstLockedSlotIdx = 0;
};
struct EventOfferEnabled : IEvent {};  // it is about to open, for good
REFLECT(PineStorySlotLevelTaken, IEvent, LevelId)
REFLECT(PineStorySlotLevelPlaced, IEvent, SlotIdx)
REFLECT(PineStoryLevelReplacing, IEvent)
REFLECT(PineStoryLevelRemoving, IEvent, SlotIdx, TargetId)
REFLECT(PineStoryLevelReplaced, IEvent, SlotIdx, LevelId)
REFLECT(PineSlotUnlocking, IEvent, SlotIdx, TargetId)
REFLECT(PineLeagueChanged, IEvent, FirstLockedSlotIdx)
REFLECT(EventOfferEnabled, IEvent)

struct PineSlotsStatusChanged {
  int AvailableSlots = 0, FreeSlots = 0, FullSlots = 0;
  std::string EventSource;
};
REFLECT(PineSlotsStatusChanged, void, AvailableSlots, FreeSlots, FullSlots, EventSource)

// What the options mean: up to 3 the saved sorting, then the two pages.
enum StorySortingOptionId { Incompleted = 4, Completed = 5 };

// Until a picture has been finished there are no fields, so the completed page cannot be reached
// from here either.
std::vector<SortingField> StorySortingFields() {
  if (Library().GetNumCompletedLevels() == 0) return {};
  return {{"ui.PineSorting.Progress",
           {{Incompleted, "ui.PineSorting.Incompleted"}, {Completed, "ui.PineSorting.Completed"}}},
          {"ui.PineSorting.Size", {{0, "ui.PineSorting.BigFirst"}, {1, "ui.PineSorting.SmallFirst"}}},
          {"ui.PineSorting.Date", {{2, "ui.PineSorting.NewFirst"}, {3, "ui.PineSorting.OldFirst"}}}};
}
// Joins the option of the page shown with the saved sorting. On the main page with a saved sorting
// of value 2 the result is {2, 4}; with None it is {4}.
std::set<int> StorySorting(int page) {
  std::set<int> chosen{page};
  if (Slots().GetSorting() != PineSorting::None) chosen.insert(static_cast<int>(Slots().GetSorting()));
  return chosen;
}

// ---- all that is finished ----

struct PineStoryCompletedPage : PicturesPage {
  explicit PineStoryCompletedPage(PineWindow& window)
      : PicturesPage("UI/PineStoryCompletedPage/PineStoryCompletedPage", PinePageType::Thematic, window) {
    Fill();
  }
  std::vector<SortingField> GetSortingFields() const override { return StorySortingFields(); }
  std::set<int> GetSorting() const override { return StorySorting(Completed); }
  void ChangeSorting(bool, int option) override {
    if (option == Incompleted) return Window.GoToPage(PinePageType::Thematic);
    if (option == Completed) return;
    // The two page options have returned above, so only 0 to 3 reach this cast. The new order is
    // kept by the controller, which is why Fill has to read the list again.
    Slots().Sort(static_cast<PineSorting>(option));
    Fill();
  }

private:
  void Fill() {
    std::vector<std::shared_ptr<LevelContent>> levels;
    for (auto* level : Slots().GetCompletedLevels()) {
      auto& item = *levels.emplace_back(std::make_shared<LevelContent>(*level, LevelContent::Completed));
      item.Clicked.Always([def = item.Def] {
        ui::Make<StartGameWindow>(std::make_shared<PineStoryReplayGameMode>(def))->SetActive(true);
      });
    }
    Pictures->Show(levels);
  }
};

// ---- the page ----

struct PineStoryPage : PinePage {
  VariableContext<RandomOfferItem> RandomOffer;
  VariableContext<RandomEventLevelPanel> EventOffer;
  Property<bool> IsEventOfferOpen, IsEventOfferSelected;  // else it is the other one
  // This member hides the free function of the same name, so inside the page the controller is
  // reached as library::Slots().
  Collection<SlotItem> Slots;
  VariableContext<LevelContent> ReplacementLevel;  // drawn, and all slots are full
  Property<bool> HasReplacementLevel, IsPreviewVisible;

  explicit PineStoryPage(PineWindow& window)
      : PinePage("UI/PineStoryPage/PineStoryPage", PinePageType::Thematic, window),
        RandomOffer(std::make_shared<RandomOfferItem>()) {
    RandomOffer->Taken.Always([this] { flow = Draw(); });
    // One item more than there are slots. When all 4 of 4 are owned, item 4 is the first one
    // beyond them and still has room to show the league.
    for (int slot = 0; slot <= library::Slots().GetTotalNumSlots(); ++slot) Slots.Add(std::make_shared<SlotItem>(slot));
    Refresh();
  }
  std::string GetTab() const override { return "UI/PineWindowUI1/TabItemStory"; }
  bool IsNew() const override { return !Get<PineStoryData>().NewLevels.empty(); }
  // The new mark of the tab lasts until the player leaves it, not just until the page is opened.
  void OnTabLeft() override { Get<PineStoryData>().NewLevels.clear(); }

  void OnActivated() override {
    Refresh();
    // Read after Refresh, which renews both values. The event offer comes to the front only if it
    // is visible and no random picture can be taken now.
    IsEventOfferSelected = EventOffer->IsVisible && !RandomOffer->CanTake;
    Report("OnActivated");
  }
  void OnDeactivated() override { Report("OnDeactivated"); }
  void OnWindowActivated() override {
    Refresh();
    if (Library().GetNumUnappliedSlots() > 0) flow = UnlockSlots();
    // Windows can be activated again during the opening, so a second one starts only when the
    // first is over.
    if (EventOffer->IsVisible && !IsEventOfferOpen && opening.IsOver()) opening = OpenEventOffer();
  }
  std::vector<SortingField> GetSortingFields() const override { return StorySortingFields(); }
  std::set<int> GetSorting() const override { return StorySorting(Incompleted); }
  void ChangeSorting(bool, int option) override {
    if (option == Completed) return Window.SetCurrentPage(std::make_shared<PineStoryCompletedPage>(Window));
    if (option == Incompleted) return;
    library::Slots().Sort(static_cast<PineSorting>(option));
    Refresh();
  }

  void OnRandomOfferClick() { IsEventOfferSelected = false; }
  void OnEventOfferClick() { IsEventOfferSelected = true; }
  void OnRejectTakenLevelButtonClick() {
    library::Slots().Reject();
    Refresh();
  }
  void OnBlockColliderClick() {  // beside what can be chosen
    // Without a waiting picture the click does nothing; with one, the player is asked before it is
    // rejected.
    if (auto* taken = library::Slots().GetTakenLevel())
      Ask("PineReplacementAbortWindow", *taken, [this] { OnRejectTakenLevelButtonClick(); });
  }

private:
  Subscription answered;
  // Two tasks, because unlocking slots and opening the event offer can be started by the same
  // activation.
  Task<> flow, opening;

  // Rebuilds the page from the controllers. Items below the applied count get their picture or
  // become free, the next one shows the league, and those further on are left locked. While a
  // drawn picture waits for a place, the first filled slot is selected as the one to replace.
  void Refresh() {
    RandomOffer->Update();
    UpdateEventOffer();
    int owned = library::Slots().GetNumAppliedSlots();
    bool hasLeague = Library().GetNumCompletedLevels() > 0;
    for (auto slot : Slots)
      if (slot->Index < owned) slot->SetLevel(MakeLevel(slot->Index));
      else if (hasLeague && slot->Index == owned) slot->SetLeague(std::make_shared<LeagueContent>());
    auto* taken = library::Slots().GetTakenLevel();
    ReplacementLevel = taken ? std::make_shared<LevelContent>(*taken) : nullptr;
    HasReplacementLevel = IsPreviewVisible = taken != nullptr;
    for (auto slot : Slots)
      if (taken && slot->Level) return Select(*slot->Level.Value());
  }

  void UpdateEventOffer() {
    IsEventOfferOpen = Get<PineEventData>().IsOfferEnabled;
    auto offer = MakeEventOffer(Window);
    // An offer that was opened once stays visible even if its restriction no longer passes.
    offer->IsVisible = IsEventOfferOpen || IsPasses(Get<PineEventDef>().OfferRestriction);
    EventOffer = offer;
  }
  Task<> OpenEventOffer() {
    co_await Delay(.4f);
    // The flags change after the event, so listeners run while the offer is still closed.
    co_await Emit(EventOfferEnabled());
    IsEventOfferOpen = Get<PineEventData>().IsOfferEnabled = true;
  }

  std::shared_ptr<LevelContent> MakeLevel(int slot) {
    auto* def = library::Slots().GetSlotLevel(slot);
    if (!def) return nullptr;
    auto level = std::make_shared<LevelContent>(*def);
    level->IsNew = library::Slots().IsLevelNew(def->Id);
    // While a drawn picture waits, a click chooses what to replace; otherwise it starts the game.
    // The handler holds a raw pointer because a shared one, stored in the content's own event,
    // would keep the content alive for good.
    level->Clicked.Always([this, slot, level = level.get()] { HasReplacementLevel ? Select(*level) : Play(slot); });
    // The definition is copied, so the question does not depend on what the slot holds by the time
    // it is asked.
    level->Replaced.Always(
        [this, slot, def = *def] { Ask("PineReplacementConfirmWindow", def, [this, slot] { flow = Replace(slot); }); });
    return level;
  }
  // Compares addresses, not ids, so level must be the very object that one of the slots holds.
  void Select(LevelContent& level) {
    for (auto slot : Slots)
      if (slot->Level) slot->Level->IsSelected = slot->Level.Value().get() == &level;
  }
  void Play(int slot) {
    auto mode = std::make_shared<PineStoryGameMode>(slot);
    library::Slots().MarkLevelAsSeen(mode->GetDef().Id);
    ui::Make<StartGameWindow>(mode)->SetActive(true);
  }

  Task<> Draw() {
    // Too little energy leads to the shop before anything is locked or taken.
    if (RandomOffer->IsForEnergy && !RandomOffer->CanTake)
      co_return play::OpenShop(model::ResourceType::Energy, "StoryPinePage");
    // Held by pointer so that it can be dropped while the player looks at the picture and taps,
    // and taken again for the movement.
    auto lock = std::make_unique<InputLock>();
    if (!co_await library::Slots().TakeRandomLevel(RandomOffer->conditions)) co_return;
    // It has its slot before anything moves.
    auto drawn = *library::Slots().GetTakenLevel();
    auto free = library::Slots().GetFreeSlotIndex();
    if (free) library::Slots().Confirm(*free);

    auto* grade = Library().GetQualityDef(drawn.Quality);
    auto window = ui::Make<PineLevelWindow>(drawn, grade ? grade->Name : "", grade ? grade->Message : "",
                                            Library().CalculateStarsReward(drawn));
    window->SetActive(true);
    co_await window->WhenReady();
    co_await Emit(PineStorySlotLevelTaken{.LevelId = drawn.Id});
    lock = nullptr;
    co_await window->Tapped;
    lock = std::make_unique<InputLock>();
    window->LeavePicture();
    // With all slots full the picture stays taken. Refresh then offers it as the replacement, and
    // the player picks a slot.
    if (free) co_await Emit(PineStorySlotLevelPlaced{.SlotIdx = *free});
    else co_await Emit(PineStoryLevelReplacing());
    window->Destroy();
    Refresh();
    // Detached, since Draw holds the input lock until it ends and waiting for the tutorial would
    // keep the lock just as long.
    if (!free) Detach(Get<ui::ITutorialController>().Play("PineStoryReplaceTutorial"));
  }

  void Ask(const char* question, const model::LevelDef& about, std::function<void()> ifYes) {
    auto window = ui::Make<PineReplacementWindow>(question, about);
    // Kept in a member because the subscription has to outlive this call; the next question
    // replaces it.
    answered = window->Answered.Subscribe([ifYes = std::move(ifYes)](bool isYes) {
      if (isYes) ifYes();
    });
    window->SetActive(true);
  }

  Task<> Replace(int slot) {
    InputLock lock;
    // The id is copied before Confirm, after which the picture is no longer the taken one.
    auto arriving = library::Slots().GetTakenLevel()->Id;
    library::Slots().Confirm(slot);
    // Both run side by side: the old picture leaves while the new one sets off 0.6 seconds later.
    // The slot looks free in between, until Refresh puts the new picture in.
    co_await All(Remove(slot), Bring(arriving, slot));
    Refresh();
  }
  Task<> Remove(int slot) {
    co_await Emit(PineStoryLevelRemoving{.SlotIdx = slot});
    Slots[slot]->SetLevel(nullptr);
  }
  Task<> Bring(std::string levelId, int slot) {
    co_await DelayReal(.6f);
    IsPreviewVisible = false;
    co_await Emit(PineStoryLevelReplaced{.SlotIdx = slot, .LevelId = levelId});
  }

  // With 2 applied and 2 unapplied slots, it opens 2 and 3 in turn and then reports 4 as the first
  // locked one.
  Task<> UnlockSlots() {
    InputLock lock;
    co_await Delay(.5f);
    int first = library::Slots().GetNumAppliedSlots(), owned = first + Library().GetNumUnappliedSlots();
    for (int slot = first; slot < owned; ++slot) {
      co_await Emit(PineSlotUnlocking{.SlotIdx = slot});
      Slots[slot]->SetLevel(nullptr);
    }
    // Applied only after the slots were shown, so a flow cut short leaves the count as it was and
    // the next activation starts again. It must come before Refresh, which reads the applied count
    // and the league.
    Library().ApplyUnappliedSlots();
    Refresh();
    co_await Emit(PineLeagueChanged{.FirstLockedSlotIdx = owned});
  }

  void Report(const char* source) const {
    int available = library::Slots().GetNumAppliedSlots(), full = 0;
    // Counts what the items show since the last Refresh. With 4 applied slots and 3 pictures it
    // sends 4, 1 and 3.
    for (auto slot : Slots) full += slot->HasLevel ? 1 : 0;
    analytics::Send(PineSlotsStatusChanged{available, available - full, full, source});
  }
};
OLDER_LIBRARY_PAGE(PineStoryPage, BeforeAll)

REFLECT(LeagueContent, Context, Icon, Progress, IsFinal, OnClick)
REFLECT(SlotItem, Context, Index, Number, IsLocked, ShowLock, HasLevel, HasLeague, IsFree, Level, League, OnClick)
REFLECT(RandomOfferItem, Context, Cost, IsForEnergy, CanTake, HasAdTickets, HasNextLevel, OnTakeButtonClick)
REFLECT(PineStoryCompletedPage, PicturesPage)
REFLECT(PineStoryPage, PinePage, RandomOffer, EventOffer, IsEventOfferOpen, IsEventOfferSelected, Slots,
        ReplacementLevel, HasReplacementLevel, IsPreviewVisible, OnRandomOfferClick, OnEventOfferClick,
        OnRejectTakenLevelButtonClick, OnBlockColliderClick)

}  // namespace
}  // namespace library
