#pragma once
#include "game/foundation/events_manager.h"
#include "game/state/game_data.h"
#include "game/ui/windows/window.h"

// When the server has another progress than this device, the player chooses the one to go on with.
namespace state {

enum class StateOrigin { Local = 0, Remote };
enum class StateStatus { Unknown = 0, Selected, Discarded };

// One progress, as the window shows it.
struct StateItem : Context {
  Property<int> Origin, Gold, Status;
  Property<int> Level;  // which picture comes next
  Event<> Clicked;

  StateItem() = default;
  StateItem(const GameSave& save, StateOrigin origin);
  void OnClick() { Clicked(); }
};

// Stays open until the choice has been carried out.
struct ChooseGameStateWindow : ui::Window {
  Collection<StateItem> StateItems;  // this device's, then the server's
  VariableContext<StateItem> SelectedItem;
  Property<bool> HasSelectedItem;
  Event<StateOrigin> Confirmed;

  ChooseGameStateWindow(const GameSave& localState, const GameSave& remoteState);
  void OnConfirmButtonClick();

private:
  void OnStateItemClick(const StateItem& clicked);
};

// The other progress is lost, so a tap is not enough.
struct ConfirmChangeStateWindow : ui::Window {
  Property<int> Origin;
  Property<std::string> Input, ConfirmWord;
  Property<bool> IsValid;
  Event<> Confirmed;

  ConfirmChangeStateWindow(StateOrigin origin, std::string confirmWord);
  void OnOkButtonClick();
  void OnCancelButtonClick() { Destroy(); }
};

// The game has to begin anew with the state that lies on the device now.
struct GameMustReload : IEvent {};

// Lets the player choose, or has the game reloaded, when the server's state asks for it. False: there was nothing to
// do.
Task<bool> CheckRemoteState();

}  // namespace state
