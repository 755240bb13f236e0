/*
 * Stores bytes as Base64 text and decodes them on reading; a missing key gives nullopt, not an
 * empty string.
 */
#pragma once
#include "engine/core/codec.h"
#include "game/foundation/key_value_storage.h"

namespace foundation {

// Bytes among the settings, which hold text.
inline bool SetByteArray(const KeyValueStorage& settings, std::string_view key, std::string_view bytes) {
  // Three bytes become four characters, so the text is about a third longer than the data.
  return settings.SetString(key, engine::ToBase64(bytes));
}
inline std::optional<std::string> GetByteArray(const KeyValueStorage& settings, std::string_view key) {
  auto text = settings.GetString(key);
  return text ? std::optional(engine::FromBase64(*text)) : std::nullopt;
}

}  // namespace foundation
