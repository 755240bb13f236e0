/*
 * Finds out the player's country, stores it and lets content depend on it. At the Connect stage a
 * code from the command line is stored first, then RefreshLocation asks the server if there is
 * still no code. What SetCountryCode stores is in small letters, and the restrictions and string
 * cases compare with that, or with an empty string while the country is unknown.
 */
#include "game/platform/location_service.h"

#include "engine/core/json.h"
#include "engine/core/text.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/net/request.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/foundation/time_provider.h"
#include "game/model/restrictions.h"
#include "game/model/values.h"
#include "game/platform/connection.h"
#include "game/platform/developer_arguments.h"
#include "game/platform/release_settings.h"

namespace platform {

SERVICE(LocationService)

namespace {

KeyValueStorage Kept() { return KeyValueStorage("WebLocationService"); }
std::string Address() { return ReleaseSetting("Servers.Location"); }

struct LocationResponse {
  std::string countryCode;
};
REFLECT(LocationResponse, void, countryCode)

}  // namespace

std::string LocationService::GetCountryCode() const {
  if (auto code = Kept().GetString("CountryCode"); code && !code->empty()) return *code;
  if (!Address().empty()) return "";
  auto locale = Device::Locale();
  auto region = locale.find('_');
  // The region follows the underscore: "en_US" gives "us", and "en" alone gives nothing.
  return region == locale.npos ? "" : ToLower(locale.substr(region + 1));
}

bool LocationService::SetCountryCode(std::string_view code) {
  auto isLetter = [](char letter) { return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z'); };
  // The order matters: only two plain letters get as far as the storage, so a bad code never
  // replaces a good one. "US" is kept as "us".
  return code.size() == 2 && std::ranges::all_of(code, isLetter) && Kept().SetString("CountryCode", ToLower(code));
}

Task<bool> LocationService::RefreshLocation() {
  if (Address().empty()) co_return true;
  constexpr int Attempts = 4;
  constexpr double Patience = 4;  // seconds for all of them: the start waits. A slow network needs most for one answer
  std::string error;
  double begun = Time::Real();
  // A code that is already there ends the loop before any request, and so does one that an answer
  // has just brought.
  for (int i = 0; GetCountryCode().empty() && i < Attempts; ++i) {
    // Each attempt gets the whole seconds that remain: after 1.5 seconds 2.5 are left, which makes
    // a limit of 2. Below one second no further attempt starts.
    int left = static_cast<int>(Patience - (Time::Real() - begun));
    if (left < 1) break;
    auto response = co_await Request{.url = Address(), .timeLimit = left}.Send();
    error = response.error;
    if (response.result != Response::Ok) continue;
    LocationResponse answer;
    try {
      Fill(answer, ParseJson(response.body));
    } catch (const std::exception& problem) {
      error = problem.what();
    }
    // A failed request is tried again, but an answer without a usable code ends the attempts. An
    // unreadable body comes here too, with the code still empty.
    if (!SetCountryCode(answer.countryCode)) break;
  }
  if (!GetCountryCode().empty()) co_return true;
  Console::Important("[LocationService] The country is not known: " + error);
  co_return false;
}

AT(Connect, After("TimeSynchronized"), "Country", []() -> Task<> {
  auto& location = Get<LocationService>();
  // This goes before the refresh, which then finds the code and asks nobody.
  if (auto code = AppArgs::Get("--countryCode")) location.SetCountryCode(*code);
  if (!co_await location.RefreshLocation()) Get<ConnectionManager>().ReportFail("LOC");
})

// ---- what content asks about it ----

struct CountriesRestrictionDef : model::RestrictionDef {
  std::vector<std::string> CountryCodes;
  bool IsPasses() const override {
    auto mine = Get<LocationService>().GetCountryCode();
    // Content may write its codes in capitals, so they are lowered here. An unknown country passes
    // none of these restrictions.
    return !mine.empty() && std::ranges::any_of(CountryCodes, [&](auto& code) { return ToLower(code) == mine; });
  }
};
REFLECT(CountriesRestrictionDef, model::RestrictionDef, CountryCodes)

// Until a time in one country only, or everywhere but there.
struct UntilTimeInCountryRestrictionDef : model::RestrictionDef {
  std::int64_t Time = 0;
  std::string CountryCode;
  bool InvertCountry = false;
  bool IsPasses() const override {
    return Get<TimeProvider>().GetUtcTime() <= Time &&
           (Get<LocationService>().GetCountryCode() == CountryCode) != InvertCountry;
  }
};
REFLECT(UntilTimeInCountryRestrictionDef, model::RestrictionDef, Time, CountryCode, InvertCountry)

struct CountryCase {
  std::vector<std::string> Countries;  // in small letters
  model::StringValue Value;
};
REFLECT(CountryCase, void, Countries, Value)

struct CountriesStringDef : model::StringDef {
  std::vector<CountryCase> Cases;  // the first one counts
  model::StringValue Default;
  std::string Get() const override {
    // The namespace is spelled out because plain Get would be this struct's own method.
    auto mine = foundation::Get<LocationService>().GetCountryCode();
    for (auto& one : Cases)
      if (std::ranges::find(one.Countries, mine) != one.Countries.end()) return model::Read(one.Value);
    return model::Read(Default);
  }
};
REFLECT(CountriesStringDef, model::StringDef, Cases, Default)

}  // namespace platform
