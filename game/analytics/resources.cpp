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

std::string context;

void Track(const char* event, std::string_view resource, int amount, ResourceChangedReason reason,
           const std::string& params, const EventParams& more) {
  if (amount == 0) return;
  EventParams all{{"Resource", std::string(resource)},
                  {"Amount", std::to_string(amount)},
                  {"Reason", EnumName(reason)},
                  {"Params", params.empty() ? context : params}};
  for (auto& [name, value] : more) all[name] = value;
  AnalyticsController::SendEvent(event, all);
}

}  // namespace

void TrackReceive(std::string_view resource, int amount, ResourceChangedReason reason, const std::string& params) {
  Track("ResourceReceived", resource, amount, reason, params, {});
}
void TrackSpend(std::string_view resource, int amount, ResourceChangedReason reason, const std::string& params,
                const EventParams& more) {
  Track("ResourceSpend", resource, amount, reason, params, more);
}

ResourceContext::ResourceContext(std::string params) : outer(std::exchange(context, std::move(params))) {}
ResourceContext::~ResourceContext() { context = std::move(outer); }

}  // namespace analytics
