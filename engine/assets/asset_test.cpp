/*
 * Tries loading, sharing, unloading and failure of assets on a small content folder, written to
 * the temporary directory before a test and removed after it. Files are added together with their
 * index lines, and opening the catalogue makes the index count and forgets what was loaded before.
 * The types differ in how long they stay and in whether they load others while they are read.
 * Completions are posted to the main thread, so a test that awaits a load has to run the posts
 * before it sees the result.
 */
#include "engine/assets/content_server.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"

using namespace engine;

namespace {

struct Slow {
  static inline std::atomic<int> loads = 0;
  std::string text;
};
[[maybe_unused]] const bool loadsSlow = AddLoader<Slow>(
    {"text"},
    [](const ContentFile& file) {
      ++Slow::loads;
      // Keeps the job under way for a while, so that loads of the same key can meet.
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      return std::make_shared<Slow>(file.Read());
    },
    Stays::UntilUnloaded);

// Entries are found by type and key, so the Tune "Slow" is another asset than the Slow of the same
// file.
struct Tune : std::string {};
[[maybe_unused]] const bool loadsTunes =
    AddLoader<Tune>({"text"}, [](const ContentFile&) { return std::make_shared<Tune>(); }, Stays::Always);

// Has no loader, so it is read as a JSON record. Setting Next calls LoadNow on the same thread, so
// reading "Long" loads "Slow" within it.
struct Chain {
  int Length = 0;
  Asset<Chain> Next;
  Asset<std::string> Label;
};
REFLECT(Chain, void, Length, Next, Label)

class Assets : public testing::Test {
protected:
  std::filesystem::path folder = std::filesystem::temp_directory_path() / ("assets" + std::to_string(getpid()));
  std::string index;

  // The file changes at once, the index on disk only with Open. For a key added twice the later
  // line wins.
  void Add(std::string kind, std::string key, std::string path, const std::string& text) {
    std::filesystem::create_directories((folder / path).parent_path());
    std::ofstream(folder / path) << text;
    index += kind + "\t" + key + "\t" + path + "\n";
  }
  void Open() {
    std::ofstream(folder / "index.txt") << index;
    Catalogue::Open(folder);
  }
  void SetUp() override {
    Add("definition", "Defs/Shop", "definitions/Shop.json", R"({"Open": true})");
    Add("definition", "Defs/Events", "definitions/Events.json", "[]");
    Add("definition", "Defs/inappdefs/Gold", "definitions/inappdefs/Gold.json", "{}");
    Add("words", "German", "words/German.json", "{}");
    Add("text", "Slow", "texts/Slow.txt", "slow");
    Add("record", "Slow", "records/Slow.json", R"({"Length": 1})");
    Add("record", "Long", "records/Long.json", R"({"Length": 2, "Next": "Slow", "Label": "Slow"})");
    Add("record", "Ring", "records/Ring.json", R"({"Next": "Ring2"})");
    Add("record", "Ring2", "records/Ring2.json", R"({"Next": "Ring"})");
    // The fault is in the second line, which the log must name.
    Add("record", "Broken", "records/Broken.json", "{\n\"Length\": }");
    Open();
    Slow::loads = 0;
  }
  void TearDown() override {
    EndRun();
    FinishWorkers();
    RunPosts();
    // Comes last, since jobs on workers may still read from the folder.
    std::filesystem::remove_all(folder);
  }
  static void Finish(const AssetOperation& operation) {
    while (!operation.IsOver()) std::this_thread::yield();
    // The status is set before the job logs its error and posts its completion, so IsOver alone
    // would be too early to look at either.
    FinishWorkers();
    RunPosts();
  }
};

}  // namespace

TEST_F(Assets, AreFoundByKeyAndType) {
  EXPECT_EQ(*LoadNow<std::string>("Defs/Shop"), R"({"Open": true})");
  EXPECT_EQ(LoadNow<Slow>("Slow")->text, "slow");
  EXPECT_EQ(LoadNow<Chain>("Slow")->Length, 1);
  auto chain = LoadNow<Chain>("Long");
  EXPECT_EQ(chain->Next->Length, 1);
  // The chain still holds the inner one, so the load finds the same object instead of reading it
  // again.
  EXPECT_EQ(chain->Next, LoadNow<Chain>("Slow"));
  EXPECT_EQ(Write(*chain), R"({"Length":2,"Next":"Slow","Label":"Slow"})");
  EXPECT_FALSE(LoadNow<Chain>("Nothing"));
  EXPECT_EQ(Load<Chain>("Nothing").Status(), AssetStatus::InvalidKey);
}

TEST_F(Assets, HaveLabels) {
  auto names = [](std::string_view label) {
    std::string names;
    for (auto& file : Catalogue::Files(label)) names += file.key + "=" + std::string(file.Name()) + " ";
    return names;
  };
  // Gold is not among them: it lies in a folder below, and a label takes the files directly in its
  // own.
  EXPECT_EQ(names("defs"), "Defs/Shop=Shop Defs/Events=Events ");
  EXPECT_EQ(names("defs/inappdefs"), "Defs/inappdefs/Gold=Gold ");
  EXPECT_EQ(names("Localization") + names("localization"), "German=German German=German ");
  EXPECT_EQ(names("nothing") + names("") + names("def"), "");
  EXPECT_EQ(ContentServer::Download("nothing").Status(), AssetStatus::Done);
}

