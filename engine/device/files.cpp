/*
 * Works on files below one root folder, which Open sets and which the other methods read without a
 * lock. Paths relative to it first go through Find, and an empty result ends the call. Write,
 * Append and Delete then hold a lock chosen by the full path. Reading takes none, because Write
 * puts a finished file in place with a single rename. Failures end in Fail, which logs them and
 * returns false, so that callers can return its result directly.
 */
#include "engine/device/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <mutex>
#include <thread>

#include "engine/core/console.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

fs::path root;
// A path is hashed to one of them, so two writers of one file meet at the same lock. Different
// files may share one, which costs only some waiting.
std::mutex locks[16];                         // for writers of one file
constexpr std::string_view Unfinished = "~";  // ends the name under which a file is written

bool Fail(std::string_view what, std::string_view path, const std::string& why) {
  Console::Error("Can't " + std::string(what) + " \"" + std::string(path) + "\": " + why);
  return false;
}
bool Fail(std::string_view what, std::string_view path, int error) { return Fail(what, path, std::strerror(error)); }

// The full path; empty, and logged, for one that leads out of the folder.
fs::path Find(std::string_view what, std::string_view path, bool folderItself = false) {
  std::error_code error;
  fs::path full;
  // Resolves links and dots, so that the comparison below sees the real place. An absolute path
  // replaces the root when joined and is then found to lie outside. A path with a zero byte stays
  // unresolved, as the system's calls would read it only up to there.
  if (!root.empty() && path.find('\0') == path.npos) full = fs::weakly_canonical(root / path, error);
  if (!full.has_filename()) full = full.parent_path();  // it ended with a slash
  // Compares whole parts of the path and not letters: with the root /data, /database/x is outside.
  // When nothing is left in rest, the path is the root itself, which only some callers allow.
  auto [end, rest] = std::ranges::mismatch(root, full);
  if (!root.empty() && end == root.end() && (folderItself || rest != full.end())) return full;
  Fail(what, path,
       root.empty() ? "the data folder is not open"
       : error      ? error.message()
                    : "not below the data folder");
  return {};
}

class File {
public:
  File(const fs::path& path, int flags) {
    // Find has already resolved the links it met, so one that is now in the last place makes open
    // fail instead of leading elsewhere.
    flags |= O_CLOEXEC | O_NOFOLLOW;
    number = ::open(path.c_str(), flags, 0644);
    // Folders are made only after open has missed them, which saves the work when they exist.
    // Callers report errno, so a failure to make them is put there, too.
    if (number >= 0 || errno != ENOENT || !(flags & O_CREAT)) return;
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    if (error) errno = error.value();
    else number = ::open(path.c_str(), flags, 0644);
  }
  File(const File&) = delete;
  ~File() {
    if (number >= 0) ::close(number);
  }
  bool Write(std::string_view content) {
    while (!content.empty()) {
      // write may take fewer bytes than it was given, so the loop goes on with the rest.
      ssize_t written = ::write(number, content.data(), content.size());
      if (written < 0) return false;
      content.remove_prefix(written);
    }
    return true;
  }
  int number;
};

// A lock_guard can't be moved; it is built right in the caller's variable and must be kept there
// for as long as the file is worked on.
std::lock_guard<std::mutex> Lock(const fs::path& path) {
  return std::lock_guard(locks[fs::hash_value(path) % std::size(locks)]);
}

}  // namespace

bool Files::Open(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  // Find compares the root with resolved paths, so it has to be resolved itself. On failure it
  // becomes empty, and Find then refuses everything.
  root = fs::canonical(folder, error);
  return !error || Fail("open", folder.string(), error.value());
}
const fs::path& Files::Folder() { return root; }

