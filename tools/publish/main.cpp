// Writes content for a server, and an installation that brings a part of it and fetches the rest.
//
//   publish [--anyway] CONTENT SERVER [INSTALLATION ADDRESS]
#include <filesystem>
#include <iostream>

#include "engine/assets/catalogue.h"
#include "engine/assets/publish.h"
#include "engine/core/codec.h"
#include "tools/publish/given.h"

namespace {

std::string Read(const std::string& path) { return engine::ContentFile{"", "", path}.Read(); }

// What the server has given out and CONTENT lacks. Whoever has it would lose it, also when it only has a new name.
std::map<std::string, std::string> Gone(const std::string& content, const std::string& server) {
  if (!std::filesystem::exists(server + "/newest.txt")) return {};
  Given before, now;
  auto get = [&](const engine::FileList::Entry& entry) { return engine::Gunzip(Read(server + "/" + entry.hash)); };
  auto newest = engine::FileList::Parse(Read(server + "/newest.txt"));
  for (auto& [path, entry] : engine::FileList::Parse(get(newest.files.at("list.txt"))).files)
    before.Add(path, path.starts_with("definitions/") ? get(entry) : "");
  engine::Catalogue::Open(content);
  for (auto* kind : {"definition", "picture"})
    for (auto& file : engine::Catalogue::OfKind(kind))
      now.Add(file.path.substr(content.size() + 1), kind == std::string("picture") ? "" : file.Read());
  return before.MissingIn(now);
}

}  // namespace

int main(int count, char** arguments) try {
  bool isSure = count > 1 && arguments[1] == std::string("--anyway");
  if (isSure) --count, ++arguments;
  if (count != 3 && count != 5) {
    std::cerr << "usage: publish [--anyway] CONTENT SERVER [INSTALLATION ADDRESS]\n";
    return 2;
  }
  if (auto gone = Gone(arguments[1], arguments[2]); !gone.empty() && !isSure) {
    std::cerr << "Players may have what this content lacks, calls otherwise or counts anew, and would lose it:\n";
    for (auto& [name, path] : gone) std::cerr << "  " << name << " (" << path << ")\n";
    std::cerr << "Nothing was published. Put it back, or say publish --anyway.\n";
    return 1;
  }
  auto list = engine::Publish(arguments[1], arguments[2]);
  if (count == 5) engine::Install(arguments[1], std::move(list), arguments[3], arguments[4]);
} catch (const std::exception& error) {
  std::cerr << "publish: " << error.what() << '\n';
  return 1;
}