TEST_F(Assets, AreLoadedOnceWhenLoadsMeet) {
  std::string said;
  // The name is taken by value, so that it lives in the coroutine while that waits; a reference to
  // the temporary would dangle.
  auto wait = [](std::string& said, std::string name) -> Task<> {
    auto slow = co_await Load<Slow>("Slow");
    said += name + slow->text + " ";
  };
  Detach(wait(said, "a"));
  Detach(wait(said, "b"));
  // Either decodes here, if no worker has begun, or waits for the one that has. The count stays 1
  // both ways.
  auto now = LoadNow<Slow>("Slow");
  EXPECT_EQ(said, "");
  Detach(wait(said, "c"));  // what is in memory costs no frame
  EXPECT_EQ(said, "cslow ");
  FinishWorkers();
  RunPosts();
  EXPECT_EQ(said, "cslow aslow bslow ");
  EXPECT_EQ(Slow::loads, 1);
}

TEST_F(Assets, GoWithTheLastOneWhoHoldsThem) {
  auto outer = LoadNow<Chain>("Long");
  // Shares the count of the entry, so it expires when the entry itself goes.
  std::weak_ptr<Chain> inner = std::shared_ptr<Chain>(outer->Next);
  EXPECT_FALSE(inner.expired());
  outer = nullptr;
  EXPECT_TRUE(inner.expired());
}

TEST_F(Assets, OfSomeTypesStayForTheNextTime) {
  auto load = [] { return std::weak_ptr<Slow>(std::shared_ptr<Slow>(LoadNow<Slow>("Slow"))); };
  auto slow = load();
  EXPECT_FALSE(slow.expired());
  UnloadUnused();
  EXPECT_TRUE(slow.expired());

  slow = load();
  auto held = LoadNow<Slow>("Slow");
  // Gives up the reference that the table keeps. The entry is still found by its weak one while
  // held lives, so the load below decodes nothing and the count stays at 2.
  held.LetGo();
  EXPECT_EQ(LoadNow<Slow>("Slow"), held);
  EXPECT_EQ(Slow::loads, 2);
  held = nullptr;
  EXPECT_TRUE(slow.expired());
}

TEST_F(Assets, GoOneByOneWhenNobodyHasAskedForThemAgain) {
  Add("text", "Other", "texts/Other.txt", "other");
  Open();
  auto load = [](const char* key) { return std::weak_ptr<Slow>(std::shared_ptr<Slow>(LoadNow<Slow>(key))); };
  auto tune = std::weak_ptr<Tune>(std::shared_ptr<Tune>(LoadNow<Tune>("Slow")));
  auto slow = load("Slow"), other = load("Other");
  // Marks both as unused but drops neither. If this is call 1, they get the mark 1, and it drops
  // marks up to 0; call 2 drops marks up to 1.
  EXPECT_TRUE(UnloadForgotten().IsOver());
  EXPECT_FALSE(slow.expired());
  // Asking for it clears its mark, so the second call marks it anew and the third one drops it.
  load("Slow");
  Detach(UnloadForgotten());
  EXPECT_TRUE(other.expired());
  EXPECT_FALSE(slow.expired());  // it was wanted in between
  Detach(UnloadForgotten());
  EXPECT_TRUE(slow.expired());
  UnloadUnused();
  EXPECT_FALSE(tune.expired());
}

TEST_F(Assets, FailuresAreToldAndTriedAnew) {
  ExpectLog("records/Broken.json: line 2: ");
  auto broken = Load<Chain>("Broken");
  Finish(broken);
  EXPECT_EQ(broken.Status(), AssetStatus::Failed);
  EXPECT_FALSE(broken.Take());

  // Needs no Open, as the index already leads to this path. It works because a failed entry is
  // taken out of the table.
  Add("record", "Broken", "records/Broken.json", R"({"Length": 7})");
  EXPECT_EQ(LoadNow<Chain>("Broken")->Length, 7);

  // Once for LoadNow and once for the two workers. Ring needs Ring2, which needs Ring again: that
  // load is refused, so Ring2 fails for want of Ring, and then Ring for want of Ring2.
  for (int times = 0; times < 2; ++times)
    for (auto* fault : {"it needs itself", "no Chain \"Ring\"", "no Chain \"Ring2\""}) ExpectLog(fault);
  EXPECT_FALSE(LoadNow<Chain>("Ring"));
  auto one = Load<Chain>("Ring"), other = Load<Chain>("Ring2");  // each on a worker of its own
  Finish(one);
  Finish(other);
  EXPECT_FALSE(one.Take() || other.Take());

  ExpectLog("records/Gone.json");
  // In the index but not on disk, so it is found and then fails to read.
  index += "record\tGone\trecords/Gone.json\n";
  Open();
  EXPECT_FALSE(LoadNow<Chain>("Gone"));
}

TEST_F(Assets, OpenedAnewComeFromTheNewFiles) {
  auto before = LoadNow<std::string>("Defs/Events");
  Add("definition", "Defs/Events", "definitions/Events.json", "[1]");
  Open();
  EXPECT_EQ(*LoadNow<std::string>("Defs/Events"), "[1]");
  EXPECT_EQ(*before, "[]");
}
