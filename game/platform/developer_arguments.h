#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// What testers switch on a device, without a build of their own: "commandLineArgs.txt" in the player's folder, as
//   --password KEY --language German --showCheats true
// It counts only with the key of this build, see docs/languages.md.
struct AppArgs {
  static void Read();  // once a run, before all else
  // The hash is the key's MD5; without one, no key fits.
  static void Set(std::string_view text, std::string_view passwordHash);

  static std::optional<std::string> Get(std::string_view name);  // "--language"
  static bool GetBool(std::string_view name);                    // false also for what is neither true nor false
};

}  // namespace platform
