/*
 * Keeps the books for coroutine tasks: which ones run, what they wait for, and how they finish or
 * are stopped. A wait puts a Waiter into a list or a delay map; RunTasks gathers those that are
 * due and resumes them in the order they began to wait. Begin and Resume push a task onto the
 * running stack, Suspend and Finish pop it. A frame can't be destroyed while it runs, so stopping
 * a running task only notes it in dying, and EndDying finishes the job at a later wait or end.
 */
#include "engine/async/task.h"

#include <algorithm>
#include <map>

#include "engine/async/waits.h"
#include "engine/core/time.h"

namespace engine {
namespace detail {
namespace {

std::vector<TaskState*> running;             // the innermost last
std::vector<StatePointer<TaskState>> dying;  // stopped while they ran: destroyed at their next wait
std::uint64_t turns = 0;
int waitsOverInFrame = 0;
constexpr int MostWaitsOverInFrame = 10'000;

using DelayKey = std::pair<double, std::uint64_t>;  // until when, turn
// The turn in the key keeps two delays that end at the same time apart and in order.
std::map<DelayKey, Waiter*> delays[2];              // in game time, in real time
Link tests;

Scope& Run() {
  static Scope run;
  return run;
}

// Follows the waiters upwards: when C runs, B awaits C and A awaits B, then A counts as running
// too.
bool IsAwaitedBy(const TaskState& inner, const TaskState& task) {
  if (&inner == &task) return true;
  for (const Link* link = inner.waiters.after; link != &inner.waiters; link = link->after)
    if (IsAwaitedBy(*static_cast<const Waiter*>(link)->task, task)) return true;
  return false;
}

// Destroys what was stopped while it ran and waits now. The newest first: guards run from the inside out.
void EndDying() {
  for (std::size_t i = dying.size(); i-- > 0;) {
    if (i >= dying.size()) continue;  // a guard has ended others meanwhile
    // A copy, since the entry is erased before Stop, and guards run by Stop may change the list.
    auto task = dying[i];
    if (!task->done && task->IsRunning()) continue;
    dying.erase(dying.begin() + i);
    task->dying = false;
    task->Stop();
  }
}

}  // namespace

void Resume(Waiter& waiter) {
  TaskState& task = *waiter.task;
  // Unlinked first: the loops that resume a list's head rely on it, and the waiter may be gone
  // once the frame runs.
  waiter.Leave();
  running.push_back(&task);
  task.frame.resume();
}

void TaskState::Membership::Enter(Scope& entered) {
  entered.tasks.Append(*this);
  scope = &entered;
}

TaskState::~TaskState() { Report(); }

// Logs an error nobody has taken, at most once; Stopped is no fault and stays silent.
void TaskState::Report() {
  if (!error || std::exchange(errorTaken, true)) return;
  try {
    std::rethrow_exception(error);
  } catch (const Stopped&) {
  } catch (...) {
    LogCurrentException("task");
  }
}

bool TaskState::IsRunning() const {
  return std::ranges::any_of(running, [&](TaskState* inner) { return IsAwaitedBy(*inner, *this); });
}

void TaskState::End() {
  done = true;
  // A resumed waiter may drop the last other reference to this state.
  StatePointer keep(this);
  while (waiters.Linked()) Resume(static_cast<Waiter&>(*waiters.after));
}

void TaskState::Stop() {
  if (done) return;
  StatePointer keep(this);
  if (frame && IsRunning()) {
    if (!std::exchange(dying, true)) detail::dying.push_back(keep);
    return;
  }
  // Set before the frame goes, so a guard that calls Stop again returns at once.
  done = stopped = true;
  for (Membership* membership : {&owner, &activity}) {
    membership->Leave();
    membership->scope = nullptr;
  }
  // Waiters are not resumed from in here but go on in the next frame.
  if (frame) std::exchange(frame, nullptr).destroy();
  while (waiters.Linked()) NextFrameList().Append(*waiters.after);
}

// Taking the result marks the error as seen, so Report won't log it. After a stop, only those who
// need a value get Stopped thrown.
void TaskState::CheckResult(bool expectsValue) {
  errorTaken = true;
  if (error) std::rethrow_exception(error);
  if (stopped && expectsValue) throw Stopped();
}

void Begin(TaskState& task) { running.push_back(&task); }

bool MayGoOn() { return dying.empty() && ++waitsOverInFrame <= MostWaitsOverInFrame; }

void TakeTurn(TaskState& task, Waiter& waiter) {
  waiter.task = &task;
  waiter.turn = ++turns;
}

// True leaves the task suspended, false lets it go on at once. The task is popped first, so
// EndDying may destroy it here if it was stopped while it ran. A wait that is over still gets
// postponed to the next frame once the count passes 10,000.
bool Suspend(TaskState& task, Waiter& waiter, bool over) {
  StatePointer keep(&task);
  running.pop_back();
  EndDying();
  if (task.done || !over) return true;
  if (waitsOverInFrame > MostWaitsOverInFrame) {
    if (waitsOverInFrame == MostWaitsOverInFrame + 1)
      Console::Error("A task waits without end for what is over already");
    NextFrameList().Append(waiter);
    return true;
  }
  running.push_back(&task);
  return false;
}

void Finish(TaskState& task) {
  StatePointer keep(&task);
  running.pop_back();
  // Read now, because the loop below clears the scope.
  bool isRun = task.activity.scope;  // nobody can await it
  for (TaskState::Membership* membership : {&task.owner, &task.activity}) {
    membership->Leave();
    membership->scope = nullptr;
  }
  task.done = true;  // whoever asks what a guard leaves behind finds the task ended
  std::exchange(task.frame, nullptr).destroy();
  // Before End, so awaiters stopped in the meantime are destroyed rather than resumed.
  EndDying();
  task.End();
  if (isRun) task.Report();
}

void EnterScope(TaskState& task, Scope& scope) {
  task.owner.Enter(scope);
  if (!scope.HasEnded()) return;
  // The scope has ended already: the task still starts, but is stopped at its first wait.
  task.dying = true;
  dying.emplace_back(&task);
}
void EnterRun(TaskState& task) { task.owner.Enter(Run()); }
// Finds a home for a task no longer awaited: the scope of the nearest awaiter up the chain that
// has one, else the run's.
void LetGo(TaskState& task, const TaskState* awaiter) {
  if (task.owner.scope) return;
  while (awaiter && !awaiter->owner.scope)
    awaiter = awaiter->waiters.Linked() ? static_cast<const Waiter*>(awaiter->waiters.after)->task : nullptr;
  task.awaited = false;
  task.owner.Enter(awaiter ? *awaiter->owner.scope : Run());
}
void LeaveRun(TaskState& task) {
  if (task.owner.scope != &Run()) return;
  task.owner.Leave();
  task.owner.scope = nullptr;
}

Link& NextFrameList() {
  static Link list;
  return list;
}
Link& EndOfFrameList() {
  static Link list;
  return list;
}

DelayWait::DelayWait(double seconds, bool real)
    : until(seconds <= 0 ? 0 : (real ? Time::Real() : Time::Now()) + seconds), real(real) {}
DelayWait::~DelayWait() {
  // Turns start at 1, so 0 means it never waited and there is no entry to remove.
  if (turn) delays[real].erase({until, turn});
}
bool DelayWait::IsOver() const {
  return until <= (real ? Time::Real() : Time::Now()) + 1e-5;  // sixty frames of a sixtieth are a second
}
void DelayWait::Wait(Waiter& waiter) {
  turn = waiter.turn;
  delays[real][{until, turn}] = &waiter;
}

// A throwing test counts as over and its exception is kept; thrown on into RunTasks, it would cut
// off the other waiters.
bool TestWait::IsOver() try { return error || test(); } catch (...) {
  error = std::current_exception();
  return true;
}
void TestWait::Wait(Waiter& waiter) {
  waiter.test = this;
  tests.Append(waiter);
}

FirstWait::FirstWait(std::vector<Task<>> all) : tasks(std::move(all)) {
  for (auto& task : tasks) task.Own();
}
bool FirstWait::IsOver() const {
  return tasks.empty() || std::ranges::any_of(tasks, [](auto& task) { return task.IsOver(); });
}
void FirstWait::Wait(Waiter& waiter) {
  for (auto& task : tasks) {
    // A waiter sits in one list at a time, so each task gets its own, all leading back to the same
    // awaiting task.
    auto& own = *waiters.emplace_back(std::make_unique<Waiter>());
    own.task = waiter.task;
    own.turn = waiter.turn;
    task.Wait(own);
  }
}
// Gives the lowest index that is over, or -1 for no tasks. With 0 unfinished and 1 and 2 over, it
// lets go of 0 and returns 1.
int FirstWait::Take() {
  waiters.clear();
  int first = -1;
  for (auto& task : tasks) {
    if (!task.IsOver()) LetGo(*task.Get(), waiting);
    else if (first < 0) first = static_cast<int>(&task - tasks.data());
  }
  if (first >= 0) tasks[first].Take();
  return first;
}

}  // namespace detail

void Scope::Stop() {
  // Collected beforehand, since stopping takes tasks out of the list being walked.
  std::vector<detail::StatePointer<detail::TaskState>> all;
  for (detail::Link* link = tasks.before; link != &tasks; link = link->before)
    all.emplace_back(static_cast<detail::TaskState::Membership*>(link)->task);
  for (auto& task : all) task->Stop();  // the newest first: guards run from the inside out
}

void Scope::End() {
  // Set first, so that tasks started by guards during Stop are caught by EnterScope.
  ended = true;
  Stop();
  while (tasks.Linked()) {  // those that still run, up to their next wait
    auto& membership = static_cast<detail::TaskState::Membership&>(*tasks.after);
    membership.Leave();
    membership.scope = nullptr;
  }
}

void EndRun() { detail::Run().Stop(); }

// Waits for every task even after a failure, then throws the first one in list order, not in time.
Task<> All(std::vector<Task<>> tasks) {
  for (auto& task : tasks) task.Own();
  std::exception_ptr failure;
  for (auto& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (!failure) failure = std::current_exception();
    }
  }
  if (failure) std::rethrow_exception(failure);
}

