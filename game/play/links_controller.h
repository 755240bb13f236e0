#pragma once
#include "game/foundation/web_browser.h"
#include "game/platform/localization.h"

namespace play {

// Pages outside the game. Their addresses are settings: "Links.Site" ends in a slash. What has none opens nothing, and
// there is no button for it.
class LinksController {
public:
  LinksController(platform::LocalizationService& words, foundation::WebBrowser& browser)
      : words(words), browser(browser) {}

  static bool HasSite();
  static bool HasStore();

  void OpenTermsOfUse() { OpenPage("/termofuse"); }
  void OpenPrivacyPolicy() { OpenPage("/privacyPolicy"); }
  void MailFeedback() { Open("Mail", "mailto:"); }
  void OpenStore() { Open("Store"); }
  void OpenSteamPage() {
    Open("DesktopStore", {},
         "?utm_source=mobile&utm_campaign=launch&utm_medium=ingamenotification&utm_content=android");
  }

private:
  void OpenPage(const std::string& page);  // in the player's language
  void Open(const std::string& link, const std::string& before = {}, const std::string& after = {});
  platform::LocalizationService& words;
  foundation::WebBrowser& browser;
};

}  // namespace play
