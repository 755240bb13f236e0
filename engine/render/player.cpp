#include "engine/render/player.h"

#include <GLES3/gl3.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstring>
#include <mutex>
#include <regex>

#include "engine/core/time.h"
#include "engine/render/draw_list.h"
#include "engine/render/kept_programs.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

constexpr int RowsUnit = 0, MainUnit = 1, NamedUnit = MainUnit + DrawList::MostTextures;

struct Grave {
  std::mutex lock;
  std::vector<std::pair<CardObject::Kind, unsigned>> dead;
};
Grave& TheGrave() {
  static auto* grave = new Grave;
  return *grave;
}

struct Card {
  GLuint corners = 0, vertices = 0, rows = 0, white = 0, copyFrame = 0;
  std::size_t vertexRoom = 0, lineRoom = 0;
} card;
bool isOpen = false;
Change forgotten = 0;

const char* const VertexStart = R"(
uniform mat4 camera_;
uniform highp sampler2D rows_;
uniform float ids_[SLOTS];
uniform float pixel;
layout(location = 0) in vec3 position_;
layout(location = 1) in vec2 uv_;
layout(location = 2) in vec4 color_;
layout(location = 3) in vec3 normal_;
layout(location = 4) in uint row_;
out vec2 uv;
out vec4 color;
out vec3 normal;
out vec3 world;
flat out int slot_;
#ifdef CLIPPED
out vec4 inside_;
#endif
vec3 position;
mat3 turn;
)";

const char* const VertexEnd = R"(
void main() {
  int row = int(row_);
  ivec2 at = ivec2((row & 63) * 16, row >> 6);
  vec4 x = texelFetch(rows_, at, 0);
  vec4 y = texelFetch(rows_, at + ivec2(1, 0), 0);
  vec4 z = texelFetch(rows_, at + ivec2(2, 0), 0);
  color = color_ * texelFetch(rows_, at + ivec2(4, 0), 0);
  READ_VALUES
  slot_ = -1;
  for (int i = 0; i < SLOTS; ++i) if (ids_[i] == values0_.x) slot_ = i;
  uv = uv_;
  normal = normal_;
  vec4 local = vec4(position_, 1.0);
  position = vec3(dot(x, local), dot(y, local), dot(z, local));
  turn = mat3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z);
  Vertex();
  world = position;
#ifdef CLIPPED
  vec4 clip = texelFetch(rows_, at + ivec2(3, 0), 0);
  inside_ = vec4(position.xy - clip.xy, clip.zw - position.xy);
#endif
  gl_Position = camera_ * vec4(position, 1.0);
}
)";

const char* const FragmentStart = R"(
uniform mediump sampler2D main_[SLOTS];
uniform float pixel;
in vec2 uv;
in vec4 color;
in vec3 normal;
in vec3 world;
flat in int slot_;
#ifdef CLIPPED
in vec4 inside_;
#endif
out vec4 target_;
vec4 Main(vec2 at) {
  PICK
  return vec4(1.0);
}
vec2 MainSize() {
  PICK_SIZE
  return vec2(1.0);
}
// Of pages of glyphs: how far inside of an outline, and how large a pixel of the screen is, both in em.
float Glyph(vec2 at) { return Main(at).r; }
float GlyphPixel() {
  vec2 step = fwidth(uv) * MainSize() / max(normal.x, 0.001);
  return max(0.5 * (step.x + step.y), 0.0001);
}
vec4 Premultiplied(vec4 c) { return vec4(c.rgb, 1.0) * min(c.a, 1.0); }
)";

const char* const FragmentEnd = R"(
void main() {
  vec4 result = Fragment();
#ifdef CLIPPED
  if (any(lessThan(inside_, vec4(0.0)))) discard;
#endif
  target_ = result;
}
)";

void Replace(std::string& text, std::string_view what, const std::string& by) {
  for (auto at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
}

const char* TypeOf(int size) {
  static const char* const names[] = {"float", "vec2", "vec3", "vec4"};
  return names[size - 1];
}

}  // namespace

CardObject::~CardObject() {
  if (!*this) return;
  std::lock_guard guard(TheGrave().lock);
  TheGrave().dead.emplace_back(kind, id);
}

