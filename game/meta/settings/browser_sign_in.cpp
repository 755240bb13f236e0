#include "engine/core/codec.h"
#include "engine/core/json.h"
#include "engine/device/local_page.h"
#include "engine/net/request.h"
#include "engine/net/safe_address.h"
#include "game/foundation/container.h"
#include "game/foundation/web_browser.h"
#include "game/platform/localization.h"
#include "game/platform/release_settings.h"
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

Task<Json> Fetch(Request request) {
  auto answer = co_await request.Send();
  if (answer.result != Response::Ok) throw std::runtime_error(request.url + ": " + answer.error);
  co_return ParseJson(answer.body);
}

bool Names(const Json& oneOrSome, const Json& name) {
  return oneOrSome.is_array() ? std::ranges::count(oneOrSome.get_array(), name) > 0 : oneOrSome == name;
}

// The token came from the server itself, so its seal needs no look.
Player Read(const std::string& token, const std::string& address, const Json& game) {
  auto begin = token.find('.') + 1;
  auto person = ParseJson(FromUrlBase64(token.substr(begin, token.find('.', begin) - begin)));
  auto *isFor = FindMember(person, "aud"), *askedBy = FindMember(person, "azp");
  if (!isFor || !Names(*isFor, game) || (askedBy && !Names(*askedBy, game)))
    throw std::runtime_error("the answer is for another program");
  auto from = RequireMember<std::string>(person, "iss");
  if (from != address && from != address + "/") throw std::runtime_error("the answer is another server's");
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
    auto server = co_await Fetch({.url = address + "/.well-known/openid-configuration"});
    auto page = [&](std::string_view name) { return RequireMember<std::string>(server, name); };

    auto question = "state=" + NewGuid();
    auto secret = NewGuid() + NewGuid();  // whoever else sees the answer can do nothing with it
    LocalPage wayBack(platform::Localize("ui.SignInWindow.Back"), question);
    auto common = "client_id=" + ToUrl(game) + "&redirect_uri=" + ToUrl(wayBack.Address());
    auto asking = page("authorization_endpoint");
    if (!IsSafe(asking)) throw std::runtime_error("no safe address: " + asking);
    asking += (asking.find('?') == asking.npos ? "?" : "&") + common + "&" + question +
              "&response_type=code&scope=openid%20profile"
              "&prompt=login"  // else whoever was there last is signed in unasked
              "&code_challenge_method=S256&code_challenge=" +
              ToUrlBase64(Sha256(secret));
    if (!Get<WebBrowser>().Open(asking)) throw std::runtime_error("no browser");
    auto answer = co_await wayBack.Visit(), code = ValueIn(answer, "code");
    if (code.empty()) throw std::runtime_error("the browser brings no code: " + ValueIn(answer, "error"));

    auto tokens = co_await Fetch({.url = page("token_endpoint"),
                                  .method = Request::Post,
                                  .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                  .body = common + "&grant_type=authorization_code&code_verifier=" + secret +
                                          "&code=" + code});  // as it stood in the address
    auto player = Read(RequireMember<std::string>(tokens, "id_token"), address, Json(game));
    if (player.Name.empty() && FindMember(server, "userinfo_endpoint")) {  // most tell it only there
      auto key = "Bearer " + RequireMember<std::string>(tokens, "access_token");
      auto person = co_await Fetch({.url = page("userinfo_endpoint"), .headers = {{"Authorization", key}}});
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
