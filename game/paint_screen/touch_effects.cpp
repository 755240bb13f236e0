#include "engine/motion/tween.h"
#include "game/paint_screen/effects.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/play/tool.h"

namespace paint_screen {

namespace {

// Paint splashes from the finger; a number that is not the chosen one shakes, together with its pan.
struct TouchEffects : LevelPart {
  static constexpr float NumberShake = .08f;  // in the world
  Subscription painted, wrong;
  Tween shaking;

  explicit TouchEffects(Level& level) {
    painted = level.Finger.Painted.Subscribe([&level](Vec3 at) {
      TouchEffect::Play(level.Effects, at, level.Image.PaintedSegments().back()->Segment->Color);
    });
    wrong = level.Finger.WrongColorTouched.Subscribe([this, &level](painting::DrawingSegment* segment) {
      level.Palette.Shake(segment->ColorId);
      shaking.Complete();
      Vec3 by{NumberShake / segment->Object().WorldScale().x, 0, 0};
      shaking = Tween::Punch(segment->Segment->Text->Object(), by, .35f, 3);
    });
  }
};
LEVEL_PART(TouchEffects, After("Finish"))

}  // namespace

}  // namespace paint_screen
