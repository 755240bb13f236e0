#include "game/ads/ad_provider.h"

#include "game/foundation/service.h"
#include "game/ui/windows/window_manager.h"

namespace ads {

REFLECT_ENUM(AdStatus, Viewed, Aborted, Failed)

Task<AdResult> AdProvider::ShowAd(AdType type, std::string placement) {
  if (!IsAdAvailable(type)) co_return AdResult{AdStatus::Failed};
  isShowing = true;
  AdDisplayed(type);
  AdResult result{AdStatus::Failed};
  try {
    result = co_await Play(type, placement);
  } catch (...) {
    Console::Exception(std::current_exception(), "[Ads] " + placement);
  }
  isShowing = false;
  co_return result;
}

namespace {

struct EditorAdWindow : ui::Window {
  std::string AdType, Placement;
  AdResult result{AdStatus::Aborted};  // also when the back key closes it

  EditorAdWindow(ads::AdType type, std::string placement) : AdType(EnumName(type)), Placement(std::move(placement)) {}
  void OnViewButtonClick() { Close(AdStatus::Viewed); }
  void OnAbortButtonClick() { Close(AdStatus::Aborted); }
  void OnFailButtonClick() { Close(AdStatus::Failed); }

private:
  void Close(AdStatus status) {
    result.Status = status;
    Destroy();
  }
};
REFLECT(EditorAdWindow, ui::Window, AdType, Placement, OnViewButtonClick, OnAbortButtonClick, OnFailButtonClick)

Task<AdResult> PlayInWindow(AdType type, std::string placement) {
  auto window = ui::Make<EditorAdWindow>(type, std::move(placement));
  window->SetActive(true);
  co_await window->WhenDestroyed();
  co_return window->result;
}

}  // namespace

SERVICE(AdProvider, [] {
  auto provider = std::make_shared<AdProvider>();
  if (Find<ui::WindowManager>()) provider->Play = PlayInWindow;
  return provider;
})

}  // namespace ads
