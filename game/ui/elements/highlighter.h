#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "game/foundation/stackable_bool.h"

namespace ui {

// Darkens the screen while somebody needs it; highlighted elements stand out above.
struct HighlighterFadeScreen : engine::Component {
  Ref<engine::Image> image;
  engine::Event<> Touched;

  engine::Subscription Use() { return uses.Hold(); }
  engine::Subscription Block() { return blocks.Hold(); }  // it takes all touches
  void EndWhenLight(engine::Subscription what) { ending.push_back(std::move(what)); }
  float Darkness() const { return image->Color.a / Most; }  // from 0 to 1: it comes and goes slowly
  void OnWake() override;
  void OnPointerClick(engine::PointerEvent&) override { Touched(); }

private:
  static constexpr float Most = .6f;
  void SetVisible(bool visible);
  foundation::StackableBool uses, blocks;
  engine::Tween tween;
  std::vector<engine::Subscription> ending;
};

// Until it ends, only elements whose id the expression matches are lit. With `onTouchBeside` nothing else can be
// touched: it is called instead. While there is none, it stays light.
[[nodiscard]] engine::Subscription Highlight(const std::string& regexp, std::function<void()> onTouchBeside = {});

// For what is no element of the interface: it is drawn in a canvas of that order until it is light again.
int OrderAboveDark();
[[nodiscard]] engine::Subscription Darken(engine::Subscription lifted);

}  // namespace ui
