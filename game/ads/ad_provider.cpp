/*
 * Plays one ad at a time through whichever source is in use and answers how it ended. Where there
 * is a window manager, the first source is a kit whose ad is a window: its buttons set the result,
 * and Play passes that on once the window is gone.
 */
#include "game/ads/ad_provider.h"

#include "game/ads/ad_kit.h"
#include "game/foundation/service.h"
#include "game/ui/windows/window_manager.h"

namespace ads {

REFLECT_ENUM(AdStatus, Viewed, Aborted, Failed)

Task<AdResult> AdProvider::ShowAd(AdType type, std::string placement) {
  if (!IsAdAvailable(type)) co_return AdResult{AdStatus::Failed};
  isShowing = true;
  AdDisplayed(type);
  AdResult result{AdStatus::Failed};
  // What Play throws is logged and answered as Failed, and isShowing is still taken back;
  // otherwise no further ad would be available.
  try {
    result = co_await Source().Play(type, placement);
  } catch (...) {
    Console::Exception(std::current_exception(), "[Ads] " + placement);
  }
  isShowing = false;
  co_return result;
}

namespace {

struct EditorAdWindow : ui::Window {
  std::string AdType, Placement;
  AdStatus result = AdStatus::Aborted;  // also when the back key closes it

  EditorAdWindow(ads::AdType type, std::string placement) : AdType(EnumName(type)), Placement(std::move(placement)) {}
  void OnViewButtonClick() { Close(AdStatus::Viewed); }
  void OnAbortButtonClick() { Close(AdStatus::Aborted); }
  void OnFailButtonClick() { Close(AdStatus::Failed); }

private:
  void Close(AdStatus status) {
    // Set before Destroy, since Play reads it once the window is destroyed.
    result = status;
    Destroy();
  }
};
REFLECT(EditorAdWindow, ui::Window, AdType, Placement, OnViewButtonClick, OnAbortButtonClick, OnFailButtonClick)

struct EditorAds : IAdKit {
  void Load(AdType, std::shared_ptr<AdProgress> progress) override { progress->Load = AdProgress::Done; }
  void Show(AdType type, const std::string& placement, std::shared_ptr<AdProgress> progress) override {
    Detach(Play(ui::Make<EditorAdWindow>(type, placement), std::move(progress)));
  }

private:
  static Task<> Play(std::shared_ptr<EditorAdWindow> window, std::shared_ptr<AdProgress> progress) {
    window->SetActive(true);
    co_await window->WhenDestroyed();
    // Reward comes before Show, because AdUnit goes on as soon as Show has changed, and for
    // unrewarded kinds doesn't wait for it.
    progress->Reward = window->result == AdStatus::Viewed ? AdProgress::Done : AdProgress::Failed;
    progress->Show = window->result == AdStatus::Failed ? AdProgress::Failed : AdProgress::Done;
  }
};

}  // namespace

SERVICE(AdProvider, [] {
  auto provider = std::make_shared<AdProvider>();
  if (Find<ui::WindowManager>()) UseAdKit(*provider, std::make_shared<EditorAds>());
  return provider;
})

}  // namespace ads
