/*
 * Turns a reward in a drawer into something to look at, try and buy. Curiosity::OnClick chooses
 * the way: a picture goes to a sale window, or is opened when it is owned, clothes are previewed
 * once, and furniture is previewed in a chain of windows that can be leafed through. These windows
 * and the items in the wardrobe all pay through Buy, which goes on to PurchaseReward or, with too
 * few tickets, to the offer of more.
 */
#include "game/analytics/resources.h"
#include "game/events/cabinet/cabinet.h"
#include "game/events/picture_for_sale.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/world/dressing/preview_clothes.h"
#include "game/world/slots/slots_controller.h"

// How things come out of their drawer: each is seen where it belongs before it is paid.
namespace events {
namespace {

using Run = std::shared_ptr<CuriosityEventData>;

// False means either that more tickets were offered or that PurchaseReward refused. Looking at the
// purse first keeps PurchaseReward from logging an error when the player is merely short: 5
// tickets for a price of 8 lead to the offer.
bool Buy(const Run& run, int index) {
  if (Get<CuriosityData>().Tickets >= run->Def().Rewards.at(index).Cost) return run->PurchaseReward(index);
  TicketPurse().OnTicketsClick();
  return false;
}

// ---- furniture, clothes and pets ----

world::Price PriceOf(const Run& run, int index) {
  // An owned thing gets a default price, with no way to pay set here.
  if (run->IsRewardPurchased(index)) return {};
  // The run is captured as a shared pointer, so it is still there if the event ends while the
  // window is up; PurchaseReward then refuses.
  return {.Text = std::to_string(run->Def().Rewards.at(index).Cost),
          .Icon = "Icons/brass-ticket",
          .Pay = [run, index]() -> Task<bool> { co_return Buy(run, index); }};
}

// Null tells the callers that the name belongs to no clothes, and they go on to treat the thing as
// furniture or as unknown.
const world::WardrobeItemDef* FindClothes(const std::string& name) {
  for (auto& wardrobe : Get<world::WardrobesDef>().Wardrobes)
    for (auto& item : wardrobe.Items)
      if (item.Content && item.Content->FullName() == name) return &item;
  return nullptr;
}

// The icon name of a reward serves as the id of its slot item, too.
const world::SlotItemDef* FindFurniture(const Run& run, int index) {
  return Get<world::SlotsController>().GetSlotItemDef(run->Def().Rewards[index].Reward->GetDefaultIconName());
}

struct CuriosityPurchaseItemWindow : world::PreviewItemsWindow, TicketPurse {
  const Run run;
  const int index;
  const std::string Id;
  std::string Name;            // a key
  bool IsSlotLocked = false;   // it can't be put up yet
  bool CanChangeItem = false;  // there is other furniture in open drawers
  std::shared_ptr<CuriosityPurchaseItemWindow> Next;

  CuriosityPurchaseItemWindow(const Run& run, int index)
      : PreviewItemsWindow(PriceOf(run, index)),
        run(run),
        index(index),
        Id(run->Def().Rewards[index].Reward->GetDefaultIconName()) {
    if (auto* clothes = FindClothes(Id)) {
      Name = clothes->Name;
    } else {
      Name = "item." + Id + ".name";
      IsSlotLocked = Get<world::SlotsController>().GetUnlockDayIndex(Id) >= 0;
      // FindNext comes back to index itself when no other piece will do, and then there is nothing
      // to leaf through.
      CanChangeItem = FindNext(1) != index;
    }
    // Kept in a member, because the callback uses this window and must not outlive it.
    ended = Get<live_events::EventsController>().Tree().EventFinished.Subscribe([this](const auto& event, bool) {
      if (event == this->run) OnCancelButtonClick();  // it has moved on
    });
  }
  void OnPreviousItemButtonClick() { GoOn(-1); }
  void OnNextItemButtonClick() { GoOn(1); }

private:
  Subscription ended;
  // Goes round the rewards in a ring, past things that aren't furniture and drawers that are shut.
  // Adding count keeps a step back from going below zero: from 0 among 5 rewards, (0 - 1 + 5) % 5
  // is 4. The walk stops at index at the latest, whether or not that one would do.
  int FindNext(int step) const {
    int count = static_cast<int>(run->Def().Rewards.size()), next = index;
    do next = (next + step + count) % count;
    while (next != index && !(run->IsRewardPresented(next) && FindFurniture(run, next)));
    return next;
  }
  // The next window is there before this one goes, so that nothing below comes up.
  void GoOn(int step) {
    // Once this window has its answer, another tap must not make a further one.
    if (Answer.IsOver()) return;
    Next = ui::Make<CuriosityPurchaseItemWindow>(run, FindNext(step));
    Next->SetActive(true);
    OnCancelButtonClick();
  }
};
REFLECT(CuriosityPurchaseItemWindow, world::PreviewItemsWindow, Tickets, OnTicketsClick, Name, IsSlotLocked,
        CanChangeItem, OnPreviousItemButtonClick, OnNextItemButtonClick)

Task<> TryAtHome(std::shared_ptr<CuriosityPurchaseItemWindow> window) {
  // One turn for each window. When a preview is over, Next tells whether the player has leafed on
  // or has simply closed it.
  while (window) {
    std::vector items{window->Id};
    co_await world::PreviewItems(std::move(items), window);
    // Taken out first, since giving window a new value may destroy the one that holds Next.
    auto next = window->Next;
    window = std::move(next);
  }
}

// What hangs in the wardrobe is bought there, too, while its drawer is open.
struct WardrobeCuriosityDef : world::WardrobeItemAcquireDef {
  int RewardIdx = 0;

