#include "game/platform/social_service.h"

#include "engine/core/text.h"
#include "game/foundation/key_value_storage.h"
#include "game/ui/windows/input_window.h"

namespace platform {
namespace {

struct SignInWindow : ui::InputWindow {
  explicit SignInWindow(OnDone onDone)
      : InputWindow([](auto& name) { return CodePoints(Trim(name)) >= 2; }, std::move(onDone)) {}
};
REFLECT(SignInWindow, ui::InputWindow)

// Remembers who has signed in until they sign out.
struct EditorSocialService : ISocialService {
  KeyValueStorage storage{"editor"};

  EditorSocialService() { Id = "Editor"; }
  std::string UserId() const override { return storage.GetString("SocialUserId").value_or(""); }
  bool IsSignedIn() const override { return !UserId().empty(); }
  Task<bool> SignIn() override {
    if (IsSignedIn()) throw std::logic_error("User already signed in");
    auto name = co_await Ask();
    if (name.empty()) co_return false;
    storage.SetString("SocialUserName", name);
    co_return storage.SetString("SocialUserId", ToLower(name));
  }
  void SignOut() override {
    if (!IsSignedIn()) throw std::logic_error("User already signed out");
    storage.SetString("SocialUserId", "");
    storage.SetString("SocialUserName", "");
  }
  Task<std::string> GetName() override {
    if (IsSignedIn()) co_return storage.GetString("SocialUserName").value_or("");
    co_return co_await Ask();
  }

private:
  static Task<std::string> Ask() {
    auto answer = std::make_shared<std::string>();
    auto window = ui::Make<SignInWindow>([answer](std::string name) { *answer = std::move(name); });
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return std::string(Trim(*answer));
  }
};

}  // namespace

std::vector<std::shared_ptr<ISocialService>> MakeSocialServices() { return {std::make_shared<EditorSocialService>()}; }

}  // namespace platform
