/*
 * Draws one quad over an image by handing Player a list with a single call. The quad, its row of
 * values and the list are made once and used again, so two threads must not draw this way at the
 * same time. DrawOver fills the row from the material, gathers the textures, sets target and area,
 * and plays the list at once.
 */
#include "engine/render/pass.h"

#include "engine/render/drawn.h"
#include "engine/render/player.h"

namespace engine {
namespace {

// A rectangle over all of the screen, among what lies on the card.
struct Sheet {
  DrawList list;
  VertexStore::Place place;
  int row = Stores().rows.Take();
  std::uint32_t losses = 0;

  Sheet() {
    const Vec4 start[] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {}, {}, {1, 1, 1, 1}};
    Stores().rows.Write(row, 0, start, RowStore::Values);
  }
  void Write() {
    // The corners are written when the store's count of losses has moved on, as Player::Open makes
    // it do.
    if (std::exchange(losses, Stores().vertices.losses) == Stores().vertices.losses) return;
    auto* corner = Stores().vertices.Write(place, 4);
    for (Vec2 at : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}})
      *corner++ = {{at * 2 - Vec2{1, 1}, at}, static_cast<std::uint32_t>(row)};
    list.indices.clear();
    for (std::uint32_t i : {0, 1, 2, 2, 3, 0}) list.indices.push_back(place.first + i);
  }
};

}  // namespace

void DrawOver(RenderTexture& to, const Material& material, const std::shared_ptr<Texture>& main, PixelRect part,
              PixelRect place) {
  static auto* sheet = new Sheet;
  sheet->Write();
  auto& shader = *material.Shader;
  WriteRow(sheet->row, shader, main.get(), [&](int name) { return material.values.Find(name); });

  DrawCall call{material.Shader, shader.state, {}, {}, 0, 6};
  if (main) call.textures.push_back(main);
  for (int name : shader.textures) {
    auto* texture = material.values.FindTexture(name);
    // The material's own texture goes before a global one; a name that neither knows stays null,
    // and Player::Show binds white for it.
    if (!texture) texture = Globals::FindTexture(name);
    call.named.push_back(texture ? *texture : nullptr);
  }
  auto& list = sheet->list;
  list.target = &to;
  list.size = place.width > 0 ? Int2{place.width, place.height} : to.Size();
  list.corner = {place.x, place.y};
  list.part = part;
  list.calls.assign(1, std::move(call));
  Player::Play(list);
  list.calls.clear();  // and with them the images
}

}  // namespace engine
