#pragma once
#include <string>

namespace engine {

// Words that the desktop shows at a set time, whether the program still runs or not. One that can't shows none.
struct Reminders {
  static inline bool AreOn = false;  // tests leave nothing behind on the computer
  // At a time of the wall clock, "2026-01-15 11:00:00". Each has an id of its own.
  static void Set(int id, const std::string& time, const std::string& title, const std::string& text);
  static void Clear();  // all that are still to come
};

}  // namespace engine
