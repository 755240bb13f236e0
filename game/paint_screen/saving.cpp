#include "game/paint_screen/saving.h"

#include "game/foundation/container.h"
#include "game/painting/sprite_asset_provider.h"

namespace paint_screen {

Saving::Saving(Level& level) : Saver(level.Def, level.Image), image(level.Image) {
  saves = level.MustSave.Subscribe([this] { Saver.SaveLevel(); });
  painted = level.Image.OnFragmentPainted.Subscribe([this, preview = level.Def.GetPreview()](auto*) {
    Get<painting::SpriteAssetProvider>().RemoveOverride(preview);  // the library draws another one
    painted.End();
  });
}

Task<> Saving::Start() {
  Saver.RestoreLevel();
  finished = image.OnFinished.Subscribe([this] { Saver.SaveLevel(); });
  co_return;
}

Task<> Saving::Finish() {
  Saver.EndLevel();
  co_return;
}

LEVEL_PART(Saving, 0)

}  // namespace paint_screen
