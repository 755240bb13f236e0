#include "game/model/sections.h"

namespace model {

bool detail::AddSection(std::vector<SectionType>& types, const SectionType& section) {
  for (auto& other : types)
    if (std::string_view(other.name) == section.name)
      throw std::logic_error("Two sections are called " + std::string(section.name) + ": " + ShortName(*other.type) +
                             " and " + ShortName(*section.type));
  auto order = [](const SectionType& type) { return std::pair(type.place, std::string_view(type.name)); };
  types.insert(std::ranges::upper_bound(types, order(section), {}, order), section);
  return true;
}

}  // namespace model
