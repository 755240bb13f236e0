/*
 * Commands for driving the game by its sounds: one waits for given sounds in order, one prints
 * what was heard since, one records to a file.
 */
#include <iostream>

#include "engine/audio/testing.h"
#include "tools/player/command.h"

namespace ui {
namespace {

struct Ear {
  engine::Listener listener;
  std::string heard;  // and not yet asked for
  void Listen() { heard += listener.Take(); }
};
Ear& TheEar() {
  static Ear ear;
  return ear;
}
// Builds the Ear at startup, so sounds before the first command are caught too.
[[maybe_unused]] const Ear& listens = TheEar();

const ::Command hear("hear SOUND …", [](TestGame& game, Words& words) {
  auto& ear = TheEar();
  while (words.AreLeft()) {
    std::string name = words.Next();
    std::size_t found = 0;
    for (double waited = 0;; waited += .05) {
      ear.Listen();
      // The added spaces let a name match only at the start of a word, though its beginning is
      // enough. They also make found the word's place in heard itself, from which the erase drops
      // it and all before it.
      found = (" " + ear.heard).find(" " + name);
      if (found != ear.heard.npos) break;
      if (waited > 2) throw std::runtime_error("there was no " + name + ", only: " + ear.heard);
      game.Advance(.05);
    }
    ear.heard.erase(0, ear.heard.find(' ', found) + 1);
  }
});

const ::Command sounds("sounds", [](TestGame&, Words&) {
  TheEar().Listen();
  std::cout << std::exchange(TheEar().heard, {}) << "\n";
});

const ::Command record("record FILE.wav", [](TestGame&, Words& words) { engine::Audio::Record(words.Rest()); });

}  // namespace
}  // namespace ui
