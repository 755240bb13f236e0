// Turns drawings into numbered pictures, or says what is wrong with which shape.
#include <fmt/format.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>
#include <thread>

#include "engine/core/json.h"
#include "tools/picture/import.h"
#include "tools/picture/preview.h"
#include "tools/picture/show.h"

namespace fs = std::filesystem;
using namespace painting;

namespace {

// Build compares it with the number in the old list and, when they differ, makes all pictures
// again.
constexpr int Version = 9;  // to be raised when drawings give other pictures than before

constexpr const char* Usage = R"(usage: picture IN.svg OUT.picture   makes a picture
       picture IN.svg OUT.png [ZOOM [X,Y]]   shows it unpainted and painted; 0,0 is its upper left corner, 1,1 the
                                             lower right one
       picture --check FOLDER      says what is wrong with the drawings there, and measures the others: regions,
                                   colours, then the smallest, largest, average and median area of a region
       picture --balance IN.svg    number, regions and colour of each paint
       picture --build FOLDER OUT  makes what has changed, in parallel, and the list of all: OUT/pictures.json
)";

// Reading through the buffer leaves the stream's state alone, so the check catches a file that
// couldn't be opened, while an empty file gives an empty text.
std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::string text(std::istreambuf_iterator<char>(file), {});
  if (!file) throw std::runtime_error(fmt::format("can't read {}", path.string()));
  return text;
}

// Whole or not at all.
void WriteFile(const fs::path& path, std::string_view text) {
  // A bare file name has no parent folder to create.
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  auto part = path;
  part += ".part";
  // The flush brings write errors to light before the rename, and the temporary stream is closed
  // by then. If it fails, a file already at `path` stays as it was.
  if (!(std::ofstream(part, std::ios::binary) << text).flush())
    throw std::runtime_error(fmt::format("can't write {}", path.string()));
  fs::rename(part, path);
}

// Title and key fall back on the path: "birds/owl.svg" gets the topic "birds" and the key
// "birds/owl". Build replaces the key, since its folders may be nested deeper.
Import ImportFile(const fs::path& path) {
  Import import(ReadFile(path));
  if (import.Info.Title.empty()) import.Info.Title = path.stem().string();
  import.Info.Topic = fs::absolute(path).parent_path().filename().string();
  import.Info.Key = import.Info.Topic + "/" + path.stem().string();
  // A copy is sorted, because groups and times refer to palettes by their place in the image.
  // Palettes with the most regions come first, equal ones by id: counts of 3, 7 and 7 give the ids
  // 2, 3, 1. The first five colours go into Info.
  auto palettes = import.Image.Palettes;
  std::ranges::sort(palettes, {}, [](auto& palette) { return std::pair(-std::ssize(palette.segments), palette.id); });
  for (auto& palette : palettes)
    if (import.Info.Colors.size() < 5) import.Info.Colors.push_back(palette.mainColors[0]);
  return import;
}

// Parts run from 0 to 1. Rounding brings 136/255 back as 88 even if the float is slightly below.
std::string ToHex(Color color) {
  auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
  return fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
}

// What a level loads by the picture's key.
std::string ToView(const Import& import) {
  std::string times;
  // One colour that dries is enough to list them all, those with time 0 too. The number is i + 1,
  // the same as the palette's id.
  if (std::ranges::any_of(import.Times, &DryingTime::Usual)) {
    times = "  <DuziduvuImageData> <pairs>\n";
    for (std::size_t i = 0; i < import.Times.size(); ++i)
      times += fmt::format("    <ColorTimePair OriginalNumber=\"{}\" Color=\"{}\" Time=\"{}\" EasyTime=\"{}\"/>\n",
                           i + 1, ToHex(import.Image.colors[i]), import.Times[i].Usual, import.Times[i].Easy);
    times += "  </pairs> </DuziduvuImageData>\n";
  }
  return fmt::format(
      "<Use Template=\"Painting/Picture\" Name=\"{}\">\n  <SegmentedImage packedData2=\"{}\" "
      "maxScale=\"{}\"/>\n{}</Use>\n",
      import.Info.Key.substr(import.Info.Key.rfind('/') + 1), import.Info.Key, import.MaxScale, times);
}

