/*
 * Plays draw lists with OpenGL ES and keeps the card's copies of textures, vertices, rows and
 * indices up to date. Play first has Begin upload what the stores have gathered, then binds the
 * target, clears, and issues the calls; textures go up when Show binds them. Changes have rising
 * numbers, and IsStale compares these to tell whether a list has to be played again. Drawing
 * belongs on the thread of the current context; what is let go of elsewhere waits in a queue for
 * Tidy. Open must come first, and again for a new context.
 */
#include "engine/render/player.h"

#include <GLES3/gl3.h>
#include <sys/mman.h>
#include <unistd.h>

#include <mutex>

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/shader_variant.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

// Objects of the card may die on a thread without the context, where nothing can be deleted, so
// their names wait here for Tidy.
struct Grave {
  std::mutex lock;
  std::vector<std::pair<CardObject::Kind, unsigned>> dead;
};
// Never destroyed: objects that die at the end of the program still find it.
Grave& TheGrave() {
  static auto* grave = new Grave;
  return *grave;
}

struct Card {
  GLuint corners = 0, vertices = 0, rows = 0, white = 0, copyFrame = 0, depthFrame = 0;
  std::size_t vertexRoom = 0, lineRoom = 0;
} card;
bool isOpen = false;
Change forgotten = 0;

// Images that are drawn in parts, the latest last: what has changed since the last time that it was all of them.
struct Parts {
  int texture;
  // The parts are complete from this change on; about anything earlier they say nothing.
  Change since;
  std::vector<std::pair<Change, PixelRect>> all;
};
std::vector<Parts> drawnInParts;

void NotePart(const Texture& texture, Change before, Change now, PixelRect part) {
  constexpr std::size_t MostImages = 8, MostParts = 64;
  auto found = std::ranges::find(drawnInParts, texture.Id(), &Parts::texture);
  if (part.width <= 0) {
    if (found != drawnInParts.end()) drawnInParts.erase(found);
    return;
  }
  if (found == drawnInParts.end()) {
    if (drawnInParts.size() == MostImages) drawnInParts.erase(drawnInParts.begin());
    found = drawnInParts.insert(drawnInParts.end(), Parts{texture.Id(), before, {}});
  }
  if (found->all.size() == MostParts) {
    // The dropped part's own change becomes the new start, so whoever saw the image before it gets
    // no list instead of one with a gap.
    found->since = found->all.front().first;
    found->all.erase(found->all.begin());
  }
  found->all.emplace_back(now, part);
}

// What the globals of shaders were when somebody last asked, and since when.
template <class T>
Change Since(std::unordered_map<int, std::pair<T, Change>>& all, int name, T value) {
  // At the first question the value's age is unknown, so it counts as being as new as the last
  // change of any global: perhaps one redraw too many, but none too few.
  auto& [last, change] = all.try_emplace(name, value, Globals::LastChange()).first->second;
  if (!(last == value)) {
    last = value;
    change = NewChange();
  }
  return change;
}

}  // namespace

CardObject::~CardObject() {
  if (!*this) return;
  std::lock_guard guard(TheGrave().lock);
  TheGrave().dead.emplace_back(kind, id);
}

// Names of the old context must not be deleted in a new one, where the same numbers may belong to
// other objects.
void CardObject::ForgetAll() {
  ++now;
  std::lock_guard guard(TheGrave().lock);
  TheGrave().dead.clear();
}

namespace {

struct CardFormat {
  GLint kept;
  GLenum given, type;
};
// What the card keeps, and how the pixels lie in memory: 4 bytes each, but 2 for distances.
CardFormat FormatOf(const Texture& texture) {
  if (texture.PixelFormat() == Texture::Color) return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
  if (texture.PixelFormat() == Texture::Far) return {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8};
  return {GL_R16F, GL_RED, GL_HALF_FLOAT};
}

}  // namespace

// The system reads a mapped file anew, should anybody look at it again.
static void LetGo(const std::uint8_t* mapped, std::size_t length) {
  static const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
  // madvise wants the start of a page: with pages of 4096, an address of 10000 goes back to 8192,
  // and the length grows by 1808.
  auto from = reinterpret_cast<std::uintptr_t>(mapped), start = from / page * page;
  madvise(reinterpret_cast<void*>(start), from + length - start, MADV_DONTNEED);
}

