// Sprites lie together on large pages: what shares one can be drawn together.
#include <filesystem>
#include <fstream>
#include <mutex>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

struct Place {
  int page = 0;
  Rect rect;  // from the upper left corner
  float scale = 1;
  std::array<float, 4> borders{};
};

struct Sheet {
  std::mutex mutex;
  fs::path file;
  fs::file_time_type written;
  std::unordered_map<std::string, Place> places;
  std::map<int, std::weak_ptr<Texture>> pages;

  void Read(const fs::path& from) {
    auto time = fs::last_write_time(from);
    if (from == file && time == written) return;
    file = from, written = time;
    places.clear(), pages.clear();
    std::ifstream lines(from);
    for (std::string line; std::getline(lines, line);) {
      auto tab = line.find('\t');
      if (tab == line.npos) continue;
      Place& place = places[line.substr(0, tab)];
      std::istringstream numbers(line.substr(tab));
      auto& rect = place.rect;
      numbers >> place.page >> rect.x >> rect.y >> rect.width >> rect.height >> place.scale;
      for (float& border : place.borders) numbers >> border;
    }
  }

  std::shared_ptr<Texture> Page(int number) {
    if (auto page = pages[number].lock()) return page;
    auto path = file.parent_path() / "pages" / (std::to_string(number) + ".rgba");
    std::int32_t size[2] = {};
    std::ifstream(path, std::ios::binary).read(reinterpret_cast<char*>(size), sizeof size);
    if (size[0] <= 0 || size[1] <= 0 || size[0] > 8192 || size[1] > 8192)
      throw std::runtime_error(path.string() + " is no page");
    auto page = Texture::From({size[0], size[1]}, [path, width = size[0], height = size[1]] {
      std::size_t row = static_cast<std::size_t>(width) * 4;
      std::vector<std::uint8_t> pixels(row * height);
      std::ifstream from(path, std::ios::binary);
      from.seekg(8);
      for (int y = height; y-- > 0;)
        from.read(reinterpret_cast<char*>(&pixels[row * y]), static_cast<std::streamsize>(row));
      return pixels;
    });
    page->Mipmaps = 2;  // with more its sprites would flow into each other
    page->MakeMipmaps();
    pages[number] = page;
    return page;
  }
};

std::shared_ptr<Sprite> ReadSprite(const ContentFile& file) {
  static Sheet sheet;
  std::lock_guard lock(sheet.mutex);
  sheet.Read(file.path);
  auto found = sheet.places.find(file.key);
  if (found == sheet.places.end()) throw std::runtime_error(file.key + " was not baked");
  auto& [number, rect, scale, borders] = found->second;
  auto page = sheet.Page(number);
  auto sprite = std::make_shared<Sprite>();
  sprite->Place = {rect.x, static_cast<float>(page->Size().y) - rect.y - rect.height, rect.width, rect.height};
  sprite->Texture = std::move(page);
  sprite->Scale = scale;
  sprite->Borders = borders;
  return sprite;
}

const bool loadsSprites = AddLoader<Sprite>({"sprite"}, &ReadSprite);
const bool loadsTextures = AddLoader<Texture>({"texture"}, [](const ContentFile& file) {
  std::string image = file.Read();
  return Texture::FromImage({reinterpret_cast<const std::uint8_t*>(image.data()), image.size()});
});

}  // namespace
}  // namespace engine
