/*
 * Reads shader and material files and keeps the values that shaders are drawn with. ShaderReader
 * goes through a text once, sorting directives into the fields of a Shader and other lines into
 * its common, vertex or fragment source, and then gives the values their places. Names become
 * small numbers in one locked table, and those numbers are the keys of values, textures and
 * keywords. Sets of values carry versions and the globals a change mark, so that a reader can tell
 * cheaply whether something differs.
 */
#include "engine/render/shader.h"

#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <set>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/core/json.h"
#include "engine/render/shader_variant.h"
#include "engine/render/texture.h"

namespace engine {
namespace {

struct Names {
  std::mutex mutex;  // shaders are read on workers, too
  std::map<std::string, int, std::less<>> ids;
  // A deque, since NameOf hands out references that must outlast later additions.
  std::deque<std::string> names;
};
// Made at the first call, so that constants of other files can use NameId while they are being
// initialised.
Names& AllNames() {
  static Names names;
  return names;
}

struct GlobalData {
  // Two sets, so that a new texture leaves the version of the plain values alone.
  ShaderValues values, textures;
  std::set<int> keywords;
  Change changed = 0;
} globals;

const bool loadsShaders = AddLoader<Shader>(
    {"shader"}, [](const ContentFile& file) { return Shader::Parse(file.key, file.path, file.Read()); }, Stays::Always);
std::shared_ptr<Material> ReadMaterial(const ContentFile& file) {
  if (file.kind == "shader") return std::make_shared<Material>(file.key);
  auto json = ParseJson(file.Read());
  auto material = std::make_shared<Material>(RequireMember<std::string>(json, "Shader"));
  // The constructor has put the shader's key here; the name of the file replaces it.
  material->Name = file.Name();
  for (auto& [name, value] : json.as_object()) {
    if (name == "Shader") continue;
    // A number goes into x; arrays and text with # are colours; other text is the key of a
    // texture, loaded at once.
    if (value.is_number()) material->Set(name, value.to_number<float>());
    else if (value.is_array()) material->Set(name, ReadMember<Color>(json, name));
    else if (std::string_view text = value.as_string(); text.starts_with('#'))
      material->Set(name, ReadMember<Color>(json, name));
    else material->Set(name, std::shared_ptr<Texture>(LoadNow<Texture>(text)));
  }
  return material;
}
const bool loadsMaterials = AddLoader<Material>({"material", "shader"}, ReadMaterial, Stays::UntilUnloaded);

}  // namespace

int NameId(std::string_view name) {
  auto& all = AllNames();
  std::lock_guard lock(all.mutex);
  auto found = all.ids.find(name);
  if (found != all.ids.end()) return found->second;
  all.names.emplace_back(name);
  // The name is stored first, so its number is its index: after five names the sixth gets 5.
  return all.ids[all.names.back()] = static_cast<int>(all.names.size()) - 1;
}

const std::string& NameOf(int id) {
  auto& all = AllNames();
  std::lock_guard lock(all.mutex);
  return all.names[id];
}

// ---- shaders ----

namespace {

std::string Next(std::istringstream& words) {
  std::string word;
  words >> word;
  return word;
}

class ShaderReader {
public:
  explicit ShaderReader(Shader& shader) : shader(shader) {}

  void Read(std::string_view text) {
    std::istringstream lines{std::string(text)};
    for (std::string line; std::getline(lines, line);) {
      ++number;
      std::istringstream words(line);
      std::string word = Next(words);
      if (word == "#vertex" || word == "#fragment") {
        part = word == "#vertex" ? &shader.vertex : &shader.fragment;
        *part += "#line " + std::to_string(number + 1) + "\n";
      } else {
        *part += Take(word, words) ? "\n" : line + "\n";  // lines keep their numbers
      }
    }
    // Comes last because `#like` can bring in values at any line, with places that were counted
    // for another shader.
    PlaceValues();
  }

private:
  Shader& shader;
  std::string* part = &shader.common;
  int number = 0;  // of the line