// Binds the texture to the unit and uploads what the card lacks: everything for a new one, else
// the changed rectangle, else nothing. Null binds a white texel, so that a shader finds something
// to sample. Depth is not updated from memory once it is made.
void Player::Show(Texture* texture, int unit) {
  glActiveTexture(GL_TEXTURE0 + unit);
  if (!texture) {
    glBindTexture(GL_TEXTURE_2D, card.white);
    return;
  }
  bool isNew = !texture->onCard;
  if (isNew) {
    GLuint made = 0;
    glGenTextures(1, &made);
    texture->onCard = CardObject(CardObject::Texture, made);
  }
  glBindTexture(GL_TEXTURE_2D, texture->onCard.Id());
  auto [kept, given, type] = FormatOf(*texture);
  Int2 size = texture->size, from = texture->changedFrom, to = texture->changedTo;
  if (isNew) {
    // `given` holds all levels one after another, 4 bytes a texel; `pixels` holds the largest
    // alone, and MakeMipmaps puts the others into `smaller`.
    const std::uint8_t* all = texture->given.get();
    if (!all && texture->Mipmaps && texture->smaller.empty()) texture->MakeMipmaps();
    // Room for everything at once: drivers move what grows.
    glTexStorage2D(GL_TEXTURE_2D, texture->Mipmaps + 1, kept, size.x, size.y);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    for (int level = 0; all && level <= texture->Mipmaps; ++level) {
      int width = size.x >> level, height = size.y >> level;
      glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, given, type, all);
      all += std::size_t{4} * width * height;
    }
    if (all) LetGo(texture->given.get(), all - texture->given.get());
    if (!texture->given && !texture->pixels.empty())
      glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, size.x, size.y, given, type, texture->pixels.data());
    GLint wrap = texture->Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // Depth cannot be filtered linearly in OpenGL ES 3.
    GLint smooth = texture->format == Texture::Far ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture->Mipmaps ? GL_LINEAR_MIPMAP_LINEAR : smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
  } else if (from.x < to.x && from.y < to.y && texture->format != Texture::Far) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Rows of the rectangle lie a whole image row apart in memory. The setting is global, so it
    // goes back to 0 for later uploads.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, size.x);
    glTexSubImage2D(GL_TEXTURE_2D, 0, from.x, from.y, to.x - from.x, to.y - from.y, given, type,
                    &texture->pixels[(static_cast<std::size_t>(from.y) * size.x + from.x) * texture->format]);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    if (texture->Mipmaps) texture->MakeMipmaps();
  } else {
    return;
  }
  for (int level = 1; auto& half : texture->smaller) {
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, size.x >> level, size.y >> level, given, type, half.data());
    ++level;
  }
  std::exchange(texture->smaller, {});
  texture->changedFrom = texture->changedTo = {};
  // Without `keep` these pixels are on the card alone from here on; ReadBack can fetch those of
  // Color.
  if (!texture->keep) std::exchange(texture->pixels, {});
}

void Player::Tidy() {
  if (!isOpen) return;
  // Taken out under the lock and deleted without it, so that other threads do not wait for the
  // driver.
  std::vector<std::pair<CardObject::Kind, unsigned>> dead;
  {
    std::lock_guard guard(TheGrave().lock);
    dead.swap(TheGrave().dead);
  }
  for (auto [kind, id] : dead) switch (kind) {
      case CardObject::Texture: glDeleteTextures(1, &id); break;
      case CardObject::Buffer: glDeleteBuffers(1, &id); break;
      case CardObject::Frame: glDeleteFramebuffers(1, &id); break;
      case CardObject::Depth: glDeleteRenderbuffers(1, &id); break;
      case CardObject::Program: glDeleteProgram(id); break;
    }
}

