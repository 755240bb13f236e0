#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "game/binding/binding.h"

namespace binding {

// On a scroll view: its position is the model's. The player's finger writes it; the model moves the view, at once if y
// isn't 0. What it wants last counts.
struct ScrollPositionBinding : ValueBinding<std::optional<Vec2>> {
  float Duration = .35f;
  Curve EaseCurve = Curve::Of(Ease::OutCubic);
  bool DisableInertia = true;  // while it moves

  void OnWake() override {
    scrolled = Own<ScrollView>().Scrolled.Subscribe([this] {
      if (!property || isLocked || isMoving) return;
      isLocked = true;
      *property = Own<ScrollView>().Position();
      isLocked = false;
    });
  }
  void OnDisable() override { move.Stop(); }

protected:
  void OnChange() override {
    if (!Value() || !*Value() || isLocked) return;
    move.Stop();
    move = Play(**Value());
  }

private:
  // While the view is moved, its positions are no news to the model.
  struct Moving {
    ScrollPositionBinding& binding;
    bool inertia = binding.Own<ScrollView>().Inertia;
    explicit Moving(ScrollPositionBinding& binding) : binding(binding) {
      auto& view = binding.Own<ScrollView>();
      view.Stop();
      if (binding.DisableInertia) view.Inertia = false;
      binding.isMoving = true;
    }
    ~Moving() {
      binding.isMoving = false;
      if (auto* view = binding.Get<ScrollView>()) view->Inertia = inertia;
    }
  };
  Task<> Play(Vec2 to) {
    Moving moving(*this);
    auto& view = Own<ScrollView>();
    if (to.y != 0) co_await Tween::Scroll(view, to, 0);
    else co_await Tween::Scroll(view, to, Duration).With(EaseCurve);
  }
  Subscription scrolled;
  Task<> move;
  bool isLocked = false, isMoving = false;
};
REFLECT(ScrollPositionBinding, Binding, Duration, EaseCurve, DisableInertia)

}  // namespace binding
