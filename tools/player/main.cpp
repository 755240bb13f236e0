// Plays the real game as a script says, line by line. See docs/roads.md.
#include <signal.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>

#include "engine/core/console.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/device/testing.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "game/foundation/key_value_storage.h"
#include "game/startup/game.h"
#include "tools/player/command.h"

namespace {

// The game runs in a child, so that it can be killed and started again. This is what both know.
struct Progress {
  // Lines begun so far, and so the number of the current one counted from 1. Play raises it before
  // it runs a line, so that the next child goes on after a restart or kill instead of repeating
  // it.
  std::size_t line = 0;
  // Written by GoOn alone; the next child starts its clock from here.
  double passed = 0;  // seconds of the game's clock
  double ahead = 0;   // so many seconds the device's clock is wrong
  // An array, as the characters themselves have to lie in the shared memory: what a std::string
  // allocates in the child would be lost to the parent.
  char zone[64] = "UTC";
  // Cleared before each fork. A child that ends without GoOn leaves it so, and the loop in main
  // stops.
  bool goesOn = false;
};
// Set in main before the first fork, so parent and children have the same address for it.
Progress* progress = nullptr;

// Asks main for another child. Has to be called while the game still runs, as it reads its clock.
void GoOn() {
  progress->passed = Time::Real();
  progress->goesOn = true;
}

// Thrown to leave the game in an orderly way and start it again. It isn't a std::exception, so
// Play doesn't take it for a failure.
struct Farewell {};

// Declared early because a command below runs another line through it.
void Run(TestGame& game, std::string_view line);

// Each constructor enters its command in Command::All() under the word before the first space:
// "wait NAME [SECONDS]" is found as "wait".
const ::Command commands[] = {
    {"wait NAME [SECONDS]",
     [](TestGame& game, Words& words) {
       // Taken in a statement of its own: within one call, C++ doesn't say which argument is
       // evaluated first, and the seconds could be read before the name.
       std::string name = words.Next();
       game.WaitFor(name, words.Number(10));
     }},
    {"gone NAME [SECONDS]",
     [](TestGame& game, Words& words) {
       std::string name = words.Next();
       // Looks every tenth of a second of the game's time, for 10 seconds unless the line says
       // otherwise.
       for (double end = Time::Real() + words.Number(10); game.Find(name); game.Advance(.1))
         if (Time::Real() > end) throw std::runtime_error(name + " is still there");
     }},
    {"tap NAME|X Y [until NAME]",
     [](TestGame& game, Words& words) {
       Target place = words.Place();
       game.Tap(place);
       if (!words.AreLeft()) return;
       if (words.Next() != "until") throw std::runtime_error("after its place, tap knows only until");
       auto name = words.Next();
       constexpr int Most = 50;  // a box holds far less
       game.Advance(2);
       // Counts from 1 because the first touch has been made above, so the error comes after
       // exactly 50 touches.
       for (int taps = 1; !game.Find(name); ++taps) {
         if (taps == Most) throw std::runtime_error(std::to_string(Most) + " touches have brought no " + name);
         game.Tap(place);
         game.Advance(2);
       }
     }},
    {"doubletap NAME|X Y", [](TestGame& game, Words& words) { game.DoubleTap(words.Place()); }},
    {"hold NAME|X Y [SECONDS]",
     [](TestGame& game, Words& words) {
       Target place = words.Place();
       game.Hold(place, words.Number(1));
     }},
    {"drag X1 Y1 X2 Y2 [SECONDS]",
     [](TestGame& game, Words& words) {
       Vec2 from = words.Point(), to = words.Point();
       game.Drag(from, to, words.Number(.3));
     }},
    {"pinch X Y FROM TO [SECONDS]",
     [](TestGame& game, Words& words) {
       // The second point is no place: its x is the distance between the fingers at the start, its
       // y the one at the end.
       Vec2 middle = words.Point(), distances = words.Point();
       game.Pinch(middle, distances.x, distances.y, words.Number(.3));
     }},
    {"wheel X Y NOTCHES",
     [](TestGame& game, Words& words) {
       Vec2 point = words.Point();
       game.Wheel(point, words.Number());
     }},
    {"seek NAME",
     [](TestGame& game, Words& words) {
       auto name = words.Next();
       game.Advance(.5);  // cards that have just come are still finding their places
       if (game.Find(name)) return;
       Vec2 middle = {static_cast<float>(Screen::Size().x) / 2, static_cast<float>(Screen::Size().y) / 2};
       for (int turns = 0; !game.Find(name); ++turns) {
         if (turns == 300) game.WaitFor(name, 0);  // says whether there is none, or it can't be seen
         game.Wheel(middle, -1);
       }
       game.Wheel(middle, -2);  // away from the edge
       game.Advance(.5);
     }},
    {"key NAME", [](TestGame& game, Words& words) { game.Key(words.Next()); }},
    {"type TEXT", [](TestGame& game, Words& words) { game.Type(words.Rest()); }},
    {"advance SECONDS", [](TestGame& game, Words& words) { game.Advance(words.Number()); }},
    {"ahead DAYS",
     [](TestGame&, Words& words) {
       // Two days are 172800 seconds. Main adds them to the date of the next child, so the running
       // game notices nothing until a restart or kill.
       progress->ahead = words.Number() * 86400;
       // The device starts anew, too: one that runs on isn't believed when it is turned forward.
       foundation::KeyValueStorage("DeviceClock").SetString("run", "the one before");
     }},
    {"luck NUMBER", [](TestGame& game, Words& words) { game.Luck = static_cast<std::uint64_t>(words.Number()); }},
    {"live SECONDS",
     [](TestGame& game, Words& words) {
       constexpr double Stir = 15;  // the game rests when nobody has moved anything for a while
       // 40 seconds pass as 15, 15 and 10, each after a small move of the mouse.
       for (double left = words.Number(); left > 0; left -= Stir) {
         Input::Push({InputEvent::MouseMove, {1, 1}});
         game.Advance(std::min(left, Stir));
       }
     }},
    {"away SECONDS", [](TestGame& game, Words& words) { game.Away(words.Number()); }},
    {"zone NAME",
     [](TestGame&, Words& words) {
       auto zone = words.Next();
       // Leaves room for the closing zero: 63 characters fit. The check has to come before strcpy,
       // which knows no limit.
       if (zone.size() >= sizeof progress->zone) throw std::runtime_error("there is no time zone " + zone);
       TestGame::SetZone(zone);
       std::strcpy(progress->zone, zone.c_str());
     }},
    {"tree", [](TestGame& game, Words&) { std::cout << game.Tree(); }},
    {"text NAME", [](TestGame& game, Words& words) { std::cout << game.TextOf(words.Next()) << "\n"; }},
    {"expect NAME TEXT",
     [](TestGame& game, Words& words) {
       std::string name = words.Next();
       game.Expect(name, words.Rest());
     }},
    {"picture FILE.png", [](TestGame& game, Words& words) { game.Picture(words.Rest()); }},
    {"view KEY",
     [](TestGame& game, Words& words) {
       startup::Game::Show(words.Next());
       game.Advance(.02);
     }},
    {"notches LEFT TOP RIGHT BOTTOM",
     [](TestGame& game, Words& words) {
       Vec2 first = words.Point(), second = words.Point();
       Screen::SetNotches(first.x, first.y, second.x, second.y);
       game.Advance(.02);
     }},
    {"fault TEXT", [](TestGame&, Words& words) { words.Rest(); }},  // see Announced
    {"lessons", [](TestGame&, Words&) {}},                          // see Play
    {"events", [](TestGame&, Words&) {}},
    {"size WIDTHxHEIGHT", [](TestGame&, Words& words) { words.Rest(); }},
    {"reload",
     [](TestGame& game, Words&) {
       startup::Game::Reload("build/content");
       game.Advance(.02);
     }},
    {"restart", [](TestGame&, Words&) { throw Farewell(); }},
    {"quiet",
     [](TestGame& game, Words&) {
       // Looked up when it runs, so the command `remote` may be entered from another file, in
       // whatever order the files are initialized.
       Run(game, "remote ContinualQueue_MaxIrritability 0");
       throw Farewell();
     }},
    {"kill",
     [](TestGame&, Words&) {
       // Has to come first, as nothing runs after SIGKILL. Unlike with restart, the game gets no
       // chance to quit or to destroy anything.
       GoOn();
       raise(SIGKILL);
     }},
};

// ---- roads ----

struct Options {
  std::string script;
  bool steps = false;  // says after each line how far luck and frames have come
  TestGameOptions game{.View = std::nullopt};
};

// Words only looks into the line, which has to outlive the call. Leftover words are found after
// the command has run, so its effects stand even when the line is refused.
void Run(TestGame& game, std::string_view line) {
  Words words(line);
  std::string name = words.Next();
  auto command = ::Command::All().find(name);
  if (command == ::Command::All().end()) throw std::runtime_error("there is no command " + name);
  command->second.run(game, words);
  if (words.AreLeft()) throw std::runtime_error("too much on the line: " + command->second.usage);
}

std::vector<std::string> Read(const std::string& script) {
  std::vector<std::string> lines;
  std::ifstream file(script);
  if (!file) throw std::runtime_error("there is no such file");
  for (std::string line; std::getline(file, line);) {
    // In a blank line nothing is found, and npos + 1 is 0, so all of it goes. Blank lines stay in
    // the list as empty ones, which keeps its places in step with the line numbers of the script.
    line.erase(line.find_last_not_of(" \t\r") + 1);
    lines.push_back(line.substr(std::min(line.find_first_not_of(" \t"), line.size())));
  }
  return lines;
}

// What the log may say anywhere on this road: also while the game starts again.
std::vector<std::string> Announced(const std::vector<std::string>& lines) {
  // A fault counts as announced when it contains the text after "fault ", wherever in the script
  // that line stands.
  std::vector<std::string> faults;
  constexpr std::string_view word = "fault ";
  for (auto& line : lines)
    if (line.starts_with(word)) faults.push_back(line.substr(word.size()));
  return faults;
}

// Serves the option --size and the `size` lines of a script.
Int2 ParseSize(const std::string& text) {
  Int2 size;
  char by = 0;
  std::istringstream in(text);
  if (!(in >> size.x >> by >> size.y) || by != 'x' || size.x < 1 || size.y < 1)
    throw std::runtime_error("--size takes pixels as 1440x1080");
  return size;
}

// Answers the exit code of the child.
int Play(Options options) {
  std::mutex lock;
  std::string fault;
  std::vector<std::string> announced;
  // Keeps the first fault that isn't announced; later ones are often its consequences. The lock is
  // there because entries can come from other threads. What the lambda refers to is declared
  // before it and so destroyed after it.
  auto watch = Console::Threaded([&](const LogEntry& entry) {
    std::lock_guard guard(lock);
    auto isMeant = [&](auto& text) { return entry.text.find(text) != entry.text.npos; };
    if (entry.type != LogType::Log && fault.empty() && std::ranges::none_of(announced, isMeant)) fault = entry.text;
  });
  // Turns a logged fault into an exception on the script's own thread, where it is reported with
  // the line that was running.
  auto check = [&] {
    std::lock_guard guard(lock);
    if (!fault.empty()) throw std::runtime_error("The game reports a fault: " + fault);
  };

  std::unique_ptr<TestGame> game;
  std::string line = "start";
  try {
    auto lines = Read(options.script);
    announced = Announced(lines);
    // These are sought in the whole script before the game is made, by each child anew. So they
    // hold from the first line on and after a restart, too; of several sizes the last one counts.
    options.game.Lessons = std::ranges::count(lines, "lessons") > 0;
    options.game.Events = std::ranges::count(lines, "events") > 0;
    for (auto& one : lines)
      if (one.starts_with("size ")) options.game.Size = ParseSize(one.substr(5));
    game = std::make_unique<TestGame>(options.game);
    check();
    while (progress->line < lines.size()) {
      line = lines[progress->line++];
      if (line.empty() || line[0] == '#') continue;
      Run(*game, line);
      check();
      if (options.steps)
        std::cout << progress->line << ": " << Random::Drawn() << " draws, frame " << Time::Frame() << "\n";
    }
    line = "end";
    // Destroyed within the try, so that a fault logged while the game ends still fails the road.
    game = nullptr;
    check();
    return 0;
  } catch (const Farewell&) {
    // The game is told to quit while it exists, then its time is kept, and only then is it
    // destroyed.
    Scene::Quit();
    GoOn();
    game = nullptr;
    return 0;
  } catch (const std::exception& error) {
    std::cout << options.script << ":" << progress->line << ": " << line << "\n" << error.what() << std::endl;
  }
  // There is no game when its start has failed or when the fault came at its end; then there is
  // nothing to picture.
  if (game) {
    auto picture = "build/" + std::filesystem::path(options.script).stem().string() + ".png";
    game->Picture(picture);
    std::cout << "A picture of it is in " << picture << std::endl;
  }
  return 1;
}

// A long road takes many times as long on a busy machine as alone, but no more of the processor.
void EndIfItHangs() {
  // 900 seconds of the processor, a quarter of an hour, and two hours by the clock. Both count for
  // one child, as each sets them for itself, and both end it by a signal, which main reports as a
  // crash.
  constexpr rlimit seconds{900, 900};
  setrlimit(RLIMIT_CPU, &seconds);
  alarm(2 * 60 * 60);  // for a game that only waits
}

// A day without a time means ten in the morning. It is read as UTC, whatever the zone of the
// machine.
double ParseDate(const std::string& text) {
  std::tm time{};
  std::istringstream in(text.find('T') == text.npos ? text + "T10:00" : text);
  in >> std::get_time(&time, "%Y-%m-%dT%H:%M");
  if (!in) throw std::runtime_error("--date takes a day as 2026-01-15, also with a time as 2026-01-15T18:30");
  return static_cast<double>(timegm(&time));
}

int Usage() {
  std::cerr << "usage: player [--data FOLDER] [--date 2026-01-15[T10:00]] [--seed NUMBER] [--size 1440x1080] [--steps] "
               "SCRIPT\n"
               "A script says one of these a line:\n";
  // Lists what has entered itself, also from other files, in alphabetical order, as the map is
  // sorted.
  for (auto& [name, command] : ::Command::All()) std::cerr << "  " << command.usage << "\n";
  return 2;
}

}  // namespace

