/*
 * Leads the player through the offer: a start, one pair after another, then the chosen pictures
 * with a price. The start takes the pool once, ShowPair shows two of its pictures, Keep records
 * the pick and moves Step on, and Buy stores the choice, waits for the save and only then asks for
 * payment. Closing the window after a pick goes through a dialog first. Both windows report the
 * result so far when they are disposed of.
 */
#include <cmath>

#include "engine/async/waits.h"
#include "game/analytics/offers.h"
#include "game/library/choice/choice_offer.h"
#include "game/library/packs/shelf.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/window.h"

namespace library {
namespace {

using analytics::OfferViewResult;

struct PictureItem : Context {
  const model::LevelDef Def;
  std::string Banner, Name;
  Property<bool> IsClaimed, IsLeft;  // it was chosen; the other one was
  std::function<void()> Choose;
  // Def has to stand first among the members, because Banner and Name are read from it after the
  // argument has been moved away.
  explicit PictureItem(model::LevelDef def) : Def(std::move(def)), Banner(Def.GetPreview()), Name(Def.GetName()) {}
  void OnChoicePictureClick() { Choose(); }
};
REFLECT(PictureItem, Context, Banner, Name, IsClaimed, IsLeft, OnChoicePictureClick)

struct ChoicePair : Context {
  Property<bool> IsDecided;
};
REFLECT(ChoicePair, Context, IsDecided)

struct ChoiceOfferEventCloseDialogWindow : ui::Window {
  ChoiceOfferEventCloseDialogWindow(OfferViewResult result, std::function<void()> close)
      : Window("UI/ChoiceOfferEventWindow/ChoiceOfferEventCloseDialogWindow"),
        result(std::move(result)),
        close(std::move(close)) {}
  void OnContinueButtonClick() { Destroy(); }
  void OnCloseButtonClick() {
    close();
    Destroy();
  }

protected:
  void Dispose() override { analytics::SendOfferView("ChoiceOffer", Get<ChoiceOfferData>().OpensCounter, result); }

private:
  OfferViewResult result;  // so far
  std::function<void()> close;
};
REFLECT(ChoiceOfferEventCloseDialogWindow, ui::Window, OnContinueButtonClick, OnCloseButtonClick)

struct ChoiceOfferEventWindow : ui::Window {
  Property<bool> IsStart{true}, IsSelect, IsResult;
  Property<int> Step;  // so many are kept
  Collection<ChoicePair> Pairs;
  VariableContext<PictureItem> LeftPicture, RightPicture;
  Collection<PictureItem> SelectedPictures;
  std::string Cost, OriginalCost;

  ChoiceOfferEventWindow() {
    auto& def = offer.Def();
    if (auto price = Get<model::InAppsController>().GetProductMetadata(def.ProductId)) {
      Cost = price->Price;
      if (def.Discount > 0) OriginalCost = model::PriceBefore(*price, def.Discount);
    }
    Get<ChoiceOfferData>().OpensCounter += 1;
  }

  void OnStartButtonClick() {
    // Kept for as long as the window is open, so that Step points into the same pairs even if the
    // offer changes meanwhile.
    pool = offer.GetOfferPool();
    Get<state::GameStateController>().Save("ChoiceOfferShown");  // it may have been drawn just now
    if (pool.empty()) return Destroy();                          // it has ended meanwhile
    for (std::size_t i = 0; i < pool.size() / 2; ++i) Pairs.Add(std::make_shared<ChoicePair>());
    IsStart = false;
    IsSelect = true;
    ShowPair();
  }
  void OnBuyButtonClick() {
    // Nothing is sold before the last pair is decided, and a second tap during a purchase does
    // nothing.
    if (IsResult && !Get<model::InAppsController>().IsProcessing) Detach(ToEnd(Buy()));
  }
  void OnCloseButtonClick() {
    if (Step == 0) return Destroy();
    // Held weakly, as the window may be gone by the time the dialog answers.
    auto close = [self = weak_from_this()] {
      if (auto window = self.lock()) static_cast<ChoiceOfferEventWindow&>(*window).Destroy();
    };
    ui::Make<ChoiceOfferEventCloseDialogWindow>(result, close)->SetActive(true);
  }
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }

protected:
  void Dispose() override {
    std::vector<std::string> selected;
    for (auto picture : SelectedPictures) selected.push_back(picture->Def.Id);
    analytics::SendOfferView("ChoiceOffer", Get<ChoiceOfferData>().OpensCounter, result,
                             static_cast<int>(offer.GetLevelsPool().size()), selected);
  }

private:
  void ShowPair() {
    auto make = [this](int at) {
      // Step 2 shows the pictures 4 and 5 of the pool.
      auto item = std::make_shared<PictureItem>(pool[Step * 2 + at]);
      item->Choose = [this, at] { Detach(Keep(at)); };
      return item;
    };
    LeftPicture = make(0);
    RightPicture = make(1);
  }

  // One of a pair, however many fingers there are.
  Task<> Keep(int at) {
    // Own pointers, so both items outlive the wait. The flags are set before it, and a second tap
    // meanwhile returns at the check.
    std::shared_ptr<PictureItem> pair[] = {LeftPicture.Value(), RightPicture.Value()};
    if (pair[0]->IsClaimed || pair[1]->IsClaimed) co_return;
    pair[at]->IsClaimed = true;
    pair[1 - at]->IsLeft = true;
    co_await Delay(.45f);
    // Step still names the pair just decided and moves on only after the picture is added. With 6
    // pictures, Step 1 and 2 bring another pair and Step 3 the result.
    Pairs[Step]->IsDecided = true;
    SelectedPictures.Add(std::make_shared<PictureItem>(pair[at]->Def));
    Step = SelectedPictures.Count();
    if (Step * 2 < std::ssize(pool)) co_return ShowPair();
    IsSelect = false;
    IsResult = true;
  }

  Task<> Buy() {
    std::vector<std::string> selected;
    for (auto picture : SelectedPictures) selected.push_back(picture->Def.Id);
    // The save has to be finished before the store is asked: if the app is killed after payment,
    // the reward finds this choice and needn't take the first pictures.
    offer.SetSelected(selected);
    co_await Get<state::GameStateController>().SaveAndWait("ChoiceOfferSelected");
    auto productId = offer.Def().ProductId;
    bool isBought = co_await rewards::BuyProduct(productId, rewards::PurchaseWindowType::Default);
    result = OfferViewResult::Of(isBought, productId);
    if (!isBought) co_return;
    // The reward has added its entry by now, so the newest one is the last, and its index is the
    // pack's id.
    ShowPack(std::to_string(Get<SelectedLevelsData>().AcquiredOffers.size() - 1));
  }

  ChoiceOfferController& offer = Get<ChoiceOfferController>();
  std::vector<model::LevelDef> pool;
  OfferViewResult result;
};
REFLECT(ChoiceOfferEventWindow, ui::Window, IsStart, IsSelect, IsResult, Step, Pairs, LeftPicture, RightPicture,
        SelectedPictures, Cost, OriginalCost, OnStartButtonClick, OnBuyButtonClick, OnCloseButtonClick)

}  // namespace

void ShowChoiceOffer() { ui::Make<ChoiceOfferEventWindow>()->SetActive(true); }

}  // namespace library
