#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/console.h"

// Tasks say what happens, in order. A task runs inside the call that starts it up to its first real wait, and goes on
// in the main loop. It belongs to the object whose member it is (or that is its first parameter), else to the task that
// awaits it, else to the run; when its owner ends, it is destroyed at its wait and its guards run.
namespace engine {

class Scope;

namespace detail {

struct TaskState;

// A place in a list; leaves it by itself.
struct Link {
  Link *before = this, *after = this;
  Link() = default;
  Link(const Link&) = delete;
  Link& operator=(const Link&) = delete;
  ~Link() { Leave(); }
  bool Linked() const { return after != this; }
  void Leave() {
    before->after = after;
    after->before = before;
    before = after = this;
  }
  void Append(Link& link) {  // this is the head of a list
    link.Leave();
    link.before = before;
    link.after = this;
    before->after = &link;
    before = &link;
  }
};

// Sits in the frame of a waiting coroutine, linked into the list of those who wait for the same.
struct Waiter : Link {
  TaskState* task = nullptr;
  std::uint64_t turn = 0;           // among all that wait
  struct TestWait* test = nullptr;  // has to hold before it is its turn
};

// What a task and a completion share: a result that others wait for.
struct TaskState {
  struct Membership : Link {
    TaskState* task;
    Scope* scope = nullptr;
    void Enter(Scope& scope);
  };
  std::coroutine_handle<> frame;  // null for completions and for what has ended
  Membership owner, activity;     // its lifetime, and the activity of a component that runs it
  Link waiters;
  std::exception_ptr error;
  int refs = 1;
  bool done = false, stopped = false, dying = false, awaited = false, errorTaken = false;

  TaskState() { owner.task = activity.task = this; }
  virtual ~TaskState();
  void Drop() {
    if (--refs == 0) delete this;
  }
  bool IsRunning() const;  // it, or one that it awaits
  void End();              // done: those who wait go on, inside this call
  void Stop();             // destroys the frame, at once or at its next wait
  void CheckResult(bool expectsValue);
  void Report();  // a failure that nobody has taken
};

template <class T>
struct ResultState : TaskState {
  std::optional<T> value;
};
template <>
struct ResultState<void> : TaskState {};

template <class T>
class StatePointer {
public:
  StatePointer() = default;
  explicit StatePointer(T* state) : state(state) {
    if (state) ++state->refs;
  }
  StatePointer(const StatePointer& other) : StatePointer(other.state) {}
  StatePointer(StatePointer&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
  StatePointer& operator=(StatePointer other) noexcept {
    std::swap(state, other.state);
    return *this;
  }
  ~StatePointer() {
    if (state) state->Drop();
  }
  T* operator->() const { return state; }
  T& operator*() const { return *state; }
  T* Get() const { return state; }
  explicit operator bool() const { return state != nullptr; }

private:
  T* state = nullptr;
};

// The steps of every coroutine; see task.cpp.
void Begin(TaskState& task);
bool MayGoOn();  // past a wait that is already over
void TakeTurn(TaskState& task, Waiter& waiter);
bool Suspend(TaskState& task, Waiter& waiter, bool over);  // false: goes on at once; else its frame may be gone
void Finish(TaskState& task);
void Resume(Waiter& waiter);

template <class O>
concept HasScope = requires(std::remove_const_t<O>& o) {
  { o.scope } -> std::same_as<Scope&>;
};
void EnterScope(TaskState& task, Scope& scope);
void EnterRun(TaskState& task);
void LeaveRun(TaskState& task);                         // it belongs to the task that awaits it
void LetGo(TaskState& task, const TaskState* awaiter);  // it belongs to the scope of that one

// What can be awaited says `IsOver()`, `Wait(Waiter&)` and `Take()`. Things that end, such as tweens, answer from
// `Ended()` what can be.
template <class A>
concept Awaitable = requires(std::remove_reference_t<A>& a, Waiter& waiter) {
  a.IsOver();
  a.Wait(waiter);
  a.Take();
};
template <class A>
concept Ending = requires(std::remove_reference_t<A>& a) {
  { a.Ended().IsOver() } -> std::same_as<bool>;
};

template <class A>
struct Wait {
  A what;
  TaskState& task;
  Waiter waiter{};

  template <class From>
  Wait(From&& from, TaskState& task) : what(std::forward<From>(from)), task(task) {
    if constexpr (requires { what.For(task); }) what.For(task);
  }
  bool await_ready() { return what.IsOver() && MayGoOn(); }
  bool await_suspend(std::coroutine_handle<>) {
    TakeTurn(task, waiter);
    bool over = what.IsOver();
    if (!over) what.Wait(waiter);
    return Suspend(task, waiter, over);
  }
  decltype(auto) await_resume() { return what.Take(); }
};

template <class T>
struct Promise;

// The result of a task that somebody else holds, who may be gone when it has ended. Several may ask for it.
template <class T>
struct Result {
  StatePointer<TaskState> state;
  bool IsOver() const { return !state || state->done; }
  void Wait(Waiter& waiter) const { state->waiters.Append(waiter); }
  std::add_lvalue_reference_t<T> Value() const {
    if (state) state->CheckResult(!std::is_void_v<T>);
    else if constexpr (!std::is_void_v<T>) throw Stopped();
    if constexpr (!std::is_void_v<T>) return *static_cast<ResultState<T>*>(state.Get())->value;
  }
  T Take() const {
    if constexpr (std::is_void_v<T> || std::copy_constructible<T>) return Value();
    else return std::move(Value());
  }
};

}  // namespace detail

template <class T = void>
class [[nodiscard("await it, or let it go on with Detach")]] Task {
public:
  using promise_type = detail::Promise<T>;
  using State = detail::ResultState<T>;

