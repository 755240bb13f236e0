#include "engine/async/waits.h"
#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "game/foundation/key_value_storage.h"
#include "game/ui/elements/tutorial_state.h"

namespace ui {

// A scroll view with it is as the player has left it, also after a restart. Lessons find it at its start.
struct ScrollPositionAutoSaver : Component {
  std::string key;  // its own
  float duration = 0;

  void OnStart() override {
    moved = Get<ScrollView>()->Scrolled.Subscribe([this] { last = Get<ScrollView>()->Position(); });
    if (!IsTutorialPlaying()) Run(Restore());
  }
  void OnDestroy() override {
    if (!last) return;
    Kept().SetDouble(key + ".x", last->x);
    Kept().SetDouble(key + ".y", last->y);
  }

private:
  static foundation::KeyValueStorage Kept() { return foundation::KeyValueStorage("ScrollPositions"); }
  Task<> Restore() {
    auto x = Kept().GetDouble(key + ".x"), y = Kept().GetDouble(key + ".y");
    if (!x || !y) co_return;
    for (int i = 0; i < 2; ++i) co_await NextFrame();  // what is in it takes its place
    if (!last) co_await Tween::Scroll(*Get<ScrollView>(), {static_cast<float>(*x), static_cast<float>(*y)}, duration);
  }
  std::optional<Vec2> last;
  Subscription moved;
};
REFLECT(ScrollPositionAutoSaver, Component, key, duration)

}  // namespace ui
