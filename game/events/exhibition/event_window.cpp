/*
 * Shows the exhibition to the player: the page with its prizes, pictures and crate, and the small
 * windows opened from it. ExhibitionEventDef::Open lets looks that wait at the button fly first,
 * then ShowExhibition makes the page or joins the one that exists, and after the page is gone it
 * may close the run. The run holds the state; Update() copies it into the properties that the
 * views read. One task at a time, kept in showing, leads through preview, purchase, scene and move
 * to the front. Prizes not announced yet wait in RecentlyTakenRewards until a later visit.
 */
#include "game/meta/events/event_window.h"

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/analytics/resources.h"
#include "game/events/exhibition/tram.h"
#include "game/meta/events/event_pictures.h"
#include "game/meta/main_screen/event_button.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/steps.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/auto_preview_items.h"
#include "game/world/slots/preview_items.h"
#include "game/world/slots/slots_controller.h"

namespace events {
namespace {

EVENT_BUTTON(ExhibitionScreenComponent, ExhibitionEventData)

// How one gets looks, and what for.
struct ExhibitionEventInfoWindow : meta::EventWindow<ExhibitionEventData> {
  const std::string Name = platform::Localize(Event->Def().Name);
  ExhibitionEventInfoWindow() : EventWindow("UI/ExhibitionEventInfoWindow/ExhibitionEventInfoWindow") {}
};
REFLECT(ExhibitionEventInfoWindow, ui::Window, Event, Name)

// Where they come from …
struct ExhibitionScoreInfoWindow : meta::EventWindow<ExhibitionEventData> {
  const std::string Name = platform::Localize(Event->Def().Name);
  const int Rate = Event->ScorePerHour();
};
REFLECT(ExhibitionScoreInfoWindow, ui::Window, Event, Name, Rate)

// … and what is in a crate.
struct ExhibitionChestInfoWindow : meta::EventWindow<ExhibitionEventData> {
  const std::string Text =
      Format(platform::Localize("event.Nearly.crate"), Event->Def().Chest.Drop, Event->CountNewPictures(1));
};
REFLECT(ExhibitionChestInfoWindow, ui::Window, Event, Text)

// ---- what its views hear ----

struct ExhibitionScoreApplied : IEvent {
  // Sent before the run changes. OldScore is the score as it stands and NewScore is worked out
  // ahead: with 120 looks and 30 waiting the views hear 30, 120 and 150.
  int Delta = 0, OldScore = 0, NewScore = 0;
};
REFLECT(ExhibitionScoreApplied, IEvent, Delta, OldScore, NewScore)
struct ExhibitionGeneratorSpeedChanged : IEvent {
  int OldSpeed = 0, NewSpeed = 0, Delta = 0;
};
REFLECT(ExhibitionGeneratorSpeedChanged, IEvent, OldSpeed, NewSpeed, Delta)
struct ExhibitionRegularRewardPurchased : IEvent {
  int RewardIndex = 0, OldOrderIndex = 0, NewOrderIndex = 0, NumPurchasedRewards = 0, TotalNumRewards = 0;
  bool IsLast = false;
};
REFLECT(ExhibitionRegularRewardPurchased, IEvent, RewardIndex, OldOrderIndex, NewOrderIndex, NumPurchasedRewards,
        TotalNumRewards, IsLast)

// ---- the page ----

std::vector<std::string> FurnitureIn(const ExhibitionRewardDef& prize) {
  // The icon name of a slot item serves as its id for SlotsData and SlotsController. Other rewards
  // are left out, so the list can be empty.
  std::vector<std::string> items;
  for (auto* part : model::Unpack({prize.Reward}))
    if (TypeName(*part) == "SlotItemRewardDef") items.push_back(part->GetDefaultIconName());
  return items;
}

// A thing on its plinth. The last one is a present for who has all others.
struct ExhibitionPrize : Context {
  const ExhibitionRewardDef Def;
  const int Index, Price, Discount;  // that, in percent, only stands on its plate
  // Initialised from Index, so it has to stay declared below it.
  const bool IsFinal = Index == ExhibitionEventData::FinalReward;
  std::string Id, Thing;
  Property<bool> IsReady, IsTaken;
  Property<std::string> Text;  // on its plate
  std::function<void()> Click;

