/*
 * Plays the content client against a real HTTP server inside the test process. The fixture writes
 * a small game, publishes it into one folder, installs it into another and opens the installation;
 * the server hands out the published folder, counts what it is asked for and lets a test change
 * its answer. The tests then read through the catalogue, download or update, and compare the
 * texts, error messages and numbers of requests. What an update has fetched is in use after Start,
 * which opens the installation anew like a restart of the game.
 */
#include "engine/assets/content_server.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>
#include <future>
#include <numeric>
#include <set>

#include "engine/assets/asset.h"
#include "engine/assets/publish.h"
#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/codec.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"
#include "engine/loop.h"
#include "engine/net/testing.h"
#include "engine/render/text_layout.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

namespace fs = std::filesystem;

std::string ReadAll(const fs::path& path) { return ContentFile{"", "", path}.Read(); }

// A game whose installation brings texts only, and a server that may lie, die or say nothing.
struct ContentFromAfar : testing::Test {
  TempFolder content, shared, installed, data;
  std::mutex mutex;
  // Counts requests by the name on the server, which is a hash for published files. Server threads
  // write here while a test reads, so the mutex guards it, and spoil too.
  std::map<std::string, int> asked;
  std::function<void(const std::string& name, httplib::Response&)> spoil;
  std::map<std::string, std::string> files;  // of the newest version
  FileList list;
  // Declared last and so destroyed first, while the folders, the mutex and the counters that its
  // handler uses still exist.
  TestServer server;

  ContentFromAfar() {
    server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      std::string name = request.matches[1];
      // The hook is copied under the lock and called without it: some hooks block for seconds, and
      // meanwhile Asked, Spoil and other requests need the mutex.
      std::function<void(const std::string&, httplib::Response&)> change;
      {
        std::lock_guard lock(mutex);
        ++asked[name];
        change = spoil;
      }
      std::error_code error;
      if (fs::exists(shared.path / name, error)) response.set_content(ReadAll(shared.path / name), "text/plain");
      else response.status = 404;
      if (change) change(name, response);
    });
    server.Open();
    Files::Open(data.path);
    // The key is a line of index.txt: kind, key and path with tabs between them. The value is the
    // text of that file. Home names Cat and Meow, which a download of it has to bring, and also
    // Pictures, whose list must not pull in the Yak.
    files = {{"view\tHome\thome.xml", R"(<Object Name="Pictures" Picture="Cat" Sound="Meow"/>)"},
             {"view\tShop\tshop.xml", R"(<Object/>)"},
             {"record\tPictures\tpictures.json", R"(["Yak"])"},  // a list of all: nobody needs that
             {"texture\tYak\tyak.png", "yak"},
             {"texture\tCat\tcat.png", std::string(5000, 'c')},
             {"sound\tMeow\tmeow.ogg", "meow"},
             {"text\tWords\twords.txt", "old"}};
    PublishAll();
    Install(content.path, list, installed.path, server.address);
    Start();
  }
  // This runs before the members go, as work still under way may use the folders and the server.
  ~ContentFromAfar() override {
    EndRun();
    FinishWorkers();
    ContentServer::Open("build/content", "");
  }
  void PublishAll() {
    std::ofstream index(content.path / "index.txt");
    for (auto& [line, text] : files) {
      index << line << '\n';
      // The path is what follows the last tab. In a line without one, such as "nonsense", npos + 1
      // is 0 and the whole line is the path.
      auto path = content.path / line.substr(line.rfind('\t') + 1);
      fs::create_directories(path.parent_path());
      std::ofstream(path) << text;
    }
    // Publish reads index.txt from the disk, so the lines must have left the buffer by now.
    index.close();
    list = Publish(content.path, shared.path);
  }
  void Start() const { ContentServer::Open(installed.path, server.address); }
  void Spoil(decltype(spoil) how) {
    std::lock_guard lock(mutex);
    spoil = std::move(how);
  }
  int Asked(const std::string& path) {
    std::lock_guard lock(mutex);
    return asked[list.files.at(path).hash];
  }
  static std::string GetInFrame(const char* kind, const char* key) {
    try {
      return Catalogue::Find(std::array{std::string_view(kind)}, key).value().Read();
    } catch (const std::exception& error) {
      return error.what();
    }
  }
  // A frame waits for two seconds only, in which a busy machine may not get to the server.
  static std::string Get(const char* kind, const char* key) {
    return std::async(std::launch::async, GetInFrame, kind, key).get();
  }
  // Steps the loop 3000 times at most with a sleep of a millisecond each, so a hang fails after
  // three seconds or more. The assertion leaves this function, not the test that called it.
  static void Finish(const auto& operation) {
    for (int i = 0; i < 3000 && !operation.IsOver(); ++i) {
      Loop::Step(.01f, false);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(operation.IsOver());
  }
  // Turns the three ends of an update into texts: new content was taken, nothing had changed, or
  // the message of what went wrong. isFit may turn the version down; by default it agrees.
  static std::string Update(std::function<bool(const std::string&)> isFit = [](auto&) { return true; }) {
    auto update = ContentServer::Update({}, {"index.txt", std::move(isFit)});
    update.Own();
    Finish(update);
    try {
      return update.Take() ? "new" : "nothing new";
    } catch (const std::exception& error) {
      return error.what();
    }
  }
};

