#include "engine/device/doorbell.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr char Ringing = '!', End = '.';
std::string BellIn(const std::filesystem::path& folder) { return folder / "bell"; }

}  // namespace

// Open for writing, too: else it would be over with the first who rings.
Doorbell::Doorbell(const std::filesystem::path& folder, std::function<void()> rung) {
  ::mkfifo(BellIn(folder).c_str(), 0600);  // or it is there from the last time
  pipe = ::open(BellIn(folder).c_str(), O_RDWR | O_CLOEXEC);
  if (pipe < 0) return;
  listener = std::thread([pipe = pipe, rung = std::move(rung)] {
    for (char heard = 0; ::read(pipe, &heard, 1) == 1 && heard != End;) rung();
  });
}

Doorbell::~Doorbell() {
  if (pipe < 0) return;
  if (::write(pipe, &End, 1) == 1) listener.join();
  else listener.detach();
  ::close(pipe);
}

bool Doorbell::Ring(const std::filesystem::path& folder) {
  int bell = ::open(BellIn(folder).c_str(), O_WRONLY | O_NONBLOCK | O_CLOEXEC);  // only while somebody listens
  if (bell < 0) return false;
  bool isHeard = ::write(bell, &Ringing, 1) == 1;
  ::close(bell);
  return isHeard;
}

}  // namespace engine
