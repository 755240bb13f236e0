/*
 * Plays the film as soon as the page starts; one button stops it, the other plays it again.
 */
#include "engine/ui/controls.h"
#include "game/story/film/video_players.h"

namespace gallery {

struct FilmPage : Component {
  Ref<story::SkippableVideoPlayer> Film;
  Ref<Button> Skip, Again;

  void OnStart() override {
    Skip->Clicked.Always([this] { Film->Stop(); });
    Again->Clicked.Always([this] { Film->Play(); });
    Film->Play();
  }
};
REFLECT(FilmPage, Component, Film, Skip, Again)

}  // namespace gallery
