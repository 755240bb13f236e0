#include "game/painting/level_saver.h"

#include <mutex>
#include <set>

#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/device/files.h"

namespace painting {
namespace {

// Whatever is asked for later holds more: an older text that a worker still carries must not replace it.
struct {
  std::mutex mutex;
  std::atomic<std::uint64_t> asked = 0;
  std::map<std::string, std::uint64_t> written;
} files;

void WriteInOrder(const std::string& path, const std::string& text, std::uint64_t turn) {
  std::lock_guard lock(files.mutex);
  auto& last = files.written[path];
  if (last > turn) return;
  last = turn;
  Files::Write(path, text);
}

}  // namespace

REFLECT(DrawingImageSave, void, PaintedSegments, SparkledSegments, PaintedBySparkleSegments, SelectedColor)

std::string LevelSaver::PictureSavePath(const std::string& levelId) {
  if (levelId.empty() || levelId.find("..") != levelId.npos) return {};
  return "LevelSaves/" + levelId + "/";
}

LevelSaver::LevelSaver(std::string id, DrawingImage& of) : levelId(std::move(id)), image(of) {
  auto change = [this](DrawingSegment*) {
    if (++changes - saved == 1) Detach(SaveSoon());
  };
  painted = of.OnFragmentPainted.Subscribe(change);
  unpainted = of.OnFragmentUnpainted.Subscribe(change);
}

float LevelSaver::CompletionPercent() const {
  if (!image || image->Segments().empty()) return 0;
  return static_cast<float>(image->PaintedSegments().size()) / static_cast<float>(image->Segments().size());
}

std::string LevelSaver::Text() const {
  DrawingImageSave save;
  for (auto* segment : image->PaintedSegments()) {
    save.PaintedSegments.push_back(segment->Id);
    if (segment->IsSparkled) save.SparkledSegments.push_back(segment->Id);
    if (segment->IsPaintedBySparkle) save.PaintedBySparkleSegments.push_back(segment->Id);
  }
  if (auto* color = image->Palette().SelectedItem()) save.SelectedColor = color->Id;
  return Write(save);
}

Task<> LevelSaver::SaveSoon() {
  co_await DelayReal(SavesAfter);
  if (image && saved != changes && !Locks) SaveByWorker();
}

void LevelSaver::SaveByWorker() {
  saved = changes;
  RunOnWorker([path = PictureSavePath(levelId) + "Image", text = Text(), turn = ++files.asked] {
    WriteInOrder(path, text, turn);
  });
}

void LevelSaver::SaveLevel() {
  if (!image || Locks || PictureSavePath(levelId).empty()) return;
  if (changes == 0 && image->PaintedSegments().empty()) return;  // it was only looked at
  saved = changes;
  WriteInOrder(PictureSavePath(levelId) + "Image", Text(), ++files.asked);
}

std::optional<DrawingImageSave> LevelSaver::Read(const std::string& levelId) {
  auto path = PictureSavePath(levelId);
  auto text = path.empty() ? std::nullopt : Files::ReadText(path + "Image");
  if (!text) return std::nullopt;
  try {
    DrawingImageSave save;
    Fill(save, ParseJson(*text));
    return save;
  } catch (const std::exception& error) {
    Console::Error("The progress of " + levelId + " can't be read: " + error.what());
    return std::nullopt;
  }
}

void LevelSaver::RestoreLevel() {
  auto save = Read(levelId);
  if (!save) return;
  std::set<int> sparkled(save->SparkledSegments.begin(), save->SparkledSegments.end());
  std::set<int> bySparkle(save->PaintedBySparkleSegments.begin(), save->PaintedBySparkleSegments.end());
  for (int id : save->PaintedSegments)
    if (auto* segment = image->GetFragment(id))
      for (auto* member : image->GroupOf(*segment)) {
        image->Restore(*member);
        member->IsPaintedBySparkle |= bySparkle.contains(id);
        if (bySparkle.contains(id) || sparkled.contains(id)) member->Sparkle(member->Center(), true);
      }
  for (auto* color : image->Palette().Items())
    if (color->Id == save->SelectedColor) {
      image->Palette().SelectItem(color->Id);
      break;
    }
}

}  // namespace painting
