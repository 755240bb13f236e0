#include "game/platform/support_service.h"

#include "engine/core/codec.h"
#include "engine/core/text.h"
#include "engine/device/device.h"
#include "engine/device/files.h"
#include "game/foundation/dates.h"
#include "game/foundation/file_log_writer.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/service.h"
#include "game/foundation/time_provider.h"
#include "game/model/purchases.h"
#include "game/platform/advertising_id.h"
#include "game/platform/localization.h"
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
      add(0xD800 + ((letter - 0x10000) >> 10));
      add(0xDC00 + ((letter - 0x10000) & 0x3FF));
    }
  }
  return ToBase64(Gzip(units));
}

namespace {

std::string State() {
  constexpr std::size_t Most = 65000;
  auto state = EncodeReport("State=" + Get<state::GameStateController>().Snapshot()->ToText());
  return state.size() > Most ? "State=StateTooBig" : state;
}

std::string SystemInfo() {
  auto machine = Device::About();
  return "OS: " + machine.System + "\nDevice: " + machine.Model + "\nCPU: " + machine.Cpu + "\nGPU: " + machine.Gpu +
         "\nRAM: " + std::to_string(machine.Memory) + "\n";
}

struct SupportAnswer {};
REFLECT(SupportAnswer, void)

}  // namespace

Task<bool> SupportService::Send(std::string message) {
  constexpr int NinetyDays = 90 * 86400;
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
  if (RequestManager server(KeyValueStorage("Servers").GetString("Support").value_or("")); server.HasAddress()) {
    auto result = co_await server.SendAsync<SupportAnswer>("letter", std::move(letter));
    co_return result.Response.has_value();
  }
  std::string text;
  for (auto& [name, value] : letter) text += name + "=" + value + "\n";
  co_return Files::Write("Support/" + time + ".txt", text);
}

}  // namespace platform
