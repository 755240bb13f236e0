/*
 * Remembers the levels finished last and shows them on framed sheets, each picking its picture by
 * Index. PictureHanger changes the list when a game ends and raises Changed, on which the enabled
 * sheets read it again. The Init step fetches PictureHanger so that it exists and listens.
 */
#include "engine/space/body.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/painting/preview.h"
#include "game/painting/texture_bundle_setter.h"
#include "game/play/lobby/lobby_controller.h"

// What the player has finished hangs on the parlour's wall.
namespace world {

struct FinishedPicturesData {
  static constexpr std::size_t Places = 4;
  std::vector<std::string> Pictures;  // the latest first
  Event<> Changed;
};
REFLECT(FinishedPicturesData, void, Pictures)
SAVED_SECTION(FinishedPicturesData, "FinishedPictures")

struct PictureHanger {
  Subscription ended;
  PictureHanger(play::LobbyController& lobby, FinishedPicturesData& data) {
    ended = lobby.OnGameEnded.Subscribe([&] {
      auto* playing = lobby.GetPlayingLevel();
      if (!playing || !playing->Result || !playing->Result->IsCompleted) return;
      auto& pictures = data.Pictures;
      // A picture finished again moves to the front instead of hanging twice: A, B, C becomes C,
      // A, B.
      std::erase(pictures, playing->Level.Def.Id);
      pictures.insert(pictures.begin(), playing->Level.Def.Id);
      // At most one is added each time, so dropping one is enough.
      if (pictures.size() > data.Places) pictures.pop_back();
      data.Changed();
    });
  }
};
SERVICE(PictureHanger)
AT(Init, "FinishedPictures", [] { Get<PictureHanger>(); })

// A sheet in a frame. Until enough is finished, it shows what it came with, or nothing.
struct FinishedPicture : painting::TextureBundleSetter {
  int Index = 0;
  bool IsEmptyAtFirst = false;
  void OnEnable() override {
    if (auto* data = Container::Find<FinishedPicturesData>()) changed = data->Changed.Subscribe([this] { Show(); });
    // Changes made while the sheet was disabled weren't heard, so it reads the list anew.
    Show();
  }
  void OnDisable() override { changed.End(); }

private:
  Subscription changed;

  void Show() {
    auto* data = Container::Find<FinishedPicturesData>();
    // Index 2 needs three finished pictures.
    bool isFinished = data && Index < std::ssize(data->Pictures);
    if (IsEmptyAtFirst) Get<Body>()->SetEnabled(isFinished);
    if (isFinished) SetAssetName(painting::PreviewName(data->Pictures[Index]));
  }
};
REFLECT(FinishedPicture, painting::TextureBundleSetter, Index, IsEmptyAtFirst)

}  // namespace world
