#include "game/startup/content.h"

#include <charconv>
#include <filesystem>

#include "engine/assets/asset.h"
#include "engine/assets/content_server.h"
#include "engine/assets/template.h"
#include "engine/async/at_most.h"
#include "engine/core/json.h"
#include "game/binding/values/command_bindings.h"
#include "game/foundation/key_value_storage.h"
#include "game/meta/launch/launch_screen.h"
#include "game/model/sections.h"
#include "game/state/definitions/remote.h"
#include "game/ui/windows/window_manager.h"

namespace startup {

// Whether there may be newer content for this version of the game. Values from afar say so, too.
struct CatalogVersionDef {
  int CurrentVersion = 0;  // of the content that this game can read
  int ActualVersion = 0;   // of that which the server has
  int MinorVersion = 0;    // 0: nothing new. Odd: players see a percentage; even: kilobytes
  bool NeedToUpdate() const { return CurrentVersion == ActualVersion && MinorVersion > 0; }
};
REFLECT(CatalogVersionDef, void, CurrentVersion, ActualVersion, MinorVersion)
SECTION(CatalogVersionDef, "CatalogVersion")

namespace {

constexpr double TimeLimit = 10;
constexpr auto VersionFile = "definitions/CatalogVersion.json";
std::string folder;
bool isSetAside = false;  // by CheckContent

// From the first look at what has come until a newer version was asked for. Set at a start: the last one crashed.
constexpr auto IsChecking = "IsChecking";
KeyValueStorage Kept() { return KeyValueStorage("Content"); }

CatalogVersionDef ParseVersion(const std::string& text) {
  CatalogVersionDef version;
  Fill(version, ParseJson(text));
  return version;
}

// The version of the installation: a wrong number in what has come since could never be mended.
CatalogVersionDef ReadVersion() {
  auto version = ParseVersion(ContentFile{"", "", folder + "/" + VersionFile}.Read());
  auto patch = [](int& number, const char* key) {
    auto value = Get<state::RemoteConfigService>().GetValue(key).value_or("");
    if (value.empty()) return;
    number = 0;
    std::from_chars(value.data(), value.data() + value.size(), number);
  };
  patch(version.ActualVersion, "_catalogversion_actual_version");
  patch(version.MinorVersion, "_catalogversion_minor_version");
  return version;
}

Task<> Update(CatalogVersionDef own, Completion<bool> isNewer) {
  auto show = [inPercent = own.MinorVersion % 2](std::int64_t loaded, std::int64_t total) {
    auto* launch = Find<meta::LaunchScreen>();
    if (!launch || launch->IsDestroyed() || launch->IsReady || total == 0) return;
    if (inPercent) launch->SetProgressText(static_cast<float>(loaded) / static_cast<float>(total));
    else launch->OnDownLoad(loaded, total);
  };
  Console::Log("[CatalogsUpdater] Check For Catalog Updates.");
  try {
    auto isFit = [own](auto& text) { return ParseVersion(text).ActualVersion == own.CurrentVersion; };
    bool isNew = co_await ContentServer::Update(show, {VersionFile, isFit});
    Console::Log(isNew ? "[CatalogsUpdater] Catalogs updated successfully."
                       : "[CatalogsUpdater] No catalog updates found.");
    isNewer.Complete(isNew);
  } catch (const std::exception& error) {  // the game goes on with what it has
    Console::Important("[CatalogsUpdater] Failed to update catalogs: " + std::string(error.what()));
    isNewer.Complete(false);
  }
}

// The views without which there is no start button.
Task<bool> LeadsOn() {
  auto windows = co_await Load<Template>("Settings/UI");
  auto launch = co_await Load<Template>("UI/LaunchScreen/LaunchScreen");
  auto starts = [](auto* button) { return button->Path == "OnStartButtonClick"; };
  co_return windows && !windows->Root->AllBelow<ui::WindowManager>().empty() && launch &&
      std::ranges::any_of(launch->Root->AllBelow<binding::OnClickBinding>(), starts);
}

}  // namespace

void OpenContent(const std::string& installed) {
  folder = installed;
  auto address = KeyValueStorage("Servers").GetString("Content").value_or("");
  if (auto file = installed + "/server.txt"; address.empty() && std::filesystem::exists(file))
    address = ContentFile{"", "", file}.Read();
  if (!address.empty() || ContentServer::IsOpen()) ContentServer::Open(installed, address);
}

void SetContentAside() {
  if (ContentServer::IsOpen()) ContentServer::Open(folder, "");
}

void OpenContentAnew() { OpenContent(std::string(folder)); }

Task<> CheckContent() {
  auto list = ContentServer::ListOf(folder);
  if (!list || list->installation.empty()) co_return;
  bool hasCrashed = Kept().GetInt(IsChecking).value_or(0) != 0;
  if (!hasCrashed) Kept().SetInt(IsChecking, 1);
  if (!hasCrashed && co_await LeadsOn()) co_return;
  Console::Important(
      hasCrashed
          ? "[CatalogsUpdater] The last start broke off: this one begins with what is installed."
          : "[CatalogsUpdater] The launch screen that has come leads nowhere: that of the installation is shown.");
  isSetAside = true;
  SetContentAside();
}

static Task<bool> TakeNewer() {
  bool isBack = std::exchange(isSetAside, false);  // the launch screen is there
  if (isBack) OpenContentAnew();
  if (!ContentServer::IsOpen()) co_return false;
  auto version = ReadVersion();
  if (!version.NeedToUpdate()) co_return isBack;
  Completion<bool> isNewer;
  co_await AtMost(TimeLimit, Update(version, isNewer));
  if (!isNewer.IsOver() || !isNewer.Take()) co_return isBack;
  OpenContentAnew();
  co_return true;
}

Task<bool> UpdateContent() {
  bool hasChanged = co_await TakeNewer();
  if (Kept().GetInt(IsChecking).value_or(0)) Kept().SetInt(IsChecking, 0);
  co_return hasChanged;
}

}  // namespace startup
