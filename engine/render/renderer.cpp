/*
 * Keeps the values and tint of a single renderer, tells its bounds and whether it was seen, and
 * adds quads to its triangles. Setters write only into the Drawn record; Value and TextureValue
 * look there first, then in the material of part 0. WorldBounds brings stale triangles up to date
 * before it answers.
 */
#include "engine/render/renderer.h"

#include "engine/core/time.h"
#include "engine/render/drawn.h"
#include "engine/render/texture.h"
#include "engine/scene/node.h"

namespace engine {
namespace {
const int ColorName = NameId("_Color");
}

// Rounds to the nearest step: {1, 0.5, 0, 1} becomes 255, 128, 0, 255, thus 0xFF0080FF.
std::uint32_t PackColor(Color color) {
  // What is no number is 0, as in a damaged picture.
  auto byte = [](float value) { return value > 0 ? static_cast<std::uint32_t>(std::min(value, 1.f) * 255 + .5f) : 0; };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

void Geometry::AddQuad(Vec2 from, Vec2 to, Vec2 uvFrom, Vec2 uvTo, std::uint32_t color) {
  auto first = static_cast<std::uint16_t>(vertices.size());
  vertices.push_back({from, uvFrom, color, {}});
  vertices.push_back({{from.x, to.y}, {uvFrom.x, uvTo.y}, color, {}});
  vertices.push_back({to, uvTo, color, {}});
  vertices.push_back({{to.x, from.y}, {uvTo.x, uvFrom.y}, color, {}});
  // Both triangles run clockwise, so that `cull` keeps them. Indices have 16 bits, so one geometry
  // reaches 65536 vertices at most.
  for (int corner : {0, 1, 2, 2, 3, 0}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
}

Renderer::Renderer() : drawn(std::make_unique<Drawn>()) {}
Renderer::~Renderer() = default;

void Renderer::Set(std::string_view name, Vec4 value) {
  int id = NameId(name);
  if (id == ColorName) Tint({value.x, value.y, value.z, value.w});
  drawn->values.Set(id, value);  // some shaders keep a colour of that name beside the tint
}

void Renderer::Set(std::string_view name, std::shared_ptr<engine::Texture> texture) {
  drawn->values.Set(NameId(name), std::move(texture));
}

Vec4 Renderer::Value(std::string_view name) const {
  int id = NameId(name);
  // The tint wins here, so a "_Color" of the material is not answered.
  if (id == ColorName) return {drawn->tint.r, drawn->tint.g, drawn->tint.b, drawn->tint.a};
  if (auto* value = drawn->values.Find(id)) return *value;
  auto* material = MaterialOf(0);
  return material ? material->Value(name) : Vec4{};
}

std::shared_ptr<engine::Texture> Renderer::TextureValue(std::string_view name) const {
  int id = NameId(name);
  // An entry of its own that holds null still hides the material's texture.
  if (auto* texture = drawn->values.FindTexture(id)) return *texture;
  auto* material = MaterialOf(0);
  auto* texture = material ? material->values.FindTexture(id) : nullptr;
  return texture ? *texture : nullptr;
}

engine::Material* Renderer::MaterialOf(int part) const {
  return Material ? Material.Get() : engine::Material::Plain().get();
}

void Renderer::Tint(Color color) { drawn->tint = color; }

// Were Frame() 0, a `seen` of -1 would pass the last test, as -1 >= 0 - 1; the test before it
// rules that out.
bool Renderer::IsVisible() const { return IsActive() && drawn->seen >= 0 && drawn->seen >= Time::Frame() - 1; }

Bounds Renderer::WorldBounds() const {
  auto& self = const_cast<Renderer&>(*this);
  // Has to come first, since it may set `rebuild`.
  self.Refresh();
  if (rebuild) Drawn::Build(self);
  return drawn->local.IsEmpty() || inWorld ? drawn->local : drawn->local.Moved(Object().World());
}

}  // namespace engine
