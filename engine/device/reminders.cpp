#include "engine/device/reminders.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

namespace engine {
namespace {

void Start(std::vector<std::string> words) {
  if (!Reminders::AreOn) return;
  std::vector<char*> arguments;
  for (auto& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t silent;
  posix_spawn_file_actions_init(&silent);
  posix_spawn_file_actions_addopen(&silent, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  posix_spawn_file_actions_adddup2(&silent, STDOUT_FILENO, STDERR_FILENO);
  pid_t child = 0;
  if (posix_spawnp(&child, arguments[0], &silent, nullptr, arguments.data(), environ) == 0)
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
  posix_spawn_file_actions_destroy(&silent);
}

}  // namespace

// The desktop's own timers start the program that shows them: nothing of ours has to run until then.
void Reminders::Set(int id, const std::string& time, const std::string& title, const std::string& text) {
  Start({"systemd-run", "--user", "--quiet", "--collect", "--unit=vantorell-" + std::to_string(id),
         "--on-calendar=" + time, "notify-send", "--app-name=Vantorell", "--", title, text});
}
void Reminders::Clear() { Start({"systemctl", "--user", "--quiet", "stop", "vantorell-*.timer"}); }

}  // namespace engine
