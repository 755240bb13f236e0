#pragma once
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_event.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"

// Offers of several things, each for nothing or for money: steps that follow each other, or parcels side by side.
namespace offers {

using live_events::IEventData;

struct OfferPart {
  std::string ProductId;            // without a product it is free
  model::Rewards Rewards;           // of a free one
  model::Rewards Shown = {};        // instead of what it really brings
  std::string Icon = {};            // the picture of its card
  std::string Scenario = {};        // played once it is the player's
  std::function<void()> Look = {};  // into it, where it isn't furniture
  bool IsFree() const { return ProductId.empty(); }
  const model::Rewards& All() const;  // what is in it
};

// A run. What is taken is saved with what it brings: nothing is paid twice, nor lost.
struct PartsOfferData : live_events::SalesData {
  using SalesData::SalesData;
  const struct PartsOfferDef& Def() const;

  virtual bool IsTaken(int index) const = 0;
  virtual bool IsOpen(int index) const = 0;  // can be had now
  virtual void Take(int index) = 0;
  virtual bool Unlock() { return false; }  // whether the next part is open since its window was last seen
  bool IsCompleted() const;
};

struct PartsOfferDef : live_events::EventDef {
  std::string Window, RewardWindow = "UI/Offers/StepReward";  // their views

  virtual std::vector<OfferPart> Parts() const = 0;
  virtual model::ResourceChangedReason Reason() const = 0;  // of what is free
  virtual bool GoesOn() const { return false; }             // after one part, a free one comes by itself
  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData> data) const override;
  void Open(const std::shared_ptr<IEventData>& data) const override;
  bool IsWorthwhile(const IEventData* run) const override;
  std::shared_ptr<IEventData> CreateEvent(std::int64_t currentTime, const live_events::EventRecord& record,
                                          const std::optional<live_events::ScheduleResult>& schedule) const override;
};

// One of them, as its card shows it.
struct StepItem : Context {
  Collection<ui::Given> Rewards;
  std::string Icon, Cost;
  bool IsFree = false, CanLook = false;
  Property<bool> IsCurrent, IsClaimed;
  Property<bool> WasLocked;  // when the player last looked
  std::function<void()> Take, Look;
  void OnPurchaseButtonClick() { Take(); }
  void OnPreviewButtonClick() { Look(); }
};

struct PartsOfferWindow : live_events::SalesWindow {
  Collection<StepItem> Steps;

  explicit PartsOfferWindow(const std::shared_ptr<PartsOfferData>& offer);
  void OnCloseButtonClick() { Destroy(); }

protected:
  void OnActivated() override;

private:
  std::shared_ptr<PartsOfferData> data;
  bool isTaking = false;

  void Refresh();
  Task<bool> Obtain(int index);
  Task<> Take(int index);
  Task<> Look(int index);
  Task<> ShowTaken(OfferPart part);
  Task<> GoOn();
  Task<> next;
};

// Opens the first one that runs, or the one that is named.
template <class Data>
struct ShowPartsOfferActionDef : model::ShowWindowActionDef {
  std::string EventId;
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto& events = Get<live_events::EventsController>();
    auto offer = EventId.empty() ? events.GetEvent<Data>() : std::dynamic_pointer_cast<Data>(events.GetEvent(EventId));
    bool canOpen = offer && Get<model::InAppsController>().IsReady() && IsItsTurn(*offer);
    return canOpen ? ui::Make<PartsOfferWindow>(offer) : nullptr;
  }
  virtual bool IsItsTurn(Data&) const { return true; }
};

}  // namespace offers
