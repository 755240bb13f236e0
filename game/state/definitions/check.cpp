/*
 * Looks for faults in the definition files and logs them. Calls of CheckIds fill a table first,
 * through the statics of CHECK_IDS. CheckDefinitions then parses the files and collects the ids
 * that their lists offer, and only after that a Check walks each text beside the type of its
 * section, since an id may stand in a file that is read later. A file that can't be parsed is
 * logged and has no part in the second pass.
 */
#include <set>

#include "engine/assets/catalogue.h"
#include "engine/assets/needs.h"
#include "game/state/definitions/definitions.h"

namespace state {
namespace {

// Holds bare pointers, so the texts must live as long as the table, as literals do.
struct Ids {
  const char *member, *section, *list;
};
// A static inside the function exists at the first call, whichever source file has its statics
// initialized first.
std::vector<Ids>& AllIds() {
  static std::vector<Ids> all;
  return all;
}

// Walks the text beside the type that it fills: only the text knows its lines. It was parsed before, so it is sound.
class Check {
public:
  using Names = std::set<std::string, std::less<>>;
  using Known = std::map<std::string, Names, std::less<>>;
  // Keeps references and a view, no copies: all four arguments must outlive the object.
  Check(const std::string& file, std::string_view text, const Known& known, const Names& folders)
      : file(file), text(text), known(known), folders(folders) {}

  // Goes down type and text in step. Where the bracket fits the type, the parts are checked one by
  // one and get their own lines. Where it doesn't, as with the number 5 for a Pointer, Leaf tries
  // the value as a whole. The name goes unchanged through optionals, lists and maps, so each id in
  // a list is looked up like a single one.
  void Value(const ValueType& type, std::size_t at, std::string_view name) {
    at = SkipSpace(at);
    switch (type.kind) {
      case ValueType::Optional: return Value(*static_cast<const OptionalType&>(type).item, at, name);
      case ValueType::Record:
        if (text[at] == '{' && type.Info()) return Fields(*type.Info(), at);
        break;
      case ValueType::Pointer:
        if (text[at] == '{' && type.Info()) return Object(*type.Info(), at);
        break;
      case ValueType::List:
        if (text[at] == '[') return List(*static_cast<const ListType&>(type).item, at, name);
        break;
      case ValueType::Map:
        if (text[at] != '{') break;
        for (auto& member : Members(at)) Value(*static_cast<const MapType&>(type).item, member.value, name);
        return;
      default: break;
    }
    Leaf(type, at, name);
  }

private:
  // Both are places in the text: at is the opening quote of the name, value the first letter of
  // the value.
  struct Member {
    std::string name;
    std::size_t at, value;
  };

  void Report(std::size_t at, const std::string& what) const {
    auto line = 1 + std::ranges::count(text.substr(0, at), '\n');
    Console::Error(file + ":" + std::to_string(line) + ": " + what);
  }

  // At the end of the text this gives its size instead of npos, which is the larger of the two.
  std::size_t SkipSpace(std::size_t at) const { return std::min(text.find_first_not_of(" \t\r\n", at), text.size()); }
  // Starts at the opening quote and ends behind the closing one. A backslash takes the next letter
  // with it: in "a\"b" the quote at 3 is stepped over, the one at 5 ends the loop, and the result
  // is 6.
  std::size_t SkipText(std::size_t at) const {
    while (text[++at] != '"') at += text[at] == '\\';
    return at + 1;
  }
  std::size_t Skip(std::size_t at) const {  // to the end of the value
    if (text[at] == '"') return SkipText(at);
    if (text[at] != '{' && text[at] != '[') return std::min(text.find_first_of(",]} \t\r\n", at), text.size());
    // Both sorts of bracket share one depth, which is enough in a sound text. Strings are skipped
    // whole, so that brackets inside them don't count.
    for (int depth = 0;;) {
      if (text[at] == '"') {
        at = SkipText(at);
        continue;
      }
      depth += text[at] == '{' || text[at] == '[';
      depth -= text[at] == '}' || text[at] == ']';
      ++at;
      if (depth == 0) return at;
    }
  }
  // The parser resolves the escapes; the raw letters would not compare with names and ids.
  std::string Text(std::size_t at) const {
    return std::string(ParseJson(text.substr(at, SkipText(at) - at)).get_string());
  }

