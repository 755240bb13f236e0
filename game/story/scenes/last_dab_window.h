#pragma once
#include "game/ui/windows/window.h"

namespace story {

// Picture thirty-one lacks one dab, and nobody in the story dares to set it: the player does.
struct LastDabWindow : ui::Window {
  Property<bool> IsPainted;

  bool OnBackButtonClick() override { return true; }  // nobody else will do it
  void OnPatchClick();

private:
  engine::Task<> Dry();
};

}  // namespace story
