/*
 * Keeps requested changes in a queue, and UpdateLocal makes the oldest one. A state may therefore
 * call NextState from its own Enter without the next state being entered inside it.
 */
#include "game/startup/state_machine.h"

#include <stdexcept>

#include "engine/core/format.h"
#include "engine/core/time.h"

namespace startup {

void StateMachine::AddState(State state) {
  int id = state.Id;
  if (!states.emplace(id, std::move(state)).second)
    throw std::logic_error("There is a state " + std::to_string(id) + " already");
}

void StateMachine::ChangeState(int toState) {
  if (toState == 0) currentState = 0;
  else changes.push(toState);
}

void StateMachine::NextState() {
  if (currentState != 0 && !(IsHeld && IsHeld())) ChangeState(states.at(currentState).Next);
}

bool StateMachine::UpdateLocal() {
  if (changes.empty()) return false;
  int key = changes.front();
  // Taken out before the lookup, so an unknown id throws once and leaves the current state as it
  // was.
  changes.pop();
  auto next = states.find(key);
  if (next == states.end()) throw std::out_of_range("we dont have state for key " + std::to_string(key));
  // Set before Enter runs, so that NextState called in there follows the new state, not the
  // previous one.
  int previous = std::exchange(currentState, key);
  Console::Log("[StateMachine] Change state from " + std::to_string(previous) + " to " + std::to_string(key) + " (" +
               next->second.Name + ") at " + NumberText(Time::Real()));
  next->second.Enter();
  OnChangeState();
  return true;
}

}  // namespace startup