Task<> Guard(Task<> step) {
  try {
    co_await step;
  } catch (...) {
    LogCurrentException("step");
  }
}

void RunTasks() {
  using namespace detail;
  waitsOverInFrame = 0;
  std::vector<Waiter*> due;
  for (Link* list : {&NextFrameList(), &tests})
    for (Link* link = list->after; link != list; link = link->after) due.push_back(static_cast<Waiter*>(link));
  for (int real : {0, 1}) {
    auto& list = delays[real];
    // The largest possible turn as second half takes in all delays up to this time.
    auto end = list.upper_bound({(real ? Time::Real() : Time::Now()) + 1e-5, ~0ull});
    for (auto it = list.begin(); it != end; ++it) due.push_back(it->second);
    list.erase(list.begin(), end);
  }
  if (due.empty()) return;
  if (!std::ranges::is_sorted(due, {}, &Waiter::turn)) std::ranges::sort(due, {}, &Waiter::turn);
  Link ready;  // whoever is destroyed meanwhile leaves it
  for (Waiter* waiter : due) ready.Append(*waiter);
  while (ready.Linked()) {
    auto& waiter = static_cast<Waiter&>(*ready.after);
    if (waiter.test && !waiter.test->IsOver()) {
      // The test may have destroyed its own waiter; only one still at the head goes back to be
      // asked next frame.
      if (ready.after == &waiter) tests.Append(waiter);
    } else {
      Resume(waiter);
    }
  }
}

void RunEndOfFrame() {
  using namespace detail;
  // Moved over first, so a task that waits for the end of frame again gets the next one instead of
  // looping here.
  Link ready;
  while (EndOfFrameList().Linked()) ready.Append(*EndOfFrameList().after);
  while (ready.Linked()) Resume(static_cast<Waiter&>(*ready.after));
}

}  // namespace engine
