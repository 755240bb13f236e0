/*
 * Leaves a report when a signal ends the program, and takes it up in the next run. Initialize
 * first reads and deletes the old report, then prepares path and head and has Watch install
 * OnCrash. The setters rewrite head whenever an id arrives, so that OnCrash only has to write out
 * finished text and the stack.
 */
#include "game/platform/crash_reporting.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <regex>

#include "engine/device/device.h"
#include "engine/device/files.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/platform/advertising_id.h"
#include "game/state/account/cloud_state_saver.h"

namespace platform {

SERVICE(CrashReportingController)

namespace {

constexpr int Signals[] = {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT};
// What handled each signal earlier, in the order of Signals; Watch fills it and OnCrash puts it
// back.
struct sigaction before[std::size(Signals)];

// All that is written then has to lie ready: memory may be broken.
char path[4096], head[512];

void OnCrash(int signal) {
  // While path is still empty, open fails and only the report is lost; the signal is passed on all
  // the same.
  if (int file = open(path, O_CREAT | O_TRUNC | O_WRONLY, 0600); file >= 0) {
    void* frames[48];
    [[maybe_unused]] auto written = write(file, head, std::char_traits<char>::length(head));
    // Writes straight to the file, where backtrace_symbols would call malloc, which may hang or
    // fail after a crash.
    backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), file);
    close(file);
  }
  // Has to come before raise, or the signal would land in OnCrash again.
  for (std::size_t i = 0; i < std::size(Signals); ++i)
    if (Signals[i] == signal) sigaction(signal, &before[i], nullptr);
  raise(signal);  // as if nobody had listened
}

void Watch() {
  void* frame;
  backtrace(&frame, 1);  // loads what it needs
  struct sigaction action{};
  action.sa_handler = OnCrash;
  for (std::size_t i = 0; i < std::size(Signals); ++i) sigaction(Signals[i], &action, &before[i]);
}

// The folders of a player's computer often have his name, and say nothing about the fault.
std::string WithoutFolders(const std::string& report) {
  // Cuts greedily up to the last slash, but not across a line end or "(":
  // "/home/ann/game/play(main+0x1f)" becomes "play(main+0x1f)".
  return std::regex_replace(report, std::regex("[^\\n(]*/"), "");
}

// Longer text is cut to leave room for the closing zero: head takes 511 characters.
void Copy(const std::string& text, std::span<char> to) { to[text.copy(to.data(), to.size() - 1)] = 0; }

}  // namespace

void CrashReportingController::Initialize() {
  if (auto last = Files::ReadText("Crash.txt")) {
    Last = WithoutFolders(*last);
    Console::Important("[CrashReporting] The last run broke off.\n" + Last);
    Files::Delete("Crash.txt");
  }
  if (!Files::Folder().empty()) Copy(Files::Folder() / "Crash.txt", path);
  Write();
  static bool isWatching = false;
  // Watch may run only once: a second time it would store OnCrash itself in before, and a crash
  // would never get past it.
  if (!std::exchange(isWatching, true)) Watch();
}

void CrashReportingController::SetIdfa(const std::string& to) {
  if (!to.empty()) idfa = to;
  Write();
}
void CrashReportingController::SetUserId(const std::string& to) {
  if (!to.empty()) userId = to;
  Write();
}
void CrashReportingController::Write() const {
  Copy(std::string("Version: ") + Device::Version() + "\nUser: " + userId + "\nIdfa: " + idfa + "\n", head);
}

AT(Connect, After("Consent"), "CrashReporting", [] { Get<CrashReportingController>().Initialize(); })
AT(Init, "ConfigureCrashReporting", [] {
  auto& reports = Get<CrashReportingController>();
  reports.SetIdfa(Get<AdvertisingIdProvider>().GetId().OkOrEmpty());
  reports.SetUserId(Get<state::CloudStateSaver>().User().Id.value_or(""));
})

}  // namespace platform
