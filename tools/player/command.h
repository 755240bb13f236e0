#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "game/testing.h"

// The words after a command, taken one by one.
class Words {
public:
  explicit Words(std::string_view line) : rest(line) { Trim(); }
  bool AreLeft() const { return !rest.empty(); }
  std::string Next();               // throws when there is none
  double Number();                  // throws when it is none
  double Number(double otherwise);  // when there is none
  Vec2 Point();
  Target Place();      // a name or a point
  std::string Rest();  // as it stands

private:
  void Trim();
  std::string_view rest;
};

// Something that a line of a road can say. A folder of the game adds its own in a file NAME_road.cpp, which only the
// player is built with, as are those about the whole game, beside this one:
//   const ::Command paint("paint N", [](TestGame& game, Words& words) { … });
struct Command {
  using Function = std::function<void(TestGame& game, Words& words)>;
  struct Entry {
    std::string usage;
    Function run;
  };
  Command(const std::string& usage, Function run) { All()[usage.substr(0, usage.find(' '))] = {usage, std::move(run)}; }
  static std::map<std::string, Entry, std::less<>>& All() {
    static std::map<std::string, Entry, std::less<>> all;
    return all;
  }
};
