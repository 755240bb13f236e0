/*
 * Shows the three kinds of banner and imitates their loads with timers. The lists in AdsDef are
 * searched for the first entry that is enabled and passes its restrictions, and BannerProvider or
 * AudioBannerProvider puts it on screen through a Poster. Scene banners register themselves when
 * enabled and are shown or hidden by their placement's restrictions. Delayed work carries the turn
 * number it began with and gives up if that has changed. UpdateBanners applies the restrictions
 * anew at start and on QuitCore; between those, a change shows once something calls for an update.
 */
#include "game/ads/banners.h"

#include "engine/ui/pointers.h"
#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/platform/asset_service.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window_manager.h"

namespace ads {

REFLECT(ImmersiveBanner, Component, Placement, Surface)
SERVICE(BannerProvider)
SERVICE(AudioBannerProvider)
SERVICE(ImmersiveBannerProvider)

namespace {

// The strip and the scene banners share ReloadTime. A CycleSkipTimeout shorter than it would end a
// banner's turn before its first load.
constexpr float ReloadTime = 2, AudioAdTime = 20;  // seconds
constexpr int SmallestIcon = 70;

struct AdBannerViewEvent {
  AdType Type{};
  std::string PlacementId;
  int Counter = 0;
  std::string Status;
};
REFLECT(AdBannerViewEvent, void, Type, PlacementId, Counter, Status)

void ReportClick(AdType type, const std::string& placement) {
  // For banners Counter holds clicks. It is raised before sending, so the first click is reported
  // as 1.
  auto& view = Get<AdsData>().GetPlacementData(placement);
  analytics::Send(AdBannerViewEvent{type, placement, ++view.Counter, "Click"});
}

// Fractions of the parent, with {0, 0} at the bottom left. A value outside the enum throws.
Vec2 AnchorOf(AdBannerPosition position) {
  switch (position) {
    case AdBannerPosition::TopLeft: return {0, 1};
    case AdBannerPosition::TopCenter: return {.5f, 1};
    case AdBannerPosition::TopRight: return {1, 1};
    case AdBannerPosition::Centered: return {.5f, .5f};
    case AdBannerPosition::CenterLeft: return {0, .5f};
    case AdBannerPosition::CenterRight: return {1, .5f};
    case AdBannerPosition::BottomLeft: return {0, 0};
    case AdBannerPosition::BottomCenter: return {.5f, 0};
    case AdBannerPosition::BottomRight: return {1, 0};
  }
  throw std::out_of_range("position");
}

template <class List>
const AdBannerDef* FirstAllowed(const List& banners, std::string_view id = {}) {
  // The order in content is the priority, and an empty id matches any banner. The result points
  // into the list, so it holds until that list changes.
  auto found = std::ranges::find_if(banners, [&](auto& banner) {
    return banner.IsEnabled && (id.empty() || banner.Id == id) && IsPasses(banner.Restrictions);
  });
  return found == banners.end() ? nullptr : &*found;
}

}  // namespace

void Poster::Show(const std::string& view, const AdBannerDef& banner) {
  Hide();
  auto* windows = Find<ui::WindowManager>();
  // Without a window manager nothing is drawn and Object stays null, but BannerProvider still
  // counts its banner as visible.
  if (!windows) return;
  object = &platform::AssetService::GetAssetInstanceSync(view, &windows->Parent());
  auto anchors = object->RectAnchors();
  // Anchor and pivot are the same point, so at TopRight the poster's own top right corner lies on
  // that of the parent, and the offsets move it from there.
  anchors.Min = anchors.Max = anchors.Pivot = AnchorOf(banner.Position);
  anchors.Position = {static_cast<float>(Read(banner.OffsetX)), static_cast<float>(Read(banner.OffsetY))};
  // SizeX decides for both: at 0 the view keeps the size it came with.
  if (banner.SizeX > 0) anchors.Size = {static_cast<float>(banner.SizeX), static_cast<float>(banner.SizeY)};
  object->SetRectAnchors(anchors);
}
void Poster::Hide() {
  if (object) object->Destroy();
  object = nullptr;
}

struct BannerPoster : Component {
  void OnPointerClick(PointerEvent&) override {
    auto& banners = Container::Get<BannerProvider>();
    ReportClick(AdType::Banner, banners.CurrentBanner());
    banners.BannerClicked();
  }
};
REFLECT(BannerPoster, Component)

void BannerProvider::SetBanner(const AdBannerDef* banner) {
  std::string id = banner ? banner->Id : "";
  // Compared by id, so a banner whose definition has changed under the same id is not drawn again.
  if (id == current) return;
  Console::Log("SetBanner " + (id.empty() ? "null" : id));
  poster.Hide();
  if (banner) poster.Show("UI/EditorAdBanner/EditorAdBanner", *banner);
  current = id;
  if (banner) position = banner->Position;
  // Outdates the load loop of the previous banner, and must come before the new loop takes its
  // number. The state is complete before the event, since listeners ask IsBannerVisible.
  ++turns;
  if (banner) Detach(Load(turns));
  BannerStateChanged();
}
Task<> BannerProvider::Load(int turn) {
  for (;;) {
    // The wait comes first, so a new banner reports its first load after two seconds. An outdated
    // loop ends at its next waking without reporting.
    co_await Delay(ReloadTime);
    if (turn != turns) co_return;
    BannerLoaded();
  }
}

bool AudioBannerProvider::ShowAudioAd(const AdBannerDef& banner) {
  if (poster.Object()) return false;
  auto icon = banner;
  // The icon is square and SizeY is ignored: a SizeX of 0 gives 70, one of 100 stays 100.
  icon.SizeX = icon.SizeY = std::max(banner.SizeX, SmallestIcon);
  poster.Show("UI/EditorAdBanner/AudioBanner", icon);
  Detach(Play(++turns));
  return true;
}
Task<> AudioBannerProvider::Play(int turn) {
  ui::SoundManager::PlayEffect("notification", ui::SoundChannelType::UI);
  co_await Delay(AudioAdTime);
  if (turn == turns) HideAudioAd();
}
void AudioBannerProvider::HideAudioAd() {
  // Outdates the pending wait in Play, which could otherwise hide a later ad before its 20 seconds
  // are over.
  ++turns;
  poster.Hide();
}

void ImmersiveBanner::OnEnable() {  // a view that is shown alone has no player
  if (Container::Find<AdsData>()) Container::Get<ImmersiveBannerProvider>().RegisterBannerPlacement(*this);
}
void ImmersiveBanner::OnDisable() {
  // The provider may be gone by now, and then there is no list to leave.
  if (auto* provider = Container::Find<ImmersiveBannerProvider>()) provider->UnregisterBannerPlacement(*this);
}
void ImmersiveBanner::OnPointerClick(PointerEvent&) { ReportClick(AdType::Immersive, Placement); }

void ImmersiveBannerProvider::RegisterBannerPlacement(ImmersiveBanner& banner) {
  if (!std::ranges::count(banners, &banner)) banners.push_back(&banner);
  Update(banner);
  // One loop serves all scene banners, and the flag keeps a second registration from starting
  // another.
  if (!std::exchange(isLoading, true)) Detach(Load());
}
void ImmersiveBannerProvider::UnregisterBannerPlacement(ImmersiveBanner& banner) { std::erase(banners, &banner); }
void ImmersiveBannerProvider::UpdatePlacements() {
  for (auto* banner : std::vector(banners)) Update(*banner);
}

// One that nobody has placed stays out of sight.
void ImmersiveBannerProvider::Update(ImmersiveBanner& banner) {
  auto* placement = Get<AdsDef>().GetPlacementDef(banner.Placement);
  bool passes = placement && placement->IsPasses();
  // Events go out on a change alone, so repeated updates do not announce the same state twice.
  if (passes == banner.Surface->IsActiveSelf()) return;
  banner.Surface->SetActive(passes);
  (passes ? OnBannerShow : OnBannerHide)(banner.Placement);
}

Task<> ImmersiveBannerProvider::Load() {
  while (!banners.empty()) {
    co_await Delay(ReloadTime);
    // Handlers may change the list, so a copy is walked, and each banner is looked up again before
    // it is touched in case it has been unregistered meanwhile.
    for (auto* banner : std::vector(banners))
      if (std::ranges::count(banners, banner) && banner->Surface->IsActiveSelf()) OnBannerLoad(banner->Placement);
  }
  // The loop ends once a wait finds no banners; clearing the flag lets the next registration start
  // it again.
  isLoading = false;
}

void UpdateBanners() {
  // If no banner is allowed this passes null, which takes the present one away.
  Get<BannerProvider>().SetBanner(FirstAllowed(Get<AdsDef>().Banners));
  Get<ImmersiveBannerProvider>().UpdatePlacements();
}

// False when no allowed banner has this id, or when another icon is still on screen.
bool ShowAudioAd(std::string_view id) {
  auto* banner = FirstAllowed(Get<AdsDef>().AudioBanners, id);
  return banner && Get<AudioBannerProvider>().ShowAudioAd(*banner);
}

AT(Init, After("MainScreen"), "Banners", UpdateBanners)
AT(QuitCore, "Banners", UpdateBanners)

struct UpdateBannerActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Обновить состояние банера"; }
  // Renews the strip alone; scene banners keep their state, unlike in UpdateBanners.
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    Get<BannerProvider>().SetBanner(FirstAllowed(Get<AdsDef>().Banners));
    co_return model::ActionResult::Completed;
  }
};
REFLECT(UpdateBannerActionDef, model::ActionDef)

}  // namespace ads
