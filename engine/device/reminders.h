#pragma once
#include <cstdint>
#include <string>

namespace engine {

// Words that the desktop shows at a set time, whether the program still runs or not. One that can't shows none.
struct Reminders {
  struct Note {
    int Id = 0;              // each has its own
    std::string Time;        // of the wall clock, "2026-01-15 11:00:00"
    std::int64_t Until = 0;  // the second of UTC from which it isn't true any more; 0: it stays so
    std::string Title, Text;
  };
  static inline bool AreOn = false;  // tests leave nothing behind on the computer
  static void Set(const Note& note);
  static void Clear();  // all that are still to come

  // The timers start this program again, with "--remind" and what Set has added. Shows the note, unless it comes too
  // late: the computer may have slept. Answers whether the player has tapped it and wants to play.
  static bool Ring(char** untilTitleText);
};

}  // namespace engine
