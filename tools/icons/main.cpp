// Draws an icon of each thing that can stand in a slot, from the solids of which it is made.
#include <sys/wait.h>
#include <unistd.h>

#include <set>

#include "engine/assets/needs.h"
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
#include "tools/content/files.h"

using namespace engine;

namespace {

constexpr const char* Usage =
    "usage: icons CONTENT OUT          draws what has changed into OUT/items/\n"
    "       icons BUILT PERSON FOLDER  draws somebody as a puppet of flat parts, from built content\n";

// Of a thing, or of somebody in his clothes.
struct Look {
  // Both are keys of templates. View is the thing itself; Skin is worn by its figure and may stay
  // empty.
  std::string View, Skin;
  // The finished picture in pixels. Shoot draws it four times as wide and high before it shrinks
  // it.
  Int2 Size{300, 240};
  // Degrees by which the camera is turned, not the thing, so light and shadow stay where they are
  // in the room.
  Vec3 Tilt{14, -20, 0};
  bool IsWhite = false;  // as it waits to be furnished
  bool Fills = false;    // to the edges of the picture
  bool Stands = false;   // on its lower edge
};

// Turns it into white card: what was darker keeps a shade of it.
void Whiten(Texture& icon) {
  // The colours are taken as already multiplied by alpha: they are divided by it to find the
  // thing's own brightness, and the card's colour is multiplied by it again. With alpha 128 and 32
  // in each colour the brightness is .25, its root .5, so the card lies halfway between Dark and
  // Light and becomes 103, 99, 106.
  auto pixels = icon.Pixels();
  constexpr Vec3 Dark{.62f, .57f, .7f}, Light{1, .985f, .96f};
  for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
    auto alpha = static_cast<float>(pixels[i + 3]);
    // An empty pixel has no colour of its own, and the division below would be by zero.
    if (alpha <= 0) continue;
    float own = (pixels[i] * .3f + pixels[i + 1] * .59f + pixels[i + 2] * .11f) / alpha;
    // The root lifts dark tones, so that the card stays pale and yet keeps its shape. The limit of
    // 1 keeps rounding in the picture from going beyond Light.
    Vec3 card = Lerp(Dark, Light, std::sqrt(std::min(own, 1.f))) * alpha;
    for (int part = 0; part < 3; ++part) pixels[i + part] = static_cast<std::uint8_t>((&card.x)[part]);
  }
  icon.SetPixels(std::move(pixels));
}

// Somebody or something alone before a camera.
struct Studio {
  // Stands first because Eye is made from it, and members are initialised in the order in which
  // they are declared. Everything else hangs below it, so the destructor has only this one node to
  // destroy.
  Node& Room = Instantiate(Node("Room"));
  Node* Thing;
  Camera& Eye = *Room.AddChild("Camera").Add<Camera>();

  Studio(const std::string& key, const std::string& skin) {
    auto view = LoadNow<Template>(key);
    if (!view) throw std::runtime_error("there is no " + key);
    auto& light = *Room.Add<RoomLight>();
    light.Size = {40, 40, 40};  // no walls are near
    // Hidden until the components that don't serve the picture are gone; only then is it made
    // active.
    Thing = &Instantiate(*view->Root, &Room, {.Hidden = true});
    Thing->EachBelow(
        [](Node& node) {  // nobody plays here
          // What gives shape, pose and expression stays. Whoever needs another kind of component
          // in a picture has to add it here.
          for (auto* component : node.GetAll<Component>())
            if (!dynamic_cast<Body*>(component) && !dynamic_cast<Figure*>(component) &&
                !dynamic_cast<Animator*>(component) && !dynamic_cast<Face*>(component))
              component->DestroyNow();
        },
        true);
    // A figure is turned half round to face the camera, which looks along positive z, and loses
    // its shadow on the ground, which would otherwise count when Draw measures what is seen.
    if (Thing->Get<Figure>()) {
      if (auto* shadow = Thing->Find("Ground")) shadow->DestroyNow();
      Thing->SetLocalRotation(Quat::Euler({0, 180, 0}));
    }
    Thing->SetActive(true);
    if (auto* figure = Thing->Get<Figure>(); figure && !skin.empty()) figure->Wear(LoadNow<Template>(skin));
    Eye.Orthographic = false;
    // A narrow angle seen from far away keeps the perspective slight. Draw works out the distance
    // from it.
    Eye.FieldOfView = 16;
    Eye.Near = .1f;
    // Wholly transparent, so that alpha tells the thing from what is around it. Whiten depends on
    // that, too.
    Eye.Background = Color(0, 0, 0, 0);
    // It draws only when Shoot asks for it, not with each step of the loop.
    Eye.SetEnabled(false);
    Wait();
  }
  ~Studio() { Room.DestroyNow(); }
  void Wait() {
    for (int frame = 0; frame < 3; ++frame) {
      FinishWorkers();  // shadows
      Loop::Step(1 / 60.f, false);
    }
  }
  void Shoot(Int2 size, const fs::path& png, bool isWhite = false) {
    // A picture of 300 x 240 is drawn at 1200 x 960 and halved twice, which smooths its edges.
    // Whitening comes last and so has only the small picture to go through.
    RenderTexture large({size.x * 4, size.y * 4}), middle({size.x * 2, size.y * 2}), small(size);
    Eye.Render(large);
    middle.CopyFrom(large);
    small.CopyFrom(middle);
    if (isWhite) Whiten(small);
    std::ofstream(png, std::ios::binary) << small.ToPng();
  }
};

