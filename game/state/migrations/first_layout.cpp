/*
 * Takes the player's one big record apart, step by step. Step 5 brings its parts to the top of the
 * state, and later steps look for them there: 6 and 10 lift slots and decors out of the room, 7, 8
 * and 15 fill up the slots, and 12 removes what is left of the room. Steps 0 and 7 also read the
 * game's definitions to work out what old states never stored, such as the quests that must have
 * been finished. So their result depends on the definitions of today as well as on the state.
 */
#include <functional>
#include <map>

#include "engine/core/time.h"
#include "game/state/migrations/steps.h"

// Versions 0 to 16: nearly all stood below "Player" and "Quenari"; now each feature has a record.
namespace state {

// What has to be finished before a quest, and before that; in the order in which quests name it.
static void AddQuestsBefore(const std::string& quest, const std::map<std::string, Texts>& needs, Texts& completed) {
  auto found = needs.find(quest);
  if (found == needs.end()) return;
  for (auto& one : found->second)
    if (!Has(completed, one)) {
      // Added before its own conditions are followed, so quests that need each other in a circle
      // can't go on forever. If C needs B and B needs A, the call for C adds B and then A.
      completed.push_back(one);
      AddQuestsBefore(one, needs, completed);
    }
}

MIGRATION(0, Migration00_Quests) {
  auto* day = ObjectAt(state, "Player/Quenari/CurrentDay");
  if (!day) return;
  // For each quest, the ids of those that must be completed first. Conditions of other types are
  // passed over.
  std::map<std::string, Texts> needs;
  auto quests = DefinitionsOf("Quests");
  if (auto* all = ListAt(quests, "Quests"))
    for (auto& quest : *all)
      if (auto* conditions = ListAt(quest, "Restriction"))
        for (auto& condition : *conditions)
          if (TextOf(condition, "$Type") == "QuestCompletedRestrictionDef")
            needs[TextOf(quest, "Id")].push_back(TextOf(condition, "QuestId"));

  // A copy, because day points into the state, which gets a new member below.
  Json old = *day;
  Texts completed;
  JsonArray active;
  if (auto* list = ListAt(old, "Quests")) active = *list;
  // Of an active quest only what comes before it is finished. The last completed one is finished
  // itself, so it is added too, after all that it needs.
  for (auto& quest : active) AddQuestsBefore(TextOf(quest, "DefId"), needs, completed);
  if (auto last = TextOf(old, "LastCompletedQuestId"); !last.empty()) {
    AddQuestsBefore(last, needs, completed);
    if (!Has(completed, last)) completed.push_back(last);
  }
  state.as_object()["Quests"] = JsonObject{{"CurrentDayIdx", NumberOf(old, "Idx")},
                                           {"CompletedQuests", ToList(completed)},
                                           {"ActiveQuests", active},
                                           {"CurrentQuestId", ""}};
}

static JsonObject SlotWith(std::string_view slot, std::string_view item) {
  return {{"Id", slot}, {"ItemId", item}, {"State", 1}, {"AcquiredItems", JsonArray{item}}};
}
static bool HasSlot(const JsonArray& slots, std::string_view id) {
  return std::ranges::any_of(slots, [&](auto& slot) { return TextOf(slot, "Id") == id; });
}
// For those who did the quest when its slot wasn't there yet.
static void GiveSlot(Json& state, const char* quest, JsonArray* slots, const char* slot, const char* item) {
  // A slot that is already there stays untouched, with whatever item the player has chosen.
  if (slots && Has(TextsAt(state, "Quests/CompletedQuests"), quest) && !HasSlot(*slots, slot))
    slots->push_back(SlotWith(slot, item));
}

MIGRATION(1, Migration01_Mailbox) {
  // At this version the slots still stand in the player's room. Step 15 does the same when they
  // have their own record.
  GiveSlot(state, "07_VerandaMailbox", ListAt(state, "Player/Quenari/Rooms/0/Slots"), "VerandaMailboxSlot",
           "VerandaMailboxNormal1Prefab");
}
// Nothing changes in these two, but Migrate stops at the first version without a step: if they
// were missing, a state of version 2 would never get any further.
MIGRATION(2, Migration02_LevelTasks) {}
MIGRATION(3, Migration03_RollbackLevelTasks) {}

MIGRATION(4, Migration04_Events) {
  // A state that already has events keeps them as they are.
  if (ObjectAt(state, "Events")) return;
  JsonObject events;
  // All five lists are made, even if they stay empty. Only a player with a cashbox gets an event
  // in one of them here, and the used involvements become the completed events.
  for (auto* list : {"CashboxEvents", "InvolvementEvents", "OfferEvents", "LevelPackEvents", "CompletedEvents"})
    events[list] = JsonArray();
  auto* player = At(state, "Player");
  auto* cashbox = At(state, "Player/Cashbox");
  if (player && NumberOf(*player, "HasCashbox") && cashbox && cashbox->is_object())
    events["CashboxEvents"].as_array().push_back(JsonObject{{"DefId", "CashboxEvent"},
                                                            {"EndTime", NumberOf(*cashbox, "EndTime")},
                                                            {"Amount", NumberOf(*cashbox, "Amount")},
                                                            {"Capacity", 12000}});
  events["CompletedEvents"] = ToList(TextsAt(state, "Involvements/UsedInvolvements"));
  state.as_object()["Events"] = std::move(events);
}

MIGRATION(5, Migration05_StateRefactoring) {
  for (std::string name :
       {"Quenari", "Lobby", "Resources", "EnergyGenerator", "DailyBonus", "Boosters", "Subscription"}) {
    auto path = "Player/" + name;
    // These two were bare lists and not records, so each is wrapped: "Resources":[...] becomes
    // "Resources":{"Resources":[...]}. That is why later steps read paths such as
    // Resources/Resources.
    if (name != "Resources" && name != "Boosters") {
      if (ObjectAt(state, path)) Copy(state, path, name);
    } else if (auto* list = ListAt(state, path)) {
      // Copied into the record before the state gets its new member, as that may move the list.
      JsonObject record{{name, *list}};
      state.as_object()[name] = std::move(record);
    }
  }
  if (auto* lessons = ListAt(state, "Player/CompletedTutorials")) {
    JsonObject record{{"CompletedTutorials", *lessons}};
    state.as_object()["Tutorials"] = std::move(record);
  }
}

static void TakeFromRoom(Json& state, const std::string& name) {
  // Step 5 has brought the room to the top of the state. The list goes into a record of the same
  // name, so that slots are found under Slots/Slots from here on.
  auto* list = ListAt(state, "Quenari/Rooms/0/" + name);
  if (!list) return;
  JsonObject record{{name, *list}};
  state.as_object()[name] = std::move(record);
}
MIGRATION(6, Migration06_SlotsRefactoring) { TakeFromRoom(state, "Slots"); }

// What quests have furnished is open.
MIGRATION(7, Migration07_QuestItems) {
  auto* slots = ListAt(state, "Slots/Slots");
  if (!slots) return;
  auto questDefs = DefinitionsOf("Quests"), slotDefs = DefinitionsOf("Slots");
  auto find = [](Json& defs, const char* list, const std::string& id) -> Json* {
    auto* all = ListAt(defs, list);
    if (!all) return nullptr;
    auto found = std::ranges::find_if(*all, [&](auto& one) { return TextOf(one, "Id") == id; });
    return found == all->end() ? nullptr : &*found;
  };
  // Gives a slot that the player doesn't have yet its first item that isn't hidden. If all its
  // items are hidden, or the definitions don't know it, nothing is added.
  auto unlock = [&](const std::string& id) {
    auto* def = HasSlot(*slots, id) ? nullptr : find(slotDefs, "Slots", id);
    auto* items = def ? ListAt(*def, "Items") : nullptr;
    if (!items) return;
    auto first = std::ranges::find_if(*items, [](auto& item) { return !NumberOf(item, "IsHidden"); });
    if (first != items->end()) slots->push_back(SlotWith(id, TextOf(*first, "Id")));
  };
  // Opens the slots of the first steps of a quest, as many as count says. A completed quest passes
  // npos and so gets all of them. An active one with CurrentScenario 2 has done the steps 0 and 1.
  auto unlockSteps = [&](const std::string& quest, std::size_t count) {
    auto* def = find(questDefs, "Quests", quest);
    auto* steps = def ? ListAt(*def, "Scenarios") : nullptr;
    for (std::size_t step = 0; steps && step < std::min(count, steps->size()); ++step)
      for (auto& slot : TextsAt((*steps)[step], "Slots")) unlock(slot);
  };
  for (auto& quest : TextsAt(state, "Quests/CompletedQuests")) unlockSteps(quest, std::string::npos);
  if (auto* active = ListAt(state, "Quests/ActiveQuests"))
    for (auto& quest : *active)
      if (auto steps = NumberOf(quest, "CurrentScenario"); steps > 0)
        unlockSteps(TextOf(quest, "DefId"), static_cast<std::size_t>(steps));
}

MIGRATION(8, Migration08_FixSlots) {
  // Only an entry with an Id counts as a slot here. State 1 is what SlotWith gives to new ones,
  // and states other than 0 are kept.
  if (auto* slots = ListAt(state, "Slots/Slots"))
    for (auto& slot : *slots)
      if (HasMember(slot, "Id") && NumberOf(slot, "State") == 0) slot.as_object()["State"] = 1;
}

MIGRATION(9, Migration09_Generator) {
  Rename(ObjectAt(state, "EnergyGenerator"), "LastTick", "LastGenTime");
  Rename(ObjectAt(state, "EnergyGenerator"), "NextTick", "NextGenTime");
}

MIGRATION(10, Migration10_Decors) { TakeFromRoom(state, "Decors"); }

MIGRATION(11, Migration11_Heroes) {
  auto* heroes = ListAt(state, "Heroes/Heroes");
  if (!heroes) return;
  for (auto& entry : *heroes)
    if (auto* hero = entry.if_object()) {
      // The two members move into the first entry of a list with one position for each place. A
      // hero who had neither still gets an entry for "Home".
      JsonObject position{{"Location", "Home"}};
      for (auto* name : {"Position", "Rotation"}) {
        // Copied before the line below erases it from the hero.
        if (auto* value = hero->if_contains(name)) position[name] = *value;
        hero->erase(name);
      }
      (*hero)["Positions"] = JsonArray{std::move(position)};
    }
}

MIGRATION(12, Migration12_CatName) {
  auto* room = At(state, "Quenari");
  auto* variables = At(state, "Variables");
  // Variables is a single text, to which the name is added as a pair that ends with a semicolon.
  // If the name or the text is missing, the room stays too.
  if (!room || !HasMember(*room, "CatName") || !variables) return;
  *variables = TextOf(state, "Variables") + "CatName=" + TextOf(*room, "CatName") + ";";
  // Slots and decors have been copied out by steps 6 and 10, so they don't go with the room.
  state.as_object().erase("Quenari");
}

MIGRATION(13, Migration13_FirstLaunchVersion) {
  auto* player = ObjectAt(state, "Player");
  // Only an empty or missing version is filled in. One that is known stays.
  if (player && TextOf(*At(state, "Player"), "FirstLaunchVersion").empty()) (*player)["FirstLaunchVersion"] = "0.215";
}

MIGRATION(14, Migration14_ResetTotalGameDuration) {
  if (auto* duration = At(state, "Player/TotalGameDuration")) *duration = 0;
}

MIGRATION(15, Migration15_SquareCafeMigration) {
  GiveSlot(state, "1231_CafeHallOpenCafe", ListAt(state, "Slots/Slots"), "SquareCafe", "SquareCafeNormal1Prefab");
}

MIGRATION(16, Migration16_InAppsMigration) {
  auto* record = ObjectAt(state, "InApps");
  if (!record || !ListAt(state, "InApps/PurchasedProducts")) return;
  // The old list holds nothing but product ids, so every purchase gets the time of this migration
  // and "UNKNOWN" as its transaction.
  JsonArray purchases;
  for (auto& product : TextsAt(state, "InApps/PurchasedProducts"))
    purchases.push_back(JsonObject{
        {"ProductId", product}, {"Time", static_cast<std::int64_t>(Time::Utc())}, {"TransactionId", "UNKNOWN"}});
  record->erase("PurchasedProducts");
  (*record)["Purchases"] = std::move(purchases);
}

}  // namespace state
