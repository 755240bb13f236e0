/*
 * The dab can be set once: the first click marks the picture as painted, plays the sound and
 * starts a wait of 2.2 seconds, after which the window destroys itself. A separate component hands
 * its texture to the image on its own node when it wakes.
 */
#include "game/story/scenes/last_dab_window.h"

#include "engine/async/waits.h"
#include "engine/render/texture.h"
#include "engine/ui/graphic.h"
#include "game/ui/sound/sound_manager.h"

namespace story {

REFLECT(LastDabWindow, ui::Window, IsPainted, OnPatchClick)

void LastDabWindow::OnPatchClick() {
  if (IsPainted) return;
  IsPainted = true;
  ui::SoundManager::PlayEffect("paint-flood", ui::SoundChannelType::UI);
  Detach(Dry());
}

Task<> LastDabWindow::Dry() {
  constexpr double Seconds = 2.2;
  co_await Delay(Seconds);
  Destroy();
}

// What hangs in a room, seen from near.
struct RoomTexture : Component {
  Asset<engine::Texture> Texture;
  void OnWake() override {
    if (auto* image = Object().Get<RawImage>()) image->Texture = Texture;
  }
};
REFLECT(RoomTexture, Component, Texture)

}  // namespace story
