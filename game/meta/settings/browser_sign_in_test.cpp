/*
 * Plays a whole sign-in against a small local server, with a script in place of the browser. The
 * game starts the script with the address to open, the script writes it to a file, and the test
 * takes state, port and challenge from there and calls the game's page as a browser would. The
 * server hands out token and name, and keeps the code and verifier it gets for the checks at the
 * end.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/codec.h"
#include "engine/core/testing.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "game/foundation/key_value_storage.h"
#include "game/platform/social_service.h"
#include "game/testing.h"

namespace meta {
namespace {

// Takes the place of the player's browser, and keeps the page that it was asked for.
struct TestBrowser {
  TempFolder folder;
  std::string path = getenv("PATH");
  TestBrowser() {
    auto program = folder.path / "xdg-open", seen = folder.path / "seen";
    // Written under another name and then moved, so that Value never reads half an address. A path
    // that is streamed out brings its own quotes for the shell.
    std::ofstream(program) << "#!/bin/sh\nprintf %s \"$1\" > " << seen << "~; mv " << seen << "~ " << seen;
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);
    setenv("PATH", (folder.path.string() + ":" + path).c_str(), 1);
  }
  ~TestBrowser() { setenv("PATH", path.c_str(), 1); }

  std::string page;
  // Waits up to 5 seconds (1000 times 5 ms) for the script. The page is kept, so later calls read
  // the same one; values stay percent-encoded.
  std::string Value(const std::string& name) {
    for (int tries = 0; page.empty() && tries < 1000; ++tries) {
      usleep(5000);
      std::getline(std::ifstream(folder.path / "seen"), page);
    }
    auto at = page.find(name + "=") + name.size() + 1;
    return page.substr(at, page.find('&', at) - at);
  }
  void Return(const std::string& query, bool isHeard = true) {
    auto place = Value("redirect_uri");  // http%3A%2F%2F127.0.0.1%3A1234%2F
    // Behind the last %3A stands "1234%2F", and stoi stops at the percent sign: port 1234.
    httplib::Client game("127.0.0.1", std::stoi(place.substr(place.rfind("%3A") + 3)));
    auto answer = game.Get("/?" + query);
    EXPECT_EQ(answer && answer->status == 200, isHeard);
  }
};

TEST(SigningIn, HappensInTheBrowserAndOnlyWhoAskedGetsTheAnswer) {
  TestBrowser browser;
  std::string secret, code;
  TestServer server;
  server.Get("/.well-known/openid-configuration", [&](auto&, httplib::Response& response) {
    auto page = [&](const char* name) { return "\"" + server.address + name + "\""; };
    response.set_content(R"({"authorization_endpoint": )" + page("who") + R"(, "token_endpoint": )" + page("token") +
                             R"(, "userinfo_endpoint": )" + page("me") + "}",
                         "application/json");
  });
  server.Post("/token", [&](const httplib::Request& request, httplib::Response& response) {
    secret = request.get_param_value("code_verifier");
    code = request.get_param_value("code");
    // It holds no name, so the game has to ask /me for it, and "game" is only one of two in the
    // list. The padding is cut off, as tokens carry none.
    auto person = ToBase64(R"({"iss": ")" + server.address + R"(", "aud": ["shop", "game"], "sub": "7-42"})");
    response.set_content(
        R"({"access_token": "key", "id_token": "e30.)" + person.substr(0, person.find('=')) + ".seal\"}",
        "application/json");
  });
  server.Get("/me", [&](const httplib::Request& request, httplib::Response& response) {
    if (request.get_header_value("Authorization") == "Bearer key")
      response.set_content(R"({"sub": "7-42", "name": "Mira"})", "application/json");
  });
  server.Open();
  TestGame game;
  // Without an address the factory gives no service, so the settings come before
  // MakeSocialServices.
  KeyValueStorage("Servers").SetString("SignIn", server.address);
  KeyValueStorage("Servers").SetString("SignInKey", "game");
  auto account = platform::MakeSocialServices().at(0);
  ASSERT_EQ(account->Id, "Account");
  auto signingIn = account->SignIn();
  game.WaitFor("CustomWindow");
  auto question = browser.Value("state");
  browser.Return("code=no&state=another", false);
  game.Advance(.5);
  EXPECT_FALSE(signingIn.IsOver()) << "any program can come to that page";
  browser.Return("code=a%2Fb&state=" + question);
  for (int i = 0; i < 2000 && !signingIn.IsOver(); ++i) {  // the network takes real time
    game.Advance(.02);
    usleep(5000);
  }
  ASSERT_TRUE(signingIn.IsOver());
  EXPECT_TRUE(signingIn.Take());
  EXPECT_EQ(account->UserId(), "7-42");
  EXPECT_EQ(account->UserName(), "Mira");
  EXPECT_EQ(platform::MakeSocialServices().at(0)->Proof, account->Proof)
      << "servers want to see it after a restart, too";
  EXPECT_TRUE(account->Proof.ends_with(".seal"));
  EXPECT_EQ(code, "a/b");
  // The hash of the verifier that reached /token has to be the challenge that went through the
  // browser.
  auto seal = ToBase64(Sha256(secret));
  std::ranges::replace(seal, '+', '-');
  std::ranges::replace(seal, '/', '_');
  EXPECT_EQ(browser.Value("code_challenge"), seal.substr(0, seal.find('=')));
}

}  // namespace
}  // namespace meta
