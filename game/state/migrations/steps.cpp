/*
 * Keeps the list of migration steps and gives them the tools to read and change a JSON state of
 * uncertain shape. Steps enter the list through static initialisers. Readers walk to a member and
 * answer with null, an empty text or a fallback where it is missing; writers create or replace
 * members. The pointers lead into the document itself, so they last only until the object or list
 * around them changes.
 */
#include "game/state/migrations/steps.h"

#include <charconv>

#include "game/foundation/container.h"
#include "game/model/game_def.h"

namespace state {

// A local static is built at its first use, so it is ready for whichever source file's
// initialisers run first.
static std::vector<Migration>& Listed() {
  static std::vector<Migration> steps;
  return steps;
}
bool detail::AddMigration(Migration step) {
  Listed().push_back(step);
  return true;
}
// In order of registration, not of version: repairs.cpp enters 34 and 35 before 33.
std::span<const Migration> AllMigrations() { return Listed(); }

// ---- places ----

static Json* Member(Json& in, std::string_view name) {
  if (in.is_object()) return in.get_object().if_contains(name);
  std::size_t index = 0;
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), index);
  // The whole name must be a number: "1x" and "-1" find nothing, and neither does an index past
  // the end.
  bool isIndex = in.is_array() && error == std::errc() && end == name.data() + name.size();
  return isIndex ? in.get_array().if_contains(index) : nullptr;
}

Json* At(Json& in, std::string_view path) {
  Json* found = &in;
  while (found && !path.empty()) {
    auto name = path.substr(0, path.find('/'));
    found = Member(*found, name);
    // The last name has no slash after it, so its size + 1 would reach one past the end.
    path.remove_prefix(std::min(name.size() + 1, path.size()));
  }
  return found;
}
JsonObject* ObjectAt(Json& in, std::string_view path) {
  auto* found = At(in, path);
  return found ? found->if_object() : nullptr;
}
JsonArray* ListAt(Json& in, std::string_view path) {
  auto* found = At(in, path);
  return found ? found->if_array() : nullptr;
}

JsonObject& MakeObject(JsonObject& in, std::string_view name) {
  auto& member = in[name];
  return member.is_object() ? member.get_object() : member.emplace_object();
}
JsonArray& MakeList(JsonObject& in, std::string_view name) {
  auto& member = in[name];
  return member.is_array() ? member.get_array() : member.emplace_array();
}

void Rename(JsonObject* in, std::string_view from, std::string_view to) {
  auto* member = in ? in->if_contains(from) : nullptr;
  if (!member) return;
  // Taken out first, as erase destroys the member. A value already under the new name is replaced.
  Json value = std::move(*member);
  in->erase(from);
  (*in)[to] = std::move(value);
}

void Copy(Json& state, std::string_view path, std::string_view to) {
  auto* found = At(state, path);
  if (!found) return;
  // A copy, because adding a member may move the others, and found with them.
  Json value = *found;
  state.as_object()[to] = std::move(value);
}

// ---- values ----

std::string TextOf(const Json& in, std::string_view member) {
  auto* found = in.is_object() ? in.get_object().if_contains(member) : nullptr;
  if (!found || found->is_null()) return "";
  return found->is_string() ? std::string(found->get_string()) : Write(*found);
}

std::int64_t NumberOf(const Json& in, std::string_view member, std::int64_t otherwise) {
  auto* found = in.is_object() ? in.get_object().if_contains(member) : nullptr;
  if (!found) return otherwise;
  if (found->is_bool()) return found->get_bool();
  // A fraction or a text gives the fallback too: 8.5 is not cut to 8.
  return found->is_int64() ? found->get_int64() : otherwise;
}

bool HasMember(const Json& in, std::string_view member) { return in.is_object() && in.get_object().contains(member); }

Texts TextsAt(Json& in, std::string_view path) {
  Texts texts;
  if (auto* list = ListAt(in, path))
    for (auto& item : *list)
      if (item.is_string()) texts.emplace_back(item.get_string());
  return texts;
}
bool Has(const JsonArray& texts, std::string_view text) {
  return std::ranges::any_of(texts, [&](auto& one) { return one.is_string() && one.get_string() == text; });
}
bool Has(const Texts& texts, std::string_view text) { return std::ranges::count(texts, text) > 0; }
void AddOnce(JsonArray& texts, std::string_view text) {
  if (!Has(texts, text)) texts.emplace_back(text);
}
JsonArray ToList(const Texts& texts) {
  JsonArray list;
  for (auto& text : texts) list.emplace_back(text);
  return list;
}

Json DefinitionsOf(std::string_view name) {
  // The section goes through text into a fresh document that steps can walk by path. Callers must
  // hold it in a variable while they use pointers into it. An unknown name gives an empty object.
  for (auto& section : Get<model::GameDef>().All())
    if (section.type->name == name) return ParseJson(WriteValue(*section.type->value, section.object.get()));
  return JsonObject();
}

}  // namespace state
