/*
 * Looks a setting up on the device first, then in the game's Release record, and falls back to an
 * empty string.
 */
#include "game/platform/release_settings.h"

#include "engine/assets/asset.h"
#include "engine/core/json.h"
#include "game/foundation/key_value_storage.h"

namespace platform {

std::string ReleaseSetting(std::string_view name) {
  if (auto own = KeyValueStorage().GetString(name)) return *own;
  constexpr std::string_view kinds[] = {"record"};
  // A game without the record gets "" here, before any attempt to load it.
  if (!Catalogue::Find(kinds, "Release")) return "";
  static Asset<Json> release;  // held: it is asked for often, and read once
  release = LoadNow<Json>("Release");
  auto* value = release ? FindMember(*release, name) : nullptr;
  return value && value->is_string() ? std::string(value->get_string()) : "";
}

}  // namespace platform
