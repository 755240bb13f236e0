/*
 * Sends the player back from a daily picture to the daily page, opened at that picture's day.
 */
#include "game/library/daily/daily_game_mode.h"

#include "game/library/daily/daily_page.h"

namespace library {

PineConfigurator PineDailyGameMode::WayBack(bool hasCounted) {
  return [day = level.GetDate()](PineWindowModel& window) {
    window.SetCurrentPage(PinePageType::Daily, std::make_unique<PineDailyPageModel>(day));
  };
}

}  // namespace library