  ExhibitionPrize(ExhibitionRewardDef def, int index, int price, int discount)
      : Def(std::move(def)), Index(index), Price(price), Discount(discount) {
    // The parameter has been moved into Def, so only the member may be read here. The first piece
    // of furniture stands for the whole prize.
    auto items = FurnitureIn(Def);
    Id = items.empty() ? "" : items[0];
    auto* item = items.empty() ? nullptr : Get<world::SlotsData>().GetItemDef(items[0]);
    Thing = item ? item->Icon : GetIcon(*Def.Reward);
  }
  void OnClick() { Click(); }
};
REFLECT(ExhibitionPrize, Context, Id, Thing, Discount, IsFinal, IsReady, IsTaken, Text, OnClick)

// Over a prize that stands in its room. Its place may still have to open.
struct ExhibitionPreviewItemsWindow : world::PreviewItemsWindow {
  const int Looks;
  std::string Left;  // how many prizes the present still waits for
  bool IsSlotLocked = false;
  std::string SlotUnlockDay;  // none: nobody knows

  ExhibitionPreviewItemsWindow(const ExhibitionPrize& prize, int looks, const std::vector<std::string>& items,
                               world::Price price)
      : PreviewItemsWindow(std::move(price)),
        Looks(looks),
        Left(prize.IsFinal && !prize.IsTaken ? prize.Text.Value() : "") {
    // The latest day among the items counts. A negative index means open, the largest int means
    // locked with no known day, and skipping that one also keeps day + 1 from overflowing. Items
    // with -1 and 4 give a locked place that opens on day 5.
    int day = -1;
    for (auto& id : items) day = std::max(day, Get<world::SlotsController>().GetUnlockDayIndex(id));
    IsSlotLocked = day >= 0;
    if (IsSlotLocked && day < std::numeric_limits<int>::max())
      SlotUnlockDay = Format(platform::Localize("ui.common.day"), day + 1);
  }
};
REFLECT(ExhibitionPreviewItemsWindow, world::PreviewItemsWindow, Looks, Left, IsSlotLocked, SlotUnlockDay)

// The exhibition. Looks that have come meanwhile fly to the others whenever it is seen.
struct ExhibitionEventWindow : meta::EventWindow<ExhibitionEventData> {
  Property<int> Looks, Rate;
  Property<std::int64_t> CakeEndTime;
  Collection<meta::EventPicture> Pictures;
  Property<std::optional<Vec2>> Sight;  // of their wall
  Collection<ExhibitionPrize> Prizes;
  std::shared_ptr<meta::ChestPrice> Crate = std::make_shared<meta::ChestPrice>();
  Property<std::string> InCrate;  // a picture that looks out of it
  const std::shared_ptr<ExhibitionAdBonusPanel> AdBonus = std::make_shared<ExhibitionAdBonusPanel>(Event);