  [[noreturn]] void Fail(const std::string& what) const {
    throw std::runtime_error(shader.file + ":" + std::to_string(number) + ": " + what);
  }

  // False when the line is for OpenGL.
  bool Take(std::string_view what, std::istringstream& words) {
    if (what == "#value") TakeValue(words);
    else if (what == "#global") TakeGlobal(words);
    else if (what == "#texture") shader.textures.push_back(NameId(Next(words)));
    else if (what == "#keyword") shader.keywords.push_back(NameId(Next(words)));
    else if (what == "#state") TakeState(words);
    else if (what == "#like") TakeAll(*Shader::Find(Next(words)));
    else return false;
    return true;
  }

  int SizeOf(const std::string& type) const {
    static const std::map<std::string, int> sizes{{"float", 1}, {"vec2", 2}, {"vec3", 3}, {"vec4", 4}, {"color", 4}};
    auto found = sizes.find(type);
    if (found == sizes.end()) Fail("\"" + type + "\" is no type of a value");
    return found->second;
  }

  void TakeValue(std::istringstream& words) {
    std::string type = Next(words), name = Next(words);
    // Numbers missing at the end of the line leave these as they are: "color _Line 0.5 0.5 0.6"
    // keeps an alpha of 1.
    Vec4 initial = type == "color" ? Vec4{1, 1, 1, 1} : Vec4{};
    for (float* at : {&initial.x, &initial.y, &initial.z, &initial.w})
      if (!(words >> *at)) break;
    shader.values.push_back({NameId(name), 0, SizeOf(type), initial});
  }

  void TakeGlobal(std::istringstream& words) {
    std::string type = Next(words), name = Next(words);
    shader.globals.push_back({NameId(name), SizeOf(type)});
  }

  void TakeState(std::istringstream& words) {
    for (std::string word; words >> word;) {
      int value = 0;
      if (auto is = word.find('='); is != word.npos) {
        // Has to be read before the word is cut, which drops the digits. Without "=" the value
        // stays 0.
        value = std::atoi(word.c_str() + is + 1);
        word.resize(is);
      }
      if (word == "opaque") shader.state.opaque = true;
      else if (word == "depth") shader.state.depth = true;
      else if (word == "cull") shader.state.cull = true;
      else if (word == "outside") shader.state.outside = static_cast<std::uint8_t>(value);
      else if (word == "rim") shader.rim = true;
      else Fail("there is no state \"" + word + "\"");
    }
  }