  std::vector<std::size_t> Items(std::size_t at) const {
    std::vector<std::size_t> items;
    // The comparison adds 1 for a comma and 0 before the closing bracket, so empty lists and last
    // items need no case of their own.
    for (at = SkipSpace(at + 1); text[at] != ']'; at = SkipSpace(at + (text[at] == ','))) {
      items.push_back(at);
      at = SkipSpace(Skip(at));
    }
    return items;
  }
  std::vector<Member> Members(std::size_t at) const {
    std::vector<Member> members;
    for (at = SkipSpace(at + 1); text[at] != '}'; at = SkipSpace(at + (text[at] == ','))) {
      // From the inside out: behind the name, on to the colon, past it, on to the value.
      auto value = SkipSpace(SkipSpace(SkipText(at)) + 1);
      members.emplace_back(Text(at), at, value);
      at = SkipSpace(Skip(value));
    }
    return members;
  }

  void Fields(const TypeInfo& type, std::size_t at) {
    for (auto& member : Members(at)) {
      // A table for one type goes before the general one: with an entry "RodDef.Dye" that name is
      // passed on, otherwise "Dye".
      auto own = std::string(type.name) + "." + member.name;
      if (auto* field = type.FindField(member.name))
        Value(*field->type, member.value, known.contains(own) ? own : member.name);
      else if (member.name != "$Type" && member.name != "$After")
        Report(member.at, std::string(type.name) + " has no " + member.name);
    }
  }

  // A type with a make is checked as it is. For others "$Type" must name the kind, and it may
  // stand behind other members, so it is looked for before any field is checked. One that is no
  // text is passed over and ends in the last report.
  void Object(const TypeInfo& type, std::size_t at) {
    if (type.make) return Fields(type, at);
    for (auto& member : Members(at)) {
      if (member.name != "$Type" || text[member.value] != '"') continue;
      auto name = Text(member.value);
      if (auto* kind = type.FindKind(name)) return Fields(*kind, at);
      return Report(member.at, "there is no " + std::string(type.name) + " " + name);
    }
    Report(at, "expected a \"$Type\" of " + std::string(type.name));
  }

  // Ids have to differ within one list only; a list inside an item gets a set of its own. Ids that
  // are not texts are not compared.
  void List(const ValueType& item, std::size_t at, std::string_view name) {
    std::set<std::string> ids;
    for (auto place : Items(at)) {
      Value(item, place, name);
      if (text[place] != '{') continue;
      for (auto& member : Members(place))
        if (member.name == "Id" && text[member.value] == '"' && !ids.insert(Text(member.value)).second)
          Report(member.at, "there are two " + Text(member.value));
    }
  }

  // Tries the value on an object made for this and thrown away; the message of the exception
  // becomes the report. A value that doesn't fit is not looked up as an id as well.
  void Leaf(const ValueType& type, std::size_t at, std::string_view name) {
    auto value = ParseJson(text.substr(at, Skip(at) - at));
    try {
      if (auto room = type.New()) FillValue(type, room.get(), value);
    } catch (const std::exception& error) {
      return Report(at, std::string(name) + ": " + error.what());
    }
    // An empty text names nothing, so it is no unknown id.
    if (!value.is_string() || value.get_string().empty()) return;
    std::string_view said(value.get_string().data(), value.get_string().size());
    auto ids = known.find(name);
    if ((ids != known.end() && !ids->second.contains(said)) || IsMissing(said))
      Report(at, std::string(name) + ": there is no " + std::string(said));
  }
  // Views, drawings and scenes are named with their folder; other names with a slash are paths on the screen.
  bool IsMissing(std::string_view key) const {
    // A key is missing only if its first part is a known folder and it is neither a folder itself
    // nor has files.
    auto slash = key.find('/');
    return slash != key.npos && folders.contains(key.substr(0, slash)) && !folders.contains(key) &&
           engine::FilesOf(key).empty();
  }

