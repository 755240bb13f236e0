#pragma once
#include <string>

namespace platform {

enum class InternetStatus { None = 0, Connected, WaitForConnect, Stopped };

// Hears of what can't be had from afar, though the game can't go on without it. The first such failure holds the start,
// and the player reads of it in a window that lets the game begin anew.
class ConnectionManager {
public:
  InternetStatus Status() const { return status; }
  bool IsStopped() const { return status == InternetStatus::Stopped; }
  const std::string& Error() const { return error; }  // what support asks for
  bool ReportFail(std::string error);                 // false: it was stopped before

private:
  InternetStatus status = InternetStatus::None;
  std::string error;
};

}  // namespace platform