  void TakeAll(const Shader& other) {
    auto take = [](auto& to, auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    take(shader.values, other.values);
    take(shader.globals, other.globals);
    take(shader.textures, other.textures);
    take(shader.keywords, other.keywords);
    // Replaces what `#state` lines above have set, while those below add to it.
    shader.state = other.state;
    shader.common += other.common;
    shader.vertex += other.vertex;
    shader.fragment += other.fragment;
  }

  // Each where it first fits. The very first float names the main texture.
  void PlaceValues() {
    // Floats taken in each group of four. A value stays within one group, so the shader can name
    // it as part of a single vec4. With vec4, float, vec2 in this order, the vec4 does not fit
    // beside the first float and gets place 4; the float then gets place 1 and the vec2 place 2.
    std::vector<int> used{1};
    for (auto& value : shader.values) {
      auto room = std::ranges::find_if(used, [&](int floats) { return floats + value.size <= 4; });
      // A new group has room for any value, as none is larger than four floats. The iterator must
      // be taken from insert, since the vector may have moved.
      if (room == used.end()) room = used.insert(used.end(), 0);
      value.place = static_cast<int>(room - used.begin()) * 4 + *room;
      *room += value.size;
    }
    // Eight groups are 32 floats, less the one for the main texture. Gaps count as well: nine vec3
    // need nine groups, though they are only 27 numbers.
    if (used.size() > 8) Fail("a renderer has room for 31 numbers");
  }
};

}  // namespace

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
  if (std::shared_ptr<Shader> shader = LoadNow<Shader>(name)) return shader;
  static std::mutex mutex;
  // Kept by name, so the error is logged once and later calls get the same plain shader.
  static std::map<std::string, std::shared_ptr<const Shader>, std::less<>> missing;
  std::lock_guard lock(mutex);
  auto found = missing.find(name);
  if (found == missing.end()) {
    Console::Error("There is no shader " + std::string(name));
    found = missing.emplace(name, Parse(name, "", Variant::Plain)).first;
  }
  return found->second;
}

std::shared_ptr<Shader> Shader::Parse(std::string_view name, const std::string& file, std::string_view text) {
  auto shader = std::make_shared<Shader>();
  shader->name = name;
  // Set before reading, because Fail puts it into its message.
  shader->file = file;
  ShaderReader(*shader).Read(text);
  return shader;
}

// ---- values ----

std::uint32_t ShaderValues::NewVersion() {
  // One counter for all sets, atomic so that two threads can't get the same number.
  static std::atomic<std::uint32_t> last = 0;
  return ++last;
}

void ShaderValues::Set(int name, Vec4 value) {
  for (auto& [key, old] : values)
    if (key == name) {
      // An equal value keeps the version; Globals::Set relies on this to notice real changes.
      if (old == value) return;
      old = value;
      version = NewVersion();
      return;
    }
  values.emplace_back(name, value);
  version = NewVersion();
}

void ShaderValues::Set(int name, std::shared_ptr<Texture> texture) {
  // New even when the same texture is set again, as nothing is compared.
  version = NewVersion();
  for (auto& [key, old] : textures)
    if (key == name) {
      old = std::move(texture);
      return;
    }
  textures.emplace_back(name, std::move(texture));
}

// The answer points into the vector, so it holds only until a Set adds another name.
const Vec4* ShaderValues::Find(int name) const {
  for (auto& [key, value] : values)
    if (key == name) return &value;
  return nullptr;
}

const std::shared_ptr<Texture>* ShaderValues::FindTexture(int name) const {
  for (auto& [key, texture] : textures)
    if (key == name) return &texture;
  return nullptr;
}

Vec4 Material::Value(std::string_view name) const {
  int id = NameId(name);
  if (auto* value = values.Find(id)) return *value;
  for (auto& value : Shader->values)
    if (value.name == id) return value.initial;
  return {};
}

const std::shared_ptr<Material>& Material::Plain() {
  static const auto plain = std::make_shared<Material>("Interface");
  return plain;
}

void Globals::Set(std::string_view name, Vec4 value) {
  auto before = globals.values.Version();
  globals.values.Set(NameId(name), value);
  if (globals.values.Version() != before) globals.changed = NewChange();
}
Vec4 Globals::Value(std::string_view name) {
  auto* value = globals.values.Find(NameId(name));
  return value ? *value : Vec4{};
}
void Globals::Set(std::string_view name, std::shared_ptr<Texture> texture) {
  globals.textures.Set(NameId(name), std::move(texture));
}
const std::shared_ptr<Texture>* Globals::FindTexture(int name) { return globals.textures.FindTexture(name); }
std::uint32_t Globals::TexturesVersion() { return globals.textures.Version(); }
void Globals::SetKeyword(std::string_view name, bool on) {
  // insert and erase tell whether the keyword was really added or removed, so setting it to what
  // it is already marks no change.
  bool changes = on ? globals.keywords.insert(NameId(name)).second : globals.keywords.erase(NameId(name)) > 0;
  if (changes) globals.changed = NewChange();
}
Change Globals::LastChange() { return globals.changed; }
bool Globals::HasKeyword(std::string_view name) { return globals.keywords.contains(NameId(name)); }

}  // namespace engine
