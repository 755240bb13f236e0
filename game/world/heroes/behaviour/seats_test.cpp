/*
 * Checks the built content: every seat in every location must carry those who live there. People
 * are first made to sit at the origin, and points of their laps, shoes and hands are noted
 * relative to the seat. Then the things of each room are read as triangles in world space, and for
 * each seat the test asks whether there is something solid just below it, whether other seats keep
 * their distance, and how many of the noted points end up inside things. Failed expectations don't
 * stop it, so one run names all seats that don't fit.
 */
#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/figures/figure.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scene.h"
#include "engine/space/body.h"
#include "game/state/testing.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_data.h"
#include "game/world/rooms/locations.h"

namespace world {
namespace {

// A thing of a room as what is solid in it.
struct Solid {
  const Node* thing = nullptr;
  Bounds box = Bounds::Nothing();
  std::vector<std::array<Vec3, 3>> triangles;

  Solid() = default;
  // Gathers the triangles of all bodies below the node, in world space, so the thing must not move
  // afterwards.
  explicit Solid(const Node& node) : thing(&node) {
    node.EachBelow(
        [&](Node& part) {
          for (auto* body : part.GetAll<Body>()) {
            body->Finish();
            auto& mesh = *body->Mesh;
            // Every third index opens a new triangle: 0, 1 and 2 fill the first, 3 begins the
            // second.
            for (std::size_t i = 0; i < mesh.triangles.size(); ++i) {
              if (i % 3 == 0) triangles.emplace_back();
              box.Add(triangles.back()[i % 3] = part.ToWorld(mesh.vertices[mesh.triangles[i]].position));
            }
          }
        },
        true);
  }
  // Keeps the triangles in an upright column round the point, to make Contains cheaper. The column
  // is tall because Contains counts surfaces at any height above. Points asked of the result must
  // lie within reach, or surfaces over them may be absent.
  Solid Near(Vec3 point, float reach) const {
    Solid part;
    part.box = box;
    Bounds around{point - Vec3{reach, 99, reach}, point + Vec3{reach, 99, reach}};
    if (box.Overlaps(around))
      std::ranges::copy_if(triangles, std::back_inserter(part.triangles), [&](auto& corners) {
        Bounds triangle = Bounds::Nothing();
        for (Vec3 corner : corners) triangle.Add(corner);
        return triangle.Overlaps(around);
      });
    return part;
  }
  // Of the surfaces straight above a point, those that lead out of a solid are more than those that lead into one.
  bool Contains(Vec3 point) const {
    // The whole thing's box, which Near copies too, rules out most far points before any triangle
    // is looked at.
    if (Distance(box.Closest(point), point) > 0) return false;
    int around = 0;
    for (auto& [a, b, c] : triangles) {
      if (std::min({a.x, b.x, c.x}) > point.x || std::max({a.x, b.x, c.x}) < point.x) continue;
      auto side = [&](Vec3 from, Vec3 to) {
        return (to.x - from.x) * (point.z - from.z) - (to.z - from.z) * (point.x - from.x);
      };
      // Seen from above, each is twice the area opposite one corner, and so the weight of that
      // corner's height. For corners at (0,0), (1,0) and (0,1) and a point at (.25,.25) they are
      // .5, .25 and .25. All have the same sign only if the point is under the triangle.
      float u = side(b, c), v = side(c, a), w = side(a, b), area = u + v + w;
      bool isBelow = (u > 0 && v > 0 && w > 0) || (u < 0 && v < 0 && w < 0);
      // Inside a box only its top is above, which leaves one; underneath it, top and bottom cancel
      // out. Where two solids overlap the count is two, which is inside as well.
      if (isBelow && (a.y * u + b.y * v + c.y * w) / area > point.y) around += area > 0 ? 1 : -1;
    }
    return around != 0;
  }
};

template <class Def>
Def Read(const std::string& section) {
  Def def;
  Fill(def, ParseJson(Catalogue::Find(std::vector<std::string_view>{"definition"}, "Defs/" + section)->Read()));
  return def;
}

// Whoever lives in a place sits on whatever players put there: on it, and with legs and hands in nothing.
TEST(Content, HasSeatsThatFitEverybody) {
  Catalogue::Open("build/content");
  state::TestState game;
  auto people = Read<HeroesDef>("Heroes").Heroes;
  std::map<std::string, Node*> guests;
  for (auto& person : people) {
    auto& guest = *(guests[person.Template] = &Instantiate(*LoadNow<Template>(person.Template)->Root));
    // Neither behaviour nor walking may move them while they are measured.
    guest.Get<HeroView>()->SetAi(false);
    guest.Get<Agent>()->SetEnabled(false);
    guest.Get<Animator>()->Set("IsSitting", true);
  }
  // Gives the animators time to reach the sitting pose, before any point is taken.
  game.Advance(1);
  std::map<std::string, std::vector<Vec3>> shapes;  // of those who sit, measured from their seat
  for (auto& [name, sitting] : guests) {
    auto& guest = *sitting;
    // At the origin and unturned, world points are the same as points relative to the seat.
    guest.SetPosition({});
    guest.SetRotation({});
    for (auto* bone : {"Lap", "Shoes", "HandLeft", "HandRight"})
      for (auto* part : guest.Get<Figure>()->Bone(bone)->AllBelow<Body>()) {
        constexpr float Firm = .8f;  // what lies further out may be pressed in
        constexpr int Each = 29;
        Vec3 middle = part->Mesh->Bounds().Center();
        // Takes every 29th vertex, drawn in towards the middle of its part: one that is .10 away
        // counts as .08. A mesh of 290 vertices gives ten points.
        for (std::size_t i = 0; i < part->Mesh->vertices.size(); i += Each)
          shapes[name].push_back(part->Object().ToWorld(Lerp(middle, part->Mesh->vertices[i].position, Firm)));
      }
  }

  for (auto& location : Read<LocationsDef>("Locations").Locations) {
    auto room = LoadNow<Template>(location.Template);
    std::vector<Solid> things;
    // Only children whose names begin with their slot's name are taken as things.
    for (auto& slot : room->Root->Children())
      for (auto& thing : slot->Children())
        if (thing->Name.starts_with(slot->Name)) things.emplace_back(*thing);
    for (auto& thing : things) {
      std::vector<Node*> seats;
      thing.thing->EachBelow(
          [&](Node& node) {
            if (node.Name.starts_with("Seat")) seats.push_back(&node);
          },
          true);
      for (auto* seat : seats) {
        auto name = thing.thing->Name + "/" + seat->Name;
        // The points asked below are at most .1 aside and .2 back, so a reach of .3 covers them.
        Solid below = thing.Near(seat->Position(), .3f);
        // One solid point of six is enough. Together the two expectations hold the surface between
        // .03 below the seat and .06 above it.
        auto isSolid = [&](float above) {  // somewhere below him: there are gaps between slats and cushions
          int solid = 0;
          for (float aside : {-.1f, .1f})
            for (float back : {.12f, .16f, .2f})
              solid += below.Contains(seat->Position() + seat->Rotation() * Vec3{aside, above, -back});
          return solid > 0;
        };
        EXPECT_TRUE(isSolid(-.03f)) << "one hovers on " << name;
        EXPECT_FALSE(isSolid(.06f)) << "one sinks into " << name;
        for (auto* other : seats)
          if (other != seat) EXPECT_GT(Distance(other->Position(), seat->Position()), .65f) << name;
        for (auto& any : things) {
          // Things in the same slot are not measured against each other, but the seat's own thing
          // is.
          if (any.thing->Parent() == thing.thing->Parent() && &any != &thing) continue;
          Solid other = any.Near(seat->Position(), .8f);
          if (other.triangles.empty()) continue;
          for (auto& person : people) {
            // Only those who can be in this location have to fit its seats.
            if (!person.Locations.Find(location.Id)) continue;
            auto& shape = shapes[person.Template];
            auto inside = std::ranges::count_if(
                shape, [&](Vec3 point) { return other.Contains(seat->Position() + seat->Rotation() * point); });
            constexpr float Touches = .03f;
            // Of 200 points 5 may be inside, but not 7. Somebody without any points fails, as zero
            // is not less than zero.
            EXPECT_LT(inside, shape.size() * Touches)
                << person.Template << " on " << name << " is in " << any.thing->Name;
          }
        }
      }
    }
  }
}

}  // namespace
}  // namespace world
