#include "game/model/restrictions.h"
#include "game/model/values.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"

// What content asks about the picture on the screen. Without one nothing of it holds.
namespace paint_screen {

using model::RestrictionDef;

static Level* OpenLevel() { return Get<play::LobbyController>().GetLevel(); }

struct IsBoosterInGameRestrictionDef : RestrictionDef {
  play::BoosterType BoosterType{};
  bool IsPasses() const override { return OpenLevel() && OpenLevel()->Boosters.Get(BoosterType); }
};
REFLECT(IsBoosterInGameRestrictionDef, RestrictionDef, BoosterType)

struct PaintCompletionPercentRestrictionDef : RestrictionDef {
  model::IntValue Percent;  // more than this is painted
  bool IsPasses() const override {
    auto* level = OpenLevel();
    return level && level->Image.PaintedPart() * 100 > static_cast<float>(model::Read(Percent));
  }
};
REFLECT(PaintCompletionPercentRestrictionDef, RestrictionDef, Percent)

}  // namespace paint_screen
