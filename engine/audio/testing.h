#pragma once
#include <string>

#include "engine/audio/audio.h"

namespace engine {

// Writes down which sounds begin while it lives: "tab star-1 ".
class Listener {
public:
  std::string Take() { return std::exchange(heard, {}); }

private:
  std::string heard;
  Subscription started = Audio::Started().Subscribe([this](const SoundSource& source) {
    auto key = source.Sound.Key();
    heard.append(key.substr(key.rfind('/') + 1)) += ' ';
  });
};

}  // namespace engine
