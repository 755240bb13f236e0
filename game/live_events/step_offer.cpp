/*
 * The definition lists the steps, and the saved data of a run holds the index of the last one
 * made; all else is derived from that index. The window makes one item for each step, and a click
 * goes through its Take into TakeStep, which checks the step, buys it if it has a product, moves
 * the index on, saves and shows the rewards. After the last step the window asks EventsController
 * to complete the event and closes itself. An action opens the same window from content, and a
 * restriction tells whether the next step is free.
 */
#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"
#include "game/shop/confirmations.h"
#include "game/state/game_state_controller.h"

// An offer in steps: free presents, and some that are bought, one after the other.
namespace live_events {
namespace {

struct MultiStepPackOfferStepDef {
  std::string Id, ProductId;  // without a product it is free
  model::Rewards Rewards;     // of a free one
  model::Rewards DisplayRewards;
  bool IsFree() const { return ProductId.empty(); }
  // DisplayRewards come first, then those of the product, and Rewards when there is neither, also
  // when the product isn't found. The result is a reference into the step or the product, so copy
  // it to keep it over a wait.
  const model::Rewards& Shown() const {
    auto* product =
        IsFree() || !DisplayRewards.empty() ? nullptr : Get<model::InAppsController>().FindProductById(ProductId);
    return product ? product->Rewards : DisplayRewards.empty() ? Rewards : DisplayRewards;
  }
};
REFLECT(MultiStepPackOfferStepDef, void, Id, ProductId, Rewards, DisplayRewards)

struct MultiStepPackOfferData : IEventData, IHasNumOpenings {
  // The index starts at -1 for no step made, so the current step is always the index plus one.
  Property<int> PopupCounter, LastCompletedStep{-1};
  using IEventData::IEventData;
  const struct MultiStepPackOfferDef& Def() const;
  int NumOpenings() const override { return PopupCounter; }
  bool IsCompleted() const;
};
REFLECT(MultiStepPackOfferData, IEventData, PopupCounter, LastCompletedStep)
SAVED_EVENTS(MultiStepPackOfferData, "MultiStepPackOffers", 29)

struct MultiStepPackOfferDef : EventKind<MultiStepPackOfferData> {
  std::string Window, RewardWindow;  // their views
  std::vector<MultiStepPackOfferStepDef> Steps;

  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> data) const override {
    co_return static_cast<MultiStepPackOfferData&>(*data).IsCompleted();
  }
  void Open(const std::shared_ptr<IEventData>& data) const override;
};
REFLECT(MultiStepPackOfferDef, EventDef, Window, RewardWindow, Steps)

const MultiStepPackOfferDef& MultiStepPackOfferData::Def() const {
  return dynamic_cast<const MultiStepPackOfferDef&>(*RecordDef->Event);
}
// std::ssize is signed, which the comparison with -1 needs. Three steps are complete at index 2;
// an offer with no steps is complete from the beginning.
bool MultiStepPackOfferData::IsCompleted() const { return LastCompletedStep >= std::ssize(Def().Steps) - 1; }

struct StepItem : Context {
  Collection<ui::Given> Rewards;
  std::string Cost;
  bool IsFree = false;
  Property<bool> IsCurrent, IsClaimed;
  std::function<void()> Take;
  void OnPurchaseButtonClick() { Take(); }
};
REFLECT(StepItem, Context, Rewards, Cost, IsFree, IsCurrent, IsClaimed, OnPurchaseButtonClick)

struct MultiStepPackOfferWindow : ui::Window {
  Collection<StepItem> Steps;
  // The pointer shares ownership of the whole event but points at its EndTime, so the event lives
  // as long as the view holds this.
  std::shared_ptr<Property<std::int64_t>> EndTime;

