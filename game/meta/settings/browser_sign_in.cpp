#include "engine/core/codec.h"
#include "engine/core/json.h"
#include "engine/device/local_page.h"
#include "engine/net/request.h"
#include "game/foundation/container.h"
#include "game/foundation/web_browser.h"
#include "game/platform/localization.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"
#include "game/platform/social_service.h"
#include "game/ui/windows/custom_window.h"

// Signing in with an account that players have elsewhere: the browser asks who they are, and brings the answer to a
// page of the game. Any server will do that speaks OpenID Connect and lets programs in that have no secret; its address
// is the setting "Servers.SignIn", and "Servers.SignInKey" is the name under which it knows the game.
namespace meta {
namespace {

using Player = platform::CachingSocialService::Player;

std::string ToUrlBase64(std::string_view data) {
  auto text = ToBase64(data);
  std::ranges::replace(text, '+', '-');
  std::ranges::replace(text, '/', '_');
  return text.substr(0, text.find('='));
}
std::string FromUrlBase64(std::string text) {
  std::ranges::replace(text, '-', '+');
  std::ranges::replace(text, '_', '/');
  return FromBase64(text.append((4 - text.size() % 4) % 4, '='));
}

// As it stands in "code=a%2Fb&state=7".
std::string ValueIn(std::string_view query, const std::string& name) {
  auto all = "&" + std::string(query) + "&";
  auto at = all.find("&" + name + "=");
  if (at == all.npos) return {};
  at += name.size() + 2;
  return all.substr(at, all.find('&', at) - at);
}

// What is said there is the player's own: nobody may read it on the way.
std::string Safe(std::string url) {
  if (!platform::RequestManager(url).HasAddress()) throw std::runtime_error("no safe address: " + url);
  return url;
}
std::string Page(const Json& server, std::string_view name) { return Safe(RequireMember<std::string>(server, name)); }

Task<Json> Fetch(Request request) {
  auto answer = co_await request.Send();
  if (answer.result != Response::Ok) throw std::runtime_error(request.url + ": " + answer.error);
  co_return ParseJson(answer.body);
}

// The token came from the server itself, so its seal needs no look.
Player Read(const std::string& token, const Json& server, const std::string& game) {
  auto begin = token.find('.') + 1;
  auto person = ParseJson(FromUrlBase64(token.substr(begin, token.find('.', begin) - begin)));
  auto* isFor = FindMember(person, "aud");  // one, or a list
  if (!isFor || Write(*isFor).find(Write(Json(game))) == std::string::npos)
    throw std::runtime_error("the answer is for another program");
  if (RequireMember<std::string>(person, "iss") != RequireMember<std::string>(server, "issuer"))
    throw std::runtime_error("the answer is another server's");
  return {RequireMember<std::string>(person, "sub"), ReadMember<std::string>(person, "name"), token};
}

// Stands there from the first question to the last answer. Whoever closes it doesn't want to any more.
struct BrowserWindow : ui::MessageWindow {
  Player Answer;

  BrowserWindow() : MessageWindow("ui.SocialService.Account", "ui.SignInWindow.Browser") {
    Buttons[0]->Text = "ui.common.cancel";
  }
  Task<> SignIn() {
    try {
      Answer = co_await AskServer();
    } catch (const std::exception& error) {  // the player may have no network
      Console::Important("[SignIn] " + std::string(error.what()));
    }
    Destroy();
  }

private:
  Task<Player> AskServer() {
    auto address = platform::ReleaseSetting("Servers.SignIn"), game = platform::ReleaseSetting("Servers.SignInKey");
    if (address.ends_with('/')) address.pop_back();
    auto server = co_await Fetch({.url = Safe(address + "/.well-known/openid-configuration")});

    auto question = NewGuid(), secret = NewGuid() + NewGuid();  // whoever else sees the answer can do nothing with it
    Completion<std::string> answer;
    LocalPage wayBack(platform::Localize("ui.SignInWindow.Back"), [&](std::string_view query) {
      if (ValueIn(query, "state") == question) answer.Complete(ValueIn(query, "code"));
    });
    auto common = "client_id=" + ToUrl(game) + "&redirect_uri=" + ToUrl(wayBack.Address());
    auto page = Page(server, "authorization_endpoint");
    page += (page.find('?') == page.npos ? "?" : "&") + common +
            "&response_type=code&scope=openid%20profile&state=" + question +
            "&code_challenge_method=S256&code_challenge=" + ToUrlBase64(Sha256(secret));
    if (!Get<WebBrowser>().Open(page)) throw std::runtime_error("no browser");
    auto code = co_await answer;
    if (code.empty()) co_return Player();  // he has said no there

    auto tokens = co_await Fetch({.url = Page(server, "token_endpoint"),
                                  .method = Request::Post,
                                  .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                  .body = common + "&grant_type=authorization_code&code_verifier=" + secret +
                                          "&code=" + code});  // as it stood in the address
    auto player = Read(RequireMember<std::string>(tokens, "id_token"), server, game);
    if (player.Name.empty() && FindMember(server, "userinfo_endpoint")) {  // most tell it only there
      auto key = "Bearer " + RequireMember<std::string>(tokens, "access_token");
      auto person = co_await Fetch({.url = Page(server, "userinfo_endpoint"), .headers = {{"Authorization", key}}});
      if (ReadMember<std::string>(person, "sub") == player.Id) player.Name = ReadMember<std::string>(person, "name");
    }
    co_return player;
  }
};
REFLECT(BrowserWindow, ui::MessageWindow)

struct BrowserSignIn : platform::CachingSocialService {
  BrowserSignIn() : CachingSocialService("Account", "account") {}

protected:
  Task<Player> Ask() override {
    auto window = ui::Make<BrowserWindow>();
    window->SetActive(true);
    Detach(window->SignIn());
    co_await window->WhenDestroyed();
    co_return window->Answer;
  }
};

[[maybe_unused]] const bool isKnown =
    platform::socialServices.Add("Account", []() -> std::shared_ptr<platform::ISocialService> {
      if (platform::ReleaseSetting("Servers.SignIn").empty()) return nullptr;
      return std::make_shared<BrowserSignIn>();
    });

}  // namespace
}  // namespace meta
