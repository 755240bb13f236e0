#pragma once
#include <filesystem>
#include <fstream>
#include <map>
#include <string>
#include <vector>

namespace fs = std::filesystem;

// What the game finds, as "kind<tab>key", and in which file.
using Index = std::map<std::string, std::string>;

inline std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// Whole or not at all, and untouched when it says the same.
inline void WriteFile(const fs::path& path, const std::string& text) {
  if (fs::exists(path) && fs::file_size(path) == text.size() && ReadFile(path) == text) return;
  fs::create_directories(path.parent_path());
  auto part = path;
  part += ".part";
  std::ofstream(part, std::ios::binary) << text;
  fs::rename(part, path);
}

inline bool IsNewer(const fs::path& source, const fs::path& target) {
  return fs::exists(source) && (!fs::exists(target) || fs::last_write_time(source) > fs::last_write_time(target));
}

// A section of the definitions, and the files of the folder that completes it.
inline std::vector<fs::path> DefinitionFiles(const fs::path& content, const char* section, const char* folder) {
  std::vector<fs::path> files;
  if (auto file = content / "definitions" / (std::string(section) + ".json"); fs::exists(file)) files.push_back(file);
  if (auto more = content / "definitions" / folder; fs::exists(more))
    for (auto& entry : fs::directory_iterator(more)) files.push_back(entry.path());
  return files;
}

// The key of a file: its path below the folder of its kind, without the ending.
inline std::string KeyOf(const fs::path& file, const fs::path& folder) {
  return file.lexically_relative(folder).replace_extension().generic_string();
}