  // The base window is built before the members, so the view's name is read from `offer` and not
  // from `data`, which isn't set yet.
  explicit MultiStepPackOfferWindow(const std::shared_ptr<IEventData>& offer)
      : Window(static_cast<MultiStepPackOfferData&>(*offer).Def().Window),
        EndTime(offer, &offer->EndTime),
        data(std::static_pointer_cast<MultiStepPackOfferData>(offer)) {
    for (auto& step : data->Def().Steps) {
      auto item = std::make_shared<StepItem>();
      for (auto& reward : step.Shown()) item->Rewards.Add(std::make_shared<ui::Given>(reward));
      if (auto price = Get<model::InAppsController>().GetProductMetadata(step.ProductId)) item->Cost = price->Price;
      item->IsFree = step.IsFree();
      // The count is taken before the item is added, so it is the item's own index.
      item->Take = [this, index = Steps.Count()] { Detach(TakeStep(index)); };
      Steps.Add(std::move(item));
    }
    // Each window that is built counts as an opening, whether it came from Open or from the
    // action.
    data->PopupCounter += 1;
    Refresh();
  }

private:
  void Refresh() {
    for (int i = 0; i < Steps.Count(); ++i) {
      // With LastCompletedStep at 1, items 0 and 1 are claimed, 2 is current, and the later ones
      // are neither.
      Steps[i]->IsCurrent = i == data->LastCompletedStep + 1;
      Steps[i]->IsClaimed = i <= data->LastCompletedStep;
    }
  }

  // Whatever has ended meanwhile: who has paid has made the step.
  Task<> TakeStep(int index) {
    // Only the current step can be taken, so a second click on one just made does nothing, and
    // neither does a click while another purchase is going on.
    if (index != data->LastCompletedStep + 1 || Get<model::InAppsController>().IsProcessing) co_return;
    auto step = data->Def().Steps[index];
    auto& events = Get<EventsController>();
    auto& id = data->RecordDef->Id;
    // Asked before any payment: if the controller no longer has this very run under the id, the
    // window closes and nothing is bought.
    if (events.GetEvent(id) != data) co_return Destroy();
    auto rewards = step.Shown();
    // A failed purchase leaves the index alone, so the same step can be tried again.
    if (!step.IsFree() && !co_await Get<model::InAppsController>().Purchase(step.ProductId))
      co_return ui::Make<shop::PurchaseFailedWindow>()->SetActive(true);
    // The index and the free rewards both change before the save, with no wait between them. For a
    // paid step only the index is changed here.
    data->LastCompletedStep = index;
    if (step.IsFree())
      Get<model::RewardsController>().ApplyAll(step.Rewards, model::ResourceChangedReason::FreeMultiStepPackOfferStep);
    Get<state::GameStateController>().Save("MultiStepPackOfferStep", true);
    Refresh();
    ui::Make<ui::GiveWindow>(data->Def().RewardWindow, rewards)->SetActive(true);
    if (!data->IsCompleted()) co_return;
    // The run may have ended during the purchase, so it is compared again before it is completed.
    // The window closes either way.
    if (events.GetEvent(id) == data) co_await events.TryCompleteEvent(id);
    Destroy();
  }

  std::shared_ptr<MultiStepPackOfferData> data;
};
REFLECT(MultiStepPackOfferWindow, ui::Window, Steps, EndTime)

void MultiStepPackOfferDef::Open(const std::shared_ptr<IEventData>& data) const {
  ui::Make<MultiStepPackOfferWindow>(data)->SetActive(true);
}

struct ShowMultiStepPackOfferWindowActionDef : model::ShowWindowActionDef {
  std::string EventId;
  std::string GetDescription() const override { return "Показать MultiStepPack оффер"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = std::dynamic_pointer_cast<MultiStepPackOfferData>(Get<EventsController>().GetEvent(EventId));
    // There is no window when the event doesn't run, is of another kind, or the shop isn't ready.
    return offer && Get<model::InAppsController>().IsReady() ? ui::Make<MultiStepPackOfferWindow>(offer) : nullptr;
  }
};
REFLECT(ShowMultiStepPackOfferWindowActionDef, model::ActionDef, EventId)

struct HasFreeMultiStepPackOfferRestrictionDef : model::RestrictionDef {
  std::string EventId;
  bool IsPasses() const override {
    auto offer = std::dynamic_pointer_cast<MultiStepPackOfferData>(Get<EventsController>().GetEvent(EventId));
    // IsCompleted has to be asked first: with three steps made, the index plus one would be 3,
    // past the end of the list.
    return offer && !offer->IsCompleted() && offer->Def().Steps[offer->LastCompletedStep + 1].IsFree();
  }
};
REFLECT(HasFreeMultiStepPackOfferRestrictionDef, model::RestrictionDef, EventId)

}  // namespace
}  // namespace live_events
