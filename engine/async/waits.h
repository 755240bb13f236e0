#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/async/task.h"

// What tasks wait for, beside other tasks, completions and things that end (tweens, clips …).
namespace engine {

namespace detail {
struct FrameWait {
  Link& (*list)();
  bool IsOver() const { return false; }
  void Wait(Waiter& waiter) const { list().Append(waiter); }
  void Take() const {}
};
class DelayWait {
public:
  DelayWait(double seconds, bool real);
  DelayWait(DelayWait&& other) noexcept : until(other.until), real(other.real) {}  // before it waits
  ~DelayWait();
  bool IsOver() const;
  void Wait(Waiter& waiter);
  void Take() const {}

private:
  double until;
  bool real;
  std::uint64_t turn = 0;
};
struct TestWait {
  std::function<bool()> test;
  std::exception_ptr error{};
  bool IsOver();
  void Wait(Waiter& waiter);
  void Take() const {
    if (error) std::rethrow_exception(error);
  }
};
class FirstWait {
public:
  explicit FirstWait(std::vector<Task<>> tasks);
  void For(TaskState& task) { waiting = &task; }
  bool IsOver() const;
  void Wait(Waiter& waiter);
  int Take();

private:
  std::vector<Task<>> tasks;
  std::vector<std::unique_ptr<Waiter>> waiters;
  TaskState* waiting = nullptr;
};
Link& NextFrameList();
Link& EndOfFrameList();
}  // namespace detail

inline detail::FrameWait NextFrame() { return {&detail::NextFrameList}; }    // the task phase of the next frame
inline detail::FrameWait EndOfFrame() { return {&detail::EndOfFrameList}; }  // after drawing
inline detail::DelayWait Delay(double seconds) { return {seconds, false}; }  // game time
inline detail::DelayWait DelayReal(double seconds) { return {seconds, true}; }
// Tested now, then once a frame.
inline detail::TestWait Until(std::function<bool()> test) { return {std::move(test)}; }

// Over when every one has ended; then throws the first failure, in order of start.
Task<> All(std::vector<Task<>> tasks);
template <class... T>
Task<> All(Task<T>... tasks) {
  std::vector<Task<>> all;
  (all.push_back(std::move(tasks)), ...);
  return All(std::move(all));
}

// Over when the first has ended: answers its place or throws its failure. The others go on by themselves.
template <class... T>
detail::FirstWait Any(Task<T>... tasks) {
  std::vector<Task<>> all;
  (all.push_back(std::move(tasks)), ...);
  return detail::FirstWait(std::move(all));
}
inline detail::FirstWait Any(std::vector<Task<>> tasks) { return detail::FirstWait(std::move(tasks)); }

// Runs a step whose failure must not end the flow: it is logged.
Task<> Guard(Task<> step);

// For the frame loop.
void RunTasks();       // those whose wait is over
void RunEndOfFrame();  // those that waited for the frame to be drawn

}  // namespace engine
