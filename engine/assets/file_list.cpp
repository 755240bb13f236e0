/*
 * Reads and writes the list of a version's files as text, a line each with tabs between path,
 * size, packed size and hash, and derives where a file lies. Parse throws at the first line with a
 * wrong path, size or hash, so a caller gets a whole list or none. What Write gives can be read by
 * Parse again.
 */
#include "engine/assets/file_list.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <stdexcept>
#include <vector>

#include "engine/core/codec.h"

namespace engine {
namespace {

constexpr std::string_view Head = "version";

std::vector<std::string_view> Split(std::string_view line) {
  std::vector<std::string_view> parts;
  // An empty line still yields one empty part, so parts[0] exists in Parse.
  for (std::size_t from = 0, to = 0; to != line.npos; from = to + 1) {
    to = line.find('\t', from);
    parts.push_back(line.substr(from, to - from));
  }
  return parts;
}

std::int64_t ToBytes(std::string_view text) {
  // This is 256 MiB. The text must be a number to its end, so "10x" is refused as well as "-1".
  constexpr std::int64_t most = 256 << 20;
  std::int64_t bytes = -1;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bytes);
  if (error != std::errc() || end != text.data() + text.size() || bytes < 0 || bytes > most)
    throw std::runtime_error("no file has " + std::string(text) + " bytes");
  return bytes;
}

std::string ToHash(std::string_view text) {
  if (text.size() != 32 || text.find_first_not_of("0123456789abcdef") != text.npos)
    throw std::runtime_error("this is no hash: " + std::string(text.substr(0, 40)));
  return std::string(text);
}

}  // namespace

FileList FileList::Parse(std::string_view text) {
  FileList list;
  if (!text.ends_with('\n')) throw std::runtime_error("the list is cut off");
  while (!text.empty()) {
    auto parts = Split(text.substr(0, text.find('\n')));
    text.remove_prefix(text.find('\n') + 1);
    // A file named version is not mistaken for this line, since files have four parts or more.
    if (parts[0] == Head && parts.size() == 3) {
      list.version = ToHash(parts[1]);
      list.installation = parts[2];
      continue;
    }
    if (!IsInside(parts[0])) throw std::runtime_error("the list leads out of its folder: " + std::string(parts[0]));
    if (parts.size() < 4) throw std::runtime_error("the list has no hash for \"" + std::string(parts[0]) + "\"");
    Entry entry{ToHash(parts[3]), ToBytes(parts[1]), ToBytes(parts[2]), parts.size() > 4};
    if (!list.files.emplace(parts[0], std::move(entry)).second)
      throw std::runtime_error("the list names " + std::string(parts[0]) + " twice");
  }
  return list;
}

std::string FileList::Write() const {
  std::string text;
  if (!version.empty()) text = std::string(Head) + '\t' + version + '\t' + installation + '\n';
  // Sorted because Publish hashes this text and an unordered map has no fixed order: equal files
  // must give an equal hash.
  for (auto& [path, entry] : std::map(files.begin(), files.end()))
    text += path + '\t' + std::to_string(entry.size) + '\t' + std::to_string(entry.packed) + '\t' + entry.hash +
            (entry.isInstalled ? "\tinstalled\n" : "\n");
  return text;
}

std::string FileList::Entry::Name(std::string_view path) const {
  // Takes what follows the last slash, and of that the last 60 characters. Without a slash rfind +
  // 1 is 0, so a path of 70 characters is then cut at 10.
  std::string name(
      path.substr(std::max<std::size_t>(path.rfind('/') + 1, path.size() - std::min<std::size_t>(path.size(), 60))));
  std::ranges::replace_if(name, [](unsigned char c) { return !std::isalnum(c) && c != '.'; }, '-');
  return hash + "." + name;
}

std::string FileList::PathOf(const std::string& path, const std::string& installed) const {
  auto file = files.find(path);
  // What the list does not know is looked for in the installation too.
  if (file == files.end() || file->second.isInstalled) return installed + "/" + path;
  return kept + "/" + file->second.Name(path);
}

bool FileList::IsInside(std::string_view path) {
  // The added slashes let the search find ".." at either end, as in "../a" and "a/..", while a
  // name like "a..b" passes.
  return !path.empty() && path[0] != '/' && ("/" + std::string(path) + "/").find("/../") == std::string::npos;
}

std::string FileList::Hash(std::string_view content) { return Md5(content); }

bool FileList::IsLarge(std::string_view path) {
  constexpr std::string_view endings[] = {".png", ".ogg", ".picture", ".mjpeg"};
  return path.starts_with("pages/") || path.starts_with("fonts/Signs/") ||
         std::ranges::any_of(endings, [&](auto end) { return path.ends_with(end); });
}

}  // namespace engine
