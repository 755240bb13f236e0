/*
 * Reports what the player gains and spends of each resource, and registers the names of the
 * reasons for it. TrackReceive and TrackSpend differ in the id of the event and in the further
 * parameters that only spending takes; both go through Track, which fills in a ResourceEvent and
 * sends it. A ResourceContext supplies the params for calls that give none, for as long as it
 * lives, through one string shared by all of them.
 */
#include "game/analytics/resources.h"

namespace analytics {

// One more than a single list can hold.
[[maybe_unused]] static const bool listed = engine::detail::AddEnum(
    typeid(ResourceChangedReason), false,
    {ENGINE_EACH(ENGINE_ENUM_VALUE, ResourceChangedReason, None, ItemAcquired, EnergyPurchased, LevelStarted,
                 LevelCompleted, QuestStarted, QuestFinished, QuestDayFinished, BoosterPurchased, BoosterBought,
                 PackPurchased, InApp, BoosterUsed, DailyBonus, Roulette, AdShown, Tutorial, EnergyTree,
                 ResourceGenerator, CashboxTaken, PaintConversion, Announce, SubscriptionStart, SubscriptionPeriodic,
                 SubscriptionDaily, LeagueCompleted, StoryEventCompleted, LevelStoryEventCompleted, ChestEventCompleted,
                 LevelSetCompleted, MagicBox, RemotePush, LevelSharing, LevelStripDayUnlocked, ApplyingPatch,
                 MultiDecorOfferProgress, BattlePass, ChestsEventProgressReward, HeroAcquired, EnergyOffer,
                 BucksConversion, WardrobeSkinUnlocked, PickerReward, PickerRestart, PickerCharge, SoftUpdate,
                 LevelSkip, BattlePassLevelsPurchased, WardrobeMinionUnlocked, Cashback, ExhibitionChestOpened,
                 ExhibitionChestPurchaseByGold, ExhibitionChestPurchaseByAd, ExhibitionScoreGenerated,
                 ExhibitionRewardTaken, ExhibitionAdBonusUsed, ExhibitionFinished, FairSlotItemPurchased,
                 FairLevelPurchased, FairLikePurchased)
         ENGINE_EACH(ENGINE_ENUM_VALUE, ResourceChangedReason, FairSkinPurchased, FairMinionPurchased, DailyRewards,
                     DailyBonusRewards, FairStartBonus, FreeMultiLevelPackOfferStep, BattlePassOffer,
                     InfiniteEnergyBuff, ConditionalRewards, FairRouletteSpin, FreeMultiStepPackOfferStep,
                     CreativeRaceRegistration, CreativeRaceFinished, FireworkCharged, DeepLinkRewards, ReturningRewards,
                     DuziduvuTimePackPurchased, DuziduvuLevelCompleted, PreviewSkinUnlocked, PreviewSkinGoldPurchase,
                     CreamMilestoneRewards, CreamFinalMilestoneRewards, CreamTicketOpened, CreamFinalReward,
                     CreamTicketGold, CreamScoreAd, BoscaUnlockLevel, BoscaOpenChest, BoscaChestPurchaseByGold,
                     BoscaChestPurchaseByAd, BoscaScoreApplied, BoscaPaintConverted, CuriosityRewardTaken, CutScene,
                     PineStoryLevelTakenByEnergy, PineStoryLevelTakenByAd, PineStoryLevelCompleted,
                     PineStoryLeagueChanged, PineStrikeStageCompleted, PinePackLevelCompleted, PineEventLevelTaken,
                     IOSPurchaseBugCashback, FreeDailyGlobalStoreRewards, AdDailyGlobalStoreRewards, Bottle,
                     UnexpectedGift, BoscaChestPurchaseByAdTicket, GetEnergyByAdTicket, GetGoldByAdTicket,
                     GetRandomPaintByAdTicket, ContinuePaintByAdTicket, DoubleDailyRewardByAdTicket,
                     GetCreamScoreByAdTicket, GetCreamTicketByAdTicket, GetCuriosityTicketsByAdTickets,
                     SpinRouletteByAdTicket, Flask, PinataOpened, CascadeStepComplete, Compensation, LevelProgress)});

namespace {

// The params of the innermost ResourceContext that has any, or empty outside of all. Nothing here
// locks it, so contexts and tracking calls belong on one thread.
std::string context;

// One shape for both directions: the id given on sending tells a gain from an expense, as no field
// here does.
struct ResourceEvent {
  std::string Resource;
  int Amount = 0;
  ResourceChangedReason Reason{};
  std::string Params;
};
// The names listed here are the members that reflection knows; a new field has to be added to this
// list as well.
REFLECT(ResourceEvent, void, Resource, Amount, Reason, Params)

void Track(const char* id, std::string_view resource, int amount, ResourceChangedReason reason,
           const std::string& params, const EventParams& more) {
  // A change of nothing is no event, so callers may pass a computed amount without a check of
  // their own.
  if (amount == 0) return;
  // Params given by the caller win over the context; an empty string means that none were given,
  // so a caller can't ask for blank params inside a context.
  Send(ResourceEvent{std::string(resource), amount, reason, params.empty() ? context : params},
       {.Id = id, .More = more});
}

}  // namespace

void TrackReceive(std::string_view resource, int amount, ResourceChangedReason reason, const std::string& params) {
  Track("ResourceReceived", resource, amount, reason, params, {});
}
// The amount goes out with the sign it came with: nothing here negates an expense.
void TrackSpend(std::string_view resource, int amount, ResourceChangedReason reason, const std::string& params,
                const EventParams& more) {
  Track("ResourceSpend", resource, amount, reason, params, more);
}

// Saves the text in force before it may replace it. Within a context "A", one made with "B" makes
// calls report "B", and one made with an empty string inside that leaves "B" in force.
ResourceContext::ResourceContext(std::string params) : outer(context) {
  if (!params.empty()) context = std::move(params);
}
// Puts back what was saved, also when the new params were empty. This is right only if contexts
// end in the reverse order of their making; one that outlives its outer context would bring back
// the outer text for good.
ResourceContext::~ResourceContext() { context = std::move(outer); }

}  // namespace analytics
