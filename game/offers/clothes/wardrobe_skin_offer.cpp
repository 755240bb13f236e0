/*
 * An event that points to one item of the wardrobe. It is worthwhile while the item is locked; the
 * action shows its window, and the accept button may complete the event, as the definition
 * decides. The window only notes that the player accepted: the action reads this after the window
 * is gone and then opens the wardrobe at the item.
 */
#include "game/live_events/events_controller.h"
#include "game/live_events/sales.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/world/wardrobe/wardrobe_window.h"

// Something hangs in the wardrobe that the player may not have seen. The window has no price: it leads there.
namespace offers {
namespace {

using live_events::EventDef, live_events::IEventData;

struct WardrobeSkinOfferData : live_events::SalesData {
  using SalesData::SalesData;
  // Only declared here: the definition derives from a template over this data, so its body has to
  // wait until that type is complete.
  const struct WardrobeSkinOfferDef& Def() const;
};
REFLECT(WardrobeSkinOfferData, live_events::SalesData)
SAVED_EVENTS(WardrobeSkinOfferData, "WardrobeSkinOffers")

struct WardrobeSkinOfferDef : live_events::EventKind<WardrobeSkinOfferData> {
  world::WardrobeType WardrobeType{};
  std::string ItemId, Window;
  bool IsCompletable = false, IsWindowSkipable = false;
  int PopupPeriod = 0;

  // Accepting tries to complete the event, but with IsCompletable false the answer is no and the
  // event goes on.
  Task<bool> TryCompleteEvent(std::shared_ptr<IEventData>) const override { co_return IsCompletable; }
  bool IsWorthwhile(const IEventData*) const override {
    return !Get<world::WardrobeController>().IsItemUnlocked(WardrobeType, ItemId);
  }
};
REFLECT(WardrobeSkinOfferDef, EventDef, WardrobeType, ItemId, IsCompletable, IsWindowSkipable, PopupPeriod, Window)

const WardrobeSkinOfferDef& WardrobeSkinOfferData::Def() const {
  // A cast to a reference: a record with another kind of event throws instead of giving null.
  return dynamic_cast<const WardrobeSkinOfferDef&>(*RecordDef->Event);
}

struct WardrobeSkinOfferWindow : live_events::SalesWindow {
  bool IsSkipable;
  bool HasAccepted = false;
  std::string Banner, Text;

  explicit WardrobeSkinOfferWindow(const std::shared_ptr<WardrobeSkinOfferData>& offer)
      : SalesWindow(offer->Def().Window, offer), IsSkipable(offer->Def().IsWindowSkipable), data(offer) {
    auto* wardrobe = Get<world::WardrobeController>().GetWardrobe(offer->Def().WardrobeType);
    auto* item = wardrobe ? wardrobe->GetItem(offer->Def().ItemId) : nullptr;
    // An unknown wardrobe or item leaves Banner and Text empty; the window opens all the same.
    if (!item) return;
    Banner = "Items/" + item->Content->FullName() + "Banner";
    Text = "event.OnTheHanger." + item->Id;
    // An item "Coat" looks for "event.OnTheHanger.Coat"; without a text of that key the item's
    // name stands in.
    if (!Get<platform::LocalizationService>().GetLocalization(Text)) Text = item->Name;
  }
  void OnCloseButtonClick() { Destroy(); }
  void OnAcceptButtonClick() {
    // A second click on a window that is already closing must not try to complete the event again.
    if (IsDestroyed()) return;
    HasAccepted = true;
    // The event may have ended while the window was open, and then there is nothing to complete.
    // Detached, so that the window closes without waiting for the result.
    if (IsRunning()) Detach(Get<live_events::EventsController>().TryCompleteEvent(data->RecordDef->Id));
    Destroy();
  }

private:
  std::shared_ptr<WardrobeSkinOfferData> data;
};
REFLECT(WardrobeSkinOfferWindow, live_events::SalesWindow, IsSkipable, Banner, Text, OnCloseButtonClick,
        OnAcceptButtonClick)

struct ShowWardrobeSkinOfferWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно с оффером WardrobeSkin"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // Kept to the end: def below refers to what the offer's record holds.
    auto offer = Get<live_events::EventsController>().GetEvent<WardrobeSkinOfferData>();
    if (!offer) co_return model::ActionResult::Skipped;
    auto window = ui::Make<WardrobeSkinOfferWindow>(offer);
    window->SetActive(true);
    co_await window->WhenDestroyed();
    auto& def = offer->Def();
    // Starts only when the offer's window is gone. Detached, so the action is over at once and
    // doesn't last as long as the visit to the wardrobe.
    if (window->HasAccepted) Detach(world::ShowWardrobe({.Type = def.WardrobeType, .Id = def.ItemId}));
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowWardrobeSkinOfferWindowActionDef, model::ActionDef)

}  // namespace
}  // namespace offers
