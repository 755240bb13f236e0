/*
 * Adds four rows to the settings: information for support, restoring purchases, and deleting the
 * profile, each with the window or task behind it. The information is gathered once, when its
 * window is built, and a tap on a line copies it to the clipboard and shows a short notice.
 * Restoring and deleting run under a lock screen and are detached, because a tap can't wait for
 * them.
 */
#include "engine/assets/catalogue.h"
#include "engine/core/format.h"
#include "engine/core/text.h"
#include "engine/device/device.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/container.h"
#include "game/meta/settings/settings_window.h"
#include "game/model/economy/purchases.h"
#include "game/platform/advertising_id.h"
#include "game/state/ab_tests.h"
#include "game/state/profile_deletion.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/lock_screen.h"

namespace meta {
namespace {

// ---- what support asks for ----

// "Sound_Test_Loud" is "Soundl", a name of another kind stays whole.
std::string ShortGroup(const std::string& group) {
  // For "Sound_Test_Loud" first is 5 and second is 10, so "Sound" and the small letter of "L"
  // remain. Without two underscores and a letter after the second, the whole name is used, in
  // small letters: "Sound_Test" gives "sound_test".
  auto first = group.find('_'), second = group.find('_', first + 1);
  if (first == group.npos || second == group.npos || second + 1 == group.size() || group[second + 1] == '_')
    return ToLower(group);
  return group.substr(0, first) + ToLower(FirstCodePoints(std::string_view(group).substr(second + 1), 1));
}

// Content may tell which build this is: whoever packs the game for a store writes records/AppBuildInfo.json.
struct AppBuildInfo {
  std::string BuildNumber, BuildBranch;
  static Asset<AppBuildInfo> GetInfo() {
    constexpr std::string_view kinds[] = {"record"};
    // The catalogue is asked first, as the record is optional; without it the result is null and
    // the window shows "None" as the build number.
    return Catalogue::Find(kinds, "AppBuildInfo") ? LoadNow<AppBuildInfo>("AppBuildInfo") : nullptr;
  }
};
REFLECT(AppBuildInfo, void, BuildNumber, BuildBranch)

struct InfoItem : Context {
  std::string Label, Text;
  Event<> Clicked;
  // Text is built from the member Label, which is declared and so filled before it; the parameter
  // has been moved away by then.
  InfoItem(std::string label, const std::string& value) : Label(std::move(label)), Text(Label + ": " + value) {}
  void OnClick() { Clicked(); }
};
REFLECT(InfoItem, Context, Label, Text, OnClick)

struct UserInfoWindow : ui::Window {
  Collection<InfoItem> Items;
  Property<std::string> Toast;  // what was done, for a moment
  Property<bool> HasToast;

  UserInfoWindow() {
    auto orNone = [](std::string text) { return text.empty() ? "None" : text; };
    std::string groups;
    // The groups are joined by commas, as in "Soundl,Musicb".
    for (auto& group : Get<state::AbTestsController>().GetAbGroups())
      groups += (groups.empty() ? "" : ",") + ShortGroup(group);
    Add("Cspid", Get<state::CloudStateSaver>().User().Id.value_or(""));
    Add("Idfa", orNone(Get<platform::AdvertisingIdProvider>().GetId().Value));
    Add("Adid", "None");  // nobody counts where players come from
    auto build = AppBuildInfo::GetInfo();
    Add("Version", Format("{0} ({1}) [{2}]", Device::Version(), build ? build->BuildNumber : "None", orNone(groups)));
  }

private:
  void Add(std::string label, const std::string& value) {
    auto item = std::make_shared<InfoItem>(std::move(label), value);
    // The item is captured by reference: a shared pointer to it inside its own event would keep it
    // alive for ever. Items holds it for as long as the window needs it.
    item->Clicked.Always([this, &item = *item] {
      Device::SetClipboard(item.Text);
      // The notice before has to be stopped. After taps at 0 and 1.5 seconds it would otherwise
      // hide the second notice at 2 seconds, after only half a second.
      showing.Stop();
      showing = Show(item.Label + " Copied");
    });
    Items.Add(std::move(item));
  }
  Task<> Show(std::string text) {
    Toast = std::move(text);
    HasToast = true;
    co_await DelayReal(2);
    HasToast = false;
  }
  Task<> showing;
};
REFLECT(UserInfoWindow, ui::Window, Items, Toast, HasToast)

SETTING("Info", .Place = AfterAll, .Icon = "Icons/phone", .Act = [] { ui::Window::Open("UserInfoWindow"); })

// ---- purchases ----

Task<> RestorePurchases() {
  // The result only chooses the message; the player gets an answer in either case.
  bool isDone = co_await ui::RunWithLockScreen(Get<model::InAppsController>().RestorePurchases(), .2, .5);
  auto window = isDone ? ui::Make<ui::MessageWindow>("ui.restoresucceedwindow.title", "ui.restoresucceedwindow.message")
                       : ui::Make<ui::MessageWindow>("ui.restorefailedwindow.title", "ui.restorefailedwindow.message",
                                                     ui::BannerType::Failture);
  window->SetActive(true);
}
SETTING(
    "RestorePurchases", .Icon = "Icons/shop", .Act = [] { Detach(RestorePurchases()); },
    .IsThere = [] { return Get<model::InAppsController>().IsReady(); }, .Closes = true)

// ---- the end ----

struct ConfirmDeleteProfileWindow : ui::Window {
  // Destroy isn't called here: only declining closes the window directly.
  void ConfirmDeletionFunc() { Detach(ui::RunWithLockScreen(Get<state::ProfileDeletion>().Delete(), .2, 0)); }
  void DeclineDeletionFunc() { Destroy(); }
};
REFLECT(ConfirmDeleteProfileWindow, ui::Window, ConfirmDeletionFunc, DeclineDeletionFunc)

SETTING(
    "DeleteProfile", .Place = After("Info"), .Icon = "Icons/trash",
    .Act = [] { ui::Window::Open("ConfirmDeleteProfileWindow"); })

}  // namespace
}  // namespace meta
