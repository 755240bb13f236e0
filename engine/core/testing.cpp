/*
 * Fails a GoogleTest test for unexpected or missing log entries. One listener collects entries
 * while a test runs, ExpectLog adds announcements, and the end of the test matches the two and
 * clears both.
 */
#include "engine/core/testing.h"

#include <gtest/gtest.h>

#include <mutex>

#include "engine/core/random.h"

namespace engine {
namespace {

class LogWatch : public testing::EmptyTestEventListener {
public:
  void Announce(std::string part) { announced.push_back(std::move(part)); }

private:
  std::mutex mutex;
  std::vector<LogEntry> entries;
  std::vector<std::string> announced;
  // Declared last so that the mutex and lists exist before the first entry can arrive, and outlive
  // the subscription.
  Subscription subscription = Console::Threaded([this](const LogEntry& entry) {
    if (entry.type == LogType::Log) return;
    std::lock_guard lock(mutex);
    entries.push_back(entry);
  });

  void OnTestStart(const testing::TestInfo&) override {
    Random::Seed(1);
    Console::ForgetOnce();
  }
  void OnTestEnd(const testing::TestInfo&) override {
    std::lock_guard lock(mutex);
    for (auto& part : announced) {
      auto found = std::ranges::find_if(entries, [&](auto& entry) { return entry.text.find(part) != part.npos; });
      // Each announcement uses up one entry, so a text logged twice must be announced twice.
      if (found == entries.end()) ADD_FAILURE() << "Announced, but never logged: " << part;
      else entries.erase(found);
    }
    for (auto& entry : entries) ADD_FAILURE() << "Logged without notice: " << entry.text << "\n" << entry.stack;
    entries.clear();
    announced.clear();
  }
};

// GoogleTest deletes it.
LogWatch& watch = *[] {
  auto* watch = new LogWatch;
  testing::UnitTest::GetInstance()->listeners().Append(watch);
  return watch;
}();

}  // namespace

void ExpectLog(std::string part) { watch.Announce(std::move(part)); }

}  // namespace engine
