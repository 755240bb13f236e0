#include "game/analytics/resources.h"
#include "game/events/cabinet/cabinet.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/platform/localization.h"
#include "game/world/dressing/preview_clothes.h"
#include "game/world/slots/slots_controller.h"

// How things come out of their drawer: each is seen where it belongs before it is paid.
namespace events {
namespace {

using Run = std::shared_ptr<CuriosityEventData>;

bool Buy(const Run& run, int index) {
  if (Get<CuriosityData>().Tickets >= run->Def().Rewards.at(index).Cost) return run->PurchaseReward(index);
  TicketPurse().OnTicketsClick();
  return false;
}

// ---- furniture, clothes and pets ----

world::Price PriceOf(const Run& run, int index) {
  if (run->IsRewardPurchased(index)) return {};
  return {.Text = std::to_string(run->Def().Rewards.at(index).Cost),
          .Icon = "Icons/brass-ticket",
          .Pay = [run, index]() -> Task<bool> { co_return Buy(run, index); }};
}

const world::WardrobeItemDef* FindClothes(const std::string& name) {
  for (auto& wardrobe : Get<world::WardrobesDef>().Wardrobes)
    for (auto& item : wardrobe.Items)
      if (item.Content && item.Content->FullName() == name) return &item;
  return nullptr;
}

struct CuriosityPurchaseItemWindow : world::PreviewItemsWindow, TicketPurse {
  std::string Name;           // a key
  bool IsSlotLocked = false;  // it can't be put up yet

  CuriosityPurchaseItemWindow(const Run& run, int index)
      : PreviewItemsWindow(PriceOf(run, index), "UI/CuriosityPurchaseItemWindow/CuriosityPurchaseItemWindow") {
    auto id = run->Def().Rewards[index].Reward->GetDefaultIconName();
    if (auto* clothes = FindClothes(id)) Name = clothes->Name;
    else Name = "item." + id + ".name", IsSlotLocked = Get<world::SlotsController>().GetUnlockDayIndex(id) >= 0;
  }
};
REFLECT(CuriosityPurchaseItemWindow, world::PreviewItemsWindow, Tickets, OnTicketsClick, Name, IsSlotLocked)

// What hangs in the wardrobe is bought there, too, while its drawer is open.
struct WardrobeCuriosityDef : world::WardrobeItemAcquireDef {
  int RewardIdx = 0;

  std::string GetAcquireText() const override {
    auto run = FindSeller();
    return run ? std::to_string(run->Def().Rewards.at(RewardIdx).Cost) : "";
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
    return run && run->IsStarted && model::IsPasses(AcquireRestriction) ? run : nullptr;
  }
};
REFLECT(WardrobeCuriosityDef, world::WardrobeItemAcquireDef, RewardIdx)

// ---- pictures ----

struct CuriosityPurchaseLevelWindow : ui::Window, TicketPurse {
  const std::string Preview, Name;
  const int Cost;

  CuriosityPurchaseLevelWindow(const Run& run, int index, const library::RewardedLevelDef& level)
      : Window("UI/CuriosityPurchaseLevelWindow/CuriosityPurchaseLevelWindow"),
        Preview(level.GetPreview()),
        Name(platform::Localize(level.GetName())),
        Cost(run->Def().Rewards.at(index).Cost),
        run(run),
        index(index),
        levelId(level.Id) {}
  void OnPurchaseButtonClick() {
    if (!Buy(run, index)) return;
    Destroy();
    library::OpenRewardedLevel(levelId);
  }

private:
  const Run run;
  const int index;
  const std::string levelId;
};
REFLECT(CuriosityPurchaseLevelWindow, ui::Window, Tickets, Preview, Name, Cost, OnTicketsClick, OnPurchaseButtonClick)

}  // namespace

REFLECT(Curiosity, Context, Thing, Picture, Price, IsTaken, OnClick)

Curiosity::Curiosity(std::shared_ptr<CuriosityEventData> run, int index)
    : Run(std::move(run)), Index(index), Price(Run->Def().Rewards.at(index).Cost) {
  auto& reward = *Run->Def().Rewards[index].Reward;
  auto name = reward.GetDefaultIconName();
  if (dynamic_cast<const library::RewardedLevelRewardDef*>(&reward)) Picture = reward.GetPicture();
  else if (auto* item = Get<world::SlotsController>().GetSlotItemDef(name)) Thing = item->Icon;
  else if (auto* clothes = FindClothes(name)) Thing = "Items/" + clothes->Content->FullName() + "Banner";
  else throw std::out_of_range("No drawer can hold " + reward.ToString());
  Update();
}

void Curiosity::OnClick() {
  auto& reward = *Run->Def().Rewards[Index].Reward;
  if (auto* level = dynamic_cast<const library::RewardedLevelRewardDef*>(&reward)) {
    if (Run->IsRewardPurchased(Index)) return library::OpenRewardedLevel(level->LevelId);
    auto& levels = Get<library::RewardedLevelsController>();
    return ui::Make<CuriosityPurchaseLevelWindow>(Run, Index, *levels.GetLevelDef(level->LevelId))->SetActive(true);
  }
  auto window = ui::Make<CuriosityPurchaseItemWindow>(Run, Index);
  auto name = reward.GetDefaultIconName();
  if (auto* clothes = FindClothes(name)) Detach(world::PreviewClothes(clothes->Content->Look(), std::move(window)));
  else Detach(world::PreviewItems({name}, std::move(window)));
}

}  // namespace events
