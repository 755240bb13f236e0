#include <filesystem>
#include <iostream>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/audio/audio.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/device/window.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/async/worker.h"

int main(int count, char** arguments) {
  const char* view = count > 1 ? arguments[1] : "Gallery/Kit";
  Catalogue::Open("build/content");
  Window::Open("Vantorell", {1600, 900});
  Player::Open();
  Audio::Open();
  Screen::SetSize(Window::Size());
  Instantiate(*LoadNow<Template>("Scenes/Interface")->Root);
  auto* canvas = Scene::Root().Child(0)->Find("Canvas");
  Instantiate(*LoadNow<Template>(view)->Root, canvas);
  for (int i = 0; i < 3; ++i) Loop::Step(.1f);
  Loop::SavePicture("build/first.png");
  if (count > 2) return 0;
  Loop::Run();
  Scene::Clear();
}
