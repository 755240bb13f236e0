#pragma once
#include "engine/scene/component.h"

namespace library {

// On what lies behind all pages, where the game has no other home: the library is there whenever no other page is.
struct LibraryIsHome : Component {
  void OnWake() override;
  void OnStart() override;

private:
  Task<> Open();
};

}  // namespace library
