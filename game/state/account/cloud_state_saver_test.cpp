/*
 * Checks how a player's progress stays in step between two devices and the cloud, against an HTTP
 * server that keeps profiles in memory and can be told to fail. In the CloudState tests, a
 * CloudStateSaver gets a Save, frames are run by hand until the server has counted it, and then
 * the saver's status and state are compared with the server's profile. A saver keeps its memory in
 * a named storage, so starting one with the same name again stands for a restart on that device.
 * Tests further down start the whole game, whose settings must hold the server's address
 * beforehand. Game time moves only with the frames, while the server answers in real time.
 */
#include "game/state/account/cloud_state_saver.h"

#include <gtest/gtest.h>

#include "engine/async/worker.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "engine/scene/scene.h"
#include "game/model/actions.h"
#include "game/model/continual_queue.h"
#include "game/model/economy/in_app_service.h"
#include "game/model/economy/resources.h"
#include "game/model/rewards.h"
#include "game/state/support_gift.h"
#include "game/state/testing.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace state {
namespace {

// The player's server at its least: profiles by id, found by login, too. One that has a login opens to nobody else.
class Server {
public:
  // The timestamp grows by one with each accepted save, and a save that brings a lower one is
  // turned down. An empty login means that the profile belongs to no account.
  struct Profile {
    std::string state, patch, login;
    int timestamp = 0;
  };
  std::map<std::string, Profile> profiles;
  std::string says;        // instead of an answer
  bool isDeaf = false;     // fails before it has done anything
  bool losesWord = false;  // does it, and fails to say so
  bool refusesConfirmation = false;
  // Atomic, like the counter below, because the test uses both while a request is handled on
  // another thread.
  std::atomic<bool> isSilent = false;  // takes the question, and nothing more
  // Denied saves count too, so whoever waits for this number to grow also gets on when the server
  // says no.
  std::atomic<int> saves = 0;

  Server() {
    server.Post("/(load|save|resolve)", [this](const httplib::Request& request, httplib::Response& response) {
      while (isSilent) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      // isDeaf answers before Answer runs, so no profile changes; losesWord sets its status after
      // it, so the change is made and the client can't know. What says holds replaces only the
      // text: Answer has had its effect by then.
      if (isDeaf) {
        response.status = 503;
        return;
      }
      auto answer = Answer(request.matches[1], request);
      if (losesWord) response.status = 502;
      response.set_content(says.empty() ? Write(Json(answer)) : says, "application/json");
    });
    server.Open();
  }
  const std::string& Address() const { return server.address; }
  // Of the first player, also while the game plays: then nothing else here may be asked.
  bool Has(std::string_view text) {
    // The same lock as in Answer, so the state isn't searched while a save is rewriting it.
    std::lock_guard lock(answering);
    auto found = profiles.find("player1");
    return found != profiles.end() && found->second.state.find(text) != std::string::npos;
  }

private:
  std::mutex answering;
  // Declared last and so destroyed first, while the lock and the profiles that its handler uses
  // still exist.
  TestServer server;