void CardObject::ForgetAll() {
  ++now;
  std::lock_guard guard(TheGrave().lock);
  TheGrave().dead.clear();
}

struct Shader::Variant {
  DrawNeeds needs;
  std::vector<bool> keywords;
  CardObject program;
  GLint camera = -1, ids = -1, pixel = -1;
  std::vector<GLint> globals;
};

namespace {

GLuint Compile(GLenum kind, const std::string& text, std::string& errors) {
  GLuint shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint ok = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
  if (ok) return shader;
  char log[4096] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  errors += log;
  glDeleteShader(shader);
  return 0;
}

GLuint Link(const std::string& vertex, const std::string& fragment, std::string& errors) {
  if (GLuint kept = KeptPrograms::Find(vertex + fragment)) return kept;
  GLuint a = Compile(GL_VERTEX_SHADER, vertex, errors), b = Compile(GL_FRAGMENT_SHADER, fragment, errors);
  GLuint program = 0;
  if (a && b) {
    program = glCreateProgram();
    glAttachShader(program, a);
    glAttachShader(program, b);
    glProgramParameteri(program, GL_PROGRAM_BINARY_RETRIEVABLE_HINT, GL_TRUE);
    glLinkProgram(program);
    GLint ok = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &ok);
    if (!ok) {
      char log[4096] = "";
      glGetProgramInfoLog(program, sizeof log, nullptr, log);
      errors += log;
      glDeleteProgram(program);
      program = 0;
    } else {
      KeptPrograms::Add(vertex + fragment, program);
    }
  }
  glDeleteShader(a);
  glDeleteShader(b);
  return program;
}

GLuint Translate(const Shader& shader, const DrawNeeds& needs, std::string& errors) {
  int textures = needs.textures;
  std::string start =
      "#version 300 es\nprecision highp float;\nprecision highp int;\n#define SLOTS " + std::to_string(textures) + "\n";
  if (needs.glyphs) start += "#define GLYPHS\n";
  if (needs.clipped) start += "#define CLIPPED\n";
  for (int keyword : shader.keywords)
    if (Globals::HasKeyword(NameOf(keyword))) start += "#define " + NameOf(keyword) + "\n";
  for (int texture : shader.textures) start += "uniform highp sampler2D " + NameOf(texture) + ";\n";
  for (auto& global : shader.globals)
    start += "uniform " + std::string(TypeOf(global.size)) + " " + NameOf(global.name) + ";\n";
  int used = 1;
  for (auto& value : shader.values) {
    used = std::max(used, (value.place + value.size + 3) / 4);
    start += "#define " + NameOf(value.name) + " (values" + std::to_string(value.place / 4) + "_." +
             std::string("xyzw").substr(value.place % 4, value.size) + ")\n";
  }
  std::string vertex = VertexStart, fragment = FragmentStart, read, pick, size;
  for (int i = 0; i < used; ++i) {
    auto name = "values" + std::to_string(i) + "_";
    vertex += "flat out vec4 " + name + ";\n";
    fragment = "flat in vec4 " + name + ";\n" + fragment;
    read += name + " = texelFetch(rows_, at + ivec2(" + std::to_string(i + RowStore::Values) + ", 0), 0);\n";
  }
  for (int i = 0; i < textures; ++i) {
    auto number = std::to_string(i);
    pick += "if (slot_ == " + number + ") return texture(main_[" + number + "], at);\n";
    size += "if (slot_ == " + number + ") return vec2(textureSize(main_[" + number + "], 0));\n";
  }
  Replace(fragment, "PICK_SIZE", size);
  Replace(fragment, "PICK", pick);
  vertex += "#line 1\n" + shader.common + (shader.vertex.empty() ? "void Vertex() {}\n" : shader.vertex) + VertexEnd;
  Replace(vertex, "READ_VALUES", read);
  fragment += "#line 1\n" + shader.common + shader.fragment + FragmentEnd;
  return Link(start + vertex, start + fragment, errors);
}

struct CardFormat {
  GLint kept;
  GLenum given, type;
};
CardFormat FormatOf(const Texture& texture) {
  if (texture.PixelFormat() == Texture::Color) return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
  if (texture.PixelFormat() == Texture::Far) return {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8};
  return {GL_R16F, GL_RED, GL_HALF_FLOAT};
}

}  // namespace

