#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

namespace engine {

// All files of one version of the content, by their paths from its folder.
struct FileList {
  struct Entry {
    std::string hash;
    std::int64_t size = 0, packed = 0;  // in bytes; packed as it lies on a server
    bool isInstalled = false;           // with the same content

    // Under which it is kept when it has come: versions never mix, and no name from afar leads to another folder.
    std::string Name(std::string_view path) const;
  };
  std::string kept;          // the folder for what comes
  std::string version;       // the hash of the list as the server has it
  std::string installation;  // the version with which a newer one was taken in; empty for that which is installed
  std::unordered_map<std::string, Entry> files;

  // A line for each file, behind one that names both versions if there is one. Throws when a list is cut off or says
  // what can't be.
  static FileList Parse(std::string_view text);
  std::string Write() const;

  std::string PathOf(const std::string& path, const std::string& installed) const;

  static bool IsInside(std::string_view path);        // else it leads out of its folder
  static std::string Hash(std::string_view content);  // 32 hexadecimal digits
  // Pictures, sounds and rare signs are fetched when they are needed. Texts, and the fonts they are written in, come
  // with the list.
  static bool IsLarge(std::string_view path);
};

}  // namespace engine