  explicit ExhibitionEventWindow(const std::string& view) : EventWindow(view) {
    auto& def = Def<ExhibitionEventDef>();
    meta::ShowEventPictures(Pictures, def.LevelCategoryId);
    // Bought() leaves out prizes whose move has not been shown, so these are laid out at their old
    // places and CatchUp() announces the move from there.
    for (int i : Order(Bought()))
      Add(def.Rewards.Regular[i], i, def.Rewards.Regular[i].Cost, def.Rewards.Regular[i].Discount);
    if (def.Rewards.Final.Reward) Add(def.Rewards.Final, ExhibitionEventData::FinalReward, 0, 0);
    // The task can outlast the page, so it gets a Ref it can test after waiting and its own share
    // of the run instead of a bare this.
    Crate->Open = [page = Ref(this), run = Event](auto way) { return ShowCrate(page, run, way); };
    scored = Event->Score.OnChange.Subscribe([this] { Update(); });  // an ad, a present
    Update();
  }
  void Invite() { AdBonus->SetVisible(!AdBonus->IsVisible); }
  void ShowInfo() { ui::Make<ExhibitionEventInfoWindow>()->SetActive(true); }
  void ShowScoreInfo() { ui::Make<ExhibitionScoreInfoWindow>()->SetActive(true); }
  void ShowChestInfo() { ui::Make<ExhibitionChestInfoWindow>()->SetActive(true); }
  void Leave() {
    // ShowExhibition() wakes when the window is destroyed and then reads this flag, so it must be
    // set first. Leaving before the end makes it false and the run stays open.
    Event->IsUserNotified = Event->IsEnded;
    Destroy();
  }
  bool OnBackButtonClick() override {
    if (AdBonus->IsVisible) AdBonus->SetVisible(false);
    else Leave();
    return true;
  }

protected:
  void OnActivated() override {
    AdBonus->SetVisible(false);
    // Puts the visitors since the last count into Generated, so it must come before the unseen
    // looks are asked for.
    Event->CountVisitors();
    if (int come = Event->UnseenScore(); come > 0) Detach(Collect(come));
    meta::UpdateEventPictures(Pictures);
    // Comment() switches the page off and on while showing still runs, and that task must not be
    // replaced from its own middle.
    if (showing.IsOver()) {
      Event->TakeFinalReward();
      NoteMissingAd(*Event);
      if (Event->IsFinalRewardNews || !Event->RecentlyTakenRewards.empty()) showing = Arrive();
    }
    Update();
    telling = ShowNews();
    waiting = WaitForAds();
  }

private:
  // What is new hangs in sight. Once all that has come has been seen, there is time for the tram.
  Task<> ShowNews() {
    co_await DelayReal(.6);
    constexpr int Columns = 6, InSight = 4;  // of them, while nobody has scrolled
    for (int i = 0; i < Pictures.Count(); ++i)
      if (Pictures[i]->IsNew) {
        // Scrolls just far enough for the column of the first new picture. Columns 0 to 3 give 0,
        // column 4 gives 1 / 2 = 0.5 and column 5 gives 2 / 2 = 1; the row plays no part.
        Sight = Vec2{std::max(0.f, static_cast<float>(i % Columns - InSight + 1) / (Columns - InSight)), 0};
        break;
      }
    co_await DelayReal(1.4);
    if (IsActive() && showing.IsOver() && AdBonus->IsWorthAReminder()) AdBonus->SetVisible(true);
  }

  Task<> WaitForAds() {
    while (true) {
      co_await DelayReal(1);
      auto unlocks = Crate->AdAvailableTime.Value();
      if (unlocks >= 0 && unlocks <= Get<TimeProvider>().GetUtcTime()) UpdateCrate();
      AdBonus->Update();
    }
  }

  void Add(const ExhibitionRewardDef& def, int index, int price, int discount) {
    auto prize = std::make_shared<ExhibitionPrize>(def, index, price, discount);
    // The prize owns Click, so the lambda holds a bare pointer; a shared one would be a cycle that
    // keeps the prize alive for ever.
    prize->Click = [this, prize = prize.get()] {
      if (showing.IsOver()) showing = ToEnd(Look(*prize));
    };
    Prizes.Add(std::move(prize));
  }

  void UpdateCrate() { Crate->Update(GetCrateCost(*Event), Event->NumFreeChests, *Event, Event->SellsCrates()); }

  void Update() {
    auto& def = Def<ExhibitionEventDef>();
    Looks = Event->Score - flying;
    CakeEndTime = Event->AccelerationBoosterEndTime;
    Rate = Event->ScorePerHour() * (CakeEndTime > 0 ? def.AccelerationBooster.Multiplier : 1);
    // TakenRewards also holds the present once it is given, so with twelve prizes it can reach
    // thirteen; min() below keeps the plate at 12/12.
    int taken = static_cast<int>(Event->TakenRewards.size()), all = static_cast<int>(def.Rewards.Regular.size());
    for (auto prize : Prizes) {
      prize->IsTaken = Event->IsTaken(prize->Index);
      prize->IsReady = Event->CanBuy(prize->Index);
      prize->Text = prize->IsFinal ? Format("{0}/{1}", std::min(taken, all), all) : Format("{0:N0}", prize->Price);
    }
    UpdateCrate();
    auto missing = def.MissingLevels();
    auto looksOut =
        std::ranges::find_if(def.Chest.PreviewLevelIds, [&](auto& id) { return std::ranges::count(missing, id) > 0; });
    InCrate = looksOut == def.Chest.PreviewLevelIds.end() ? "" : *looksOut;
    AdBonus->Update();
  }

