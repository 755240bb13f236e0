/*
 * Puts a dotted prefix before each key and hands the call to engine::Settings, where the values
 * are. An object holds nothing but its prefix, so two with the same prefix share their settings,
 * and the setters can be const.
 */
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/device/settings.h"

namespace foundation {

// The settings of one feature: KeyValueStorage("Fair").SetInt("seen", 3) writes the setting "Fair.seen". Cheap to copy.
// What was never set reads as empty.
class KeyValueStorage {
public:
  KeyValueStorage() = default;  // all settings
  // Prefixes nest: "Seen" within a storage for "Fair" gives "Fair.Seen.", so its key "sofa"
  // becomes "Fair.Seen.sofa".
  explicit KeyValueStorage(std::string_view prefix, const KeyValueStorage& within = {})
      : prefix(within.Key(prefix) + ".") {}

  bool SetInt(std::string_view key, int value) const { return engine::Settings::SetInt(Key(key), value); }
  bool SetString(std::string_view key, std::string_view value) const {
    return engine::Settings::SetText(Key(key), value);
  }
  bool SetDouble(std::string_view key, double value) const { return engine::Settings::SetDouble(Key(key), value); }
  bool SetBool(std::string_view key, bool value) const { return SetInt(key, value); }
  template <class E>
  bool SetEnum(std::string_view key, E value) const {
    // The number is what gets stored, so renumbering an enum changes the meaning of values already
    // saved.
    return SetInt(key, static_cast<int>(value));
  }

  std::optional<int> GetInt(std::string_view key) const { return engine::Settings::GetInt(Key(key)); }
  std::optional<std::string> GetString(std::string_view key) const { return engine::Settings::GetText(Key(key)); }
  std::optional<double> GetDouble(std::string_view key) const { return engine::Settings::GetDouble(Key(key)); }
  std::optional<bool> GetBool(std::string_view key) const {
    auto value = GetInt(key);
    // Numbers above 0 read as true: 2 does, 0 and -1 don't. A setting that was never set stays
    // nullopt, distinct from false.
    return value ? std::optional(*value > 0) : std::nullopt;
  }
  template <class E>
  std::optional<E> GetEnum(std::string_view key) const {
    auto value = GetInt(key);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
  }

private:
  std::string Key(std::string_view key) const { return prefix + std::string(key); }
  std::string prefix;
};

}  // namespace foundation
