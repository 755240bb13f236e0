// Does what was said to be written survive when the game is killed? A child writes settings and files as fast as it
// can, or plays: it is rewarded, spends, buys with money, saves, also while the disk is full at times. It reports what
// is saved and is killed at random moments. Everything that it had reported has to be there, whole, and nothing twice.
// Where nothing may be written it plays on with what was there.
//   build/check/kill_test        600 kills, then how much is written a second
//   build/check/kill_test 6      as the test suite does it, four times
//   build/check/kill_test 300 buy     all of them in the middle of purchases
#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <random>
#include <set>
#include <span>
#include <thread>
#include <utility>

#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/analytics/resources.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/model/game_def.h"
#include "game/model/start.h"
#include "game/state/game_state_controller.h"
#include "game/state/restore.h"

namespace {

// Is saved along with the rest of the game. Rounds and Spendings let CheckState work out how much
// gold and how many stars there must be.
struct DiarySave {
  int Number = 0;
  std::string Text;
  int Rounds = 0, Spendings = 0;
};
struct DiaryData : DiarySave {
  const DiarySave& Save() const { return *this; }
  // Only the saved part is assigned, through the base class.
  void Restore(const DiarySave& save) { static_cast<DiarySave&>(*this) = save; }
};
REFLECT(DiarySave, void, Number, Text, Rounds, Spendings)
SAVED_SECTION(DiaryData, "Diary")

constexpr int Slots = 8;  // that are written again and again
// The first number after input, output and errors. WriteAndKill puts the writing end of its pipe
// there.
constexpr int ReportPipe = 3;

// The values are indices into last and counts, so KindCount has to stay at the end.
enum Kind { Setting, File, State, Purchase, KindCount };
// Goes through the pipe as raw bytes, which works because both ends are the same program.
struct Report {
  Kind kind;
  int slot, number;
};

std::string Name(int slot) { return "Folder/Value" + std::to_string(slot); }

// Begins with its number, from which all of it follows.
std::string Text(int number) {
  // The number is the seed, so the checking side can make the same text again instead of
  // remembering it. About one in twenty may be as long as 300,000 characters, the others stay
  // below 200.
  std::mt19937 random(number);
  auto size = random() % (random() % 20 ? 200 : 300'000);
  return std::to_string(number) + " " + std::string(size, static_cast<char>('a' + random() % 26));
}

// Settings are written by this thread and files by another, each counting up from the same number.
// Neither ends by itself unless something fails.
void WriteForEver(const std::filesystem::path& folder, int number) {
  if (!Settings::Open(folder) || !Files::Open(folder / "files")) _exit(1);
  auto write = [number](Kind kind, auto set) {
    for (int next = number;; ++next) {
      Report report{kind, next % Slots, next};
      // It is reported only after the call has said that it succeeded; from then on it has to
      // survive. A failure ends the child, which the parent takes as a failed test.
      if (!set(Name(report.slot), Text(next))) _exit(1);
      // So small a write to a pipe is not divided, so the reports of the two threads can't mix.
      if (::write(ReportPipe, &report, sizeof report) != sizeof report) _exit(1);
    }
  };
  std::thread files(write, File, &Files::Write);
  write(Setting, &Settings::SetText);
}

// These have to agree with the amounts in the JSON of StartGame and PlayRound, for CheckState
// reckons with them.
constexpr int RoundGold = 3, RoundCost = 2, PackGold = 500;

// Used by the children and by CheckState alike, so that a state is read back by the same game that
// wrote it. What was saved is restored before the model starts.
void StartGame() {
  Container::Register<model::GameDef>();
  Fill(Get<model::InAppsDef>(), ParseJson(R"({"Products": [{"Id": "gold", "Cost": 199, "Sku": {"Android": ["gold"]},
      "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 500}]}]})"));
  // The store agrees to each purchase without asking anybody.
  Get<model::InAppService>().Ask = [](model::ProductMetadata) -> Task<bool> { co_return true; };
  Detach(state::Restore());
  model::Start();
}

// The diary and the game change together before the save, so a saved state that holds only one of
// them shows up in CheckState. Round 15 brings 3 gold, costs 2 and buys 500.
void PlayRound(int number) {
  auto& diary = Get<DiaryData>();
  diary.Number = number;
  diary.Text = Text(number);
  ++diary.Rounds;
  model::Reward reward;
  FillValue(valueType<model::Reward>, &reward, ParseJson(R"({"$Type": "CollectionRewardDef", "Rewards": [
      {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 3}, {"$Type": "StarRewardDef", "Amount": 1}]})"));
  Get<model::RewardsController>().Apply(*reward, model::ResourceChangedReason::LevelCompleted);
  if (number % 3 == 0) {
    // The reward above is larger than the cost, so there is enough gold even in the first round.
    Get<model::ResourcesController>().Spend(model::ResourceType::Gold, RoundCost,
                                            model::ResourceChangedReason::BoosterBought);
    ++diary.Spendings;
  }
  if (number % 5 == 0) Detach(Get<model::InAppsController>().Purchase("gold", "Test"));
  // Every fourth round passes true, so both ways of saving are interrupted.
  Get<state::GameStateController>().Save("Played", number % 4 == 0);
}

// Buys and buys, so that most kills come in the middle of a purchase.
void BuyForEver(const std::filesystem::path& folder) {
  if (!Settings::Open(folder)) _exit(1);
  StartGame();
  for (;;) {
    Detach(Get<model::InAppsController>().Purchase("gold", "Test"));
    Loop::Step(1 / 60.f, false);
    // A purchase is reported only once it is saved. One that is killed before that may be there or
    // not, but it must not be there twice.
    if (!Get<state::GameStateController>().IsSaved()) _exit(1);
    Report report{Purchase, 0, Get<model::InAppsController>().GetNumPurchases()};
    if (::write(ReportPipe, &report, sizeof report) != sizeof report) _exit(1);
  }
}

void PlayForEver(const std::filesystem::path& folder, int number, bool diskIsFullAtTimes) {
  if (!Settings::Open(folder)) _exit(1);
  StartGame();
  std::optional<FullDisk> full;
  for (int round = 0;; ++round) {
    // Switches every 40 rounds, starting with a full disk: rounds 0 to 39 are full, 40 to 79 are
    // not. The disk counts as full for as long as the object exists.
    if (diskIsFullAtTimes && round % 40 == 0) full ? full.reset() : void(full.emplace());
    PlayRound(number + round);
    Loop::Step(diskIsFullAtTimes ? 1.f : 1 / 60.f, false);  // it tries again after five seconds
    if (!Get<state::GameStateController>().IsSaved()) {
      // What could not be saved is not reported, so its loss is no failure. The game plays on and
      // later reports a newer number.
      if (diskIsFullAtTimes) continue;
      _exit(1);
    }
    // Both go out in one write, so the parent never learns of the round without its purchases.
    Report reports[] = {{State, 0, number + round}, {Purchase, 0, Get<model::InAppsController>().GetNumPurchases()}};
    if (::write(ReportPipe, reports, sizeof reports) != sizeof reports) _exit(1);
  }
}

// Tells what it finds, and plays on though nothing is kept.
void PlayWithoutWriting(const std::filesystem::path& folder, int number) {
  // When root gives up its user below it keeps its group, and through that it can still read what
  // earlier children have left.
  for (auto& own : std::filesystem::directory_iterator(folder))
    std::filesystem::permissions(own, std::filesystem::perms::group_read, std::filesystem::perm_options::add);
  if (geteuid() == 0 && seteuid(65534) != 0) _exit(1);  // root may write everywhere
  // Opening may fail here, and the game has to start all the same.
  Settings::Open(folder);
  StartGame();
  // Sent before the first round, so that it tells what was found. A smaller number than the parent
  // knows sets isLost.
  Report reports[] = {{State, 0, Get<DiaryData>().Number},
                      {Purchase, 0, Get<model::InAppsController>().GetNumPurchases()}};
  if (::write(ReportPipe, reports, sizeof reports) != sizeof reports) _exit(1);
  for (;; ++number) {
    PlayRound(number);
    Loop::Step(1 / 60.f, false);
    // Claiming to have saved would be wrong here and ends the test.
    if (Get<state::GameStateController>().IsSaved()) _exit(1);
  }
}

class KillTest {
public:
  explicit KillTest(std::string only) : only(std::move(only)) {}
  // All kills work on the same folder, so each child goes on from what the one before it has left.
  // The first failure ends the run.
  bool Run(int kills) {
    bool good = true;
    for (int kill = 1; kill <= kills && good; ++kill) {
      WriteAndKill(kill);
      good = Check(kill);
    }
    std::filesystem::remove_all(folder);
    std::printf("%d kills, %ld settings, %ld files and %ld states with %d purchases reported: %s\n", kills,
                counts[Setting], counts[File], counts[State], last[Purchase][0], good ? "all are there" : "FAILED");
    return good;
  }

private:
  std::string only;  // this mode
  // Seeded anew for each run, so the moments of the kills differ from run to run.
  std::mt19937 random{std::random_device()()};
  std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("vantorell-kill-test-" + std::to_string(getpid()));
  // The last number reported for each kind and slot. It is kept over all kills: what an early
  // child has reported must still be there, or something newer, after the last one.
  int last[KindCount][Slots] = {};
  long counts[KindCount] = {};
  bool isLost = false;

