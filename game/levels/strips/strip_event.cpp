/*
 * Shows a strip of daily pictures to the player: one window sells it, one lists its days and opens
 * them, and one says that a day is still closed. LevelStripEventDef::Open picks between the first
 * two by whether the player has the strip's data, so a purchase turns the same event from an offer
 * into a way in. The windows keep no progress themselves: they read LevelStripsController when
 * they are built, and an unlock goes back through it, then on to KeepEvents and a save.
 */
#include "game/levels/strips/strip_event.h"

#include "game/levels/strips/strips.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/rewards/confirmations.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace levels {

REFLECT(LevelStripEventData, live_events::SalesData)
REFLECT(LevelStripEventDef, live_events::EventDef, ProductId, LevelStripId, Window)
SAVED_EVENTS(LevelStripEventData, "LevelStripEvents")

namespace {

using Offer = std::shared_ptr<LevelStripEventData>;

// An event of another kind throws std::bad_cast here, as the cast is to a reference.
const LevelStripEventDef& DefOf(const live_events::IEventData& offer) {
  return dynamic_cast<const LevelStripEventDef&>(*offer.RecordDef->Event);
}
// Turns the controller's null into an exception, so the windows below can use the strip without
// asking.
const LevelStripDef& StripOf(const std::string& id) {
  if (auto* strip = Get<LevelStripsController>().GetStripDef(id)) return *strip;
  throw std::out_of_range("There is no strip " + id);
}
// Stops at the first gold part and leaves out other kinds; a reward without gold gives 0.
int GoldIn(const model::Reward& reward) {
  for (auto* part : model::Unpack({reward}))
    if (auto* resource = dynamic_cast<const model::ResourceRewardDef*>(part);
        resource && resource->ResourceType == model::ResourceType::Gold)
      return resource->GetAmount();
  return 0;
}

// ---- a page a day ----

struct LevelStripLevelLockedWindow : ui::Window {
  Property<int> DayNumber;
  explicit LevelStripLevelLockedWindow(int day) : DayNumber(day) {}
  void OnOkButtonClick() { Destroy(); }
};
REFLECT(LevelStripLevelLockedWindow, ui::Window, DayNumber, OnOkButtonClick)

struct DayItem : Context {
  // DayIdx counts from 0 like the controller, Number from 1 for the player.
  int DayIdx, Number, GoldReward;
  std::string Image, Name;
  // Read once, when the item is built: a page that falls due while the window is open still looks
  // closed, but Unlock asks the controller afresh.
  bool IsLocked, IsUnlockable;
  std::int64_t Time;  // when it can be opened
  std::function<void()> Unlock, Play;

  DayItem(const LevelStripDef& strip, int day)
      : DayIdx(day),
        Number(day + 1),
        GoldReward(GoldIn(strip.Reward)),
        Name(strip.Levels[day].GetName()),
        IsLocked(!Strips().IsDayUnlocked(strip.Id, day)),
        IsUnlockable(IsLocked && Strips().CanUnlockDay(strip.Id, day)),
        Time(Strips().GetDayTime(strip.Id, day)) {
    // The definition is const, so FillIn gets a copy, and the preview is read from that copy
    // afterwards.
    auto level = strip.Levels[day];
    library::FillIn(level);
    Image = level.GetPreview();
  }
  void OnUnlockButtonClick() { Unlock(); }
  void OnPlayButtonClick() { Play(); }

private:
  static LevelStripsController& Strips() { return Get<LevelStripsController>(); }
};
REFLECT(DayItem, Context, Number, GoldReward, Image, Name, IsLocked, IsUnlockable, Time, OnUnlockButtonClick,
        OnPlayButtonClick)

struct LevelStripUnlockWindow : ui::Window {
  std::string Name;
  Collection<DayItem> Days;

