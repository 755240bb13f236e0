/*
 * Plays the intro film at launch, if content enables it and no tutorial has been played yet. The
 * launch step runs the action directly, without a context, and waits for its end. The action loads
 * the film's window, plays it muting other sound, and reports start and finish to the funnel.
 */
#include "engine/async/waits.h"
#include "game/analytics/funnel.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/foundation/scene_utils.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/story/film/video_players.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/window_manager.h"

namespace meta {

struct IntroDef {
  // Off unless content turns it on.
  bool IsEnabled = false;
};
REFLECT(IntroDef, void, IsEnabled)
SECTION(IntroDef, "Intro")

// A film for whoever hasn't learned anything yet.
struct PlayIntroActionDef : model::ActionDef {
  static constexpr auto Path = "Videos/Intro/Intro";

  std::string GetDescription() const override { return "Проиграть интро ролик"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    if (!Get<IntroDef>().IsEnabled || Get<story::TutorialController>().CountPlayed() > 0)
      co_return model::ActionResult::Skipped;
    Get<analytics::FunnelController>().RegisterStep("StartIntro");
    Shown film(co_await Get<ui::WindowManager>().CreateWindow(Path));
    ui::Mute mute;
    // The node may vanish while the film plays, so the player is tested again after each wait.
    Ref player = film.node ? film.node->GetBelow<story::SkippableVideoPlayer>(true) : nullptr;
    if (!player) throw std::runtime_error(std::string("There is no film ") + Path);
    film.node->SetActive(true);
    player->Play();
    // A player that is gone also ends the wait; otherwise the launch would hang here.
    co_await Until([player] { return !player || !player->IsPlaying(); });
    // A vanished player counts as not skipped, so the result is then Completed.
    bool isSkipped = player && player->IsSkipped();
    Get<analytics::FunnelController>().RegisterStep("FinishIntro");
    co_return isSkipped ? model::ActionResult::Skipped : model::ActionResult::Completed;
  }
};
REFLECT(PlayIntroActionDef, model::ActionDef)

// Before the first lesson.
AT(Prepare, "Intro", []() -> Task<> {
  // The result is dropped: skipped or completed, the launch goes on.
  PlayIntroActionDef intro;
  co_await intro.Execute(nullptr);
})

}  // namespace meta
