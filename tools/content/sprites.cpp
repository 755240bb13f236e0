#include "tools/content/sprites.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <boost/json.hpp>
#include <cstring>
#include <mutex>
#include <numeric>
#include <ranges>
#include <regex>
#include <span>
#include <sstream>
#include <thread>

#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#include <stb/stb_image.h>

namespace {

constexpr int PageSize = 2048;
constexpr int Gap = 2;               // around each sprite, filled with its edge
constexpr int LargestPacked = 1000;  // larger drawings get a page of their own
constexpr int Mipmaps = 2;           // smaller copies of a page; with more its sprites would flow into each other

void Run(std::vector<std::string> command) {
  pid_t child = fork();
  if (child == 0) {
    std::vector<char*> arguments;
    for (auto& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    execvp(arguments[0], arguments.data());
    _exit(127);
  }
  int status = 0;
  if (child < 0 || waitpid(child, &status, 0) < 0 || status != 0)
    throw std::runtime_error(command[0] + " failed for " + command.back());
}

// How a drawing is baked: patterns in content/art/sprites.json, with spaces between several; the last that fits counts.
struct Look {
  double scale = 2;                 // pixels per unit of the drawing
  std::array<double, 4> borders{};  // left, top, right, bottom of a nine-slice, in units
  std::array<double, 2> pivot{.5, .5};
  std::string page;  // together with others of that name; else with those of its folder
};

std::vector<std::pair<std::regex, boost::json::object>> ReadLooks(const fs::path& file) {
  std::vector<std::pair<std::regex, boost::json::object>> looks;
  if (!fs::exists(file)) return looks;
  auto all = boost::json::parse(ReadFile(file));
  for (auto& [pattern, look] : all.as_object()) {
    std::string expression;
    for (char c : pattern) {
      if (c == '*') expression += '.';
      else if (strchr(".+()[]{}^$|\\", c)) expression += '\\';
      expression += c == ' ' ? '|' : c;
    }
    looks.emplace_back(std::regex(expression), look.as_object());
  }
  return looks;
}

Look LookOf(const std::string& key, const std::vector<std::pair<std::regex, boost::json::object>>& looks) {
  Look result;
  for (auto& [pattern, look] : looks) {
    if (!std::regex_match(key, pattern)) continue;
    if (auto* scale = look.if_contains("Scale")) result.scale = scale->to_number<double>();
    if (auto* borders = look.if_contains("Borders"))
      for (int i = 0; i < 4; ++i) result.borders[i] = borders->as_array().at(i).to_number<double>();
    if (auto* page = look.if_contains("Page")) result.page = page->as_string();
    if (auto* pivot = look.if_contains("Pivot"))
      for (int i = 0; i < 2; ++i) result.pivot[i] = pivot->as_array().at(i).to_number<double>();
  }
  return result;
}

struct Sprite {
  std::string key;
  Look look;
  fs::path png;
  int width = 0, height = 0, x = 0, y = 0;
  std::string page;
  std::vector<unsigned char> pixels;  // premultiplied
};

void Load(Sprite& sprite) {
  int channels = 0;
  unsigned char* pixels = stbi_load(sprite.png.c_str(), &sprite.width, &sprite.height, &channels, 4);
  if (!pixels) throw std::runtime_error("can't read " + sprite.png.string());
  sprite.pixels.assign(pixels, pixels + sprite.width * sprite.height * 4);
  stbi_image_free(pixels);
  for (std::size_t i = 0; i < sprite.pixels.size(); i += 4)
    for (int c = 0; c < 3; ++c)
      sprite.pixels[i + c] = static_cast<unsigned char>((sprite.pixels[i + c] * sprite.pixels[i + 3] + 127) / 255);
}

// Sprites stand in rows, the highest first.
struct Page {
  struct Row {
    int y, height, right = 0;
  };
  int width, height;
  std::vector<Row> rows;
  std::vector<unsigned char> pixels;
  Page(int wide, int high) : width(Whole(wide)), height(Whole(high)), pixels(std::size_t{4} * width * height) {}

  static int Whole(int size) { return (size + (1 << Mipmaps) - 1) >> Mipmaps << Mipmaps; }

  bool Place(Sprite& sprite) {
    int w = sprite.width + 2 * Gap, h = sprite.height + 2 * Gap;
    auto row = std::ranges::find_if(rows, [&](auto& row) { return row.height >= h && row.right + w <= width; });
    if (row == rows.end()) {
      int y = rows.empty() ? 0 : rows.back().y + rows.back().height;
      if (w > width || y + h > height) return false;
      row = rows.insert(row, {y, h});
    }
    int x = row->right, y = row->y;
    for (int py = 0; py < h; ++py)
      for (int px = 0; px < w; ++px) {
        int sx = std::clamp(px - Gap, 0, sprite.width - 1), sy = std::clamp(py - Gap, 0, sprite.height - 1);
        std::memcpy(&pixels[((y + py) * static_cast<std::size_t>(width) + x + px) * 4],
                    &sprite.pixels[(sy * static_cast<std::size_t>(sprite.width) + sx) * 4], 4);
      }
    sprite.x = x + Gap;
    sprite.y = y + Gap;
    row->right += w;
    return true;
  }

  // A sprite as the graphics card wants it: width, height and number of smaller copies, then the rows from the bottom,
  // red, green, blue, alpha, and those of each copy. What is empty above and beside all sprites is left out.
  std::string Write() const {
    int wide = Whole(std::ranges::max(rows, {}, &Row::right).right), high = Whole(rows.back().y + rows.back().height);
    std::string data(12, '\0');
    for (int i = 0; int number : {wide, high, Mipmaps}) std::memcpy(data.data() + 4 * i++, &number, 4);
    std::size_t from = data.size(), line = std::size_t{4} * width;
    for (int i = high; i-- > 0;) data.append(reinterpret_cast<const char*>(&pixels[line * i]), std::size_t{4} * wide);
    for (int level = 0; level < Mipmaps; ++level, wide /= 2, high /= 2) {
      std::size_t next = data.size();
      data.resize(next + std::size_t{4} * (wide / 2) * (high / 2));
      auto* all = reinterpret_cast<unsigned char*>(data.data());
      auto at = [&](int px, int py, int c) { return all[from + (std::size_t{4} * py * wide) + 4 * px + c]; };
      unsigned char* to = all + next;
      for (int py = 0; py < high; py += 2)
        for (int px = 0; px < wide; px += 2)
          for (int c = 0; c < 4; ++c)
            *to++ = static_cast<unsigned char>(
                (at(px, py, c) + at(px + 1, py, c) + at(px, py + 1, c) + at(px + 1, py + 1, c) + 2) / 4);
      from = next;
    }
    return data;
  }
};

// On one page, or on two halves of its own when there is too little room. They part at a name that a new drawing hardly
// changes: players fetch each page anew on which anything has moved.
void Share(std::span<Sprite*> sprites, const fs::path& target) {
  auto order = std::vector(sprites.begin(), sprites.end());
  std::ranges::sort(order, [](auto* a, auto* b) { return std::tie(b->height, a->key) < std::tie(a->height, b->key); });
  int size = std::max({PageSize, order[0]->width + 2 * Gap, order[0]->height + 2 * Gap});  // a large one is alone
  Page page(size, size);
  if (!std::ranges::all_of(order, [&](auto* sprite) { return page.Place(*sprite); })) {
    auto area = [](int sum, auto* sprite) { return sum + sprite->width * sprite->height; };
    int all = std::accumulate(sprites.begin(), sprites.end(), 0, area), before = 0;
    std::size_t part = 0;
    for (std::pair<bool, std::size_t> least, rank; auto i : std::views::iota(std::size_t{1}, sprites.size())) {
      before = area(before, sprites[i - 1]);
      rank = {std::abs(before - all / 2) > all / 10, std::hash<std::string>()(sprites[i]->key)};
      if (!part || rank < least) {
        part = i;
        least = rank;
      }
    }
    Share(sprites.first(part), target);
    Share(sprites.subspan(part), target);
    return;
  }
  auto name = sprites.front()->key;
  std::ranges::replace(name, '/', '.');
  for (auto* sprite : sprites) sprite->page = name;
  WriteFile(target / name, page.Write());
}

// Small sprites share pages: only what lies on the same few pages can be drawn together. Each folder has its own, so
// that a screen loads little that it doesn't show, and so has what a "Page" in sprites.json brings together. A page is
// named after its first sprite.
void Pack(std::vector<Sprite>& sprites, const fs::path& target) {
  fs::remove_all(target);
  std::vector<Sprite*> order;
  for (auto& sprite : sprites) order.push_back(&sprite);
  // First what has a page: links to it lie there, too.
  std::ranges::stable_partition(order, [](auto* sprite) { return !sprite->look.page.empty(); });
  std::map<std::string, std::vector<Sprite*>> groups;
  std::vector<std::pair<Sprite*, Sprite*>> links;
  for (auto at = order.begin(); at != order.end(); ++at) {
    auto* sprite = *at;
    auto same = std::find_if(order.begin(), at, [&](auto* other) { return other->pixels == sprite->pixels; });
    auto& page = sprite->look.page;
    if (same != at) links.emplace_back(sprite, *same);
    else if (std::max(sprite->width, sprite->height) > LargestPacked) groups["drawing " + sprite->key] = {sprite};
    else groups[page.empty() ? sprite->key.substr(0, sprite->key.find('/')) : "page " + page].push_back(sprite);
  }
  for (auto& [name, group] : groups) Share(group, target);
  for (auto [link, to] : links) {
    link->page = to->page;
    link->x = to->x;
    link->y = to->y;
  }
}

template <class Each>
void InParallel(std::size_t count, Each each) {
  std::atomic<std::size_t> next = 0;
  std::exception_ptr failure;
  std::mutex lock;
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 1u, 8u); ++i)
    threads.emplace_back([&] {
      for (std::size_t at; (at = next++) < count;) try {
          each(at);
        } catch (...) {
          std::lock_guard guard(lock);
          failure = std::current_exception();
        }
    });
  for (auto& thread : threads) thread.join();
  if (failure) std::rethrow_exception(failure);
}

}  // namespace

