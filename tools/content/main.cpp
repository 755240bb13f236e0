// Turns content/ into what the game reads, build/content/: drawings are baked and packed into pages, everything else is
// copied, and the index names it all. Only what has changed is made anew.
//
//   content SOURCE TARGET
#include <boost/json.hpp>
#include <iostream>
#include <sstream>

#include "tools/content/fonts.h"
#include "tools/content/sprites.h"

namespace {

struct Kind {
  std::string folder, kind, prefix;
};
// Several folders share a kind, and "views" and "skins" even the empty prefix. If two files come
// to the same key, the folder further down wins.
const Kind Kinds[] = {{"views", "view", ""},
                      {"definitions", "definition", "Defs/"},
                      {"words", "words", ""},
                      {"sounds", "sound", ""},
                      {"shaders", "shader", ""},
                      {"records", "record", ""},
                      {"fonts", "font", ""},
                      {"styles", "record", "Styles/"},
                      {"rooms", "view", "Rooms/"},
                      {"furniture", "view", "Furniture/"},
                      {"people", "view", "People/"},
                      {"skins", "view", ""},
                      {"props", "view", "Props/"},
                      {"clips", "clip", "Clips/"},
                      {"textures", "texture", "Textures/"},
                      {"scenes", "play", "Scenes/"},
                      {"lessons", "lesson", "Lessons/"},
                      {"films", "film", "Films/"},
                      {"materials", "material", ""},
                      {"labels", "label", ""}};

// Keeps the path below the source in the target. The index is filled for unchanged files, too,
// since it starts empty on each run. A copy whose source was deleted stays on the disk, but is no
// longer named.
void CopyFiles(const fs::path& source, const fs::path& target, Index& index) {
  for (auto& [folder, kind, prefix] : Kinds) {
    if (!fs::exists(source / folder)) continue;
    for (auto& entry : fs::recursive_directory_iterator(source / folder)) {
      if (!entry.is_regular_file() || entry.path().extension() == ".py" || entry.path().extension() == ".md") continue;
      auto copy = fs::relative(entry.path(), source);
      if (IsNewer(entry.path(), target / copy)) {
        WriteFile(target / copy, ReadFile(entry.path()));
        // WriteFile doesn't touch a copy with the same text. Without a new date here, a source
        // that was saved again unchanged would be newer than its copy for good.
        fs::last_write_time(target / copy, fs::file_time_type::clock::now());
      }
      index[kind + "\t" + prefix + KeyOf(entry.path(), source / folder)] = copy.generic_string();
    }
  }
}

// The program `picture` makes them.
void AddPictures(const fs::path& source, Index& index) {
  auto folder = source / "pictures";
  if (!fs::exists(folder)) return;
  for (auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".svg") continue;
    // One drawing gives three entries: a/b.svg leads to a/b.picture, a/b.xml and a/b.png. They are
    // named without a look whether they are there.
    auto key = KeyOf(entry.path(), folder);
    index["picture\t" + key] = "pictures/" + key + ".picture";
    index["view\t" + key] = "pictures/" + key + ".xml";
    index["texture\tPreviews/" + key] = "pictures/" + key + ".png";
  }
  index["record\tPictures"] = "pictures.json";
}

