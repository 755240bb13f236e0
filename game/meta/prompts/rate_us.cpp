/*
 * Asks for a rating and leads the answer to the store or to support. The action opens the window
 * after a won game if RateUsController finds a store, no earlier answer and passing restrictions.
 * Both buttons go through the controller, which stores the mark before it leads the player on; the
 * entry in the settings calls RateUp directly and doesn't look at the mark.
 */
#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/meta/settings/settings_window.h"
#include "game/meta/settings/support_window.h"
#include "game/model/actions.h"
#include "game/model/sections.h"
#include "game/platform/release_settings.h"
#include "game/play/links_controller.h"
#include "game/play/lobby/game_mode.h"
#include "game/ui/windows/window.h"

// After a finished picture the player is asked once how it is here: who likes it may tell others, who doesn't tells us.
namespace meta {
namespace {

struct RateUsDef {
  model::Restrictions Restriction;
};
REFLECT(RateUsDef, void, Restriction)
SECTION(RateUsDef, "RateUs")

class RateUsController {
public:
  RateUsController(RateUsDef& def, play::LinksController& links) : def(def), links(links) {}
  // The mark is set only by an answer, so a window closed without one leaves the question open for
  // a later win.
  bool NeedToForceShowWindow() const { return links.HasStore() && !IsAppRated() && IsPasses(def.Restriction); }
  void RateUp() {
    SetRated();
    links.OpenStore();
  }
  void RateDown() {
    SetRated();
    // Without a mail address in the release settings, support inside the game takes the complaint.
    if (platform::ReleaseSetting("Links.Mail").empty()) OpenSupport();
    else links.MailFeedback();
  }

private:
  static constexpr auto Key = "IsAppRated";
  // Means answered, not praised: RateDown sets it too. Nothing stored counts as no.
  bool IsAppRated() const { return KeyValueStorage().GetBool(Key).value_or(false); }
  void SetRated() { KeyValueStorage().SetInt(Key, 1); }
  RateUsDef& def;
  play::LinksController& links;
};
SERVICE(RateUsController)
SETTING(
    "Rate", .Place = After("Support"), .Icon = "Icons/star", .Act = [] { Get<RateUsController>().RateUp(); },
    .IsThere = &play::LinksController::HasStore)

struct RateUsWindow : ui::Window {
  void OnLikeButtonClick() {
    Get<RateUsController>().RateUp();
    Destroy();
  }
  void OnDislikeButtonClick() {
    Get<RateUsController>().RateDown();
    Destroy();
  }
};
REFLECT(RateUsWindow, ui::Window, OnLikeButtonClick, OnDislikeButtonClick)

struct ShowForceRateUsWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно RateUsWindow, если игрок победил в коре"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    // The pointer form of any_cast gives null for arguments of another type instead of throwing.
    // So a missing context, foreign arguments and an empty result all end as Skipped.
    auto* result = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    bool hasWon = result && *result && (*result)->IsCompleted;
    if (!hasWon || !Get<RateUsController>().NeedToForceShowWindow()) co_return model::ActionResult::Skipped;
    // The action isn't completed until the window is gone, so whoever awaits it goes on only then.
    co_await ui::Window::Open("RateUsWindow")->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowForceRateUsWindowActionDef, model::ActionDef)

}  // namespace
}  // namespace meta
