/*
 * Offers one picture at a price, and closes once it is paid for or the run that sells it has
 * finished. The price brings its own payment, which Pay awaits. A separate component lets the
 * picture fly in from where it was tapped.
 */
#include "game/events/picture_for_sale.h"

#include "engine/async/waits.h"
#include "engine/motion/clip.h"
#include "game/live_events/events_controller.h"
#include "game/platform/localization.h"
#include "game/ui/motion/tween_target.h"

namespace events {

REFLECT(PictureForSaleWindow, ui::Window, Preview, Name, Cost, OnPurchaseButtonClick)

PictureForSaleWindow::PictureForSaleWindow(std::shared_ptr<live_events::IEventData> run, const model::LevelDef& level,
                                           world::Price price)
    : LevelId(level.Id),
      Preview(level.GetPreview()),
      Name(platform::Localize(level.GetName())),
      Cost(std::move(price.Text)),
      pay(std::move(price.Pay)) {
  // The handler holds the run and compares pointers, so the end of another event leaves the window
  // open.
  ended = Get<live_events::EventsController>().Tree().EventFinished.Subscribe(
      [this, run = std::move(run)](const auto& event, bool) {
        if (event == run) Destroy();
      });
}

Task<> PictureForSaleWindow::Pay() {
  // A payment that doesn't succeed leaves the window open, and OnBought isn't called.
  if (!co_await pay()) co_return;
  Destroy();
  OnBought();
}

namespace {

// Flies into its place from that of something else, which the model names: a picture from where it was tapped.
struct AnimateFromSource : Component {
  std::string SourceId;  // a tween target
  Ref<Node> AnimatableObject;
  float Duration = .35f;

  void SetSourceId(std::string value) {
    SourceId = std::move(value);
    Run(Fly());
  }

private:
  Task<> Fly() {
    co_await NextFrame();  // its window has taken its place
    auto* source = ui::TweenTarget::Get(SourceId);
    // Without a source the picture simply stays in its place.
    if (!source || !AnimatableObject) co_return;
    Node& moved = *AnimatableObject;
    // It takes on the source's scale, position and rotation first; the three tweens then share one
    // Duration, so they end together.
    moved.SetLocalScale(source->LocalScale());
    moved.SetPosition(source->Position());
    moved.SetRotation(source->Rotation());
    Tween::Move(moved, {}, Duration).InRealTime();
    Tween::Scale(moved, 1, Duration).InRealTime();
    Tween::Turn(moved, 0, Duration).InRealTime();
  }
};
REFLECT(AnimateFromSource, Component, SourceId, AnimatableObject, Duration, SetSourceId)

}  // namespace
}  // namespace events
