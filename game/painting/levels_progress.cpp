/*
 * Keeps a list of begun pictures with the painted share of each, as part of the saved state. The
 * level's saver reports the share here, and a picture leaves the list when its progress is
 * removed, which an event tells, so that its preview's override goes too. At start the shares are
 * corrected from the pictures' own files, as the state may lag behind them.
 */
#include "game/painting/levels_progress.h"

#include <filesystem>
#include <set>
#include <unordered_map>

#include "engine/device/files.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/painting/level_saver.h"
#include "game/painting/sprite_asset_provider.h"

namespace painting {

AT(Init, After("Pictures"), "LevelsProgress",
   [] { Get<LevelsProgressController>().Refresh(); })  // pictures tell it how far they are
SERVICE(LevelsProgressController, [] {
  auto levels = std::shared_ptr<LevelsProgressController>(Create<LevelsProgressController>());
  levels->LevelProgressRemoved.Always(
      [](const model::LevelDef& level) { Get<SpriteAssetProvider>().RemoveOverride(level.GetPreview()); });
  return levels;
})

REFLECT(LevelProgressSave, void, LevelId, CompletionPercent)
REFLECT(LevelsProgressSave, void, LevelsProgress, RestoreLevelId, SlotLevelId)
SAVED_SECTION(LevelsProgressData, "LevelsProgress")

std::string PercentText(float part) {
  // Anything painted counts as 1 at least, and the whole as 100 at most: .004 gives 1%, .999 gives
  // 99% and 1.2 gives 100%.
  int percent = part <= 0 ? 0 : std::clamp(ToInt(part * 100), 1, 100);
  return std::to_string(percent) + "%";
}

LevelProgressSave* LevelsProgressData::Find(const std::string& levelId) {
  auto found = std::ranges::find(LevelsProgress, levelId, &LevelProgressSave::LevelId);
  return found == LevelsProgress.end() ? nullptr : &*found;
}

void LevelsProgressData::Restore(const LevelsProgressSave& save) {
  RestoreLevelId = save.RestoreLevelId;
  SlotLevelId = save.SlotLevelId;
  // A save without the list changes only the two ids above.
  if (!save.LevelsProgress) return;
  LevelsProgress.clear();
  std::unordered_map<std::string_view, std::size_t> places;
  for (auto& level : *save.LevelsProgress) {
    // The first mention keeps the place, the last one the value: Fox .1, Owl .2, Fox .3 becomes
    // Fox .3, Owl .2.
    auto [place, isNew] = places.try_emplace(level.LevelId, LevelsProgress.size());
    if (isNew) {
      LevelsProgress.push_back(level);
    } else {
      Console::Warning("The progress of " + level.LevelId + " was saved twice");
      LevelsProgress[place->second] = level;
    }
  }
}

void LevelsProgressController::UpdateLevelProgress(float completionPercent, const model::LevelDef& level,
                                                   bool paintsOn) {
  if (!CanUseLevelProgress()) return;
  auto* known = data.Find(level.Id);
  if (known) known->CompletionPercent = completionPercent;
  else data.LevelsProgress.push_back({level.Id, completionPercent});
  // A level that is new to the list is saved at once; later shares of one being painted stay in
  // memory until something else saves.
  if (!known || !paintsOn) state.Save("PaintChanged");
}

// By the picture's own file; none when that can't tell.
static std::optional<float> PaintedPart(const std::string& levelId) {
  auto save = LevelSaver::Read(levelId);
  // Nothing readable means blank, which is 0. Without a count of regions there is no answer, and
  // the caller falls back on what it has.
  if (!save) return 0;
  if (save->SegmentsCount <= 0) return {};
  return static_cast<float>(save->CountPainted(save->SegmentsCount)) / static_cast<float>(save->SegmentsCount);
}

// What is painted counts, however much the state knows of. That also comes to devices on which nothing is painted:
// there the picture is blank, though it stays begun, and nobody pays again. Files of others aren't read: after some
// years a thousand are finished. Only a damaged state may have forgotten one that was begun.
void LevelsProgressController::Refresh() {
  for (auto& level : data.LevelsProgress)
    level.CompletionPercent = PaintedPart(level.LevelId).value_or(level.CompletionPercent);
  if (!state.WasDamaged()) return;
  // Collected before any is read, since reading a damaged file may write and delete files in the
  // folders being walked.
  std::set<std::string> begun;
  std::error_code error;
  auto folder = Files::Folder() / "LevelSaves";
  // With the error code, a missing folder just ends the walk instead of throwing.
  for (std::filesystem::recursive_directory_iterator file(folder, error), end; !error && file != end;
       file.increment(error))
    if (file->path().filename() == "Image")
      begun.insert(file->path().parent_path().lexically_relative(folder).string());
  for (auto& id : begun)
    if (auto part = data.Find(id) ? 0 : PaintedPart(id).value_or(0); part > 0 && part < 1)
      data.LevelsProgress.push_back({id, part});
}

void LevelsProgressController::RemoveLevelProgress(const model::LevelDef& level) {
  // The event comes only for a picture that was listed, and after it has left the list, so
  // listeners already find it gone.
  if (!CanUseLevelProgress() || !data.Find(level.Id)) return;
  std::erase_if(data.LevelsProgress, [&](auto& known) { return known.LevelId == level.Id; });
  state.Save("PaintChanged");
  LevelProgressRemoved(level);
}

bool LevelsProgressController::IsLevelInProgress(const model::LevelDef& level, bool isSlotSave) const {
  return !isSlotSave && CanUseLevelProgress() && data.Find(level.Id);
}

float LevelsProgressController::GetCompletionPercent(const model::LevelDef& level) const {
  auto* known = CanUseLevelProgress() ? data.Find(level.Id) : nullptr;
  return known ? known->CompletionPercent : 0;
}

std::string LevelsProgressController::CompletionPercentText(const model::LevelDef& level) const {
  return CanUseLevelProgress() ? PercentText(GetCompletionPercent(level)) : "";
}

std::vector<std::string> LevelsProgressController::GetLevelIdsInProgress() const {
  std::vector<std::string> ids;
  for (auto& level : data.LevelsProgress) ids.push_back(level.LevelId);
  return ids;
}

}  // namespace painting
