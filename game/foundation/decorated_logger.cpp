/*
 * Puts a line in front of each message with its level, the seconds since the logger was made, the
 * header and the calling method, then hands it to the Console call for that level. The place comes
 * from the caller's source_location, which Decorate shortens by ClassPath and Method.
 */
#include "game/foundation/decorated_logger.h"

#include <unistd.h>

#include "engine/async/worker.h"
#include "engine/core/format.h"

namespace foundation {
namespace {

// "/src/main/game/analytics/client.cpp" becomes "game/analytics/client".
std::string_view ClassPath(std::string_view file) {
  file = file.substr(0, file.rfind('.'));
  auto start = file.size();
  // Goes back over three slashes at most. With fewer, start ends as npos and the whole path is
  // kept; the test for zero stops start - 1 from wrapping round.
  for (int names = 0; names < 3 && start != file.npos && start > 0; ++names) start = file.rfind('/', start - 1);
  return start == file.npos ? file : file.substr(start + 1);
}

// "Task<> analytics::Client::Send(int)" becomes "Send".
std::string_view Method(std::string_view function) {
  function = function.substr(0, function.find('('));
  // Without a colon or space, npos + 1 is 0 and the whole name stays.
  return function.substr(function.find_last_of(": ") + 1);
}

}  // namespace

std::string DecoratedLogger::Decorate(std::string_view level, const std::string& message, const Where& where) const {
  // A steady clock, so a change of the system time does not bend the count.
  std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
  std::string text = IsMainThread() ? "" : "Thread: " + std::to_string(gettid()) + "  ";
  text += Format("#{0}  [{1:00.000}]  {2}    {3}.{4}", level, time.count(), header, ClassPath(where.file_name()),
                 Method(where.function_name()));
  return text + "\n" + message;
}

void DecoratedLogger::Print(const std::string& message, Where where) const {
  Console::Log(Decorate("LOG", message, where));
}
void DecoratedLogger::Warning(const std::string& message, Where where) const {
  Console::Warning(Decorate("WARNING", message, where));
}
void DecoratedLogger::Error(const std::string& message, Where where) const {
  Console::Error(Decorate("ERROR", message, where));
}
void DecoratedLogger::Assert(bool value, const std::string& message, Where where) const {
  if (!value) Console::Assert(Decorate("ASSERT ERROR", message, where));
}
void DecoratedLogger::Exception(std::exception_ptr exception, const std::string& message, Where where) const {
  Console::Exception(exception, Decorate("EXCEPTION", message, where));
}

}  // namespace foundation
