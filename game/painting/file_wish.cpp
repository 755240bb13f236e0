/*
 * Each wish draws a rising number when it is made, and a wish older than the last one carried out
 * for its path does nothing.
 */
#include "game/painting/file_wish.h"

#include <atomic>
#include <mutex>
#include <unordered_map>

#include "engine/device/files.h"

namespace painting {
namespace {

std::atomic<std::uint64_t> wishes = 0;
std::mutex mutex;
std::unordered_map<std::string, std::uint64_t> fulfilled;  // the latest turn of each file

}  // namespace

FileWish::FileWish(std::string path) : path(std::move(path)), turn(++wishes) {}

template <class Act>
void FileWish::Fulfil(Act act) const {
  // Held while act runs too, so that no other wish can come between the check and the file work.
  std::lock_guard lock(mutex);
  auto& latest = fulfilled[path];
  if (latest > turn) return;
  latest = turn;
  act();
}

void FileWish::Write(const std::string& content) const {
  Fulfil([&] { Files::Write(path, content); });
}
void FileWish::Delete() const {
  Fulfil([&] { Files::Delete(path); });
}

}  // namespace painting