// Whether the picture is sound.
bool Report(const fs::path& path, const Import& import) {
  auto print = [&](const Fault& fault, const char* kind) {
    fmt::print(stderr, "{}{}: {}{}\n", path.string(), fault.Line ? fmt::format(":{}", fault.Line) : "", kind,
               fault.Text);
  };
  for (auto& fault : import.Faults) print(fault, "");
  for (auto& note : import.Notes) print(note, "note: ");
  return import.Faults.empty();
}

// Sorted, since folders are listed in no fixed order; the extension must be lower case. An empty
// result throws, which also keeps Build from taking a wrong folder for one whose drawings are all
// gone and deleting their pictures.
std::vector<fs::path> FindDrawings(const fs::path& folder) {
  std::vector<fs::path> drawings;
  for (auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.path().extension() == ".svg") drawings.push_back(entry.path());
  std::ranges::sort(drawings);
  if (drawings.empty()) throw std::runtime_error(fmt::format("there are no drawings in {}", folder.string()));
  return drawings;
}

// Up to eight threads draw indices from one counter until it reaches `count`, so each index is
// used once. `job` runs on several threads at a time and must lock what it shares.
void InParallel(std::size_t count, const auto& job) {
  std::atomic<std::size_t> next = 0;
  std::mutex mutex;
  std::exception_ptr failure;
  std::vector<std::jthread> workers;
  // The number of processors may be reported as 0; there is still one worker then.
  for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 8u); ++i)
    workers.emplace_back([&] {
      for (std::size_t at; (at = next++) < count;) try {
          job(at);
        } catch (...) {
          // An exception that left the thread would end the program. The worker goes on with the
          // next index, and the last failure stored is the one thrown.
          std::lock_guard lock(mutex);
          failure = std::current_exception();
        }
    });
  // Joins the threads, so `failure` can be read without the lock.
  workers.clear();
  if (failure) std::rethrow_exception(failure);
}

// All of them at once; `use` gets one after the other, in any order.
void EachImport(const std::vector<fs::path>& drawings, const auto& use) {
  std::mutex mutex;
  InParallel(drawings.size(), [&](std::size_t at) {
    auto import = ImportFile(drawings[at]);
    // Importing is the slow part and runs unlocked; `use` runs under the lock and may change
    // shared variables.
    std::lock_guard lock(mutex);
    use(at, import);
  });
}

// Needs at least one region: there is no smallest, largest or average of none.
std::string Measures(const Import& import) {
  std::vector<float> areas;
  for (auto& segment : import.Image.Segments) areas.push_back(segment.Area);
  std::ranges::sort(areas);
  auto count = areas.size();
  float sum = 0;
  for (float area : areas) sum += area;
  // The two indices meet for an odd count: 5 areas take the third twice, 4 take the mean of the
  // second and third.
  return fmt::format("{}, {}, {}, {:.0f}, {:.0f}, {:.0f}, {:.0f}", import.Info.Key, count, import.Image.colors.size(),
                     areas.front(), areas.back(), sum / static_cast<float>(count),
                     (areas[(count - 1) / 2] + areas[count / 2]) / 2);
}

bool Check(const fs::path& folder) {
  auto drawings = FindDrawings(folder);
  // One line for each drawing by index, so the output keeps the sorted order whichever import ends
  // first. Unsound drawings leave theirs empty.
  std::vector<std::string> measures(drawings.size());
  std::size_t sound = 0;
  EachImport(drawings, [&](std::size_t i, const Import& import) {
    if (!Report(drawings[i], import)) return;
    measures[i] = Measures(import) + "\n";
    ++sound;
  });
  for (auto& line : measures) fmt::print("{}", line);
  fmt::print("{} of {} drawings are sound\n", sound, drawings.size());
  return sound == drawings.size();
}

bool PrintBalance(const fs::path& path) {
  auto import = ImportFile(path);
  if (!Report(path, import)) return false;
  for (auto& palette : import.Image.Palettes)
    fmt::print("{};{};{}\n", palette.id, palette.segments.size(), ToHex(palette.mainColors[0]));
  return true;
}

