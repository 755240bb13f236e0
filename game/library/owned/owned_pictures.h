#pragma once
#include "game/analytics/resources.h"
#include "game/library/library_game_mode.h"

// Pictures that the player owns: won, from a pack, on a strip. They cost nothing and pay the first time. Whoever has
// some says what makes them its own; they are chosen and painted like all others:
//
//   cards.Set(*View, [](auto& card) {
//     return std::make_shared<OwnedPictureMode>(Get<RewardedLevelsController>(), card.Data.Def, wayBack);
//   });
//
// Afterwards the library opens as wayBack says; without one the player is back where the picture was tapped.
namespace library {

struct OwnedPictures {
  virtual ~OwnedPictures() = default;
  virtual std::string GameModeType() const = 0;  // "RewardedLevel", "PremiumPack": reports and conditions know it
  virtual bool NeedToShowAd() const { return false; }
  virtual model::Reward GetReward() const = 0;  // of each finished one, beside its own
  virtual model::ResourceChangedReason GetReason() const { return model::ResourceChangedReason::LevelCompleted; }
  virtual bool IsCompleted(const std::string& levelId) const = 0;
  virtual void CompleteLevel(const std::string& levelId) = 0;
};

class OwnedPictureMode : public play::IGameMode {
public:
  OwnedPictureMode(OwnedPictures& owned, model::LevelDef level, PineConfigurator wayBack = {},
                   analytics::EventParams params = {});

  std::string GameModeType() const override { return owned.GameModeType(); }
  const model::LevelDef& GetDef() const override { return level; }
  bool NeedToShowAd() const override { return owned.NeedToShowAd(); }
  bool IsAlreadyCompleted() const override { return isAlreadyCompleted; }
  model::Rewards GetExpectedRewards() const override { return rewards; }
  std::shared_ptr<play::EndGameResult> EndGame(bool isCompleted) override;
  analytics::EventParams GetEventParams() const override { return params; }

private:
  model::Rewards CalculateRewards() const;
  OwnedPictures& owned;
  const model::LevelDef level;
  const PineConfigurator wayBack;
  const analytics::EventParams params;
  const bool isAlreadyCompleted;
  const model::Rewards rewards;  // drawn once: the player gets what was shown
};

// Content names a picture by its id alone: this adds what follows from the picture.
void FillIn(model::LevelDef& level);

// What the player has made of them.
void LoadProgress(std::vector<play::LevelDataExt>& levels, const OwnedPictures& owned);

}  // namespace library