int main(int count, char** arguments) {
  std::cout << std::unitbuf;  // what a killed game has printed is printed
  Options options;
  try {
    for (int i = 1; i < count; ++i) {
      std::string name = arguments[i];
      bool valued = name == "--data" || name == "--date" || name == "--seed" || name == "--size";
      // Steps on to the value; an option at the very end has none.
      if (valued && ++i == count) return Usage();
      if (name == "--data") options.game.Data = arguments[i];
      else if (name == "--date") options.game.Utc = ParseDate(arguments[i]);
      else if (name == "--seed") options.game.Seed = std::stoull(arguments[i]);
      else if (name == "--size") options.game.Size = ParseSize(arguments[i]);
      else if (name == "--steps") options.steps = true;
      else if (name.starts_with("-") || !options.script.empty()) return Usage();
      else options.script = name;
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
  }
  if (options.script.empty()) return Usage();

  // Made once for all children, so what the game saves outlasts a restart. Children leave by
  // std::exit, which doesn't destroy the locals of main, so the folder's destructor runs in the
  // parent alone.
  std::optional<TempFolder> folder;
  if (options.game.Data.empty()) options.game.Data = folder.emplace().path;

  // MAP_SHARED lets the parent see what the child writes; ordinary memory is copied at the fork.
  void* shared = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  progress = new (shared) Progress;
  int status = 0;
  // Kept apart because `ahead` counts from the first date: one day and later three make three
  // days, not four.
  const double utc = options.game.Utc;
  do {
    progress->goesOn = false;
    options.game.Passed = progress->passed;
    options.game.Utc = utc + progress->ahead;
    options.game.Zone = progress->zone;
    pid_t child = fork();
    if (child == 0) {
      // If the player itself is ended, its game doesn't stay behind.
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      EndIfItHangs();
      // Exits instead of returning, or the child would go on in this loop and fork children of its
      // own.
      std::exit(Play(options));
    }
    waitpid(child, &status, 0);
    // The next child gets other luck, but the same on each run of the script: seed 7 is followed
    // by 8 and 9.
    ++options.game.Seed;
  } while (progress->goesOn);
  // Reached when the last child hasn't asked for another. A `kill` has, so its signal isn't taken
  // for a crash here.
  if (WIFEXITED(status)) return WEXITSTATUS(status);
  std::cout << options.script << ":" << progress->line << ": the game crashed: " << strsignal(WTERMSIG(status)) << "\n";
  return 1;
}
