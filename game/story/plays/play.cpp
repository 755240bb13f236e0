#include "game/story/plays/play.h"

#include <cctype>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/assets/needs.h"
#include "game/story/plays/play_reader.h"

namespace story {

Staging Stage(const Play& play, Node* room) { return PlayReader(play, room).Read(); }

static const bool loads = AddLoader<Play>({"play"}, [](const ContentFile& file) {
  auto play = std::make_shared<Play>();
  play->Name = file.Name();
  play->File = file.path;
  std::istringstream in(file.Read());
  for (std::string line; std::getline(in, line);) {
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
    play->Lines.push_back(line);
  }
  if (play->Lines.empty()) throw std::runtime_error(file.path + " is empty");
  play->Location = play->Lines[0].substr(0, play->Lines[0].find(','));
  return play;
});

// A play calls its room, its people, and what they hold and hear by a single word each.
static std::vector<std::string> NamesInPlay(std::string_view text) {
  std::vector<std::string> names;
  std::istringstream lines{std::string(text)};
  for (std::string line; std::getline(lines, line);) {
    if (!names.empty() && !line.starts_with('>')) continue;  // the first one says where it is, and who is there
    std::ranges::replace_if(line, [](char c) { return c == ',' || c == '.' || c == '='; }, ' ');
    std::istringstream words(line);
    for (std::string word, before; words >> word; before = word)
      if (before == "sound") names.push_back("Scenes/" + word);
      else
        for (auto* folder : {"Rooms/", "People/", "Props/", "Items/", ""}) names.push_back(folder + word);
  }
  return names;
}
static const bool named = engine::AddNames("play", &NamesInPlay);

}  // namespace story
