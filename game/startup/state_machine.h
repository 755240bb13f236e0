#pragma once
#include <functional>
#include <map>
#include <queue>

#include "engine/core/event.h"

namespace startup {

// Goes from state to state. A state that has done its work asks for the next one.
class StateMachine {
public:
  struct State {
    int Id = 0;  // not 0
    const char* Name = "";
    int Next = 0;  // 0: the machine stops after it
    std::function<void()> Enter;
  };
  Event<> OnChangeState;         // a state was entered
  std::function<bool()> IsHeld;  // then NextState is not heard

  void AddState(State state);     // throws for an id that there is already
  void ChangeState(int toState);  // in turn, by UpdateLocal; 0 stops at once
  void NextState();
  bool UpdateLocal();  // makes one change; false: there was none to make
  int CurrentState() const { return currentState; }

private:
  std::map<int, State> states;
  std::queue<int> changes;
  int currentState = 0;
};

}  // namespace startup