// For the triangles of all renderers. Those that lie on the card move there.
static void MakeRoom(std::size_t vertices) {
  // A buffer cannot grow and keep its contents, so a larger one takes over. Attributes remember
  // the buffer bound when they are set, hence their layout is given again below, into the vertex
  // array that Begin has bound.
  GLuint larger = 0;
  glGenBuffers(1, &larger);
  glBindBuffer(GL_ARRAY_BUFFER, larger);
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices * sizeof(CardVertex)), nullptr, GL_DYNAMIC_DRAW);
  if (card.vertices) {
    glBindBuffer(GL_COPY_READ_BUFFER, card.vertices);
    glCopyBufferSubData(GL_COPY_READ_BUFFER, GL_ARRAY_BUFFER, 0, 0,
                        static_cast<GLsizeiptr>(card.vertexRoom * sizeof(CardVertex)));
    glDeleteBuffers(1, &card.vertices);
  }
  card.vertices = larger;
  card.vertexRoom = vertices;
  auto attribute = [](int index, int size, GLenum type, bool unit, std::size_t at) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, size, type, unit, sizeof(CardVertex), reinterpret_cast<void*>(at));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
  attribute(3, 3, GL_FLOAT, false, offsetof(Vertex, normal));
  glEnableVertexAttribArray(4);
  glVertexAttribIPointer(4, 1, GL_UNSIGNED_INT, sizeof(CardVertex), reinterpret_cast<void*>(offsetof(CardVertex, row)));
}

void Player::Begin() {
  if (!card.corners) {
    glGenVertexArrays(1, &card.corners);
    glGenTextures(1, &card.rows);
    glGenTextures(1, &card.white);
    glBindTexture(GL_TEXTURE_2D, card.white);
    const std::uint32_t white = 0xFFFFFFFF;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &white);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  }
  // Bound before MakeRoom and BringIndices, since the vertex array stores both the attributes and
  // the index buffer.
  glBindVertexArray(card.corners);
  Tidy();

  auto& [vertices, rows] = Stores();
  // Growing comes before the fresh parts are written: these may lie beyond the old end.
  if (vertices.size > card.vertexRoom) MakeRoom(vertices.size);
  glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
  for (auto& [first, part] : vertices.fresh)
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(first * sizeof(CardVertex)),
                    static_cast<GLsizeiptr>(part.size() * sizeof(CardVertex)), part.data());
  vertices.fresh.clear();

  constexpr int Width = RowStore::Texels * RowStore::RowsPerLine;
  glActiveTexture(GL_TEXTURE0 + Shader::Variant::RowsUnit);
  glBindTexture(GL_TEXTURE_2D, card.rows);
  std::size_t lines = rows.changedLines.size();
  if (lines > card.lineRoom) {
    // Five lines get room for 8, so the next three need no new image. A new one is empty, hence
    // the lines are all marked as changed below.
    card.lineRoom = std::bit_ceil(lines);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, Width, static_cast<GLsizei>(card.lineRoom), 0, GL_RGBA, GL_FLOAT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    std::ranges::fill(rows.changedLines, true);
  }
  for (std::size_t from = 0; from < lines; ++from) {
    // Neighbouring lines go up together: with 2, 3 and 4 changed, `from` is 2 and `to` ends at 5,
    // which makes one upload of three lines.
    std::size_t to = from;
    while (to < lines && std::exchange(rows.changedLines[to], false)) ++to;
    if (to == from) continue;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, static_cast<GLint>(from), Width, static_cast<GLsizei>(to - from), GL_RGBA,
                    GL_FLOAT, &rows.texels[from * Width]);
    from = to;
  }
}

// Marks the target as changed before anything is drawn, and binds its frame, which is built on
// first use. `part` merely goes on record; the caller has to keep the drawing within it.
void Player::DrawInto(RenderTexture& target, PixelRect part) {
  Change before = std::exchange(target.changed, NewChange());
  NotePart(target, before, target.changed, part);
  target.pixels.clear();
  if (target.frame) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame.Id());
    return;
  }
  Show(&target, Shader::Variant::MainUnit);
  GLuint frame = 0;
  glGenFramebuffers(1, &frame);
  target.frame = CardObject(CardObject::Frame, frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.onCard.Id(), 0);
  if (!target.hasDepth) return;
  // A depth that others read must be a texture; otherwise a renderbuffer will do.
  if (target.readable) {
    Show(target.readable.get(), Shader::Variant::MainUnit);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, target.readable->onCard.Id(), 0);
    return;
  }
  GLuint depth = 0;
  glGenRenderbuffers(1, &depth);
  target.depth = CardObject(CardObject::Depth, depth);
  glBindRenderbuffer(GL_RENDERBUFFER, depth);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, target.size.x, target.size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

