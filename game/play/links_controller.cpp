#include "game/play/links_controller.h"

#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"

namespace play {

SERVICE(LinksController)

void LinksController::OpenPage(const std::string& page) {
  Open("Site", {}, platform::GetCountryCode(words.CurrentLanguage()) + page);
}

void LinksController::Open(const std::string& link, const std::string& before, const std::string& after) {
  auto address = KeyValueStorage("Links").GetString(link).value_or("");
  if (!address.empty()) browser.Open(before + address + after);
}

}  // namespace play
