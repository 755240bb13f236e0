/*
 * Hands the light of a room to the shaders as global values and draws two textures for it: a depth
 * map seen from the sun and a map of soft shade on the floor. Refresh works from the current hour
 * and the ambient colour, sets the values at once, then starts the drawing, which gathers meshes
 * and patches from the scene and leaves the pixels to a worker. The globals are shared, so
 * whichever room refreshes last is the one they describe. Lamps can be sent again alone, without
 * drawing anything anew.
 */
#include "engine/space/room_light.h"

#include "engine/async/worker.h"
#include "engine/scene/scene.h"
#include "engine/space/body.h"

namespace engine {
namespace {

constexpr int SunPixels = 1024, ShadePixels = 256;
constexpr float Deep = 8;  // metres before and behind the middle, as seen from the sun

// Holds a share in the mesh, so it stays alive for the worker even when its body goes.
struct Caster {
  std::shared_ptr<Mesh> mesh;
  Matrix place;  // as the sun sees it: all from 0 to 1, z away from it
};
// In the room's own x and z, with half the size to each side of the middle.
struct Patch {
  Vec2 at, half;
  float strength;
};

void Draw(const Caster& caster, std::vector<float>& nearest) {
  std::vector<Vec3> points;
  for (auto& vertex : caster.mesh->vertices)
    points.push_back(caster.place.Point(vertex.position) * Vec3{SunPixels, SunPixels, 1});
  auto& corners = caster.mesh->triangles;
  for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
    Vec3 a = points[corners[i]], b = points[corners[i + 1]] - a, c = points[corners[i + 2]] - a;
    float area = Cross(Vec2(b), Vec2(c));
    // Seen edge on, a triangle covers no pixel, and its area is the divisor below. The sign may be
    // either, as it cancels out in u and v.
    if (std::abs(area) < 1e-6f) continue;
    // Pixels count by their centres: from 2.2 to 4.8 gives 2 to 4, with centres 2.5 to 4.5. What
    // lies wholly beside the map gets a first beyond its last, and the loops do not run.
    auto range = [&](float base, float x, float y) {
      int first = static_cast<int>(std::ceil(base + std::min({0.f, x, y}) - .5f));
      int last = static_cast<int>(std::floor(base + std::max({0.f, x, y}) - .5f));
      return std::pair(std::max(0, first), std::min(SunPixels - 1, last));
    };
    auto [left, right] = range(a.x, b.x, c.x);
    auto [low, high] = range(a.y, b.y, c.y);
    for (int y = low; y <= high; ++y)
      for (int x = left; x <= right; ++x) {
        Vec2 p = Vec2{static_cast<float>(x) + .5f, static_cast<float>(y) + .5f} - Vec2(a);
        // Shares of the sides b and c; the point is inside while neither is negative and they do
        // not pass 1 together.
        float u = Cross(p, Vec2(c)) / area, v = Cross(Vec2(b), p) / area;
        if (u < 0 || v < 0 || u + v > 1) continue;
        float& pixel = nearest[y * SunPixels + x];
        // The smallest depth wins, so the order of triangles and casters does not matter.
        pixel = std::min(pixel, a.z + b.z * u + c.z * v);
      }
  }
}

// How far from the sun the first thing is: red, and green for 255 steps between.
std::shared_ptr<Texture> DrawSunMap(const std::vector<Caster>& casters) {
  // 1 is the far end: where nothing is drawn, nothing stands in the sun's way.
  std::vector<float> nearest(SunPixels * SunPixels, 1);
  for (auto& caster : casters) Draw(caster, nearest);
  std::vector<std::uint8_t> pixels;
  pixels.reserve(nearest.size() * 4);
  for (float depth : nearest) {
    // A depth of .5 is 127.5 steps: red gets 127, and the remaining half becomes 127 in green. One
    // byte alone would lose that remainder.
    float steps = std::clamp(depth, 0.f, 1.f) * 255, whole = std::floor(steps);
    for (float part : {whole, (steps - whole) * 255, 0.f, 255.f}) pixels.push_back(static_cast<std::uint8_t>(part));
  }
  return std::make_shared<Texture>(Int2{SunPixels, SunPixels}, Texture::Color, std::move(pixels));
}

// How much light is left on the floor, seen from above.
std::shared_ptr<Texture> DrawShades(const std::vector<Patch>& patches, Vec2 middle, float reach) {
  std::vector<std::uint8_t> pixels;
  for (int y = 0; y < ShadePixels; ++y)
    for (int x = 0; x < ShadePixels; ++x) {
      Vec2 part = Vec2{static_cast<float>(x) + .5f, static_cast<float>(y) + .5f} / ShadePixels;
      // The map covers `reach` to each side of the middle, so it must be read with the same middle
      // and reach that go out in _RoomFloor.
      Vec2 p = middle + (part * 2 - Vec2{1, 1}) * reach;
      float left = 1;
      for (auto& patch : patches) {
        // 0 within the patch, otherwise the way to its edge. A strength of .4 leaves .6 of the
        // light inside and about .997 one metre away; two such patches on one spot leave .36.
        // Strengths have to lie from 0 to 1, or the product leaves the range of a byte.
        Vec2 way{std::max(0.f, std::abs(p.x - patch.at.x) - patch.half.x),
                 std::max(0.f, std::abs(p.y - patch.at.y) - patch.half.y)};
        left *= 1 - patch.strength * std::exp(-5 * Length(way));
      }
      pixels.insert(pixels.end(), 3, static_cast<std::uint8_t>(left * 255));
      pixels.push_back(255);
    }
  return std::make_shared<Texture>(Int2{ShadePixels, ShadePixels}, Texture::Color, std::move(pixels));
}

// Takes the room to the sun's map.
Matrix SunView(Vec3 from, Vec3 middle, float reach) {
  // `from` points to the sun and z away from it. The sun must not stand straight above, where the
  // cross product with the upward axis vanishes.
  Vec3 z = -Normalized(from), x = Normalized(Cross({0, 1, 0}, z)), y = Cross(z, x);
  // Lengths become parts of the map: with a reach of 4, a point 4 metres to the side of the middle
  // moves by 4 / 8 = .5, from the centre to the border.
  x = x / (2 * reach);
  y = y / (2 * reach);
  z = z / (2 * Deep);
  Matrix view;
  // Stored column by column, so the three axes form the rows; the shift that brings the middle to
  // .5 on every axis follows in 12 to 14.
  view.m = {x.x, y.x, z.x, 0, x.y, y.y, z.y, 0, x.z, y.z, z.z, 0, 0, 0, 0, 1};
  Vec3 at = Vec3{.5f, .5f, .5f} - view.Point(middle);
  view.m[12] = at.x;
  view.m[13] = at.y;
  view.m[14] = at.z;
  return view;
}

Vec4 Wide(Vec3 v, float w = 0) { return {v.x, v.y, v.z, w}; }
Vec4 Wide(Color c, float power = 1, float w = 0) { return {c.r * power, c.g * power, c.b * power, w}; }

}  // namespace

