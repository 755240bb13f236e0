/*
 * Opens trunks and shows the pictures found in them. ShowBoscaChest opens the first one through
 * OpenBoscaChest and puts the result in a window, which can then open more of the same kind by
 * itself. ShowFreeBoscaChests repeats this until no free trunk of that kind is left.
 */
#include "game/events/trunks/trunks.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/chests.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"

namespace events {
namespace {

using meta::ChestConditions;

BoscaController& Bosca() { return Get<BoscaController>(); }

meta::ChestCards CardsOf(const BoscaOpenChestResult& result) {
  meta::ChestCards cards;
  auto add = [&](const std::string& id, bool isNew) {
    auto* level = Get<library::RewardedLevelsController>().GetLevelDef(id);
    auto card = cards.emplace_back(std::make_shared<meta::ChestCard>());
    card->Picture = level->GetPreview();
    card->Name = level->GetName();
    if (!isNew) card->Refund = Get<BoscaDef>().GetQualityDef(level->Quality).Refund;
  };
  for (auto& id : result.NewLevels) add(id, true);
  // Must stand between the two loops: here back() is the last new picture, and after the second
  // loop it could be a refunded one.
  if (result.IsLucky && !cards.empty()) cards.back()->IsLucky = true;
  for (auto& id : result.RefundedLevels) add(id, false);
  return cards;
}

struct BoscaOpenChestWindow : meta::ChestWindow {
  BoscaOpenChestWindow(const BoscaChestDef& chest, const BoscaOpenChestResult& result)
      : ChestWindow(platform::Localize(chest.Name), chest.OpenSkin, std::make_shared<BoscaPaintRewardDef>(),
                    CardsOf(result)),
        chestId(chest.Id) {
    Again->Open = [this](auto way) { return ToEnd(OpenNext(way)); };
    UpdatePrice();
  }

protected:
  meta::ChestCards OpenRest() override {
    meta::ChestCards rest;
    auto run = Bosca().GetEvent();
    // The loop relies on each opening using up one free trunk, as Amount is read afresh every
    // time.
    while (run && run->GetOrCreateChest(chestId).Amount > 0)
      std::ranges::copy(CardsOf(Bosca().OpenChest(chestId, ChestConditions::Free).Take()), std::back_inserter(rest));
    UpdatePrice();
    return rest;
  }

private:
  void UpdatePrice() {
    auto run = Bosca().GetEvent();
    if (run)
      Again->Update(Get<BoscaDef>().GetChestById(chestId).GetCost(), run->GetOrCreateChest(chestId).Amount, *run,
                    Bosca().SellsChests());
    // Read after Update, which sets the price and the way to pay. Without a run the first test
    // fails and the button goes.
    HasAgain = run && Again->Way() != meta::ChestConditions::NotForSale;
  }
  Task<> OpenNext(ChestConditions way) {
    auto result = co_await OpenBoscaChest(chestId, way);
    // A failed opening leaves the cards and the price as they were.
    if (!result) co_return;
    Fill(CardsOf(*result));
    UpdatePrice();
  }
  const std::string chestId;
};
REFLECT(BoscaOpenChestWindow, meta::ChestWindow)

}  // namespace

Task<std::optional<BoscaOpenChestResult>> OpenBoscaChest(std::string chestId, ChestConditions way) {
  auto result = co_await Bosca().OpenChest(chestId, way);
  // Only a lack of gold leads to the shop; any other error just gives an empty result.
  if (result.Error == meta::ChestError::NoEnoughGold) play::OpenShop(model::ResourceType::Gold, "BoscaEventWindow");
  co_return result.Error ? std::nullopt : std::optional(std::move(result));
}

Task<> ShowBoscaChest(std::string chestId, ChestConditions way) {
  auto result = co_await OpenBoscaChest(chestId, way);
  if (!result) co_return;
  auto window = ui::Make<BoscaOpenChestWindow>(Get<BoscaDef>().GetChestById(chestId), *result);
  window->SetActive(true);
  // Waiting for the window to go keeps the free trunks one after the other instead of stacking
  // their windows.
  co_await window->WhenDestroyed();
}

Task<> ShowFreeBoscaChests(std::string chestId) {
  // The run and the amount are asked for anew each round, since both can change while a window is
  // open. If the player opens all three free trunks in the first window, the loop ends after one
  // round.
  while (auto run = Bosca().GetEvent()) {
    if (run->GetOrCreateChest(chestId).Amount <= 0) break;
    co_await ShowBoscaChest(chestId, ChestConditions::Free);
  }
}

}  // namespace events
