/*
 * Wraps an action in conditions: one wrapper tests a restriction and a cooldown, the other a
 * restriction alone. If these do not allow it, or there is no action inside, the result is
 * Skipped; otherwise the inner action gets the same context and its result is handed on.
 */
#include "game/model/actions.h"

#include "game/model/economy/cooldowns.h"
#include "game/model/restrictions.h"
#include "game/state/definitions/definitions.h"

namespace model {

REFLECT(ActionDef, void)
CHECK_IDS("CooldownId", "Cooldowns", "Cooldowns")

struct CooldownActionDef : ActionDef {
  Restrictions Restriction;
  std::string CooldownId;
  model::Action Action;
  bool JustSet = false;  // runs even while the cooldown is locked

  std::string GetDescription() const override {
    return (Action ? Action->GetDescription() : "") + (CooldownId.empty() ? "" : " с кулдауном " + CooldownId);
  }
  Task<ActionResult> Execute(ActionContext* context) override {
    // Copies, so that the action and the id stay valid while the coroutine waits, whatever becomes
    // of this object.
    auto action = Action;
    auto id = CooldownId;
    auto& cooldowns = Get<CooldownsController>();
    bool mayRun = id.empty() || JustSet || cooldowns.IsUnlocked(id);
    if (!action || !IsPasses(Restriction) || !mayRun) co_return ActionResult::Skipped;
    auto result = co_await action->Execute(context);
    // A run that was skipped or threw leaves the cooldown as it was; one let through by JustSet
    // uses it too.
    if (result == ActionResult::Completed && !id.empty()) cooldowns.UseCooldown(id);
    co_return result;
  }
};
REFLECT(CooldownActionDef, ActionDef, Restriction, CooldownId, Action, JustSet)

struct RestrictedActionDef : ActionDef {
  Restrictions Restriction;
  model::Action Action;

  std::string GetDescription() const override {
    return (Action ? Action->GetDescription() : "") + " с кулдауном рестрикшеном";
  }
  Task<ActionResult> Execute(ActionContext* context) override {
    if (!Action || !IsPasses(Restriction)) co_return ActionResult::Skipped;
    co_return co_await Action->Execute(context);
  }
};
REFLECT(RestrictedActionDef, ActionDef, Restriction, Action)

}  // namespace model