  void WriteAndKill(int kill) {
    int ends[2];
    // Neither end passes to the child by itself; only the copy made as ReportPipe stays open
    // there.
    if (pipe2(ends, O_CLOEXEC) != 0) std::abort();
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], ReportPipe);
    // Each kill gets its own range of numbers, above those of the kills before it: the third
    // starts at 3,000,000. So a larger number is a newer one.
    std::string place = folder, number = std::to_string(kill * 1'000'000);
    posix_spawn_file_actions_addopen(&actions, 1, "/dev/null", O_WRONLY, 0);
    // Six kills go through the whole list, starting with the second entry, and "play" comes twice.
    constexpr const char* modes[] = {"write", "play", "full", "buy", "read-only", "play"};
    std::string program = "kill_test", mode = only.empty() ? modes[kill % std::size(modes)] : only;
    char* arguments[] = {program.data(), mode.data(), place.data(), number.data(), nullptr};
    pid_t child = 0;
    // Starts this same program again. With three arguments after its name main takes the way of a
    // child.
    if (posix_spawn(&child, "/proc/self/exe", &actions, nullptr, arguments, environ) != 0) std::abort();
    posix_spawn_file_actions_destroy(&actions);
    ::close(ends[1]);

    using Clock = std::chrono::steady_clock;
    auto soon = [this] { return Clock::now() + std::chrono::microseconds(random() % 40'000); };
    // One in four is killed within 40 milliseconds of its start, perhaps while it still opens its
    // files. The others get 20 seconds to report something, and are killed within 40 milliseconds
    // after that.
    bool whileStarting = random() % 4 == 0;
    auto end = whileStarting ? soon() : Clock::now() + std::chrono::seconds(20);
    bool killed = false, first = true;
    for (;;) {
      auto left = std::chrono::duration_cast<std::chrono::nanoseconds>(end - Clock::now()).count();
      // Killing does not end the loop. What the child had reported before it died is still in the
      // pipe and counts.
      if (left <= 0 && !killed) killed = ::kill(child, SIGKILL) == 0;
      // The nanoseconds must stay below a whole second. A longer wait simply goes round the loop
      // again.
      timespec wait{0, std::clamp(left, 0l, 999'999'999l)};
      pollfd ready{ends[0], POLLIN, 0};
      // Once the child is killed there is no more waiting: the read below returns what is left and
      // then the end.
      if (!killed && ppoll(&ready, 1, &wait, nullptr) == 0) continue;
      Report reports[100];
      // The parent has closed its own writing end, so this gives 0 as soon as the child is dead
      // and the pipe is empty.
      auto size = ::read(ends[0], reports, sizeof reports);
      if (size <= 0) break;
      if (std::exchange(first, false) && !whileStarting) end = soon();
      for (auto& report : std::span(reports, size / sizeof(Report))) {
        int& known = last[report.kind][report.slot];
        // Numbers only grow within a slot. If 4,000,120 was known and 3,000,050 is reported, the
        // game no longer saw what had been saved. It is remembered here because the next line
        // overwrites the known number.
        isLost |= report.number < known;
        known = report.number;
        ++counts[report.kind];
      }
    }
    ::close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    // Only the kill may end a child. If it has ended in another way, one of its own checks failed
    // or it crashed, and the whole test stops.
    if (!WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) {
      std::printf("%s ended by itself: %d\n", mode.c_str(), status);
      std::exit(1);
    }
  }

  bool Check(int kill) {
    // Opening the settings tidies them: the next child has to cope with what all before it have left.
    auto copy = folder / "copy";
    std::filesystem::remove_all(copy);
    std::filesystem::create_directories(copy);
    // The newest writes may still be only in the log beside the database, so both are copied.
    for (auto name : {"settings.db", "settings.db-wal"})
      if (std::filesystem::exists(folder / name)) std::filesystem::copy_file(folder / name, copy / name);
    Settings::Open(copy);
    Files::Open(folder / "files");
    bool good = !std::filesystem::exists(copy / "settings.db.broken-1");
    for (int slot = 0; slot < Slots; ++slot) {
      for (Kind kind : {Setting, File}) {
        auto text = kind == Setting ? Settings::GetText(Name(slot)) : Files::ReadText(Name(slot));
        // Without a text the number is 0, which is enough only where nothing was reported yet.
        int number = text ? std::atoi(text->c_str()) : 0;
        bool whole = !text || *text == Text(number);
        // A larger number than the reported one is right, too: the child may have been killed
        // after writing and before reporting.
        if (number >= last[kind][slot] && whole) continue;
        good = false;
        std::printf("After kill %d %s %d is %s: %d was reported, %d is there\n", kill,
                    kind == Setting ? "setting" : "file", slot, whole ? "lost" : "damaged", last[kind][slot], number);
      }
    }
    // The state is checked first, so that this happens even when a setting or file is already
    // lost. It also closes the settings.
    return CheckState(kill) && good;
  }

  bool CheckState(int kill) {
    StartGame();  // here the store tells again of what it does not know to be given
    // A copy, as the container is cleared at the end.
    auto diary = Get<DiaryData>().Save();
    auto& purchases = Get<model::InAppsController>().GetPurchases();
    // A transaction that was given twice occurs once in here but twice in the list, and the counts
    // differ.
    std::set<std::string> transactions;
    for (auto& purchase : purchases) transactions.insert(purchase.TransactionId);
    int count = static_cast<int>(purchases.size());
    // With 15 rounds, 5 spendings and 3 purchases it is 45 - 10 + 1500 = 1535. Gold that was given
    // twice or lost changes the sum.
    int gold = diary.Rounds * RoundGold - diary.Spendings * RoundCost + count * PackGold;

    // Hands back whether it holds, and the results are joined with &=, so one failure doesn't keep
    // the others from being checked and printed.
    auto expect = [kill](bool holds, const char* what, int expected, int found) {
      if (!holds) std::printf("After kill %d %s: %d expected, %d found\n", kill, what, expected, found);
      return holds;
    };
    using enum model::ResourceType;
    auto& resources = Get<model::ResourcesController>();
    bool good = expect(!isLost, "a read-only folder hid something", 0, 1);
    good &= expect(diary.Number >= last[State][0], "the state is older", last[State][0], diary.Number);
    // Number 0 means that no round was saved yet, and then there is no text to compare.
    good &= expect(diary.Number == 0 || diary.Text == Text(diary.Number), "the state is damaged", 0, 1);
    good &= expect(!Settings::Has("stateSaver.unreadableState1"), "the state can't be read", 0, 1);
    good &= expect(count >= last[Purchase][0], "purchases are missing", last[Purchase][0], count);
    good &= expect(std::ssize(transactions) == count, "purchases were given twice", count, transactions.size());
    // The store keeps its own count of what was given, and it has to agree with the game's.
    good &= expect(Get<model::InAppService>().GetAllAccuredProductsAmount() == count, "purchases were not given",
                   Get<model::InAppService>().GetAllAccuredProductsAmount(), count);
    good &= expect(resources.Get(Gold) == gold, "gold", gold, resources.Get(Gold));
    good &= expect(resources.Get(Star) == diary.Rounds, "stars", diary.Rounds, resources.Get(Star));
    // Takes the game down completely, so that the next check starts from what is on the disk and
    // not from what is in memory.
    Scene::Clear();
    Container::Clear();
    Settings::Close();
    return good;
  }
};

// Repeats each kind of write for two seconds and halves the count. It has a folder of its own,
// apart from that of the kills.
void Measure() {
  auto folder = std::filesystem::temp_directory_path() / ("vantorell-rate-" + std::to_string(getpid()));
  Settings::Open(folder);
  Files::Open(folder / "files");
  auto perSecond = [](auto write) {
    auto start = std::chrono::steady_clock::now();
    int count = 0;
    while (std::chrono::steady_clock::now() - start < std::chrono::seconds(2)) write(++count);
    return count / 2;
  };
  std::string small(1000, 'x');
  std::printf("A second: %d whole numbers, %d texts of 300 KB, %d files of 1 KB\n",
              perSecond([](int count) { Settings::SetInt(Name(count % Slots), count); }),
              perSecond([&](int count) { Settings::SetText("state", std::string(300'000, static_cast<char>(count))); }),
              perSecond([&](int count) { Files::Write(Name(count % Slots), small); }));
  Settings::Close();
  std::filesystem::remove_all(folder);
}

}  // namespace

int main(int count, char** arguments) {
  if (!std::freopen("/dev/null", "w", stderr)) return 1;  // the game tells of each step
  // This is a child. None of these functions returns, so it never reaches the test below.
  if (count == 4) {
    std::string mode = arguments[1], folder = arguments[2];
    int number = std::atoi(arguments[3]);
    if (mode == "write") WriteForEver(folder, number);
    else if (mode == "buy") BuyForEver(folder);
    else if (mode == "read-only") PlayWithoutWriting(folder, number);
    else PlayForEver(folder, number, mode == "full");
  }
  bool good = KillTest(count > 2 ? arguments[2] : "").Run(count > 1 ? std::atoi(arguments[1]) : 600);
  // The rates are measured only in a full run without arguments, and only if nothing was lost.
  if (good && count == 1) Measure();
  return good ? 0 : 1;
}
