/*
 * Opens outside pages in the browser, at addresses built from the "Links." release settings.
 */
#include "game/play/links_controller.h"

#include "game/foundation/service.h"
#include "game/platform/release_settings.h"

namespace play {

SERVICE(LinksController)

bool LinksController::HasSite() { return !platform::ReleaseSetting("Links.Site").empty(); }
bool LinksController::HasStore() { return !platform::ReleaseSetting("Links.Store").empty(); }

void LinksController::OpenPage(const std::string& page) {
  // For a country code "de" and the page "/termofuse", "de/termofuse" follows the address of the
  // site.
  Open("Site", {}, platform::GetCountryCode(words.CurrentLanguage()) + page);
}

void LinksController::Open(const std::string& link, const std::string& before, const std::string& after) {
  auto address = platform::ReleaseSetting("Links." + link);
  if (!address.empty()) browser.Open(before + address + after);
}

}  // namespace play