// What drawings have left behind that are gone, or were built by an older program.
void RemoveOthers(const PictureIndex& list, const fs::path& folder) {
  std::set<fs::path> known;
  for (auto& picture : list.Pictures)
    for (auto ending : {".picture", ".xml", ".png"}) known.insert(folder / (picture.Key + ending));
  // Collected first, since removing files during the walk could disturb it.
  std::vector<fs::path> others;
  for (auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && !known.contains(entry.path())) others.push_back(entry.path());
  for (auto& other : others) fs::remove(other);
}

bool Build(const fs::path& folder, const fs::path& target) {
  auto listFile = target / "pictures.json";
  PictureIndex old, now{Version};
  if (fs::exists(listFile)) Fill(old, ParseJson(ReadFile(listFile)));
  std::vector<fs::path> changed;
  for (auto& drawing : FindDrawings(folder)) {
    auto key = fs::relative(drawing, folder).replace_extension().generic_string();
    auto built = target / "pictures" / (key + ".picture");
    // A drawing with faults is in no list, so it is tried and reported again on every run until it
    // is mended.
    auto known = std::ranges::find(old.Pictures, key, &PictureInfo::Key);
    if (old.Version == Version && known != old.Pictures.end() && fs::exists(built) &&
        fs::last_write_time(built) > fs::last_write_time(drawing))
      now.Pictures.push_back(*known);
    else changed.push_back(drawing);
  }
  // What was kept comes from the old list, so equal sizes mean that no drawing has gone either.
  if (changed.empty() && now.Pictures.size() == old.Pictures.size()) return true;
  bool isSound = true;
  std::mutex mutex;
  InParallel(changed.size(), [&](std::size_t i) {
    auto import = ImportFile(changed[i]);
    import.Info.Key = fs::relative(changed[i], folder).replace_extension().generic_string();
    if (import.Faults.empty()) {
      auto write = [&](const char* ending, std::string_view text) {
        WriteFile(target / "pictures" / (import.Info.Key + ending), text);
      };
      write(".xml", ToView(import));
      write(".png", DrawPreview(import.Image, import.Info.Key));
      write(".picture", ToFile(import.Image));  // the last: it tells that all are there
    }
    // Guards the printing, the list and the flag alike; the files were written before without it,
    // as each drawing has its own.
    std::lock_guard lock(mutex);
    if (Report(changed[i], import)) now.Pictures.push_back(import.Info);
    else isSound = false;
  });
  // Threads finish in any order; sorting gives the same list for the same drawings.
  std::ranges::sort(now.Pictures, {}, &PictureInfo::Key);
  // If writing the list throws, nothing has been removed yet.
  WriteFile(listFile, Write(now, true) + "\n");
  RemoveOthers(now, target / "pictures");
  return isSound;
}

}  // namespace

// Ends with 0 when all is well, 1 for faults in a drawing or an exception, and 2 for wrong
// arguments.
int main(int count, char** arguments) try {
  std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() == 2 && words[0] == "--check") return !Check(words[1]);
  if (words.size() == 2 && words[0] == "--balance") return !PrintBalance(words[1]);
  if (words.size() == 3 && words[0] == "--build") return !Build(words[1], words[2]);
  bool isImage = words.size() >= 2 && words[1].ends_with(".png");
  // Zoom and place go with a PNG alone. An unknown option, or a known one with the wrong number of
  // words, also ends here instead of being read as a file.
  if (words.size() < 2 || words.size() > (isImage ? 4 : 2) || words[0].starts_with("--")) {
    fmt::print(stderr, "{}", Usage);
    return 2;
  }
  auto import = ImportFile(words[0]);
  if (!Report(words[0], import)) return 1;
  if (isImage) {
    float zoom = words.size() > 2 ? Parse<float>(words[2]) : 1;
    Vec2 middle = words.size() > 3 ? Parse<Vec2>(words[3]) : Vec2{.5f, .5f};
    WriteFile(words[1], Show(import, zoom, middle));
  } else {
    WriteFile(words[1], ToFile(import.Image));
  }
} catch (const std::exception& error) {
  fmt::print(stderr, "picture: {}\n", error.what());
  return 1;
}
