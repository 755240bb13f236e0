#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A file of the game's content. Its key is its path below the folder of its kind, without the ending.
struct ContentFile {
  std::string kind, key, path;  // the path from here

  std::string_view Name() const { return std::string_view(key).substr(key.rfind('/') + 1); }
  std::string Read() const;  // throws when it can't be read
};

// All that can be loaded, from the index that is written when content is built. Any thread.
struct Catalogue {
  // Reads FOLDER/index.txt, a line for each file: kind, key and path, parted by tabs. Called again, all that is loaded
  // from then on comes from the new files.
  static void Open(const std::string& folder);

  static std::optional<ContentFile> Find(std::span<const std::string_view> kinds, std::string_view key);
  // A label names the files directly in one folder: "defs", "defs/inappdefs", "Localization". None for an unknown one.
  static std::vector<ContentFile> Files(std::string_view label);
  static std::vector<ContentFile> OfKind(std::string_view kind);  // "view", "record", "words" …
};

}  // namespace engine