TEST_F(ContentFromAfar, ComesWhenItIsNeededAndStays) {
  EXPECT_FALSE(fs::exists(installed.path / "cat.png"));
  EXPECT_EQ(Get("view", "Shop"), "<Object/>");
  auto download = ContentServer::Download("Home");
  Finish(download);
  EXPECT_EQ(download.Status(), AssetStatus::Done);
  EXPECT_EQ(download.TotalBytes(), list.files.at("cat.png").packed + list.files.at("meow.ogg").packed);
  EXPECT_EQ(download.LoadedBytes(), download.TotalBytes());
  EXPECT_EQ(Get("texture", "Cat"), std::string(5000, 'c'));
  EXPECT_EQ(Asked("cat.png"), 1);
  Start();
  EXPECT_EQ(Get("sound", "Meow"), "meow");
  EXPECT_EQ(Asked("meow.ogg"), 1);

  // Room for 0 bytes drives out what was fetched, though it is far younger than 1000 seconds.
  ContentServer::Trim(0, 1000);
  EXPECT_EQ(ContentServer::Size(), 0);
  EXPECT_EQ(Get("sound", "Meow"), "meow");  // the load itself fetches it
  EXPECT_EQ(Asked("meow.ogg"), 2);
}

TEST_F(ContentFromAfar, GoesWhenNobodyHasUsedItForLongest) {
  const std::pair<const char*, int> daysUnused[] = {{"Fox", 3}, {"Dog", 1}, {"Hen", 5}, {"Owl", 2}};
  for (auto& [key, days] : daysUnused) files[fmt::format("texture\t{0}\t{0}.png", key)] = std::string(1000, *key);
  files["text\tWords\twords.txt"] = "new";
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  for (auto& [key, days] : daysUnused) {
    ASSERT_EQ(Get("texture", key).size(), 1000u);
    auto name = std::string(key) + ".png";
    // Sets back the time of last access and leaves that of the last change alone, so age means
    // days since somebody read the file. The read above must come first, since it is what fetches
    // it.
    timespec times[] = {{std::time(nullptr) - days * 86400L, 0}, {0, UTIME_OMIT}};
    ASSERT_EQ(utimensat(AT_FDCWD, (ContentServer::Folder() / list.files.at(name).Name(name)).c_str(), times, 0), 0);
  }
  // Each case trims what the one before has left. Hen, unused for 5 days, goes first when a single
  // byte is too much; then the limit of 2.5 days takes Fox with its 3. At last 1001 bytes must go,
  // one more than a picture has, so Owl alone is not enough and Dog follows.
  struct {
    int bytesLess;
    double days;
    const char* left;
  } cases[] = {{0, 9, "Dog Fox Hen Owl "}, {1, 9, "Dog Fox Owl "}, {0, 2.5, "Dog Owl "}, {1001, 9, ""}};
  for (auto& [bytesLess, days, left] : cases) {
    ContentServer::Trim(ContentServer::Size() - bytesLess, static_cast<std::int64_t>(days * 86400));
    std::set<std::string> names;
    for (auto& name : ContentServer::Names())
      if (name.ends_with(".png")) names.insert(name.substr(name.find('.') + 1, 3) + " ");
    EXPECT_EQ(std::accumulate(names.begin(), names.end(), std::string()), left);
  }
  EXPECT_EQ(Get("text", "Words"), "new");  // the game can't begin without
}