  // Name is declared before stripId and so is set first, while id still has its text; in the other
  // order it would look up a moved-from string.
  explicit LevelStripUnlockWindow(std::string id) : Name(platform::Localize(StripOf(id).Name)), stripId(std::move(id)) {
    auto& strip = StripOf(stripId);
    for (int i = 0; i < std::ssize(strip.Levels); ++i) {
      auto day = std::make_shared<DayItem>(strip, i);
      // The day is captured by value because i changes with each turn of the loop.
      day->Unlock = [this, i] { Unlock(i); };
      day->Play = [this] { Play(); };
      Days.Add(std::move(day));
    }
  }

private:
  void Unlock(int day) {
    auto& strips = Get<LevelStripsController>();
    // UnlockDay throws for a day that is open or too early, so both cases are sorted out before it
    // is called.
    if (strips.IsDayUnlocked(stripId, day)) return;
    if (!strips.CanUnlockDay(stripId, day)) return OpenLockedDay(stripId, day);
    auto reward = strips.UnlockDay(stripId, day);
    strips.KeepEvents();  // after the last one its way in goes
    Get<state::GameStateController>().Save("LevelStripDayUnlocked", true);
    // UnlockDay has applied the reward already; from here on it is only split up to be shown.
    auto given = rewards::SingleRewards(reward);
    auto picture = std::make_shared<model::FakeRewardDef>();  // it is his already: what he has opened the page for
    picture->Icon = Days[day]->Image;
    picture->Amount = 1;
    given.insert(given.begin(), std::move(picture));
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), given);
    window->NeedToPlayEffect = true;
    window->SetActive(true);
    Destroy();
  }
  // The pack on the shelf takes its id from the strip, so the same id finds it.
  void Play() { library::ShowPack(stripId); }
  const std::string stripId;
};
REFLECT(LevelStripUnlockWindow, ui::Window, Name, Days)

// ---- for sale ----

struct LevelStripEventWindow : live_events::SalesWindow {
  Collection<ui::Given> Rewards;  // the pictures, and what comes with each
  std::string Cost;
  Property<bool> IsPurchased;

  explicit LevelStripEventWindow(const Offer& of) : SalesWindow(DefOf(*of).Window, of), offer(of) {
    auto& inApps = Get<model::InAppsController>();
    if (auto* product = inApps.FindProductById(DefOf(*offer).ProductId))
      for (auto& reward : product->Rewards) Rewards.Add(std::make_shared<ui::Given>(reward));
    auto& strip = StripOf(DefOf(*offer).LevelStripId);
    for (auto& part : rewards::SingleRewards(strip.Reward)) {
      // The strip's reward is for one day, the window shows the sum: 60 gold over 7 days appears
      // as 420.
      part->Amount *= static_cast<int>(strip.Levels.size());
      Rewards.Add(std::make_shared<ui::Given>(part));
    }
    // Without metadata from the store the price stays empty.
    if (auto price = inApps.GetProductMetadata(DefOf(*offer).ProductId)) Cost = price->Price;
  }
  void OnPurchaseButtonClick() {
    if (!IsPurchased && !Get<model::InAppsController>().IsProcessing) Detach(ToEnd(Purchase()));
  }

private:
  Task<> Purchase() {
    // The copy lives in the coroutine's frame, so the ids stay valid across the co_await.
    auto def = DefOf(*offer);
    // Holds the id alone and not this window, which is destroyed after a successful purchase.
    auto open = [id = def.LevelStripId] { ui::Make<LevelStripUnlockWindow>(id)->SetActive(true); };
    IsPurchased =
        Tell(co_await rewards::BuyProduct(def.ProductId, rewards::PurchaseWindowType::Default, open), def.ProductId);
    if (IsPurchased) Destroy();
  }
  Offer offer;
};
REFLECT(LevelStripEventWindow, live_events::SalesWindow, Rewards, Cost, IsPurchased, OnPurchaseButtonClick)

struct ShowLevelStripEventWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно оффера 7 дней"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    // KeepEvents sets EndTime to -1 for a strip that the player has and hasn't fully opened, so
    // such an event is passed over here.
    for (auto& offer : Get<live_events::EventsController>().GetEvents<LevelStripEventData>())
      if (offer->EndTime > 0 && Get<model::InAppsController>().IsReady()) return ui::Make<LevelStripEventWindow>(offer);
    return nullptr;
  }
};
REFLECT(ShowLevelStripEventWindowActionDef, model::ActionDef)

}  // namespace

// The notice counts from 1: index 4 is shown as day 5. Without the strip no day is ever due, so
// that player gets the notice, too.
void OpenLockedDay(const std::string& stripId, int dayIdx) {
  if (Get<LevelStripsController>().CanUnlockDay(stripId, dayIdx))
    ui::Make<LevelStripUnlockWindow>(stripId)->SetActive(true);
  else ui::Make<LevelStripLevelLockedWindow>(dayIdx + 1)->SetActive(true);
}

void LevelStripEventDef::Open(const std::shared_ptr<live_events::IEventData>& data) const {
  // The strip's data is asked first, so an owner reaches his pages even when the store can't be
  // reached.
  if (Get<LevelStripsController>().GetStripData(LevelStripId))
    ui::Make<LevelStripUnlockWindow>(LevelStripId)->SetActive(true);
  else if (model::ReachStore())
    ui::Make<LevelStripEventWindow>(std::static_pointer_cast<LevelStripEventData>(data))->SetActive(true);
}

}  // namespace levels
