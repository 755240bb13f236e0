/*
 * Runs offers made of parts: pays the free ones, sells the others, and shows the player what he
 * got. A click on a StepItem goes to the window's Take, which lets Obtain pay or buy, hides the
 * window during ShowTaken, and brings it back unless the offer is over. Purchases also arrive
 * through BoughtParts, which listens for applied products and may mark a part before Obtain has
 * its answer. Both ways meet in the free function Take, which doesn't mark a part twice and then
 * passes over what needn't be bought. Progress lives in PartsOfferData; the window only copies it
 * in Refresh.
 */
#include "game/offers/parts/offer_in_parts.h"

#include "engine/async/waits.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/windows/give_window.h"
#include "game/world/slots/auto_preview_items.h"
#include "game/world/slots/preview_items.h"
#include "game/world/slots/slots_view_controller.h"

namespace offers {

using live_events::EventsController;
REFLECT(StepItem, Context, Rewards, Icon, Cost, IsFree, CanLook, IsCurrent, IsClaimed, WasLocked, OnPurchaseButtonClick,
        OnPreviewButtonClick)
REFLECT(PartsOfferWindow, live_events::SalesWindow, Steps, OnCloseButtonClick)

const model::Rewards& OfferPart::All() const {
  // Shown wins over everything, then a paid part gives the rewards of its product, and a free part
  // or an unknown product falls back to Rewards. The result is a reference into this part or the
  // product, so the part has to outlive its use.
  auto* product = IsFree() || !Shown.empty() ? nullptr : Get<model::InAppsController>().FindProductById(ProductId);
  return product ? product->Rewards : Shown.empty() ? Rewards : Shown;
}

// The cast to a reference throws if the run belongs to an event that isn't an offer in parts.
const PartsOfferDef& PartsOfferData::Def() const { return dynamic_cast<const PartsOfferDef&>(*RecordDef->Event); }
bool PartsOfferData::IsCompleted() const {
  // An offer without parts counts as completed.
  for (int i = 0, count = static_cast<int>(Def().Parts().size()); i < count; ++i)
    if (!IsTaken(i)) return false;
  return true;
}

Task<bool> PartsOfferDef::TryCompleteEvent(std::shared_ptr<IEventData> data) const {
  co_return dynamic_cast<PartsOfferData&>(*data).IsCompleted();
}
void PartsOfferDef::Open(const std::shared_ptr<IEventData>& data) const {
  ui::Make<PartsOfferWindow>(std::dynamic_pointer_cast<PartsOfferData>(data))->SetActive(true);
}

// What is free belongs to a run that has begun, and is no reason to begin.
bool PartsOfferDef::IsWorthwhile(const IEventData* run) const {
  auto* offer = dynamic_cast<const PartsOfferData*>(run);
  auto parts = Parts();
  for (int i = 0; i < std::ssize(parts); ++i) {
    if (offer && offer->IsTaken(i)) continue;
    // A free part counts only with a run. Take a free part and a paid one that isn't worth buying:
    // without a run the answer is false, but with one it is true until the free part is taken.
    if (parts[i].IsFree() ? offer != nullptr : Get<model::InAppsController>().IsWorthBuying(parts[i].ProductId))
      return true;
  }
  return false;
}
// When it comes again, it goes on with the first part that the player lacks. What is free before one that he has was
// taken with it.
std::shared_ptr<IEventData> PartsOfferDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  auto run = EventDef::CreateEvent(currentTime, record, schedule);
  auto& offer = dynamic_cast<PartsOfferData&>(*run);
  auto parts = Parts();
  for (int i = 0; i < std::ssize(parts); ++i) {
    // The answer has three states. False marks the part as taken, true ends the search, and no
    // answer ends it at a paid part but goes on past a free one without marking it. Say a free
    // part without an answer is followed by an owned one and a lacked one: Take(1) covers both 0
    // and 1, and the run starts at 2. If the lacked one came second, nothing would be marked and
    // the free part would still be first. Nothing is paid out here.
    auto isNeeded = Get<model::RewardsController>().IsNeeded(parts[i].All());
    if (isNeeded.value_or(!parts[i].IsFree())) break;
    if (isNeeded && !offer.IsTaken(i)) offer.Take(i);
  }
  return run;
}

