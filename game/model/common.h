#pragma once
#include <string>

namespace model {

struct CommonDef {
  std::string CompatibleVersion;  // the oldest version of the game that may use these definitions
  std::string Password;           // MD5 of the code that opens the developers' menu; without one it stays closed
  bool IsNoAdsEnabled = false;
};

}  // namespace model
