/*
 * Tells the listeners before the device is asked, even if opening then fails.
 */
#include "game/foundation/web_browser.h"

#include "engine/device/device.h"
#include "game/foundation/service.h"

namespace foundation {

SERVICE(WebBrowser)

bool WebBrowser::Open(const std::string& url) {
  BeforeOpen();
  return Device::OpenAddress(url);
}

}  // namespace foundation
