/*
 * Finds the files that something needs by following the names in their texts. FilesNeededFor
 * starts with a key or label, reads the texts of those kinds that have a reader and adds the files
 * of the names found, until nothing new turns up. A name that is no key simply brings no file.
 */
#include "engine/assets/needs.h"

#include <map>
#include <set>

namespace engine {
namespace {

auto& Readers() {
  // Made at the first call, so AddNames works while other static variables are still being set up.
  static std::map<std::string, std::vector<std::string> (*)(std::string_view), std::less<>> readers{
      {"view", &NamesIn}, {"clip", &NamesIn}, {"record", &NamesIn}, {"material", &NamesIn}};
  return readers;
}

// Records without a folder list all that the game has. Objects of views may be called like them: "Pictures".
bool IsListOfAll(const ContentFile& file) { return file.kind == "record" && file.key.find('/') == file.key.npos; }

}  // namespace

bool AddNames(std::string_view kind, std::vector<std::string> (*namesIn)(std::string_view text)) {
  return Readers().emplace(kind, namesIn).second;
}

std::vector<ContentFile> FilesOf(std::string_view key) {
  constexpr std::string_view kinds[] = {"view",   "sprite", "texture", "sound",    "picture", "clip",
                                        "record", "film",   "play",    "material", "font"};
  std::vector<ContentFile> files;
  for (auto& kind : kinds)
    if (auto file = Catalogue::Find({&kind, 1}, key)) files.push_back(std::move(*file));
  return files;
}

std::vector<ContentFile> FilesNeededFor(std::string_view keyOrLabel) {
  auto files = Catalogue::Files(keyOrLabel);
  std::set<std::string> keys;
  auto add = [&](std::string_view key) {
    // Taking a key once keeps views that name each other from going round for ever.
    if (keys.emplace(key).second) std::ranges::move(FilesOf(key), std::back_inserter(files));
  };
  add(keyOrLabel);
  // The list grows during the loop, so the loop goes by index and asks for the length anew.
  for (std::size_t i = 0; i < files.size(); ++i)
    if (auto reader = Readers().find(files[i].kind); reader != Readers().end() && !IsListOfAll(files[i]))
      for (auto& key : reader->second(files[i].Read())) add(key);
  return files;
}

std::vector<std::string> NamesIn(std::string_view text) {
  std::vector<std::string> names;
  for (;;) {
    // A last mark without a partner ends the search.
    auto from = text.find('"'), to = from == text.npos ? from : text.find('"', from + 1);
    if (to == text.npos) return names;
    names.emplace_back(text.substr(from + 1, to - from - 1));
    text.remove_prefix(to + 1);
  }
}

}  // namespace engine
