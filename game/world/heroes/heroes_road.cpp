#include "engine/assets/template.h"
#include "engine/device/input.h"
#include "engine/figures/figure.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/space/camera_rig.h"
#include "engine/space/world_picture.h"
#include "engine/walking/walk_mesh.h"
#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/slots/slot_view.h"
#include "tools/player/command.h"

namespace world {

// Nobody is in the furniture, beside the floor or inside of somebody else, and each has a seat of his own.
const ::Command standing("standing", [](TestGame&, Words&) {
  std::vector<HeroView*> stand, sit;
  for (auto* hero : Scene::All<HeroView>()) {
    if (!hero->Agent) continue;
    if (hero->Animator->Value("IsSitting")) {
      for (auto* other : sit)
        if (Distance(other->Object().Position(), hero->Object().Position()) < .3f)
          throw std::runtime_error(hero->GetName() + " sits on " + other->GetName());
      sit.push_back(hero);
    }
    if (hero->Animator->Value("IsSitting") || !hero->Agent->IsEnabled()) continue;
    if (!hero->Agent->IsOnMesh()) throw std::runtime_error(hero->GetName() + " stands where nobody can stand");
    if (hero->Agent->IsMoving()) continue;  // he passes by
    for (auto* other : stand)
      if (Distance(other->Object().Position(), hero->Object().Position()) < .3f)
        throw std::runtime_error(hero->GetName() + " stands inside of " + other->GetName());
    stand.push_back(hero);
  }
  if (!Scene::First<HeroView>()) throw std::runtime_error("nobody is at home");
});

// The player watches for so long, and nobody stays hidden for longer than a talk lasts: by a button, a piece of
// furniture or somebody else. Without a number: nobody is hidden now.
const ::Command seen("seen [SECONDS]", [](TestGame& game, Words& words) {
  int watched = static_cast<int>(words.Number(0)), most = watched > 0 ? 12 : 0;
  std::map<Node*, int> hidden;  // for how many seconds
  for (int left = std::max(watched, 1); left > 0; --left) {
    for (auto* agent : Scene::All<Agent>()) {
      auto& node = agent->Object();
      if (!node.Get<HeroAgent>() && !node.Get<MinionView>()) continue;  // he passes by
      int& seconds = hidden[&node];
      seconds = !agent->HasPath() && HiddenNow(node) > 1.5f ? seconds + 1 : 0;
      auto* hero = node.Get<HeroView>();
      if (seconds > most) throw std::runtime_error((hero ? hero->GetName() : node.Name) + " can't be seen");
    }
    if (watched == 0) return;
    Input::Push({InputEvent::MouseMove, {1, 1}});
    game.Advance(1);
  }
});

// How much of somebody's face is behind somebody else, from 0 to 1.
float Behind(const Face& face, const Face& other) {
  Vec3 eye = WorldPicture::Find().Get<Camera>()->Object().Position(), at = face.Object().Position();
  Vec3 before = other.Object().Position();
  if (Distance(eye, before) >= Distance(eye, at)) return 0;
  auto size = [](Vec3 head) { return OnScreen(head + Vec3{0, .27f, 0}).y - OnScreen(head).y; };  // half of it
  float half = size(at), wide = size(before);
  Vec2 from = OnScreen(at), to = OnScreen(before);
  int covered = 0, all = 0;
  for (float x = -.8f; x < 1; x += .2f)
    for (float y = -.8f; y < 1; y += .2f) {
      if (x * x + y * y > .7f) continue;
      Vec2 way = from + Vec2{x, y} * half - to;
      ++all;
      covered += Length(way) < wide || (way.y < 0 && std::abs(way.x) < wide);
    }
  return static_cast<float>(covered) / static_cast<float>(all);
}

// The player watches for so long, and nobody stands in or behind somebody else for longer than it takes to pass by.
const ::Command clear("clear SECONDS", [](TestGame& game, Words& words) {
  constexpr float Touching = .8f;                           // of the room that both take: nearer they are in each other
  std::map<std::pair<HeroView*, HeroView*>, int> together;  // for how many seconds
  for (int left = static_cast<int>(words.Number(30)); left > 0; --left) {
    auto all = Scene::All<HeroView>();
    for (auto* one : all)
      for (auto* other : all) {
        auto *face = one->Object().GetBelow<Face>(), *before = other->Object().GetBelow<Face>();
        if (one == other || !face || !before || !one->Agent || !other->Agent) continue;
        Vec3 way = one->Object().Position() - other->Object().Position();
        float room = (one->Agent->Radius + other->Agent->Radius) * Touching;
        bool isIn = std::abs(way.y) < .3f && Length(Vec3{way.x, 0, way.z}) < room;
        int& seconds = together[{one, other}];
        seconds = isIn || Behind(*face, *before) > .5f ? seconds + 1 : 0;
        if (seconds == 2)
          throw std::runtime_error(one->GetName() + (isIn ? " is in " : " is behind ") + other->GetName());
      }
    Input::Push({InputEvent::MouseMove, {1, 1}});
    game.Advance(1);
  }
});

// What everybody does.
const ::Command people("people", [](TestGame&, Words&) {
  for (auto* hero : Scene::All<HeroView>()) {
    auto at = hero->Object().LocalPosition();
    std::string does;
    for (auto* state : {"IsSitting", "IsWalking", "IsTalking", "IsListening"})
      if (hero->Animator->Value(state)) does += std::string(" ") + (state + 2);
    if (auto* life = hero->Get<HeroAgent>(); !life || !life->IsActive()) does += " led";
    if (hero->InteractingItem) does += " for " + hero->InteractingItem->Name;
    float hidden = HiddenNow(hero->Object());
    std::printf("%s %.1f %.1f %.1f%s, %.1f hidden\n", hero->GetName().c_str(), at.x, at.y, at.z, does.c_str(), hidden);
  }
});

// Somebody comes to the thing in a slot, and sits down on it or uses it.
const ::Command comes("comes SLOT", [](TestGame& game, Words& words) {
  auto slot = words.Next();
  auto isOf = [&](const Node& node) {
    for (auto* above = &node; above; above = above->Parent())
      if (above->Name == slot) return true;
    return false;
  };
  auto isThere = [&](HeroView* hero) {
    if (hero->Animator->Value("IsWalking") != 0) return false;
    if (hero->InteractingItem)
      return isOf(*hero->InteractingItem) && hero->Agent->IsEnabled() && !hero->Agent->HasPath();
    if (hero->Animator->Value("IsSitting") == 0) return false;
    bool sits = false;
    for (auto* view : Scene::All<SlotView>())
      view->Object().EachBelow([&](Node& node) {
        sits |= view->Object().Name == slot && node.Name.starts_with("Seat") &&
                Distance(node.Position(), hero->Object().Position()) < .1f;
      });
    return sits;
  };
  for (int tenths = 0, there = 0; there < 5; ++tenths) {
    if (tenths > 150) throw std::runtime_error("nobody comes to " + slot);
    game.Advance(.1);
    there = std::ranges::any_of(Scene::All<HeroView>(), isThere) ? there + 1 : 0;
  }
});

// A thing of a slot, which stands there from now on.
Node& Put(const std::string& name) {
  for (auto* place : Scene::All<WalkMesh>())
    for (auto& slot : place->Object().Children())
      if (auto* thing = slot->Find(name)) {
        for (auto& other : slot->Children())
          if (other->Name.starts_with(slot->Name)) other->SetActive(other.get() == thing);
        return *thing;
      }
  throw std::runtime_error("there is no " + name);
}

// Somebody sits there for a picture, whoever else lives in the place.
const ::Command seat("seat PERSON THING SEAT", [](TestGame& game, Words& words) {
  auto person = LoadNow<Template>("People/" + words.Next());
  auto& thing = Put(words.Next());
  auto name = words.Next();
  Node* seat = nullptr;
  thing.EachBelow([&](Node& node) { seat = node.Name == name ? &node : seat; });
  if (!person || !seat) throw std::runtime_error("nobody can sit on " + name);
  auto& guest = Instantiate(*person->Root, thing.Parent()->Parent(),
                            {.Position = seat->Position(), .Rotation = seat->Rotation()});
  if (auto* view = guest.Get<HeroView>()) view->SetAi(false);
  guest.Get<Agent>()->SetEnabled(false);
  guest.Get<Animator>()->Set("IsSitting", true);
  game.Advance(.1);
  guest.SetPosition(seat->Position());
});

// The picture from near, from a side and from above.
const ::Command look("look THING [METRES] [YAW] [PITCH]", [](TestGame& game, Words& words) {
  auto& thing = Put(words.Next());
  float away = static_cast<float>(words.Number(5)), yaw = static_cast<float>(words.Number(0));
  auto turn = Quat::Euler({static_cast<float>(words.Number(12)), yaw, 0});
  auto& place = *thing.Parent()->Parent();
  if (auto* before = place.Find("Near")) before->DestroyNow();
  auto& eye = place.AddChild("Near");
  eye.SetPosition(thing.Position() + Vec3{0, .7f, 0} - turn * Vec3{0, 0, away});
  eye.SetRotation(turn);
  eye.Add<VirtualCamera>();
  game.Advance(1.5);
});

}  // namespace world
