/*
 * Decides when banners and an audio ad accompany a picture, and shows an ad after it. One part has
 * the banners updated when windows, tutorials or the banner cycle change, when a good share is
 * painted and when the game ends; it also moves the palette and the mascot out of a banner's way.
 * The other part starts an audio ad past the half and hides it at the end.
 */
#include "game/ads/ads_controller.h"
#include "game/ads/banner_show_cycle.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/platform/asset_service.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/mascot/mascot.h"
#include "game/ui/windows/history_window_manager.h"

// Banners beside a picture that is being painted, as content allows them.
namespace paint_screen {
namespace {

using ads::AdBannerPosition, ads::AudioBannerProvider, ads::BannerProvider, ads::BannerShowCycleController;
using ads::ShowAdTask, ads::ShowAudioAd, ads::UpdateBanners;

struct CoreAds : LevelPart {
  Level& level;
  std::vector<Subscription> listening;
  bool isShown = false;  // for those who have painted a good part
  bool hasRoom = false;

  explicit CoreAds(Level& level) : level(level) {
    // Hung beside "LeftItems", under the same parent, not into that panel.
    platform::AssetService::GetAssetInstanceSync("UI/EditorAdBanner/ImmersiveBanner",
                                                 level.Panel("LeftItems").Parent());
    listening.push_back(Get<BannerProvider>().BannerStateChanged.Subscribe([this] { MakeRoom(); }));
    listening.push_back(Get<ui::HistoryWindowManager>().HistoryChanged.Subscribe(UpdateBanners));
    if (auto* tutorials = Find<ui::ITutorialController>())
      listening.push_back(tutorials->Playing.OnChange().Subscribe([](bool) { UpdateBanners(); }));
    listening.push_back(Get<BannerShowCycleController>().CycleChanged.Subscribe(UpdateBanners));
    listening.push_back(level.Image.OnFragmentPainted.Subscribe([this](auto*) {
      // PaintedPart is a share of 1, so .3 is not enough and .31 is. After the first time, further
      // regions don't ask for an update from here.
      if (isShown || this->level.Image.PaintedPart() * 100 <= 30) return;
      isShown = true;
      UpdateBanners();
    }));
  }
  Task<> Start() override {
    // Detached, because the next part waits for this Start and would otherwise be held up for the
    // whole second.
    Detach(UpdateSoon());
    co_return;
  }
  Task<> UpdateSoon() {
    co_await Delay(1);
    // What was set before this second is up is forgotten; the next region painted beyond 30
    // percent sets it again.
    isShown = false;
    UpdateBanners();
  }
  // From the first banner on, its corner stays free: the palette gives way, and whoever speaks at the left steps aside.
  void MakeRoom() {
    constexpr float Aside = 200;
    auto& banners = Get<BannerProvider>();
    if (!banners.IsBannerVisible() || banners.GetBannerPosition() != AdBannerPosition::BottomLeft) return;
    // Comes after the check of the position, so a banner elsewhere doesn't use up the one time.
    // Later changes of the banner don't push the palette again.
    if (std::exchange(hasRoom, true)) return;
    Get<ui::IMascot>().ApplyModification(
        std::make_shared<ui::PositionMascotModification>(ui::MascotAlignment::Left, Aside));
    auto& palette = level.Palette.Object();
    // Anchors are shares of the parent: a banner 320 wide in a parent of 1600 gives .2, and the
    // palette's left edge slides from 0 to .2 while its right edge stays.
    float share = banners.GetBannerSize().x / palette.Parent()->Size().x;
    Tween::Value(palette, 0.f, share, .3f, [&palette](float part) {
      auto rect = palette.RectAnchors();
      rect.Min.x = part;
      palette.SetRectAnchors(rect);
    });
  }
  void OnGameEnded(GameEndReason) override {
    UpdateBanners();
    // Modifications are removed only if MakeRoom has added one here.
    if (std::exchange(hasRoom, false)) Get<ui::IMascot>().RemoveModifications();
  }
};
LEVEL_PART(CoreAds, After("TouchEffects"))

struct CoreAudioAds : LevelPart {
  Subscription painted;
  bool isShown = false;

  explicit CoreAudioAds(Level& level) {
    painted = level.Image.OnFragmentPainted.Subscribe([this, &level](auto*) {
      if (!isShown && level.Image.PaintedPart() > .5f) {
        // Set before the ad is asked for; it keeps later regions from asking again and tells
        // OnGameEnded that there is something to hide.
        isShown = true;
        ShowAudioAd("AudioCoreBanner");
      }
    });
  }
  void OnGameEnded(GameEndReason) override {
    // Ends first, so that no region painted from now on can start an ad after the hiding.
    painted.End();
    if (isShown) Get<AudioBannerProvider>().HideAudioAd();
  }
};
LEVEL_PART(CoreAudioAds, After("TouchEffects"))

// After a picture, also after one that was left: behind the curtain, before the player is back.
AT(QuitCore, Before("Location"), "Ad after a picture",
   [] { return ShowAdTask(Get<play::LobbyDef>().EndLevelPlacementId); })

}  // namespace
}  // namespace paint_screen
