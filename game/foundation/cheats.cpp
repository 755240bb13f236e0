/*
 * Gathers the rows of the testers' menu and turns them into commands. Each CHEATS calls AddCheats
 * while the program's statics are set up, which stores the row with its maker but does not call
 * it, as services may not be there yet. GetCheats sorts the rows once, on its first call, so a row
 * added later would not show; the makers run anew on every call.
 */
#include "game/foundation/cheats.h"

#include <sstream>

#include "game/foundation/service.h"

namespace foundation {

SERVICE(CheatsData)

namespace {

struct Row {
  Place place;
  std::string name;  // the first text in it
  std::vector<std::string> pages;
  std::vector<Cheat> (*make)();
};
// A static inside the function exists as soon as the first AddCheats needs it, whichever file is
// set up first.
std::vector<Row>& Rows() {
  static std::vector<Row> rows;
  return rows;
}

// A place beside a page is that of the row's own page, which is the first one that it names.
std::vector<Row> InOrder(const std::vector<Row>& rows) {
  std::map<std::string, Place, std::less<>> pages;
  for (auto& row : rows) pages[row.pages[0]];
  std::vector<Placed> ofRows, ofPages;
  for (auto& row : rows) {
    // After("BOTTLE") moves the page if some row has BOTTLE as its first page. After("Skip
    // Tutorial") names no page, so it moves the row instead.
    bool isOfPage = row.place.Neighbour.empty() || pages.contains(row.place.Neighbour);
    if (isOfPage && row.place.Of != Place::Anywhere) pages[row.pages[0]] = row.place;
    ofRows.push_back({row.name, isOfPage ? Place() : row.place});
  }
  for (auto& [name, place] : pages) ofPages.push_back({name, place});
  std::map<std::string_view, std::size_t> order;
  // Numbers the pages 0, 1, 2 in their final order. The keys are views of the names in ofPages,
  // which must stay unchanged while order is used.
  for (auto page : InOrder(ofPages)) order.emplace(ofPages[page].Name, order.size());
  std::vector<Row> sorted;
  for (auto row : InOrder(ofRows)) sorted.push_back(rows[row]);
  // The sort must be stable, as it goes by page alone and has to keep the order just found for the
  // rows within each page.
  std::ranges::stable_sort(sorted, {}, [&](auto& row) { return order.at(row.pages[0]); });
  return sorted;
}

}  // namespace

bool AddCheats(Place place, const std::string& tags, std::string_view source, std::vector<Cheat> (*make)()) {
  // The source is the text of the macro's arguments, so {"+5 Cups", …} gives +5 Cups. Without a
  // quote, npos + 1 wraps to 0 and the whole text becomes the name.
  auto start = source.find('"') + 1;
  auto& added = Rows().emplace_back(place, std::string(source.substr(start, source.find('"', start) - start)));
  added.make = make;
  std::istringstream all(tags);
  for (std::string tag; std::getline(all, tag, '|');) added.pages.push_back(tag);
  return true;
}

std::vector<Cheat> GetCheats() {
  static const auto rows = InOrder(Rows());
  std::vector<Cheat> all;
  for (auto& row : rows) {
    // A maker throws before any of its commands are added, so a broken feature loses its own row
    // and the others still appear.
    try {
      for (auto& cheat : row.make()) {
        cheat.Tags = row.pages;
        all.push_back(std::move(cheat));
      }
    } catch (...) {
      LogCurrentException("The commands of " + row.pages[0]);
    }
  }
  return all;
}

}  // namespace foundation
