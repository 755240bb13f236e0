#pragma once
#include <sqlite3.h>

#include <atomic>
#include <filesystem>
#include <string>

namespace engine {

// Whatever is written carries a seal, so that one wrong byte is noticed, and the number of its turn: of two rows with
// good seals the later one counts.
constexpr const char* SettingsTable =
    "CREATE TABLE IF NOT EXISTS settings(key TEXT PRIMARY KEY NOT NULL, value, turn INTEGER, seal INTEGER)";
// Before a file is opened, also a new one: others who use this device have no business with the player's accounts.
void KeepPrivate(const std::filesystem::path& file);
void AddSeal(sqlite3* database);       // makes seal(key, value, turn) known to it
int CheckSettings(sqlite3* database);  // SQLITE_CORRUPT, or why that can't be found out

// A second file with all settings. Workers write it right after the first one, which never waits for it.
class SettingsCopy {
public:
  // Gives the first file what it lacks, or has damaged or older. False: there was nothing to give it from.
  bool Open(const std::string& file, const std::string& first);
  void Follow();  // any number of writes of the first file are one here
  void Finish() const;
  void Close();

private:
  int Connect(const std::string& file, const std::string& first);
  int Heal();
  void Write();
  sqlite3* database = nullptr;
  std::atomic<int> behind = 0;  // writes of the first file; 0 when nobody works on it
};

}  // namespace engine