REFLECT(RoomHour, void, Name, From, Sun, Sky, Ground, Top, Low, Power, Lamps, Exposure, Outdoors, Halo, PoolAt,
        PoolSize, Beside, Bars)
REFLECT(RoomLight, Component, Hours, Hour, Size, Roof, Middle, Reach)
REFLECT(Shade, Component, Size, Strength)
REFLECT(RoomLamp, Component, Position, Color, Power)
REFLECT(RoomOpening, Component, Position, Size, To, Light, Beam, IsRound, HasBars)
REFLECT(PaintSource, Component, Reach, AtOnce)

const RoomHour& RoomLight::Now() const {
  static const RoomHour plain;
  // An unknown name falls back to the first hour, and a room without hours to the plain one. The
  // result may point into Hours, so it holds only while that list is unchanged.
  auto named = std::ranges::find(Hours, Hour, &RoomHour::Name);
  return named != Hours.end() ? *named : Hours.empty() ? plain : Hours.front();
}

void RoomLight::SetHour(std::string name) {
  // The exchange returns the old name, which is compared with the new one: setting the same hour
  // again does not redraw the shadows.
  if (std::exchange(Hour, std::move(name)) != Hour) Refresh();
}

void RoomLight::SetAmbientColor(Color color, float maxLightIntensity) {
  float luma = .299f * color.r + .587f * color.g + .114f * color.b;
  // The darker the colour, the more it is raised. Grey of .5 with a maximum of 1.6 gets a power of
  // 1.3 and becomes .65; white stays as it is.
  float power = 1 + (maxLightIntensity - 1) * std::clamp(1 - luma, 0.f, 1.f);
  Color now{color.r * power, color.g * power, color.b * power};
  if (std::exchange(ambient, now) != now) Refresh();
}

void RoomLight::Refresh() {
  auto& now = Now();
  auto m = SunView(now.From, Middle, Reach).m;
  // Each vector is one row of the matrix, so its product with a place in the room and a 1 gives
  // one coordinate on the sun's map.
  Globals::Set("_SunX", Vec4{m[0], m[4], m[8], m[12]});
  Globals::Set("_SunY", Vec4{m[1], m[5], m[9], m[13]});
  Globals::Set("_SunZ", Vec4{m[2], m[6], m[10], m[14]});
  Globals::Set("_SunColor", Wide(now.Sun * ambient, now.Power));
  Globals::Set("_SunShine",
               Wide(Normalized(Vec3{0, .1f, -.995f} + Normalized(now.From))));  // for who sees it from before
  Globals::Set("_SkyColor", Wide(now.Sky * ambient));
  Globals::Set("_GroundColor", Wide(now.Ground * ambient));
  Globals::Set("_SkyTop", Wide(now.Top));
  Globals::Set("_SkyLow", Wide(now.Low, 1, Size.x > 50 ? .2f : -.25f));  // where it begins on the screen
  Globals::Set("_RoomTone", Vec4{now.Exposure, now.Outdoors, now.Halo, 0});
  Globals::Set("_RoomRoof", Vec4{Roof.x, Roof.y, 0, 0});
  Globals::Set("_RoomAt", Wide(Object().Position()));
  Globals::Set("_RoomSize", Wide(Size));
  Globals::Set("_RoomFloor", Vec4{Middle.x, Middle.z, Reach, 0});
  Globals::Set("_SunPool", Vec4{now.PoolAt.x, now.PoolAt.y, now.PoolSize.x, now.PoolSize.y});
  Globals::Set("_SunBeside", Vec4{now.Beside, now.Bars, 0, 0});
  SetLamps(now);
  SetOpenings();
  PaintSource::Spread();
  // Stopped before the new one begins, or an older drawing could finish later and put its maps
  // over the new ones.
  drawing.Stop();  // what it draws is out of date
  drawing = Run(DrawShadows(now));
}

