/*
 * Writes a picture as a PNG into the player's folder, then hands it with its words to the sheet
 * that the service holds. Where a window manager is found, that sheet is a window of the game
 * itself, and the share lasts until the window is destroyed. Without a sheet the written file
 * alone counts as shared.
 */
#include "game/platform/sharing.h"

#include "engine/assets/asset.h"
#include "engine/async/worker.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "game/foundation/service.h"
#include "game/ui/windows/window_manager.h"

namespace platform {
namespace {

// The share sheet of a device that has none.
struct ShareWindow : ui::Window {
  Property<Asset<Sprite>> Picture;
  Property<std::string> Text;
  Property<bool> IsCopied;

  ShareWindow(std::shared_ptr<Texture> picture, std::string text) : Text(std::move(text)) {
    // The rectangle spans the whole texture, 0, 0, 2, 1 for one of 2 by 1, and is worked out
    // before the picture is moved away.
    Rect all{0, 0, static_cast<float>(picture->Size().x), static_cast<float>(picture->Size().y)};
    Picture = Asset<Sprite>(std::make_shared<Sprite>(std::move(picture), all));
  }
  void OnCopyButtonClick() {
    Device::SetClipboard(Text);
    IsCopied = true;
  }
  void OnOpenButtonClick() { Device::OpenFile(Files::Folder() / "Share.png"); }
};
REFLECT(ShareWindow, ui::Window, Picture, Text, IsCopied, OnCopyButtonClick, OnOpenButtonClick)

Task<> OpenWindow(std::shared_ptr<Texture> picture, std::string text) {
  auto window = ui::Make<ShareWindow>(std::move(picture), std::move(text));
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

}  // namespace

SERVICE(SharingService, [] {
  auto service = std::make_shared<SharingService>();
  if (Find<ui::WindowManager>()) service->Sheet = OpenWindow;
  return service;
})

Task<bool> SharingService::Share(std::shared_ptr<Texture> picture, std::string text, std::function<void()> opening) {
  if (!picture) co_return false;
  auto sheet = Sheet;  // the service may go meanwhile
  // The worker and the sheet both get this separate texture, so the window shows the same pixels
  // that went into the file.
  auto copy = std::make_shared<Texture>(picture->Size(), Texture::Color, picture->Pixels());
  if (!co_await OnWorker([copy] { return Files::Write("Share.png", copy->ToPng()); })) co_return false;
  // Called only once the file is written, and even where no sheet follows.
  if (opening) opening();
  if (sheet) co_await sheet(std::move(copy), std::move(text));
  co_return true;
}

}  // namespace platform
