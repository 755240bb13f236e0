#pragma once
#include "game/live_events/event_def.h"

// What only an event takes (tickets, turns, likes) is worth gold once nobody can use it any more: when the event has
// ended, or had ended before it came, as from a slow store. content/definitions/Leftovers.json has what one is worth.
//
//   LEFTOVER(.Kind = "FairRouletteSpins", .Event = "FairEventDef", .Take = [] { return std::exchange(…NumSpins, 0); })
//
// Tokens of a run need no such line: what is left of them is up to Settle of their event.
namespace live_events {

struct LeftoversDef {
  OrderedMap<std::string, float> Gold;  // that one of a kind is worth. Others wait for the next run
};

struct Leftover {
  std::string Kind;                   // its name in reports and in the definitions
  std::string Event;                  // the kind that takes it, under whose name home tells of the gold
  std::function<int()> Take;          // all of it: the player has none afterwards
  std::function<bool()> IsKept = {};  // for something else than that event
};

// Whatever can't be used now, nor when the next event begins, becomes gold. Whoever calls saves.
void SettleLeftovers();

std::optional<int> GoldFor(const std::string& kind, int amount = 1);  // none: nobody has said what it is worth

// For what comes when its event can't take it any more: gold in its place. Thanks for a purchase say so, or home does.
using IsItsEvent = std::function<bool(const EventRecord&)>;
IsItsEvent OfKind(std::string eventKind);                                          // "FairEventDef"
bool GiveInGold(const std::string& kind, int amount, const IsItsEvent& isIts);     // false: nobody knows its worth
bool GiveInGold(const std::string& kind, int amount);                              // of a LEFTOVER; false: it is kept
void GiveGoldInstead(int gold, const std::string& kind, const IsItsEvent& isIts);  // where the event has its price

namespace detail {
bool AddLeftover(Leftover leftover);
}

}  // namespace live_events

#define LEFTOVER(...)                                                     \
  [[maybe_unused]] static const bool ENGINE_JOIN(leftover, __COUNTER__) = \
      ::live_events::detail::AddLeftover({__VA_ARGS__});
