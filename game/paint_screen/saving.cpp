#include "game/paint_screen/saving.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/tool.h"
#include "game/state/profile_deletion.h"

namespace paint_screen {

static void ForgetPreview(const model::LevelDef& level) {  // whoever shows it next draws another one
  Get<painting::SpriteAssetProvider>().RemoveOverride(level.GetPreview());
}

Saving::Saving(Level& level) : Saver(level.Def, level.Image), level(level) {
  subscriptions.push_back(level.MustSave.Subscribe([this] {
    auto* deletion = Find<state::ProfileDeletion>();
    if (!deletion || !deletion->HasBegun()) Saver.SaveLevel();  // nothing of the player comes back
  }));
  painted = level.Image.OnFragmentPainted.Subscribe([this](auto*) {
    isPainted = true;
    ForgetPreview(this->level.Def);
    painted.End();
  });
  // A booster is paid in this frame, and so is what it has painted.
  subscriptions.push_back(Subscribe([this](const play::ToolApplied& applied) {
    if (applied.IsFirst && applied.Tool != &this->level.Finger) Detach(SaveWithPrice());
  }));
  // A full picture stays begun until the player has what it brings: whoever was cut off before ends it again.
  auto& lobby = Get<play::LobbyController>();
  subscriptions.push_back(lobby.OnGameEnded.Subscribe([this, &lobby] {
    if (lobby.GetPlayingLevel()->Result->IsCompleted) Saver.EndLevel();
  }));
}

Task<> Saving::SaveWithPrice() {
  co_await EndOfFrame();  // others count what was painted first
  Saver.SaveLevel();
}

Saving::~Saving() {
  if (isPainted) ForgetPreview(level.Def);
}

Task<> Saving::Start() {
  Saver.RestoreLevel();
  subscriptions.push_back(level.Image.OnFinished.Subscribe([this] { Saver.SaveLevel(); }));
  co_return;
}

void Saving::OnGameEnded(GameEndReason reason) {
  Saver.SaveLevel();
  if (reason == GameEndReason::LevelSkipped || reason == GameEndReason::LevelFailed) lost = Saver.Locks.Hold();
}

LEVEL_PART(Saving, BeforeAll)

}  // namespace paint_screen
