/*
 * Gathers what support needs to know about a player and his game, and sends it one of three ways.
 * OpenMail packs a report into a mail draft when the address is a mailbox. Send posts a letter
 * with named fields to a server, or writes it to a text file when there is no address.
 * EncodeReport turns text into UTF-16, compresses it and makes it Base64; DecodeReport goes the
 * same way back.
 */
#include "game/platform/support_service.h"

#include "engine/core/codec.h"
#include "engine/core/format.h"
#include "engine/core/text.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "game/foundation/dates.h"
#include "game/foundation/file_log_writer.h"
#include "game/foundation/service.h"
#include "game/foundation/time_provider.h"
#include "game/foundation/web_browser.h"
#include "game/model/economy/purchases.h"
#include "game/platform/advertising_id.h"
#include "game/platform/localization.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_data.h"

namespace platform {

SERVICE(SupportService)

std::string EncodeReport(std::string_view text) {
  std::string units;  // of 16 bits, the lower half first
  auto add = [&](char32_t unit) { units += {static_cast<char>(unit), static_cast<char>(unit >> 8)}; };
  while (!text.empty()) {
    char32_t letter = TakeCodePoint(text);
    if (letter < 0x10000) {
      add(letter);
    } else {
      // Letters beyond 16 bits become a surrogate pair: 0x1F600 less 0x10000 is 0xF600, whose
      // upper bits give 0xD83D and whose lower ten give 0xDE00.
      add(0xD800 + ((letter - 0x10000) >> 10));
      add(0xDC00 + ((letter - 0x10000) & 0x3FF));
    }
  }
  return ToBase64(Gzip(units));
}

std::string DecodeReport(std::string_view report) {
  auto units = Gunzip(FromBase64(report));
  std::string text;
  auto unit = [&](std::size_t i) -> char32_t {
    // The casts to unsigned keep bytes above 127 from turning negative and spoiling the upper
    // half. Past the end it gives 0, so looking one unit ahead of the last finds no pair.
    return i + 1 < units.size() ? static_cast<unsigned char>(units[i]) | static_cast<unsigned char>(units[i + 1]) << 8
                                : 0;
  };
  // A single byte left over at the end is ignored.
  for (std::size_t i = 0; i + 1 < units.size(); i += 2) {
    char32_t letter = unit(i), next = unit(i + 2);
    bool isPair = letter >= 0xD800 && letter < 0xDC00 && next >= 0xDC00 && next < 0xE000;
    if (isPair) {
      // 0xD83D and 0xDE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600. The second half is then
      // skipped, as it is already used.
      letter = 0x10000 + ((letter - 0xD800) << 10) + (next - 0xDC00);
      i += 2;
    }
    AddCodePoint(text, letter);
  }
  return text;
}

namespace {

constexpr std::string_view Mailbox = "mailto:";

std::string Address() { return ReleaseSetting("Servers.Support"); }

std::string State() {
  // Measured on the encoded text, after compression, not on the state itself.
  constexpr std::size_t Most = 65000;
  auto state = EncodeReport("State=" + Get<state::GameStateController>().Snapshot()->ToText());
  return state.size() > Most ? "State=StateTooBig" : state;
}

std::string SystemInfo() {
  auto machine = Device::About();
  return "OS: " + machine.System + "\nDevice: " + machine.Model + "\nCPU: " + machine.Cpu + "\nGPU: " + machine.Gpu +
         "\nRAM: " + std::to_string(machine.Memory) + "\n";
}

// Has no fields: Send only looks at whether an answer came.
struct SupportAnswer {};
REFLECT(SupportAnswer, void)

}  // namespace

bool SupportService::OpenMail() {
  auto address = Address();
  if (!address.starts_with(Mailbox)) return false;
  constexpr std::size_t Most = 60000;  // mail programs take no more
  std::string log = Get<FileLogWriter>().Read(), state = Get<state::GameStateController>().Snapshot()->ToText(), report;
  // Builds the report anew from the log and state as they are now, so shortening either and
  // calling again is enough. It tells whether the result fits.
  auto write = [&] {
    report = EncodeReport("Time=" + FormatDate(Get<TimeProvider>().GetUtcTime(), "%m/%d/%Y %I:%M:%S %p") +
                          "\nVersion=" + Device::Version() + "\nPlatform=" + Device::About().System +
                          "\nAdvertisingId=" + Get<AdvertisingIdProvider>().GetId().OkOrEmpty() +
                          "\nCloudSavePrimaryId=" + Get<state::CloudStateSaver>().User().Id.value_or("") +
                          "\nState=" + state + "\nLogs=" + log);
    return report.size() <= Most;
  };
  while (!write() && !log.empty()) log.erase(0, log.size() / 2 + 1);  // its end tells most
  // The log is empty by now: each round takes off half and one more, so 100 characters become 49
  // and a last one becomes none. Only then is the state given up for a marker.
  if (report.size() > Most) {
    state = "StateTooBig";
    write();
  }
  // The report goes into the text before escaping, because Base64 uses "+", "/" and "=", which
  // have meanings of their own in an address.
  auto body = Format(Localize("ui.bugreport.body"), report);
  return Get<WebBrowser>().Open(address + "?subject=" + ToUrl(std::string("Vantorell ") + Device::Version()) +
                                "&body=" + ToUrl(body));
}

Task<bool> SupportService::Send(std::string message) {
  constexpr int NinetyDays = 90 * 86400;
  // Hyphens stand between hours, minutes and seconds because the time also names the file below,
  // and some systems allow no colons there.
  auto time = FormatDate(Get<TimeProvider>().GetUtcTime(), "%Y-%m-%d %H-%M-%S");
  NameValues letter{
      {"message", std::move(message)},
      {"email", Get<state::PlayerData>().Email},
      {"language", EnumName(Get<LocalizationService>().CurrentLanguage())},
      {"time", time},
      {"version", Device::Version()},
      {"idfa", Get<AdvertisingIdProvider>().GetId().OkOrEmpty()},
      {"id", Get<state::CloudStateSaver>().User().Id.value_or("")},
      {"check", std::to_string(Get<model::InAppsController>().CalculateCheck(NinetyDays))},
      {"system", SystemInfo()},
      {"state", State()},
      {"log", Get<FileLogWriter>().Read()},
  };
  // This branch always returns, so the letter moved into the request is still whole when the file
  // is written instead.
  if (RequestManager server(Address()); server.HasAddress()) {
    auto result = co_await server.SendAsync<SupportAnswer>("letter", std::move(letter));
    co_return result.Response.has_value();
  }
  std::string text;
  for (auto& [name, value] : letter) text += name + "=" + value + "\n";
  co_return Files::Write("Support/" + time + ".txt", text);
}

}  // namespace platform