// Each is drawn by itself, as near as it fits.
void Draw(const Look& look, const fs::path& png) {
  Studio studio(look.View, look.Skin);
  // What is seen of it from there, in metres.
  Quat turn = Quat::Euler(look.Tilt), back = turn.Inverse();
  auto seen = Bounds::Nothing();
  std::vector<Vec3> corners;
  for (auto* body : studio.Thing->AllBelow<Body>())
    if (body->Mesh)
      for (auto& corner : body->Mesh->vertices)
        seen.Add(corners.emplace_back(back * body->Object().ToWorld(corner.position)));
  Vec3 half = seen.Size() * .5f;
  float aspect = static_cast<float>(look.Size.x) / static_cast<float>(look.Size.y);
  auto& camera = studio.Eye;
  // Half the height that is seen at a distance of one metre, about .14 for 16 degrees.
  float reach = std::tan(camera.FieldOfView * ToRadians / 2);
  // The side that needs more room decides, with 4% to spare. Half a depth is added so that even
  // the nearest face of the bounds fits. With halves of 1, .5 and .5 and an aspect of 1.25, .8
  // counts: .832 / .1405 + .5 is about 6.42 metres.
  float away = std::max(half.y, half.x / aspect) * 1.04f / reach + half.z;
  if (look.Fills) {
    away = 0;
    // Here each corner tells how far away the camera must be for it to lie just inside the edge.
    // Near corners have a negative z and push the camera back, far ones let it come closer. One
    // that is 1 metre up and .5 nearer than the middle needs 1.01 / .1405 + .5, about 7.69 metres.
    for (Vec3 corner : corners) {
      Vec3 from = corner - seen.Center();
      away = std::max(away, std::max(std::abs(from.y), std::abs(from.x) / aspect) * 1.01f / reach - from.z);
    }
  }
  camera.Far = away * 2 + 10;
  camera.Object().SetRotation(turn);
  // Raises the camera until the lower edge of the bounds lies at 98% of the way from the middle of
  // the picture to its bottom, measured at their nearest face.
  float above = look.Stands ? (away - half.z) * reach * .98f - half.y : 0;
  // The place is worked out in the axes of the camera and only then turned into those of the room.
  camera.Object().SetPosition(turn * (seen.Center() + Vec3{0, above, -away}));
  studio.Shoot(look.Size, png, look.IsWhite);
}