bool Files::TakeFolder(const fs::path& folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  int lock = ::open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (lock < 0) return true;
  // The other one may just be closing.
  for (int attempt = 0; ::flock(lock, LOCK_EX | LOCK_NB) != 0; ++attempt) {
    if (errno != EWOULDBLOCK) return true;
    // Ten pauses of 100 ms, about a second, come before the eleventh failure gives up.
    if (attempt == 10) {
      ::close(lock);
      return false;
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
  }
  // The descriptor stays open on purpose, since closing it would give up the lock.
  return true;  // the system gives it back when the program ends, however it does
}

std::optional<std::string> Files::ReadBytes(std::string_view path) {
  auto full = Find("read", path);
  if (full.empty()) return std::nullopt;
  File file(full, O_RDONLY);
  if (file.number < 0 && errno == ENOENT) return std::nullopt;
  std::string content;
  char part[1 << 16];
  // A failed open leaves -1 here, which skips the loop and reaches the report below with the errno
  // of open.
  ssize_t count = file.number;
  while (count >= 0 && (count = ::read(file.number, part, sizeof part)) > 0) content.append(part, count);
  if (count == 0) return content;
  Fail("read", path, errno);
  return std::nullopt;
}

std::optional<std::string> Files::ReadText(std::string_view path) {
  auto text = ReadBytes(path);
  if (text && text->starts_with("\xEF\xBB\xBF")) text->erase(0, 3);
  return text;
}

bool Files::Write(std::string_view path, std::string_view content) {
  auto full = Find("write", path);
  if (full.empty()) return false;
  auto lock = Lock(full);
  auto unfinished = full;
  // The name lies in the same folder, so rename stays within one file system and replaces the old
  // file in one step. If anything fails before that, the old content is still there.
  unfinished += Unfinished;
  {
    File file(unfinished, O_WRONLY | O_CREAT | O_TRUNC);
    // Without the flush a power cut could leave the new name with nothing in it.
    if (file.number >= 0 && file.Write(content) && ::fdatasync(file.number) == 0 &&
        ::rename(unfinished.c_str(), full.c_str()) == 0)
      return true;
  }
  // Kept before unlink, which may set errno itself.
  int error = errno;
  ::unlink(unfinished.c_str());
  return Fail("write", path, error);
}

bool Files::Append(std::string_view path, std::string_view content) {
  auto full = Find("append to", path);
  if (full.empty()) return false;
  auto lock = Lock(full);
  File file(full, O_WRONLY | O_CREAT | O_APPEND);
  struct stat before{};
  if (file.number >= 0 && ::fstat(file.number, &before) == 0) {
    if (file.Write(content)) return true;
    int error = errno;
    // If the disk is full after 30 of 50 bytes were added to 100, the file is cut back to 100. The
    // reason of the write is then reported.
    if (::ftruncate(file.number, before.st_size) == 0) errno = error;  // nothing rather than a part
  }
  return Fail("append to", path, errno);
}

std::vector<std::string> Files::List(std::string_view folder) {
  std::vector<std::string> names;
  auto full = Find("list", folder, true);
  if (full.empty()) return names;
  std::error_code error;
  for (fs::directory_iterator entry(full, error), end; !error && entry != end; entry.increment(error)) {
    auto name = entry->path().filename().string();
    // A file may vanish between being listed and being asked about; an error code of its own keeps
    // that from ending the loop.
    if (std::error_code gone; entry->is_regular_file(gone) && !name.ends_with(Unfinished))
      names.push_back(std::move(name));
  }
  // A folder that does not exist yet counts as empty and is not logged.
  if (error && error != std::errc::no_such_file_or_directory) Fail("list", folder, error.value());
  std::ranges::sort(names);
  return names;
}

bool Files::Exists(std::string_view path) {
  std::error_code error;
  auto full = Find("look for", path, true);
  return !full.empty() && fs::exists(full, error);
}

bool Files::Delete(std::string_view path) {
  auto full = Find("delete", path);
  if (full.empty()) return false;
  auto lock = Lock(full);
  return ::unlink(full.c_str()) == 0 || errno == ENOENT || Fail("delete", path, errno);
}

bool Files::DeleteFolder(std::string_view path) {
  // The root itself is refused here, so an empty path can't delete the whole data folder.
  auto full = Find("delete", path);
  if (full.empty()) return false;
  std::error_code error;
  fs::remove_all(full, error);
  return !error || Fail("delete", path, error.value());
}

std::int64_t Files::FreeSpace() {
  std::error_code error;
  auto space = fs::space(root, error);
  return error ? 0 : static_cast<std::int64_t>(space.available);
}

}  // namespace engine