TEST_F(ContentFromAfar, HasTheSignsThatANameNeeds) {
  Catalogue::Open("build/content");
  // The two signs below are U+9F98 and U+9F99, so both belong to the part 9F. Its path begins with
  // fonts/Signs/, which makes it a large file that an update leaves on the server.
  auto part = Catalogue::Find(std::array{std::string_view("font")}, "Signs/9F").value().Read();
  TextLayout layout;
  layout.Set("龙", {});  // the game's own texts have it
  files["font\tSigns/9F\tfonts/Signs/9F.otf"] = part;
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  auto isReadable = [&] {
    layout.Set("龘龙", {});
    layout.Arrange({}, {});
    return layout.IsReadable();
  };
  // Noted before the first try, which is what asks for the missing part: read later, it might have
  // changed already and the loop would wait in vain.
  auto version = TextLayout::Version();
  EXPECT_FALSE(isReadable());
  for (int i = 0; i < 3000 && TextLayout::Version() == version; ++i) {
    Loop::Step(.01f, false);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(isReadable());
}

TEST_F(ContentFromAfar, IsRefusedWhenItIsNotWhatWasAnnounced) {
  auto cat = list.files.at("cat.png").hash;
  auto get = [] {  // not as a frame, which waits for 2 seconds only: this machine may be busy
    // Failures bring a pause in which the server is not asked. Unless it is ended, a case could
    // meet the pause left by the one before instead of its own bad answer.
    ContentServer::AskAgain();
    return std::async(std::launch::async, [] { return Get("texture", "Cat"); }).get();
  };
  // A wrong status, a flipped bit, half a body, a megabyte too much, and a whole file with the
  // content of another. The bit and the cut may be noticed in more than one way, so the message
  // need only name the file there.
  struct {
    const char* error;
    std::function<void(httplib::Response&)> spoil;
  } cases[] = {
      {"cat.png: status 404", [](auto& response) { response.status = 404; }},
      {"cat.png: ", [](auto& response) { response.body[response.body.size() / 2] ^= 1; }},
      {"cat.png: ", [](auto& response) { response.body.resize(response.body.size() / 2); }},
      {"more came than was announced", [](auto& response) { response.body += std::string(1 << 20, 'x'); }},
      {"cat.png: it is not what was announced",
       [&](auto& response) { response.body = ReadAll(shared.path / list.files.at("meow.ogg").hash); }},
  };
  for (auto& [error, how] : cases) {
    Spoil([&](auto& name, auto& response) {
      if (name == cat) how(response);
    });
    auto said = get();
    EXPECT_NE(said.find(error), said.npos) << said << " for " << error;
    EXPECT_EQ(ContentServer::Size(), 0);
  }
  Spoil({});
  {
    ExpectLog("cat.png");
    FullDisk full;
    EXPECT_NE(get().find("can't be kept"), std::string::npos);
  }
  EXPECT_EQ(get().size(), 5000);
}

TEST_F(ContentFromAfar, IsTakenInWholeOrNotAtAll) {
  EXPECT_EQ(Update(), "nothing new");
  files["text\tWords\twords.txt"] = "new";
  files["text\tMore\tmore.txt"] = "more";
  files["texture\tDog\tdog.png"] = "dog";
  PublishAll();
  auto more = list.files.at("more.txt").hash;
  Spoil([&](auto& name, auto& response) {
    if (name == more) response.status = 500;
  });
  EXPECT_EQ(Update(), list.files.at("more.txt").Name("more.txt") + ": status 500");
  Start();  // as after a kill
  EXPECT_EQ(Get("text", "Words"), "old");
  Spoil({});
  EXPECT_EQ(Update(), "new");
  EXPECT_EQ(Asked("words.txt"), 1);  // the first try had it
  // Taken in but not yet in use: the running game keeps its texts until the next start.
  EXPECT_EQ(Get("text", "Words"), "old");
  Start();
  EXPECT_EQ(Get("text", "Words") + Get("text", "More"), "newmore");
  EXPECT_EQ(Asked("dog.png"), 0);
  EXPECT_EQ(Get("texture", "Dog"), "dog");
  EXPECT_EQ(Update(), "nothing new");

  // What can't be read is not used, and the game goes on with its own.
  files["nonsense"] = "";
  PublishAll();
  EXPECT_EQ(Update(), "new");
  ExpectLog("no file in \"nonsense\"");
  Start();
  EXPECT_EQ(Get("text", "Words"), "old");
  files.erase("nonsense");

  // A newer installation counts more than what an older one has fetched.
  files["text\tWords\twords.txt"] = "newest";
  PublishAll();
  Install(content.path, list, installed.path, server.address);
  Start();
  EXPECT_EQ(Get("text", "Words"), "newest");
}

TEST_F(ContentFromAfar, StaysAwayWhenItIsForOthers) {
  files["text\tWords\twords.txt"] = "new";
  PublishAll();
  EXPECT_EQ(Update([](auto&) { return false; }), "it is for other versions of the game");
  // The judgement comes before the texts are fetched, and it is not final: the next update takes
  // in the same version.
  EXPECT_EQ(Asked("words.txt"), 0);
  EXPECT_EQ(Update(), "new");
}

TEST_F(ContentFromAfar, ComesAnewWhenTheDeviceHasSpoiltIt) {
  // Overwrites a kept file with as many '#' as it had bytes, so its size tells nothing of the
  // damage.
  auto spoil = [&](const char* name) {
    std::ofstream(ContentServer::Folder() / list.files.at(name).Name(name))
        << std::string(list.files.at(name).size, '#');
  };
  // It must differ from what is installed, or the update would have no such file to fetch and
  // keep.
  files["record\tPictures\tpictures.json"] = R"(["Cat"])";
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  spoil("pictures.json");
  EXPECT_TRUE(LoadNow<Json>("Pictures"));
  EXPECT_EQ(Asked("pictures.json"), 2);
  spoil("pictures.json");  // a text of which nobody sees it
  ContentServer::Trim(1 << 30, 1000);
  EXPECT_EQ(Get("record", "Pictures"), R"(["Cat"])");
}

TEST_F(ContentFromAfar, IsNotAskedForWithoutAPause) {
  Spoil([](auto&, auto& response) { response.status = 500; });
  for (int i = 0; i < 50; ++i) Get("texture", "Cat"), Get("sound", "Meow");
  EXPECT_LE(Asked("cat.png") + Asked("meow.ogg"), 8);
  Spoil({});
  EXPECT_EQ(Get("sound", "Meow").find("meow.ogg"), std::string::npos);
  ContentServer::AskAgain();  // the player wants it now
  EXPECT_EQ(Get("sound", "Meow"), "meow");
}

TEST_F(ContentFromAfar, IsAskedForThoughTheDeviceCouldKeepNothing) {
  auto cat = list.files.at("cat.png").hash;
  Spoil([&](auto& name, auto& response) {
    if (name != cat) return;
    // httplib sends a body if there is one and turns to the provider otherwise.
    response.body.clear();
    response.set_content_provider(  // for six seconds
        list.files.at("cat.png").packed, "text/plain", [this, cat](std::size_t from, std::size_t left, auto& sink) {
          std::this_thread::sleep_for(std::chrono::seconds(1));
          // Six writes, a second apart: 40 packed bytes would go as five times 7 and once 5.
          // Without the 1 added, 40 / 6 is rounded down to 6 and a seventh would be needed.
          auto size = std::min<std::size_t>(left, 1 + list.files.at("cat.png").packed / 6);
          return sink.write(ReadAll(shared.path / cat).data() + from, size);
        });
  });
  ExpectLog("cat.png");
  {
    FullDisk full;
    EXPECT_NE(Get("texture", "Cat").find("can't be kept"), std::string::npos);
  }
  // The failure was the disk's and not the server's, so it must not hold off the next request.
  EXPECT_EQ(Get("sound", "Meow"), "meow");
}

struct Frame {
  Asset<std::string> Inside;
};
// The loader reads nothing from its own file, so an empty record will do. A frame is made even
// when Rare can't be had, with nothing Inside, and this incomplete one must not be handed out
// again later.
const bool loadsFrames = AddLoader<Frame>(
    {"record"}, [](auto&) { return std::make_shared<Frame>(Frame{LoadNow<std::string>("Rare")}); },
    Stays::UntilUnloaded);

TEST_F(ContentFromAfar, IsAskedForAgainByWhatLacksIt) {
  // Its kind is text, but the ending .ogg makes it large, so the update leaves it to be fetched on
  // demand.
  files["text\tRare\trare.ogg"] = "rare";
  files["record\tFrame\tframe.json"] = "";
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  Spoil([](auto&, auto& response) { response.status = 404; });
  ExpectLog("rare.ogg");
  EXPECT_FALSE(LoadNow<Frame>("Frame")->Inside);
  Spoil({});
  EXPECT_TRUE(LoadNow<Frame>("Frame")->Inside);
}

TEST_F(ContentFromAfar, IsSeenOnceItIsThereAndNoPlainRectangleBefore) {
  files["sprite\tStar\tstar.png"] = Texture({7, 5}).ToPng();
  files["view\tSky\tsky.xml"] = R"(<Object><Image Sprite="Star"/></Object>)";
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  Spoil([](auto&, auto& response) { response.status = 404; });
  ExpectLog("star.png");  // and nothing else
  auto sky = LoadNow<Template>("Sky");
  auto& shown = sky->Root->Get<Image>()->Sprite;
  EXPECT_TRUE(shown);
  ExpectLog("star.png");
  auto load = Load<Sprite>("Star");  // who waits for it is told the truth
  Finish(load);
  EXPECT_EQ(load.Status(), AssetStatus::Failed);
  Spoil({});
  ContentServer::AskAgain();
  // Gives Finish something to wait for: the very sprite that the image has held from the start
  // must take on the size of the picture, 7 by 5.
  struct Following {
    const Sprite& star;
    bool IsOver() const { return star.Size() == Vec2(7, 5); }
  };
  Finish(Following{*shown});
}

TEST_F(ContentFromAfar, HasNoListThatLies) {
  auto newest = ReadAll(shared.path / "newest.txt");
  // The second lie has no hash, the third a negative size, and the last a path where the hash
  // belongs, which would lead to another folder if it were used as a name.
  for (std::string lie : {"", "list.txt\t10\t10\n", "list.txt\t-1\t10\t0123456789abcdef0123456789abcdef\n",
                          "list.txt\t10\t10\t../../../../../../etc/passwd/..\n"}) {
    Spoil([&](auto& name, auto& response) {
      if (name == "newest.txt") response.body = lie;
    });
    EXPECT_NE(Update(), "nothing new") << lie;
    EXPECT_EQ(ContentServer::Size(), 0);
  }
  // Size and hash are right here, so the list arrives in order and the path check in
  // FileList::Parse is what must stop it.
  std::string climbing = "../../climber.txt\t4\t24\t" + list.files.at("meow.ogg").hash + "\n", packed = Gzip(climbing);
  std::ofstream(shared.path / FileList::Hash(climbing)) << packed;
  Spoil([&](auto& name, auto& response) {
    if (name == "newest.txt")
      response.body = fmt::format("list.txt\t{}\t{}\t{}\n", climbing.size(), packed.size(), FileList::Hash(climbing));
  });
  EXPECT_EQ(Update(), "the list leads out of its folder: ../../climber.txt");
  FileList::Entry entry{std::string(32, 'a')};
  for (auto* path : {"../a", "/a", "a/../../b", "a/.."})
    EXPECT_ANY_THROW(FileList::Parse(std::string(path) + "\t1\t1\t" + entry.hash + "\n")) << path;
  EXPECT_EQ(entry.Name("../../a b/../.bashrc"), entry.hash + "..bashrc");
  EXPECT_EQ(entry.Name("x/.."), entry.hash + "...");
}

TEST_F(ContentFromAfar, HoldsUpNothingThatIsHere) {
  files["text\tRare\trare.ogg"] = "rare";
  for (int i = 0; i < 9; ++i) {
    files[fmt::format("text\tRare{0}\trare{0}.ogg", i)] = "rare" + std::to_string(i);
    files[fmt::format("record\tFrame{0}\tframe{0}.json", i)] = "";
  }
  PublishAll();
  ASSERT_EQ(Update(), "new");
  Start();
  std::promise<void> word;
  // Requests hang here until word is set. The future is shared because several server threads may
  // wait on it, each with its own copy of the hook.
  Spoil([spoken = word.get_future().share()](auto&, auto&) { spoken.wait(); });
  std::vector<AssetOperation> rare;
  for (int i = 0; i < 9; ++i) rare.push_back(Load<std::string>("Rare" + std::to_string(i)));
  for (int i = 0; i < 9; ++i) rare.push_back(Load<Frame>("Frame" + std::to_string(i)));  // all need the same one
  using Clock = std::chrono::steady_clock;
  auto start = Clock::now();
  // Words is installed and needs no server, yet it can load only if the 18 hanging loads have left
  // a worker free.
  Finish(Load<std::string>("Words"));
  EXPECT_LT(Clock::now() - start, std::chrono::seconds(3)) << "all workers wait for the server";
  EXPECT_FALSE(LoadNow<std::string>("Rare0"));
  EXPECT_LT(Clock::now() - start, std::chrono::seconds(10)) << "a frame waits as long as the worker that fetches it";
  ExpectLog("rare.ogg: it is still on its way");
  Finish(rare.back());
  EXPECT_LT(Clock::now() - start, std::chrono::seconds(15)) << "a view is held up by each picture in it";
  word.set_value();
  for (auto& load : rare) Finish(load);
}

TEST_F(ContentFromAfar, IsNotWaitedForWhenNobodyAnswers) {
  std::promise<void> word;
  Spoil([spoken = word.get_future().share()](auto&, auto&) { spoken.wait(); });
  auto start = std::chrono::steady_clock::now();
  // Called on the test's own thread and not through Get, so that the short wait of a frame
  // applies, twice.
  EXPECT_EQ(GetInFrame("texture", "Cat"), "it is still on its way");
  EXPECT_EQ(GetInFrame("sound", "Meow"), "it is still on its way");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(15)) << "a worker would wait for 20 each";
  // Handlers may still hang in the hook and must be released before the fixture takes the server
  // down.
  word.set_value();
}

}  // namespace
