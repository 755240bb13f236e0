/*
 * Keeps a player's outside account in key-value storage, so that he stays signed in until he signs
 * out. The base class does the remembering and leaves the asking to Ask, whose empty id means that
 * nobody signed in. A stored id that isn't empty is what counts as being signed in. When no
 * registered maker yields a service, a window that asks for a name stands in.
 */
#include "game/platform/social_service.h"

#include "engine/core/text.h"
#include "game/ui/windows/input_window.h"

namespace platform {

CachingSocialService::CachingSocialService(std::string id, std::string_view prefix) : storage(prefix) {
  Id = std::move(id);
  Proof = storage.GetString("SocialUserProof").value_or("");
}
std::string CachingSocialService::UserName() const {
  auto name = storage.GetString("SocialUserName").value_or("");
  return name.empty() ? UserId() : name;
}
Task<bool> CachingSocialService::SignIn() {
  if (IsSignedIn()) throw std::logic_error("User already signed in");
  auto player = co_await Ask();
  if (player.Id.empty()) co_return false;
  storage.SetString("SocialUserProof", Proof = player.Proof);
  storage.SetString("SocialUserName", player.Name);
  // The id comes last because IsSignedIn looks at it alone: by then the proof and the name are in
  // place.
  co_return storage.SetString("SocialUserId", player.Id);
}
void CachingSocialService::SignOut() {
  if (!IsSignedIn()) throw std::logic_error("User already signed out");
  storage.SetString("SocialUserProof", Proof = "");
  storage.SetString("SocialUserId", "");
  storage.SetString("SocialUserName", "");
}
// Asking here stores nothing, so a player who is signed out stays so.
Task<std::string> CachingSocialService::GetName() {
  if (IsSignedIn()) co_return storage.GetString("SocialUserName").value_or("");
  co_return (co_await Ask()).Name;
}

namespace {

struct SignInWindow : ui::InputWindow {
  // Two code points must remain after trimming: " A " is refused, "Al" is taken.
  explicit SignInWindow(OnDone onDone)
      : InputWindow([](auto& name) { return CodePoints(Trim(name)) >= 2; }, std::move(onDone)) {}
};
REFLECT(SignInWindow, ui::InputWindow)

struct EditorSocialService : CachingSocialService {
  EditorSocialService() : CachingSocialService("Editor", "editor") {}

protected:
  Task<Player> Ask() override {
    // Shared with the window's callback. If the window closes without an answer it stays empty,
    // and so does the id, which makes SignIn return false.
    auto answer = std::make_shared<std::string>();
    auto window = ui::Make<SignInWindow>([answer](std::string name) { *answer = std::move(name); });
    window->SetActive(true);
    co_await window->WhenDestroyed();
    std::string name(Trim(*answer));
    // The id is in lower case, so "Anna" and "anna" are one account, while the name keeps its
    // spelling.
    co_return Player{ToLower(name), name};
  }
};

}  // namespace

std::vector<std::shared_ptr<ISocialService>> MakeSocialServices() {
  std::vector<std::shared_ptr<ISocialService>> all;
  for (auto make : socialServices.All())
    if (auto service = make()) all.push_back(std::move(service));
  if (all.empty()) all.push_back(std::make_shared<EditorSocialService>());
  return all;
}

}  // namespace platform
