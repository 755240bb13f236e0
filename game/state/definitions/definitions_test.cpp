/*
 * Tests loading, merging, overriding and checking on small content written to a temporary folder,
 * and at the end checks the built content itself. A Content object opens catalogue, files and
 * settings for one test and puts things back when it goes. ExpectLog stands before the call that
 * is to log the message.
 */
#include "game/state/definitions/definitions.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/loop.h"
#include "game/foundation/container.h"
#include "game/model/common.h"
#include "game/model/economy/products.h"
#include "game/model/values.h"
#include "game/platform/localization.h"
#include "game/state/definitions/remote.h"

namespace state {
namespace {

using namespace model;

// Items puts rods inside rods, for paths of several levels, and Price takes an object whose
// "$Type" picks its kind.
struct RodDef {
  std::string Id, Dye;
  int Length = 0;
  IntValue Price;
  std::vector<RodDef> Items;
};
REFLECT(RodDef, void, Id, Dye, Length, Price, Items)
struct RodsDef {
  // A list, a map and a plain value: WithoutBroken and paths treat each of them differently.
  std::vector<RodDef> Rods;
  OrderedMap<std::string, RodDef> ById;
  int Count = 0;
};
// Files and paths use the section's name, TestRods, while CheckDefinitions names the type, RodDef.
// The ids in Rods are the values that Dye may have.
REFLECT(RodsDef, void, Rods, ById, Count)
SECTION(RodsDef, "TestRods")
CHECK_IDS("RodDef.Dye", "TestRods", "Rods")

// Content of its own, a file for each pair of path and text.
struct Content {
  // As a member it goes after the body of the destructor, when nothing is open in it any more.
  TempFolder folder;
  Content(std::initializer_list<std::pair<std::string, std::string>> files) {
    std::ofstream index(folder.path / "index.txt");
    for (auto& [name, text] : files) {
      // A name may bring a folder of its own, such as "inappdefs/More".
      std::filesystem::create_directories((folder.path / "definitions" / name).parent_path());
      std::ofstream(folder.path / "definitions" / (name + ".json")) << text;
      index << "definition\tDefs/" << name << "\tdefinitions/" << name << ".json\n";
    }
    // Closed before the catalogue opens, or lines could still be waiting in the buffer.
    index.close();
    Catalogue::Open(folder.path);
    Files::Open(folder.path);
    Settings::Open(folder.path);
    Container::Register<GameDef>();
  }
  ~Content() {
    Container::Clear();
    FinishWorkers();
    RunPosts();
    Settings::Close();
    // Later tests must not be left with a catalogue of the temporary folder.
    Catalogue::Open("build/content");
  }
  void Load(Definitions& definitions) {
    auto loading = definitions.Load(Get<GameDef>());
    // Loading waits for jobs and goes on in the loop, so this thread has to drive both until it is
    // over.
    while (!loading.IsOver()) {
      FinishWorkers();
      Loop::Step(.01f, false);
    }
  }
  void Load() {
    Definitions definitions;
    Load(definitions);
  }
};

TEST(Definitions, OneItemThatNobodyKnowsTakesNoneOfTheOthers) {
  // The unknown kind makes the first filling of the section fail; the second goes without b, and c
  // moves up to index 1.
  Content content{{"TestRods", R"({"Rods": [{"Id": "a"}, {"Id": "b", "Price": {"$Type": "NoIntDef"}}, {"Id": "c"}]})"}};
  ExpectLog("there is no IntDef \"NoIntDef\"");
  content.Load();
  ASSERT_EQ(Get<RodsDef>().Rods.size(), 2u);
  EXPECT_EQ(Get<RodsDef>().Rods[1].Id, "c");
}

TEST(Definitions, AreReadPatchedAndFilledInPlace) {
  // Shop can't be parsed and Buffs has an unknown kind, so both are to be logged. The section None
  // and the member New belong to nothing, and no message is expected for them.
  Content content{
      {"TestRods", R"({"Rods": [{"Id": "a", "Length": 1}, {"Id": "b"}, {"Id": "c"}], "Count": 2, "New": 1})"},
      {"InApps", R"({"Products": [{"Id": "one"}]})"},
      {"inappdefs/More", R"({"Products": [{"Id": "two"}], "TrackRevenue": true})"},
      {"Shop", "{"},
      {"Buffs", R"({"Buffs": {"x": {"$Type": "NoBuffDef"}}})"},
      {"None", "{}"}};
  // Names are paths with underscores, and values are JSON inside a text. Index 9 is past the end,
  // 7 is no text for an Id, and null takes rod c out. The name with an underscore in front can be
  // asked for but changes no member.
  std::ofstream(content.folder.path / "RemoteConfig.json")
      << R"({"TestRods_Rods_0_Length": 7, "TestRods_Count": "5", "_TestRods_Count": "6", "TestRods_Rods_9_Length": "1",
          "TestRods_Rods_b_Length": "4", "TestRods_Rods_c": null, "Common_CompatibleVersion": "\"0.2\"",
          "TestRods_Rods_0_Id": "7"})";
  ExpectLog("problem with parsing def Shop");
  ExpectLog("def Buffs BuffsDef: Buffs.x: there is no BuffDef \"NoBuffDef\"");
  ExpectLog("Invalid property name 9");
  ExpectLog("TestRods_Rods_0_Id: expected a text");
  // Taken before loading: it shows the new values later only because sections are filled in place.
  auto& rods = Get<RodsDef>();
  auto& remote = Container::Register<RemoteConfigService>();
  Definitions definitions;
  std::string order;
  // Added first but with priority 50, so it has to run after the next one, which has 0.
  definitions.AddPatcher([&](auto&) { order += "late"; }, 50);
  definitions.AddPatcher([&](DefCollection& defs) {
    order += "early ";
    // The document still has the 2 of the file; the remote 5 is set later, on the filled object.
    EXPECT_EQ(defs.TryGetValue("TestRods")->at("Count"), 2);
  });
  content.Load(definitions);
  EXPECT_EQ(order, "early late");
  ASSERT_EQ(rods.Rods.size(), 2u);
  EXPECT_EQ(rods.Rods[0].Id, "a");  // what doesn't fit changes nothing
  EXPECT_EQ(rods.Rods[0].Length, 7);
  EXPECT_EQ(rods.Rods[1].Length, 4);  // its file leaves it out, and so it has
  EXPECT_EQ(Get<CommonDef>().CompatibleVersion, "0.2");
  EXPECT_EQ(rods.Count, 5);
  EXPECT_EQ(remote.GetValue("_TestRods_Count"), "6");
  EXPECT_EQ(remote.GetValue("_none"), std::nullopt);
  // One product is from the section's own file, the other was added by the file that completes it.
  EXPECT_EQ(Get<InAppsDef>().Products.size(), 2u);
  // The completing file says true, but a plain value is not merged.
  EXPECT_FALSE(Get<InAppsDef>().TrackRevenue);
  EXPECT_EQ(RemoteConfigService().GetValue("_TestRods_Count"), "6");  // without a connection: the last one known
}