  // Those that wait at the button at home are on their way already; the others fly from the people. The player has all
  // of them by then.
  Task<> Collect(int come) {
    // Raised before ApplyScore(), so that the Update() which follows the change of Score still
    // shows the old sum. With 100 looks and 30 new ones Score becomes 130 while Looks stays at 100
    // until they have landed. Visits can overlap, hence += and -=.
    flying += come;
    ExhibitionScoreRewardDef looks;
    // Has to be read before ApplyScore() sets Generated to zero.
    looks.Amount = Event->Generated;
    Event->ApplyScore();
    co_await DelayReal(.4);  // the page has come
    if (looks.Amount > 0) ui::FlyReward({-3.5f, -4, 0}, looks);
    co_await DelayReal(.8);
    flying -= come;
    Update();
  }

  static Task<> ShowCrate(Ref<ExhibitionEventWindow> page, std::shared_ptr<ExhibitionEventData> run,
                          meta::ChestConditions way) {
    // A new picture raises the hourly rate, so it is compared before and after the crate. The page
    // may be gone by then.
    int before = run->ScorePerHour();
    co_await events::ShowCrate(way);
    if (page) page->Update();
    int now = run->ScorePerHour();
    if (now != before)
      co_await Emit(ExhibitionGeneratorSpeedChanged{.OldSpeed = before, .NewSpeed = now, .Delta = now - before});
  }

  // ---- a prize in the room ----

  Task<> Look(ExhibitionPrize& prize) {
    auto items = FurnitureIn(prize.Def);
    if (items.empty()) co_return;
    world::Price price;
    // What is taken already and the present keep an empty price, so there is nothing to pay. Pay
    // holds the run itself and not the page.
    if (!prize.IsTaken && !prize.IsFinal)
      price = {.Text = prize.Text, .Icon = "Icons/look", .Pay = [run = Event, index = prize.Index] {
                 return Buy(run, index);
               }};
    auto window = ui::Make<ExhibitionPreviewItemsWindow>(prize, Event->Score, items, std::move(price));
    window->Camera = prize.Def.Camera;
    if (!co_await world::PreviewItems(items, std::exchange(window, nullptr))) co_return;
    if (IsInPlace(items)) co_await Comment(prize.Def.Scenario);
    else co_await Hand(prize.Def);
    co_await CatchUp();
  }
  Task<> Arrive() {
    co_await DelayReal(.5);
    co_await CatchUp();
  }
  // What was bought and not shown yet, also before the game was closed.
  Task<> CatchUp() {
    while (!Event->RecentlyTakenRewards.empty()) co_await MoveToFront(Event->RecentlyTakenRewards.front());
    if (Event->IsFinalRewardNews) co_await ShowPresent();
  }
  static Task<bool> Buy(std::shared_ptr<ExhibitionEventData> run, int index) {
    // run->Buy() throws when the prize can't be bought, so this is asked first. Otherwise the
    // window on how to get looks opens, but only while this run is still the current exhibition.
    if (run->CanBuy(index)) {
      run->Buy(index);
      co_return true;
    }
    if (FindExhibition() == run) ui::Make<ExhibitionEventInfoWindow>()->SetActive(true);
    co_return false;
  }

  // Those of the player stand in front, as he has bought them, once they have moved there.
  int CountAll() const { return static_cast<int>(Def<ExhibitionEventDef>().Rewards.Regular.size()); }
  std::vector<int> Bought() const {
    auto bought = Event->TakenRewards;
    // Indexes outside the current list go too, since the constructor uses the result to index
    // Regular; a saved run may know prizes that the content has dropped.
    std::erase_if(bought, [this, all = CountAll()](int i) {
      return i < 0 || i >= all || std::ranges::count(Event->RecentlyTakenRewards, i) > 0;
    });
    return bought;
  }
  std::vector<int> Order(std::vector<int> bought) const {
    for (int i = 0; i < CountAll(); ++i)
      if (std::ranges::count(bought, i) == 0) bought.push_back(i);
    return bought;
  }
  Task<> MoveToFront(int index) {
    // Both lists are built while index still counts as recent, so before shows the row without
    // this move. With five prizes, 2 bought earlier and 4 now, the row is 2, 0, 1, 3, 4:
    // OldOrderIndex is 4, NewOrderIndex 1 and NumPurchasedRewards 2.
    auto bought = Bought();
    int place = static_cast<int>(bought.size());
    auto before = Order(std::move(bought));
    // Erased before the early return below: CatchUp() loops until this list is empty and would
    // never get past an index that is no longer in the content.
    std::erase(Event->RecentlyTakenRewards, index);
    auto found = std::ranges::find(before, index);
    if (found == before.end()) co_return;  // content has fewer by now
    ExhibitionRegularRewardPurchased message{.RewardIndex = index,
                                             .OldOrderIndex = static_cast<int>(found - before.begin()),
                                             .NewOrderIndex = place,
                                             .NumPurchasedRewards = place + 1,
                                             .TotalNumRewards = CountAll(),
                                             .IsLast = place + 1 == CountAll()};
    co_await ui::ShowInTurn({[message] { return Emit(message); }});
  }

