/*
 * Lets a picture earn points for the running colour week while it is painted. The part takes hold
 * of the week when the level is made, and Restore brings back the points settled at an earlier
 * opening. Start then marks the pots that count and compares their regions with those points, so
 * Restore has to come first. Each painted region is shown as a find, but the week gets its points
 * only when the picture is completed.
 */
#include "game/analytics/resources.h"
#include "game/events/colour_week/colour_week.h"
#include "game/paint_screen/finds.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/palette_view.h"
#include "game/paint_screen/saving.h"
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
  // Only reports the points. CompleteLevel has added them to the score before, and adding them
  // here would count them twice.
  void Apply(const CascadePaintRewardDef& reward, model::ResourceChangedReason reason) override {
    analytics::TrackReceive("CascadeColor", reward.Amount, reason);
  }
};
REWARD_APPLIER(CascadePaintRewardApplier)

std::string IconOf(const std::shared_ptr<CascadeEventData>& week) {
  return week ? "Icons/Rewards/" + std::string(NameOf(week->Palette())) + "CascadePaint" : "";
}

struct CascadeGameFeatureSave {
  std::string EventId;
  int TotalPoints = 0;
};
REFLECT(CascadeGameFeatureSave, void, EventId, TotalPoints)

// Marks the pots whose paint counts. How much a picture brings is settled when it is first opened in that week: what
// was found stays found, however often it is left.
struct CascadeGameFeature : paint_screen::LevelPart, paint_screen::IGameRewardProvider, painting::IGameFeatureSaver {
  paint_screen::Level& level;
  // Has to stand before finds, since members are set up in this order and the constructor reads
  // week for the icon of finds.
  std::shared_ptr<CascadeEventData> week = FindColourWeek();  // kept, should it end meanwhile
  paint_screen::Finds finds;
  std::set<int> colours;
  int totalPoints = 0;
  Subscription painting;

  explicit CascadeGameFeature(paint_screen::Level& level) : level(level), finds(level, IconOf(week)) {
    // The saver is registered only with a week, which is why Save and Restore use week without
    // asking.
    if (week) level.Get<paint_screen::Saving>().Saver.RegisterFeatureSaver(*this);
  }

  Task<> Start() override {
    if (!week) co_return;
    if (std::ranges::count(week->CompletedLevels, level.Def.Id) > 0) {
      // Drops points that Restore may have brought, so that a picture that has counted shows no
      // reward again.
      totalPoints = 0;
      co_return;
    }
    int left = 0;
    for (auto* item : level.Image.Palette().Items()) {
      if (Get<CascadeDef>().DefineColorPalette(item->Color) != week->Palette()) continue;
      item->FrameSprite = IconOf(week);
      if (auto* cell = level.Palette.Find(item->Id)) cell->Show(*item);
      colours.insert(item->Id);
      left += item->Amount;
    }
    // A picture that had 12 regions when first opened and has 5 now keeps 12, and 7 are shown as
    // found already.
    totalPoints = std::max(totalPoints, left);
    finds.Show(totalPoints - left);
    painting = level.Image.OnFragmentPainted.Subscribe([this](painting::DrawingSegment* segment) {
      if (colours.contains(segment->ColorId)) finds.Take(*segment, 1);
    });
  }
  void OnGameEnded(paint_screen::GameEndReason reason) override {
    // The list is asked again because CompleteLevel adds to it: a second end of the same picture
    // must not bring points twice.
    if (reason != paint_screen::GameEndReason::LevelCompleted || !week ||
        std::ranges::count(week->CompletedLevels, level.Def.Id) > 0)
      return;
    week->CompleteLevel(level.Def.Id, totalPoints);
    auto* mode = Get<play::LobbyController>().GetGameMode();
    Get<model::RewardsController>().ApplyAll(GetMidgameRewards(), model::ResourceChangedReason::LevelCompleted,
                                             mode ? mode->GameModeType() : "");
  }
  std::string FeatureName() const override { return "ColourWeek"; }
  std::string Save() override { return Write(CascadeGameFeatureSave{week->RecordDef->Id, totalPoints}); }
  void Restore(const std::optional<std::string>& data) override {
    if (!data) return;
    CascadeGameFeatureSave save;
    try {
      Fill(save, ParseJson(*data));
    } catch (const std::exception& error) {  // the picture matters more
      return Console::Log("[ColourWeek] can't be read: " + std::string(error.what()));
    }
    // Points settled under another event's Id are left out, and Start counts the regions anew.
    if (save.EventId == week->RecordDef->Id) totalPoints = save.TotalPoints;
  }
  model::Rewards GetMidgameRewards() override {
    // Also the way out when there is no week, as totalPoints then stays 0 and week isn't touched
    // below.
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
