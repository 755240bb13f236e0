/*
 * Repairs saved states whose places, decors, quests, days and lessons no longer match the content.
 * The working steps edit the document in place through pointers from At and ListAt, and pass over
 * what is absent. Two of them move the day of the story through GoToDay, which checks completed
 * quests against the current definitions. The step that adds the new quest names must come first,
 * so that this check can find them.
 */
#include "game/foundation/version.h"
#include "game/state/migrations/steps.h"

// Versions 33 to 39: single points of the house, the quests and the lessons.
namespace state {

MIGRATION(30, Migration30_Dummy) { Console::Log("Skip"); }
// Empty steps keep the chain whole: a state moves on one version at a time, and stops at the first
// number that has no step.
MIGRATION(34, Migration_Dummy34) {}
MIGRATION(35, Migration_Dummy35) {}

// A place that is no longer there.
MIGRATION(33, Migration33_BirdIsland_Location_Fix) {
  auto defs = DefinitionsOf("Locations");
  if (auto* places = ListAt(defs, "Locations"))
    if (std::ranges::any_of(*places, [](auto& place) { return TextOf(place, "Id") == "BirdIsland"; })) return;
  if (auto* explored = ListAt(state, "Locations/ExploredLocations"))
    EraseIf(*explored, [](auto& place) { return place == "BirdIsland"; });
  if (auto* current = At(state, "Locations/CurrentLocation"); current && *current == "BirdIsland") *current = "Home";
  // The prefix has a small i, unlike the Id of the place, and case counts: BirdislandTree would
  // go, BirdIslandTree would stay.
  if (auto* decors = ListAt(state, "Decors/Decors"))
    EraseIf(*decors, [](auto& decor) { return TextOf(decor, "Id").starts_with("Birdisland"); });
  if (auto* heroes = ListAt(state, "Heroes/Heroes"))
    for (auto& hero : *heroes)
      if (auto* positions = ListAt(hero, "Positions"))
        EraseIf(*positions, [](auto& position) { return TextOf(position, "Location") == "BirdIsland"; });
}

MIGRATION(36, Migration36_HomeDustFix) {
  auto* decors = ListAt(state, "Decors/Decors");
  if (!decors || !Has(TextsAt(state, "Quests/CompletedQuests"), "01_BedRoomQuestBed")) return;
  bool isThere = false;
  for (auto& decor : *decors)
    if (TextOf(decor, "Id") == "HomeDust") {
      decor.as_object()["IsVisible"] = false;
      isThere = true;
    }
  // Added only after the loop, since push_back may move the elements that the loop walks over.
  if (!isThere) decors->push_back(JsonObject{{"Id", "HomeDust"}, {"IsVisible", false}});
}

// ---- the first day of the story became two ----

// Never past a day whose quests are still to be done: it would be without its reward.
static void GoToDay(Json& state, std::int64_t day) {
  auto completed = TextsAt(state, "Quests/CompletedQuests");
  auto defs = DefinitionsOf("Quests");
  if (auto* days = ListAt(defs, "Days"))
    for (std::size_t i = 0; i < days->size() && static_cast<std::int64_t>(i) < day; ++i) {
      auto quests = TextsAt((*days)[i], "Quests");
      // Lowering day also ends the loop. With day 3 and only the first day completed, i = 1 finds
      // a quest missing, day becomes 1, and 2 < 1 stops it. A day without quests counts as done.
      if (!std::ranges::all_of(quests, [&](auto& quest) { return Has(completed, quest); })) day = static_cast<int>(i);
    }
  // The index only goes up; an absent one reads as 0, so day 0 writes nothing.
  if (auto* record = At(state, "Quests"); record && day > NumberOf(*record, "CurrentDayIdx"))
    record->as_object()["CurrentDayIdx"] = day;
}

MIGRATION(37, Migration37_FirstDayDivision) {
  // Old names stay in the list beside the new ones. No new name is also an old one, so no row sets
  // off another. The first old quest counts for two new ones.
  static constexpr const char* NewNames[][2] = {
      {"05_BedRoomQuestInternet", "05_VerandaQuestNewDay"},
      {"05_BedRoomQuestInternet", "01_StartNewDay"},
      {"06_VerandaQuestMeet", "02_VerandaQuestMeet"},
      {"07_VerandaMailbox", "03_VerandaMailbox"},
      {"08_VerandaQuestFence", "04_VerandaQuestFence"},
      {"09_VerandaQuestVeranda", "05_VerandaQuestVeranda"},
      {"10_VerandaQuestOrderFurniture", "06_VerandaQuestOrderFurniture"},
      {"11_VerandaQuestTools", "07_VerandaQuestTools"},
      {"12_VerandaQuestFurnitureDesk", "08_VerandaQuestFurnitureDesk"},
      {"13_VerandaQuestFurnitureSofa", "09_VerandaQuestFurnitureSofa"},
      {"14_VerandaQuestFurnitureArmchair", "10_VerandaQuestFurnitureArmchair"},
      {"15_VerandaQuestFurnitureFlowers", "11_VerandaQuestFurnitureFlowers"},
      {"16_VerandaQuestStairway", "12_VerandaQuestStairway"},
      {"17_VerandaQuestTrees", "13_VerandaQuestTrees"},
      {"18_VerandaQuestBush", "14_VerandaQuestBush"},
      {"19_VerandaQuestNewDay", "15_VerandaQuestNewDay"}};
  auto* completed = ListAt(state, "Quests/CompletedQuests");
  if (!completed) return;
  for (auto& [old, now] : NewNames)
    if (Has(*completed, old)) AddOnce(*completed, now);
  // GoToDay reads the completed list again, so the new names must be in it by now. Quests is
  // surely there, as the list was found inside it.
  if (Has(*completed, "05_BedRoomQuestInternet") && !NumberOf(*At(state, "Quests"), "CurrentDayIdx")) GoToDay(state, 1);
}

MIGRATION(38, Migration38_IncrementCurrentDayIdx) {
  auto *player = At(state, "Player"), *quests = At(state, "Quests");
  auto first = player ? TextOf(*player, "FirstLaunchVersion") : "";
  // 0.412 itself still counts as old; a state without a first version is left alone.
  if (!quests || first.empty() || foundation::ParseVersion(first) > foundation::ParseVersion("0.412")) return;
  auto day = NumberOf(*quests, "CurrentDayIdx");
  // Day 0 stays, and day 1 needs the workshop quest. From day 2 GoToDay is asked for 3, and grants
  // it only if the quests of days 0 to 2 are completed.
  if (day > 1 || (day == 1 && Has(TextsAt(*quests, "CompletedQuests"), "20_WorkshopQuestDust")))
    GoToDay(state, day + 1);
}

// ---- lessons ----

MIGRATION(39, Migration39_RemoveNewTutorials) {
  static constexpr const char* Names[][2] = {{"PineStoryNewCoreTutorial", "PineStoryCoreTutorial"},
                                             {"PineStoryNewSearchTutorial", "PineStoryZoomTutorial"},
                                             {"PineStoryNewBucketTutorial", "PineStoryBucketTutorial"},
                                             {"PineStoryNewBrushTutorial", "PineStoryBrushTutorial"}};
  auto* lessons = ListAt(state, "Tutorials/CompletedTutorials");
  if (!lessons) return;
  // Read before the renaming, which takes this name out of the list.
  bool isMoved = Has(*lessons, "PineStoryNewCoreTutorial");
  for (auto& lesson : *lessons)
    for (auto& [old, now] : Names)
      if (lesson == old) lesson = now;
  if (Has(*lessons, "ChangeColorTutorial")) isMoved = true;  // it stays: this game has a lesson of that name
  if (isMoved) AddOnce(*lessons, "PineStoryMigrationTutorial");
}

}  // namespace state
