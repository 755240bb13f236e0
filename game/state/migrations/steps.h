#pragma once
#include "game/state/migrations.h"

// What the steps between two layouts of the saved state share. They change the document in place, and find nothing
// where something is absent or of another kind than it should be: then they leave all as it is.
//
//   MIGRATION(9, Migration09_Generator) { Rename(ObjectAt(state, "EnergyGenerator"), "LastTick", "LastGenTime"); }
namespace state {

// "Player/Quenari/Rooms/0/Slots". A new member moves the others of its object: look for them again.
Json* At(Json& in, std::string_view path);
JsonObject* ObjectAt(Json& in, std::string_view path);
JsonArray* ListAt(Json& in, std::string_view path);
JsonObject& MakeObject(JsonObject& in, std::string_view name);  // the one that is there, or a new one
JsonArray& MakeList(JsonObject& in, std::string_view name);
void Rename(JsonObject* in, std::string_view from, std::string_view to);
void Copy(Json& state, std::string_view path, std::string_view to);  // to a record of its own

std::string TextOf(const Json& in, std::string_view member);  // numbers, too
std::int64_t NumberOf(const Json& in, std::string_view member, std::int64_t otherwise = 0);
bool HasMember(const Json& in, std::string_view member);

using Texts = std::vector<std::string>;
Texts TextsAt(Json& in, std::string_view path);
bool Has(const JsonArray& texts, std::string_view text);
bool Has(const Texts& texts, std::string_view text);
void AddOnce(JsonArray& texts, std::string_view text);
JsonArray ToList(const Texts& texts);
template <class Condition>
void EraseIf(JsonArray& list, Condition condition) {
  list.erase(std::remove_if(list.begin(), list.end(), condition), list.end());
}

// A section of the definitions as they are now. The steps belong to many features; this way they need none of them.
Json DefinitionsOf(std::string_view section);

namespace detail {
bool AddMigration(Migration step);
}

}  // namespace state

#define MIGRATION(Version, Name)                                           \
  static void Name(Json& state);                                           \
  [[maybe_unused]] static const bool ENGINE_JOIN(migration, __COUNTER__) = \
      ::state::detail::AddMigration({Version, #Name, Name});               \
  static void Name([[maybe_unused]] Json& state)
