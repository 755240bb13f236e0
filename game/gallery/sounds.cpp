/*
 * Fills a list with one cell for each sound of the catalogue, copied from a template, and lets a
 * tap play that cell's sound as theme or as effect.
 */
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/ui/sound/sound_manager.h"

namespace gallery {

// Names all sounds; a tap plays one.
struct SoundsPage : Component {
  Ref<Node> Cell;

  void OnStart() override {
    for (auto& file : Catalogue::OfKind("sound")) {
      Node& cell = Instantiate(*Cell, Cell->Parent());
      cell.Name = file.Name();
      cell.SetActive(true);
      cell.GetBelow<Text>()->Value = cell.Name;
      // The key is captured rather than the loop's reference, as the handler runs long after the
      // loop.
      cell.Get<Button>()->Clicked.Always([key = file.key] {
        if (key.starts_with("Music/")) ui::SoundManager::PlayTheme(key);
        else ui::SoundManager::PlayEffect(LoadNow<Sound>(key), ui::SoundChannelType::Effects);
      });
    }
  }
};
REFLECT(SoundsPage, Component, Cell)

}  // namespace gallery
