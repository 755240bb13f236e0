/*
 * Runs an offer that opens a pack part by part, from its definition to its window and the flight
 * of its pictures. The current step isn't stored: it is counted from the open parts of the pack,
 * so the window, the shop card and the end of the event agree on it. A tap on a step's button goes
 * through Take to PurchaseStep, which has Pay open a free part or buy a product. Then the event is
 * completed if nothing is left, the row is refreshed, and the pictures fly off before the next
 * step is shown.
 */
#include "game/library/packs/multi_level_pack_offer.h"

#include "engine/async/waits.h"
#include "game/analytics/resources.h"
#include "game/binding/input_lock.h"
#include "game/library/packs/multi_level_packs.h"
#include "game/live_events/editions.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/tween_target.h"

namespace library {

using live_events::EventsController, live_events::IEventData;

REFLECT(MultiLevelPackOfferStepDef, void, Banner, ProductId)
REFLECT(MultiLevelPackOfferData, live_events::SalesData)
REFLECT(MultiLevelPackOfferDef, live_events::EventDef, PackId, Window, Steps)
SAVED_EVENTS(MultiLevelPackOfferData, "MultiLevelPackOffers")
EVENT_EDITIONS(.Key = "multilevelpackoffers")
REFLECT(PackStepItem, Context, Idx, LevelsCount, Banner, Cost, IsFree, IsOpen, IsClaimed, IsShown, OnPreviewButtonClick,
        OnPurchaseButtonClick)
REFLECT(PreviewItem, Context, Image, Name)
REFLECT(MultiLevelPackOfferWindow, live_events::SalesWindow, Name, Steps, PreviewLevels, IsCurrentStepFree,
        OnCloseButtonClick)

static const MultiLevelPackDef& PackOf(const MultiLevelPackOfferDef& offer) {
  auto* pack = Get<MultiLevelPacksController>().GetPack(offer.PackId);
  // Steps and parts are matched by index, so a pack may have more parts than the offer has steps,
  // but not fewer: with 3 steps and 2 parts, Parts[2] would be read past the end.
  if (!pack || pack->Parts.size() < offer.Steps.size())
    throw std::out_of_range("The pack " + offer.PackId + " has fewer parts than its offer");
  return *pack;
}

// ---- the offer ----

const MultiLevelPackOfferDef& MultiLevelPackOfferData::Def() const {
  return dynamic_cast<const MultiLevelPackOfferDef&>(*RecordDef->Event);
}

int MultiLevelPackOfferDef::CurrentStep() const {
  // Counts open parts from the front and stops at the first closed one. With parts 0 and 2 of 3
  // open it gives 1; with all open it gives 3, which is no valid index into Steps.
  int step = 0;
  while (step < std::ssize(Steps) && Get<MultiLevelPacksController>().IsPackPartUnlocked(PackId, step)) ++step;
  return step;
}
Task<bool> MultiLevelPackOfferDef::TryCompleteEvent(std::shared_ptr<IEventData>) const {
  co_return CurrentStep() == std::ssize(Steps);
}
void MultiLevelPackOfferDef::Open(const std::shared_ptr<IEventData>& data) const {
  if (model::ReachStore())
    ui::Make<MultiLevelPackOfferWindow>(std::static_pointer_cast<MultiLevelPackOfferData>(data))->SetActive(true);
}

struct ShowMultiLevelPackOfferWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать MultiLevelPack оффер"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto offer = Get<EventsController>().GetEvent<MultiLevelPackOfferData>();
    // Null while no offer runs or purchases aren't ready: then there is no window to show.
    return offer && Get<model::InAppsController>().IsReady() ? ui::Make<MultiLevelPackOfferWindow>(offer) : nullptr;
  }
};
REFLECT(ShowMultiLevelPackOfferWindowActionDef, model::ActionDef)

// ---- its row of parts ----

