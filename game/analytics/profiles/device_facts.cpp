/*
 * Answers the name of a parameter with a fact about the machine. The name is looked up in a fixed
 * table of small readers, and the one found is run on what Device::About() gives at that moment,
 * so no answer is stored here.
 */
#include "game/analytics/profiles/device_facts.h"

#include "engine/device/device.h"
#include "engine/device/files.h"

namespace analytics {

// An unknown name gives an empty optional and not an error, so callers can use this to test
// whether a name is known at all.
std::optional<EventValue> GetDeviceFact(std::string_view name) {
  using Read = EventValue (*)(const Device::Machine& machine);
  // Built on the first call and kept. The lambdas capture nothing and so convert to the plain
  // pointer Read, and the keys are views of literals, which last as long as the program. Some
  // facts stand under two names, which must keep the same reader.
  static const std::map<std::string_view, Read> facts{
      {"gpu_name_at_device", [](auto& machine) -> EventValue { return machine.Gpu; }},
      {"device_gpu", [](auto& machine) -> EventValue { return machine.Gpu; }},
      {"cpu_name_at_device", [](auto& machine) -> EventValue { return machine.Cpu; }},
      {"device_cpu", [](auto& machine) -> EventValue { return machine.Cpu; }},
      {"total_ram_at_device", [](auto& machine) -> EventValue { return std::int64_t{machine.Memory}; }},
      {"device_total_ram", [](auto& machine) -> EventValue { return std::int64_t{machine.Memory}; }},
      {"total_gpu_ram_at_device", [](auto& machine) -> EventValue { return std::int64_t{machine.GpuMemory}; }},
      {"device_total_gpu_ram", [](auto& machine) -> EventValue { return std::int64_t{machine.GpuMemory}; }},
      {"device_name", [](auto& machine) -> EventValue { return machine.Name; }},
      {"device_model", [](auto& machine) -> EventValue { return machine.Model; }},
      {"device_os_name", [](auto&) -> EventValue { return std::string("Linux"); }},
      {"device_os_version", [](auto& machine) -> EventValue { return machine.System; }},
      {"device_storage_available", [](auto&) -> EventValue { return Files::FreeSpace(); }},
      {"game_quality_settings", [](auto&) -> EventValue { return std::string("Default"); }},
  };
  auto found = facts.find(name);
  return found == facts.end() ? std::nullopt : std::optional(found->second(Device::About()));
}

}  // namespace analytics
