/*
 * Brings the fonts from the system into the target and names them in the index. Fonts for Latin
 * text are copied whole; the large eastern one is cut by HarfBuzz into one font with the signs the
 * texts use and one for each block of 256 signs. The texts are read from the target by way of the
 * index, so both must be filled before BuildFonts is called.
 */
#include "tools/content/fonts.h"

#include <hb-subset.h>

#include <memory>
#include <set>
#include <sstream>

#include "engine/core/text.h"

namespace {

using Signs = std::set<char32_t>;

// Takes the first file with exactly this name, in whatever folder below it lies.
fs::path FindFont(const std::string& name) {
  for (auto& entry :
       fs::recursive_directory_iterator("/usr/share/fonts", fs::directory_options::skip_permission_denied))
    if (entry.path().filename() == name) return entry.path();
  throw std::runtime_error("the font " + name +
                           " is missing: install fonts-comfortaa, fonts-manrope and fonts-noto-cjk");
}

// All that is written anywhere, and what players of these languages write in any name.
Signs SignsIn(const Index& index, const fs::path& target) {
  Signs signs;
  // Both ends belong to the range: punctuation, then eastern punctuation with kana, then
  // full-width forms.
  for (auto [from, to] : {std::pair(0x2010, 0x2027), std::pair(0x3000, 0x30FF), std::pair(0xFF01, 0xFF5E)})
    for (int sign = from; sign <= to; ++sign) signs.insert(sign);
  for (auto& [key, file] : index) {
    auto ending = fs::path(file).extension();
    if (ending != ".csv" && ending != ".json" && ending != ".xml" && ending != ".scene" && ending != ".lesson")
      continue;
    // A file that is in the index but not on the disk reads as empty and adds no signs.
    auto text = ReadFile(target / file);
    for (std::string_view rest = text; !rest.empty();)
      if (char32_t sign = engine::TakeCodePoint(rest); sign >= 0x80) signs.insert(sign);
  }
  return signs;
}

// The face of a collection that is for simplified Chinese. Any of them draws the other forms, too, when it is told the
// language.
struct Face {
  hb_face_t* face;
  explicit Face(const fs::path& file) {
    auto* blob = hb_blob_create_from_file(file.c_str());
    auto* whole = hb_face_create(blob, 2);
    // Prepared once, as many subsets are cut from it. HarfBuzz counts references, so what the
    // constructor made on the way can be let go here.
    face = hb_subset_preprocess(whole);
    hb_face_destroy(whole);
    hb_blob_destroy(blob);
  }
  ~Face() { hb_face_destroy(face); }
  // A copy would destroy the same face twice.
  Face(const Face&) = delete;

  Signs All() const {
    auto* set = hb_set_create();
    hb_face_collect_unicodes(face, set);
    Signs signs;
    // From the invalid value hb_set_next goes to the first sign.
    for (hb_codepoint_t sign = HB_SET_VALUE_INVALID; hb_set_next(set, &sign);) signs.insert(sign);
    hb_set_destroy(set);
    return signs;
  }
  std::string Only(const Signs& signs) const {
    auto* input = hb_subset_input_create_or_fail();
    for (char32_t sign : signs) hb_set_add(hb_subset_input_unicode_set(input), sign);
    auto* part = hb_subset_or_fail(face, input);
    hb_subset_input_destroy(input);
    if (!part) throw std::runtime_error("the font for Chinese can't be cut up");
    auto* blob = hb_face_reference_blob(part);
    unsigned length = 0;
    auto* data = hb_blob_get_data(blob, &length);
    // Copied, as the data belongs to the blob destroyed next.
    std::string font(data, length);
    hb_blob_destroy(blob);
    hb_face_destroy(part);
    return font;
  }
};

}  // namespace

void BuildFonts(const fs::path& target, Index& index) {
  auto fonts = target / "fonts";
  for (std::string name : {"Comfortaa-Bold", "Manrope-Bold", "Manrope-ExtraBold"}) {
    auto font = FindFont(name + ".ttf");
    if (IsNewer(font, fonts / font.filename())) WriteFile(fonts / font.filename(), ReadFile(font));
    index["font\t" + name] = "fonts/" + name + ".ttf";
  }

  auto eastern = FindFont("NotoSansCJK-Bold.ttc");
  auto needed = SignsIn(index, target);
  std::ostringstream list;
  for (char32_t sign : needed) list << static_cast<unsigned>(sign) << '\n';
  if (auto done = fonts / "signs.txt"; IsNewer(eastern, done) || ReadFile(done) != list.str()) {
    Face face(eastern);
    std::map<std::string, Signs> blocks;
    for (char32_t sign : face.All()) {
      std::ostringstream name;
      // U+4E2D shifted by 8 bits is 4E, so it goes to "Signs/4E".
      name << std::hex << std::uppercase << (sign >> 8);
      blocks[name.str()].insert(sign);
    }
    for (auto& [name, signs] : blocks) WriteFile(fonts / "Signs" / (name + ".otf"), face.Only(signs));
    WriteFile(fonts / "Signs.otf", face.Only(needed));
    // WriteFile leaves an equal file and its date alone. With a newer font but the same signs, the
    // list would stay older than the font and all would be cut again on every run. It is written
    // last, so a failure before leads to another try.
    fs::remove(done);
    WriteFile(done, list.str());
  }
  index["font\tSigns"] = "fonts/Signs.otf";
  for (auto& block : fs::directory_iterator(fonts / "Signs"))
    index["font\tSigns/" + block.path().stem().string()] = "fonts/Signs/" + block.path().filename().string();
}
