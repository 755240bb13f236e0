// Sprites lie together on large pages: what shares one can be drawn together.
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>

#include "engine/assets/content_server.h"
#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Place {
  Rect rect;  // from the upper left corner
  float scale = 1;
  std::array<float, 4> borders{};
  Vec2 pivot{.5f, .5f};
};

// A file that the system reads where it is looked at, and forgets when it needs the memory.
std::shared_ptr<const std::uint8_t> Map(const fs::path& path, std::size_t length, std::size_t from) {
  int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  void* at = file < 0 ? MAP_FAILED : mmap(nullptr, length, PROT_READ, MAP_PRIVATE, file, 0);
  if (file >= 0) close(file);
  if (at == MAP_FAILED) throw std::runtime_error("can't read " + path.string());
  return {static_cast<const std::uint8_t*>(at) + from, [at, length](auto*) { munmap(at, length); }};
}

struct Sheet {
  std::mutex mutex;
  fs::path file;
  fs::file_time_type written;
  std::unordered_map<std::string, Place> places;
  std::map<std::string, std::weak_ptr<Texture>> pages;  // by their files

  void Read(const fs::path& from) {
    auto time = fs::last_write_time(from);
    if (from == file && time == written) return;
    file = from;
    written = time;
    places.clear();
    pages.clear();
    std::ifstream lines(from);
    for (std::string line; std::getline(lines, line);) {
      auto tab = line.find('\t');
      if (tab == line.npos) continue;
      Place& place = places[line.substr(0, tab)];
      std::istringstream numbers(line.substr(line.find('\t', tab + 1)));  // behind the name of the page
      auto& rect = place.rect;
      numbers >> rect.x >> rect.y >> rect.width >> rect.height >> place.scale;
      for (float& border : place.borders) numbers >> border;
      numbers >> place.pivot.x >> place.pivot.y;
    }
  }

  std::shared_ptr<Texture> Page(const std::string& path) {
    if (auto page = pages[path].lock()) return page;
    std::int32_t head[3] = {};  // width, height, smaller copies
    std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
    auto [width, height, mipmaps] = head;
    std::size_t length = sizeof head;
    for (int level = 0; level <= mipmaps && level < 16; ++level)
      length += std::size_t{4} * (width >> level) * (height >> level);
    if (width <= 0 || height <= 0 || width > 8192 || height > 8192 || fs::file_size(path) != length)
      throw std::runtime_error(path + " is no page");
    auto page = Texture::From({width, height}, mipmaps, Map(path, length, sizeof head));
    pages[path] = page;
    return page;
  }
};

std::shared_ptr<Texture> ReadTexture(const ContentFile& file) {
  std::string image = file.Read();
  return Texture::FromImage({reinterpret_cast<const std::uint8_t*>(image.data()), image.size()});
}

std::shared_ptr<Sprite> ReadSprite(const ContentFile& file) {
  if (file.path.ends_with(".png")) {  // a solid, drawn by itself
    auto picture = ReadTexture(file);
    picture->Mipmaps = 2;
    Rect all{0, 0, static_cast<float>(picture->Size().x), static_cast<float>(picture->Size().y)};
    return std::make_shared<Sprite>(std::move(picture), all);
  }
  static Sheet sheet;
  std::lock_guard lock(sheet.mutex);
  auto list = Catalogue::Find(std::array{std::string_view("text")}, "Sprites");
  sheet.Read(list ? list->path : "");
  auto found = sheet.places.find(file.key);
  if (found == sheet.places.end()) throw std::runtime_error(file.key + " was not baked");
  auto& [rect, scale, borders, pivot] = found->second;
  auto page = sheet.Page(file.path);
  auto sprite = std::make_shared<Sprite>();
  sprite->Place = {rect.x, static_cast<float>(page->Size().y) - rect.y - rect.height, rect.width, rect.height};
  sprite->Texture = std::move(page);
  sprite->Scale = scale;
  sprite->Borders = borders;
  sprite->Pivot = pivot;
  return sprite;
}

// What stands in for a drawing becomes it once that has come, as long as anybody shows it.
Task<> Follow(std::weak_ptr<Sprite> standIn, std::string key) {
  constexpr double Pause = 10;  // seconds, before the server is asked again
  for (;; co_await DelayReal(Pause)) {
    auto download = ContentServer::Download(key);
    co_await download;
    if (standIn.expired()) co_return;
    if (download.Status() == AssetStatus::Failed) continue;
    auto drawing = co_await Load<Sprite>(key);
    if (auto shown = standIn.lock(); shown && drawing) *shown = *drawing;
    co_return;
  }
}

const bool loadsSprites = AddLoader<Sprite>({"sprite"}, &ReadSprite);
// Nothing is seen of a drawing that hasn't come: an image without a sprite is a plain rectangle.
const bool standsIn = AddStandIn<Sprite>([](const ContentFile& file) {
  static auto& clear = *new auto(std::make_shared<Texture>(Int2{1, 1}, Texture::Color, std::vector<std::uint8_t>(4)));
  auto sprite = std::make_shared<Sprite>(clear, Rect{0, 0, 1, 1});
  Post([standIn = std::weak_ptr(sprite), key = file.key] { Detach(Follow(standIn, key)); });
  return sprite;
});
const bool loadsTextures = AddLoader<Texture>({"texture"}, &ReadTexture);

}  // namespace
}  // namespace engine