namespace {

std::vector<std::uint32_t> EdgesOf(const std::vector<std::uint32_t>& triangles) {
  std::vector<std::uint32_t> edges;
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3)
    for (int corner : {0, 1, 1, 2, 2, 0}) edges.push_back(triangles[i + corner]);
  return edges;
}

// Nothing else is touched while it lives.
struct OnlyPart {
  explicit OnlyPart(const PixelRect& part) {
    // Without a width there is no limit. The scissor holds for glClear and glBlitFramebuffer as
    // well.
    if (part.width <= 0) return;
    glEnable(GL_SCISSOR_TEST);
    glScissor(part.x, part.y, part.width, part.height);
  }
  ~OnlyPart() { glDisable(GL_SCISSOR_TEST); }
};

void ClearFor(const DrawView& view) {
  // glClear obeys these masks, and the last call drawn may have left them off.
  glDepthMask(true);
  glStencilMask(0xFF);
  GLbitfield clear =
      (view.clearColor ? GL_COLOR_BUFFER_BIT : 0) | (view.clearDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0);
  auto& back = view.background;
  // Colours carry their alpha multiplied in, as the blending in Play expects: a red of 1 at alpha
  // .5 is cleared to .5.
  glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
  if (clear) glClear(clear);
}

bool HasBars() { return Screen::Corner() != Int2{}; }

// What the window has beside the picture.
void ClearBars() {
  if (!HasBars()) return;
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
}

void BringIndices(DrawList& list) {
  if (!list.onCard) {
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    list.onCard = CardObject(CardObject::Buffer, buffer);
    list.changed = true;
  }
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, list.onCard.Id());
  auto fill = [](const std::vector<std::uint32_t>& with) {
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(with.size() * 4), with.data(), GL_DYNAMIC_DRAW);
  };
  if (list.wireframe) fill(EdgesOf(list.indices));
  else if (list.changed) fill(list.indices);
  // After a wireframe the buffer holds edges, so the list stays marked and the next plain play
  // brings the triangles back.
  list.changed = list.wireframe;
}

void SetGlobals(const Shader& shader, const std::vector<int>& places) {
  for (std::size_t i = 0; i < places.size(); ++i) {
    auto& global = shader.globals[i];
    Vec4 value = Globals::Value(NameOf(global.name));
    switch (global.size) {
      case 1: glUniform1fv(places[i], 1, &value.x); break;
      case 2: glUniform2fv(places[i], 1, &value.x); break;
      case 3: glUniform3fv(places[i], 1, &value.x); break;
      case 4: glUniform4fv(places[i], 1, &value.x); break;
    }
  }
}

void SetState(const DrawState& state) {
  auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
  set(GL_BLEND, !state.opaque);
  set(GL_DEPTH_TEST, state.depth);
  glDepthMask(state.opaque);  // what one sees through hides nothing
  set(GL_CULL_FACE, state.cull);
  set(GL_STENCIL_TEST, state.mark || state.outside);
  // `outside` goes before `mark`: it draws where the stencil holds another number and writes none.
  // Otherwise whatever passes leaves `mark` there; with both at 0 the test is off and the stencil
  // stays as it is.
  if (state.outside) {
    glStencilFunc(GL_NOTEQUAL, state.outside, 0xFF);
    glStencilMask(0);
  } else {
    glStencilFunc(GL_ALWAYS, state.mark, 0xFF);
    glStencilMask(0xFF);
  }
}

}  // namespace

