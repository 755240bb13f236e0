#include "engine/device/reminders.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <vector>

#include "engine/core/time.h"

namespace engine {
namespace {

// No shell reads these words.
pid_t Start(std::vector<std::string> words, int output) {
  std::vector<char*> arguments;
  for (auto& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  if (output < 0) posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  else posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
  posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  pid_t child = 0;
  if (posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ) != 0) child = 0;
  posix_spawn_file_actions_destroy(&actions);
  return child;
}

// The desktop is told in order: what clears all timers must not meet those that are set right after it, nor come before
// those that were set just now. A desktop that doesn't answer holds nobody up.
std::vector<pid_t> setting, clearing;
void Finish(std::vector<pid_t>& children) {
  int patience = 50;
  for (auto child : std::exchange(children, {}))
    while (waitpid(child, nullptr, WNOHANG) == 0 && patience-- > 0) usleep(10'000);
}
void Tell(std::vector<std::string> words, std::vector<pid_t>& before, std::vector<pid_t>& own) {
  if (!Reminders::AreOn) return;
  Finish(before);
  if (pid_t child = Start(std::move(words), -1)) own.push_back(child);
}

// The desktop's timers put variables in place of "$NAME".
std::string Plain(const std::string& text) {
  std::string plain;
  for (char c : text) plain += c == '$' ? "$$" : std::string(1, c);
  return plain;
}

}  // namespace

// Once the game is deleted, there is nothing that they could start, and they go without a word.
void Reminders::Set(const Note& note) {
  std::error_code error;
  auto program = std::filesystem::read_symlink("/proc/self/exe", error).string();
  Tell({"systemd-run", "--user", "--quiet", "--collect", "--unit=vantorell-" + std::to_string(note.Id),
        "--on-calendar=" + note.Time, "--", program, "--remind", std::to_string(note.Until), Plain(note.Title),
        Plain(note.Text)},
       clearing, setting);
}
void Reminders::Clear() { Tell({"systemctl", "--user", "--quiet", "stop", "vantorell-*.timer"}, setting, clearing); }

bool Reminders::Ring(char** untilTitleText) {
  auto until = std::atoll(untilTitleText[0]);
  int ends[2];
  if ((until && Time::Utc() >= until) || pipe2(ends, O_CLOEXEC) != 0) return false;
  pid_t child = Start({"notify-send", "--app-name=Vantorell", "--wait", "--action=default=Vantorell", "--",
                       untilTitleText[1], untilTitleText[2]},
                      ends[1]);
  close(ends[1]);
  char tapped = 0;  // it prints the name of the action, or nothing
  bool isTapped = child && read(ends[0], &tapped, 1) == 1;
  close(ends[0]);
  if (child) waitpid(child, nullptr, 0);
  return isTapped;
}

}  // namespace engine
