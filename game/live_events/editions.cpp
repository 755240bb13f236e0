/*
 * Adds the definitions of event editions to the game's own. Editions are registered in a lineup;
 * PatchEditions later works out the tags of each, from remote config or the shipped number, and
 * turns the files under each tag into patchers for their sections.
 */
#include "game/live_events/editions.h"

#include <charconv>
#include <sstream>

#include "engine/assets/catalogue.h"
#include "engine/core/format.h"
#include "game/state/definitions/definitions.h"
#include "game/state/definitions/remote.h"

namespace live_events {
namespace {

foundation::Lineup<EventEditions>& Listed() {
  // Made at the first call, so AddEditions also works while static objects elsewhere are still
  // being created.
  static foundation::Lineup<EventEditions> listed;
  return listed;
}

std::optional<int> Number(const std::optional<std::string>& text) {
  int number = 0;
  if (!text) return std::nullopt;
  auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), number);
  // The whole text must be a number that fits an int: "12" passes, while "12a" or " 12" gives
  // nothing.
  return error == std::errc() && end == text->data() + text->size() ? std::optional(number) : std::nullopt;
}

std::vector<std::string> TagsOf(const EventEditions& editions) {
  constexpr std::int64_t Most = 100;
  auto& remote = Get<state::RemoteConfigService>();
  std::string key = "_events_" + std::string(editions.Key);
  std::vector<std::string> tags;
  if (editions.Tag.empty()) {
    // Without a pattern the config lists the tags: "spring, summer ,autumn" gives three, with the
    // spaces around them removed.
    std::istringstream words(remote.GetValue(key).value_or(""));
    for (std::string tag; std::getline(words >> std::ws, tag, ',');) {
      tag.erase(tag.find_last_not_of(' ') + 1);
      tags.push_back(tag);
    }
  } else if (auto from = Number(remote.GetValue(key + "_min_version")),
             to = Number(remote.GetValue(key + "_max_version"));
             from && to) {
    // Both ends count, up to 101 versions: 5 to 300 gives 5 to 105. The 64-bit type keeps the sum
    // and the counter from overflowing near the top of int. A minimum above the maximum gives no
    // tags, and Shipped isn't used then.
    for (std::int64_t version = *from; version <= std::min<std::int64_t>(*to, *from + Most); ++version)
      tags.push_back(Format(editions.Tag, version));
  } else if (editions.Shipped) {
    tags.push_back(Format(editions.Tag, editions.Shipped));
  }
  // An empty tag would ask for the files of "defs/" itself.
  std::erase(tags, "");
  return tags;
}

// How a section takes in what is added to it; most do it plainly.
const model::SectionFiles& MergerOf(const std::string& section) {
  auto& all = model::SectionFiles::All();
  if (auto own = std::ranges::find(all, section, &model::SectionFiles::Section); own != all.end()) return *own;
  // References into a std::map stay valid as it grows, so the returned merger can be kept.
  static std::map<std::string, model::SectionFiles> plain;
  auto entry = plain.try_emplace(section).first;
  entry->second.Section = entry->first;
  return entry->second;
}

}  // namespace

bool AddEditions(const EventEditions& editions) { return Listed().Add(editions.Key, editions.Place, editions); }

void PatchEditions(state::Definitions& definitions) {
  for (auto& editions : Listed().All())
    for (auto& tag : TagsOf(editions))
      for (auto& file : Catalogue::Files("defs/" + tag)) try {
          auto document = std::make_shared<const Json>(ParseJson(file.Read()));
          definitions.AddPatcher(state::MakePatcher(MergerOf(std::string(file.Name())), std::move(document)));
        } catch (...) {
          // A file that can't be read or parsed is logged, and the loop goes on with the next.
          LogCurrentException(file.path);
        }
}

}  // namespace live_events