TEST(Definitions, AreMergedByTheirKeys) {
  Content content{};
  // The folder stays empty, as MakePatcher is called here without looking for files.
  const SectionFiles wardrobe{"Wardrobe", "", {{"Wardrobes", "Type"}}};
  const SectionFiles wholeItems{
      "Wardrobe", "", {{"Wardrobes", "Type"}, {"Wardrobes.Array.Items", "Id"}}, "Wardrobes.Array.Items.Array"};
  // The dot at the end matters: RewardConfigs itself is merged, and only what lies in it is
  // replaced whole.
  const SectionFiles pass{"BattlePass", "", {}, "RewardConfigs."}, events{"Events"};
  auto merged = [](const SectionFiles& patch, const char* section, const char* with) {
    DefCollection defs;
    defs.SetValue(patch.Section, ParseJson(section));
    MakePatcher(patch, std::make_shared<Json>(ParseJson(with)))(defs);
    return Write(*defs.TryGetValue(patch.Section));
  };
  const char *old = R"({"Wardrobes": [{"Type": 1, "Items": [{"Id": "hat", "Cost": 5, "Old": 1}]}]})",
             *more = R"({"Wardrobes": [{"Type": 1, "Items": [{"Id": "hat", "Cost": 6}]}, {"Type": 2}]})";
  // Items has no key in this patch, so the second hat is put beside the first. Wardrobe 1 is found
  // by its Type, and wardrobe 2 is new.
  EXPECT_EQ(merged(wardrobe, old, more),
            R"({"Wardrobes":[{"Type":1,"Items":[{"Id":"hat","Cost":5,"Old":1},{"Id":"hat","Cost":6}]},{"Type":2}]})");
  // Now the hat is found by its Id and replaced as a whole, which drops Old.
  EXPECT_EQ(merged(wholeItems, old, more), R"({"Wardrobes":[{"Type":1,"Items":[{"Id":"hat","Cost":6}]},{"Type":2}]})");
  // Cap keeps its 1, a loses y because it is replaced, and b is added.
  EXPECT_EQ(merged(pass, R"({"Cap": 1, "RewardConfigs": {"a": {"x": 1, "y": 2}}})",
                   R"({"Cap": 9, "RewardConfigs": {"a": {"x": 3}, "b": 4}})"),
            R"({"Cap":1,"RewardConfigs":{"a":{"x":3},"b":4}})");
  // Even an empty list needs a list to go into. The patcher logs this and does not throw, so the
  // section can still be compared.
  ExpectLog("A patch of Events failed: there is no list Events");
  EXPECT_EQ(merged(events, "{}", R"({"Events": []})"), "{}");
}

