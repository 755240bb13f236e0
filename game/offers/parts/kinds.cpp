/*
 * Defines two kinds of offer in parts, a chain of steps and a row of cards, on top of
 * PartsOfferDef and PartsOfferData. Both keep their progress in one index: parts up to it are
 * taken and the one right after it is open, so the parts are opened in order. The definitions turn
 * configured steps or cards into OfferPart values, the form in which the shared code buys, gives
 * and shows them. Actions open the window for a run, and restrictions let other configuration ask
 * how far the steps have come.
 */
#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"
#include "game/offers/parts/offer_in_parts.h"

namespace offers {
namespace {

using live_events::EventDef, live_events::EventRecord, live_events::EventsController;
using model::ResourceChangedReason;

// ---- steps: free presents, and some that are bought ----

struct MultiStepPackOfferStepDef {
  std::string Id, ProductId;
  model::Rewards Rewards, DisplayRewards;
};
REFLECT(MultiStepPackOfferStepDef, void, Id, ProductId, Rewards, DisplayRewards)

struct MultiStepPackOfferData : PartsOfferData {
  // -1 means that nothing is taken yet. With 1, steps 0 and 1 are taken, step 2 is open and step 3
  // is still shut.
  Property<int> LastCompletedStep{-1};
  bool IsCurrentStepUnlocked = false;  // the player has seen how it opened
  using PartsOfferData::PartsOfferData;
  bool IsTaken(int index) const override { return index <= LastCompletedStep; }
  bool IsOpen(int index) const override { return index == LastCompletedStep + 1; }
  // Moves the index straight to the given step, so steps skipped on the way count as taken too. A
  // lower index would reopen later steps, which is why callers ask IsTaken first.
  void Take(int index) override {
    LastCompletedStep = index;
    IsCurrentStepUnlocked = false;
  }
  // True once per step: the first look sets the flag and later looks find it set, until Take
  // clears it. A new run starts with false, so its first step is news as well.
  bool Unlock() override { return !std::exchange(IsCurrentStepUnlocked, true); }
};
REFLECT(MultiStepPackOfferData, live_events::SalesData, LastCompletedStep, IsCurrentStepUnlocked)
SAVED_EVENTS(MultiStepPackOfferData, "MultiStepPackOffers")

struct MultiStepPackOfferDef : PartsOfferDef {
  std::vector<MultiStepPackOfferStepDef> Steps;