void Player::Play(DrawList& list) {
  if (!isOpen) return;
  Begin();
  if (list.target) DrawInto(*list.target, list.part);
  else glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // Must follow DrawInto: the list's number has to be higher than the target's, or IsStale would
  // call the list stale at once.
  list.played = NewChange();
  auto [left, low] = list.target ? list.corner : Screen::Corner();
  glViewport(left, low, list.size.x, list.size.y);
  // This comes before the scissor is set, for the bars lie outside the picture.
  if (!list.target && list.clearColor) ClearBars();
  OnlyPart within(!list.target && HasBars() ? PixelRect{left, low, list.size.x, list.size.y} : list.part);
  ClearFor(list);
  if (list.calls.empty()) return;

  BringIndices(list);
  glFrontFace(GL_CW);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  const Shader::Variant* shown = nullptr;
  for (auto& call : list.calls) {
    // Software looks into a texture for each pixel, also when nothing shows it.
    int slots = call.textures.empty() ? 0 : static_cast<int>(std::bit_ceil(call.textures.size()));
    bool glyphs = std::ranges::any_of(  // they cost time in every pixel of the call
        call.textures, [](auto& texture) { return texture->PixelFormat() == Texture::Distance; });
    // Slots are rounded up to a power of two, which needs fewer variants: three textures use the
    // one for four.
    auto& variant = Shader::Variant::Of(*call.shader, {slots, glyphs, call.clipped});
    if (std::exchange(shown, &variant) != &variant) {
      glUseProgram(variant.program.Id());
      glUniformMatrix4fv(variant.camera, 1, false, list.camera.m.data());
      glUniform1f(variant.pixel, list.pixel);
      SetGlobals(*call.shader, variant.globals);
    }
    std::array<float, DrawList::MostTextures> ids;
    ids.fill(-1);
    for (std::size_t i = 0; i < call.textures.size(); ++i) {
      Show(call.textures[i].get(), Shader::Variant::MainUnit + static_cast<int>(i));
      ids[i] = static_cast<float>(call.textures[i]->Id());
    }
    glUniform1fv(variant.ids, slots, ids.data());
    for (std::size_t i = 0; i < call.named.size(); ++i)
      Show(call.named[i].get(), Shader::Variant::NamedUnit + static_cast<int>(i));
    SetState(call.state);
    // The offset counts bytes, 4 an index: a `first` of 6 starts at byte 24, or at 48 among edges.
    std::uint32_t each = list.wireframe ? 2 : 1;
    glDrawElements(list.wireframe ? GL_LINES : GL_TRIANGLES, static_cast<GLsizei>(call.count * each), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(static_cast<std::uintptr_t>(call.first) * each * 4));
  }
}

// A list is stale when it, its target, a texture it shows or a global its shaders read has changed
// since it was played, or when everything was forgotten.
bool Player::IsStale(const DrawList& list) {
  auto isNew = [&](const std::shared_ptr<Texture>& texture) { return texture && texture->changed > list.played; };
  return std::max(list.change, forgotten) > list.played || (list.target && list.target->changed > list.played) ||
         std::ranges::any_of(list.calls, [&](auto& call) {
           return HasChanged(*call.shader, list.played) || std::ranges::any_of(call.textures, isNew) ||
                  std::ranges::any_of(call.named, isNew);
         });
}

Change Player::LastLoss() { return forgotten; }
Change Player::LastChange(const Texture& texture) { return texture.changed; }

bool Player::HasChanged(const Shader& shader, Change since) {
  static std::unordered_map<int, std::pair<Vec4, Change>> values;
  static std::unordered_map<int, std::pair<bool, Change>> keywords;
  // The cheap question goes first. Then the globals and keywords of this shader are compared one
  // by one, so that a change of others redraws nothing here.
  return Globals::LastChange() > since &&
         (std::ranges::any_of(
              shader.globals,
              [&](auto& global) { return Since(values, global.name, Globals::Value(NameOf(global.name))) > since; }) ||
          std::ranges::any_of(shader.keywords, [&](int name) {
            return Since(keywords, name, Globals::HasKeyword(NameOf(name))) > since;
          }));
}

// An empty answer does not mean that nothing changed: the whole image may have been drawn, or the
// record may begin too late. LastChange tells whether there was a change.
std::vector<PixelRect> Player::ChangedSince(const Texture& texture, Change then) {
  std::vector<PixelRect> parts;
  auto found = std::ranges::find(drawnInParts, texture.Id(), &Parts::texture);
  if (found == drawnInParts.end() || then < found->since) return parts;
  for (auto& [change, part] : found->all)
    if (change > then) parts.push_back(part);
  return parts;
}

void Player::Forget() { forgotten = NewChange(); }

