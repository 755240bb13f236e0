/*
 * Checks how Console delivers entries. The tests on handlers subscribe one that writes into
 * locals, log something and compare what arrived; the last test counts repeated errors instead.
 * Errors and exceptions are announced with ExpectLog before they are written. Entries of other
 * threads reach the main thread's event only in RunPosts.
 */
#include "engine/core/console.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/async/worker.h"
#include "engine/core/testing.h"

using namespace engine;

TEST(Consoles, ExceptionsAreToldWithTheirCausesAndAStack) {
  LogEntry last;
  auto subscription = Console::Threaded([&](const LogEntry& entry) { last = entry; });
  ExpectLog("shop: no view: no file");
  try {
    try {
      throw std::runtime_error("no file");
    } catch (...) {
      std::throw_with_nested(std::runtime_error("no view"));
    }
  } catch (...) {
    LogCurrentException("shop");
  }
  EXPECT_EQ(last.type, LogType::Exception);
  EXPECT_NE(last.stack.find("TestBody"), std::string::npos) << last.stack;

  // Emptied first, or the text from above would hide whether Stopped reached the handler.
  last = {};
  Console::Exception(std::make_exception_ptr(Stopped()), "a task that was ended");
  EXPECT_EQ(last.text, "");
  ExpectLog("42?: an exception without a text");
  Console::Exception(std::make_exception_ptr(42), "42?");
}

TEST(Consoles, HandlersMayWriteAndFailWithoutEnd) {
  int heard = 0;
  auto subscription = Console::Threaded([&](const LogEntry& entry) {
    ++heard;
    Console::Log("heard " + entry.text);
    throw std::runtime_error("the disk is full");
  });
  ExpectLog("the disk is full");
  // One call gives the handler three entries: "x", then "heard x" from inside it, and the failure
  // it throws.
  Console::Log("x");
  EXPECT_EQ(heard, 3);  // x, and what was said about it; what was said about that is only printed
}

TEST(Consoles, OtherThreadsAreHeardAtOnceAndOnTheMainThreadLater) {
  std::vector<std::string> main;
  std::atomic<int> anywhere = 0;
  auto written = Console::Written().Subscribe([&](const LogEntry& entry) { main.push_back(entry.text); });
  auto threaded = Console::Threaded([&](const LogEntry&) { ++anywhere; });
  std::thread([] { Console::Log("from afar"); }).join();
  EXPECT_EQ(anywhere, 1);
  EXPECT_TRUE(main.empty());
  Console::Log("from here");
  // The main thread's own entry was raised inside Log; the older one waits until here and so comes
  // second.
  RunPosts();
  EXPECT_EQ(main, (std::vector<std::string>{"from here", "from afar"}));
}

TEST(Consoles, ASubscriptionEndsWhenOtherThreadsHaveLeftTheHandler) {
  std::atomic<bool> entered = false, left = false;
  auto subscription = Console::Threaded([&](const LogEntry&) {
    entered = true;
    // Keeps the writer inside the handler while End is called; an End that didn't wait would find
    // left still false.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    left = true;
  });
  std::thread writer([] { Console::Log("from afar"); });
  while (!entered) std::this_thread::yield();
  subscription.End();
  EXPECT_TRUE(left);
  writer.join();
  RunPosts();
}

TEST(Consoles, FaultsOfContentAreSaidOnce) {
  ExpectLog("no such clip");
  for (int frame = 0; frame < 3; ++frame) Console::ErrorOnce("no such clip");
  ExpectLog("no such clip");
  Console::ForgetOnce();
  Console::ErrorOnce("no such clip");
}
