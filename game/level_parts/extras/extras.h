#pragma once
#include "game/analytics/analytics.h"
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/model/rewards.h"
#include "game/play/booster_model.h"
#include "game/rewards/hud_bars.h"

// What flask, gift and bottle have in common: they stand beside the picture, and a ticket or an ad helps.
namespace level_parts {

// What is in the bottle, and how often it was emptied.
struct LevelBoostersData {
  int CurrentCoins = 0, ClaimsCount = 0;
};

// The model of one, which its view follows. It ends with the level; what still flies may hold it longer.
struct ExtraItem : Context {
  Property<bool> HasAdTicket;
  explicit ExtraItem(std::string adPlacementId);

private:
  Subscription tickets;
};

// Makes its view, in the column at the left of the picture or on another panel.
Node& ShowExtra(paint_screen::Level& level, const std::string& view, const std::shared_ptr<ExtraItem>& item,
                std::string_view panel = "LeftItems");

// The definition of an extra if the player may have it now, else null.
template <class Def>
std::shared_ptr<Def> FindExtra(play::BoosterType type) {
  auto def = std::dynamic_pointer_cast<Def>(Get<play::BoostersDef>().Find(type));
  return def && play::CanShow(*def) ? def : nullptr;
}

// Also above what the player can hold: he gets what he was shown.
void Give(const model::RewardDef& reward, model::ResourceChangedReason reason);
// Gives a reward while a picture is painted. It flies to a counter, which comes for it and goes.
void GiveBesidePicture(paint_screen::Level& level, engine::Vec3 from, const model::RewardDef& reward,
                       model::ResourceChangedReason reason);

// A report about the picture that is painted; `more` is about the extra. The token is its name for attribution.
void SendExtraEvent(const std::string& id, const std::string& token, analytics::EventParams more);
// Told with the end of the picture.
void TellAtEnd(const analytics::EventParams& counters);

}  // namespace level_parts