const Shader::Variant& Player::VariantOf(const Shader& shader, const DrawNeeds& needs) {
  std::vector<bool> keywords;
  for (int keyword : shader.keywords) keywords.push_back(Globals::HasKeyword(NameOf(keyword)));
  std::erase_if(shader.variants, [](auto& variant) { return !variant->program; });
  for (auto& variant : shader.variants)
    if (variant->needs == needs && variant->keywords == keywords) return *variant;

  std::string errors;
  GLuint program = Translate(shader, needs, errors);
  if (!program) {
    // "0:12(3): error: …" or "ERROR: 0:12: …"
    Console::Error(std::regex_replace(errors, std::regex(R"((ERROR: )?\b0:(\d+)(\(\d+\))?:)"), shader.file + ":$2:"));
    static const auto plain =
        Shader::Parse("Plain", "", "#fragment\nvec4 Fragment() { return Main(uv) * Premultiplied(color); }\n");
    auto copy = *plain;
    copy.values = shader.values;  // its rows are written for the broken one
    errors.clear();
    program = Translate(copy, needs, errors);
    if (!program) throw std::runtime_error("This OpenGL can't draw: " + errors);
  }
  auto variant = std::make_shared<Shader::Variant>();
  variant->needs = needs;
  variant->keywords = std::move(keywords);
  variant->program = CardObject(CardObject::Program, program);
  variant->camera = glGetUniformLocation(program, "camera_");
  variant->ids = glGetUniformLocation(program, "ids_");
  variant->pixel = glGetUniformLocation(program, "pixel");
  for (auto& global : shader.globals)
    variant->globals.push_back(glGetUniformLocation(program, NameOf(global.name).c_str()));
  glUseProgram(program);
  glUniform1i(glGetUniformLocation(program, "rows_"), RowsUnit);
  std::array<GLint, DrawList::MostTextures> units;
  for (int i = 0; i < DrawList::MostTextures; ++i) units[i] = MainUnit + i;
  glUniform1iv(glGetUniformLocation(program, "main_"), needs.textures, units.data());
  for (std::size_t i = 0; i < shader.textures.size(); ++i)
    glUniform1i(glGetUniformLocation(program, NameOf(shader.textures[i]).c_str()), NamedUnit + static_cast<int>(i));
  return *shader.variants.emplace_back(std::move(variant));
}

// The system reads a mapped file anew, should anybody look at it again.
static void LetGo(const std::uint8_t* mapped, std::size_t length) {
  static const auto page = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
  auto from = reinterpret_cast<std::uintptr_t>(mapped), start = from / page * page;
  madvise(reinterpret_cast<void*>(start), from + length - start, MADV_DONTNEED);
}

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
    GLint smooth = texture->format == Texture::Far ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture->Mipmaps ? GL_LINEAR_MIPMAP_LINEAR : smooth);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth);
  } else if (from.x < to.x && from.y < to.y && texture->format != Texture::Far) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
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
  if (!texture->keep) std::exchange(texture->pixels, {});
}