TEST(Definitions, CanBeOverriddenByPath) {
  Content content{{"TestRods", R"({"Rods": [{"Id": "a"}, {"Id": "b", "Items": [{"Id": "c"}]}], "ById": {"k": {}}})"}};
  content.Load();
  auto& def = Get<GameDef>();
  auto& rods = Get<RodsDef>();
  // Goes by Id to b and by number to its first item.
  OverrideValue(def, "TestRods.Rods.b.Items.0.Length", "5");
  EXPECT_EQ(rods.Rods[1].Items[0].Length, 5);
  OverrideValue(def, "TestRods.Rods.a.Price", R"({"$Type": "SumIntDef", "Value1": 2, "Value2": 3})");
  EXPECT_EQ(Read(rods.Rods[0].Price), 5);
  // Replacing a rod takes its old members along: the Price set above is gone, as the new value
  // names none.
  OverrideValue(def, "TestRods.Rods.0", R"({"Id": "z"})");
  EXPECT_EQ(rods.Rods[0].Price, nullptr);
  OverrideValue(def, "TestRods.ById.k.Dye", "\"red\"");
  EXPECT_EQ(rods.ById["k"].Dye, "red");
  // They fail at different steps: an unknown section or member, number 2 of two rods, an unknown
  // Id or key, a step into a plain number, and empty names.
  for (auto path : {"None", "TestRods.None", "TestRods.Rods.2", "TestRods.Rods.q.Id", "TestRods.Count.x", "",
                    "TestRods.", "TestRods.ById.none.Dye"})
    EXPECT_THROW(OverrideValue(def, path, "1"), std::runtime_error) << path;
  // The first item would fit and the second does not; the list must keep its two rods rather than
  // end up with x.
  EXPECT_THROW(OverrideValue(def, "TestRods.Rods", R"([{"Id": "x"}, 5])"), std::runtime_error);
  EXPECT_EQ(rods.Rods.size(), 2u);

  auto& words = Container::Register<platform::LocalizationService>();
  // The text of sell has quotes and a comma in it, so it comes back intact only if OverrideKey
  // quotes it again.
  words.AddLocalizations("Key,English,German\nbuy,Buy,Kaufen\nsell,\"Sell \"\"it\"\", now\",Verkaufen\n");
  OverrideKey("buy", "sell");
  EXPECT_EQ(words.Localize("buy"), "Sell \"it\", now");
  EXPECT_THROW(OverrideKey("buy", "none"), std::runtime_error);
}

TEST(Definitions, AreCheckedWithFileAndLine) {
  Content content{{"TestRods", R"({
  "Rods": [
    {"Id": "red", "Lenght": 1},
    {"Id": "red", "Dye": "red", "Price": 5, "Items": []},
    {"Id": "blue\n,}", "Dye": "blue"},
    {"Length": "long"},
    {"Price": {"Value": 1, "$Type": "NoIntDef"}},
    {"Price": {"$Type": "SumIntDef", "Value3": 1}}
  ],
  "ById": {"x": {"Id": 5}}
})"},
                  {"InApps", R"({"Products": [{"Id": "soup"}]})"},
                  {"inappdefs/More", R"({"Products": [{"Id": "soup", "Cost": 99}]})"},
                  {"Nowhere", "{}"},
                  {"Shop", "{\n\n["}};
  for (auto part : {"TestRods.json:3: RodDef has no Lenght", "TestRods.json:4: there are two red",
                    "TestRods.json:5: RodDef.Dye: there is no blue", "TestRods.json:6: Length: expected a whole number",
                    "TestRods.json:7: there is no IntDef NoIntDef", "TestRods.json:8: SumIntDef has no Value3",
                    "TestRods.json:10: Id: expected a text", "More.json: there are two soup",
                    "Nowhere.json: there is no section Nowhere", "Shop.json: line 3: "})
    ExpectLog(part);
  CheckDefinitions();
}

// Whatever it logs fails this test.
TEST(Content, HasSoundDefinitions) {
  // Needs the built content, at a path relative to the working directory.
  Catalogue::Open("build/content");
  CheckDefinitions();
}

}  // namespace
}  // namespace state
