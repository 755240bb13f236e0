/*
 * Writes the painted regions and what features remember into the picture's folder, and reads them
 * back. Each fill or unfill raises a counter; while it differs from the one noted by the last
 * save, something is unsaved, and one delayed save at a time is started for it. Both ways of
 * saving go through one template, which checks whether saving is allowed, gathers the texts in the
 * caller's thread and hands them to a writer. Features must be registered before the level is
 * restored, or they get nothing back.
 */
#include "game/painting/level_saver.h"

#include <set>

#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/device/files.h"
#include "game/model/game_def.h"
#include "game/painting/levels_progress.h"
#include "game/state/file_wish.h"
#include "game/ui/elements/tutorial_state.h"

namespace painting {

using state::FileWish;

// Null while definitions and the player's state are still to come.
static LevelsProgressController* Progress() {
  return Container::Find<model::GameDef>() ? &Container::Get<LevelsProgressController>() : nullptr;
}

std::string LevelSaver::PictureSavePath(const std::string& levelId) {
  std::string path = "/" + levelId + "/";
  // The slashes around the id let one search catch bad parts at either end too: an empty id
  // becomes // and .. becomes /../, while Animals/Fox gives LevelSaves/Animals/Fox/.
  for (auto* strange : {"//", "/./", "/../"})
    if (path.find(strange) != path.npos) return {};
  return "LevelSaves" + path;
}

LevelSaver::LevelSaver(model::LevelDef def, DrawingImage& of)
    : level(std::move(def)), folder(PictureSavePath(level.Id)), image(of) {
  auto change = [this](DrawingSegment*) {
    ++changes;
    Remember();
  };
  subscriptions.push_back(of.OnFragmentPainted.Subscribe(change));
  subscriptions.push_back(of.OnFragmentUnpainted.Subscribe(change));
  Locks.OnChange().Always([this](bool isLocked) {
    // A delayed save that came due under the lock has written nothing, so it is started again
    // here.
    if (!isLocked) Remember();
  });
  if (auto* tutorial = Container::Find<ui::ITutorialController>())
    subscriptions.push_back(tutorial->Playing.OnChange().Subscribe([this](bool isPlaying) {
      if (!isPlaying && saved != changes) SaveByWorker();  // at once: the next lesson may follow
    }));
}

void LevelSaver::Remember() {
  // The counters are compared first, so the flag is only set when a save is really started;
  // further fills then share its delay.
  if (saved != changes && !std::exchange(isWaiting, true)) Detach(SaveSoon());
}

void LevelSaver::RegisterFeatureSaver(IGameFeatureSaver& saver, bool saveOnce) {
  (saveOnce ? saveOnceFeatureSavers : featureSavers).push_back(&saver);
}

float LevelSaver::CompletionPercent() const { return image ? image->PaintedPart() : 0; }

std::string LevelSaver::ImageText() const {
  DrawingImageSave save;
  for (auto* segment : image->PaintedSegments()) {
    save.PaintedSegments.push_back(segment->Id);
    save.AddPlace(image->Image(), segment->Id);
    if (segment->IsSparkled) save.SparkledSegments.push_back(segment->Id);
    if (segment->IsPaintedBySparkle) save.PaintedBySparkleSegments.push_back(segment->Id);
  }
  save.SegmentsCount = static_cast<int>(image->Segments().size());
  if (auto* color = image->Palette().SelectedItem()) save.SelectedColor = color->Id;
  return Write(save);
}

bool LevelSaver::CanSave() const {
  if (!image || Locks || folder.empty()) return false;
  if (changes == 0 && image->PaintedSegments().empty()) return false;  // it was only looked at
  if (ui::IsTutorialPlaying()) return false;
  auto* progress = Progress();  // the player's state may still be loading
  return !progress || progress->CanUseLevelProgress();
}

template <class Write>
void LevelSaver::Save(bool paintsOn, Write write) {
  if (!CanSave()) return;
  // Noted only past the check above: a refused save leaves the counters apart, so a later one can
  // make up for it.
  saved = changes;
  // The wish takes its turn here and not on the worker, so the later save wins, whichever is
  // carried out first.
  write(FileWish(folder + "Image"), ImageText());
  for (auto* saver : featureSavers) write(FileWish(folder + saver->FeatureName()), saver->Save());
  if (!std::exchange(wasSaved, true))
    for (auto* saver : saveOnceFeatureSavers) write(FileWish(folder + saver->FeatureName()), saver->Save());
  // Once the end was handled, an update would list the picture as begun again.
  if (auto* progress = Progress(); progress && !hasEnded)
    progress->UpdateLevelProgress(CompletionPercent(), level, paintsOn);
  OnLevelSaved();
}

void LevelSaver::SaveLevel() {
  Save(false, [](const FileWish& file, const std::string& text) { file.Write(text); });
}

void LevelSaver::SaveByWorker() {
  Save(true, [](FileWish file, std::string text) {
    WriteOnWorker([file = std::move(file), text = std::move(text)] { file.Write(text); });
  });
}

Task<> LevelSaver::SaveSoon() {
  co_await DelayReal(SavesAfter);
  // Cleared before saving, so that the next fill can start a delay of its own, also when this save
  // is refused.
  isWaiting = false;
  if (saved != changes) SaveByWorker();
}

void LevelSaver::EndLevel() {
  if (std::exchange(hasEnded, true)) return;
  if (auto* progress = Progress()) progress->RemoveLevelProgress(level);
}

void LevelSaver::Clear(const model::LevelDef& level) {
  auto folder = PictureSavePath(level.Id);
  if (folder.empty()) return;
  FileWish(folder + "Image").Delete();  // a worker may still be about to write it
  for (auto& name : Files::List(folder)) FileWish(folder + name).Delete();
  if (auto* progress = Progress()) progress->RemoveLevelProgress(level);
}

namespace {
// The damaged file is kept, and what was good in it takes its place: the next fill would overwrite it.
void Mend(const std::string& file, const std::string& text, const DrawingImageSave& good) {
  std::string aside;
  // Runs at least once, as the name starts empty, and stops at the first free number, so copies
  // set aside earlier stay.
  for (int number = 1; aside.empty() || Files::Exists(aside); ++number)
    aside = file + ".broken-" + std::to_string(number);
  // Without a copy, the damaged file is left as it is.
  if (!Files::Write(aside, text)) return;
  if (good.PaintedSegments.empty()) FileWish(file).Delete();
  else FileWish(file).Write(Write(good));
}
}  // namespace

std::optional<DrawingImageSave> LevelSaver::Read(const std::string& levelId) {
  auto path = PictureSavePath(levelId);
  auto text = path.empty() ? std::nullopt : FileWish::Read(path + "Image");
  if (!text) return std::nullopt;
  auto damage = PaintDamage::None;
  auto save = DrawingImageSave::Of(*text, damage);
  if (damage == PaintDamage::None) return save;
  Console::Error("The progress of " + levelId + " is damaged: " + std::to_string(save.PaintedSegments.size()) +
                 " regions can be read");
  Mend(path + "Image", *text, save);
  if (damage == PaintDamage::Lost) Emit(state::StateProblem{.Type = state::StateProblemType::Unreadable});
  if (save.PaintedSegments.empty()) return std::nullopt;
  return save;
}

void LevelSaver::RestoreLevel() {
  // Comes before the picture is read, as features are told even when there is nothing to restore.
  for (auto* savers : {&featureSavers, &saveOnceFeatureSavers})
    for (auto* saver : *savers)
      saver->Restore(folder.empty() ? std::nullopt : FileWish::Read(folder + saver->FeatureName()));
  auto save = Read(level.Id);
  if (!save) return;
  auto* progress = Progress();
  bool isBegun = progress && std::ranges::count(progress->GetLevelIdsInProgress(), level.Id);
  save->FindAgain(image->Image());
  auto glitters = [](const std::vector<int>& ids) {
    return [ids = std::set(ids.begin(), ids.end())](DrawingSegment* segment) { return ids.contains(segment->Id); };
  };
  auto isSparkled = glitters(save->SparkledSegments), isBySparkle = glitters(save->PaintedBySparkleSegments);
  for (int id : save->PaintedSegments) {
    auto* segment = image->GetFragment(id);
    if (!segment) continue;
    // The group is restored whole, even when only some of its ids were saved, and one sparkling
    // member makes all of them sparkle.
    auto group = image->GroupOf(*segment, true);
    bool bySparkle = std::ranges::any_of(group, isBySparkle);
    for (auto* member : group) {
      image->Restore(*member);
      member->IsPaintedBySparkle |= bySparkle;
    }
    if (bySparkle || std::ranges::any_of(group, isSparkled))
      for (auto* member : group) member->Sparkle(member->Center(), true);
  }
  // Full but still listed as begun means that the end was cut off and is still to come; full and
  // not listed means that it is over.
  hasEnded = image->IsFinished() && !isBegun;
  // Looks only among colours with something left, since SelectItem throws for a used-up one; if
  // the saved one isn't there, the choice stays as it was.
  for (auto* color : image->Palette().Items())
    if (color->Id == save->SelectedColor) {
      image->Palette().SelectItem(color->Id);
      break;
    }
}

}  // namespace painting