  std::shared_ptr<IEventData> NewData(const EventRecord& record) const override {
    return std::make_shared<MultiStepPackOfferData>(record);
  }
  std::vector<OfferPart> Parts() const override {
    std::vector<OfferPart> parts;
    // DisplayRewards become Shown, which changes what the window lists. What a free step pays out
    // still comes from Rewards.
    for (auto& step : Steps) parts.push_back({step.ProductId, step.Rewards, step.DisplayRewards});
    return parts;
  }
  ResourceChangedReason Reason() const override { return ResourceChangedReason::FreeMultiStepPackOfferStep; }
  bool GoesOn() const override { return true; }
};
REFLECT(MultiStepPackOfferDef, EventDef, Window, RewardWindow, Steps)

struct ShowMultiStepPackOfferWindowActionDef : ShowPartsOfferActionDef<MultiStepPackOfferData> {
  std::string GetDescription() const override { return "Показать MultiStepPack оффер"; }
};
REFLECT(ShowMultiStepPackOfferWindowActionDef, model::ActionDef, EventId)

struct StepsRestrictionDef : model::RestrictionDef {
  std::string EventId;
  bool IsPasses() const override {
    // An event of another kind becomes null in the cast, just like a missing one, so neither
    // restriction passes without a run of steps under this Id.
    auto offer = std::dynamic_pointer_cast<MultiStepPackOfferData>(Get<EventsController>().GetEvent(EventId));
    return offer && IsPasses(*offer, offer->Def().Parts());
  }
  virtual bool IsPasses(const MultiStepPackOfferData& offer, const std::vector<OfferPart>& steps) const = 0;
};
struct HasFreeMultiStepPackOfferRestrictionDef : StepsRestrictionDef {
  using StepsRestrictionDef::IsPasses;
  bool IsPasses(const MultiStepPackOfferData& offer, const std::vector<OfferPart>& steps) const override {
    // The order matters: only in an unfinished offer is LastCompletedStep + 1 a valid index. With
    // three steps and LastCompletedStep at 1, step 2 is looked at; at 2 the offer is complete and
    // nothing is read.
    return !offer.IsCompleted() && steps[offer.LastCompletedStep + 1].IsFree();
  }
};
REFLECT(HasFreeMultiStepPackOfferRestrictionDef, model::RestrictionDef, EventId)
struct IsMultiStepPackOfferCollectedRestrictionDef : StepsRestrictionDef {
  using StepsRestrictionDef::IsPasses;
  bool IsPasses(const MultiStepPackOfferData& offer, const std::vector<OfferPart>&) const override {
    return offer.IsCompleted();
  }
};
REFLECT(IsMultiStepPackOfferCollectedRestrictionDef, model::RestrictionDef, EventId)

// ---- cards with furniture, which can be tried at home ----

struct CardDef {
  std::string Icon, Scenario;
  virtual ~CardDef() = default;
  virtual OfferPart Part() const = 0;
};
REFLECT(CardDef, void, Icon, Scenario)
struct RewardCardDef : CardDef {
  model::Reward Reward;
  // Without a ProductId the part counts as free, and Reward is what gets paid.
  OfferPart Part() const override { return {.Rewards = {Reward}, .Icon = Icon, .Scenario = Scenario}; }
};
REFLECT(RewardCardDef, CardDef, Reward)
struct ProductCardDef : CardDef {
  std::string ProductId;
  // Rewards stay empty here, since OfferPart::All() finds the contents through the product.
  OfferPart Part() const override { return {.ProductId = ProductId, .Icon = Icon, .Scenario = Scenario}; }
};
REFLECT(ProductCardDef, CardDef, ProductId)

struct MultiDecorOfferSave : live_events::EventSave {  // as it is stored
  int PopupCounter = 0, LastTakenCardIdx = -1;
  bool LastTakenCardIdxChanged = false;
  int NumOpenings = 0;
};
REFLECT(MultiDecorOfferSave, live_events::EventSave, PopupCounter, LastTakenCardIdx, LastTakenCardIdxChanged,
        NumOpenings)
struct MultiDecorOfferData : PartsOfferData {
  Property<int> LastTakenCardIdx{-1};
  bool LastTakenCardIdxChanged = false;  // and the player hasn't seen yet what that opens
  int TimesAsked = 0;                    // whether to open by itself
  using PartsOfferData::PartsOfferData;
  bool IsTaken(int index) const override { return index <= LastTakenCardIdx; }
  bool IsOpen(int index) const override { return index == LastTakenCardIdx + 1; }
  void Take(int index) override {
    LastTakenCardIdx = index;
    LastTakenCardIdxChanged = true;
  }
  // The flag has the opposite sense of the one in the steps offer: Take sets it and the first look
  // clears it. So a run in which nothing was taken has no news.
  bool Unlock() override { return std::exchange(LastTakenCardIdxChanged, false); }
  // The stored names differ from the live ones: PopupCounter in the save holds TimesAsked, and
  // NumOpenings holds the inherited PopupCounter. Values are matched by position, after the empty
  // braces for the base, so reordering the fields of MultiDecorOfferSave could mix up the numbers
  // without a compile error.
  MultiDecorOfferSave Save() const { return {{}, TimesAsked, LastTakenCardIdx, LastTakenCardIdxChanged, PopupCounter}; }
  // Has to mirror Save(), with the same crossing of the two counters.
  void Restore(const MultiDecorOfferSave& save) {
    TimesAsked = save.PopupCounter;
    LastTakenCardIdx = save.LastTakenCardIdx;
    LastTakenCardIdxChanged = save.LastTakenCardIdxChanged;
    PopupCounter = save.NumOpenings;
  }
};
REFLECT(MultiDecorOfferData, live_events::SalesData, LastTakenCardIdx)
SAVED_EVENTS(MultiDecorOfferData, "MultiDecorOffers")

struct MultiDecorOfferDef : PartsOfferDef {
  std::vector<std::shared_ptr<CardDef>> Cards;
  int PopupPeriod = 0;  // it opens by itself every so many times when it could; 0: to those who haven't seen it

  std::shared_ptr<IEventData> NewData(const EventRecord& record) const override {
    return std::make_shared<MultiDecorOfferData>(record);
  }
  std::vector<OfferPart> Parts() const override {
    std::vector<OfferPart> parts;
    for (auto& card : Cards) parts.push_back(card->Part());
    return parts;
  }
  ResourceChangedReason Reason() const override { return ResourceChangedReason::MultiDecorOfferProgress; }
};
REFLECT(MultiDecorOfferDef, EventDef, Window, PopupPeriod, Cards)

struct ShowMultiDecorOfferWindowActionDef : ShowPartsOfferActionDef<MultiDecorOfferData> {
  std::string GetDescription() const override { return "Показать MultiDecor оффер"; }
  // Counts each time it is asked, also when the answer is no. With a period of 3 the counts 0, 3
  // and 6 pass, that is the first, fourth and seventh time. MakeWindow asks this last, so a time
  // without an offer or with the store not ready isn't counted. The test for 0 also keeps the
  // remainder from dividing by zero.
  bool IsItsTurn(MultiDecorOfferData& offer) const override {
    int period = dynamic_cast<const MultiDecorOfferDef&>(offer.Def()).PopupPeriod, before = offer.TimesAsked++;
    return period == 0 ? offer.PopupCounter == 0 : before % period == 0;
  }
};
REFLECT(ShowMultiDecorOfferWindowActionDef, model::ActionDef, EventId)

}  // namespace
}  // namespace offers
