#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/async/worker.h"
#include "engine/audio/audio.h"
#include "engine/device/doorbell.h"
#include "engine/device/files.h"
#include "engine/device/input.h"
#include "engine/device/reminders.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "game/meta/links/deep_links_service.h"
#include "game/startup/game.h"
#include "game/ui/elements/tutorial_state.h"

namespace {

// F5 builds views, words and all else in content/ anew, and shows them.
void ReloadContent(const std::string& content) {
  std::string build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  const char* command[] = {"cmake", "--build", build.c_str(), "--target", "build_content", nullptr};
  pid_t child;
  int status = 1;
  if (posix_spawnp(&child, command[0], nullptr, nullptr, const_cast<char**>(command), environ) != 0 ||
      waitpid(child, &status, 0) < 0 || status != 0)
    return Console::Error("The content could not be built");
  startup::Game::Reload(content);
}

// Beside the program, or in the tree that it was built in; from wherever it is started.
std::string FindContent() {
  std::error_code error;
  auto program = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
  for (auto& content : {program / "content", program.parent_path() / "content"})
    if (std::filesystem::exists(content / "index.txt", error)) return content;
  return startup::GameOptions().Content;
}

struct Arguments {
  startup::GameOptions Options;
  std::string Picture, Link;

  bool Read(std::vector<std::string> words) {
    for (std::size_t i = 0; i < words.size(); ++i) {
      std::string& word = words[i];
      std::string value = i + 1 < words.size() ? words[i + 1] : "";
      if (word == "--data") Options.Data = value;
      else if (word == "--view") Options.View = value;
      else if (word == "--picture") Picture = value;
      else if (word.starts_with("--") || !(word.starts_with("vantorell:") || word.find('?') != word.npos)) return false;
      else Link = word;
      if (word.starts_with("--")) ++i;
    }
    return true;
  }
};

// The terminal was closed from which the game was started: that is as good as closing its window.
void EndWithTerminal() {
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // by nohup
}

}  // namespace

int main(int count, char** arguments) {
  if (count == 5 && arguments[1] == std::string_view("--remind")) {
    if (!Reminders::Ring(arguments + 2)) return 0;
    count = 1;  // the player wants to play
  }
  Arguments given;
  if (!given.Read({arguments + 1, arguments + count})) {
    std::cerr << "usage: vantorell [--data FOLDER] [--view KEY] [--picture FILE.png] [LINK]\n";
    return 2;
  }
  auto& [options, picture, link] = given;
  options.Visible = picture.empty();
  if (!options.Visible) options.Size = {1920, 1080};
  options.Content = FindContent();
  if (options.Data.empty()) options.Data = startup::Game::DataFolder();
  if (!link.empty()) {  // for this game, or for the one that is open already
    std::error_code error;
    std::filesystem::create_directories(options.Data, error);
    std::ofstream(std::filesystem::path(options.Data) / meta::DeepLinksService::File) << link;
  }
  // A game that is just closing has no bell any more, and may take some seconds to tell the servers.
  for (int seconds = 0; !Files::TakeFolder(options.Data); ++seconds) {
    if (Doorbell::Ring(options.Data)) return 0;
    if (seconds < 4) continue;
    if (link.empty()) Window::Say("Vantorell", "Vantorell is open already.");
    return link.empty();
  }
  try {
    ui::ITutorialController::AreOn = !options.View;  // who looks at one view wants to see it, not the first lesson
    Reminders::AreOn = options.Visible && !options.View;
    startup::Game::Open(options);
  } catch (const std::exception& error) {  // no way to draw, or no content
    Window::Say("Vantorell", "Vantorell can't run on this device: " + std::string(error.what()));
    return 1;
  }
  if (options.Visible && !Window::IsVisible()) {
    picture = std::filesystem::path(options.Content).replace_filename("first-screen.png");
    std::cout << "There is no display, so the first screen goes into " << picture << "\n";
  }
  Audio::Open();
  if (picture.empty()) {
    EndWithTerminal();
    Doorbell bell(options.Data, Window::ComeForward);
    Loop::FrameEnded().Always([&] {
      if (Input::KeyDown(Key::F5)) ReloadContent(options.Content);
    });
    Loop::Run();
    Window::Hide();  // nobody waits for what is still to be written and told
  } else {
    for (int i = 0; i < 60; ++i) {
      FinishWorkers();  // two seconds of the game's time are enough only with them
      Loop::Step(1 / 30.f);
    }
    Loop::SavePicture(picture);
  }
  Audio::Close();  // it plays on a thread of its own what goes now
  startup::Game::Close();
}