// Limbs and faces for the interface, where no room has its light. The middle of each picture is the joint on which it
// turns; where those are is printed, in pixels from between the feet.
void DrawPuppet(const std::string& person, const fs::path& folder) {
  // Pixels in a metre, the same for each part, so that the pictures fit together at their joints.
  constexpr float Metre = 700;
  // Two layers divide the figure: the camera draws only the first, and only what lies there is
  // measured.
  constexpr int Seen = 20, Unseen = 21;
  struct Part {
    const char *Name, *Bone, *Mood = "Calm";
    // Degrees by which both hand bones are turned; left and right clap with opposite signs. More
    // than 120 also shows the thumb.
    float Elbow = 0;
  };
  constexpr Part Parts[] = {{"body", "Chest"},
                            {"arm-left", "ArmLeft"},
                            {"arm-right", "ArmRight"},
                            {"clap-left", "ArmLeft", "Calm", 112},
                            {"clap-right", "ArmRight", "Calm", -112},
                            {"thumb-up", "ArmRight", "Calm", 150},
                            {"head", "Head"},
                            {"head-talking", "Head", "Smile"},
                            {"head-blinking", "Head", "Asleep"},
                            {"head-glad", "Head", "Laugh"}};
  Studio studio(person, "");
  auto& figure = *studio.Thing->Get<Figure>();
  // Otherwise it could move the bones that are posed by hand below.
  figure.Get<Animator>()->SetEnabled(false);  // nobody breathes
  fs::create_directories(folder);
  for (auto [name, bone, mood, elbow] : Parts) {
    for (auto* face : studio.Thing->AllBelow<Face>(true)) face->Mood = mood;
    // The face gets time to take on its mood before the bones are posed.
    studio.Wait();
    // The same figure serves for all parts, so each pose is set in full: without this the bend of
    // a clap would still be there when the head is drawn.
    for (auto* limb : {"ArmLeft", "ArmRight", "Head"}) figure.Bone(limb)->SetLocalRotation({});
    for (auto* hand : {"HandLeft", "HandRight"}) figure.Bone(hand)->SetLocalRotation(Quat::Euler({0, 0, elbow}));
    float thumb = elbow > 120 ? 1.3f : .01f;
    figure.Bone("FingerRight")->SetLocalScale({thumb, thumb, thumb});
    bool isBody = bone == std::string_view("Chest");
    // The whole figure gets its layer first, then single bones are taken out of it. The other way
    // round, this call would undo them.
    studio.Thing->SetLayer(isBody ? Seen : Unseen);
    if (!isBody) figure.Bone(bone)->SetLayer(Seen);
    else
      for (auto* limb : {"ArmLeft", "ArmRight", "Neck"}) figure.Bone(limb)->SetLayer(Unseen);
    Vec3 joint = figure.Bone(bone)->Position();
    Vec2 half;
    for (auto* body : studio.Thing->AllBelow<Body>())
      if (body->Mesh && body->Object().Layer() == Seen)
        for (auto& corner : body->Mesh->vertices) {
          Vec3 at = body->Object().ToWorld(corner.position) - joint;
          // The extent is taken to both sides of the joint alike, which keeps the joint in the
          // middle even of a lopsided part.
          half = {std::max(half.x, std::abs(at.x)), std::max(half.y, std::abs(at.y))};
        }
    // Three pixels are left free at each edge, and the size is even. A reach of .3 metres gives 2
    // * 213 = 426 pixels.
    Int2 size{2 * ToInt(half.x * Metre + 3), 2 * ToInt(half.y * Metre + 3)};
    auto& camera = studio.Eye;
    camera.Orthographic = true;
    // Half the height of the picture in metres, so that one pixel is exactly 1/700 of a metre.
    camera.Size = static_cast<float>(size.y) / Metre / 2;
    camera.Layers = 1 << Seen;
    camera.Object().SetPosition(joint - Vec3{0, 0, 10});
    studio.Shoot(size, folder / (std::string(name) + ".png"));
    std::printf("%-14s %4d x %4d at %4.0f, %4.0f\n", name, size.x, size.y, joint.x * Metre, joint.y * Metre);
  }
}

// Opens what drawing needs and closes it in reverse. The scene is cleared first, while the player
// and the window that its nodes were drawn with still exist.
struct Graphics {
  explicit Graphics(const fs::path& content) {
    Catalogue::Open(content);
    Window::Open("Icons", {64, 64}, false);
    Player::Open();
  }
  ~Graphics() {
    Scene::Clear();
    Player::Close();
    Window::Close();
  }
};

// One program draws one after the other: for many, several share the work.
void DrawTogether(const std::vector<std::pair<Look, fs::path>>& wanted, const fs::path& content) {
  // Up to 20 pictures are drawn by this program alone, more by four. The first has number 0, its
  // children 1 to 3.
  std::size_t programs = wanted.size() > 20 ? 4 : 1, mine = 0;
  std::vector<pid_t> others;
  // A child leaves the loop with its own number and starts no others. They part before Graphics
  // exists, so each opens a window of its own.
  while (mine == 0 && others.size() + 1 < programs) {
    pid_t other = fork();
    if (other < 0) throw std::runtime_error("can't start another program");
    if (other > 0) others.push_back(other);
    else mine = others.size() + 1;
  }
  // A child has inherited the list of those started before it, but can't wait for them: they are
  // not its children.
  if (mine > 0) others.clear();
  {
    Graphics graphics(content);
    // Number 1 of four draws 1, 5, 9 and so on, so no picture is drawn twice and none is left out.
    for (std::size_t i = mine; i < wanted.size(); i += programs) Draw(wanted[i].first, wanted[i].second);
  }
  // A child that fails ends with 1 through the handler in main, and that is noticed here.
  for (pid_t other : others)
    if (int status = 1; waitpid(other, &status, 0) < 0 || status != 0) throw std::runtime_error("some were not drawn");
}

