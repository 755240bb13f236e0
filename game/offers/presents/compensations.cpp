/*
 * Gives the player configured compensations, each Id once, through a window that pays when it is
 * closed. The action asks FindDue whether there is one, and the window asks again and keeps a copy
 * of what it finds. Closing pays the parts, notes the Id in the saved list and saves.
 */
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/give_window.h"

// When something of the player's got lost, the operators give it back, once, with a line of regret.
namespace offers {
namespace {

struct CompensationDef {
  std::string Id, Description;  // a key; none: what the window says anyway
  model::Rewards Rewards;
  model::Restrictions Restrictions;  // whom it has hit
};
struct CompensationsDef {
  std::vector<CompensationDef> Compensations;
};
REFLECT(CompensationDef, void, Id, Description, Rewards, Restrictions)
REFLECT(CompensationsDef, void, Compensations)
SECTION(CompensationsDef, "Compensations")

struct CompensationsData {
  // Ids are all that is remembered. A new compensation under a used Id wouldn't reach those who
  // had the old one, and a changed Id would be paid again.
  std::vector<std::string> Obtained;
};
REFLECT(CompensationsData, void, Obtained)
SAVED_SECTION(CompensationsData, "Compensations")

bool IsObtained(const std::string& id) { return std::ranges::count(Get<CompensationsData>().Obtained, id) > 0; }

// The first one in configured order wins. With A and B both due, one run of the action pays A, and
// the next finds B.
const CompensationDef* FindDue() {
  for (auto& one : Get<CompensationsDef>().Compensations)
    if (!IsObtained(one.Id) && IsPasses(one.Restrictions)) return &one;
  return nullptr;
}

struct CompensationWindow : ui::GiveWindow {
  const CompensationDef Def;
  // Reads Def, so it has to stay declared after it.
  const std::string Description = Def.Description.empty() ? "ui.CompensationWindow.Text" : Def.Description;

  CompensationWindow() : CompensationWindow(FindDue() ? *FindDue() : CompensationDef()) {}
  void OnClose() {
    // A second press, or the back button after the close button, finds the Id noted and pays
    // nothing more. Until then nothing is paid, so a game killed with the window open still has
    // the compensation due at the next start.
    if (IsObtained(Def.Id)) return;
    for (auto* part : model::Unpack(Def.Rewards)) Give(*part);
    Get<CompensationsData>().Obtained.push_back(Def.Id);
    Get<state::GameStateController>().Save("CompensationTaken", true);
    Collect();
  }
  bool OnBackButtonClick() override {
    OnClose();
    return true;
  }

private:
  // Energy also when the player has all that he can hold: it is given back.
  static void Give(const model::RewardDef& part) {
    using enum analytics::ResourceChangedReason;
    // Parts arrive unpacked, so energy within a group gets here as well. Everything else is
    // cloned, because ApplyAll takes a list of rewards and this is only a reference.
    auto* resource = dynamic_cast<const model::ResourceRewardDef*>(&part);
    if (resource && resource->ResourceType == model::ResourceType::Energy)
      Get<model::ResourcesController>().Add(model::ResourceType::Energy, part.GetAmount(), Compensation, true);
    else Get<model::RewardsController>().ApplyAll({Clone(part)}, Compensation);
  }
  // The base is built before Def, so it is given copies made from the parameter and not from the
  // member.
  explicit CompensationWindow(const CompensationDef& def) : GiveWindow(model::Group(Copies(def))), Def(def) {}
  static model::Rewards Copies(const CompensationDef& def) {
    model::Rewards copies;
    for (auto* part : model::Unpack(def.Rewards)) copies.push_back(Clone(*part));
    return copies;
  }
};
REFLECT(CompensationWindow, ui::GiveWindow, Description, OnClose)

struct ShowCompensationWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно с компенсацией"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    if (!FindDue()) co_return model::ActionResult::Skipped;
    auto window = ui::Make<CompensationWindow>();
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowCompensationWindowActionDef, model::ActionDef)

struct CompensationRestrictionDef : model::RestrictionDef {
  std::string CompensationId;
  // Passes once the compensation has been taken, whether or not it is still configured.
  bool IsPasses() const override { return IsObtained(CompensationId); }
};
REFLECT(CompensationRestrictionDef, model::RestrictionDef, CompensationId)

}  // namespace
}  // namespace offers
