#include "game/story/plays/play.h"

#include <cctype>
#include <sstream>

#include "engine/assets/asset.h"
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

}  // namespace story
