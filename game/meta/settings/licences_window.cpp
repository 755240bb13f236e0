/*
 * Shows the libraries and their licences, read line by line from the tables of the text asset
 * "Licences"; without that asset the list stays empty.
 */
#include <sstream>

#include "engine/assets/asset.h"
#include "game/binding/lists/collection_binding.h"
#include "game/ui/windows/window.h"

namespace meta {

// A row of the tables in LICENCES.md.
struct LicenceItem : Context {
  std::string Name, Licence;
  LicenceItem(std::string name = {}, std::string licence = {}) : Name(std::move(name)), Licence(std::move(licence)) {}
};
REFLECT(LicenceItem, Context, Name, Licence)

struct LicencesWindow : ui::Window {
  Collection<LicenceItem> Items;

  LicencesWindow() {
    auto text = LoadNow<std::string>("Licences");
    if (!text) return;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
      bool isRule = line.starts_with("|--");
      if (isRule) Items.Remove(Items.Count() - 1);  // what stood above it was the heading
      if (isRule || !line.starts_with("| ")) continue;
      // In "| zlib | Zlib |" middle is 6 and end is 13, which gives "zlib" and "Zlib". A row
      // without a second column finds no middle, and npos is never less than end, so it is left
      // out.
      auto middle = line.find(" | "), end = line.find(" |", middle + 3);
      if (middle < end && end != line.npos)
        Items.Add(std::make_shared<LicenceItem>(line.substr(2, middle - 2), line.substr(middle + 3, end - middle - 3)));
    }
  }
};
REFLECT(LicencesWindow, ui::Window, Items)

}  // namespace meta
