/*
 * Lays content out for a server and makes installations from it. Put stores a file packed under
 * the hash of its unpacked text, so equal content lies there once. The list of files is stored the
 * same way, and newest.txt, which is overwritten, says which list counts. Install copies a part of
 * the files and marks them in its own copy of the list.
 */
#include "engine/assets/publish.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "engine/assets/needs.h"
#include "engine/core/codec.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

void Write(const fs::path& path, const std::string& text) {  // whole or not at all: somebody may be fetching it
  fs::create_directories(path.parent_path());
  auto part = path;
  part += "~";
  if (!(std::ofstream(part, std::ios::binary) << text).flush())
    throw std::runtime_error("can't write " + part.string());
  fs::rename(part, path);
}

std::string Read(const fs::path& path) { return ContentFile{"", "", path}.Read(); }

FileList::Entry Put(const std::string& text, const fs::path& server) {
  FileList::Entry entry{FileList::Hash(text), std::ssize(text)};
  if (!fs::exists(server / entry.hash)) Write(server / entry.hash, Gzip(text));
  // Measured on the disk, as the file may have been there already and was then not packed again.
  entry.packed = static_cast<std::int64_t>(fs::file_size(server / entry.hash));
  return entry;
}

}  // namespace

FileList Publish(const std::string& content, const std::string& server) {
  std::vector<std::string> files{"index.txt"};
  auto index = Read(content + "/index.txt");
  for (std::string_view rest = index; !rest.empty(); rest.remove_prefix(rest.find('\n') + 1)) {
    auto line = rest.substr(0, rest.find('\n'));
    files.emplace_back(line.substr(line.rfind('\t') + 1));
  }
  return Publish(content, files, server);
}

FileList Publish(const std::string& content, const std::vector<std::string>& files, const std::string& server) {
  FileList list, newest;
  for (auto& path : files)
    if (auto [entry, isNew] = list.files.try_emplace(path); isNew)
      entry->second = Put(Read(content + "/" + path), server);
  // newest.txt is written last, so whoever reads it finds the list and the files in place. The
  // version is set after that, since a list can't contain its own hash.
  auto entry = newest.files["list.txt"] = Put(list.Write(), server);
  Write(server + "/newest.txt", newest.Write());
  list.version = entry.hash;
  return list;
}

void Install(const std::string& content, FileList list, const std::string& target, const std::string& address) {
  // The labels are looked up in the source content, so the paths found begin with that folder, as
  // the comparison below expects.
  Catalogue::Open(content);
  std::set<std::string> brought;
  for (auto* label : {"installation", "warmupimmediately", "warmupimmediately/firstsession"})
    for (auto& file : FilesNeededFor(label)) brought.insert(file.path);
  fs::remove_all(target);
  for (auto& [path, entry] : list.files) {
    // Files that are not copied stay in the list without the mark, and PathOf then leads to the
    // folder for what is fetched.
    entry.isInstalled = !FileList::IsLarge(path) || brought.contains(content + "/" + path);
    if (!entry.isInstalled) continue;
    fs::create_directories((target / fs::path(path)).parent_path());
    fs::copy_file(content + "/" + path, target / fs::path(path));
  }
  Write(target + "/list.txt", list.Write());
  Write(target + "/server.txt", address);
}

}  // namespace engine
