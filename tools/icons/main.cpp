// Draws an icon of each thing that can stand in a slot, from the solids of which it is made.
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/template.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/device/window.h"
#include "engine/figures/figure.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/space/body.h"
#include "engine/space/room_light.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

constexpr const char* Usage = "usage: icons CONTENT OUT    draws what has changed into OUT/items/\n";

// Of a thing, or of somebody in his clothes.
struct Look {
  std::string View, Skin;
  Int2 Size{300, 240};
  Vec3 Tilt{14, -20, 0};
  bool IsWhite = false;  // as it waits to be furnished
};

std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// As white card: what was darker keeps a shade of it.
void Whiten(Texture& icon) {
  auto pixels = icon.Pixels();
  constexpr Vec3 Dark{.62f, .57f, .7f}, Light{1, .985f, .96f};
  for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
    auto alpha = static_cast<float>(pixels[i + 3]);
    if (alpha <= 0) continue;
    float own = (pixels[i] * .3f + pixels[i + 1] * .59f + pixels[i + 2] * .11f) / alpha;
    Vec3 card = Lerp(Dark, Light, std::sqrt(std::min(own, 1.f))) * alpha;
    for (int part = 0; part < 3; ++part) pixels[i + part] = static_cast<std::uint8_t>((&card.x)[part]);
  }
  icon.SetPixels(std::move(pixels));
}

// Each is drawn by itself, as near as it fits.
void Draw(const Look& look, const fs::path& png) {
  auto [key, skin, Size, Tilt, IsWhite] = look;
  auto view = LoadNow<Template>(key);
  if (!view) throw std::runtime_error("there is no " + key);
  Node& room = Instantiate(Node("Room"));
  auto& light = *room.Add<RoomLight>();
  light.Size = {40, 40, 40};  // no walls are near
  Node& thing = Instantiate(*view->Root, &room, {.Hidden = true});
  thing.EachBelow(
      [](Node& node) {  // nobody plays here
        for (auto* component : node.GetAll<Component>())
          if (!dynamic_cast<Body*>(component) && !dynamic_cast<Figure*>(component) &&
              !dynamic_cast<Animator*>(component) && !dynamic_cast<Face*>(component))
            component->DestroyNow();
      },
      true);
  if (thing.Get<Figure>()) {
    if (auto* shadow = thing.Find("Ground")) shadow->DestroyNow();
    thing.SetLocalRotation(Quat::Euler({0, 180, 0}));
  }
  thing.SetActive(true);
  if (auto* figure = thing.Get<Figure>(); figure && !skin.empty()) figure->Wear(LoadNow<Template>(skin));
  auto& camera = *room.AddChild("Camera").Add<Camera>();
  camera.Orthographic = false;
  camera.FieldOfView = 16;
  camera.Near = .1f;
  camera.Background = Color(0, 0, 0, 0);
  camera.SetEnabled(false);
  for (int frame = 0; frame < 3; ++frame) {
    FinishWorkers();  // shadows
    Loop::Step(1 / 60.f, false);
  }

  // What is seen of it from there, in metres.
  Quat turn = Quat::Euler(Tilt), back = turn.Inverse();
  auto seen = Bounds::Nothing();
  for (auto* body : thing.AllBelow<Body>())
    if (body->Mesh)
      for (auto& corner : body->Mesh->vertices) seen.Add(back * body->Object().ToWorld(corner.position));
  Vec3 half = seen.Size() * .5f;
  float aspect = static_cast<float>(Size.x) / static_cast<float>(Size.y);
  float away = std::max(half.y, half.x / aspect) * 1.04f / std::tan(camera.FieldOfView * ToRadians / 2) + half.z;
  camera.Far = away * 2 + 10;
  camera.Object().SetRotation(turn);
  camera.Object().SetPosition(turn * (seen.Center() - Vec3{0, 0, away}));

  RenderTexture large({Size.x * 4, Size.y * 4}), middle({Size.x * 2, Size.y * 2}), small(Size);
  camera.Render(large);
  middle.CopyFrom(large);
  small.CopyFrom(middle);
  if (IsWhite) Whiten(small);
  std::ofstream(png, std::ios::binary) << small.ToPng();
  room.DestroyNow();
}

void DrawAll(const fs::path& content, const fs::path& out) {
  fs::create_directories(out / "items");
  std::vector<std::pair<Look, fs::path>> wanted;
  auto want = [&](Look look, const std::string& drawing, const std::string& name) {
    auto from = content / (drawing + ".xml"), png = out / "items" / (name + ".png");
    if (fs::exists(from) && (!fs::exists(png) || fs::last_write_time(png) < fs::last_write_time(from)))
      wanted.emplace_back(std::move(look), png);
  };
  auto slots = ParseJson(ReadFile(content / "definitions/Slots.json"));
  for (auto& slot : slots.at("Slots").as_array()) {
    auto& items = slot.at("Items").as_array();
    for (auto& item : items) {
      std::string id(item.at("Id").as_string());
      want({"Furniture/" + id}, "furniture/" + id, id);
    }
    if (items.empty()) continue;
    std::string first(items.at(0).at("Id").as_string()), name(slot.at("Id").as_string());
    want({.View = "Furniture/" + first, .IsWhite = true}, "furniture/" + first, name + "White");
  }
  std::map<std::string, std::string> people;
  auto heroes = ParseJson(ReadFile(content / "definitions/Heroes.json"));
  for (auto& hero : heroes.at("Heroes").as_array())
    people[std::string(hero.at("Id").as_string())] = hero.at("PreviewTemplate").as_string();
  auto wardrobes = ParseJson(ReadFile(content / "definitions/Wardrobe.json"));
  for (auto& wardrobe : wardrobes.at("Wardrobes").as_array())
    for (auto& item : wardrobe.at("Items").as_array()) {
      auto& worn = item.at("Content").as_object();
      if (!worn.contains("Id")) continue;
      std::string id(worn.at("Id").as_string());
      if (worn.contains("Hero")) {
        std::string hero(worn.at("Hero").as_string()), skin = hero + id + "Skin";
        want({people[hero], skin, {300, 400}, {5, -16, 0}}, "skins/" + skin, skin);
      } else {
        want({"People/" + id, "", {300, 300}, {8, -24, 0}}, "people/" + id, id);
      }
    }
  if (wanted.empty()) return;
  Catalogue::Open(out);
  Window::Open("Icons", {64, 64}, false);
  Player::Open();
  for (auto& [look, png] : wanted) Draw(look, png);
  Scene::Clear();
  Player::Close();
  Window::Close();
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 3) return std::fputs(Usage, stderr), 1;
  DrawAll(arguments[1], arguments[2]);
} catch (const std::exception& error) {
  std::fprintf(stderr, "icons: %s\n", error.what());
  return 1;
}