PackStepItem::PackStepItem(const MultiLevelPackOfferDef& offer, int index)
    : Idx(index),
      LevelsCount(static_cast<int>(PackOf(offer).Parts[index].Levels.size())),
      Banner(offer.Steps[index].Banner),
      IsFree(offer.Steps[index].ProductId.empty()) {
  // Cost stays empty when the store has no metadata for the product.
  if (auto price = Get<model::InAppsController>().GetProductMetadata(offer.Steps[index].ProductId)) Cost = price->Price;
}

// Name is read from the parameter before the move empties it: members are set in the order of
// their declaration, and Name is declared before offer.
PackSteps::PackSteps(std::shared_ptr<MultiLevelPackOfferData> of) : Name(PackOf(of->Def()).Name), offer(std::move(of)) {
  for (int i = 0; i < std::ssize(offer->Def().Steps); ++i) Steps.Add(std::make_shared<PackStepItem>(offer->Def(), i));
  PackSteps::Refresh();
}

void PackSteps::Refresh() {
  // With step 1 of three current, step 0 is claimed, 1 is open and 2 is neither. When all are
  // taken, current is 3: each is claimed and none is open.
  int current = offer->Def().CurrentStep();
  for (auto step : Steps) {
    step->IsClaimed = step->Idx < current;
    step->IsOpen = step->Idx == current;
  }
}

// ---- its window ----

MultiLevelPackOfferWindow::MultiLevelPackOfferWindow(const std::shared_ptr<MultiLevelPackOfferData>& of)
    : SalesWindow(of->Def().Window, of), PackSteps(of) {
  for (auto step : Steps) {
    step->Look = [this, index = step->Idx] { PreviewStep(index); };
    step->Take = [this, index = step->Idx] { Detach(ToEnd(PurchaseStep(index))); };
  }
  // When all is open, CurrentStep is one past the last index, so the last part is previewed:
  // min(3, 2) is 2.
  PreviewStep(std::min(offer->Def().CurrentStep(), Steps.Count() - 1));
}

bool MultiLevelPackOfferWindow::OnBackButtonClick() {
  // While the current step is free, going back takes the present instead of closing the window.
  if (IsCurrentStepFree) Detach(PurchaseStep(offer->Def().CurrentStep()));
  else Destroy();
  return true;
}

void MultiLevelPackOfferWindow::PreviewStep(int index) {
  int current = offer->Def().CurrentStep();
  // This is about the current step, not the previewed one. The bound is tested first, since
  // current equals Steps.Count() when all is open.
  IsCurrentStepFree = current < Steps.Count() && Steps[current]->IsFree;
  for (auto step : Steps) step->IsShown = step->Idx == index;
  PreviewLevels.Clear();
  // A copy, so that FillIn doesn't touch the pack's definition.
  for (auto level : PackOf(offer->Def()).Parts[index].Levels) {
    FillIn(level);
    PreviewLevels.Add(std::make_shared<PreviewItem>(level.GetPreview(), level.GetName()));
  }
  if (SceneObject()) Detach(ShowPictures(index));
}

// Only the next one can be taken. By the time that it is shown, it is the player's and saved.
Task<> MultiLevelPackOfferWindow::PurchaseStep(int index) {
  // Ends here for a part that is open already or not yet due, and for a tap while a purchase is in
  // process.
  if (index != offer->Def().CurrentStep() || Get<model::InAppsController>().IsProcessing) co_return;
  if (!IsRunning()) co_return Destroy();  // its time has run out meanwhile
  if (!co_await Pay(index)) co_return;
  // CurrentStep is counted again, as paying may have opened the last part.
  if (offer->Def().CurrentStep() == Steps.Count() && IsRunning())
    co_await Get<EventsController>().TryCompleteEvent(offer->RecordDef->Id);
  Refresh();
  // Another part may have been in preview, and FlyToLibrary moves whatever pictures the view
  // holds, so the part just taken is put back first.
  PreviewStep(index);
  co_await FlyToLibrary();
  int next = offer->Def().CurrentStep();
  if (next < Steps.Count()) co_return PreviewStep(next);
  ShowPack(offer->Def().PackId);
}