// What the player has by now isn't sold to him again, and nobody is stuck at it. What is free may still bring
// something.
static void PassOwned(PartsOfferData& offer) {
  auto parts = offer.Def().Parts();
  for (int i = 0; i < std::ssize(parts); ++i) {
    // IsOpen is asked afresh for each part, so one pass is enough for several owned parts in a
    // row: taking part 1 opens part 2 before the loop gets there. An untaken free part stops the
    // advance, because the parts behind it stay shut.
    bool isNext = !offer.IsTaken(i) && offer.IsOpen(i) && !parts[i].IsFree();
    if (isNext && !Get<model::InAppsController>().IsWorthBuying(parts[i].ProductId)) offer.Take(i);
  }
  auto& events = Get<EventsController>();
  // Detached, so callers don't wait for the completion. The check for a running event keeps a
  // finished one from being completed again.
  if (offer.IsCompleted() && events.IsRunning(offer)) Detach(events.TryCompleteEvent(offer.RecordDef->Id));
}
static void TakeFree(PartsOfferData& offer, int index) {
  // Pays Rewards and not All(), so Shown has no influence on what is credited.
  Get<model::RewardsController>().ApplyAll(offer.Def().Parts()[index].Rewards, offer.Def().Reason());
  offer.Take(index);
}
static void Take(PartsOfferData& offer, int index) {
  // The part may be marked already, by TakeFree or by BoughtParts. Marking it again could undo
  // progress: if part 1 was bought and the owned part 2 passed over, Take(1) would set the index
  // back from 2 to 1.
  if (!offer.IsTaken(index)) offer.Take(index);
  PassOwned(offer);
}

namespace {

// What the store reports is taken in the frame in which it is given, so that one save has both: also when the game was
// killed at the till, and the store tells of it at the next start.
class BoughtParts {
public:
  BoughtParts(model::GameRewardApplier& applier, model::InAppsController& inApps, EventsController& events)
      : inApps(inApps), events(events), applied(applier.InAppProductApplied.Subscribe([this](bool) { TakeLast(); })) {}

private:
  void TakeLast() {
    // Without a product the search below runs to the end for each offer, and nothing is taken.
    auto* product = inApps.FindLastPurchased();
    for (auto& offer : events.GetEvents<PartsOfferData>()) {
      auto parts = offer->Def().Parts();
      int i = 0;
      while (i < std::ssize(parts) && (offer->IsTaken(i) || !product || parts[i].ProductId != product->Id)) ++i;
      if (i == std::ssize(parts)) continue;
      for (int before = 0; before < i; ++before)  // it may come from another progress: what is free comes with it
        if (parts[before].IsFree() && !offer->IsTaken(before)) TakeFree(*offer, before);
      Take(*offer, i);  // one of them: others may sell the same
    }
  }
  model::InAppsController& inApps;
  EventsController& events;
  // Declared last, so that both references are bound before the callback that uses them can be
  // subscribed.
  Subscription applied;
};
// Fetched at Init only for its constructor: before that has subscribed, an applied product moves
// no offer on.
SERVICE(BoughtParts)
AT(Init, Before("Model"), "BoughtParts", [] { Get<BoughtParts>(); })

}  // namespace

// ---- the window ----

static bool IsFurniture(const model::RewardDef& reward) { return TypeName(reward) == "SlotItemRewardDef"; }
// Rewards are unpacked first, so furniture inside a group is found too. The default icon name of
// such a reward serves as its item id: ShowTaken looks up slots with it.
static std::vector<std::string> FurnitureIn(const model::Rewards& rewards) {
  std::vector<std::string> ids;
  for (auto* reward : model::Unpack(rewards))
    if (IsFurniture(*reward)) ids.push_back(reward->GetDefaultIconName());
  return ids;
}

PartsOfferWindow::PartsOfferWindow(const std::shared_ptr<PartsOfferData>& offer)
    : SalesWindow(offer->Def().Window, offer), data(offer) {
  // Makes one step per part in the same order, so an index means the same in Steps, Parts() and
  // the saved progress.
  for (auto& part : data->Def().Parts()) {
    auto item = std::make_shared<StepItem>();
    for (auto& reward : part.All())
      if (!IsFurniture(*reward)) item->Rewards.Add(std::make_shared<ui::Given>(reward));
    if (auto price = Get<model::InAppsController>().GetProductMetadata(part.ProductId)) item->Cost = price->Price;
    item->Icon = part.Icon;
    item->IsFree = part.IsFree();
    item->CanLook = part.Look || (!part.IsFree() && !FurnitureIn(part.All()).empty());
    // Steps.Count() is read before the step is added, which makes it the index of this very step.
    item->Take = [this, index = Steps.Count()] { Detach(ToEnd(Take(index))); };
    item->Look = [this, index = Steps.Count()] { Detach(ToEnd(Look(index))); };
    Steps.Add(std::move(item));
  }
  Refresh();
}

void PartsOfferWindow::Refresh() {
  for (int i = 0; i < Steps.Count(); ++i) {
    Steps[i]->IsClaimed = data->IsTaken(i);
    Steps[i]->IsCurrent = !data->IsTaken(i) && data->IsOpen(i);
  }
}

