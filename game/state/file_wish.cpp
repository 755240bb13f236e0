#include "game/state/file_wish.h"

#include <atomic>
#include <map>
#include <mutex>
#include <unordered_map>

#include "engine/device/files.h"

namespace state {
namespace {

std::atomic<std::uint64_t> wishes = 0;
std::mutex mutex;
std::unordered_map<std::string, std::uint64_t> fulfilled;  // the latest turn of each file

struct Waiting {
  std::filesystem::path folder;  // of the player that they belong to
  std::map<std::string, std::string> files;
};

std::map<std::string, std::string>& WaitingFiles() {
  static Waiting waiting;
  if (waiting.folder != Files::Folder()) waiting = {Files::Folder()};
  return waiting.files;
}

}  // namespace

FileWish::FileWish(std::string path) : path(std::move(path)), turn(++wishes) {}

template <class Act>
void FileWish::Fulfil(Act act) const {
  std::lock_guard lock(mutex);
  auto& latest = fulfilled[path];
  if (latest > turn) return;
  latest = turn;
  act();
}

void FileWish::Write(const std::string& content) const {
  Fulfil([&] {
    if (Files::Write(path, content)) WaitingFiles().erase(path);
    else WaitingFiles()[path] = content;
  });
}
void FileWish::Delete() const {
  Fulfil([&] {
    WaitingFiles().erase(path);
    Files::Delete(path);
  });
}

std::optional<std::string> FileWish::Read(const std::string& path) {
  {
    std::lock_guard lock(mutex);
    auto& files = WaitingFiles();
    if (auto found = files.find(path); found != files.end()) return found->second;
  }
  return Files::ReadText(path);
}

bool FileWish::AnyWaits() {
  std::lock_guard lock(mutex);
  return !WaitingFiles().empty();
}

bool FileWish::Repeat() {
  std::lock_guard lock(mutex);
  auto& files = WaitingFiles();
  // The first that fails stands for all others: a full disk would be asked, and the log told, once for each.
  while (!files.empty() && Files::Write(files.begin()->first, files.begin()->second)) files.erase(files.begin());
  return files.empty();
}

}  // namespace state