  // Somebody always has something to say about it.
  Task<> Comment(std::string scene) {
    if (scene.empty()) co_return;
    SetActive(false);
    Completion<> played;
    Get<story::ScenarioPlayer>().Play(std::move(scene), [played](bool) { played.Complete(); });
    co_await played;
    SetActive(true);
  }

  // The story may not have opened its place yet. Then it waits.
  static bool IsInPlace(const std::vector<std::string>& items) {
    // Also true for an empty list, so Hand() adds no note to a reward without furniture.
    return std::ranges::all_of(items, [](auto& id) { return Get<world::SlotsController>().IsInstalled(id); });
  }
  static Task<> Hand(const ExhibitionRewardDef& prize) {
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), model::Rewards{prize.Reward});
    if (!IsInPlace(FurnitureIn(prize)))
      window->Message = platform::Localize("ui.ExhibitionEventWindow.RewardNotAvailable");
    window->SetActive(true);
    co_await std::exchange(window, nullptr)->WhenDestroyed();
  }
  Task<> ShowPresent() {
    // Cleared before the first wait, so that the present is not shown a second time.
    Event->IsFinalRewardNews = false;
    auto prize = Def<ExhibitionEventDef>().Rewards.Final;
    auto items = FurnitureIn(prize);
    co_await Hand(prize);
    if (!IsInPlace(items)) co_return;
    co_await world::AutoPreviewItems(items);
    co_await Comment(prize.Scenario);
  }

  int flying = 0;  // looks on their way
  Subscription scored;
  // showing also serves as a lock: while it runs, clicks on prizes, a new arrival and the ad
  // reminder are skipped.
  Task<> showing, telling, waiting;
};
REFLECT(ExhibitionEventWindow, ui::Window, Event, Looks, Rate, CakeEndTime, Pictures, Sight, Prizes, Crate, InCrate,
        AdBonus, Invite, ShowInfo, ShowScoreInfo, ShowChestInfo, Leave)

// Visitors in the room of the page: one more for each hundred looks.
struct ExhibitionVisitors : Component {
  void OnStart() override {
    auto run = FindExhibition();
    // The test is <= from index 0, so one visitor is there even with no looks: 250 looks give 2
    // and show three children. Without a run the children stay as they are.
    for (int i = 0; run && i < std::ssize(Object().Children()); ++i)
      Object().Children()[i]->SetActive(i <= run->Score / 100);
  }
};
REFLECT(ExhibitionVisitors, Component)

}  // namespace

// Looks that wait at the button fly on to the page.
static Task<> OpenFromHome(std::shared_ptr<ExhibitionEventData> run) {
  // The looks are only announced here. Unapplied keeps its value until Collect() on the page adds
  // it to Score.
  if (int come = run->Unapplied; come > 0) {
    ExhibitionScoreApplied message{.Delta = come, .OldScore = run->Score, .NewScore = run->Score + come};
    co_await ui::ShowInTurn({[message] { return Emit(message); }});
  }
  co_await ShowExhibition(std::move(run));
}
void ExhibitionEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  Detach(OpenFromHome(std::static_pointer_cast<ExhibitionEventData>(run)));
}

Task<> ShowExhibition(std::shared_ptr<ExhibitionEventData> run) {
  std::shared_ptr<ui::Window> window = Get<ui::HistoryWindowManager>().GetWindow<ExhibitionEventWindow>();
  if (!window || window->IsDestroyed()) {  // one may still be on its way out
    window = ui::Make<ExhibitionEventWindow>(run->Def().Window);
    window->SetActive(true);
  }
  co_await std::exchange(window, nullptr)->WhenDestroyed();
  // Leave() sets the flag when the page is left after the end. The run may have been replaced
  // during the wait, and then it is not closed from here.
  if (run->IsUserNotified && FindExhibition() == run) co_await CloseExhibition(run);
}

}  // namespace events
