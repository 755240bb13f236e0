/*
 * Picks the letters that are unseen and pass their restrictions, shows them one after another and
 * pays out what is in them. The action copies the list at its start, so a letter that becomes due
 * meanwhile waits for a later run. Marking a letter, which the window's callback does, is what
 * hands out the reward, and the saved list of seen ids keeps that to once.
 */
#include "game/meta/letters/announces.h"

#include "engine/async/at_most.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace meta {

SERVICE(AnnouncesController)
REFLECT(AnnounceDef, void, Id, Icon, Message, Reward, Restriction)
REFLECT(AnnouncesDef, void, Items)
SECTION(AnnouncesDef, "Announces")
SECTION_FILES(.Section = "Announces", .Folder = "letterdefs", .Keys = {{"Items", "Id"}})
REFLECT(AnnouncesData, void, SeenAnnounces)
SAVED_SECTION(AnnouncesData, "Announces")

std::vector<AnnounceDef> AnnouncesController::GetNewAnnounces() const {
  std::vector<AnnounceDef> all;
  std::ranges::copy_if(def.Items, std::back_inserter(all),
                       [this](auto& letter) { return !IsSeen(letter.Id) && IsPasses(letter.Restriction); });
  return all;
}

void AnnouncesController::MarkAnnounceAsSeen(const std::string& id) {
  auto letter = std::ranges::find(def.Items, id, &AnnounceDef::Id);
  if (letter == def.Items.end()) throw std::out_of_range("Announce not found: " + id);
  if (IsSeen(id)) return;
  // Recorded before the reward is applied, so a call made from within would find the letter seen
  // and give nothing.
  data.SeenAnnounces.push_back(id);
  if (letter->Reward) rewards.ApplyAll({letter->Reward}, model::ResourceChangedReason::Announce);
}

struct ShowAllAnnouncesActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает все новые анонсы друг за другом"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto letters = Get<AnnouncesController>().GetNewAnnounces();
    for (auto& letter : letters) {
      // The wait below has a limit, so a picture that cannot be fetched delays its letter but does
      // not stop it.
      auto picture = Load<Sprite>(letter.Icon);
      co_await AtMost(2, picture);  // else the player is elsewhere when the letter comes
      auto window = ui::Make<rewards::LetterWindow>(letter.Icon, letter.Message, rewards::SingleRewards(letter.Reward),
                                                    [id = letter.Id] {
                                                      Get<AnnouncesController>().MarkAnnounceAsSeen(id);
                                                      // Marking only changes the data, so the caller has
                                                      // to save.
                                                      Get<state::GameStateController>().Save("AnnounceSeen:" + id);
                                                    });
      window->From = letter.Message + ".from";
      window->SetActive(true);
      co_await window->WhenDestroyed();
    }
    co_return letters.empty() ? model::ActionResult::Skipped : model::ActionResult::Completed;
  }
};
REFLECT(ShowAllAnnouncesActionDef, model::ActionDef)

}  // namespace meta