Task<bool> MultiLevelPackOfferWindow::Pay(int index) {
  // A copy in the coroutine's frame: productId refers into it and stays valid while the store is
  // awaited.
  auto def = offer->Def();
  auto& productId = def.Steps[index].ProductId;
  if (productId.empty()) {
    // UnlockPackPart doesn't save, so that is done here, before anything flies.
    Get<MultiLevelPacksController>().UnlockPackPart(def.PackId, index,
                                                    analytics::ResourceChangedReason::FreeMultiLevelPackOfferStep);
    Get<state::GameStateController>().Save("MultiLevelPackOfferStep", true);
    co_return true;
  }
  bool isBought = Tell(co_await rewards::BuyProduct(productId, rewards::PurchaseWindowType::Default), productId);
  // Unset when the window wasn't opened from the shop card. Failed purchases are reported too,
  // free steps are not.
  if (Report) Report(isBought, productId);
  co_return isBought;
}

// ---- how pictures fly ----

struct MultiLevelPackOfferView : Component {  // on the window's view
  Ref<Node> Doors, Pictures;
};
REFLECT(MultiLevelPackOfferView, Component, Doors, Pictures)

std::vector<Ref<Node>> MultiLevelPackOfferWindow::Pictures() const {
  std::vector<Ref<Node>> pictures;
  auto* view = SceneObject() ? SceneObject()->Get<MultiLevelPackOfferView>() : nullptr;
  // Stops at the first missing child, and passes over those without a Content node. Without a view
  // the list is empty.
  for (int i = 0; view && view->Pictures && view->Pictures->Child(i); ++i)
    if (auto* picture = view->Pictures->Child(i)->Find("Content")) pictures.emplace_back(picture);
  return pictures;
}

// Out of their door, each to its place.
Task<> MultiLevelPackOfferWindow::ShowPictures(int index) {
  // PreviewStep has only just refilled the list, so nodes are looked up a frame later.
  co_await NextFrame();
  auto* view = SceneObject() ? SceneObject()->Get<MultiLevelPackOfferView>() : nullptr;
  // Doors are named by step index: part 2 comes out of the node "2".
  auto* door = view && view->Doors ? view->Doors->Find(std::to_string(index)) : nullptr;
  for (auto& picture : Pictures()) {
    if (!door) co_return;
    Ref<Node> place = picture->Parent();
    picture->SetPosition(ui::MiddleOf(*door));
    picture->SetLocalScale({.2f, .2f, 1});
    Tween::Scale(*picture, 1, .35f);
    // The goal is asked for anew during the flight, as the place may move; if it is gone, its last
    // known middle serves.
    ui::Fly(*picture, [place, last = ui::MiddleOf(*place)] { return place ? ui::MiddleOf(*place) : last; }, {0, 1, 0},
            {.Seconds = .35f, .Progress = Curve::Of(Ease::OutQuad)});
  }
}

Task<> MultiLevelPackOfferWindow::FlyToLibrary() {
  // Held until the coroutine ends, early returns included.
  InputLock lock;
  // With 6 pictures the whole takes .8 + 6 * .1 + .4 = 1.8 seconds.
  co_await Delay(.8f);
  auto* target = ui::TweenTarget::Get("MainScreen/PlayButton");
  for (auto& picture : Pictures()) {
    if (!target || !picture) co_return;
    Tween::Scale(*picture, .2f, .5f);
    ui::Fly(*picture, [to = Ref<Node>(target), last = ui::MiddleOf(*target)] { return to ? ui::MiddleOf(*to) : last; },
            {-1, 0, 0}, {});
    co_await Delay(.1f);
  }
  co_await Delay(.4f);
}

}  // namespace library
