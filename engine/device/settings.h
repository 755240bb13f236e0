#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Small values that outlive the program. Each is kept alone, at once and whole: when a Set has answered true, its value
// is there at the next start, even if the program is killed right after. One that was never set reads as empty, as does
// one of another type.
struct Settings {
  static bool Open(const std::filesystem::path& folder);  // false: the log says why, and all values end with the run
  static void Close();
  // The file was damaged, and there was no copy to heal it from: all that could still be read is there, and the old
  // file is kept aside. True once after each such Open, for whoever tells the player.
  static bool WereDamaged();

  static bool SetInt(std::string_view key, int value);
  static bool SetDouble(std::string_view key, double value);
  static bool SetText(std::string_view key, std::string_view value);
  static std::optional<int> GetInt(std::string_view key);
  static std::optional<double> GetDouble(std::string_view key);
  static std::optional<std::string> GetText(std::string_view key);

  static bool Has(std::string_view key);
  static bool Delete(std::string_view key);  // one that is not there is no failure
  static bool DeleteAll();
};

}  // namespace engine