  Task() = default;  // nothing to wait for
  explicit Task(State* state) : state(static_cast<detail::TaskState*>(state)) {}
  Task(Task&&) noexcept = default;
  Task& operator=(Task&& other) noexcept {
    Task old(std::move(*this));
    state = std::move(other.state);
    return *this;
  }
  ~Task() {
    if (state && state->awaited && !state->done && !state->owner.scope) state->Stop();  // it belonged to its awaiter
  }

  bool IsOver() const { return !state || state->done; }
  void Stop() {
    if (state) state->Stop();
  }
  void Wait(detail::Waiter& waiter) {
    Own();
    state->waiters.Append(waiter);
  }
  detail::Result<T> Ended() {
    Own();
    return {state};
  }
  // From now on it ends with whoever holds this, unless it belongs to an object.
  void Own() {
    if (!state || std::exchange(state->awaited, true)) return;
    detail::LeaveRun(*state);
  }
  T Take() {
    detail::Result<T> result{state};
    if constexpr (std::is_void_v<T>) result.Value();
    else return std::move(result.Value());
  }
  detail::TaskState* Get() const { return state.Get(); }
  template <class Other>
    requires(std::is_void_v<T>)
  Task(Task<Other>&& other) : state(std::move(other.state)) {}  // whoever waits does not ask for the result

private:
  template <class>
  friend class Task;
  detail::StatePointer<detail::TaskState> state;
};

// The tasks of an object. Give a class a public member `Scope scope`, declared last, and its coroutines end with it.
class Scope {
public:
  Scope() = default;
  Scope(const Scope&) {}
  Scope& operator=(const Scope&) { return *this; }
  ~Scope() { End(); }
  void Stop();  // ends what runs
  void End();   // and whatever would start later
  bool HasEnded() const { return ended; }

private:
  friend struct detail::TaskState::Membership;
  friend void detail::EnterScope(detail::TaskState&, Scope&);
  detail::Link tasks;
  bool ended = false;
};

// Something that others wait for and that somebody completes. The first completion counts.
template <class T = void>
class Completion {
public:
  using State = detail::ResultState<T>;
  Completion() : state(new State) { state->Drop(); }

  template <class... V>
  void Complete(V&&... value) const {
    if (state->done) return;
    if constexpr (!std::is_void_v<T>) state->value.emplace(std::forward<V>(value)...);
    auto keep = state;
    keep->End();
  }
  void Fail(std::exception_ptr error) const {
    if (state->done) return;
    state->error = std::move(error);
    state->errorTaken = true;  // completions are not tasks: who fails them reports it
    auto keep = state;
    keep->End();
  }
  bool IsOver() const { return state->done; }
  bool IsAwaited() const { return state->refs > 1; }  // somebody else has it, too
  void Wait(detail::Waiter& waiter) const { state->waiters.Append(waiter); }
  T Take() const {
    state->CheckResult(!std::is_void_v<T>);
    if constexpr (!std::is_void_v<T>) return *state->value;
  }

private:
  detail::StatePointer<State> state;
};

namespace detail {

template <class T>
struct PromiseBase {
  using State = ResultState<T>;
  State* state = new State;

  PromiseBase() { EnterRun(*state); }
  template <class O>
  explicit PromiseBase(O& owner) {
    EnterScope(*state, const_cast<std::remove_const_t<O>&>(owner).scope);
  }
  ~PromiseBase() { state->Drop(); }
  Task<T> get_return_object() { return Task<T>(state); }
  struct Start {
    State& state;
    bool await_ready() const noexcept { return true; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const { Begin(state); }
  };
  struct Final {
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<Promise<T>> frame) const noexcept { Finish(*frame.promise().state); }
    void await_resume() const noexcept {}
  };
  Start initial_suspend() {
    state->frame = std::coroutine_handle<Promise<T>>::from_promise(static_cast<Promise<T>&>(*this));
    return {*state};
  }
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() { state->error = std::current_exception(); }

  template <class A>
  auto await_transform(A&& what) {
    // Waits hold what they wait for: whoever has it may be gone when it ends.
    using Own = std::remove_cvref_t<A>;
    if constexpr (Awaitable<A> && std::constructible_from<Own, A>) return Wait<Own>(std::forward<A>(what), *state);
    else {
      static_assert(Ending<A>, "this can't be awaited");
      return Wait<decltype(what.Ended())>(what.Ended(), *state);
    }
  }
};

template <class T>
struct Promise : PromiseBase<T> {
  Promise() = default;
  template <HasScope O, class... Args>
  explicit Promise(O& owner, Args&&...) : PromiseBase<T>(owner) {}
  template <class V>
  void return_value(V&& value) {
    this->state->value.emplace(std::forward<V>(value));
  }
};
template <>
struct Promise<void> : PromiseBase<void> {
  Promise() = default;
  template <HasScope O, class... Args>
  explicit Promise(O& owner, Args&&...) : PromiseBase<void>(owner) {}
  void return_void() {}
};

}  // namespace detail

// Lets a task go on by itself: it ends with the object whose member it is, or with the run. Its failure is logged.
template <class T>
void Detach(Task<T> task) {}

// Ends all tasks that belong to nobody: the run starts anew.
void EndRun();

}  // namespace engine
