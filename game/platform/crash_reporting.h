#pragma once
#include <string>

namespace platform {

// When the program breaks off, it leaves Crash.txt in the player's folder: where it was, and whose it is. The next run
// takes that into its log, which goes with letters to support.
class CrashReportingController {
public:
  std::string Last;  // what the last run has left; none: ""
  void Initialize();
  void SetIdfa(const std::string& idfa);  // empty ones change nothing
  void SetUserId(const std::string& userId);

private:
  void Write() const;
  std::string idfa, userId;
};

}  // namespace platform
