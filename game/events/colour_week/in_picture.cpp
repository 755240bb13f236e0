#include "game/analytics/resources.h"
#include "game/events/colour_week/colour_week.h"
#include "game/paint_screen/finds.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/palette_view.h"
#include "game/play/lobby/lobby_controller.h"

namespace events {
namespace {

// The points of one picture, as its chest shows them. The week has them already.
struct CascadePaintRewardDef : model::RewardDef {
  std::string Color;
  std::string GetDefaultIconName() const override { return Color + "CascadePaint"; }
};
REFLECT(CascadePaintRewardDef, model::RewardDef, Color)

struct CascadePaintRewardApplier : model::RewardApplier<CascadePaintRewardDef> {
  void Apply(const CascadePaintRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive("CascadeColor", reward.Amount, reason);
  }
};
REWARD_APPLIER(CascadePaintRewardApplier)

std::string IconOf(const std::shared_ptr<CascadeEventData>& week) {
  return week ? "Icons/Rewards/" + std::string(NameOf(week->Palette())) + "CascadePaint" : "";
}

// Marks the pots whose paint counts. How much a picture brings is settled when it opens.
struct CascadeGameFeature : paint_screen::LevelPart, paint_screen::IGameRewardProvider {
  paint_screen::Level& level;
  std::shared_ptr<CascadeEventData> week = FindColourWeek();  // kept, should it end meanwhile
  paint_screen::Finds finds;
  std::set<int> colours;
  int totalPoints = 0;
  Subscription painting;

  explicit CascadeGameFeature(paint_screen::Level& level) : level(level), finds(level, IconOf(week)) {}

  Task<> Start() override {
    if (!week || std::ranges::count(week->CompletedLevels, level.Def.Id) > 0) co_return;
    for (auto* item : level.Image.Palette().Items()) {
      if (Get<CascadeDef>().DefineColorPalette(item->Color) != week->Palette()) continue;
      item->FrameSprite = IconOf(week);
      if (auto* cell = level.Palette.Find(item->Id)) cell->Show(*item);
      colours.insert(item->Id);
      totalPoints += item->Amount;
    }
    painting = level.Image.OnFragmentPainted.Subscribe([this](painting::DrawingSegment* segment) {
      if (colours.contains(segment->ColorId)) finds.Take(*segment, 1);
    });
  }
  void OnGameEnded(paint_screen::GameEndReason reason) override {
    if (reason != paint_screen::GameEndReason::LevelCompleted || !week ||
        std::ranges::count(week->CompletedLevels, level.Def.Id) > 0)
      return;
    week->CompleteLevel(level.Def.Id, totalPoints);
    auto* mode = Get<play::LobbyController>().GetGameMode();
    Get<model::RewardsController>().ApplyAll(GetMidgameRewards(), model::ResourceChangedReason::LevelCompleted,
                                             mode ? mode->GameModeType() : "");
  }
  model::Rewards GetMidgameRewards() override {
    if (totalPoints == 0) return {};
    auto reward = std::make_shared<CascadePaintRewardDef>();
    reward->Amount = totalPoints;
    reward->Color = NameOf(week->Palette());
    return {reward};
  }
  std::vector<paint_screen::GameRewardItem> GetRewards() override {
    std::vector<paint_screen::GameRewardItem> items;
    for (auto& reward : GetMidgameRewards()) items.push_back(paint_screen::MakeCard(reward));
    return items;
  }
};
LEVEL_PART(CascadeGameFeature, After("EventRewards"))

}  // namespace
}  // namespace events