  std::string GetAcquireText() const override {  // also while its drawer is still shut
    auto run = FindCabinet();
    // The cabinet that is there now may have fewer rewards than the one this index was written
    // for.
    bool isThere = run && RewardIdx < std::ssize(run->Def().Rewards);
    return isThere ? std::to_string(run->Def().Rewards[RewardIdx].Cost) : "";
  }
  std::string GetAcquireIcon() const override { return "Icons/brass-ticket"; }
  Task<bool> Acquire() const override {
    auto run = FindSeller();
    co_return run&& Buy(run, RewardIdx);
  }

private:
  // The next cabinet has other things in the same places: the restriction names the event.
  Run FindSeller() const {
    auto run = FindCabinet();
    // A drawer that is still shut isn't looked at here; PurchaseReward refuses it later.
    return run && run->IsStarted && model::IsPasses(AcquireRestriction) ? run : nullptr;
  }
};
REFLECT(WardrobeCuriosityDef, world::WardrobeItemAcquireDef, RewardIdx)

// ---- pictures ----

struct CuriosityPurchaseLevelWindow : PictureForSaleWindow, TicketPurse {
  using PictureForSaleWindow::PictureForSaleWindow;
  void OnBought() override { library::OpenRewardedLevel(LevelId); }
};
REFLECT(CuriosityPurchaseLevelWindow, PictureForSaleWindow, Tickets, OnTicketsClick)

}  // namespace

REFLECT(Curiosity, Context, Thing, Picture, Price, IsTaken, OnClick)

Curiosity::Curiosity(std::shared_ptr<CuriosityEventData> run, int index)
    : Run(std::move(run)), Index(index), Price(Run->Def().Rewards.at(index).Cost) {
  // The price in the initialiser was read with at(), so a bad index has thrown before this line.
  // It was read through Run, as the parameter had been moved from by then.
  auto& reward = *Run->Def().Rewards[index].Reward;
  auto name = reward.GetDefaultIconName();
  // Pictures are known by their type, furniture and clothes by the icon name. A reward that is
  // none of these throws, so wrong content shows when the drawer is built and not as an empty
  // place in it.
  if (dynamic_cast<const library::RewardedLevelRewardDef*>(&reward)) Picture = reward.GetPicture();
  else if (auto* item = FindFurniture(Run, index)) Thing = item->Icon;
  else if (auto* clothes = FindClothes(name)) Thing = "Items/" + clothes->Content->FullName() + "Banner";
  else throw std::out_of_range("No drawer can hold " + reward.ToString());
  Update();
}

void Curiosity::OnClick() {
  auto& reward = *Run->Def().Rewards[Index].Reward;
  if (auto* level = dynamic_cast<const library::RewardedLevelRewardDef*>(&reward)) {
    if (Run->IsRewardPurchased(Index)) return library::OpenRewardedLevel(level->LevelId);
    auto& picture = *Get<library::RewardedLevelsController>().GetLevelDef(level->LevelId);
    return ui::Make<CuriosityPurchaseLevelWindow>(Run, picture, PriceOf(Run, Index))->SetActive(true);
  }
  auto window = ui::Make<CuriosityPurchaseItemWindow>(Run, Index);
  auto* clothes = FindClothes(window->Id);
  // Clothes have no neighbours to leaf to, so one preview is enough; furniture needs the loop in
  // TryAtHome that follows Next.
  Detach(clothes ? Task<>(world::PreviewClothes(clothes->Content->Look(), window)) : TryAtHome(window));
}

}  // namespace events
