#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files below one data folder. Any thread. They are named by their path from there, as "LevelSaves/12/Image"; a
// path that leads out of the folder is refused, also through a link. Whatever fails is logged and answered, never
// thrown. Names that end in ~ belong to files that are just being written.
struct Files {
  static bool Open(const std::filesystem::path& folder);  // before other threads use it
  static const std::filesystem::path& Folder();
  // Until this program ends, no other one may have the folder: what the one writes, the other would overwrite with what
  // it knows. False: another one has it. One that takes no file can be had by all.
  static bool TakeFolder(const std::filesystem::path& folder);

  // Empty when the file is not there.
  static std::optional<std::string> ReadText(std::string_view path);  // without a byte-order mark
  static std::optional<std::string> ReadBytes(std::string_view path);
  static bool Write(std::string_view path, std::string_view content);  // whole or not at all; makes missing folders
  static bool Append(std::string_view path, std::string_view content);

  static std::vector<std::string> List(std::string_view folder);  // names of the files right in it, sorted
  static bool Exists(std::string_view path);
  static bool Delete(std::string_view path);  // one that is not there is no failure
  static bool DeleteFolder(std::string_view path);
  static std::int64_t FreeSpace();  // in bytes; 0 when unknown
};

}  // namespace engine
