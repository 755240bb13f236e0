#include "game/state/profile_deletion.h"

#include <cmath>

#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/device/setting_keys.h"
#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/platform/release_settings.h"
#include "game/state/account/social_service_controller.h"

namespace state {

SERVICE(ProfileDeletion)

namespace {

auto& Names() {
  static std::map<std::string, std::function<std::string()>> names;
  return names;
}

// What the server could not be told yet, a form for each who was deleted. It outlives the player's data.
const KeyValueStorage& Unfinished() {
  static const KeyValueStorage storage("ProfileDeletion");
  return storage;
}
JsonArray Untold() {
  auto text = Unfinished().GetString("untold").value_or("");
  return text.empty() ? JsonArray() : ParseJson(text).as_array();
}
void Keep(const JsonArray& forms) { Unfinished().SetString("untold", forms.empty() ? "" : Write(Json(forms))); }
void Forget(const Json& form) {
  auto forms = Untold();
  forms.erase(std::remove(forms.begin(), forms.end(), form), forms.end());
  Keep(forms);
}

// One that the server refuses keeps it from none of the others. All of them together take so many seconds.
Task<> Tell(int patience) {
  platform::RequestManager server(platform::ReleaseSetting("Servers.UserState"));
  double end = Time::Real() + patience;
  for (auto& form : Untold()) {
    int left = static_cast<int>(std::ceil(end - Time::Real()));
    if (left < 1) co_return;
    NameValues fields{{"bundleId", Device::ApplicationId()}, {"appVersion", Device::Version()}};
    for (auto& [field, value] : form.as_object()) fields.emplace_back(field, value.as_string());
    auto result = co_await server.SendAsync<ServerAnswer>("delete", std::move(fields), left);
    auto status = result.Response ? result.Response->status : CloudSaveStatus::Error;
    if (status >= CloudSaveStatus::Registered && status < CloudSaveStatus::Error) Forget(form);
  }
}

Task<> TellAgain() {
  auto id = Get<CloudStateSaver>().User().Id;
  JsonArray forms;
  for (auto form : Untold()) {
    if (id && ReadMember<std::string>(form, "id") == id) {  // he has signed in again, and goes on with it
      auto device = ReadMember<std::string>(form, "adid");  // it has had another name since
      if (device.empty()) continue;
      form = JsonObject{{"adid", device}};
    }
    forms.push_back(std::move(form));
  }
  if (forms != Untold()) Keep(forms);
  constexpr int Patience = 3;  // seconds: the start waits, and the next one asks again
  co_await Tell(Patience);
}
// Before the server is asked for the player's state, and behind what the start can't do without.
AT(Connect, After("Country"), "ProfileDeletion", TellAgain)

}  // namespace

bool AddName(const char* field, std::function<std::string()> tell) {
  return Names().emplace(field, std::move(tell)).second;
}

Task<> ProfileDeletion::Delete() {
  cloudStateSaver.scope.Stop();
  analytics::AnalyticsController::SetEnabled(false);  // also what still waits to be told
  auto* account = Get<SocialServiceController>().Current();
  // Without the login: whoever begins anew under the same name keeps that, and an account that he has just signed in
  // with may have another progress.
  JsonObject form;
  if (auto id = cloudStateSaver.User().Id) form["id"] = *id;
  for (auto& [field, tell] : Names())
    if (auto name = tell(); !name.empty()) form[field] = name;
  // Here at once: whoever closes the game before the server has answered has said what he wants.
  Erase();
  if (!form.empty() && platform::RequestManager(platform::ReleaseSetting("Servers.UserState")).HasAddress()) {
    if (account && !account->Proof.empty()) form["loginProof"] = account->Proof;
    auto forms = Untold();
    forms.push_back(std::move(form));
    Keep(forms);
    co_await Tell(platform::RequestManager::DefaultTimeout);
  }
  ResetPlayerData();
}

void ProfileDeletion::Erase() {
  autoSaver.SetEnabled(false);
  lock = gameStateController.Lock("ProfileDeletion");
  constexpr std::string_view Kept[] = {"Servers.", "Links.", "ProfileDeletion.", "GdprAccepted"};
  for (auto& key : SettingKeys())
    if (std::ranges::none_of(Kept, [&](auto begin) { return key.starts_with(begin); })) Settings::Delete(key);
  if (KeyValueStorage().GetBool("GdprAccepted") == true) Settings::Delete("GdprAccepted");  // a no stays one
  for (auto* folder : {"Sprites", "LevelSaves", "Previews", "State", "Support"}) Files::DeleteFolder(folder);
  for (auto& file : Files::List(""))
    if (file == "Share.png" || file.starts_with("settings.db.broken")) Files::Delete(file);
}

void ProfileDeletion::ResetPlayerData() {
  Erase();
  // Whoever hears of the end writes something down, and reminders would ring.
  if (auto* application = Find<ApplicationEventProvider>()) application->SetEnabled(false);
  Device::Quit();
}

}  // namespace state
