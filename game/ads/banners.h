#pragma once
#include "game/ads/placements.h"

// Ads that leave the game in sight: a strip at the edge of the screen, an icon that one hears, a poster in a scene. On
// the desktop they are pictures of our own.
namespace ads {

// At a corner or edge of the screen, as content sets it.
class Poster {
public:
  ~Poster() { Hide(); }
  void Show(const std::string& view, const AdBannerDef& banner);
  void Hide();
  Node* Object() const { return object.Get(); }

private:
  Ref<Node> object;
};

class BannerProvider {
public:
  Event<> BannerStateChanged, BannerLoaded;  // it has come or gone; it shows another ad
  Event<> BannerClicked;

  void SetBanner(const AdBannerDef* banner);  // null: none. The same one again changes nothing
  const std::string& CurrentBanner() const { return current; }
  bool IsBannerVisible() const { return !current.empty(); }
  Vec2 GetBannerSize() const { return poster.Object() ? poster.Object()->Size() : Vec2(); }
  AdBannerPosition GetBannerPosition() const { return position; }

private:
  Task<> Load(int turn);
  std::string current;
  AdBannerPosition position{};
  Poster poster;
  int turns = 0;

public:
  Scope scope;
};

class AudioBannerProvider {
public:
  bool ShowAudioAd(const AdBannerDef& banner);  // false while another one plays
  void HideAudioAd();

private:
  Task<> Play(int turn);
  Poster poster;
  int turns = 0;

public:
  Scope scope;
};

// A poster in a scene. It is in sight while its placement may be shown.
struct ImmersiveBanner : Component {
  std::string Placement;
  Ref<Node> Surface;

  void OnEnable() override;
  void OnDisable() override;
  void OnPointerClick(PointerEvent& event) override;
};

class ImmersiveBannerProvider {
public:
  using Banner = Event<const std::string&>;  // the placement
  Banner OnBannerShow, OnBannerHide, OnBannerLoad;

  void RegisterBannerPlacement(ImmersiveBanner& banner);
  void UnregisterBannerPlacement(ImmersiveBanner& banner);
  void UpdatePlacements();

private:
  void Update(ImmersiveBanner& banner);
  Task<> Load();
  std::vector<ImmersiveBanner*> banners;
  bool isLoading = false;

public:
  Scope scope;
};

// What may be shown now, by the restrictions of content.
void UpdateBanners();
bool ShowAudioAd(std::string_view id);

}  // namespace ads
