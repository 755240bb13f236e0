#pragma once
#include "game/binding/binding.h"

namespace ui {

enum class HintAlignment { Top = 0, Bottom, Left, Right, BottomLeft, None };

// What a hint says. Features derive their own and list what its view shows.
struct HintData : Context {
  std::string Path;  // of its view
  explicit HintData(std::string path = {}) : Path(std::move(path)) {}
};

// On the root of a hint's view.
struct HintView : engine::Component {
  engine::Ref<engine::Node> body, tail;
  float tailOffset = 0;

  void SetAlignment(HintAlignment alignment, bool isAbove = false);
  void SetPreferedWidth(float width);
  void HideHint();
  void OnDestroy() override;
};

// Lets a hint go softly. Without one it goes at once.
struct BaseHintHider : engine::Component {
  virtual void HideHint(std::function<void()> onComplete) = 0;
};

// Shows one speech bubble at a time, next to what it explains.
struct HintManager : engine::Component {
  engine::Ref<engine::Node> backgroundCollider;  // there while a hint is
  engine::Ref<engine::Node> hintParent;

  // Over when it is shown, or won't be. The callback comes once it is gone, also when there was nothing to show.
  engine::Task<> ShowHint(std::shared_ptr<HintData> data, engine::Vec3 worldPosition, HintAlignment alignment,
                          float preferedWidth = 0, float hideTime = 0, std::function<void()> hintHideAction = {});
  void HideHint();
  void SetEnabled(bool value);
  bool IsVisible() const { return static_cast<bool>(currentHint); }
  void OnViewLost(HintView& view);  // somebody else has destroyed it
  void OnWake() override;

private:
  void OnGone();
  engine::Task<> HideLater(float seconds);
  engine::Task<> HideWith(engine::Completion<> pageGone, int shown);
  engine::Ref<HintView> currentHint;
  std::function<void()> hideAction;
  engine::Task<> hideRoutine;
  int turn = 0;  // grows with each hint that is asked for
  bool isEnabled = true;
};

}  // namespace ui
