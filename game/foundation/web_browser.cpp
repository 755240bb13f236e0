#include "game/foundation/web_browser.h"

#include "engine/device/device.h"

namespace foundation {

bool WebBrowser::Open(const std::string& url) {
  BeforeOpen();
  return Device::OpenAddress(url);
}

}  // namespace foundation