  JsonObject Answer(const std::string& what, const httplib::Request& request) {
    std::lock_guard lock(answering);
    auto field = [&](const char* name) { return request.get_param_value(name); };
    // A profile with a login is dropped again unless the request brings the same one. If player1
    // is mira's, a save for player1 without a login finds nobody and makes a new player.
    auto found = profiles.find(field("id"));
    if (found != profiles.end() && !found->second.login.empty() && found->second.login != field("login"))
      found = profiles.end();
    // A load goes by login even if the id has found somebody: a device that was player2 and signs
    // in as mira gets her player1. The other requests use the login only when the id has led
    // nowhere.
    if (request.has_param("login") && (what == "load" || found == profiles.end()))
      found = std::ranges::find_if(profiles, [&](auto& profile) { return profile.second.login == field("login"); });
    if (what == "load") {
      if (found == profiles.end()) return {{"status", 3}};
      auto& [id, profile] = *found;
      JsonObject answer{{"status", 1}, {"id", id}, {"timestamp", profile.timestamp}};
      answer["state"] = UserStateServer::Compress(profile.state);
      if (!profile.patch.empty()) answer["statePatch"] = UserStateServer::Compress(profile.patch);
      return answer;
    }
    if (what == "save") {
      bool isNew = found == profiles.end();
      std::string id = isNew ? "player" + std::to_string(profiles.size() + 1) : found->first;
      auto& profile = profiles[id];
      // Equal is accepted: at timestamp 2 a save that brings 1 gets status 6 and changes nothing,
      // while one that brings 2 is stored and makes it 3.
      if (!isNew && std::stoi(field("timestamp")) < profile.timestamp) {
        ++saves;
        return JsonObject{{"status", 6}};
      }
      profile.state = UserStateServer::Decompress(field("state"));
      if (request.has_param("login")) profile.login = field("login");
      ++profile.timestamp;
      ++saves;
      return {{"status", isNew ? 0 : 2}, {"id", id}, {"timestamp", profile.timestamp}};
    }
    if (found == profiles.end()) return {{"status", 5}, {"message", "nobody"}};
    // A statePatch in the request confirms the gifts. A refusal returns before the patch is
    // cleared, so the next load offers it again.
    if (request.has_param("statePatch")) {
      if (refusesConfirmation) return {{"status", 5}};
      found->second.patch.clear();
    }
    // The profile found above stays and takes the login, and the one named by oldId goes. Asking
    // twice does no harm, as erasing an id that is gone does nothing.
    if (request.has_param("oldId")) profiles.erase(field("oldId"));
    found->second.login = field("login");
    return {{"status", 4}};
  }
};

// Runs no frames, so it suits what must happen while the game stands still. It gives up after 5000
// sleeps of a millisecond, at least five seconds.
void Wait(const std::function<bool()>& isDone) {
  for (int i = 0; i < 5000 && !isDone(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_TRUE(isDone());
}

// Two devices of one player.
struct CloudState : testing::Test {
  TempFolder folder;
  Server server;
  std::unique_ptr<CloudStateSaver> here, there;

  CloudState() {
    Settings::Open(folder.path);
    here = Start("here");
    there = Start("there");
  }
  ~CloudState() override {
    here.reset();
    there.reset();
    // Workers may still post results while they finish, so the posts are run after them and before
    // the settings close.
    FinishWorkers();
    RunPosts();
    Settings::Close();
    Time::Reset();
  }
  // The name picks the storage and so the device. When the result is assigned to here or there,
  // the new saver is built before the old one is destroyed, so for a moment both exist.
  std::unique_ptr<CloudStateSaver> Start(const char* device) const {
    return std::make_unique<CloudStateSaver>(UserStateServer(platform::RequestManager(server.Address())),
                                             KeyValueStorage(device));
  }
  static void Frame() {
    // A tenth of a second of game time passes in 0.2 ms or a little more, so the saver's delays
    // run up to 500 times faster, while the server still gets real time to answer.
    Time::Advance(.1f);
    RunPosts();
    RunTasks();
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  template <class T>
  static T Finish(Task<T> task) {
    for (int frame = 0; frame < 20'000 && !task.IsOver(); ++frame) Frame();
    EXPECT_TRUE(task.IsOver());
    return task.Take();
  }
  void Upload(CloudStateSaver& from, const std::string& state) {
    // Read before Save, or a quick upload might be counted already and the loop would wait for
    // another.
    int before = server.saves;
    EXPECT_TRUE(from.Save(state, true, "Test"));
    // Ends as well when the status is no longer Regular, since a saver that waits for a choice or
    // a reload may send nothing.
    for (int frame = 0; server.saves == before && from.GetStatus() == StateSaverStatus::Regular; ++frame) {
      ASSERT_LT(frame, 20'000);
      Frame();
    }
    Finish(from.Await());  // its turn comes when the answer has been read
  }
  // Both know the player and have the same state.
  void Meet(const std::string& state) {
    // The save from here creates player1 with timestamp 1, and there finds it by the login and
    // takes it over. MarkAsReloaded has to follow, because until then a Save on there would not be
    // kept.
    here->SetLogin("mira");
    there->SetLogin("mira");
    Upload(*here, state);
    Finish(there->Await());
    EXPECT_TRUE(Finish(there->Resolve(ResolveSide::Another)));
    there->MarkAsReloaded();
    EXPECT_EQ(there->GetCurrentState(), state);
  }
};

// No frame runs between the first three saves and the one in Upload, so they make one request with
// the last state. The restart shows that the id given by the server was stored on the device.
TEST_F(CloudState, IsSentOnceForABurstAndRegistersThePlayer) {
  here->Save("{\"a\":1}", true, "First");
  here->Save("{\"a\":2}", true, "Second");
  here->Save("{\"a\":3}", false, "Third");
  EXPECT_EQ(here->GetCurrentState(), "{\"a\":3}");  // at once
  Upload(*here, "{\"a\":4}");
  EXPECT_EQ(server.saves, 1);
  EXPECT_EQ(server.profiles["player1"].state, "{\"a\":4}");
  here = Start("here");
  EXPECT_EQ(here->User().Id, "player1");
  Finish(here->Await());
  EXPECT_EQ(here->GetStatus(), StateSaverStatus::Regular);
}

TEST_F(CloudState, TheOtherDeviceGoesOnWhereThisOneStopped) {
  Meet("{\"a\":1}");
  Upload(*here, "{\"a\":2}");
  there = Start("there");
  Finish(there->Await());
  // The device knows timestamp 1 and has nothing unsent, while the server is at 2, so the newer
  // state comes in without a question.
  EXPECT_EQ(there->GetStatus(), StateSaverStatus::NeedToReload);
  // Save returns true but keeps nothing: the running game still has the old progress, which must
  // not overwrite the one about to be loaded.
  EXPECT_TRUE(there->Save("{\"old\":1}", true, "Too late"));
  EXPECT_EQ(there->GetCurrentState(), "{\"a\":2}");
}

TEST_F(CloudState, NothingDoneIsReplacedUnasked) {
  // The second case has more levels but lacks Fox, so it needs a choice; the third has Fox, Tram
  // and Seat and may replace this one. It comes last, because each round starts with what the
  // device kept from the one before.
  const std::string own = R"({"PineStory":{"CompletedLevels":["Fox","Tram"]},"Quests":{"CompletedQuests":["Seat"]}})";
  struct {
    std::string other;
    StateSaverStatus status;
  } cases[] = {
      {R"({"Player":{}})", StateSaverStatus::NeedToResolve},  // a new player's
      {R"({"PineStory":{"CompletedLevels":["Tram","Bear","Owl"]},"Quests":{"CompletedQuests":["Seat"]}})",
       StateSaverStatus::NeedToResolve},
      {R"({"PineStory":{"CompletedLevels":["Tram","Bear","Fox"]},"Quests":{"CompletedQuests":["Seat","Lamp"]}})",
       StateSaverStatus::NeedToReload},
  };
  here->SetLogin("mira");
  Upload(*here, own);
  auto& profile = server.profiles["player1"];
  for (auto& [other, status] : cases) {
    profile.state = other;
    ++profile.timestamp;
    here = Start("here");
    Finish(here->Await());
    EXPECT_EQ(here->GetStatus(), status) << other;
    EXPECT_EQ(here->GetCurrentState(), status == StateSaverStatus::NeedToReload ? other : own);
  }
}

TEST_F(CloudState, ThePlayerChoosesWhenBothHavePlayed) {
  Meet("{\"a\":1}");
  for (auto side : {ResolveSide::Current, ResolveSide::Another}) {
    Finish(there->Await());
    // In the first round this takes the server from timestamp 1 to 2. The other device still sends
    // 1, gets status 6, and has the server's state ready as the other side of the choice.
    Upload(*here, "{\"here\":1}");
    Upload(*there, "{\"there\":1}");  // is denied
    ASSERT_EQ(there->GetStatus(), StateSaverStatus::NeedToResolve);
    EXPECT_EQ(there->GetAnotherState(), "{\"here\":1}");
    EXPECT_EQ(server.profiles["player1"].state, "{\"here\":1}");
    EXPECT_EQ(there->GetCurrentState(), "{\"there\":1}");

    // First nothing is done, then the server does it and the answer is lost. Both times the choice
    // must stay open, and the next try has to succeed although the server may have the chosen
    // state already.
    for (auto* fails : {&server.isDeaf, &server.losesWord}) {
      if (side == ResolveSide::Another) continue;
      *fails = true;
      EXPECT_FALSE(Finish(there->Resolve(side)));  // as far as anybody knows
      EXPECT_EQ(there->GetStatus(), StateSaverStatus::NeedToResolve);
      *fails = false;
    }
    EXPECT_TRUE(Finish(there->Resolve(side)));
    bool isCurrent = side == ResolveSide::Current;
    EXPECT_EQ(there->GetStatus(), isCurrent ? StateSaverStatus::Regular : StateSaverStatus::NeedToReload);
    EXPECT_EQ(there->GetCurrentState(), isCurrent ? "{\"there\":1}" : "{\"here\":1}");
    EXPECT_EQ(server.profiles["player1"].state, there->GetCurrentState());
    here = Start("here");
    Finish(here->Await());
    // After Current the server has something newer than this device knows, so it must reload;
    // after Another it is the device's own state.
    if (here->GetStatus() == StateSaverStatus::NeedToReload) here->MarkAsReloaded();
    EXPECT_EQ(here->GetCurrentState(), there->GetCurrentState());
  }
}

TEST_F(CloudState, TwoProfilesBecomeOne) {
  for (auto side : {ResolveSide::Current, ResolveSide::Another}) {
    bool isCurrent = side == ResolveSide::Current;
    server.profiles.clear();
    // New names in each round, as a storage keeps its player when the server's profiles are
    // cleared.
    here = Start(isCurrent ? "a" : "c");
    there = Start(isCurrent ? "b" : "d");
    here->SetLogin("mira");
    Upload(*here, "{\"here\":1}");
    Upload(*there, "{\"there\":1}");
    EXPECT_EQ(server.profiles.size(), 2u);
    there->SetLogin("mira");
    Finish(there->Await());
    ASSERT_EQ(there->GetStatus(), StateSaverStatus::NeedToResolve);
    // The server has merged the profiles when its answer gets lost, so the second Resolve asks for
    // what is already done and must still succeed.
    server.losesWord = isCurrent;
    if (isCurrent) {
      ExpectLog("Не удалось зарезолвить");
      EXPECT_FALSE(Finish(there->Resolve(side)));
    }
    server.losesWord = false;
    EXPECT_TRUE(Finish(there->Resolve(side)));
    if (isCurrent) Upload(*there, "{\"there\":1}");  // as the game does then
    ASSERT_EQ(server.profiles.size(), 1u);
    auto& [id, profile] = *server.profiles.begin();
    // The chosen side's profile survives: player2 was made by there without a login, and player1
    // is the one that the login led to.
    EXPECT_EQ(id, isCurrent ? "player2" : "player1");
    EXPECT_EQ(there->User().Id, id);
    EXPECT_EQ(profile.state, isCurrent ? "{\"there\":1}" : "{\"here\":1}");
    EXPECT_EQ(there->GetCurrentState(), profile.state);
  }
}

TEST_F(CloudState, WhoeverSignsInNextLeavesTheLastOneWhatHeHas) {
  here->SetLogin("mira");
  Upload(*here, "{\"mira\":1}");
  there->SetLogin("tobi");
  Upload(*there, "{\"tobi\":1}");
  // Tobi goes first, so that Mira's turn proves that her profile came through unharmed when this
  // device took her progress into his account.
  for (std::string name : {"tobi", "mira"}) {
    here->SetLogin("");
    here->SetLogin(name);
    Finish(here->Await());
    ASSERT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
    EXPECT_TRUE(Finish(here->Resolve(ResolveSide::Another)));
    EXPECT_EQ(here->GetCurrentState(), "{\"" + name + "\":1}");
    here->MarkAsReloaded();
  }
}

// Without his account the server takes him for a new player.
TEST_F(CloudState, WhoeverComesBackGoesOnWithWhatHasGrownHere) {
  // The order counts: the values after AnswerIsLost must end with a choice, the first two without.
  // The value also goes into the storage names, so no case inherits a device from another.
  enum Meanwhile { Nothing, AnswerIsLost, PlaysElsewhere, AnotherSignsIn, StateIsLost };
  for (auto meanwhile : {Nothing, AnswerIsLost, PlaysElsewhere, AnotherSignsIn, StateIsLost}) {
    SCOPED_TRACE(meanwhile);
    server.profiles.clear();
    here = Start(("here" + std::to_string(meanwhile)).c_str());
    there = Start(("there" + std::to_string(meanwhile)).c_str());
    Meet("{\"a\":1}");
    server.losesWord = meanwhile == AnswerIsLost;
    Upload(*here, "{\"a\":2}");
    server.losesWord = false;
    here->SetLogin("");
    // Player1 belongs to mira, so this save without a login creates player2. The progress here has
    // grown to a:3, while her profile stays at a:2.
    Upload(*here, "{\"a\":3}");
    EXPECT_EQ(server.profiles["player1"].state, "{\"a\":2}");
    EXPECT_EQ(server.profiles["player2"].state, "{\"a\":3}");

    if (meanwhile == PlaysElsewhere) {
      Finish(there->Await());
      there->MarkAsReloaded();
      Upload(*there, "{\"there\":1}");
    }
    if (meanwhile == AnotherSignsIn) {
      here->SetLogin("tobi");
      here->Save("{\"tobi\":1}", true, "Test");
    }
    if (meanwhile == StateIsLost) {
      here->Forget();
      here->Save("{\"new\":1}", false, "Initial");
    }
    auto own = here->GetCurrentState(), kept = server.profiles["player1"].state;
    here->SetLogin("mira");
    here = Start(("here" + std::to_string(meanwhile)).c_str());  // killed at once
    Finish(here->Await());
    EXPECT_EQ(here->GetCurrentState(), own);
    // In these cases the account has moved on, or the progress here is not the one that grew from
    // it, so neither may replace the other unasked.
    if (meanwhile > AnswerIsLost) {
      EXPECT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
      EXPECT_EQ(server.profiles["player1"].state, kept);
      continue;
    }
    ASSERT_EQ(here->GetStatus(), StateSaverStatus::Regular);
    // Two things must happen without a further call: a:3 goes to player1, and the leftover player2
    // is removed.
    for (int frame = 0; frame < 20'000 && server.profiles.size() > 1; ++frame) Frame();
    EXPECT_EQ(server.profiles.size(), 1u) << "nobody else knows the one that he had without his account";
    EXPECT_EQ(server.profiles["player1"].state, own);  // sent by itself
    Finish(there->Await());
    EXPECT_EQ(there->GetCurrentState(), own);
  }
}

TEST_F(CloudState, AnAnswerForOnePlayerIsNotForTheNext) {
  there->SetLogin("tobi");
  Upload(*there, "{\"tobi\":1}");
  here->SetLogin("mira");
  Upload(*here, "{\"mira\":1}");
  here->SetLogin("");
  // The silence holds the question open until the login has changed. Its late answer must then be
  // dropped, and only the next Await brings Tobi's progress.
  server.isSilent = true;
  auto asking = here->Await();
  here->SetLogin("tobi");
  server.isSilent = false;
  Finish(std::move(asking));
  EXPECT_EQ(here->GetStatus(), StateSaverStatus::Regular) << "that answer was Mira's";
  Finish(here->Await());
  ASSERT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
  EXPECT_EQ(here->GetAnotherState(), "{\"tobi\":1}");
}

// Whoever has signed in with the wrong account closes the choice, signs out, and in with his own.
TEST_F(CloudState, NobodyChoosesFromWhatAnAccountHasThatHeHasLeft) {
  there->SetLogin("mira");
  Upload(*there, "{\"mira\":1}");
  there->SetLogin("tobi");
  Upload(*there, "{\"tobi\":1}");
  // The server now has player1 for mira, player2 for tobi, and player3 for this device without an
  // account. After signing out, its saves must go to player3 and not to the account it has left.
  Upload(*here, "{\"here\":1}");
  for (std::string name : {"mira", "tobi"}) {
    here->SetLogin(name);
    Finish(here->Await());
    ASSERT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
    EXPECT_EQ(here->GetAnotherState(), "{\"" + name + "\":1}");
    here->SetLogin("");
    EXPECT_EQ(here->GetStatus(), StateSaverStatus::Regular);
    Upload(*here, "{\"here\":2}");
    EXPECT_EQ(server.profiles["player1"].state, "{\"mira\":1}");
    EXPECT_EQ(server.profiles["player2"].state, "{\"tobi\":1}");
  }
}

// A disk that is nearly full: there is room for the other's id, but not for what it has.
TEST_F(CloudState, AProgressThatHasNoRoomHereIsStillOffered) {
  const std::string large = "{\"there\":\"" + std::string(1 << 20, 'x') + "\"}";
  there->SetLogin("mira");
  Upload(*there, large);
  Upload(*here, "{\"here\":1}");
  here->SetLogin("mira");
  Finish(here->Await());
  ASSERT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
  {
    // Leaves 1 << 18 bytes beyond what the write-ahead log takes now, a quarter of the 1 << 20
    // that the other state needs.
    FullDisk disk(std::filesystem::file_size(folder.path / "settings.db-wal") + (1 << 18));
    ExpectLog("localState can't be written");
    EXPECT_FALSE(Finish(here->Resolve(ResolveSide::Another)));
  }
  here = Start("here");
  // The failed choice must still be open after the restart, and this save may not reach player1.
  Upload(*here, "{\"here\":2}");
  EXPECT_EQ(here->GetStatus(), StateSaverStatus::NeedToResolve);
  EXPECT_TRUE(server.profiles["player1"].state == large);
}

TEST_F(CloudState, AnAnswerThatGotLostIsNoConflict) {
  Meet("{\"a\":1}");
  server.losesWord = true;
  Upload(*here, "{\"a\":2}");
  EXPECT_EQ(server.profiles["player1"].state, "{\"a\":2}");
  server.losesWord = false;
  // The device last heard timestamp 1 and the server is at 2, just as if somebody had played
  // elsewhere. The saver has to see that a:2 was its own upload and that a:3 followed from it.
  here->Save("{\"a\":3}", true, "Played on");
  here = Start("here");  // killed before the next upload
  Finish(here->Await());
  EXPECT_EQ(here->GetStatus(), StateSaverStatus::Regular);
  // Two saves are counted so far, Meet's and the one whose answer got lost; the third brings a:3.
  for (int frame = 0; frame < 20'000 && server.saves == 2; ++frame) Frame();
  EXPECT_EQ(server.profiles["player1"].state, "{\"a\":3}");  // sent by itself
}

TEST_F(CloudState, NobodyIsAskedWhoLeavesAtOnceAndGoesOnElsewhere) {
  Meet("{\"a\":1}");
  int before = server.saves;
  here->Save("{\"a\":2}", true, "Finished");
  here->SendNow();
  Wait([&] { return server.saves > before; });  // no frame comes any more
  here.reset();
  there = Start("there");
  Finish(there->Await());
  EXPECT_EQ(there->GetCurrentState(), "{\"a\":2}");
  there->MarkAsReloaded();
  Upload(*there, "{\"a\":3}");
  // No frame has run here since the upload, and the other device has built on a:2. So a:3 may
  // replace it without a question.
  here = Start("here");
  Finish(here->Await());
  EXPECT_EQ(here->GetStatus(), StateSaverStatus::NeedToReload);
  EXPECT_EQ(here->GetCurrentState(), "{\"a\":3}");
}

TEST_F(CloudState, NonsenseChangesNothing) {
  Meet("{\"a\":1}");
  ExpectLog("Неожиданный статус");
  // In turn: a state that can't be unpacked, none at all, a list for a state, an unknown status, a
  // save's status, no fields, no JSON, and a refusal. Timestamp 99 is above the device's, so these
  // answers claim to be newer.
  for (std::string answer : {
           std::string(R"({"status":1,"id":"player1","timestamp":99,"state":"nonsense"})"),
           std::string(R"({"status":1,"id":"player1","timestamp":99})"),
           R"({"status":1,"id":"player1","timestamp":99,"state":")" + UserStateServer::Compress("[1]") + "\"}",
           std::string(R"({"status":77})"),
           std::string(R"({"status":2,"timestamp":99})"),
           std::string("{}"),
           std::string("<html>"),
           std::string(R"({"status":5,"message":"tired"})"),
       }) {
    server.says = answer;
    here = Start("here");
    Finish(here->Await());
    EXPECT_EQ(here->GetStatus(), StateSaverStatus::Regular) << answer;
    EXPECT_EQ(here->GetCurrentState(), "{\"a\":1}") << answer;
    EXPECT_EQ(here->User().Id, "player1") << answer;
  }
  server.says.clear();
  Upload(*here, "{\"a\":2}");
  EXPECT_EQ(server.profiles["player1"].state, "{\"a\":2}");
}

TEST_F(CloudState, SilenceHoldsNobodyUpForLong) {
  Meet("{\"a\":1}");
  Upload(*here, "{\"a\":2}");
  there = Start("there");
  server.isSilent = true;
  // The wait ends though the question is unanswered, and the old state stays in use. The next
  // Await brings the newer one once the server speaks.
  Finish(there->Await(1));
  EXPECT_EQ(there->GetStatus(), StateSaverStatus::Regular);
  EXPECT_EQ(there->GetCurrentState(), "{\"a\":1}");
  server.isSilent = false;
  Finish(there->Await());
  EXPECT_EQ(there->GetCurrentState(), "{\"a\":2}");
}

TEST_F(CloudState, GiftsOfSupportStayUntilTheyAreConfirmed) {
  Meet("{\"a\":1}");
  server.profiles["player1"].patch = R"({"$Type":"Gold"})";
  here = Start("here");
  Finish(here->Await());
  EXPECT_EQ(here->GetPatches(), R"({"$Type":"Gold"})");
  server.isDeaf = true;
  ExpectLog("Не удалось зарезолвить патчи");
  EXPECT_FALSE(Finish(here->ConfirmPatches()));
  EXPECT_TRUE(here->GetPatches());
  server.isDeaf = false;
  EXPECT_TRUE(Finish(here->ConfirmPatches()));
  EXPECT_FALSE(here->GetPatches());
  EXPECT_EQ(server.profiles["player1"].patch, "");
  // With nothing left to confirm, asking for it is an error and throws.
  EXPECT_THROW(Finish(here->ConfirmPatches()), std::logic_error);
}

// The whole game with a server: a gift comes once, though the game is killed before it can be confirmed.
TEST(SupportGifts, AreGivenOnce) {
  Server server;
  server.profiles["player1"] = {.state = R"({"Version":40,"Resources":{"Resources":[{"Type":1,"Amount":5}]}})",
                                .patch = R"({"$Type":"ResourceRewardDef","ResourceType":1,"Amount":100})",
                                .timestamp = 7};
  TestState game;
  // Ended again so that the player's id and the server's address are in the settings before the
  // start that reads them.
  game.End();
  Settings::Open(game.folder.path);
  KeyValueStorage("stateSaver").SetString("userIdentifier", R"({"Id":"player1"})");
  KeyValueStorage("Servers").SetString("UserState", server.Address());
  game.Start();
  auto until = [&](const std::function<bool()>& isDone) {
    for (int frame = 0; frame < 5000 && !isDone(); ++frame) {
      game.Advance(0);
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_TRUE(isDone());
  };
  // Used once per start of the game. It waits until the gift has arrived, has it taken, and
  // returns the gold: 5 from the server's state and 100 from the gift make 105 the first time.
  auto take = [&] {
    Container::Register<model::ResourcesController>();
    Container::Register<model::RewardsController>();
    until([] { return Get<CloudStateSaver>().GetPatches().has_value(); });
    auto task = TakeSupportGift();
    until([&] { return task.IsOver(); });
    EXPECT_NO_THROW(task.Take());  // the start of the game waits for it
    return Get<model::ResourcesController>().Get(model::ResourceType::Gold);
  };
  server.refusesConfirmation = true;
  ExpectLog("Не удалось зарезолвить патчи");
  EXPECT_EQ(take(), 105);  // on top of what the server had
  // The server still offers the gift, since it refused the confirmation. The new start must know
  // that it was given, leave the gold at 105, and only confirm it.
  game.Restart();
  server.refusesConfirmation = false;
  EXPECT_EQ(take(), 105);
  EXPECT_FALSE(Get<CloudStateSaver>().GetPatches());
  for (std::string kind : {"ShowSupportRewardsActionDef", "CheckRemoteStateActionDef"}) {
    model::Action action;
    FillValue(valueType<model::Action>, &action, ParseJson("{\"$Type\": \"" + kind + "\"}"));
    EXPECT_EQ(action->Execute(nullptr).Take(), model::ActionResult::Skipped) << kind;
  }

  // The answer to a confirmation may be lost on its way. The next gift is another one, though it looks the same.
  auto& offered = server.profiles["player1"].patch;
  const std::string gift = R"({"$Type":"ResourceRewardDef","ResourceType":1,"Amount":100})";
  offered = gift;
  server.refusesConfirmation = true;
  ExpectLog("Не удалось зарезолвить патчи");
  game.Restart();
  EXPECT_EQ(take(), 205);
  // As if the server had cleared the gift and its answer were lost. The next start finds nothing
  // on offer, and that tells the gift after it from this one, whose text is the same.
  offered.clear();
  game.Restart();
  // take would wait for a gift that doesn't come, so this waits until the saver is in step with
  // the server.
  until([] { return Get<CloudStateSaver>().IsInStep(); });
  EXPECT_FALSE(TakeSupportGift().Take());
  game.Advance(0);
  offered = gift;
  server.refusesConfirmation = false;
  game.Restart();
  EXPECT_EQ(take(), 305);

  offered = "null";  // nothing that could be given, and the game goes on
  ExpectLog("Support has sent no reward");
  game.Restart();
  EXPECT_EQ(take(), 305);
}

TEST(UserStateServers, ReplaceNothingByWhatCannotBeRead) {
  // The device has 50 coins and must keep them in each case. The first two states are overwritten
  // by its own; the third is a player's state with one unreadable part, and no upload is demanded.
  struct {
    std::string state, log;
    bool isReplaced;  // there, by the device's own
  } cases[] = {{"{}", "it is no player's state", true},
               {R"({"Rows":[1,2]})", "it is no player's state", true},
               {R"({"Version":40,"TestPurse":7})", "The saved TestPurse can't be read", false}};
  for (auto& [state, log, isReplaced] : cases) {
    SCOPED_TRACE(state);
    Server server;
    server.profiles["player1"] = {.state = state, .timestamp = 7};
    TestState game;
    game.End();
    Settings::Open(game.folder.path);
    KeyValueStorage("stateSaver").SetString("localState", R"({"Version":40,"TestPurse":{"Coins":50}})");
    KeyValueStorage("stateSaver").SetString("userIdentifier", R"({"Id":"player1"})");
    KeyValueStorage("Servers").SetString("UserState", server.Address());
    ExpectLog(log);
    game.Start();
    // isReplaced counts as 0 or 1, so a save is waited for only where the server's state is to be
    // replaced.
    for (int frame = 0; frame < 10'000 && (game.Purse().Coins != 50 || server.saves < isReplaced); ++frame) {
      game.Advance(.1);
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_EQ(game.Purse().Coins, 50);
    if (isReplaced) EXPECT_EQ(ParseJson(server.profiles["player1"].state).at("TestPurse").at("Coins"), 50);
  }
}

// The server answers in real time.
void Until(TestGame& game, const std::function<bool()>& isDone) {
  // 2000 steps of .02 are 40 seconds of game time and at least 2 real ones, so time runs up to 20
  // times the clock, not 500 as in Frame.
  for (int i = 0; i < 2000 && !isDone(); ++i) {
    game.Advance(.02);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(isDone());
}

// What two progresses are compared by is there at once, and all else when the player leaves.
TEST(UserStateServers, HaveWhatThePlayerGoesOnWithElsewhere) {
  Server server;
  TempFolder data;
  Settings::Open(data.path);
  KeyValueStorage("Servers").SetString("UserState", server.Address());
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = data.path});
  game.WaitFor("LaunchScreen/Start");
  story::Tell();
  game.Tap("LaunchScreen/Start");
  game.WaitFor("MainScreen/House");
  // A deed is known by a text that it leaves in the saved state, and the next one starts only when
  // the server has that text.
  struct {
    std::function<void()> deed;
    const char* trace;
  } cases[] = {
      {[] { Get<model::InAppService>().ProductPurchased({.Product = {"gold_1", "first"}}); }, "\"first\""},
      {[] {
         model::SubscriptionPurchasedArgs month{{.Product = {"regular_guest_month", "second"}},
                                                Time::Utc() + 2'592'000};
         Get<model::InAppService>().SubscriptionPurchased(month);
       },
       "\"second\""},
      {[] {
         auto& quests = Get<story::QuestsController>();
         Get<story::QuestsDef>().Quests = {{.Id = "Soup", .Scenarios = {{}}}};
         quests.UpdateNewQuests();
         // Made ready by hand so that StartQuest can begin; its one scenario is empty, and the
         // quest ends up among the completed.
         Get<story::QuestsData>().FindActiveQuest("Soup")->State = story::QuestState::Ready;
         quests.StartQuest("Soup");
       },
       "\"CompletedQuests\":[\"Soup\"]"},
  };
  for (auto& [deed, trace] : cases) {
    deed();
    Until(game, [&] { return server.Has(trace); });
  }

  Get<PlayerData>().Nickname = "Mira";
  Get<GameStateController>().Save("Small");
  // This save may wait: after 5 seconds the server must not have it yet. The pause sends it, and
  // Wait shows that no further frame is needed.
  game.Advance(5);
  EXPECT_FALSE(server.Has("Mira"));
  Scene::Pause(true);
  Wait([&] { return server.Has("Mira"); });
  Scene::Pause(false);
}

// What the server has for a player waits at home: a gift, and later what he has done on another device.
TEST(UserStateServers, AreHeardAtHome) {
  Server server;
  auto& profile = server.profiles["player1"];
  profile = {.state = R"({"Version":40,"Resources":{"Resources":[{"Type":1,"Amount":5}]}})",
             .patch = R"({"$Type":"ResourceRewardDef","ResourceType":1,"Amount":100})",
             .timestamp = 7};
  TempFolder data;
  Settings::Open(data.path);
  KeyValueStorage("stateSaver").SetString("userIdentifier", R"({"Id":"player1"})");
  KeyValueStorage("Servers").SetString("UserState", server.Address());
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = data.path});
  game.WaitFor("LaunchScreen/Start");
  story::Tell();
  game.Tap("LaunchScreen/Start");
  Until(game, [&] { return game.Find("RewardWindow"); });
  Until(game, [&] { return profile.patch.empty(); });
  game.Find("RewardWindow")->Destroy();

  const std::string other = R"({"Version":40,"PineStory":{"CompletedLevels":["Fox"]}})";
  profile.state = other;
  // Above the number that the game has heard, so its next save is denied with status 6 and leads
  // to the choice.
  profile.timestamp = 99;
  Get<GameStateController>().Save("Test", true);
  Until(game, [] { return Get<CloudStateSaver>().GetStatus() == StateSaverStatus::NeedToResolve; });
  Get<model::ContinualQueueWatcher>().Restart();
  game.WaitFor("ChooseGameStateWindow");

  // He keeps what he has here. The other device lets go of its own unasked, unless he has gone on there.
  game.Tap("States/0");
  game.Tap("ChooseGameStateWindow/Confirm");
  game.Tap("Field");
  game.Type("yes");
  game.Tap("Ok");
  // The saved state names the progress that was given up, so that a device which still has just
  // that can let go of it.
  Until(game, [&] { return profile.state.find("\"GivenUp\":{\"Id\":\"player1\"") != profile.state.npos; });
  profile.login = "mira";
  // Plays the other device, which last heard timestamp 99 and has the given progress and number of
  // unsent saves. Returns its status after the server's answer and the id that it then goes by.
  auto ask = [&](const std::string& own, int unsent = 0) {
    KeyValueStorage storage("there");
    storage.SetString("localState", own);
    storage.SetString("userIdentifier", R"({"Id":"player1","Login":"mira"})");
    storage.SetString("cloudSaveTime", "99");
    storage.SetInt("localSaveOffset", unsent);
    CloudStateSaver there(UserStateServer(platform::RequestManager(server.Address())), storage);
    auto asked = there.Await();
    Until(game, [&] { return asked.IsOver(); });
    return std::pair(there.GetStatus(), there.User().Id.value_or(""));
  };
  const std::string further = R"({"Version":40,"PineStory":{"CompletedLevels":["Fox","Tram"]}})";
  // What was given up is replaced unasked. One unsent save, or the level Tram beyond it, brings
  // the choice back.
  EXPECT_EQ(ask(other), std::pair(StateSaverStatus::NeedToReload, std::string("player1")));
  EXPECT_EQ(ask(other, 1).first, StateSaverStatus::NeedToResolve);
  EXPECT_EQ(ask(further).first, StateSaverStatus::NeedToResolve);
  // The copy is made before the map is replaced; afterwards the reference profile must not be
  // used. Now only the login leads from player1 to player2, and a device that has to choose keeps
  // its old id until then.
  server.profiles = {{"player2", Server::Profile(profile)}};  // the same when two profiles have become one
  EXPECT_EQ(ask(other), std::pair(StateSaverStatus::NeedToReload, std::string("player2")));
  EXPECT_EQ(ask(further), std::pair(StateSaverStatus::NeedToResolve, std::string("player1")));
}

// He keeps this device's progress, and what he has paid for the other one comes to it, also when the server has done it
// and could not say so.
TEST(UserStateServers, LoseNothingThatWasPaidWithAnAnswer) {
  Server server;
  // The levels differ, so the first start asks. Only the server's progress has the purchase
  // gold_2, which must not be lost with it.
  server.profiles["player1"] = {
      .state = R"({"Version":40,"PineStory":{"CompletedLevels":["Fox"]},"InApps":{"Purchases":[
    {"ProductId":"gold_2","Time":6,"TransactionId":"B"}]}})",
      .timestamp = 7};
  TempFolder data;
  Settings::Open(data.path);
  KeyValueStorage saver("stateSaver");
  saver.SetString("localState", R"({"Version":40,"PineStory":{"CompletedLevels":["Tram"]}})");
  saver.SetString("userIdentifier", R"({"Id":"player1"})");
  KeyValueStorage("Servers").SetString("UserState", server.Address());
  Settings::Close();
  int gold = 0;
  // Two starts on the same data: the first loses the answer to the choice, and the second must
  // reach the launch screen without asking again.
  for (bool isFirst : {true, false}) {
    TestGame game({.View = std::nullopt, .Data = data.path});
    Until(game, [&] { return game.Find(isFirst ? "ChooseGameStateWindow" : "LaunchScreen/Start"); });
    auto own = [] { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); };
    if (!isFirst) {
      // The 1200 come from gold_2, on top of the gold that the first run had before the choice.
      EXPECT_EQ(own(), gold + 1200);
      continue;
    }
    gold = own();
    server.losesWord = true;
    game.Tap("States/0");
    game.Tap("ChooseGameStateWindow/Confirm");
    game.Tap("Field");
    game.Type("yes");
    game.Tap("Ok");
    ExpectLog("we show no internet window");
    Until(game, [&] { return game.Find("NoInternetWindow"); });
    // From 7 to 8: the server has accepted the save, though the game believes that it didn't get
    // through.
    EXPECT_EQ(server.profiles["player1"].timestamp, 8) << server.profiles["player1"].state;
    server.losesWord = false;
  }
}

// The game stays open here, and the player goes on elsewhere. When he is back, he has what he had there.
TEST(UserStateServers, AreAskedAgainWhenThePlayerComesBack) {
  Server server;
  TempFolder data;
  Settings::Open(data.path);
  KeyValueStorage("Servers").SetString("UserState", server.Address());
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = data.path});
  for (std::string name : {"Mira", "Odile"}) {
    // In Mira's round the game is away for a while; in Odile's it stays open and nobody touches
    // it.
    bool isLeftOpen = name == "Odile";
    game.WaitFor("LaunchScreen/Start");
    if (!isLeftOpen) story::Tell();
    game.Tap("LaunchScreen/Start");
    game.WaitFor("MainScreen/House");
    int before = server.saves;
    Get<GameStateController>().Save("Test", true);
    Until(game, [&] { return server.saves > before; });
    game.Advance(1);
    auto& profile = server.profiles["player1"];
    auto there = ParseJson(profile.state);
    there.at("Player").at("Nickname") = name;
    profile.state = Write(there);
    ++profile.timestamp;
    if (isLeftOpen) {
      // With frames of one second the idle time takes 1000 of them, where 1/60 would need 60,000.
      // FrameTime is shared by the whole class, so it is put back at once.
      TestGame::FrameTime = 1;
      game.Advance(1000);
      TestGame::FrameTime = 1 / 60.f;
      game.Tap(Vec2{960, 540});
    } else {
      game.Away(200);
    }
    // There may be no PlayerData while the game reloads, so Find comes before Get.
    Until(game, [&] { return Find<PlayerData>() && Get<PlayerData>().Nickname == name; });
  }
}

TEST(UserStateServers, AreAskedOnlyWithEncryption) {
  ExpectLog("must begin with https://");
  EXPECT_FALSE(platform::RequestManager("http://example.org/").HasAddress());
  EXPECT_TRUE(platform::RequestManager("https://example.org/").HasAddress());
  EXPECT_EQ(UserStateServer::Compress("abc").substr(0, 4), "H4sI");
}

}  // namespace
}  // namespace state
