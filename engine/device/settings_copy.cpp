/*
 * Keeps a second settings file on its own connection, with the first file attached to it, so that
 * plain SQL can carry rows either way. Opening brings rows from the copy to the first file; after
 * that, Follow has a worker carry changes the other way. Seals and turns decide which of two rows
 * counts. The counter behind links the writing thread, the worker and Finish, and the connection
 * may be closed only once it is back at 0.
 */
#include "engine/device/settings_copy.h"

#include <fcntl.h>
#include <unistd.h>
#include <zlib.h>

#include <filesystem>
#include <string_view>
#include <utility>

#include "engine/async/worker.h"
#include "engine/core/console.h"

namespace engine {

// Mode 0600 counts only for a file that is created here, empty, before SQLite would do it with
// wider rights; one that exists loses the rights of group and others in the second step.
void KeepPrivate(const std::filesystem::path& file) {
  using enum std::filesystem::perms;
  ::close(::open(file.c_str(), O_CREAT | O_CLOEXEC, 0600));
  std::error_code error;
  std::filesystem::permissions(file, group_all | others_all, std::filesystem::perm_options::remove, error);
}

void AddSeal(sqlite3* database) {
  auto seal = [](sqlite3_context* context, int count, sqlite3_value** values) {
    uLong sum = 0;
    for (int i = 0; i < count; ++i) {
      auto* bytes = static_cast<const Bytef*>(sqlite3_value_blob(values[i]));
      // Asking for the blob turns a number into text, so its length must be asked for afterwards.
      sum = crc32(sum, bytes, bytes ? sqlite3_value_bytes(values[i]) : 0);
    }
    sqlite3_result_int64(context, static_cast<sqlite3_int64>(sum));
  };
  sqlite3_create_function(database, "seal", 3, SQLITE_UTF8 | SQLITE_DETERMINISTIC, nullptr, seal, nullptr, nullptr);
}

int CheckSettings(sqlite3* database) {
  bool whole = false;
  int result = sqlite3_exec(
      database, "PRAGMA main.quick_check(1)",
      [](void* whole, int, char** answer, char**) {
        *static_cast<bool*>(whole) = std::string_view(answer[0] ? answer[0] : "") == "ok";
        return 0;
      },
      &whole, nullptr);
  // Damage is an answer of the check, not a failure of the call, so it is made an error code here.
  return result == SQLITE_OK && !whole ? SQLITE_CORRUPT : result;
}

int SettingsCopy::Connect(const std::string& file, const std::string& first) {
  KeepPrivate(file);
  int result = sqlite3_open(file.c_str(), &database);
  if (result != SQLITE_OK) return result;
  sqlite3_busy_timeout(database, 1000);
  AddSeal(database);
  sqlite3_exec(database, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL", nullptr, nullptr, nullptr);
  result = sqlite3_exec(database, SettingsTable, nullptr, nullptr, nullptr);
  if (result == SQLITE_OK) result = CheckSettings(database);
  if (result != SQLITE_OK) return result;
  sqlite3_stmt* attach = nullptr;
  sqlite3_prepare_v2(database, "ATTACH ?1 AS first", -1, &attach, nullptr);
  sqlite3_bind_text(attach, 1, first.c_str(), -1, SQLITE_STATIC);
  sqlite3_step(attach);
  return sqlite3_finalize(attach);
}

// A copy that is itself broken is deleted and begun anew: Heal then counts 0 and the answer is
// false, yet the connection stays open for Follow. After other errors, such as a lock, the file is
// left alone.
bool SettingsCopy::Open(const std::string& file, const std::string& first) {
  int result = Connect(file, first);
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR) {
    Close();
    std::error_code error;
    for (auto end : {"", "-wal", "-shm"}) std::filesystem::remove(file + end, error);
    result = Connect(file, first);
  }
  int count = result == SQLITE_OK ? Heal() : -1;
  if (count < 0) Close();  // it stays as it is, for the next start
  return count > 0;
}

// Answers how many there are, -1 when the first file can't be given them.
int SettingsCopy::Heal() {
  // Unlike <>, IS NOT also finds a row whose seal is NULL.
  sqlite3_exec(database, "DELETE FROM main.settings WHERE seal IS NOT seal(key, value, turn)", nullptr, nullptr,
               nullptr);
  int count = 0;
  sqlite3_exec(
      database, "SELECT count(*) FROM main.settings",
      [](void* count, int, char** answer, char**) {
        *static_cast<int*>(count) = std::atoi(answer[0]);
        return 0;
      },
      &count, nullptr);
  int before = sqlite3_total_changes(database);
  // An own row of turn 5 stays against turn 4 of the copy and gives way to turn 7; with a bad seal
  // it gives way to 4, too.
  int result = sqlite3_exec(database,
                            "INSERT OR REPLACE INTO first.settings SELECT * FROM main.settings AS copy WHERE NOT EXISTS"
                            "(SELECT 1 FROM first.settings AS own WHERE own.key = copy.key AND own.turn >= copy.turn"
                            " AND own.seal = seal(own.key, own.value, own.turn))",
                            nullptr, nullptr, nullptr);
  if (result != SQLITE_OK) return -1;
  if (int healed = sqlite3_total_changes(database) - before)
    Console::Important("Settings that come from their copy: " + std::to_string(healed));
  return count;
}

void SettingsCopy::Follow() {
  if (!database || behind++ > 0) return;
  WriteOnWorker([this] {
    int known = 0;
    // If behind grows from 1 to 3 during Write, the exchange fails and one more round takes in
    // both changes before 3 becomes 0.
    do {
      known = behind;
      Write();
    } while (!behind.compare_exchange_strong(known, 0));
    behind.notify_all();
  });
}

void SettingsCopy::Finish() const {
  while (int known = behind) behind.wait(known);
}

// What can't be written now is written with the next change.
void SettingsCopy::Write() {
  sqlite3_exec(database,
               "BEGIN;"
               "INSERT OR REPLACE INTO main.settings SELECT * FROM first.settings AS own WHERE NOT EXISTS"
               "(SELECT 1 FROM main.settings AS copy WHERE copy.key = own.key AND copy.turn = own.turn);"
               "DELETE FROM main.settings WHERE key NOT IN (SELECT key FROM first.settings);"
               "COMMIT",
               nullptr, nullptr, nullptr);
  // An error stops the statements before COMMIT, and a transaction left open would make the next
  // BEGIN fail.
  if (!sqlite3_get_autocommit(database)) sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
}

// The worker uses this connection, so it has to finish first. The null left behind makes Follow do
// nothing and a second Close harmless.
void SettingsCopy::Close() {
  Finish();
  sqlite3_close(std::exchange(database, nullptr));
}

}  // namespace engine
