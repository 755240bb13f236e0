/*
 * Fills the cheat menu with entries about the device, country, language and cache. An entry pairs
 * a name with an action, which asks a service through Get and then shows the answer with Say,
 * writes it to the console or changes a setting. Rows of like entries, such as cache sizes, come
 * from CheatsFor, which turns each value of a list into an entry. The values themselves live in
 * the services and storages, so nothing is remembered here between two cheats.
 */
#include "game/foundation/cheats.h"

#include "engine/assets/asset.h"
#include "engine/assets/content_server.h"
#include "engine/core/text.h"
#include "engine/device/device.h"
#include "game/foundation/key_value_storage.h"
#include "game/platform/advertising_id.h"
#include "game/platform/cache.h"
#include "game/platform/localization.h"
#include "game/platform/location_service.h"
#include "game/ui/windows/custom_window.h"
#include "game/ui/windows/input_window.h"

// Device, language, country, what was downloaded.
namespace platform {
namespace {

void Say(const std::string& title, const std::string& text) {
  ui::Make<ui::MessageWindow>(title, text)->SetActive(true);
}

// A value that was never stored comes back as "", so the window then shows only its label.
std::string Attribution(const char* what) { return KeyValueStorage("Attribution").GetString(what).value_or(""); }

CHEATS("DEV",
       {"Show Device Unique Identifier",
        [] { Say("Device Unique Identifier", "DeviceUniqueIdentifier: " + Device::Id()); }, true},
       {"Show attribution tracker", [] { Say("Attribution Tracker", "TrackerId: " + Attribution("Tracker")); }, true},
       {"Show attribution campaign", [] { Say("Attribution Campaign", "Campaign: " + Attribution("Campaign")); }, true})
// Reports of crashes name it.
CHEATS_AT(After("GlobalStore"), "Crashes", {"Get Installation Id", [] {
                                              Console::Log("Installation Id:\n" + Device::Id());
                                              Device::SetClipboard(Device::Id());
                                            }})
CHEATS("DEV", {"UnloadUnusedResources", [] { UnloadUnused(); }, true})
CHEATS("DEV", {"Switch to Russian language", [] { Get<LocalizationService>().SetLanguage(Language::Russian); }})
CHEATS("DEV",
       {"Set Country Code",
        [] {
          auto window = ui::Make<ui::InputNameWindow>([](std::string code) {
            // The code is lowered before it is handed on, so "DE" arrives as "de"; a refused one
            // is shown as it was typed.
            if (!Get<LocationService>().SetCountryCode(ToLower(code))) Say("Country", code + " is no code");
          });
          window->SetMinLength(2);
          window->SetActive(true);
        },
        true},
       {"Get Country Code", [] { Say("Country", "CountryCode: " + Get<LocationService>().GetCountryCode()); }, true})
CHEATS("DEV",
       CheatsFor(std::vector{HapticStrength::Light, HapticStrength::Medium, HapticStrength::Heavy}, [](auto strength) {
         // The action holds its own copy of strength, since it runs after this lambda has
         // returned.
         return Cheat{"Do Taptic Feedback: " + EnumName(strength), [strength] { Device::Haptic(strength); }};
       }))
CHEATS_AT(After("EVENTS"), "LANGUAGE", CheatsFor(Get<LocalizationService>().SupportedLanguages(), [](auto language) {
            // Choose also keeps the language for the next start, while the entry for Russian above
            // uses SetLanguage, which stores nothing.
            return Cheat{EnumName(language), [language] { Get<LocalizationService>().Choose(language); }};
          }))

constexpr int Megabyte = 1 << 20, Day = 86400;
void PrintFiles() {
  std::map<std::string, int> versions;
  // What follows the first dot is the bundle's name: "1a.ui" and "2b.ui" count as two versions of
  // "ui". A name without a dot counts whole, since npos + 1 is 0.
  for (auto& name : ContentServer::Names()) ++versions[name.substr(name.find('.') + 1)];
  // Counts different bundles, not files: the two names above make one.
  auto text = Format("Bundles count: {0}\n", versions.size());
  for (auto& [name, count] : versions) text += Format("{0} hash versions count: {1}\n", name, count);
  Console::Log(text);
}

CHEATS_AT(After("Exhibition"), "CACHE", {"Clear Cache", [] { Get<CacheController>().Clear(); }, true},
          {"Show Cache Info",
           [] {
             auto& cache = Get<CacheController>();
             Say("Cache Info", Format("Size: {0} mb\nMaxSize: {1} mb\nLifetime: {2} days\n", cache.GetSize() / Megabyte,
                                      cache.GetMaxSize() / Megabyte, cache.GetLifetime() / Day));
           },
           true},
          {"Clear Bundles Cache", [] { Get<CacheController>().Clear(); }, true},
          {"Print Cache Bundles Info",
           [] { Console::Log(Format("Total count:{0}{1}\n", 1, ContentServer::Folder().string())); }, true},
          {"Print All Asset Bundles Info", PrintFiles, true})
CHEATS("CACHE", CheatsFor(std::vector{1, 100, 200, 300, 500}, [](int size) {
         // SetMaxSize gets bytes: 100 mb become 104857600. The product is reckoned in 64 bits, as
         // an int would overflow from 2048 mb on.
         return Cheat{Format("Set Cache Size {0} mb", size),
                      [size] { Get<CacheController>().SetMaxSize(std::int64_t{size} * Megabyte); }, true};
       }))
CHEATS("CACHE", CheatsFor(std::vector{0, 1, 30, 60}, [](int days) {
         // SetLifetime gets seconds: 30 days become 2592000, and 60 days still fit an int.
         return Cheat{Format("Set Cache Lifetime {0} days", days),
                      [days] { Get<CacheController>().SetLifetime(days * Day); }, true};
       }))

}  // namespace
}  // namespace platform
