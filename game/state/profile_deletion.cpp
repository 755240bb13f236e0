#include "game/state/profile_deletion.h"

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

// What the server could not be told yet. It outlives the player's data.
const KeyValueStorage& Unfinished() {
  static const KeyValueStorage storage("ProfileDeletion");
  return storage;
}
constexpr auto Own = "Id";  // by which that server knows him; beside it are the names that others have for him

void Forget() {
  for (auto* key : {"user", "loginProof"}) Unfinished().SetString(key, "");
}
void Finish(const ServerResult& result) {
  auto status = result.Response ? result.Response->status : CloudSaveStatus::Error;
  if (status >= CloudSaveStatus::Registered && status < CloudSaveStatus::Error) Forget();
}

Task<> TellAgain() {
  auto text = Unfinished().GetString("user").value_or("");
  if (text.empty()) co_return;
  auto id = ReadMember<std::string>(ParseJson(text), Own);
  if (Get<CloudStateSaver>().User().Id == id) co_return Forget();  // he has signed in again, and goes on with it
  auto form = NamesElsewhere();
  form.insert(form.end(), {{"bundleId", Device::ApplicationId()}, {"appVersion", Device::Version()}});
  if (!id.empty()) form.emplace_back("id", id);
  if (auto proof = Unfinished().GetString("loginProof").value_or(""); !proof.empty())
    form.emplace_back("loginProof", proof);
  platform::RequestManager server(platform::ReleaseSetting("Servers.UserState"));
  constexpr int Patience = 3;  // seconds: the start waits, and the next one asks again
  Finish(co_await server.SendAsync<ServerAnswer>("delete", std::move(form), Patience));
}
// Before the server is asked for the player's state, and behind what the start can't do without.
AT(Connect, After("Country"), "ProfileDeletion", TellAgain)

}  // namespace

bool AddName(const char* field, std::function<std::string()> tell) {
  return Names().emplace(field, std::move(tell)).second;
}
NameValues NamesElsewhere() {
  NameValues names;
  auto text = Unfinished().GetString("user").value_or("");
  if (text.empty()) return names;
  auto user = ParseJson(text);
  for (auto& [field, name] : user.as_object())
    if (field != Own && name.is_string()) names.emplace_back(field, name.as_string());
  return names;
}

Task<> ProfileDeletion::Delete() {
  cloudStateSaver.scope.Stop();
  analytics::AnalyticsController::SetEnabled(false);  // also what still waits to be told
  auto* account = Get<SocialServiceController>().Current();
  JsonObject user;  // without the login: whoever begins anew under the same name keeps that
  if (auto id = cloudStateSaver.User().Id) user[Own] = *id;
  for (auto& [field, tell] : Names())
    if (auto name = tell(); !name.empty()) user[field] = name;
  // Here at once: whoever closes the game before the server has answered has said what he wants.
  Erase();
  if (!user.empty() && platform::RequestManager(platform::ReleaseSetting("Servers.UserState")).HasAddress()) {
    Unfinished().SetString("user", Write(Json(std::move(user))));
    if (account) Unfinished().SetString("loginProof", account->Proof);
    Finish(co_await cloudStateSaver.DeletePlayerState());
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
