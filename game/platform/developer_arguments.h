#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// What testers switch on a device, without a build of their own: "commandLineArgs.txt" in the player's folder, as
//   --password KEY --language German --showCheats true
// It counts only with the key of this build, see docs/testers.md.
struct AppArgs {
  static std::string PasswordHash;  // MD5 of the key, set by the build; without one, no key fits

  static void Read();  // once a run, before all else
  static void Set(std::string_view text);

  static std::optional<std::string> Get(std::string_view name);  // "--language"
  static bool GetBool(std::string_view name);                    // false also for what is neither true nor false
};

}  // namespace platform
