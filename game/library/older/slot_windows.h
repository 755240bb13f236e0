#pragma once
#include "game/model/levels.h"
#include "game/ui/windows/window.h"

// Small windows about pictures that were drawn by lot.
namespace library {

struct PineNoNextLevelWindow : ui::Window {};

// A picture was drawn while all slots were full: three questions about it, each with a view of its own.
struct PineReplacementWindow : ui::Window {
  const std::string Preview;
  Event<bool> Answered;  // by a button
  Event<> Closed;        // whichever way

  PineReplacementWindow(const std::string& name, const model::LevelDef& shown)
      : Window("UI/" + name + "/" + name), Preview(shown.GetPreview()) {}
  void OnYesButtonClick() { Answer(true); }
  void OnNoButtonClick() { Answer(false); }

protected:
  void Dispose() override { Closed(); }

private:
  void Answer(bool isYes);
};

}  // namespace library
