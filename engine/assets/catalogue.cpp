/*
 * Keeps the index of the content and finds files in it by kind and key, by label or by kind alone.
 * Opening a folder builds a new index aside and then swaps it in under the lock. Lookups hold on
 * to the index they began with and read it without the lock, which works because an index doesn't
 * change once it is current. Paths are stored as the index has them and made complete in the
 * copies handed out.
 */
#include "engine/assets/catalogue.h"

#include <fstream>
#include <iterator>
#include <mutex>
#include <stdexcept>

#include "engine/assets/asset.h"
#include "engine/assets/content_server.h"
#include "engine/assets/needs.h"
#include "engine/core/text.h"

namespace engine {
namespace {

struct Index {
  std::string folder;
  std::shared_ptr<const FileList> list;                // of a server; null without one
  std::vector<ContentFile> files;                      // paths below the folder
  std::unordered_map<std::string, std::size_t> byKey;  // "kind<tab>key"

  ContentFile At(std::size_t place) const {
    auto file = files[place];
    file.path = list ? list->PathOf(file.path, folder) : folder + "/" + file.path;
    return file;
  }
};

std::mutex mutex;
// Empty at first, so that lookups before Open find nothing instead of meeting null.
std::shared_ptr<const Index> current = std::make_shared<Index>();

std::shared_ptr<const Index> Current() {
  std::lock_guard lock(mutex);
  return current;
}

// Labels have other names for two folders.
std::string FolderOf(std::string_view label) {
  // Without a slash the whole label is the first part. "Defs/inappdefs" becomes
  // "definitions/inappdefs".
  auto slash = std::min(label.find('/'), label.size());
  auto first = ToLower(label.substr(0, slash));
  if (first == "defs") first = "definitions";
  else if (first == "localization") first = "words";
  else first = label.substr(0, slash);
  return first + std::string(label.substr(slash));
}

}  // namespace

std::string ContentFile::Read() const {
  ContentServer::Fetch(path);
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  // Opened at its end, the file tells its size. A failed open tells -1, which becomes 0, and the
  // stream stays failed for the check below.
  std::string text(static_cast<std::size_t>(std::max<std::streamoff>(0, file.tellg())), '\0');
  file.seekg(0).read(text.data(), std::ssize(text));
  if (!file) throw std::runtime_error("can't read " + path);
  return text;
}

// If it throws, the index before stays current.
void Catalogue::Open(const std::string& folder) {
  auto index = std::make_shared<Index>();
  index->folder = folder;
  index->list = ContentServer::ListOf(folder);
  auto text =
      ContentFile{"", "", index->list ? index->list->PathOf("index.txt", folder) : folder + "/index.txt"}.Read();
  for (std::string_view rest = text; !rest.empty();) {
    auto end = std::min(rest.find('\n'), rest.size());
    auto line = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    // The first and the last tab. They are the same place with one tab, and both npos with none,
    // so an empty line is refused too.
    auto key = line.find('\t'), path = line.rfind('\t');
    if (key == path || (index->list && !FileList::IsInside(line.substr(path + 1))))
      throw std::runtime_error(folder + "/index.txt: no file in \"" + std::string(line) + "\"");
    // A later line with the same kind and key takes the place of the earlier one here, but both
    // stay in files.
    index->byKey[std::string(line.substr(0, path))] = index->files.size();
    index->files.emplace_back(std::string(line.substr(0, key)), std::string(line.substr(key + 1, path - key - 1)),
                              std::string(line.substr(path + 1)));
  }
  {
    std::lock_guard lock(mutex);
    current = std::move(index);
  }
  // After the swap, or a load in between could bring back something from the old index. Without
  // the lock, as a load holds the lock of the assets while it calls Find, and the opposite order
  // could deadlock.
  detail::ForgetAssets();
}

// The first kind that has the key wins, so the order of kinds matters.
std::optional<ContentFile> Catalogue::Find(std::span<const std::string_view> kinds, std::string_view key) {
  auto index = Current();
  for (auto kind : kinds)
    if (auto found = index->byKey.find(std::string(kind) + '\t' + std::string(key)); found != index->byKey.end())
      return index->At(found->second);
  return std::nullopt;
}

static std::vector<ContentFile> FilesIn(const Index& index, const std::string& folder) {
  std::vector<ContentFile> files;
  for (std::size_t i = 0; i < index.files.size(); ++i) {
    std::string_view path = index.files[i].path;
    if (auto slash = path.rfind('/'); slash != path.npos && path.substr(0, slash) == folder)
      files.push_back(index.At(i));
  }
  return files;
}

std::vector<ContentFile> Catalogue::Files(std::string_view label) {
  auto index = Current();
  auto files = FilesIn(*index, FolderOf(label));
  if (auto list = Find(std::array{std::string_view("label")}, label))
    for (auto& name : NamesIn(list->Read())) {
      // What a name leads to comes first; failing that, it is taken for a folder.
      auto named = FilesOf(name);
      std::ranges::move(named.empty() ? FilesIn(*index, name) : named, std::back_inserter(files));
    }
  return files;
}

std::vector<ContentFile> Catalogue::OfKind(std::string_view kind) {
  auto index = Current();
  std::vector<ContentFile> files;
  for (std::size_t i = 0; i < index->files.size(); ++i)
    if (index->files[i].kind == kind) files.push_back(index->At(i));
  return files;
}

}  // namespace engine