void PartsOfferWindow::OnActivated() {
  // The order counts: passing over owned parts changes the progress, Refresh copies it, and the
  // loop below reads the fresh IsCurrent. Unlock is called once, outside the loop, because asking
  // it also uses up the news.
  PassOwned(*data);  // he may have got it elsewhere
  Refresh();
  bool isNews = data->Unlock();
  for (auto step : Steps) step->WasLocked = isNews && step->IsCurrent;
}

Task<bool> PartsOfferWindow::Obtain(int index) {
  auto& inApps = Get<model::InAppsController>();
  // Progress is checked here and not only in the view, because a click or GoOn may come late.
  // isTaking covers the wait for the purchase, during which a second click would otherwise get
  // through.
  if (isTaking || inApps.IsProcessing || data->IsTaken(index) || !data->IsOpen(index)) co_return false;
  if (!IsRunning()) {  // its time has run out meanwhile
    Destroy();
    co_return false;
  }
  // A copy, since the list returned by Parts() is gone after this line.
  auto part = data->Def().Parts()[index];
  if (part.IsFree()) {
    TakeFree(*data, index);
  } else {
    isTaking = true;
    bool isBought = Tell(co_await inApps.Purchase(part.ProductId), part.ProductId);
    isTaking = false;
    if (!isBought) {
      rewards::TellOfRefusal();
      co_return false;
    }
  }
  // Qualified, because the window's own Take hides this function. For a free part, already marked
  // by TakeFree, it only passes over owned parts behind it.
  offers::Take(*data, index);
  Get<state::GameStateController>().Save("OfferPartTaken", true);
  Refresh();
  co_return true;
}

Task<> PartsOfferWindow::Take(int index) {
  if (!co_await Obtain(index)) co_return;
  SetActive(false);
  co_await Guard(ShowTaken(data->Def().Parts()[index]));
  if (data->IsCompleted() || !IsRunning()) co_return Destroy();
  SetActive(true);
  // Runs on its own after Take has ended, so the player can use the window during the delay.
  if (data->Def().GoesOn()) next = GoOn();
}

// Unless the player is quicker, or looks at something else.
Task<> PartsOfferWindow::GoOn() {
  co_await DelayReal(2.5);
  co_await Until([this] { return IsActive(); });
  for (int i = 0; i < Steps.Count(); ++i)
    if (Steps[i]->IsCurrent && Steps[i]->IsFree) co_return Detach(Take(i));
}

// What stands in the room is shown there, all else on cards.
Task<> PartsOfferWindow::ShowTaken(OfferPart part) {
  auto furniture = FurnitureIn(part.All());
  model::Rewards others;
  for (auto& reward : part.All())
    if (!IsFurniture(*reward)) others.push_back(reward);
  if (!others.empty()) {
    auto given = ui::Make<ui::GiveWindow>(data->Def().RewardWindow, others);
    given->SetActive(true);
    co_await std::exchange(given, nullptr)->WhenDestroyed();
  }
  if (!part.IsFree()) co_await Reach(Moment::Bought);
  std::erase_if(furniture, [](auto& id) {
    auto* slot = Get<world::SlotsData>().GetSlotByItemId(id);
    auto* views = Find<world::SlotsViewController>();
    // Keeps only furniture that can be seen now: its slot is known, the room and the slot have a
    // view, and the slot holds this very item. The tests for null have to come before the uses.
    return !slot || !views || !views->GetSlotView(slot->Id) || slot->ItemId.Value() != id;
  });
  if (!furniture.empty()) co_await world::AutoPreviewItems(furniture, .6f, 1.4f);
  if (part.Scenario.empty()) co_return;
  Completion<> played;
  // The callback ends the wait whatever its flag says, so a scenario that reports false doesn't
  // hold up the window.
  Get<story::ScenarioPlayer>().Play(part.Scenario, [played](bool) { played.Complete(); });
  co_await played;
}

Task<> PartsOfferWindow::Look(int index) {
  auto part = data->Def().Parts()[index];
  if (part.Look) {
    part.Look();
    co_return;
  }
  world::Price price{.Text = Steps[index]->Cost};
  // A part that isn't current gets no Pay, so it can be looked at but not bought. Paying calls
  // Obtain directly and skips ShowTaken; Obtain refreshes the steps itself, so afterwards only a
  // completed offer needs closing.
  if (Steps[index]->IsCurrent) price.Pay = [this, index] { return Obtain(index); };
  bool isTaken = co_await world::PreviewItems(FurnitureIn(part.All()), std::move(price));
  if (isTaken && data->IsCompleted()) Destroy();
}

}  // namespace offers
