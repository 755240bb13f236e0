/*
 * Turns a Shader into an OpenGL program for given needs and keywords, and keeps it with the
 * shader. Of looks for a variant that fits; if there is none, Translate wraps the shader's source
 * in the fixed texts below, and Link takes a kept program or compiles a new one. What differs
 * between renderers is read from rows of a texture, so that many can share one draw. When the
 * source fails, a plain shader with the same layout of values takes its place.
 */
#include "engine/render/shader_variant.h"

#include <GLES3/gl3.h>

#include <regex>

#include "engine/render/kept_programs.h"

namespace engine {
namespace {

// SLOTS and CLIPPED are defined by Translate. `position` is an ordinary global, not an input, so
// that Vertex() can change it before it is projected.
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

// A row is 16 texels wide, with 64 rows side by side: row 130 begins at x = (130 & 63) * 16 = 32,
// y = 130 >> 6 = 2. Texels 0 to 2 are the rows of the matrix, 3 the clip rectangle, 4 the widths
// of its soft edges and 5 the tint. The float values0_.x names the main texture; if no entry of
// ids_ equals it, slot_ stays -1 and Main answers white.
const char* const VertexEnd = R"(
void main() {
  int row = int(row_);
  ivec2 at = ivec2((row & 63) * 16, row >> 6);
  vec4 x = texelFetch(rows_, at, 0);
  vec4 y = texelFetch(rows_, at + ivec2(1, 0), 0);
  vec4 z = texelFetch(rows_, at + ivec2(2, 0), 0);
  color = color_ * texelFetch(rows_, at + ivec2(5, 0), 0);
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
  inside_ = vec4(position.xy - clip.xy, clip.zw - position.xy) / texelFetch(rows_, at + ivec2(4, 0), 0);
#endif
  gl_Position = camera_ * vec4(position, 1.0);
}
)";

// PICK becomes one `if` for each texture, because this version of GLSL takes only constant indices
// into an array of samplers. GlyphPixel turns the step of uv into texels and divides by normal.x,
// which for glyphs holds the texels of one em; both max calls keep zero out of divisions.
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
vec2 MainSize() { return vec2(textureSize(main_[0], 0)); }
// Of the page of glyphs, which is the first texture: how far inside of an outline, and how large a pixel of the screen
// is, both in em.
float Glyph(vec2 at) { return texture(main_[0], at).r; }
float GlyphPixel() {
  vec2 step = fwidth(uv) * MainSize() / max(normal.x, 0.001);
  return max(0.5 * (step.x + step.y), 0.0001);
}
vec4 Premultiplied(vec4 c) { return vec4(c.rgb, 1.0) * min(c.a, 1.0); }
)";

// Each side fades from 0 at the edge to 1, and the four are multiplied. Scaling all of target_ is
// right because its colour is already multiplied by alpha. Pixels fully outside are discarded, so
// they write no depth either.
const char* const FragmentEnd = R"(
void main() {
  target_ = Fragment();
#ifdef CLIPPED
  vec4 inside = clamp(inside_, 0.0, 1.0);
  float seen = inside.x * inside.y * inside.z * inside.w;
  if (seen == 0.0) discard;
  target_ *= seen;
#endif
}
)";

void Replace(std::string& text, std::string_view what, const std::string& by) {
  // Goes on behind the inserted text, so a `by` that contains `what` can't loop forever.
  for (auto at = text.find(what); at != text.npos; at = text.find(what, at + by.size()))
    text.replace(at, what.size(), by);
}

const char* TypeOf(int size) {
  static const char* const names[] = {"float", "vec2", "vec3", "vec4"};
  return names[size - 1];
}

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
  // The key is the whole text of both stages, so any changed define or line misses and is compiled
  // anew.
  if (GLuint kept = KeptPrograms::Find(vertex + fragment)) return kept;
  // Both are compiled even if the first fails, so that `errors` has the messages of both.
  GLuint a = Compile(GL_VERTEX_SHADER, vertex, errors), b = Compile(GL_FRAGMENT_SHADER, fragment, errors);
  GLuint program = 0;
  if (a && b) {
    program = glCreateProgram();
    glAttachShader(program, a);
    glAttachShader(program, b);
    // Takes effect at the next link, so it must stand before glLinkProgram.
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
  // OpenGL ignores 0 here, and shaders that are still attached live on until their program is
  // deleted.
  glDeleteShader(a);
  glDeleteShader(b);
  return program;
}

