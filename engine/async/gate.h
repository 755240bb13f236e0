#pragma once
#include "engine/async/task.h"

namespace engine {

// One at a time, first come first served:  auto pass = co_await gate.Enter();
class Gate {
public:
  class [[nodiscard]] Pass {
  public:
    explicit Pass(Gate* gate) : gate(gate) {}
    Pass(Pass&& other) noexcept : gate(std::exchange(other.gate, nullptr)) {}
    ~Pass() {
      if (gate) gate->Leave();
    }

  private:
    Gate* gate;
  };
  class Entry {
  public:
    explicit Entry(Gate& gate) : gate(gate) {}
    Entry(Entry&& other) noexcept : gate(other.gate), holds(std::exchange(other.holds, false)) {}
    ~Entry() {
      if (holds) gate.Leave();
    }
    bool IsOver() { return holds = holds || !std::exchange(gate.taken, true); }
    void Wait(detail::Waiter& waiter) { gate.queue.Append(waiter); }
    Pass Take() {  // whoever left the gate has handed it over
      holds = false;
      return Pass(&gate);
    }

  private:
    Gate& gate;
    bool holds = false;
  };
  Entry Enter() { return Entry(*this); }
  bool IsTaken() const { return taken; }

private:
  void Leave() {
    if (queue.Linked()) detail::Resume(static_cast<detail::Waiter&>(*queue.after));
    else taken = false;
  }
  detail::Link queue;
  bool taken = false;
};

}  // namespace engine