  const std::string& file;
  std::string_view text;
  const Known& known;
  const Names& folders;
};

// What is in a list: "Slots.Items" are the items of all slots.
void Collect(const Json& in, std::string_view list, Check::Names& ids) {
  // Takes one step of the path and leaves the rest to a call for each item. Without a dot, substr
  // gets npos and gives the whole name. A list that isn't there adds nothing.
  auto dot = list.find('.');
  auto* items = FindMember(in, list.substr(0, dot));
  auto add = [&](const Json& item, const std::string& id) {
    if (dot == list.npos) ids.insert(id);
    else Collect(item, list.substr(dot + 1), ids);
  };
  if (items && items->is_array())
    for (auto& item : items->get_array()) add(item, ReadMember<std::string>(item, "Id"));
  if (items && items->is_object())
    for (auto& [id, item] : items->get_object()) add(item, id);
}

// What stands in a list of another file, too: a copy that still has the old name. Parts that only add to lists of the
// item with their name are no copies.
void FindCopies(const std::string& path, const std::string& section, const Json& document,
                std::map<std::string, std::string>& all) {
  for (auto& [list, items] : document.get_object()) {
    if (!items.is_array()) continue;
    for (auto& item : items.get_array()) {
      auto* id = item.is_object() ? FindMember(item, "Id") : nullptr;
      if (!id || !id->is_string()) continue;
      bool isPart = std::ranges::all_of(item.get_object(),
                                        [](auto& member) { return member.key() == "Id" || member.value().is_array(); });
      std::string name(id->get_string());
      // An existing entry stays, so first->second is the file that had the name first. Copies
      // within one file are left to Check::List.
      auto [first, isNew] = all.emplace(section + "." + std::string(list) + "." + name, path);
      if (!isPart && !isNew && first->second != path)
        Console::Error(path + ": there are two " + name + ", the other one in " + first->second);
    }
  }
}

// The section that a file belongs to.
std::string_view SectionOf(const ContentFile& file) {
  // "Defs/Shop" gives "Shop"; for "Defs/inappdefs/More" the folder decides. A key without a slash
  // stays whole, because npos + 1 is 0.
  auto name = std::string_view(file.key).substr(file.key.find('/') + 1);  // behind "Defs/"
  auto slash = name.find('/');
  if (slash == name.npos) return name;
  for (auto& files : model::SectionFiles::All())
    if (files.Folder == name.substr(0, slash)) return files.Section;
  return "";  // the feature that reads it knows
}

}  // namespace

// The result only gives CHECK_IDS something to initialize its static with.
bool CheckIds(const char* member, const char* section, const char* list) {
  AllIds().emplace_back(member, section, list);
  return true;
}

void CheckDefinitions() {
  struct File {
    std::string path, text;
    std::string section;
  };
  std::vector<File> files;
  Check::Known known;
  // Makes an empty entry for each member. Without it, a member whose lists hold no ids would look
  // like one that names nothing, and its values would pass.
  for (auto& ids : AllIds()) known[ids.member];
  std::map<std::string, std::string> listed;  // where each item stands
  for (auto& file : Catalogue::OfKind("definition")) try {
      std::string section(SectionOf(file));
      bool isEdition = section.empty();  // it has a file for each section, and may replace what is there
      if (isEdition) section = file.Name();
      auto text = file.Read();
      auto document = ParseJson(text);
      if (!document.is_object()) throw std::runtime_error("expected an object");
      // An edition may repeat items, so it is not searched for copies, but its ids count below.
      if (!isEdition) FindCopies(file.path, section, document, listed);
      for (auto& ids : AllIds())
        if (section == ids.section) Collect(document, ids.list, known[ids.member]);
      files.emplace_back(file.path, std::move(text), std::move(section));
    } catch (const std::exception& error) {
      Console::Error(file.path + ": " + error.what());
    }

  Check::Names folders;
  // Each key adds all folders above it: "a/b/c" gives "a" and "a/b".
  for (auto* kind : {"view", "sprite", "picture", "play"})
    for (auto& file : Catalogue::OfKind(kind))
      for (auto slash = file.key.find('/'); slash != file.key.npos; slash = file.key.find('/', slash + 1))
        folders.insert(file.key.substr(0, slash));

  auto& sections = model::SectionTypes<model::GameDef>();
  for (auto& file : files) {
    auto section = std::ranges::find(sections, file.section, [](auto& type) { return std::string_view(type.name); });
    if (section == sections.end()) Console::Error(file.path + ": there is no section " + file.section);
    else Check(file.path, file.text, known, folders).Value(*section->value, 0, file.section);
  }
}

}  // namespace state