void RoomLight::SetLamps(const RoomHour& now) {
  auto lamps = Object().AllBelow<RoomLamp>();
  std::ranges::stable_partition(lamps, [&](auto* lamp) {  // those in the room before those outside
    return lamp->Object().Position().z < Object().Position().z + Size.z;
  });
  // All three places are written every time; one without a lamp gets black and no power, so a lamp
  // that is gone leaves no light behind.
  for (std::size_t i = 0; i < 3; ++i) {
    auto* lamp = i < lamps.size() ? lamps[i] : nullptr;
    Vec3 at = lamp ? lamp->Object().ToWorld(lamp->Position) - Object().Position() : Vec3();
    Globals::Set("_Lamp" + std::to_string(i), Wide(at, lamp ? lamp->Object().WorldScale().x : 1));
    Globals::Set("_LampColor" + std::to_string(i),
                 Wide(lamp ? lamp->Color * ambient : Color(), lamp ? lamp->Power * now.Lamps : 0));
  }
}

void RoomLamp::Switch() {
  auto* light = Object().GetAbove<RoomLight>();
  // A room that is not active must not write its lamps over those of the one that is shown.
  if (light && light->IsActive()) light->SetLamps(light->Now());
}

void RoomLight::SetOpenings() {
  auto openings = Object().AllBelow<RoomOpening>();
  for (std::size_t i = 0; i < 2; ++i) {
    // Stands in for an opening that is not there, so direction and size need no case of their own;
    // the colour of 0 below is what puts it out.
    static const RoomOpening none;
    auto* opening = i < openings.size() ? openings[i] : nullptr;
    auto& from = opening ? *opening : none;
    Vec3 at = opening ? opening->Object().ToWorld(opening->Position) - Object().Position() : Vec3();
    auto number = std::to_string(i);
    Globals::Set("_OpenAt" + number, Wide(at, from.HasBars ? 1 : 0));
    Globals::Set("_OpenTo" + number, Wide(Normalized(from.To), from.IsRound ? 1 : 0));
    Globals::Set("_OpenSize" + number, Vec4{from.Size.x / 2, from.Size.y / 2, 0, 0});
    Globals::Set("_OpenColor" + number, opening ? Wide(from.Light * Now().Outdoors, from.Beam) : Vec4{});
  }
}

void PaintSource::Spread() {
  constexpr std::size_t Most = 12;
  std::vector<Vec4> spots;
  // Goes through the whole scene, not one room. Beyond twelve, sources are passed over in the
  // order in which the scene lists them.
  for (auto* source : Scene::All<PaintSource>())
    if (source->IsActive() && source->Reach > 0 && spots.size() < Most)
      spots.push_back(Wide(source->Object().Position() + Vec3{0, .8f, 0}, source->Reach));
  // Fills the unused places with a reach below 0, which no source in the list can have, and so
  // overwrites spots from before.
  spots.resize(Most, Vec4{0, 0, 0, -9});
  for (std::size_t i = 0; i < Most; ++i) Globals::Set("_Paint" + std::to_string(i), spots[i]);
}

Task<> RoomLight::DrawShadows(RoomHour now) {
  // Read from the right: a body's place goes from the world into the room and from there to the
  // sun's map.
  Matrix toRoom = Object().World().Inverse(), toSun = SunView(now.From, Middle, Reach) * toRoom;
  std::vector<Caster> casters;
  for (auto* body : Object().AllBelow<Body>())
    if (body->Casts && body->Mesh) casters.push_back({body->Mesh, toSun * body->Object().World()});
  std::vector<Patch> patches;
  for (auto* shade : Object().AllBelow<Shade>()) {
    Vec3 at = toRoom.Point(shade->Object().Position());
    patches.push_back({{at.x, at.z}, shade->Size / 2, shade->Strength});
  }
  // Everything that comes from the scene has been gathered above, and the worker gets copies;
  // `reach` and `middle` are copied by name so that it never reads the room itself.
  auto maps = co_await OnWorker([=, middle = Vec2{Middle.x, Middle.z}, reach = Reach] {
    return std::pair(DrawSunMap(casters), DrawShades(patches, middle, reach));
  });
  // Both maps are set together once both are drawn; until then the earlier ones stay in use.
  Globals::Set("_SunMap", maps.first);
  Globals::Set("_ShadeMap", maps.second);
}

}  // namespace engine
