#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/npc_dialog_window.h"
#include "game/story/scenes/scenario_player.h"

// Three ways to shorten a scene. What lies between is never seen, but signals still do their work.
namespace story {
namespace {

void JumpTo(TimelinePlayer& player, float time) {
  player.SetTime(time);
  NpcDialogWindow::StopShowing();
  player.Play();
}

}  // namespace

// While it lasts, the player may skip to its end.
struct CutsceneSkipBehaviour : TimelineClip {
  void OnPlay() override {
    auto* screen = Get<ScenarioPlayer>().SkipWindow();
    if (screen && !offer) offer = screen->AddAction([this] { JumpTo(Player(), End()); });
  }
  void OnPause(PauseReason reason) override {
    if (reason != PauseReason::Paused) offer.End();
  }

private:
  Subscription offer;
};
REFLECT(CutsceneSkipBehaviour, TimelineClip)

// Nobody sees it: the shorter of two branches waits for the other one in this way.
struct ForwardSkipBehaviour : TimelineClip {
  void OnPlay() override { JumpTo(Player(), End()); }
};
REFLECT(ForwardSkipBehaviour, TimelineClip)

// A tap on the button that the track is bound to leads to its end.
struct RewindOnClickBehaviour : TimelineClip {
  void OnPlay() override {
    if (auto* button = Bound() ? Bound()->Get<Button>() : nullptr)
      clicked = button->Clicked.Subscribe([this] { Player().SetTime(End()); });
  }
  void OnPause(PauseReason) override { clicked.End(); }

private:
  Subscription clicked;
};
REFLECT(RewindOnClickBehaviour, TimelineClip)

}  // namespace story