void Player::ReadBack(Texture& texture) {
  texture.pixels.resize(static_cast<std::size_t>(texture.size.x) * texture.size.y * texture.format);
  if (!isOpen || !texture.onCard || texture.format != Texture::Color) return;
  ReadFrom(texture);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, texture.size.x, texture.size.y, GL_RGBA, GL_UNSIGNED_BYTE, texture.pixels.data());
}

bool Player::IsLost(const Texture& texture) {
  return texture.pixels.empty() && !texture.given && !(isOpen && texture.onCard);
}

bool Player::Write(Texture& texture, Int2 at, Int2 size, const std::uint8_t* from) {
  // Goes straight to the card and leaves `changed` alone, so lists that show the texture do not
  // become stale. False, with nothing written, when the texture is not on the card yet, or has
  // pixels in memory or mipmaps that would fall behind.
  if (!isOpen || !texture.onCard || !texture.pixels.empty() || texture.Mipmaps) return false;
  auto [kept, given, type] = FormatOf(texture);
  glActiveTexture(GL_TEXTURE0 + Shader::Variant::MainUnit);
  glBindTexture(GL_TEXTURE_2D, texture.onCard.Id());
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, size.x, size.y, given, type, from);
  return true;
}

void Player::Copy(Texture& from, RenderTexture& to) {
  if (!isOpen) return;
  Begin();
  DrawInto(to);
  // After DrawInto, which binds its frame for reading too; this replaces the source alone.
  ReadFrom(from);
  glBlitFramebuffer(0, 0, from.size.x, from.size.y, 0, 0, to.size.x, to.size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void Player::CopyToWindow(RenderTexture& from) {
  if (!isOpen) return;
  ReadFrom(from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  ClearBars();
  auto [width, height] = from.size;
  auto [left, low] = Screen::Corner();
  glBlitFramebuffer(0, 0, width, height, left, low, left + width, low + height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Player::Copy(Texture& from, RenderTexture& to, PixelRect part) {
  if (!isOpen) return;
  Begin();
  DrawInto(to, part);
  ReadFrom(from);
  int right = part.x + part.width, top = part.y + part.height;
  glBlitFramebuffer(part.x, part.y, right, top, part.x, part.y, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// One frame serves all sources; the texture attached last is what glBlitFramebuffer and
// glReadPixels read.
void Player::ReadFrom(Texture& texture) {
  Show(&texture, Shader::Variant::MainUnit);
  if (!card.copyFrame) glGenFramebuffers(1, &card.copyFrame);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, card.copyFrame);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.onCard.Id(), 0);
}

// `corner` is where the image's origin lies within `depth`: with 80, 40 a part at 100, 50 lands at
// 20, 10. There the colour becomes transparent, and depth and stencil are copied in.
void Player::Clear(RenderTexture& image, Int2 corner, Texture& depth, PixelRect part) {
  if (!isOpen) return;
  Begin();
  DrawInto(image);
  PixelRect to{part.x - corner.x, part.y - corner.y, part.width, part.height};
  {
    OnlyPart within(to);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  Show(&depth, Shader::Variant::MainUnit);
  if (!card.depthFrame) glGenFramebuffers(1, &card.depthFrame);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, card.depthFrame);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_TEXTURE_2D, depth.onCard.Id(), 0);
  // A copy with the stencil and without a scissor is plain: else software draws each pixel.
  glBlitFramebuffer(part.x, part.y, part.x + part.width, part.y + part.height, to.x, to.y, to.x + to.width,
                    to.y + to.height, GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, GL_NEAREST);
}

void Player::Release(RenderTexture& image) {
  image.frame = {};
  image.depth = {};
  image.onCard = {};
  if (image.readable) image.readable->onCard = {};
}

// For a new context, current on this thread: names of the old one are void and dropped without
// deletion. With `card` at zeros, Begin makes its objects and uploads all rows again, the loss
// count tells that vertices must be written anew, and Forget makes the lists played so far stale.
void Player::Open() {
  CardObject::ForgetAll();
  card = {};
  ++Stores().vertices.losses;
  isOpen = true;
  Forget();
}

void Player::Close() { isOpen = false; }
bool Player::IsOpen() { return isOpen; }

void Player::Finish() {
  if (isOpen) glFinish();
}

}  // namespace engine