// Definitions are read from the content, templates from what is built in the target, where the
// pictures go as well.
void DrawAll(const fs::path& content, const fs::path& out) {
  fs::create_directories(out / "items");
  Catalogue::Open(out);
  std::vector<std::pair<Look, fs::path>> wanted;
  // Keeps only what is older than one of the files it is made from, the skin's included.
  auto want = [&](Look look, const std::string& name) {
    auto png = out / "items" / (name + ".png");
    auto files = FilesNeededFor(look.View);  // its templates and pictures, too
    if (!look.Skin.empty()) std::ranges::move(FilesNeededFor(look.Skin), std::back_inserter(files));
    // Sprites aren't seen, and their pages are written anew with every drawing.
    if (std::ranges::any_of(files, [&](auto& file) { return file.kind != "sprite" && IsNewer(file.path, png); }))
      wanted.emplace_back(std::move(look), png);
  };
  std::set<std::string> slots;
  for (auto& file : DefinitionFiles(content, "Slots", "slotitemdefs")) {
    auto definition = ParseJson(ReadFile(file));
    for (auto& slot : definition.at("Slots").as_array()) {
      auto& items = slot.at("Items").as_array();
      for (auto& item : items) {
        std::string id(item.at("Id").as_string());
        bool isGiven = item.as_object().contains("IsHidden");  // by an event or an offer, which shows it large
        want({.View = "Furniture/" + id, .Size = isGiven ? Int2{600, 480} : Int2{300, 240}, .Stands = isGiven}, id);
      }
      std::string name(slot.at("Id").as_string());
      // A slot can occur in several files; its white picture is made once. An empty slot does not
      // use up its name, so a later one with items still gets its picture.
      if (items.empty() || !slots.insert(name).second) continue;
      std::string first(items.at(0).at("Id").as_string());
      want({.View = "Furniture/" + first, .IsWhite = true}, name + "White");
    }
  }
  // Filled before the wardrobe is read, which names heroes only by their Id.
  std::map<std::string, std::string> people;
  auto heroes = ParseJson(ReadFile(content / "definitions/Heroes.json"));
  for (auto& hero : heroes.at("Heroes").as_array()) {
    std::string person(hero.at("PreviewTemplate").as_string());
    people[std::string(hero.at("Id").as_string())] = person;
    auto name = fs::path(person).filename().string();
    want({person, "", {300, 400}, {5, -16, 0}}, name);
  }
  for (auto& file : DefinitionFiles(content, "Wardrobe", "wardrobeitemdefs")) {
    auto definition = ParseJson(ReadFile(file));
    for (auto& wardrobe : definition.at("Wardrobes").as_array())
      for (auto& item : wardrobe.at("Items").as_array()) {
        auto& worn = item.at("Content").as_object();
        if (!worn.contains("Id")) continue;
        std::string id(worn.at("Id").as_string());
        if (worn.contains("Hero")) {
          // Hero and Id together name both the template and its picture: "A" and "B" give
          // "ABSkin".
          std::string hero(worn.at("Hero").as_string()), skin = hero + id + "Skin";
          want({people[hero], skin, {450, 600}, {5, -16, 0}}, skin);
        } else {
          want({"People/" + id, "", {300, 300}, {8, -24, 0}}, id);
        }
      }
  }
  auto props = content / "props";
  for (auto& prop : fs::recursive_directory_iterator(props)) {  // which scenes and windows show from near
    auto key = KeyOf(prop.path(), props);
    bool isLarge = key.starts_with("stage/");
    want({.View = "Props/" + key, .Size = isLarge ? Int2{640, 512} : Int2{300, 300}, .Fills = isLarge},
         prop.path().stem().string());
  }
  // With nothing to draw no window is opened.
  if (!wanted.empty()) DrawTogether(wanted, out);
}

}  // namespace

// The handler belongs to the whole function and also catches what is thrown in a child, whose exit
// status tells the first program of it.
int main(int count, char** arguments) try {
  if (count == 4) {
    Graphics graphics(arguments[1]);
    DrawPuppet(arguments[2], arguments[3]);
  } else if (count == 3) {
    DrawAll(arguments[1], arguments[2]);
  } else {
    std::fputs(Usage, stderr);
    return 1;
  }
} catch (const std::exception& error) {
  std::fprintf(stderr, "icons: %s\n", error.what());
  return 1;
}
