#include "game/paint_screen/level.h"
#include "game/painting/replay_recorder.h"

namespace paint_screen {

namespace {

// A finished picture is painted again before the player's eyes, until a touch ends it.
struct Replay : LevelPart {
  static constexpr float Duration = 4;
  Level& level;
  std::optional<painting::ReplayRecorder> recorder;
  Subscription shown, touched;

  explicit Replay(Level& level) : level(level) {}
  Task<> Start() override {
    recorder.emplace(level.Image);
    shown = level.IsShown.Subscribe([this] { Detach(recorder->Play(Duration)); });
    touched = level.Controller.OnAnyActionEvent.Subscribe([this] {
      if (level.Image.IsFinished()) recorder->Stop();
    });
    co_return;
  }
};
LEVEL_PART(Replay, 51)

}  // namespace

}  // namespace paint_screen
