/*
 * Keeps the sections of a table sorted by name, whatever order static initialisers register them
 * in, and refuses a name that is taken.
 */
#include "game/model/sections.h"

namespace model {

bool detail::AddSection(std::vector<SectionType>& types, const SectionType& section) {
  auto place = std::ranges::lower_bound(types, std::string_view(section.name), {}, &SectionType::name);
  if (place != types.end() && std::string_view(place->name) == section.name)
    throw std::logic_error("Two sections are called " + std::string(section.name) + ": " + ShortName(*place->type) +
                           " and " + ShortName(*section.type));
  types.insert(place, section);
  return true;
}

}  // namespace model
