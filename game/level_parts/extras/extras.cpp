/*
 * Holds what the extras beside the picture share: the ticket flag of their models, the making of
 * their views, the giving of rewards and the reports. A reward given during painting first gets a
 * bar in the counters and a delayed flight to it, and is then credited without waiting for either.
 * Both kinds of report need a level that is being played and otherwise do nothing.
 */
#include "game/level_parts/extras/extras.h"

#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/model/reward_kinds.h"
#include "game/paint_screen/level.h"
#include "game/platform/asset_service.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/motion/flight.h"

namespace level_parts {

REFLECT(ExtraItem, Context, HasAdTicket)

ExtraItem::ExtraItem(std::string adPlacementId) {
  auto update = [this, id = std::move(adPlacementId)] { HasAdTicket = Get<ads::AdsController>().TakesTicket(id); };
  tickets =
      Get<model::ResourcesController>().GetResource(model::ResourceType::AdTicket).Amount.OnChange.Subscribe(update);
  // The subscription only tells of changes, so the first value has to be set by hand.
  update();
}

Node& ShowExtra(paint_screen::Level& level, const std::string& view, const std::shared_ptr<ExtraItem>& item,
                std::string_view panel) {
  auto& node = level.AddItem(panel, view);
  node.Add<ItemDataContext>()->SetContext(item);
  return node;
}

// The counters at the top of the screen.
struct RewardCounters : paint_screen::LevelPart {
  std::shared_ptr<rewards::GameResourcesPanel> panel = std::make_shared<rewards::GameResourcesPanel>();
  explicit RewardCounters(paint_screen::Level& level) {
    level.AddItem("TopProgress", "UI/Extras/Counters").Add<ItemDataContext>()->SetContext(panel);
  }
  Task<> Fly(Vec3 from, std::shared_ptr<model::RewardDef> reward, std::string target) {
    co_await DelayReal(.35);  // it has come
    ui::FlyReward(from, *reward, {}, target);
  }
};
LEVEL_PART(RewardCounters, After("Palette"))

void Give(const model::RewardDef& reward, model::ResourceChangedReason reason) {
  if (auto* resource = dynamic_cast<const model::ResourceRewardDef*>(&reward))
    Get<model::ResourcesController>().Add(resource->ResourceType, resource->Amount, reason, true);
  else Get<model::RewardsController>().Apply(reward, reason);
}

void GiveBesidePicture(paint_screen::Level& level, Vec3 from, const model::RewardDef& reward,
                       model::ResourceChangedReason reason) {
  // Only resources and boosters get a counter; other rewards are given without a flight.
  bool isCounted =
      dynamic_cast<const model::ResourceRewardDef*>(&reward) || dynamic_cast<const play::BoosterRewardDef*>(&reward);
  // An amount of zero must not get further, as the pace below divides by it.
  if (isCounted && reward.GetAmount() > 0) {
    auto& counters = level.Get<RewardCounters>();
    counters.panel->AddRewardBar(&reward);
    // The bar that was just added is the last one, and its id tells the flight where to land.
    auto target = counters.panel->Bars[counters.panel->Bars.Count() - 1]->TargetId.Value();
    // The flight starts after a delay, when the caller's reward may be gone, so it takes a clone.
    Detach(counters.Fly(from, Clone(reward), target));
    // Up to 8 units take 100 ms each, larger amounts share about 800 ms: 40 units take 20 ms each.
    // Above 800 the integer division gives 0.
    Emit(rewards::OnResourceRewardingRun{.UnitType = reward.GetRewardType(),
                                         .Amount = reward.GetAmount(),
                                         .MiliSecPerUnit = std::min(100, 800 / reward.GetAmount()),
                                         .MiliSecBefore = 1100,
                                         .MiliSecAfter = 900});
  }
  Give(reward, reason);
}

struct ExtraEvent {};  // all that it tells is given with it
REFLECT(ExtraEvent, void)

void SendExtraEvent(const std::string& id, const std::string& token, analytics::EventParams more) {
  auto* playing = Get<play::LobbyController>().GetPlayingLevel();
  if (!playing) return;
  auto& def = playing->Level.Def;
  // The keys set from here on replace entries of the same name in `more`.
  more["LevelId"] = def.Id;
  more["LevelSize"] = EnumName(def.GetSize());
  more["LevelQuality"] = std::int64_t{def.Quality};
  more["ModeType"] = playing->Mode->GameModeType();
  more["IsReplaying"] = playing->IsReplaying;
  more["IsContinued"] = playing->IsContinuing;
  analytics::Send(ExtraEvent(), {.Id = id, .More = std::move(more), .Attribution = {.Token = token}});
}

void TellAtEnd(const analytics::EventParams& counters) {
  auto* playing = Get<play::LobbyController>().GetPlayingLevel();
  if (!playing) return;
  // A name that is already there gets the new value, so the last one told counts.
  for (auto& [name, value] : counters) playing->LaunchParams[name] = value;
}

}  // namespace level_parts
