/*
 * Keeps settings as rows of an SQLite table with a write-ahead log, and has a second database
 * follow as a copy. Open connects; if that fails it sets a damaged file aside and rescues its
 * rows, tries to work as the only connection, or ends up in memory. Reads and writes borrow one of
 * the prepared queries through a Row, which resets it at its end. After each commit AfterWrite
 * lets the copy follow and has a worker tidy a long log. database, queries and turn are shared by
 * all of these steps.
 */
#include "engine/device/settings.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <atomic>
#include <limits>
#include <stdexcept>

#include "engine/async/worker.h"
#include "engine/core/console.h"
#include "engine/device/setting_keys.h"
#include "engine/device/settings_copy.h"
#include "engine/device/settle.h"

namespace engine {
namespace {

// Of the log, in pages of 4 KB: the next start has to read it. Only endless writing gets past the first.
constexpr int TidyAbove = 500, WaitAbove = 5000;

// The values are indexes into texts and queries, so the order has to be the same as in texts.
enum Query { Write, Read, Remove, Clear, QueryCount };
constexpr const char* texts[QueryCount] = {
    ("INSERT INTO settings VALUES(?1, ?2, ?3, seal(?1, ?2, ?3)) ON CONFLICT(key)"
     " DO UPDATE SET value = excluded.value, turn = excluded.turn, seal = excluded.seal"),
    "SELECT value FROM settings WHERE key = ?1",
    "DELETE FROM settings WHERE key = ?1",
    "DELETE FROM settings",
};

std::string file;  // empty: in memory only
sqlite3* database = nullptr;
sqlite3_stmt* queries[QueryCount] = {};
// True from the order until the worker is done; AfterWrite and Close wait for it to become false.
std::atomic<bool> checkpointing = false;
bool wereDamaged = false;
SettingsCopy copy;
sqlite3_int64 turn = 0;  // of the last write

// Writing goes on meanwhile, which is why this has a connection of its own.
void Checkpoint(const std::string& file) {
  sqlite3* own = nullptr;
  int result = sqlite3_open_v2(file.c_str(), &own, SQLITE_OPEN_READWRITE, nullptr);
  if (result == SQLITE_OK)
    result = sqlite3_wal_checkpoint_v2(own, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
  // Busy is no reason to warn: the log stays long, and a later write orders the next try.
  if (result != SQLITE_OK && result != SQLITE_BUSY)
    Console::Warning(std::string("The log of the settings stays as it is: ") + sqlite3_errmsg(own));
  sqlite3_close(own);
}

// SQLite calls this after the commit, when the write lock is free again, so a checkpoint may run
// in here.
int AfterWrite(void*, sqlite3*, const char*, int pages) {
  if (pages > WaitAbove) {
    // Past 5000 pages, about 20 MB, the writer does the work itself and is slowed down by it, or
    // the log could grow faster than the worker tidies it.
    checkpointing.wait(true);
    copy.Finish();  // while it reads, the log can't begin anew
    sqlite3_wal_checkpoint_v2(database, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
  }
  copy.Follow();
  // exchange gives the old value, so one checkpoint is on its way at a time.
  if (pages < TidyAbove || checkpointing.exchange(true)) return SQLITE_OK;
  // Takes a copy of the name, so that the worker doesn't read the global one.
  WriteOnWorker([file = file] {
    Checkpoint(file);
    checkpointing = false;
    checkpointing.notify_all();
  });
  return SQLITE_OK;
}

void Disconnect() {
  copy.Close();
  // SQLite refuses to close a connection that still has prepared statements. The exchanges leave
  // null behind, which makes a second call harmless.
  for (auto& query : queries) sqlite3_finalize(std::exchange(query, nullptr));
  sqlite3_close(std::exchange(database, nullptr));
}

// Stops at the first error and leaves database as it is, so that the caller can read the message;
// Disconnect has to follow.
int Connect(const char* name, bool isAlone = false) {
  int result = sqlite3_open_v2(name, &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_URI, nullptr);
  if (result != SQLITE_OK) return result;
  sqlite3_busy_timeout(database, 1000);
  // Has to come before the log is first used: then SQLite needs no shared memory file beside the
  // database.
  if (isAlone) sqlite3_exec(database, "PRAGMA locking_mode = EXCLUSIVE", nullptr, nullptr, nullptr);
  result = sqlite3_exec(database, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA secure_delete = OFF",
                        nullptr, nullptr, nullptr);
  if (result == SQLITE_OK) result = sqlite3_exec(database, SettingsTable, nullptr, nullptr, nullptr);
  if (result != SQLITE_OK) return result;
  result = CheckSettings(database);
  if (result != SQLITE_OK) return result;
  // Before the queries are prepared, as Write calls seal.
  AddSeal(database);
  // Files of older versions have no seals.
  if (sqlite3_exec(database, "SELECT turn, seal FROM settings LIMIT 0", nullptr, nullptr, nullptr) != SQLITE_OK) {
    // In one transaction, so that a file never has just one of the columns. Their order matters
    // too, since Write names no columns and gives key, value, turn, seal.
    result = sqlite3_exec(database,
                          "BEGIN; ALTER TABLE settings ADD COLUMN turn INTEGER;"
                          "ALTER TABLE settings ADD COLUMN seal INTEGER; COMMIT",
                          nullptr, nullptr, nullptr);
    if (result != SQLITE_OK) return result;
  }
  for (int query = 0; query < QueryCount; ++query) {
    result = sqlite3_prepare_v3(database, texts[query], -1, SQLITE_PREPARE_PERSISTENT, &queries[query], nullptr);
    if (result != SQLITE_OK) return result;
  }
  // Takes the place of SQLite's automatic checkpoint. Set last, so that the changes to the table
  // above don't call it.
  sqlite3_wal_hook(database, AfterWrite, nullptr);
  return SQLITE_OK;
}

// With its log, so that somebody can still try to read it. Empty when it can't be moved.
std::string KeepAside(const std::string& reason) {
  std::error_code error;
  std::string aside;
  // Counts up to the first free name, so that an earlier broken file isn't overwritten.
  for (int number = 1; aside.empty() || std::filesystem::exists(aside, error); ++number)
    aside = file + ".broken-" + std::to_string(number);
  std::filesystem::rename(file, aside, error);
  if (error) return {};
  // SQLite finds a log by the name of its database, so both need the same new name. There may be
  // none, which is no error here.
  std::filesystem::rename(file + "-wal", aside + "-wal", error);
  std::filesystem::remove(file + "-shm", error);
  Console::Error("The settings are damaged (" + reason + "). They are kept as " + aside);
  return aside;
}

// Takes over the rows of a damaged file. Its index is not asked, and pages that can't be read cost only their own rows.
class Rescue {
public:
  // Writes into the global database, which must already be connected to the new file.
  explicit Rescue(const std::string& from) {
    sqlite3_open_v2(from.c_str(), &damaged, SQLITE_OPEN_READONLY, nullptr);
    // Closing must not work the log into the file that was kept aside.
    sqlite3_db_config(damaged, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // The passes can meet the same row twice; IGNORE keeps the first and adds nothing to the
    // count.
    sqlite3_prepare_v2(database, "INSERT OR IGNORE INTO settings VALUES(?1, ?2, ?3, ?4)", -1, &insert, nullptr);
    bool hasSeals = sqlite3_exec(damaged, "SELECT turn, seal FROM settings LIMIT 0", nullptr, nullptr, nullptr) == 0;
    columns = hasSeals ? "key, value, turn, seal" : "key, value, NULL, NULL";
  }
  Rescue(const Rescue&) = delete;
  ~Rescue() {
    sqlite3_finalize(insert);
    sqlite3_close(damaged);
  }
  int Run() {  // how many
    // One transaction for all rows spares a commit for each.
    sqlite3_exec(database, "BEGIN", nullptr, nullptr, nullptr);
    if (!Copy("ORDER BY rowid")) {
      // The way back overwrites last, so the end of the way forward is noted first.
      sqlite3_int64 first = last;
      Copy("ORDER BY rowid DESC");
      // Between the first and the last damaged page each row is looked up alone.
      constexpr sqlite3_int64 Most = 100'000;
      for (auto row = first + 1; row < std::min(last, first + Most); ++row)
        Copy(("WHERE rowid = " + std::to_string(row)).c_str());
    }
    sqlite3_exec(database, "COMMIT", nullptr, nullptr, nullptr);
    return count;
  }

private:
  bool Copy(const char* which) {  // false: it ended at something damaged
    sqlite3_stmt* rows = nullptr;
    auto text = "SELECT " + std::string(columns) + ", rowid FROM settings NOT INDEXED " + which;
    int result = sqlite3_prepare_v2(damaged, text.c_str(), -1, &rows, nullptr);
    while (result == SQLITE_OK || result == SQLITE_ROW) {
      result = sqlite3_step(rows);
      if (result != SQLITE_ROW) break;
      last = sqlite3_column_int64(rows, 4);
      if (sqlite3_column_type(rows, 0) != SQLITE_TEXT) continue;
      // Hands over the values with their types, so that a number stays a number.
      for (int place : {0, 1, 2, 3}) sqlite3_bind_value(insert, place + 1, sqlite3_column_value(rows, place));
      if (sqlite3_step(insert) == SQLITE_DONE) count += sqlite3_changes(database);
      sqlite3_reset(insert);
    }
    sqlite3_finalize(rows);
    // Only DONE means that the rows came to their end; an error in preparing or reading makes this
    // false.
    return result == SQLITE_DONE;
  }
  sqlite3* damaged = nullptr;
  sqlite3_stmt* insert = nullptr;
  const char* columns = "";
  sqlite3_int64 last = 0;  // row that was read
  int count = 0;
};

// Where nothing may be written, the values are there all the same.
bool ReadOnly(const std::string& from) {
  std::string address = "file:";
  // These characters mean something in a URI: "a#b" has to be written "a%23b", or the name would
  // end at "a".
  for (char c : from) {
    if (c == '%') address += "%25";
    else if (c == '?') address += "%3F";
    else if (c == '#') address += "%23";
    else address += c;
  }
  // The second way takes the file as one that nobody changes and does without locks, which helps
  // where the first can't create what it needs.
  for (auto how : {"?mode=ro", "?mode=ro&immutable=1"}) {
    sqlite3_stmt* attach = nullptr;
    std::string name = address + how;
    sqlite3_prepare_v2(database, "ATTACH ?1 AS kept", -1, &attach, nullptr);
    sqlite3_bind_text(attach, 1, name.c_str(), -1, SQLITE_STATIC);
    sqlite3_step(attach);
    sqlite3_finalize(attach);
    int result = sqlite3_exec(database, "INSERT INTO settings(key, value) SELECT key, value FROM kept.settings",
                              nullptr, nullptr, nullptr);
    sqlite3_exec(database, "DETACH kept", nullptr, nullptr, nullptr);
    if (result == SQLITE_OK) return true;
  }
  return false;
}

// What has no good seal by now is kept as it is: whoever reads it has to judge.
void Seal() {
  // IS NOT also finds rows whose seal is null, as in a table that has just got the column; with <>
  // they would be passed over.
  sqlite3_exec(database,
               "UPDATE settings SET turn = 0, seal = seal(key, value, 0) WHERE seal IS NOT seal(key, value, turn)",
               nullptr, nullptr, nullptr);
  sqlite3_exec(
      database, "SELECT max(turn) FROM settings",
      [](void*, int, char** answer, char**) {
        // The maximum of an empty table is null. The next write takes the number after this one.
        turn = answer[0] ? std::atoll(answer[0]) : 0;
        return 0;
      },
      nullptr, nullptr);
}

class Row {
public:
  Row(Query query, std::string_view key) : statement(queries[query]) {
    // The queries are null before Open and after Close.
    if (!statement) throw std::logic_error("The settings are not open");
    if (query != Clear) Bind(1, key);
  }
  Row(const Row&) = delete;
  ~Row() {
    // A query that isn't reset would keep its read open and hold back the log. The bindings point
    // at text of the caller and are cleared for that reason.
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
  }
  void Bind(int place, std::string_view text) {
    // A null pointer would store null, so an empty view without data becomes an empty text.
    // Nothing is copied: the text has to outlive the Row.
    sqlite3_bind_text64(statement, place, text.data() ? text.data() : "", text.size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  bool Run(std::string_view what) {
    if (statement == queries[Write]) sqlite3_bind_int64(statement, 3, ++turn);
    // In memory the write succeeds, but the answer is false because the value ends with the
    // program.
    if (sqlite3_step(statement) == SQLITE_DONE) return !file.empty();
    Console::Error("The setting " + std::string(what) + " can't be written: " + sqlite3_errmsg(database));
    return false;
  }
  // SQLite numbers its types from 1, with 5 for null, so 0 is free to mean that there is no row.
  int Type(std::string_view key) {  // of its value, 0 for none
    int result = sqlite3_step(statement);
    if (result == SQLITE_ROW) return sqlite3_column_type(statement, 0);
    if (result != SQLITE_DONE)
      Console::Error("The setting " + std::string(key) + " can't be read: " + sqlite3_errmsg(database));
    return 0;
  }
  sqlite3_stmt* const statement;
};

}  // namespace

bool Settings::Open(const std::filesystem::path& folder) {
  Close();
  wereDamaged = false;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  file = folder / "settings.db";
  KeepPrivate(file);
  int result = Connect(file.c_str());
  // Other errors, such as a full disk, say nothing against the content, and the file stays where
  // it is.
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR) {
    Disconnect();
    auto aside = KeepAside(sqlite3_errstr(result));
    KeepPrivate(file);
    result = Connect(file.c_str());
    wereDamaged = !aside.empty();
    if (wereDamaged && result == SQLITE_OK)
      Console::Important("Settings that could still be read: " + std::to_string(Rescue(aside).Run()));
  }
  if (result == SQLITE_OK) {
    // The copy is opened in any case, and its answer true takes the damage back.
    wereDamaged &= !copy.Open(folder / "settings-copy.db", file);
    Seal();
    copy.Follow();
    return true;
  }
  // The message belongs to the connection and has to be read before Disconnect.
  std::string reason = sqlite3_errmsg(database);
  Disconnect();
  // A full disk has no room for what several connections share. One alone reads all, and writes again as soon
  // as there is room.
  if (Connect(file.c_str(), true) == SQLITE_OK) {
    Seal();
    return true;
  }
  Disconnect();
  Console::Error("The settings in " + folder.string() + " can't be opened: " + reason);
  Connect(":memory:");
  // The copy is asked only when the file itself can't be read.
  if (!ReadOnly(file)) ReadOnly(folder / "settings-copy.db");
  // Cleared after its last use above. From here on it makes Run answer false.
  file.clear();
  return false;
}

void Settings::Close() {
  // The worker has to be done with its checkpoint before the connections go.
  checkpointing.wait(true);
  Disconnect();
}

// Asking resets it, so the damage is told once.
bool Settings::WereDamaged() { return std::exchange(wereDamaged, false); }

bool Settings::SetInt(std::string_view key, int value) {
  Row row(Write, key);
  sqlite3_bind_int(row.statement, 2, value);
  return row.Run(key);
}
bool Settings::SetDouble(std::string_view key, double value) {
  Row row(Write, key);
  sqlite3_bind_double(row.statement, 2, value);  // stores not-a-number as null
  return row.Run(key);
}
bool Settings::SetText(std::string_view key, std::string_view value) {
  Row row(Write, key);
  row.Bind(2, value);
  return row.Run(key);
}

std::optional<int> Settings::GetInt(std::string_view key) {
  Row row(Read, key);
  // Only a value stored as a whole number counts; nothing is converted.
  if (row.Type(key) != SQLITE_INTEGER) return std::nullopt;
  return sqlite3_column_int(row.statement, 0);
}
std::optional<double> Settings::GetDouble(std::string_view key) {
  Row row(Read, key);
  switch (row.Type(key)) {
    case SQLITE_FLOAT: return sqlite3_column_double(row.statement, 0);
    // The other half of SetDouble, where not-a-number became null.
    case SQLITE_NULL: return std::numeric_limits<double>::quiet_NaN();
    default: return std::nullopt;
  }
}
std::optional<std::string> Settings::GetText(std::string_view key) {
  Row row(Read, key);
  if (row.Type(key) != SQLITE_TEXT) return std::nullopt;
  auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row.statement, 0));
  // Takes the length from SQLite, so zeros within the text survive. The pointer holds until row is
  // reset, after the string was made.
  return std::string(text, sqlite3_column_bytes(row.statement, 0));
}

bool Settings::Has(std::string_view key) { return Row(Read, key).Type(key) != 0; }
// The copy would bring it back if the game were killed now.
bool Settings::Delete(std::string_view key) {
  // The Row ends with this statement, so the query is reset before the copy catches up.
  bool isGone = Row(Remove, key).Run(key);
  copy.Finish();
  return isGone;
}
bool Settings::DeleteAll() {
  bool areGone = Row(Clear, {}).Run("table");
  copy.Finish();
  return areGone;
}

void SettleSettings() {
  // With synchronous = NORMAL a commit isn't forced to the disk, so the log may still be on its
  // way there. Without a log there is nothing to do.
  int log = file.empty() ? -1 : ::open((file + "-wal").c_str(), O_WRONLY | O_CLOEXEC);
  if (log < 0) return;
  ::fdatasync(log);
  ::close(log);  // SQLite holds its locks on the other files
}

std::vector<std::string> SettingKeys() {
  std::vector<std::string> keys;
  // An error isn't reported: the answer then holds the keys that were read up to it.
  sqlite3_exec(
      database, "SELECT key FROM settings ORDER BY key",
      [](void* keys, int, char** row, char**) {
        static_cast<std::vector<std::string>*>(keys)->emplace_back(row[0]);
        return 0;
      },
      &keys, nullptr);
  return keys;
}

}  // namespace engine
