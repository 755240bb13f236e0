#pragma once
#include <string>

#include "engine/core/event.h"

namespace foundation {

// Opens web and mail addresses outside the game, and nothing else.
struct WebBrowser {
  engine::Event<> BeforeOpen;  // the game is about to lose the focus
  bool Open(const std::string& url);
};

}  // namespace foundation
