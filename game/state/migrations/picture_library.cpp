/*
 * Turns progress along a fixed row of story pictures into progress in a library with leagues,
 * slots and a streak. Step 31 does it in an order that has to stay: AddFinishedPictures fills
 * CompletedLevels, FillSlots counts them into NumTakenLevels, and Streak starts from that number.
 * Stars, packs, tutorials and strips are converted beside this. Step 32 repeats only the matching
 * of pictures, for states in which some are missing. Both work from the definitions, so a picture,
 * league or stage counts as it is defined when the migration runs.
 */
#include <map>

#include "game/state/migrations/steps.h"

// Versions 31 and 32: pictures were painted one after the other; now they hang in a library.
namespace state {

// What a step of each quest cost before. Quests that are newer cost nothing.
constexpr std::pair<std::string_view, int> OldPrices[] = {{"LastStop", 1},
                                                          {"LightOn", 1},
                                                          {"Breakfast", 1},
                                                          {"SeatForTobi", 2},
                                                          {"GuestBook", 2},
                                                          {"NewSign", 1},
                                                          {"FirstGuest", 2},
                                                          {"Unfinished", 2},
                                                          {"ColourNames", 2},
                                                          {"FifthPlace", 2},
                                                          {"SoupPost", 2},
                                                          {"ElevenMinutes", 2},
                                                          {"Complaints", 2},
                                                          {"SlowClock", 2},
                                                          {"KeptRoom", 2},
                                                          {"TramView", 2},
                                                          {"ToyTram", 2},
                                                          {"FrontStep", 3},
                                                          {"Drip", 2},
                                                          {"Notice", 3},
                                                          {"Curtain", 2},
                                                          {"QuietSoup", 2},
                                                          {"Layers", 3},
                                                          {"TurnByTurn", 2},
                                                          {"LastDab", 2},
                                                          {"Invitation", 2},
                                                          {"WandasDoor", 3},
                                                          {"LongTable", 3},
                                                          {"TheDoor", 3},
                                                          {"SeatForEmil", 3},
                                                          {"01_BedRoomQuestBed", 1},
                                                          {"07_VerandaMailbox", 1},
                                                          {"09_VerandaQuestVeranda", 2},
                                                          {"1104_CafeBarInstallCounter", 8},
                                                          {"1730_HouseCampStartFire", 4}};

// The stars that the next quests cost now, of those that the player could have paid for then.
static std::int64_t NewStars(Json& state, std::int64_t stars) {
  std::map<std::string, std::int64_t> done;  // steps of quests that have begun
  // A quest that isn't active has no entry, and reading it below gives 0 steps done.
  if (auto* active = ListAt(state, "Quests/ActiveQuests"))
    for (auto& quest : *active) done[TextOf(quest, "DefId")] = NumberOf(quest, "CurrentScenario");
  auto completed = TextsAt(state, "Quests/CompletedQuests");
  auto defs = DefinitionsOf("Quests");
  std::int64_t balance = 0;
  if (auto* quests = ListAt(defs, "Quests"))
    for (auto& quest : *quests) {
      auto id = TextOf(quest, "Id");
      auto* steps = ListAt(quest, "Scenarios");
      auto* cost = ObjectAt(quest, "Cost");
      if (!steps || !cost || Has(completed, id)) continue;
      // Quests are paid in the order of the definitions until the old stars run out. The last one
      // counts in full even if they don't suffice: with 3 stars and two steps left at 2 each,
      // stars falls to -1, both steps go into the balance, and the next open quest ends the loop.
      if (stars < 1) break;
      // Not below zero, in case the quest now has fewer steps than the player has done.
      auto left = std::max<std::int64_t>(std::ssize(*steps) - done[id], 0);
      auto price = std::ranges::find(OldPrices, id, [](auto& one) { return one.first; });
      // A quest without an old price takes no stars, but its cost now is still added to the
      // balance.
      stars -= left * (price == std::end(OldPrices) ? 0 : price->second);
      balance += left * NumberOf(*At(quest, "Cost"), "Amount");
    }
  return balance;
}

static JsonObject* Resource(Json& state, int type) {
  if (auto* resources = ListAt(state, "Resources/Resources"))
    for (auto& resource : *resources)
      if (resource.is_object() && NumberOf(resource, "Type", -1) == type) return &resource.get_object();
  return nullptr;
}

// Pictures of the library that the player has painted as those of the story. Some have come back as "New…".
static void AddFinishedPictures(Json& state, Json& library) {
  auto storyDefs = DefinitionsOf("StoryLevels");
  auto* story = ListAt(storyDefs, "Levels");
  auto* pools = ListAt(library, "RandomLevels/Pools");
  if (!story || !pools) return;
  Texts known, painted;
  // Callers make sure that StoryLevels and PineStory exist, since both are used here without a
  // check.
  auto last = NumberOf(*At(state, "StoryLevels"), "LastCompletedLevelIdx", -1);
  for (auto& level : *story) {
    known.push_back(TextOf(level, "Id"));
    // The number is an index: 4 means that the first five pictures are painted.
    if (std::ssize(known) <= last + 1) painted.push_back(known.back());
  }
  auto& completed = MakeList(*ObjectAt(state, "PineStory"), "CompletedLevels");
  for (auto& pool : *pools)
    if (auto* levels = ListAt(pool, "Levels"))
      for (auto& level : *levels) {
        auto id = TextOf(level, "Id");
        // "NewTram" is looked up as "Tram", unless the story itself has a picture called
        // "NewTram". This needs the complete list of known ids, so the story is read to its end
        // first.
        auto old = id.starts_with("New") && !Has(known, id) ? id.substr(3) : id;
        // The library's own id is what gets stored, but not if the picture is already there under
        // its old one.
        if (Has(painted, old) && !Has(completed, old)) AddOnce(completed, id);
      }
  // Whoever has painted that many had all of the first pools, but never those that are still drawn from.
  if (completed.size() < 50) return;
  // At most two pools, and never the last: of three pools the first two are added, of two only the
  // first, of one none.
  for (std::size_t pool = 0; pool < 2 && pool + 1 < pools->size(); ++pool)
    if (auto* levels = ListAt((*pools)[pool], "Levels"))
      for (auto& level : *levels) AddOnce(completed, TextOf(level, "Id"));
}

// The league for so many pictures, and what hangs in its slots: the next ones, the first slot is free.
static void FillSlots(JsonObject& story, Json& library) {
  // A copy, because the members that story gets below may move the list.
  auto completed = story["CompletedLevels"].as_array();
  auto count = std::ssize(completed);
  std::size_t slots = 0;
  // The leagues have to be sorted by RequiredLevels, as the first one that asks for too much ends
  // the loop. If they ask for 0, 10 and 30, twelve pictures lead to index 1.
  if (auto* leagues = ListAt(library, "Leagues"))
    for (std::size_t i = 0; i < leagues->size() && NumberOf((*leagues)[i], "RequiredLevels") <= count; ++i) {
      story["CurrentLeagueIdx"] = static_cast<int>(i);
      slots = static_cast<std::size_t>(std::max<std::int64_t>(NumberOf((*leagues)[i], "NumSlots"), 0));
    }
  // The empty id is the free slot and counts in the sizes below: a limit of 4 means three
  // pictures, and 5 means four.
  Texts next{""};
  if (count < 7) story["LastUsedIdx"] = -1;
  if (auto* pools = ListAt(library, "RandomLevels/Pools"))
    for (auto& pool : *pools)
      if (auto* levels = ListAt(pool, "Levels"))
        for (auto& level : *levels)
          if (next.size() < (count < 7 ? 4 : 5) && !Has(completed, TextOf(level, "Id")))
            next.push_back(TextOf(level, "Id"));
  // The league has the last word: surplus pictures are cut off, and slots without a picture get an
  // empty id.
  next.resize(slots);
  story["Slots"] = ToList(next);
  story["NumTakenLevels"] = count;
}

// How far the streak would be, had it counted these pictures.
static JsonObject Streak(std::int64_t pictures) {
  auto defs = DefinitionsOf("PineStrike");
  auto *starts = ListAt(defs, "StartStages"), *loop = ListAt(defs, "LoopStages");
  std::size_t stage = 0;
  std::int64_t counted = 0;
  // What the current stage asks for. The start stages come once, then the loop stages again and
  // again: after two start stages, stage 6 of a loop of three is the one with index 1. Without a
  // loop, one picture is enough for each stage.
  auto levels = [&]() -> std::int64_t {
    if (starts && stage < starts->size()) return NumberOf((*starts)[stage], "Levels");
    if (!loop || loop->empty()) return 1;
    return NumberOf((*loop)[(stage - (starts ? starts->size() : 0)) % loop->size()], "Levels");
  };
  // One picture at a time, so even a stage that asks for 0 takes one and the loop comes to an end.
  // If the stages ask for 2 and 3, four pictures give stage 1 with 2 counted.
  for (; pictures > 0; --pictures)
    if (++counted >= levels()) {
      ++stage;
      counted = 0;
    }
  return {
      {"CurrentStageIdx", static_cast<int>(stage)}, {"NumCompletedLevels", counted}, {"UnappliedStages", JsonArray()}};
}

MIGRATION(31, Migration31_Pictureline) {
  auto* levels = At(state, "StoryLevels");
  // Whoever hasn't painted a story picture has nothing to carry over and gets none of the records
  // below.
  if (!levels || NumberOf(*levels, "LastCompletedLevelIdx", -1) < 0) return;
  auto& all = state.as_object();
  MakeObject(all, "PineStory");
  if (NumberOf(*At(state, "PineStory"), "Migrated")) return;
  auto library = DefinitionsOf("PineStory");
  // The new balance is stored beside the old amount, which stays as it is.
  if (auto* stars = Resource(state, 2); stars && NumberOf(*stars, "Amount"))
    all["PineStory"].as_object()["NewStarsBalance"] = NewStars(state, NumberOf(*stars, "Amount"));
  AddFinishedPictures(state, library);
  FillSlots(all["PineStory"].as_object(), library);
  all["PineStrike"] = Streak(NumberOf(all["PineStory"], "NumTakenLevels"));

  auto& discovered = MakeList(MakeObject(all, "PinePacks"), "DiscoveredPacks");
  if (auto* packs = ListAt(state, "LevelPacks/Packs"))
    for (auto& pack : *packs) AddOnce(discovered, TextOf(pack, "DefId"));

  auto& lessons = MakeList(MakeObject(all, "Tutorials"), "CompletedTutorials");
  // A finished "BombTutorial" also counts as "PineStoryBombTutorial", so the player needn't go
  // through it again. The old names stay in the list.
  for (std::string name : {"Start", "Quest", "Bomb", "Zoom", "Brush", "Bucket"})
    if (Has(lessons, name + "Tutorial")) AddOnce(lessons, "PineStory" + name + "Tutorial");
  // Without the quest tutorial among the finished ones, the one about the migration is entered as
  // finished.
  if (!Has(lessons, "PineStoryQuestTutorial")) AddOnce(lessons, "PineStoryMigrationTutorial");

  // Strips of seven pictures are packs now; what was left of them is paid back.
  if (!ListAt(state, "LevelStrips/Strips")) return;
  auto& packs = MakeList(MakeObject(all, "LevelPacks"), "Packs");
  // Looked up again, because making LevelPacks may have moved the strips.
  for (auto& strip : *ListAt(state, "LevelStrips/Strips")) {
    auto done = TextsAt(strip, "CompletedLevels");
    packs.push_back(JsonObject{{"DefId", TextOf(strip, "DefId")}, {"CompletedPacks", ToList(done)}});
    // 500 for each picture not painted: with five of the seven done it is 1000. More than seven
    // done gives 0, never a deduction.
    auto gold = 500 * std::max<std::int64_t>(7 - std::ssize(done), 0);
    Console::Log("Gold To Add: " + std::to_string(gold));
    if (auto* resource = Resource(state, 1)) (*resource)["Amount"] = NumberOf(*resource, "Amount") + gold;
  }
}

// Those who came to the library before it knew all of their pictures.
MIGRATION(32, Migration32_Pictureline_Fix) {
  auto* levels = At(state, "StoryLevels");
  auto* completed = ListAt(state, "PineStory/CompletedLevels");
  // The index is one less than the number of painted pictures: at index 9 there are ten, so nine
  // or fewer in the library mean that some are missing, and with ten there is nothing to do.
  if (!levels || !completed || std::ssize(*completed) > NumberOf(*levels, "LastCompletedLevelIdx", -1)) return;
  auto library = DefinitionsOf("PineStory");
  // Only CompletedLevels grows. League, slots and streak stay as step 31 or the game has left
  // them.
  AddFinishedPictures(state, library);
}

}  // namespace state
