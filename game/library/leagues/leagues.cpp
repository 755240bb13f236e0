/*
 * Shows how far the player is in the leagues and carries out the step to the next one. The
 * component in the library and the window it opens both inherit a snapshot that is read from the
 * controller when they are made. The action shows the change first, waits until that window is
 * gone, and only then moves the player, saves and shows the rewards.
 */
#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/library/library_controller.h"
#include "game/library/library_window.h"
#include "game/library/packs/shelf.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/rewards/sequental_rewards.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/tutorial_state.h"

// What the player sees of the leagues: which one it is, how far the next one is, and what comes with it.
namespace library {
namespace {

PineStoryController& Library() { return Get<PineStoryController>(); }

// Where the player stands.
struct LeagueProgress {
  std::string CurrentLeagueIcon, Name, Message, NextLeagueIcon;
  bool IsFinal;
  int CompletedLevels, MaxLevels;  // within the league; 0 in the final one

  // Read once and not updated afterwards. A league that isn't found leaves its texts and icons
  // empty.
  LeagueProgress() {
    int current = Library().GetCurrentLeagueIdx();
    if (auto* league = Library().GetLeagueDef(current)) {
      CurrentLeagueIcon = league->Icon;
      Name = league->Name;
      Message = league->Message;
    }
    if (auto* next = Library().GetLeagueDef(current + 1)) NextLeagueIcon = next->Icon;
    IsFinal = Library().IsFinalLeague(current);
    MaxLevels = Library().GetMaxLevelsInLeague(current).value_or(0);
    // The league changes only when the action below runs, so more pictures may be finished than it
    // needs: 12 of 10 shows as 10. The final league has no limit, and capping at its 0 would hide
    // the count.
    CompletedLevels = IsFinal ? Library().GetCompletedLevelsInLeague(current)
                              : std::min(Library().GetCompletedLevelsInLeague(current), MaxLevels);
  }
};

struct PineLeagueWindow : ui::Window, LeagueProgress {
  void OnCloseButtonClick() { Destroy(); }

protected:
  void OnActivated() override { Detach(Get<ui::ITutorialController>().Play("PineStoryLeagueTutorial")); }
};
REFLECT(PineLeagueWindow, ui::Window, CurrentLeagueIcon, Name, Message, NextLeagueIcon, IsFinal, CompletedLevels,
        MaxLevels, OnCloseButtonClick)

// Leagues, at the foot of the library.
struct PineLeagueComponent : PineComponent, LeagueProgress {
  // Base classes are built before members, so CompletedLevels is already known here.
  std::string Progress = std::to_string(CompletedLevels);

  PineLeagueComponent() : PineComponent("UI/PineLeagueWindow/PineLeagueComponent") {
    // "3/10" on the way to the next league, plain "3" in the final one.
    if (!IsFinal) Progress += "/" + std::to_string(MaxLevels);
  }
  void OnClick() { ui::Make<PineLeagueWindow>()->SetActive(true); }
};
REFLECT(PineLeagueComponent, Context, CurrentLeagueIcon, Progress, OnClick)
LIBRARY_COMPONENT(PineLeagueComponent)

struct PineLeagueChangedWindow : ui::Window {
  std::string OldLeagueIcon, NewLeagueIcon, Name, Message;
  int OldNumSlots, NewNumSlots;
  // Members are initialized in the order they are declared, so both numbers of slots must stay
  // above this line.
  const bool HasNewSlots = !Library().IsUI2Enabled() && NewNumSlots > OldNumSlots;  // only the older library has them
  Property<int> NumSlots;                                                           // runs from the one to the other

  PineLeagueChangedWindow(const PineLeagueDef& old, const PineLeagueDef& now)
      : OldLeagueIcon(old.Icon),
        NewLeagueIcon(now.Icon),
        Name(now.Name),
        Message(now.Message),
        OldNumSlots(old.NumSlots),
        NewNumSlots(now.NumSlots),
        NumSlots(old.NumSlots) {}
  void OnOkButtonClick() { Destroy(); }
  void OnCloseButtonClick() { Destroy(); }

protected:
  void OnActivated() override { counting = Count(); }

private:
  Task<> counting;
  Task<> Count() {
    // The old number stays in sight for a second before the new one replaces it.
    co_await Delay(1);
    NumSlots = NewNumSlots;
  }
};
REFLECT(PineLeagueChangedWindow, ui::Window, OldLeagueIcon, NewLeagueIcon, Name, Message, OldNumSlots, NewNumSlots,
        HasNewSlots, NumSlots, OnOkButtonClick, OnCloseButtonClick)

struct ShowPineLeagueChangedWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает переход в следующую лигу"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto& library = Library();
    if (!library.IsEnabled() || !library.WillLeagueChange()) co_return model::ActionResult::Skipped;
    // Kept from before the move: afterwards the controller's current index is another one, and old
    // + 1 still names the league just reached.
    int old = library.GetCurrentLeagueIdx();
    auto window = ui::Make<PineLeagueChangedWindow>(*library.GetLeagueDef(old), *library.GetLeagueDef(old + 1));
    window->SetActive(true);
    // Both buttons destroy the window, so either leads on. Until then the league is unchanged and
    // nothing has been given.
    co_await window->WhenDestroyed();
    auto given = library.MoveToNextLeague();
    Get<state::GameStateController>().Save("PineLeagueChanged");
    bool hasPacks = Get<PinePacksData>().IsUnlocked;  // then nobody is told that there are some
    // This only shortens the list to be shown. The rewards were given by the move, hidden ones
    // included.
    std::erase_if(given, [hasPacks](auto& reward) {
      return model::HasTag(*reward, "Hidden") || (hasPacks && model::HasTag(*reward, "PinePacks"));
    });
    if (given.empty()) co_return model::ActionResult::Completed;
    auto& lid = library.GetLeagueDef(old + 1)->Icon;
    // Not awaited: the action is over while this window is still open.
    ui::Make<rewards::SequentalRewardWindow>(given, lid, platform::Localize("ui.common.reward"))->SetActive(true);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowPineLeagueChangedWindowActionDef, model::ActionDef)

}  // namespace
}  // namespace library
