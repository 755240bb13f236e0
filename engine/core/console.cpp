/*
 * Writes log entries to stderr and passes them on to handlers. Write prints first, then calls the
 * threaded listeners on the writing thread, and last raises the Written event, directly on the
 * main thread or through Post from others. One mutex guards the listeners and the texts said once;
 * it is never held while a handler runs, so handlers may log or subscribe themselves. A counter
 * for each thread keeps handlers that log from going on without end.
 */
#include "engine/core/console.h"

#define BOOST_STACKTRACE_LINK
#include <boost/stacktrace.hpp>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <ctime>
#include <mutex>
#include <unordered_set>

#include "engine/async/worker.h"

extern "C" const char __executable_start;

namespace engine {
namespace {

struct Listener final : Subscription::Slot {
  std::function<void(const LogEntry&)> handler;
  int running = 0;
  bool ended = false;
  void End() override;
};

struct State {
  std::mutex mutex;
  std::condition_variable returned;
  std::vector<std::shared_ptr<Listener>> listeners;
  std::unordered_set<std::string> saidOnce;
  Event<const LogEntry&> written;
};
State& TheState() {
  static auto& state = *new State;  // for ever: others still write while the program ends
  return state;
}

thread_local int depth = 0;  // how many entries this thread is reporting at the moment

// Waits until no thread is inside the handler, so that what it uses may be destroyed afterwards. A
// thread that is reporting can't wait, since it might be waiting for itself; then the handler may
// still be running elsewhere when this returns.
void Listener::End() {
  auto& state = TheState();
  std::unique_lock lock(state.mutex);
  ended = true;
  std::erase_if(state.listeners, [&](auto& listener) { return listener.get() == this; });
  if (depth == 0) state.returned.wait(lock, [&] { return running == 0; });
}

// Checking ended and counting up happen under one lock, so End either sees this call and waits or
// keeps it from starting. An exception from the handler is caught, or running would stay up and
// End would wait for ever.
void Report(Listener& listener, const LogEntry& entry) {
  auto& state = TheState();
  {
    std::lock_guard lock(state.mutex);
    if (listener.ended) return;
    ++listener.running;
  }
  try {
    listener.handler(entry);
  } catch (...) {
    LogCurrentException("log handler");
  }
  std::lock_guard lock(state.mutex);
  --listener.running;
  state.returned.notify_all();
}

void Print(LogType type, const std::string& text) {
  // In the order of LogType, whose value is the index.
  static constexpr const char* names[] = {"Error", "Assertion", "Warning", "Log", "Exception"};
  auto now = std::chrono::system_clock::now().time_since_epoch();
  std::time_t seconds = std::chrono::duration_cast<std::chrono::seconds>(now).count();
  int thousandths = static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count() % 1000);
  std::tm wall{};
  localtime_r(&seconds, &wall);
  std::fprintf(stderr, "%-9s %02d:%02d:%02d.%03d %s\n", names[static_cast<int>(type)], wall.tm_hour, wall.tm_min,
               wall.tm_sec, thousandths, text.c_str());
}

// The number of frames left out holds only while this and Write are not inlined. Logs and warnings
// get bare addresses, which saves looking up names; counted from the start of the program, they
// don't depend on where it was loaded.
[[gnu::noinline]] std::string Stack(LogType type) {
  boost::stacktrace::stacktrace frames(3, 32);  // without this one, Write and the console's own
  if (type != LogType::Log && type != LogType::Warning) return to_string(frames);
  std::string text;
  for (auto& frame : frames) {
    char address[32];
    std::snprintf(address, sizeof address, "%#tx ", static_cast<const char*>(frame.address()) - &__executable_start);
    text += address;
  }
  return text;
}

// An entry written by a handler is still passed on, at depth 1; one written in answer to that, at
// depth 2, is just printed. The listeners are copied under the lock and called without it, and
// their shared pointers keep them alive meanwhile. The entry is moved away only after they have
// seen it.
[[gnu::noinline]] void Write(LogType type, std::string text, bool important = true) {
  Print(type, text);
  if (depth > 1) return;  // a handler that has something to say to each entry, also to its own
  struct Level {
    Level() { ++depth; }
    ~Level() { --depth; }
  } level;
  auto& state = TheState();
  std::vector<std::shared_ptr<Listener>> listeners;
  {
    std::lock_guard lock(state.mutex);
    listeners = state.listeners;
  }
  LogEntry entry{type, std::move(text), Stack(type), important};
  for (auto& listener : listeners) Report(*listener, entry);
  if (IsMainThread()) state.written(entry);
  else Post([entry = std::move(entry)] { Console::Written()(entry); });
}

}  // namespace

void LogCurrentException(std::string_view where) noexcept {
  try {
    Console::Exception(std::current_exception(), where);
  } catch (...) {
    // Needs no memory, which may be what has run out.
    std::fputs("An exception could not be logged\n", stderr);
  }
}

void Console::Log(std::string text) { Write(LogType::Log, std::move(text), false); }
void Console::Important(std::string text) { Write(LogType::Log, std::move(text)); }
void Console::Warning(std::string text) { Write(LogType::Warning, std::move(text), false); }
void Console::Error(std::string text) { Write(LogType::Error, std::move(text)); }
void Console::Assert(std::string text) { Write(LogType::Assert, std::move(text)); }

void Console::Exception(std::exception_ptr error, std::string_view where) {
  // Thrown again just to learn its type: Stopped is dropped without an entry, and anything else
  // goes on below, even a null pointer.
  try {
    if (error) std::rethrow_exception(error);
  } catch (const Stopped&) {
    return;
  } catch (...) {}
  std::string text(where);
  if (!text.empty()) text += ": ";
  Write(LogType::Exception, text + Describe(error));
}

void Console::ErrorOnce(std::string text) {
  auto& state = TheState();
  {
    std::lock_guard lock(state.mutex);
    // The lock must be released before Write, which takes the same mutex.
    if (!state.saidOnce.insert(text).second) return;
  }
  Write(LogType::Error, std::move(text));
}

void Console::ForgetOnce() {
  auto& state = TheState();
  std::lock_guard lock(state.mutex);
  state.saidOnce.clear();
}

// Follows nested exceptions inwards, the outermost text first: "Can't load: No such file". One
// that is no std::exception ends the chain.
std::string Console::Describe(std::exception_ptr error) {
  if (!error) return "no exception";
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& exception) {
    std::string text = exception.what();
    auto* outer = dynamic_cast<const std::nested_exception*>(&exception);
    return outer && outer->nested_ptr() ? text + ": " + Describe(outer->nested_ptr()) : text;
  } catch (...) {
    return "an exception without a text";
  }
}

// The handler is called on whichever thread writes, perhaps on several at once.
Subscription Console::Threaded(std::function<void(const LogEntry&)> handler) {
  auto listener = std::make_shared<Listener>();
  listener->handler = std::move(handler);
  auto& state = TheState();
  std::lock_guard lock(state.mutex);
  state.listeners.push_back(listener);
  return Subscription(std::move(listener));
}

Event<const LogEntry&>& Console::Written() { return TheState().written; }

}  // namespace engine
