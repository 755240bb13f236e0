#include "game/live_events/leftovers.h"

#include "game/analytics/resources.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/settled_events.h"
#include "game/model/economy/purchases.h"
#include "game/model/reward_kinds.h"

namespace live_events {

REFLECT(LeftoversDef, void, Gold)
SECTION(LeftoversDef, "Leftovers")

static std::vector<Leftover>& All() {
  static std::vector<Leftover> all;
  return all;
}
bool detail::AddLeftover(Leftover leftover) {
  All().push_back(std::move(leftover));
  return true;
}

IsItsEvent OfKind(std::string eventKind) {
  return [kind = std::move(eventKind)](auto& record) { return record->Kind() == kind; };
}

// Who has paid is thanked for it. All others are told at home, under the name of the edition that they have seen last.
void GiveGoldInstead(int amount, const std::string& kind, const IsItsEvent& isIts) {
  auto& history = Get<EventsController>().History();
  EventRecord last;
  for (auto& record : Get<EventsDef>().Events)
    if (record && record->Event && isIts(record) &&
        (!last || history.GetLastStartedTime(record->Id) > history.GetLastStartedTime(last->Id)))
      last = record;
  if (!last) throw std::out_of_range("There is no event for " + kind);
  auto gold = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  gold->Amount = amount;
  auto* purchase = Find<model::GameRewardApplier>();
  if (purchase && purchase->GiveInstead(gold)) return;
  GiveAtEnd(last->Id, {gold}, model::ResourceChangedReason::StoryEventCompleted, kind);
}

std::optional<int> GoldFor(const std::string& kind, int amount) {
  auto* worth = Get<LeftoversDef>().Gold.Find(kind);
  return worth ? std::optional(static_cast<int>(std::ceil(*worth * static_cast<float>(amount)))) : std::nullopt;
}
bool GiveInGold(const std::string& kind, int amount, const IsItsEvent& isIts) {
  auto gold = GoldFor(kind, amount);
  if (gold) GiveGoldInstead(*gold, kind, isIts);
  return gold.has_value();
}

// One that could begin at once has its turn when the player comes back from a picture. Where content has none for now,
// nobody could tell of the gold.
static bool IsKept(const Leftover& leftover) {
  auto& events = Get<EventsController>();
  auto records = events.GetRecordsOfType(leftover.Event);
  auto canBegin = [&](auto& record) {
    return model::IsPasses(record->LaunchRestriction) && model::IsPasses(record->LivingRestriction);
  };
  if (records.empty() || (leftover.IsKept && leftover.IsKept())) return true;
  auto run = events.GetEventOfType(leftover.Event);
  if (!run) return std::ranges::any_of(records, canBegin);
  return run->EndTime < 0 || run->EndTime >= Get<TimeProvider>().GetUtcTime();  // one that is over may not know it yet
}
static bool MayGoOn(const Leftover& leftover) {
  auto& events = Get<EventsController>();
  auto record = events.GetRecordsOfType(leftover.Event)[0];
  return events.MayGoOn(typeid(*record->Event->NewData(record)));
}

bool GiveInGold(const std::string& kind, int amount) {
  auto own = std::ranges::find(All(), kind, &Leftover::Kind);
  return !IsKept(*own) && GiveInGold(kind, amount, OfKind(own->Event));
}

void SettleLeftovers() {
  for (auto& leftover : All()) try {
      int amount = !GoldFor(leftover.Kind) || IsKept(leftover) || MayGoOn(leftover) ? 0 : leftover.Take();
      if (amount <= 0) continue;
      analytics::TrackSpend(leftover.Kind, amount, model::ResourceChangedReason::StoryEventCompleted);
      GiveInGold(leftover.Kind, amount, OfKind(leftover.Event));
    } catch (...) {
      LogCurrentException(leftover.Kind);
    }
}

}  // namespace live_events