void Player::Tidy() {
  if (!isOpen) return;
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

void Player::Begin() {
  if (!card.corners) {
    glGenVertexArrays(1, &card.corners);
    glGenBuffers(1, &card.vertices);
    glGenTextures(1, &card.rows);
    glGenTextures(1, &card.white);
    glBindVertexArray(card.corners);
    glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
    auto attribute = [](int index, int size, GLenum type, bool unit, std::size_t at) {
      glEnableVertexAttribArray(index);
      glVertexAttribPointer(index, size, type, unit, sizeof(CardVertex), reinterpret_cast<void*>(at));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(3, 3, GL_FLOAT, false, offsetof(Vertex, normal));
    glEnableVertexAttribArray(4);
    glVertexAttribIPointer(4, 1, GL_UNSIGNED_INT, sizeof(CardVertex),
                           reinterpret_cast<void*>(offsetof(CardVertex, row)));
    glBindTexture(GL_TEXTURE_2D, card.white);
    const std::uint32_t white = 0xFFFFFFFF;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &white);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  }
  glBindVertexArray(card.corners);
  Tidy();

  auto& [vertices, rows] = Stores();
  glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
  if (vertices.all.size() > card.vertexRoom) {
    card.vertexRoom = vertices.all.capacity();
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(card.vertexRoom * sizeof(CardVertex)), nullptr,
                 GL_DYNAMIC_DRAW);
    vertices.changed.assign(1, {0, static_cast<std::uint32_t>(vertices.all.size())});
  }
  for (auto [from, to] : vertices.changed)
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(from * sizeof(CardVertex)),
                    static_cast<GLsizeiptr>((to - from) * sizeof(CardVertex)), &vertices.all[from]);
  vertices.changed.clear();

  constexpr int Width = RowStore::Texels * RowStore::RowsPerLine;
  glActiveTexture(GL_TEXTURE0 + RowsUnit);
  glBindTexture(GL_TEXTURE_2D, card.rows);
  std::size_t lines = rows.changedLines.size();
  if (lines > card.lineRoom) {
    card.lineRoom = std::bit_ceil(lines);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, Width, static_cast<GLsizei>(card.lineRoom), 0, GL_RGBA, GL_FLOAT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    std::ranges::fill(rows.changedLines, true);
  }
  for (std::size_t from = 0; from < lines; ++from) {
    std::size_t to = from;
    while (to < lines && std::exchange(rows.changedLines[to], false)) ++to;
    if (to == from) continue;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, static_cast<GLint>(from), Width, static_cast<GLsizei>(to - from), GL_RGBA,
                    GL_FLOAT, &rows.texels[from * Width]);
    from = to;
  }
}

void Player::DrawInto(RenderTexture& target) {
  target.changed = NewChange();
  target.pixels.clear();
  if (target.frame) {
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame.Id());
    return;
  }
  Show(&target, MainUnit);
  GLuint frame = 0;
  glGenFramebuffers(1, &frame);
  target.frame = CardObject(CardObject::Frame, frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.onCard.Id(), 0);
  if (!target.hasDepth) return;
  if (target.readable) {
    Show(target.readable.get(), MainUnit);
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

void Player::Play(DrawList& list) {
  if (!isOpen) return;
  Begin();
  if (list.target) DrawInto(*list.target);
  else glBindFramebuffer(GL_FRAMEBUFFER, 0);
  list.played = NewChange();
  glViewport(0, 0, list.size.x, list.size.y);
  struct Part {
    explicit Part(const PixelRect& part) {
      if (part.width > 0) glEnable(GL_SCISSOR_TEST), glScissor(part.x, part.y, part.width, part.height);
    }
    ~Part() { glDisable(GL_SCISSOR_TEST); }
  } within(list.part);
  glDepthMask(true);
  glStencilMask(0xFF);
  GLbitfield clear =
      (list.clearColor ? GL_COLOR_BUFFER_BIT : 0) | (list.clearDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0);
  auto& back = list.background;
  glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
  if (clear) glClear(clear);
  if (list.calls.empty()) return;

  if (!list.onCard) {
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    list.onCard = CardObject(CardObject::Buffer, buffer);
    list.changed = true;
  }
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, list.onCard.Id());
  if (std::exchange(list.changed, false))
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.indices.size() * 4), list.indices.data(),
                 GL_DYNAMIC_DRAW);

  glFrontFace(GL_CW);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
  const Shader::Variant* shown = nullptr;
  for (auto& call : list.calls) {
    int slots = 1;
    while (slots < static_cast<int>(call.textures.size())) slots *= 2;
    bool glyphs = std::ranges::any_of(  // they cost time in every pixel of the call
        call.textures, [](auto& texture) { return texture->PixelFormat() == Texture::Distance; });
    auto& variant = VariantOf(*call.shader, {slots, glyphs, call.clipped});
    if (std::exchange(shown, &variant) != &variant) {
      glUseProgram(variant.program.Id());
      glUniformMatrix4fv(variant.camera, 1, false, list.camera.m.data());
      glUniform1f(variant.pixel, list.pixel);
      for (std::size_t i = 0; i < variant.globals.size(); ++i) {
        auto& global = call.shader->globals[i];
        Vec4 value = Globals::Value(NameOf(global.name));
        switch (global.size) {
          case 1: glUniform1fv(variant.globals[i], 1, &value.x); break;
          case 2: glUniform2fv(variant.globals[i], 1, &value.x); break;
          case 3: glUniform3fv(variant.globals[i], 1, &value.x); break;
          case 4: glUniform4fv(variant.globals[i], 1, &value.x); break;
        }
      }
    }
    std::array<float, DrawList::MostTextures> ids;
    ids.fill(-1);
    for (std::size_t i = 0; i < call.textures.size(); ++i) {
      Show(call.textures[i].get(), MainUnit + static_cast<int>(i));
      ids[i] = static_cast<float>(call.textures[i]->Id());
    }
    glUniform1fv(variant.ids, slots, ids.data());
    for (std::size_t i = 0; i < call.named.size(); ++i) Show(call.named[i].get(), NamedUnit + static_cast<int>(i));

    auto& state = call.state;
    set(GL_BLEND, !state.opaque);
    set(GL_DEPTH_TEST, state.depth);
    set(GL_CULL_FACE, state.cull);
    set(GL_STENCIL_TEST, state.mark || state.outside);
    if (state.outside) glStencilFunc(GL_NOTEQUAL, state.outside, 0xFF), glStencilMask(0);
    else glStencilFunc(GL_ALWAYS, state.mark, 0xFF), glStencilMask(0xFF);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.count), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(static_cast<std::uintptr_t>(call.first) * 4));
  }
}

