/*
 * Lets content depend on what the window manager has open at the moment of asking.
 */
#include "game/model/restrictions.h"
#include "game/ui/windows/window_manager.h"

// What content asks about the screen.
namespace model {

struct NoWindowsRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return !Get<ui::HistoryWindowManager>().GetCurrentWindow(); }
};
REFLECT(NoWindowsRestrictionDef, RestrictionDef)

struct SpecificScreenRestrictionDef : RestrictionDef {
  std::string ScreenName;
  bool IsPasses() const override {
    auto screen = Get<ui::HistoryWindowManager>().GetCurrentScreen();
    // Without a current screen this fails. The name must match the type of the screen exactly,
    // including case.
    return screen && TypeName(*screen) == ScreenName;
  }
};
REFLECT(SpecificScreenRestrictionDef, RestrictionDef, ScreenName)

}  // namespace model
