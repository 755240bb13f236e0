#include <cstdlib>
#include <iostream>

#include "engine/audio/audio.h"
#include "engine/loop.h"
#include "game/startup/game.h"

// vantorell [--data FOLDER] [--view KEY] [--picture FILE.png]
int main(int count, char** arguments) {
  startup::GameOptions options;
  std::string picture;
  for (int i = 1; i < count; ++i) {
    std::string name = arguments[i], value = i + 1 < count ? arguments[i + 1] : "";
    if (name == "--data") options.Data = value, ++i;
    else if (name == "--view") options.View = value, ++i;
    else if (name == "--picture") picture = value, ++i;
    else return std::cerr << "usage: vantorell [--data FOLDER] [--view KEY] [--picture FILE.png]\n", 2;
  }
  if (picture.empty() && !std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) {
    picture = "build/first-screen.png";
    std::cout << "There is no display, so the first screen goes into " << picture << "\n";
  }
  options.Visible = picture.empty();
  if (!options.Visible) options.Size = {1920, 1080};
  startup::Game::Open(options);
  if (options.Visible) {
    Audio::Open();
    Loop::Run();
  } else {
    for (int i = 0; i < 60; ++i) Loop::Step(1 / 30.f);
    Loop::SavePicture(picture);
  }
  startup::Game::Close();
}