bool Player::IsStale(const DrawList& list) {
  auto isNew = [&](const std::shared_ptr<Texture>& texture) { return texture && texture->changed > list.played; };
  return std::max(list.change, LastChange()) > list.played || (list.target && list.target->changed > list.played) ||
         std::ranges::any_of(list.calls, [&](auto& call) {
           return std::ranges::any_of(call.textures, isNew) || std::ranges::any_of(call.named, isNew);
         });
}

Change Player::LastChange() { return std::max(forgotten, Globals::LastChange()); }
Change Player::LastChange(const Texture& texture) { return texture.changed; }

void Player::Forget() { forgotten = NewChange(); }

void Player::ReadBack(Texture& texture) {
  texture.pixels.resize(static_cast<std::size_t>(texture.size.x) * texture.size.y * texture.format);
  if (!isOpen || !texture.onCard) return;
  ReadFrom(texture);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, texture.size.x, texture.size.y, GL_RGBA, GL_UNSIGNED_BYTE, texture.pixels.data());
}

void Player::Copy(Texture& from, RenderTexture& to) {
  if (!isOpen) return;
  Begin();
  DrawInto(to);
  ReadFrom(from);
  glBlitFramebuffer(0, 0, from.size.x, from.size.y, 0, 0, to.size.x, to.size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

void Player::CopyToWindow(RenderTexture& from) {
  if (!isOpen) return;
  ReadFrom(from);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  auto [width, height] = from.size;
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Player::Copy(Texture& from, RenderTexture& to, PixelRect part) {
  if (!isOpen) return;
  Begin();
  DrawInto(to);
  ReadFrom(from);
  int right = part.x + part.width, top = part.y + part.height;
  glBlitFramebuffer(part.x, part.y, right, top, part.x, part.y, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Player::ReadFrom(Texture& texture) {
  Show(&texture, MainUnit);
  if (!card.copyFrame) glGenFramebuffers(1, &card.copyFrame);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, card.copyFrame);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.onCard.Id(), 0);
}

void Player::Clear(RenderTexture& image, RenderTexture& depth, PixelRect part) {
  if (!isOpen) return;
  Begin();
  if (!depth.frame) DrawInto(depth);
  DrawInto(image);
  glEnable(GL_SCISSOR_TEST);
  glScissor(part.x, part.y, part.width, part.height);
  glClearColor(0, 0, 0, 0);
  glDepthMask(true);
  glClear(GL_COLOR_BUFFER_BIT);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, depth.frame.Id());
  glBlitFramebuffer(0, 0, depth.size.x, depth.size.y, 0, 0, image.size.x, image.size.y, GL_DEPTH_BUFFER_BIT,
                    GL_NEAREST);
  glDisable(GL_SCISSOR_TEST);
}

void Player::Open() {
  CardObject::ForgetAll();
  card = {};
  isOpen = true;
  Forget();
}

void Player::Close() { isOpen = false; }

void Player::Finish() {
  if (isOpen) glFinish();
}

}  // namespace engine
