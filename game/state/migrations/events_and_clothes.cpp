/*
 * Changes the saved state in place, each step starting from the layout that the one before it
 * left. Steps run by their number and not in the order in which they stand here. Several build on
 * each other: 20 makes the wardrobes, 24 joins their lists and 25 renames them, while 21 gathers
 * pictures under Chests, from where 26 and 29 carry them to RewardedLevels. Adding or removing a
 * member may move its neighbours, so pointers into the state are looked up again, or no longer
 * used, after such a change.
 */
#include <map>

#include "game/foundation/key_value_storage.h"
#include "game/state/migrations/steps.h"

// Versions 17 to 29: events get a history, clothes a wardrobe, animals leave the people, and pictures that were won
// come together.
namespace state {

// ---- events ----

MIGRATION(17, Migration17_EventsMigration) {
  auto* events = ObjectAt(state, "Events");
  if (!events) return;
  std::map<std::string, std::int64_t> times;
  if (auto* list = ListAt(state, "Events/CompleteTime"))
    for (auto& entry : *list)
      if (!times.emplace(TextOf(entry, "Id"), NumberOf(entry, "Time")).second) {  // nobody knows which one counts
        // One id that stands there twice makes the times of all events void, not only its own.
        times.clear();
        break;
      }

  JsonArray history;
  // Keeps the first entry of each id. ContestEvent counts as known from the start and so never
  // gets into the history. The list of known ids is new for each call, so an event that both
  // expired and was completed gets two entries.
  auto addFirstOnes = [&](const std::vector<std::pair<std::string, std::int64_t>>& entries, int action) {
    Texts known{"ContestEvent"};
    for (auto& [id, time] : entries)
      if (!Has(known, id)) {
        known.push_back(id);
        history.push_back(JsonObject{{"Id", id}, {"Time", time}, {"Action", action}});
      }
  };
  std::vector<std::pair<std::string, std::int64_t>> expired, completed;
  for (auto& id : TextsAt(state, "Events/ExpiredEvents")) expired.emplace_back(id, 0);
  for (auto& id : TextsAt(state, "Events/CompletedEvents")) completed.emplace_back(id, 0);
  for (auto entry = completed.rbegin(); entry != completed.rend(); ++entry)  // the time is that of the last one
    if (auto known = times.extract(entry->first)) entry->second = known.mapped();
  // Expired events come first with action 1, completed ones after them with action 2, whatever
  // their times are.
  addFirstOnes(expired, 1);
  addFirstOnes(completed, 2);
  for (auto* old : {"CompletedEvents", "ExpiredEvents", "CompleteTime"}) events->erase(old);
  (*events)["History"] = JsonObject{{"Entries", std::move(history)}};
}

MIGRATION(18, Migration18_ExploredLocationMigration) {
  // The record isn't made here: a state without Locations stays as it is.
  auto* places = ObjectAt(state, "Locations");
  if (places && Has(TextsAt(state, "Quests/CompletedQuests"), "1001_CafeInspect"))
    AddOnce(MakeList(*places, "ExploredLocations"), "Cafe");
}

static void EndEvents(Json& state, std::string_view kind, std::string_view id, std::int64_t time) {
  auto* events = ListAt(state, kind);
  if (!events) return;
  // Every event with this id gets the new end, whatever end it had before.
  for (auto& event : *events)
    if (TextOf(event, "DefId") == id) event.as_object()["EndTime"] = time;
}
MIGRATION(22, Migration22_AllSportsEventEndMigration) {
  EndEvents(state, "Events/ChestsEvents", "ChestAllSportsEventNew", 1624874400);
}
MIGRATION(28, Migration28_CashboxEventEndMigration) {
  EndEvents(state, "Events/CashboxEvents", "CashboxEvent", 2060011982);
}

MIGRATION(19, Migration19_GdprMigration) {
  auto* player = At(state, "Player");
  auto time = player ? NumberOf(*player, "GdprAcceptingTime") : 0;
  // This goes to the key-value storage, outside the state. A time below 1 writes nothing, so a
  // value that is already there stays.
  if (time >= 1) KeyValueStorage().SetInt("GdprAcceptingTime", static_cast<int>(time));
}

// ---- people and clothes ----

constexpr int Painter = 0, Builder = 1;

// The record of the list with this number under this name; a new one has it alone.
static JsonObject& MakeRecord(JsonArray& list, std::string_view name, std::int64_t number) {
  // The -1 keeps a record without such a member from being taken for number 0, which is a real
  // hero type. The reference that is returned lasts only until the list grows.
  for (auto& record : list)
    if (record.is_object() && NumberOf(record, name, -1) == number) return record.get_object();
  list.push_back(JsonObject{{name, number}});
  return list.back().get_object();
}

MIGRATION(20, Migration20_HeroSkinsMigration) {
  if (!ListAt(state, "Heroes/Heroes")) return;
  // Both lists have to exist before the loop, which looks them up by path and uses them unchecked.
  MakeList(MakeObject(state.as_object(), "HeroSkins"), "HeroSkins");
  MakeList(MakeObject(state.as_object(), "SkinsWardrobe"), "HeroWardrobes");
  for (auto& hero : *ListAt(state, "Heroes/Heroes")) {
    if (!HasMember(hero, "Type")) continue;
    auto type = NumberOf(hero, "Type");
    auto skin = TextOf(hero, "SkinId");
    hero.as_object().erase("SkinId");
    if (skin.empty()) continue;
    auto& record = MakeRecord(*ListAt(state, "HeroSkins/HeroSkins"), "HeroType", type);
    auto& acquired = MakeList(record, "AcquiredSkins");
    // Only the painter in "Casual" owns the skin and wears it. The builder in "Casual", or the
    // painter in anything else, just has it noted as ScenarioSkinId.
    if (type != Painter || skin != "Casual") {
      record["ScenarioSkinId"] = skin;
      continue;
    }
    // This has to come before EquippedSkinId is set: acquired points into the record, and a new
    // member may move it.
    AddOnce(acquired, skin);
    record["EquippedSkinId"] = skin;
    auto& wardrobe = MakeRecord(*ListAt(state, "SkinsWardrobe/HeroWardrobes"), "HeroType", type);
    for (auto* list : {"SeenSkins", "UnlockedSkins"}) AddOnce(MakeList(wardrobe, list), skin);
  }
}

MIGRATION(24, Migration24_SkinsWardrobeMigration) {
  auto* wardrobes = ListAt(state, "SkinsWardrobe/HeroWardrobes");
  if (!wardrobes) return;
  for (auto& wardrobe : *wardrobes) {
    if (!wardrobe.is_object()) continue;
    // Made even where neither of the old lists exists, so that every wardrobe has it afterwards.
    auto& open = MakeList(wardrobe.get_object(), "NotLockedSkins");
    for (auto* old : {"SeenSkins", "SeenAcquirableSkins"})
      for (auto& skin : TextsAt(wardrobe, old)) AddOnce(open, skin);
    // A loop of its own, because removing a member may move the list that open refers to. It has
    // been filled by now.
    for (auto* old : {"SeenSkins", "SeenAcquirableSkins"}) wardrobe.get_object().erase(old);
  }
}

// Only the two who live in the house have one.
static void NameWardrobe(JsonObject& in, std::string_view hero, std::string_view wardrobe) {
  auto* old = in.if_contains(hero);
  if (!old) return;
  // Read before the old member is erased, since the pointer is of no use after that. What isn't a
  // whole number becomes -1 and goes away together with the old name.
  std::int64_t type = old->is_int64() ? old->get_int64() : -1;
  in.erase(hero);
  if (type == Painter || type == Builder) in[wardrobe] = type;
}
MIGRATION(25, Migration25_MinionsWardrobeMigration) {
  auto* record = ObjectAt(state, "SkinsWardrobe");
  if (!record) return;
  NameWardrobe(*record, "LastDirtyHero", "LastDirtyWardrobe");
  auto* wardrobes = ListAt(state, "SkinsWardrobe/HeroWardrobes");
  if (!wardrobes) return;
  for (auto& wardrobe : *wardrobes) {
    if (!wardrobe.is_object()) continue;
    NameWardrobe(wardrobe.get_object(), "HeroType", "Type");
    // NotLockedSkins becomes NotLockedItems, and so on. A member that isn't a list keeps its old
    // name.
    for (std::string name : {"NotLocked", "New", "Dirty", "Unlocked"})
      if (ListAt(wardrobe, name + "Skins")) Rename(&wardrobe.get_object(), name + "Skins", name + "Items");
  }
  // Without its type it would be taken for the first one.
  EraseIf(*wardrobes, [](auto& wardrobe) { return !HasMember(wardrobe, "Type"); });
  // The inner name changes first: once the outer one has changed, record may no longer point to
  // anything.
  Rename(record, "HeroWardrobes", "Wardrobes");
  Rename(&state.as_object(), "SkinsWardrobe", "Wardrobe");
}

MIGRATION(27, Migration27_AnimalConvertionMigration) {
  static constexpr std::pair<int, const char*> Animals[] = {
      {19, "SpitzMinion"},     {12, "DogMinion"}, {13, "CatMomMinion"}, {15, "RabbitMomMinion"},
      {14, "RabbitDadMinion"}, {18, "PugMinion"}, {17, "CorgiMinion"},  {16, "BorderCollieMinion"}};
  auto animal = [](const Json& type) -> const char* {
    auto found = std::ranges::find_if(Animals, [&](auto& one) { return type == one.first; });
    return found == std::end(Animals) ? nullptr : found->second;
  };
  if (!ListAt(state, "Heroes/AcquiredHeroes")) return;
  auto& minions = MakeObject(state.as_object(), "Minions");
  // A choice that is already there stays, as emplace doesn't overwrite.
  minions.emplace("SelectedMinion", "");
  auto& acquired = MakeList(minions, "AcquiredMinions");
  // Looked up only now, because making Minions may have moved the list.
  auto& heroes = *ListAt(state, "Heroes/AcquiredHeroes");
  for (auto& hero : heroes)
    if (auto* minion = animal(hero)) AddOnce(acquired, minion);
  // For a person animal gives null, which counts as false here. Of the acquired heroes 0 and 19
  // the 0 stays, and 19 has become "SpitzMinion" above.
  EraseIf(heroes, animal);
  if (auto* people = ListAt(state, "Heroes/Heroes"))
    EraseIf(*people, [&](auto& hero) { return HasMember(hero, "Type") && animal(hero.at("Type")); });
}

// ---- pictures ----

MIGRATION(21, Migration21_LevelSetsMigration) {
  auto* found = ListAt(state, "LevelSets/LevelSets");
  if (!found) return;
  // A copy, because making Chests may move the list that was found.
  JsonArray sets = *found;
  auto& chests = MakeObject(state.as_object(), "Chests");
  for (auto* list : {"UnlockedLevels", "CompletedLevels"}) MakeList(chests, list);
  // The references are taken after both lists have been made, since making the second may move the
  // first.
  auto &unlocked = chests["UnlockedLevels"].as_array(), &completed = chests["CompletedLevels"].as_array();
  for (auto& set : sets) {
    // Completed levels go in first, so that one which the same set also names as unlocked isn't
    // added to the unlocked ones.
    for (auto& level : TextsAt(set, "CompletedLevels"))
      if (!level.empty()) AddOnce(completed, level);
    for (auto& level : TextsAt(set, "UnlockedLevels"))
      if (!level.empty() && !Has(completed, level)) AddOnce(unlocked, level);
  }
  state.as_object().erase("LevelSets");
}

MIGRATION(23, Migration23_StoryLevelsMigration) {
  auto read = [&](const char* record, const char* member, int otherwise) {
    auto* found = At(state, record);
    return found ? NumberOf(*found, member, otherwise) : otherwise;
  };
  // Unlike most steps this one always writes its record, and replaces one that is there. A missing
  // index becomes -1, so that it differs from 0, the first level.
  JsonObject levels{{"LastCompletedLevelIdx", read("Lobby", "LastCompletedLevel", -1)},
                    {"NextRandomLevelIdx", read("RandomLevel", "NextRandomLevelIdx", -1)},
                    {"IsNextRandomLevelNew", read("RandomLevel", "IsDirty", 0) != 0},
                    {"RandomState", read("RandomLevel", "State", 0)}};
  state.as_object()["StoryLevels"] = std::move(levels);
}

MIGRATION(26, Migration26_Exhibition1LevelsMigration) {
  auto* won = ObjectAt(state, "RewardedLevels");
  if (!won || !ObjectAt(state, "Chests")) return;
  for (auto* list : {"AcquiredLevelIds", "CompletedLevelIds"}) MakeList(*won, list);
  // Copies of the ids. The lists under Chests stay as they are, since step 29 still needs them.
  auto completed = TextsAt(state, "Chests/CompletedLevels"), unlocked = TextsAt(state, "Chests/UnlockedLevels");
  auto defs = DefinitionsOf("RewardedLevels");
  auto* categories = ListAt(defs, "Categories");
  if (!categories) return;
  for (auto& category : *categories) {
    auto* levels = TextOf(category, "Id") == "Exhibition1Levels" ? ListAt(category, "Levels") : nullptr;
    if (!levels) continue;
    for (auto& level : *levels) {
      auto id = TextOf(level, "Id");
      if (Has(completed, id)) AddOnce((*won)["CompletedLevelIds"].as_array(), id);
      // A completed level counts as acquired too, even when it isn't among the unlocked ones.
      if (Has(completed, id) || Has(unlocked, id)) AddOnce((*won)["AcquiredLevelIds"].as_array(), id);
    }
  }
}

MIGRATION(29, Migration29_LevelSetsMigration) {
  auto *won = ObjectAt(state, "RewardedLevels"), *chests = ObjectAt(state, "Chests");
  auto *unlocked = ListAt(state, "Chests/UnlockedLevels"), *completed = ListAt(state, "Chests/CompletedLevels");
  // No test for chests is needed: where its lists were found, the record is there as well.
  if (!won || !unlocked || !completed) return;
  for (auto* list : {"AcquiredLevelIds", "CompletedLevelIds"}) MakeList(*won, list);
  auto &acquired = (*won)["AcquiredLevelIds"].as_array(), &done = (*won)["CompletedLevelIds"].as_array();
  // Step 26 may have brought some of these over already, hence AddOnce.
  for (auto& level : TextsAt(state, "Chests/UnlockedLevels")) AddOnce(acquired, level);
  for (auto& level : TextsAt(state, "Chests/CompletedLevels")) {
    AddOnce(done, level);
    AddOnce(acquired, level);
  }
  for (auto* list : {"UnlockedLevels", "CompletedLevels"}) chests->erase(list);
}

}  // namespace state