void BuildSprites(const fs::path& art, const fs::path& target, Index& index) {
  auto looksFile = art / "sprites.json";
  auto looks = ReadLooks(looksFile);
  std::vector<Sprite> sprites;
  if (fs::exists(art))
    for (auto& entry : fs::recursive_directory_iterator(art)) {
      auto kind = entry.path().extension();
      if (kind != ".svg" && kind != ".png") continue;
      auto key = KeyOf(entry.path(), art);
      sprites.push_back({key, LookOf(key, looks), kind == ".png" ? entry.path() : target / "baked" / (key + ".png")});
    }
  std::ranges::sort(sprites, {}, &Sprite::key);
  std::atomic<bool> changed = !fs::exists(target / "pages") || !fs::exists(target / "sprites.txt") ||
                              IsNewer(looksFile, target / "sprites.txt");
  InParallel(sprites.size(), [&](std::size_t i) {
    auto& sprite = sprites[i];
    auto drawing = art / (sprite.key + ".svg");
    if (sprite.png.extension() == ".png" && !fs::exists(drawing)) {
      if (IsNewer(sprite.png, target / "sprites.txt")) changed = true;
      return;
    }
    if (!IsNewer(drawing, sprite.png) && !IsNewer(looksFile, sprite.png)) return;
    changed = true;
    fs::create_directories(sprite.png.parent_path());
    std::ostringstream zoom;
    zoom << sprite.look.scale;
    Run({"rsvg-convert", "--zoom", zoom.str(), "--output", sprite.png, drawing});
  });
  std::ostringstream names;
  for (auto& sprite : sprites) names << sprite.key << '\n';
  if (changed || ReadFile(target / "baked.txt") != names.str()) {
    InParallel(sprites.size(), [&](std::size_t i) { Load(sprites[i]); });
    Pack(sprites, target / "pages");
    // key, page, place on it in pixels from the top left, pixels per unit, borders in units, pivot
    std::ostringstream text;
    for (auto& s : sprites) {
      text << s.key << '\t' << s.page << '\t' << s.x << '\t' << s.y << '\t' << s.width << '\t' << s.height << '\t'
           << s.look.scale;
      for (double border : s.look.borders) text << '\t' << border;
      for (double part : s.look.pivot) text << '\t' << part;
      text << '\n';
    }
    fs::remove(target / "sprites.txt");
    WriteFile(target / "sprites.txt", text.str());
    WriteFile(target / "baked.txt", names.str());
  }
  index["text\tSprites"] = "sprites.txt";
  std::ifstream places(target / "sprites.txt");
  for (std::string key, page, rest; std::getline(places, key, '\t') && std::getline(places, page, '\t');
       std::getline(places, rest))
    index["sprite\t" + key] = "pages/" + page;
}
