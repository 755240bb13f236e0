/*
 * Handles the windows that stop the player until something outside the game changes: a connection,
 * a newer version, another device. Bring is the way in for content: it tries a download for a
 * short while and, when that fails, shows the window that fits the reason. The flags given at
 * construction decide whether a button closes the window, reloads the game or quits it.
 */
#include "game/ui/windows/blocking_windows.h"

#include "engine/assets/content_server.h"
#include "engine/async/at_most.h"
#include "engine/device/device.h"
#include "game/foundation/web_browser.h"
#include "game/platform/release_settings.h"
#include "game/state/account/state_choice.h"
#include "game/ui/windows/custom_window.h"

namespace ui {

REFLECT(NoInternetWindow, Window, ErrorCode, OnOkButtonClick)
REFLECT(StartFaultWindow, NoInternetWindow)
REFLECT(ForceUpdateWindow, Window, Message, HasStore, CanLeave, OnUpdateButtonClick, OnLeaveButtonClick)
REFLECT(UnsupportedDeviceWindow, Window, OnLeaveButtonClick)

void NoInternetWindow::ForceActivation() {
  Console::Warning("[NO INTERNET] we show no internet window");
  SetActive(true);
}

void NoInternetWindow::OnOkButtonClick() {
  if (isReload) Emit(state::GameMustReload());
  else Destroy();
}

bool NoInternetWindow::OnBackButtonClick() {
  // The back key counts as used even when the window must stay, so the press goes no further.
  if (!isReload) Destroy();
  return true;
}

Task<bool> Bring(std::string key, std::string errorCode) {
  if (!ContentServer::IsOpen()) co_return true;
  constexpr double Patience = 4;  // seconds: nothing moves meanwhile
  ContentServer::AskAgain();
  auto download = ContentServer::Download(key);
  co_await AtMost(Patience, download);
  // The wait may end with the download still running, so being over and not having failed are
  // checked separately.
  if (download.IsOver() && download.Status() != AssetStatus::Failed) co_return true;
  if (ContentServer::HasRoom()) Make<NoInternetWindow>(std::move(errorCode))->ForceActivation();
  else Make<MessageWindow>("ui.NoRoom.Title", "ui.NoRoom.Message", BannerType::Failture)->SetActive(true);
  co_return false;
}

// The address of the game's page stands in the setting "Links.Store".
ForceUpdateWindow::ForceUpdateWindow(bool canBeClosed, std::string message)
    : Message(std::move(message)), store(platform::ReleaseSetting("Links.Store")), canBeClosed(canBeClosed) {
  HasStore = !store.empty();
  // Without a store there must be another way out, so leaving is offered even when the window
  // can't be closed.
  CanLeave = canBeClosed || !HasStore;
}

void ForceUpdateWindow::OnUpdateButtonClick() {
  // A window that can't be closed stays open behind the browser, since this version still can't go
  // on.
  Get<WebBrowser>().Open(store);
  if (canBeClosed) Destroy();
}
void ForceUpdateWindow::OnLeaveButtonClick() {
  if (canBeClosed) Destroy();
  else Device::Quit();
}
bool ForceUpdateWindow::OnBackButtonClick() {
  if (canBeClosed) Destroy();
  return true;
}

void UnsupportedDeviceWindow::OnLeaveButtonClick() { Device::Quit(); }

}  // namespace ui
