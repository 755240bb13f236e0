/*
 * Holds the rules of a shop whose drawers open by the day and sell for tickets. Tickets live in
 * CuriosityData, apart from a run: they come in through AddCuriosityTickets and go out through
 * PurchaseReward or the leftovers handler. Drawers count as open only up to LastViewTime, so
 * RegisterViewTime has to be called before a drawer that is due can sell. What the player owns
 * isn't kept here but asked of the rewards controller.
 */
#include "game/events/cabinet/cabinet.h"

#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/service.h"
#include "game/live_events/editions.h"
#include "game/live_events/leftovers.h"
#include "game/state/game_state_controller.h"

namespace events {

using model::ResourceChangedReason;

REFLECT(CuriosityRewardDef, void, Reward, Cost, SectorIdx)
REFLECT(CuriosityData, Context, IsTutorialCompleted, Tickets, IsEventEnding)
SAVED_SECTION(CuriosityData, "Curiosity")
REFLECT(CuriosityEventData, live_events::IEventData, IsStarted, LastViewTime, PopupCounter, OfferPopupCounter,
        IsEndNotificationShown)
SAVED_EVENTS(CuriosityEventData, "CuriosityEvents")
REFLECT(CuriosityEventDef, live_events::EventDef, PresentationDuration, NumSectors, TicketsAdPlacementId,
        NumLevelTickets, EndNotificationDuration, Offers, Rewards)
EVENT_EDITIONS(.Key = "curiosity", .Tag = "Curiosity{0}Event", .Place = AfterAll)

static constexpr auto Tickets = "CuriosityTickets";

// ---- tickets ----

struct CuriosityTicketRewardDef : model::RewardDef {
  std::string GetRewardType() const override { return "CuriosityTicket"; }
  std::string GetDefaultIconName() const override { return "CuriosityTicket"; }
  std::string GetRewardEffectTarget() const override { return "CuriosityEventWindow/Tickets"; }
  std::string GetGroupId() const override { return "CuriosityTicket"; }
};
REFLECT(CuriosityTicketRewardDef, model::RewardDef)

struct CuriosityTicketRewardApplier : model::RewardApplier<CuriosityTicketRewardDef> {
  void Apply(const CuriosityTicketRewardDef& reward, ResourceChangedReason reason) override {
    AddCuriosityTickets(reward.Amount, reason);
  }
  // Tickets are of no use without a cabinet, or when everything in it is owned already.
  std::optional<bool> IsNeeded(const CuriosityTicketRewardDef&) override {
    auto run = FindCabinet();
    return run && run->IsAnythingLeft();
  }
};
REWARD_APPLIER(CuriosityTicketRewardApplier)

bool AddCuriosityTickets(int amount, ResourceChangedReason reason) {
  if (amount < 1) {
    Console::Error("Amount должен быть больше 0");
    return false;
  }
  // When the amount has been given in gold, no ticket is added and no receipt of tickets is
  // tracked.
  if (live_events::GiveInGold(Tickets, amount)) return true;  // the store was slow
  Get<CuriosityData>().Tickets += amount;
  analytics::TrackReceive(Tickets, amount, reason);
  return true;
}
LEFTOVER(
        .Kind = Tickets, .Event = "CuriosityEventDef", .Take = [] {
          // Reading and clearing go together, so the same tickets can't be handed over twice.
          int left = Get<CuriosityData>().Tickets;
          Get<CuriosityData>().Tickets = 0;
          return left;
        })

model::Rewards CuriosityEventDef::GetPictureRewards(const live_events::IEventData& run, const model::LevelDef&,
                                                    bool isNew) const {
  // A count below 1 gives no reward at all, since AddCuriosityTickets would refuse it with an
  // error.
  if (!isNew || !IsStarted(run) || NumLevelTickets < 1) return {};
  auto tickets = std::make_shared<CuriosityTicketRewardDef>();
  tickets->Amount = NumLevelTickets;
  return {tickets};
}

// ---- a run ----

std::shared_ptr<live_events::IEventData> CuriosityEventDef::CreateEvent(
    std::int64_t currentTime, const live_events::EventRecord& record,
    const std::optional<live_events::ScheduleResult>& schedule) const {
  auto run = EventKind::CreateEvent(currentTime, record, schedule);
  // The start is moved back to that of the schedule, so who joins late finds the past days'
  // drawers due. At 216000 seconds, two and a half days in, three are due at once if there are
  // that many.
  run->StartTime = currentTime - (schedule ? schedule->TimeFromStart : 0);
  return run;
}

// Who has never opened it isn't told that it has gone.
model::Rewards CuriosityEventDef::Settle(live_events::IEventData& run) const {
  // No reward is returned, because the tickets aren't part of the run: they stay in CuriosityData.
  if (IsStarted(run)) Get<CuriosityData>().IsEventEnding = true;
  return {};
}

// The cast is to a reference, so a record of another kind of event throws here instead of giving
// null.
const CuriosityEventDef& CuriosityEventData::Def() const {
  return dynamic_cast<const CuriosityEventDef&>(*RecordDef->Event);
}

int CuriosityEventData::CountSectors(std::int64_t time) const {
  // Integer division rounds towards zero, so without this line one second before the start would
  // give 0 + 1, an open drawer.
  if (time < StartTime) return 0;
  // The first drawer is due at the start and one more after each full day: 86399 seconds give 1,
  // 86400 give 2. The minimum is taken in 64 bits, before the cast, so a long time can't overflow
  // the int.
  return static_cast<int>(std::min<std::int64_t>((time - StartTime) / DayInSeconds + 1, Def().NumSectors));
}
bool CuriosityEventData::HasNews() const {
  return CountSectors(Get<TimeProvider>().GetUtcTime()) > GetNumOpenedSectors();
}
// What was open stays open, also when the clock has gone back.
void CuriosityEventData::RegisterViewTime() { LastViewTime = std::max(LastViewTime, Get<TimeProvider>().GetUtcTime()); }

bool CuriosityEventData::IsRewardPresented(int rewardIdx) const {
  return Def().Rewards.at(rewardIdx).SectorIdx < GetNumOpenedSectors();
}
bool CuriosityEventData::IsRewardPurchased(int rewardIdx) const {
  return Get<model::RewardsController>().IsAlreadyApplied(*Def().Rewards.at(rewardIdx).Reward);
}
bool CuriosityEventData::IsAnythingLeft() const {
  for (int i = 0; i < std::ssize(Def().Rewards); ++i)
    if (!IsRewardPurchased(i)) return true;
  return false;
}

bool CuriosityEventData::PurchaseReward(int rewardIdx) {
  auto& wanted = Def().Rewards.at(rewardIdx);
  auto& tickets = Get<CuriosityData>().Tickets;
  // A window may still hold a run that has ended, so being the current one is checked by identity.
  if (FindCabinet().get() != this || !IsRewardPresented(rewardIdx)) return false;  // it has gone, or is shut
  if (IsRewardPurchased(rewardIdx)) {
    Console::Error("Награда уже приобретена");
    return false;
  }
  if (tickets < wanted.Cost) {
    Console::Error("Недостаточно тикетов для покупки награды");
    return false;
  }
  auto params = std::to_string(rewardIdx);
  Get<model::RewardsController>().Apply(*wanted.Reward, ResourceChangedReason::CuriosityRewardTaken, params);
  tickets -= wanted.Cost;  // if it could be given
  analytics::TrackSpend(Tickets, wanted.Cost, ResourceChangedReason::CuriosityRewardTaken, params);
  // Comes after both changes, so what is saved has the thing as well as its price.
  Get<state::GameStateController>().Save("CuriosityRewardPurchased", true);
  return true;
}

static foundation::Cheat AddTickets(int amount) {
  return {Format("Add {0} tickets", amount), [amount] { AddCuriosityTickets(amount, ResourceChangedReason::None); }};
}
CHEATS_AT(After("LOCAL NOTIFICATIONS"), "Curiosity", AddTickets(100), AddTickets(10000))

}  // namespace events
