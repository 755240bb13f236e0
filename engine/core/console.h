#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/event.h"

namespace engine {

// Thrown where a result was expected of a task that was ended from outside. Never logged.
struct Stopped : std::exception {
  const char* what() const noexcept override { return "the task was stopped"; }
};

enum class LogType { Error, Assert, Warning, Log, Exception };  // in this order in log files

struct LogEntry {
  LogType type = LogType::Log;
  std::string text;
  std::string stack;      // for warnings and plain entries only addresses: the first look for names takes 0.1 s
  bool important = true;  // worth keeping: whatever went wrong, and what was called so
  bool operator==(const LogEntry&) const = default;
};

// Where everything that has something to say says it. Any thread.
struct Console {
  static void Log(std::string text);
  static void Important(std::string text);  // a plain entry that the log file keeps, too
  static void Warning(std::string text);
  static void Error(std::string text);
  static void Assert(std::string text);
  static void Exception(std::exception_ptr error, std::string_view where = {});  // also nested causes

  // For faults of content, which would come back every frame: the same text is said once.
  static void ErrorOnce(std::string text);
  static void ForgetOnce();  // after content was reloaded, and between tests

  static std::string Describe(std::exception_ptr error);

  // Raised on the thread that writes, while no lock is held: handlers may write, too, and must be safe on any thread.
  // When the subscription has ended, no other thread is in the handler any more.
  static Subscription Threaded(std::function<void(const LogEntry&)> handler);
  // Raised on the main thread, at once when it writes itself.
  static Event<const LogEntry&>& Written();
};

}  // namespace engine
