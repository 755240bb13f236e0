#pragma once
#include <chrono>
#include <exception>
#include <source_location>
#include <string>

namespace foundation {

// Console entries that stand out by a header and tell which method of which file wrote them. Any thread.
class DecoratedLogger {
public:
  using Where = std::source_location;

  explicit DecoratedLogger(std::string header) : header(std::move(header)) {}
  void Print(const std::string& message, Where where = Where::current()) const;
  void Warning(const std::string& message, Where where = Where::current()) const;
  void Error(const std::string& message, Where where = Where::current()) const;
  void Assert(bool value, const std::string& message, Where where = Where::current()) const;
  void Exception(std::exception_ptr exception, const std::string& message, Where where = Where::current()) const;

private:
  std::string Decorate(std::string_view level, const std::string& message, const Where& where) const;
  const std::string header;
  const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

}  // namespace foundation
