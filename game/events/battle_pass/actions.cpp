/*
 * Defines the actions that open the windows of the season pass, start its offer, show earned score
 * and follow a link. Each asks BattlePassController through Pass() whether there is something to
 * do; the window actions answer null from MakeWindow when there isn't. Three of them leave a mark
 * before they show anything, so that the same news doesn't come twice: the offer its IsStarted,
 * the score a zero, the link a changed parameter.
 */
#include "game/events/battle_pass/windows.h"
#include "game/foundation/cheats.h"
#include "game/foundation/events_manager.h"
#include "game/meta/links/deep_links_service.h"
#include "game/model/economy/purchases.h"
#include "game/model/show_window.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/motion/flight.h"

// What of the pass comes by itself at home.
namespace events {
namespace {

using model::ActionResult;

BattlePassController& Pass() { return Get<BattlePassController>(); }
bool CanBuy() { return Get<model::InAppsController>().IsReady(); }

struct ShowBattlePassWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override {
    return "Показать окно батлпасса, если суммы заработанных очков хватает чтобы перейти на следующий уровень";
  }
  std::shared_ptr<Window> MakeWindow() const override {
    auto event = Pass().GetEvent();
    if (!event || !event->IsStarted) return nullptr;
    // Compares where the earned score leads with the level the page has shown: 5 against 3 opens
    // the window, 3 against 3 doesn't, unless the golden pass is newly active and the page hasn't
    // shown that yet.
    bool isNew = Pass().ReachableLevel() > event->LevelIdx || (event->IsActivated && event->IsActivatedChanged);
    return isNew ? CreateEventWindow() : nullptr;
  }
};
REFLECT(ShowBattlePassWindowActionDef, model::ActionDef)

struct ShowBattlePassStartWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта батлпасса"; }
  std::shared_ptr<Window> MakeWindow() const override {
    auto event = Pass().GetEvent();
    return event && !event->IsStarted ? CreateStartWindow() : nullptr;
  }
};
REFLECT(ShowBattlePassStartWindowActionDef, model::ActionDef)

struct ShowBattlePassPurchaseWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно покупки золотого билета для BattlePass"; }
  std::shared_ptr<Window> MakeWindow() const override {
    return CanBuy() && Pass().IsStarted() ? CreatePurchaseWindow() : nullptr;
  }
};
REFLECT(ShowBattlePassPurchaseWindowActionDef, model::ActionDef)

struct ShowBattlePassOfferWindowActionDef : ShowBattlePassPurchaseWindowActionDef {
  std::string GetDescription() const override { return "Показать окно оффера BattlePass"; }
  std::shared_ptr<Window> MakeWindow() const override {
    // Asks without the flag for offers that haven't started, unlike StartBattlePassOfferActionDef;
    // the checks for the shop and the season are left to the base.
    return Pass().GetOffer() ? ShowBattlePassPurchaseWindowActionDef::MakeWindow() : nullptr;
  }
};
REFLECT(ShowBattlePassOfferWindowActionDef, model::ActionDef)

struct StartBattlePassOfferActionDef : ShowBattlePassPurchaseWindowActionDef {
  std::string GetDescription() const override { return "Стартовать оффер баттлпаса"; }
  std::shared_ptr<Window> MakeWindow() const override {
    auto offer = Pass().GetOffer(true);
    // The last two checks are those of the base MakeWindow, made early: otherwise the offer would
    // be marked as started and saved though no window came.
    if (!offer || offer->IsStarted || !CanBuy() || !Pass().IsStarted()) return nullptr;
    offer->IsStarted = true;
    Get<state::GameStateController>().Save("BattlePassOfferStarted");
    return ShowBattlePassPurchaseWindowActionDef::MakeWindow();
  }
};
REFLECT(StartBattlePassOfferActionDef, model::ActionDef)

struct ShowBattlePassComingEndWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно скорого окончания батлпасса"; }
  std::shared_ptr<Window> MakeWindow() const override {
    return Pass().IsStarted() ? CreateBattlePassComingEndWindow() : nullptr;
  }
};
REFLECT(ShowBattlePassComingEndWindowDef, model::ActionDef)

struct BattlePassScoreEarned : IEvent {
  int Amount = 0;
  std::string CurrencyIcon;
};
REFLECT(BattlePassScoreEarned, IEvent, Amount, CurrencyIcon)

// What the last picture has brought flies to the button at home.
struct ShowBattlePassScoreEarnedEffectActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать очки батлпасса заработанные в коре"; }
  Task<ActionResult> Execute(model::ActionContext*) override {
    auto event = Pass().GetEvent();
    // Nothing to show when the last picture brought no score, or when it was shown already.
    if (!event || event->LastEarnedScore < 1) co_return ActionResult::Skipped;
    BattlePassScoreRewardDef score;
    score.Amount = event->LastEarnedScore;
    score.Icon = event->Def().CurrencyPath();
    // Cleared only after the amount was copied: 12 earned points go into score, the field becomes
    // 0, and the next run is skipped.
    event->LastEarnedScore = 0;
    Emit(BattlePassScoreEarned{.Amount = score.Amount, .CurrencyIcon = score.Icon});
    // The flight isn't awaited, so the actions after this one don't wait for it.
    ui::FlyReward(Vec3(), score, {}, "BattlePassScreenComponent");
    co_return ActionResult::Completed;
  }
};
REFLECT(ShowBattlePassScoreEarnedEffectActionDef, model::ActionDef)

// "vantorell://open?battlepass=1"
struct ProcessBattlePassDeeplinkActionDef : model::ActionDef {
  std::string TutorialId;  // introduces it
  std::string GetDescription() const override { return "Обрабатывает deeplink"; }
  Task<ActionResult> Execute(model::ActionContext* context) override {
    auto& link = Get<meta::DeepLinksService>().ActiveLink;
    auto event = Pass().GetEvent();
    if (!link || link->GetValue("battlepass") != "1" || !event) co_return ActionResult::Skipped;
    // Leaves the link unmarked, so a later run can still follow it once the shop is ready. A
    // season that hasn't started goes on, as its start window needs no shop.
    if (event->IsStarted && !CanBuy()) co_return ActionResult::Skipped;
    // Must stand before the first wait: link refers to the service's own field, which may have
    // changed by the time this goes on.
    link->Params["battlepass"] = "followed";  // else it would come again after each picture
    if (!event->IsStarted) {
      if (!TutorialId.empty()) co_await Get<ui::ITutorialController>().Play(TutorialId);
      // MakeWindow looks at IsStarted again, so no window comes if the pass was started during the
      // tutorial. The temporary action lives until the awaited task is over, because both stand in
      // one expression.
      co_return co_await ShowBattlePassStartWindowActionDef().Execute(context);
    }
    // Here the pass has started and the shop was ready, which are the conditions that this window
    // checks once more.
    co_return co_await ShowBattlePassPurchaseWindowActionDef().Execute(context);
  }
};
REFLECT(ProcessBattlePassDeeplinkActionDef, model::ActionDef, TutorialId)

foundation::Cheat AddExperience(int experience) {
  // Pass() is called when the cheat runs, not when the list of cheats is made; the amount is kept
  // by value. The false means that the score isn't added silently.
  return {"Add Experience " + std::to_string(experience), [experience] { Pass().AddScore(experience, false); }};
}
CHEATS_AT(After("EVENTS"), "BATTLEPASS", AddExperience(100), AddExperience(1000), AddExperience(100000))

}  // namespace
}  // namespace events
