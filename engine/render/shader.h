#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/render/card.h"
#include "engine/render/change.h"

namespace engine {

class Texture;

// How triangles meet what has been drawn before.
struct DrawState {
  bool opaque = false;       // covers it, whatever its alpha
  bool depth = false;        // hides behind what is nearer, and hides what is farther
  bool cull = false;         // only front faces, which run clockwise
  std::uint8_t mark = 0;     // left in the pixels that it draws
  std::uint8_t outside = 0;  // leaves out the pixels with this mark
  bool operator==(const DrawState&) const = default;
};

// A text file, content/shaders/NAME.glsl. Lines that begin with # tell what it is given:
//
//   #value float _Grey               of each renderer or its material; float, vec2, vec3, vec4 or color
//   #value color _Line 0.5 0.5 0.6 1      with what it holds when nobody sets it
//   #global float _CameraDistance    the same for all, see Globals
//   #texture _PictureTex             beside the main one, which is read by Main(uv)
//   #keyword GLOBAL_SNOW             defined while Globals has it
//   #like Room                       goes on from another, which sees what was defined above
//   #state opaque depth cull outside=2 rim
//   #vertex                          void Vertex() may move `position`, which is in the world
//   #fragment                        vec4 Fragment() answers a colour multiplied by its alpha
//
// GLYPHS is defined when texts may be among what is drawn. Both can read uv, color, normal, and `pixel`, the size of
// one in world units; fragments also `world`, where they are. With `rim`, flat meshes get a strip around their
// outline: normal.z is 0 on the mesh itself and 1 on the outer corners of the strip. All lie on the outline until
// Vertex moves them along the normal.
struct Shader {
  struct Value {
    int name;      // see NameId
    int place;     // among the floats that a row holds
    int size;      // 1 to 4 floats
    Vec4 initial;  // when neither the renderer nor its material has set it
  };
  struct Global {
    int name;
    int size;
  };
  std::string name;
  std::string file;  // for messages
  std::vector<Value> values;
  std::vector<Global> globals;
  std::vector<int> textures, keywords;
  DrawState state;
  bool rim = false;
  std::string common, vertex, fragment;

  // By key. One that can't be read is logged and answers a plain one. Any thread.
  static std::shared_ptr<const Shader> Find(std::string_view name);
  // Throws with file and line.
  static std::shared_ptr<Shader> Parse(std::string_view name, const std::string& file, std::string_view text);

private:
  friend struct Player;
  struct Variant;
  mutable std::vector<std::shared_ptr<Variant>> variants;  // compiled, by number of textures and keywords
};

// Names of values as small numbers.
int NameId(std::string_view name);
const std::string& NameOf(int id);

class ShaderValues {
public:
  void Set(int name, Vec4 value);
  void Set(int name, std::shared_ptr<Texture> texture);
  const Vec4* Find(int name) const;
  const std::shared_ptr<Texture>* FindTexture(int name) const;
  std::uint32_t Version() const { return version; }  // no two sets of values share one

private:
  static std::uint32_t NewVersion();
  std::vector<std::pair<int, Vec4>> values;
  std::vector<std::pair<int, std::shared_ptr<Texture>>> textures;
  std::uint32_t version = NewVersion();
};

// A shader with values, shared by renderers. Files in content/materials/ are such: {"Shader": "RoomWhite", "_Line": 1}.
// Each shader is one, too, with the values that it starts with.
struct Material {
  std::string Name;
  std::shared_ptr<const engine::Shader> Shader;
  ShaderValues values;

  explicit Material(std::shared_ptr<const engine::Shader> shader) : Shader(std::move(shader)) {}
  explicit Material(std::string_view shader) : Name(shader), Shader(engine::Shader::Find(shader)) {}
  void Set(std::string_view name, float value) { values.Set(NameId(name), Vec4{value}); }
  void Set(std::string_view name, Color value) { values.Set(NameId(name), Vec4{value.r, value.g, value.b, value.a}); }
  void Set(std::string_view name, Vec4 value) { values.Set(NameId(name), value); }
  void Set(std::string_view name, std::shared_ptr<Texture> value) { values.Set(NameId(name), std::move(value)); }
  Vec4 Value(std::string_view name) const;

  static const std::shared_ptr<Material>& Plain();  // of interface graphics
};

// What every shader can read.
struct Globals {
  static void Set(std::string_view name, float value) { Set(name, Vec4{value}); }
  static void Set(std::string_view name, Color value) { Set(name, Vec4{value.r, value.g, value.b, value.a}); }
  static void Set(std::string_view name, Vec4 value);
  static Vec4 Value(std::string_view name);
  static void Set(std::string_view name, std::shared_ptr<Texture> texture);  // for all that have none of their own
  static const std::shared_ptr<Texture>* FindTexture(int name);
  static std::uint32_t TexturesVersion();
  static void SetKeyword(std::string_view name, bool on);
  static bool HasKeyword(std::string_view name);
  static Change LastChange();
};

}  // namespace engine