GLuint Translate(const Shader& shader, const DrawNeeds& needs, std::string& errors) {
  // GLSL has no arrays of size 0, so there is one slot even without textures.
  int textures = needs.textures, slots = std::max(textures, 1);
  std::string start =
      "#version 300 es\nprecision highp float;\nprecision highp int;\n#define SLOTS " + std::to_string(slots) + "\n";
  if (needs.glyphs) start += "#define GLYPHS\n";
  if (needs.clipped) start += "#define CLIPPED\n";
  for (int keyword : shader.keywords)
    if (Globals::HasKeyword(NameOf(keyword))) start += "#define " + NameOf(keyword) + "\n";
  for (int texture : shader.textures) start += "uniform highp sampler2D " + NameOf(texture) + ";\n";
  for (auto& global : shader.globals)
    start += "uniform " + std::string(TypeOf(global.size)) + " " + NameOf(global.name) + ";\n";
  int used = 1;
  for (auto& value : shader.values) {
    // Rounds up to whole groups: place 4 with size 4 gives (4 + 4 + 3) / 4 = 2. At least one is
    // needed, as the first holds the name of the main texture.
    used = std::max(used, (value.place + value.size + 3) / 4);
    // Place 5 with size 2 becomes values1_.yz.
    start += "#define " + NameOf(value.name) + " (values" + std::to_string(value.place / 4) + "_." +
             std::string("xyzw").substr(value.place % 4, value.size) + ")\n";
  }
  std::string vertex = VertexStart, fragment = FragmentStart, read, pick;
  for (int i = 0; i < used; ++i) {
    auto name = "values" + std::to_string(i) + "_";
    vertex += "flat out vec4 " + name + ";\n";
    fragment = "flat in vec4 " + name + ";\n" + fragment;
    read += name + " = texelFetch(rows_, at + ivec2(" + std::to_string(i + RowStore::Values) + ", 0), 0);\n";
  }
  for (int i = 0; i < textures; ++i) {
    auto number = std::to_string(i);
    pick += "if (slot_ == " + number + ") return texture(main_[" + number + "], at);\n";
  }
  // Done before the shader's own source is added, so that the same word in there is left alone.
  Replace(fragment, "PICK", pick);
  // VertexEnd calls Vertex(), so a shader without a vertex part gets an empty one.
  vertex += "#line 1\n" + shader.common + (shader.vertex.empty() ? "void Vertex() {}\n" : shader.vertex) + VertexEnd;
  Replace(vertex, "READ_VALUES", read);
  fragment += "#line 1\n" + shader.common + shader.fragment + FragmentEnd;
  return Link(start + vertex, start + fragment, errors);
}

}  // namespace

const Shader::Variant& Shader::Variant::Of(const Shader& shader, const DrawNeeds& needs) {
  std::vector<bool> keywords;
  // In the order of shader.keywords, so two lists can be compared entry by entry.
  for (int keyword : shader.keywords) keywords.push_back(Globals::HasKeyword(NameOf(keyword)));
  std::erase_if(shader.variants, [](auto& variant) { return !variant->program; });
  for (auto& variant : shader.variants)
    if (variant->needs == needs && variant->keywords == keywords) return *variant;

  std::string errors;
  GLuint program = Translate(shader, needs, errors);
  // The substitute is stored below under the same needs and keywords, so a broken shader is logged
  // once for each such combination, not at every draw.
  if (!program) {
    // "0:12(3): error: …" or "ERROR: 0:12: …"
    Console::Error(std::regex_replace(errors, std::regex(R"((ERROR: )?\b0:(\d+)(\(\d+\))?:)"), shader.file + ":$2:"));
    static const auto plain = Shader::Parse("Plain", "", Plain);
    auto copy = *plain;
    copy.values = shader.values;  // its rows are written for the broken one
    errors.clear();
    program = Translate(copy, needs, errors);
    if (!program) throw std::runtime_error("This OpenGL can't draw: " + errors);
  }
  auto variant = std::make_shared<Variant>();
  variant->needs = needs;
  variant->keywords = std::move(keywords);
  variant->program = CardObject(CardObject::Program, program);
  // Uniforms that the program doesn't use have location -1, which glUniform calls ignore. This
  // also covers globals that the plain substitute lacks.
  variant->camera = glGetUniformLocation(program, "camera_");
  variant->ids = glGetUniformLocation(program, "ids_");
  variant->pixel = glGetUniformLocation(program, "pixel");
  for (auto& global : shader.globals)
    variant->globals.push_back(glGetUniformLocation(program, NameOf(global.name).c_str()));
  // glUniform calls write to the program in use, so this comes first. The units stay with the
  // program and need no setting again. A new variant is left in use, one found above is not put in
  // use.
  glUseProgram(program);
  glUniform1i(glGetUniformLocation(program, "rows_"), RowsUnit);
  std::array<GLint, DrawList::MostTextures> units;
  for (int i = 0; i < DrawList::MostTextures; ++i) units[i] = MainUnit + i;
  glUniform1iv(glGetUniformLocation(program, "main_"), needs.textures, units.data());
  for (std::size_t i = 0; i < shader.textures.size(); ++i)
    glUniform1i(glGetUniformLocation(program, NameOf(shader.textures[i]).c_str()), NamedUnit + static_cast<int>(i));
  return *shader.variants.emplace_back(std::move(variant));
}

}  // namespace engine
