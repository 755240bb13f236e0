/*
 * Checks the rules for nicknames and input fields, the language setting, and above all what
 * remains of a profile when it is deleted. The later tests play the game through its windows
 * against OtherDevice, a small server that can be deaf or refuse one player. A deletion that it
 * misses has to be told again at a later start, so these tests reload the game and go home to give
 * it the chance. What must survive a restart is put into a temporary folder before the game opens
 * it.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/setting_keys.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "engine/scene/scene.h"
#include "game/events/race/race.h"
#include "game/foundation/key_value_storage.h"
#include "game/meta/settings/nickname.h"
#include "game/state/account/cloud_state_saver.h"
#include "game/state/account/social_service_controller.h"
#include "game/state/account/state_choice.h"
#include "game/state/player_data.h"
#include "game/state/profile_deletion.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"
#include "game/ui/windows/input_window.h"

namespace meta {
namespace {

void GoHome(TestGame& game) {
  game.WaitFor("LaunchScreen/Start");
  // At most 50 steps of .1, five seconds of game time, until the data of the story is there.
  for (int i = 0; i < 50 && !Find<story::ScenariosData>(); ++i) game.Advance(.1);  // the old screen may be seen first
  story::Tell();
  game.Tap("LaunchScreen/Start");
  game.WaitFor("MainScreen/House");
}

TEST(Nicknames, FollowTheRules) {
  state::PlayerData player;
  PlayerNicknameDefs defs{.MaxLength = 15, .MinLength = 3, .BadWords = {"ogre"}};
  PlayerNicknameController names(player, defs);
  using enum NicknameValidationError;
  // The numbers are the error bits added up. The names lie on both sides of the limits: 15
  // characters pass and 16 don't, and "Ogre Tom" passes because only a whole name can be a bad
  // word.
  struct {
    const char* name;
    int errors;
  } cases[] = {{"Mira", 0}, {" ab ", 2},    {"  ", 1 | 2}, {"Sixteen letters!", 4}, {"Fifteen letters", 0},
               {"OGRE", 8}, {"Ogre Tom", 0}};
  for (auto& [name, errors] : cases) EXPECT_EQ(static_cast<int>(names.ValidateNickname(name)), errors) << name;

  // Ignoring bad words doesn't excuse a name that is too short.
  EXPECT_THROW(names.SetNickname("ab", HasBadWords), std::invalid_argument);
  names.SetNickname(" Ogre ", HasBadWords);
  EXPECT_EQ(names.GetNickname(), "Ogre");
  auto shown = names.GetPublicNickname();  // others read another one
  EXPECT_EQ(shown.size(), 15u);
  EXPECT_TRUE(shown.starts_with("Player_"));
  // The name of 15 characters made above is too long now, so one new name is made, cut to 10:
  // "Player_" and three digits.
  defs.MaxLength = 10;
  shown = names.GetPublicNickname();
  EXPECT_EQ(names.GetPublicNickname(), shown);  // and always the same
}

TEST(InputWindows, TakeOnlyWhatIsValid) {
  TestGame game;
  std::vector<std::string> answers;
  auto add = [&](std::string answer) { answers.push_back(std::move(answer)); };
  ui::InputEmailWindow email(add);
  for (auto [text, isValid] : {std::pair("a@b.c", false),
                               {"ab@c.d", true},
                               {"abc.d@e", true},
                               {"abcd@e.", false},
                               {"abcdef.g", false},
                               {"abc@def", false}}) {
    email.Input = std::string(text);
    EXPECT_EQ(email.IsValid, isValid) << text;
  }
  // Done does nothing while the text is invalid; closing the window answers with an empty text,
  // the first of the two answers below.
  email.OnDoneButtonClick();
  EXPECT_TRUE(answers.empty());
  email.OnCloseButtonClick();
  ui::InputNameWindow name(add);
  name.Input = std::string("Jo");
  EXPECT_FALSE(name.IsValid);
  // "Jo" was refused before; with the lower limit it is taken without being typed again.
  name.SetMinLength(2);
  name.OnDoneButtonClick();
  EXPECT_EQ(answers, (std::vector<std::string>{"", "Jo"}));
}

TEST(Languages, AreKeptByWhoeverHasLookedAtThem) {
  TestGame game;
  game.Advance(.1);
  EXPECT_FALSE(Settings::GetText("Language")) << "it follows the device";
  // No language is tapped: opening the window is enough to store the present one.
  ui::Window::Open("LanguageWindow");
  EXPECT_EQ(Settings::GetText("Language"), "English");
}

TEST(Profiles, LeaveNothingBehindWhenTheyAreDeleted) {
  TempFolder folder;
  std::vector<std::string> first;
  {
    TestGame game({.View = std::nullopt, .Data = folder.path});
    GoHome(game);
    // This address brings the privacy row into the settings, and it has to outlive the profile, as
    // has the answer in the next line.
    KeyValueStorage("Links").SetString("Site", "https://vantorell.example/");
    KeyValueStorage().SetInt("GdprAccepted", 0);
    Get<PlayerNicknameController>().SetNickname("Mira");
    Get<state::GameStateController>().Save("Test");
    game.Advance(1);
    Files::Write("Previews/1", "paint");
    Files::Write("LevelSaves/1", "paint");
    Files::Write("Support/letter.txt", "Dear house");
    game.Tap("Settings");
    game.WaitFor("SettingsWindow/Privacy");  // there is a page now
    game.Tap("SettingsWindow/DeleteProfile");
    // The button "Yes" keeps the profile and "No" deletes it, so both ways are tried, with a look
    // at name and files in between.
    game.Tap("ConfirmDeleteProfileWindow/Yes");  // stays
    game.Advance(1);
    EXPECT_EQ(Get<PlayerNicknameController>().GetNickname(), "Mira");
    EXPECT_TRUE(Files::Exists("Previews/1"));
    game.Tap("SettingsWindow/DeleteProfile");
    game.Tap("ConfirmDeleteProfileWindow/No");
    game.Advance(1);
    // A save that comes after the deletion must not bring the old progress back; the missing
    // localState below proves it.
    Get<state::GameStateController>().Save("TooLate", true);
    Scene::Quit();
  }
  // The first game is gone by now, so settings and files are opened again to see what it really
  // left in the folder.
  Settings::Open(folder.path);
  Files::Open(folder.path);
  EXPECT_EQ(KeyValueStorage("stateSaver").GetString("localState"), std::nullopt);
  EXPECT_EQ(KeyValueStorage("Links").GetString("Site"), "https://vantorell.example/");
  for (auto* name : {"Previews", "Support", "State", "LevelSaves"}) EXPECT_TRUE(Files::List(name).empty()) << name;
  // The whole list is compared, so any other key left behind fails the test.
  EXPECT_EQ(SettingKeys(), (std::vector<std::string>{"GdprAccepted", "Links.Site"})) << "his no to reports stays";
  Settings::Close();
  // A new game in the same folder has to begin like a first one: no name, session 1.
  TestGame game({.View = std::nullopt, .Data = folder.path});
  GoHome(game);
  EXPECT_EQ(Get<state::PlayerData>().Nickname, "");
  EXPECT_EQ(Get<state::PlayerData>().SessionNumber, 1);
}

// One other progress, under the name Mira.
struct OtherDevice {
  // The server answers on its own thread. The count goes up after the texts are written, so
  // whoever reads the new count first also sees who it was.
  std::atomic<int> deleted = 0;
  std::string proof, id, names;  // of who has done so
  std::atomic<bool> isDeaf = false;
  std::string refused;  // whom it doesn't delete
  TestServer server;

  OtherDevice() {
    // Takes every path, so one server can stand in for both "UserState" and "Leagues".
    server.Post("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      // A deaf server fails everything with 503, a refusing one only requests with that leaguesId.
      // Neither reaches the count below.
      if (isDeaf || (!refused.empty() && request.get_param_value("leaguesId") == refused)) {
        response.status = 503;
        return;
      }
      std::string what = request.matches[1], answer = R"({"status":3})";
      // The tests type "Mira", and the login is expected in small letters. Any other login gets
      // the plain answer and so no second progress.
      if (what == "load" && request.get_param_value("login") == "mira")
        answer = R"({"status":1,"id":"other","timestamp":5,"state":")" +
                 state::UserStateServer::Compress(R"({"Version":40,"Player":{"Nickname":"Other Mira"}})") + "\"}";
      if (what == "save") answer = R"({"status":0,"id":"own","timestamp":1})";
      if (what == "resolve") answer = R"({"status":4})";
      if (what == "delete") {
        EXPECT_FALSE(request.has_param("login")) << "an account may have another progress, and that stays";
        proof = request.get_param_value("loginProof");
        id = request.get_param_value("id");
        // Both names are joined by a space, which stays if one is missing: " Tobi" means that no
        // adid was sent.
        names = request.get_param_value("adid") + " " + request.get_param_value("leaguesId");
        ++deleted;
        answer = R"({"status":4})";
      }
      response.set_content(answer, "application/json");
    });
    server.Open();
  }
};

// Signs in as Mira, takes the second of the two progresses and confirms it by typing "yes". The
// game then loads again, which is why it has to go home a second time.
void ChooseTheOther(TestGame& game) {
  GoHome(game);
  game.Tap("Settings");
  game.Tap("SettingsWindow/Account");
  game.Tap("SocialServiceStatusWindow/Items/0");
  game.Tap("SignInWindow/Field");
  game.Type("Mira");
  game.Tap("SignInWindow/Yes");
  game.WaitFor("SocialServiceConnectedWindow");
  game.Tap("SocialServiceConnectedWindow/Pay");
  game.WaitFor("ChooseGameStateWindow");
  game.Tap("States/1");
  game.Tap("ChooseGameStateWindow/Confirm");
  game.Tap("ConfirmChangeStateWindow/Field");
  game.Type("yes");
  game.Tap("ConfirmChangeStateWindow/Ok");
  game.WaitFor("LaunchScreen/Start");
  GoHome(game);
}

TEST(Accounts, LetThePlayerChooseBetweenTwoProgresses) {
  OtherDevice other;
  TempFolder folder;
  // The settings are written and closed before the game starts, so that it finds the server's
  // address from the beginning.
  Settings::Open(folder.path);
  for (auto* server : {"UserState", "Leagues"}) KeyValueStorage("Servers").SetString(server, other.server.address);
  KeyValueStorage().SetInt("GdprAccepted", 1);
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  ChooseTheOther(game);
  EXPECT_EQ(Get<state::PlayerData>().Nickname, "Other Mira");
  EXPECT_EQ(Get<state::CloudStateSaver>().User().Id, "other");

  // What the server could not hear is told again at the next start.
  other.isDeaf = true;
  // Proof and Uid are set by hand, to be found again in the request as loginProof and leaguesId.
  Get<state::SocialServiceController>().GetSocialServices().at(0)->Proof = "seal";
  Get<events::CreativeRaceData>().Uid = "painter";
  auto device = Device::Id();
  game.Tap("Settings");
  game.Tap("SettingsWindow/DeleteProfile");
  game.Tap("ConfirmDeleteProfileWindow/No");
  game.Advance(3);
  // The server missed it, but the device has already forgotten the account.
  EXPECT_EQ(other.deleted, 0);
  EXPECT_EQ(KeyValueStorage("editor").GetString("SocialUserId"), std::nullopt);
  other.isDeaf = false;
  // The reload stands for the next start, where the deletion is sent again, now to a server that
  // listens.
  Emit(state::GameMustReload());
  GoHome(game);
  EXPECT_EQ(other.deleted, 1);
  EXPECT_EQ(other.proof, "seal") << "anybody may know the id";
  EXPECT_EQ(other.names, device + " painter") << "other servers have to hear of it";
  EXPECT_EQ(Get<state::PlayerData>().Nickname, "");
}

TEST(Profiles, AreDeletedByNoNameThatNobodyHasHeard) {
  struct {
    int answer, wasCounted;
    const char* uid;
    int deleted;
    bool isDeviceNamed;
  } cases[] = {{0, 0, "", 0, false}, {0, 0, "painter", 1, false}, {0, 1, "", 1, true}};
  // Three cases: nothing was ever sent under a name, so no request goes out; only the Uid is
  // known, so it goes alone; reports were once counted, so the device is named although the
  // present answer is 0.
  for (auto& [answer, wasCounted, uid, deleted, isDeviceNamed] : cases) {
    OtherDevice server;
    TempFolder folder;
    Settings::Open(folder.path);
    for (auto* name : {"UserState", "Leagues"}) KeyValueStorage("Servers").SetString(name, server.server.address);
    KeyValueStorage().SetInt("GdprAccepted", answer);
    KeyValueStorage().SetInt("WasCounted", wasCounted);
    Settings::Close();
    TestGame game({.View = std::nullopt, .Data = folder.path});
    GoHome(game);
    Get<events::CreativeRaceData>().Uid = uid;
    auto device = isDeviceNamed ? Device::Id() : "";
    auto deletion = Get<state::ProfileDeletion>().Delete();
    // The network takes real time, so each step of the game is followed by a pause: up to 2000
    // rounds, at least two real seconds.
    for (int i = 0; i < 2000 && !deletion.IsOver(); ++i) {
      game.Advance(.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(server.deleted, deleted);
    EXPECT_EQ(server.names, deleted ? device + " " + uid : "");
  }
}

TEST(Profiles, AreAllForgottenByAServerThatWasDeafWhenTheyWereDeleted) {
  OtherDevice server;
  TempFolder folder;
  Settings::Open(folder.path);
  for (auto* name : {"UserState", "Leagues"}) KeyValueStorage("Servers").SetString(name, server.server.address);
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  server.isDeaf = true;
  // Two profiles are deleted one after the other while the server fails, each with its own Uid to
  // tell them apart.
  for (auto* painter : {"Mira", "Tobi"}) {
    GoHome(game);
    Get<events::CreativeRaceData>().Uid = painter;
    game.Tap("Settings");
    game.Tap("SettingsWindow/DeleteProfile");
    game.Tap("ConfirmDeleteProfileWindow/No");
    game.Advance(3);
    Emit(state::GameMustReload());
  }
  // This start still meets the deaf server. Neither deletion may get lost by one more failure, nor
  // may the second replace the first: both arrive after the next reload.
  GoHome(game);
  server.isDeaf = false;
  Emit(state::GameMustReload());
  GoHome(game);
  EXPECT_EQ(server.deleted, 2);
}

TEST(Profiles, AreForgottenAlsoAfterOneThatTheServerRefuses) {
  OtherDevice server;
  server.refused = "Mira";
  TempFolder folder;
  Settings::Open(folder.path);
  for (auto* name : {"UserState", "Leagues"}) KeyValueStorage("Servers").SetString(name, server.server.address);
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  // Mira's deletion comes first and fails each time. It must not hold up Tobi's behind it, the
  // only one that is counted.
  for (auto* painter : {"Mira", "Tobi"}) {
    GoHome(game);
    Get<events::CreativeRaceData>().Uid = painter;
    game.Tap("Settings");
    game.Tap("SettingsWindow/DeleteProfile");
    game.Tap("ConfirmDeleteProfileWindow/No");
    game.Advance(3);
    Emit(state::GameMustReload());
  }
  GoHome(game);
  EXPECT_EQ(server.deleted, 1);
  EXPECT_EQ(server.names, " Tobi");
}

TEST(Accounts, KeepAProgressThatIsChosenAgainBeforeTheServerHearsThatItGoes) {
  OtherDevice other;
  TempFolder folder;
  Settings::Open(folder.path);
  KeyValueStorage("Servers").SetString("UserState", other.server.address);
  KeyValueStorage().SetInt("GdprAccepted", 1);
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  ChooseTheOther(game);
  other.isDeaf = true;
  auto device = Device::Id();
  game.Tap("Settings");
  game.Tap("SettingsWindow/DeleteProfile");
  game.Tap("ConfirmDeleteProfileWindow/No");
  game.Advance(3);
  Emit(state::GameMustReload());
  // The game has to start again while the server is still deaf, so that the deletion is left
  // waiting when the same progress is chosen once more.
  game.WaitFor("LaunchScreen/Start");
  other.isDeaf = false;
  ChooseTheOther(game);
  // The request does arrive, but without the id of the progress that is in use again; only the
  // device is named in it.
  EXPECT_EQ(other.id, "");
  EXPECT_EQ(other.names, device + " ") << "reports of it are deleted all the same";
}

}  // namespace
}  // namespace meta
