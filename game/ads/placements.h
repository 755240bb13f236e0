#pragma once
#include <optional>

#include "game/model/restrictions.h"
#include "game/model/rewards.h"
#include "game/model/values.h"

// Where in the game an ad can be watched, what it gives, and what the player has seen. Times are seconds of UTC.
namespace ads {

enum class AdType { RewardedVideo, Interstitial, AppOpen, AudioIcon, Immersive, Banner };

struct AdLimitDef {
  model::IntValue Count;   // after so many views
  model::IntValue Period;  // the placement is closed for so many seconds
};

struct AdPlacementDef {
  std::string Id;
  AdType Type{};
  model::Restrictions Restrictions;
  model::Rewards Rewards;
  std::optional<AdLimitDef> Limit;
  std::vector<std::string> Cooldowns;  // each view uses them, and none may be locked
  bool IsWorthTicket = false;          // the player asks for it, and what it brings costs as much as a ticket
  bool IsPasses() const { return model::IsPasses(Restrictions); }
};

enum class AdBannerPosition {
  TopLeft,
  TopCenter,
  TopRight,
  Centered,
  CenterLeft,
  CenterRight,
  BottomLeft,
  BottomCenter,
  BottomRight
};

struct AdBannerDef {
  bool IsEnabled = false;
  std::string Id;
  AdBannerPosition Position{};
  int SizeX = 0, SizeY = 0;
  model::IntValue OffsetX, OffsetY;
  bool IsTransparent = false, IsAdaptive = false;
  model::Restrictions Restrictions;
};

struct AdsDef {
  int RewardedVideoDayTarget = 0;  // so many on the first day are worth a report
  std::vector<AdPlacementDef> Placements;
  std::vector<AdBannerDef> Banners, AudioBanners;  // the first that may be shown is
  const AdPlacementDef* GetPlacementDef(std::string_view id) const;
  int GetAmount(std::string_view placementId) const;  // of what an ad there brings
};

struct AdPlacementData {
  std::string PlacementId;
  std::int64_t UnlockTime = -1;  // of its limit
  int Counter = 0;               // views since it was last closed; of banners: clicks
  int ShowCounter = 0;           // how often it was offered; of banners: loads in this cycle
  std::int64_t LastViewTime = -1;
};

struct AdsData {
  std::vector<AdPlacementData> Placements;
  int NumViewedRewardedVideo = 0, NumViewedInterstitial = 0;                      // the second: all other kinds
  int NumViewedRewardedVideoPerSession = 0, NumViewedInterstitialPerSession = 0;  // since the start
  AdPlacementData* FindPlacementData(std::string_view id);
  AdPlacementData& GetPlacementData(const std::string& id);  // a new one, if there is none
  int GetStatPerSession(AdType type) const;
};

}  // namespace ads
