/*
 * Drives the machine by hand, one UpdateLocal at a time, and reads from a trace of ids which
 * states were entered and in what order.
 */
#include "game/startup/state_machine.h"

#include <gtest/gtest.h>

namespace startup {
namespace {

struct TestMachine : StateMachine {
  std::string trace;
  void Add(int id, int next, bool endsAtOnce = true) {
    // The id and the flag are copied because the function outlives this call. The machine is held
    // by pointer, so it must stay where it is.
    AddState({id, "Test", next, [=, this] {
                trace += std::to_string(id) + " ";
                if (endsAtOnce) NextState();
              }});
  }
};

TEST(StateMachine, MakesOneChangeAtATimeAndStopsAfterTheLast) {
  TestMachine machine;
  machine.Add(27, 5);
  machine.Add(5, 0);
  machine.NextState();  // nothing is current
  machine.ChangeState(27);
  EXPECT_EQ(machine.trace, "");
  EXPECT_TRUE(machine.UpdateLocal());
  EXPECT_EQ(machine.trace, "27 ");
  EXPECT_TRUE(machine.UpdateLocal());
  EXPECT_EQ(machine.trace, "27 5 ");
  // Entering 5 called NextState, whose target 0 stops the machine at once instead of queueing a
  // change.
  EXPECT_EQ(machine.CurrentState(), 0);
  EXPECT_FALSE(machine.UpdateLocal());
  EXPECT_THROW(machine.Add(5, 0), std::logic_error);
}

TEST(StateMachine, StaysWhereItIsWhileItIsHeldButCanBeginAnew) {
  TestMachine machine;
  bool isHeld = true;
  machine.IsHeld = [&] { return isHeld; };
  machine.Add(27, 5, false);
  machine.Add(5, 0, false);
  machine.Add(26, 0, false);
  machine.ChangeState(27);
  machine.UpdateLocal();
  machine.NextState();
  isHeld = false;  // what was asked for meanwhile is forgotten
  EXPECT_FALSE(machine.UpdateLocal());
  isHeld = true;
  // Holding stops only NextState; a direct ChangeState still goes through.
  machine.ChangeState(26);
  machine.UpdateLocal();
  EXPECT_EQ(machine.trace, "27 26 ");
  machine.ChangeState(34);
  EXPECT_THROW(machine.UpdateLocal(), std::out_of_range);
  EXPECT_EQ(machine.CurrentState(), 26);
}

}  // namespace
}  // namespace startup