// The program `icons` draws them from the same solids as the rooms.
void AddIcons(const fs::path& source, Index& index) {
  // Key and name are separate because one drawing serves under several keys, each time both as
  // sprite and as texture.
  auto add = [&](const std::string& key, const std::string& name) {
    index["sprite\t" + key] = index["texture\t" + key] = "items/" + name + ".png";
  };
  for (auto& slots : DefinitionFiles(source, "Slots", "slotitemdefs")) {
    auto text = ReadFile(slots);
    // The closing quote belongs to the search: "Items/Chair" must not be found in
    // "Items/ChairRed". Furniture that no slot names gets no icon.
    for (auto& entry : fs::directory_iterator(source / "furniture"))
      if (auto name = entry.path().stem().string(); text.find("\"Items/" + name + '"') != text.npos) {
        add("Items/" + name, name);
        add("Icons/Rewards/" + name, name);
      }
    auto definition = boost::json::parse(text);
    // A slot also has a white picture, as a texture alone: the slot "Sofa" gets "Items/SofaWhite".
    // Slots without items are passed over.
    for (auto& slot : definition.at("Slots").as_array())
      if (auto name = std::string(slot.at("Id").as_string()) + "White"; !slot.at("Items").as_array().empty())
        index["texture\tItems/" + name] = "items/" + name + ".png";
  }
  // What people hold, and what stands on a stage.
  if (auto props = source / "props"; fs::exists(props))
    for (auto& entry : fs::recursive_directory_iterator(props))
      if (auto name = entry.path().stem().string(); entry.path().extension() == ".xml") add("Items/" + name, name);
  // Clothes and pets, also as rewards.
  for (auto& wardrobe : DefinitionFiles(source, "Wardrobe", "wardrobeitemdefs")) {
    auto definition = boost::json::parse(ReadFile(wardrobe));
    for (auto& each : definition.at("Wardrobes").as_array())
      for (auto& item : each.at("Items").as_array()) {
        auto& content = item.at("Content").as_object();
        // The content of an empty choice, such as no pet, has no Id and so no picture.
        if (!content.contains("Id")) continue;
        std::string name(content.at("Id").as_string());
        // Skins of different heroes may share an Id, so the hero goes into the name: Painter and
        // Coat make "PainterCoatSkin", a pet stays "Cat". The window asks for banners by a full
        // name with "Banner" at its end, so the keys must fit that.
        if (content.contains("Hero")) name = std::string(content.at("Hero").as_string()) + name + "Skin";
        add("Items/" + name + "Banner", name);
        add("Icons/Rewards/" + name, name);
      }
  }
  // Whoever comes to stay is a reward, too.
  auto heroes = boost::json::parse(ReadFile(source / "definitions/Heroes.json"));
  for (auto& hero : heroes.at("Heroes").as_array()) {
    std::string id(hero.at("Id").as_string());
    // Just the key is in small letters; the file keeps the name at the end of the template's path.
    // The letter is taken as unsigned because tolower is undefined for negative values.
    std::ranges::transform(id, id.begin(), [](unsigned char letter) { return std::tolower(letter); });
    add("Icons/Rewards/" + id, fs::path(std::string(hero.at("PreviewTemplate").as_string())).filename().string());
  }
}

// What the packages in the last column of LICENCES.md say of their copyrights and licences.
std::string Notices(const std::string& licences) {
  std::string notices;
  auto add = [&](const std::string& name, const std::string& file) {
    auto text = ReadFile(file);
    // A missing file reads as empty, too. Either ends the whole build, so that no notice is left
    // out unnoticed.
    if (text.empty()) throw std::runtime_error("LICENCES.md names " + name + ", but there is no " + file);
    notices += "======== " + name + " ========\n\n" + text + "\n\n";
  };
  std::istringstream lines(licences);
  bool isTable = false;
  for (std::string line; std::getline(lines, line);) {
    // Looks at isTable as the line before left it. Rows count after the line of dashes, so the
    // heading isn't read as a package, and the first line that is no row ends the table.
    bool isRow = line.starts_with("| ") && isTable;
    isTable = line.starts_with("|--") || isRow;
    auto last = line.rfind(" | ");
    if (!isRow || line.find("none:", last) != line.npos) continue;
    // Cuts out the last column: "| Sound | MIT | liba, libb |" gives "liba, libb", then the
    // packages "liba" and "libb". The row has to end right after its last bar, or that bar is
    // taken for the start of a column.
    std::istringstream packages(line.substr(last + 3, line.rfind(" |") - last - 3));
    for (std::string package; std::getline(packages >> std::ws, package, ',');)
      add(package, "/usr/share/doc/" + package + "/copyright");
  }
  add("Apache License 2.0", "/usr/share/common-licenses/Apache-2.0");  // packages only name it
  return notices;
}

// The order matters: the fonts come last, because they are cut to the texts that the steps before
// have copied and indexed.
void Build(const fs::path& source, const fs::path& target) {
  Index index;
  CopyFiles(source, target, index);
  // Looked for beside the source folder. For a source given as plain "content" that is the working
  // directory.
  if (auto licences = source.parent_path() / "LICENCES.md"; fs::exists(licences)) {
    WriteFile(target / "licences.md", ReadFile(licences));
    WriteFile(target / "notices.txt", Notices(ReadFile(licences)));
    index["text\tLicences"] = "licences.md";
    index["text\tNotices"] = "notices.txt";
  }
  AddPictures(source, index);
  AddIcons(source, index);
  BuildSprites(source / "art", target, index);
  BuildFonts(target, index);

  std::ostringstream text;
  for (auto& [key, path] : index) text << key << '\t' << path << '\n';
  // Written at the very end: if a step throws, the index of the last good run stays as it was. The
  // map sorts the lines, so the same content gives the same file.
  WriteFile(target / "index.txt", text.str());
}

}  // namespace

// The try spans the whole function. A wrong call ends with 2, a failed build with its message and
// 1, and success with 0, which main returns by itself.
int main(int count, char** arguments) try {
  if (count != 3) {
    std::cerr << "usage: content SOURCE TARGET\n";
    return 2;
  }
  Build(arguments[1], arguments[2]);
} catch (const std::exception& error) {
  std::cerr << "content: " << error.what() << '\n';
  return 1;
}
