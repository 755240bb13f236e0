#include "game/state/definitions/remote.h"

#include <charconv>

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "game/foundation/container.h"
#include "game/foundation/service.h"
#include "game/model/game_def.h"
#include "game/model/values.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"
#include "game/state/definitions/definitions.h"

namespace state {

SERVICE(RemoteConfigService)
namespace {

// These are read elsewhere and name nothing in the definitions.
constexpr std::string_view Excluded[] = {"Profile_ABGroup", "Products_TrackRevenue"};

Json* Step(Json* in, std::string_view name) {
  if (auto* member = FindMember(*in, name)) return member;
  if (!in->is_array()) return nullptr;
  std::size_t index = 0;
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), index);
  bool isIndex = error == std::errc() && end == name.data() + name.size();
  if (isIndex) return index < in->get_array().size() ? &in->get_array()[index] : nullptr;
  for (auto& item : in->get_array())
    if (auto* id = FindMember(item, "Id"); id && id->is_string() && id->get_string() == name) return &item;
  return nullptr;
}

// Whoever goes through a list finds something in each place.
void LeaveOutNull(Json& in) {
  if (in.is_object())
    for (auto& [name, member] : in.get_object()) LeaveOutNull(member);
  if (!in.is_array()) return;
  auto& items = in.get_array();
  items.erase(std::ranges::remove_if(items, [](auto& item) { return item.is_null(); }).begin(), items.end());
  for (auto& item : items) LeaveOutNull(item);
}

// Throws for what would cost the section the rest of its members.
void TryFill(std::string_view section, const Json& document) {
  for (auto& type : model::SectionTypes<model::GameDef>())
    if (type.name == section) FillValue(*type.value, type.make().get(), document);
}

// A value that doesn't fit changes nothing. Where something was wrong before, it is not to blame.
void CheckFit(std::string_view section, Json& document, Json before) {
  try {
    TryFill(section, document);
  } catch (const std::exception&) {
    try {
      TryFill(section, before);
    } catch (const std::exception&) {
      return;
    }
    document = std::move(before);
    throw;
  }
}

std::map<std::string, std::string> Read(const std::string& text) {
  std::map<std::string, std::string> values;
  auto document = ParseJson(text);
  if (!document.is_object()) throw std::runtime_error("expected an object");
  for (auto& [key, value] : document.get_object())
    values[std::string(key)] = value.is_string() ? std::string(value.get_string()) : Write(value);
  return values;
}

}  // namespace

Task<> RemoteConfigService::TryLoad() {
  if (values) co_return;
  if (auto own = Files::ReadText("RemoteConfig.json")) try {
      values = Read(*own);
      co_return;
    } catch (const std::exception& error) {
      co_return Console::Error("RemoteConfig.json: " + std::string(error.what()));
    }
  constexpr int Patience = 3;  // seconds: the player looks at the first screen meanwhile
  auto address = platform::ReleaseSetting("Servers.Values");
  if (isSilent || !platform::RequestManager(address).HasAddress()) co_return;
  double begun = Time::Real();
  auto response = co_await Request{.url = address, .timeLimit = Patience}.Send();
  try {
    if (response.result != Response::Ok) throw std::runtime_error(response.error);
    values = Read(response.body);
  } catch (const std::exception& error) {  // it may be the page of somebody's wireless network
    Console::Important("[RemoteConfig] The game goes on without values from afar: " + std::string(error.what()));
    isSilent = Time::Real() - begun >= Patience;
  }
}

const std::map<std::string, std::string>& RemoteConfigService::GetValues() const {
  static const std::map<std::string, std::string> none;
  return values ? *values : none;
}

std::optional<std::string> RemoteConfigService::GetValue(const std::string& key) const {
  auto known = cache.GetString(key);
  if (!values) return known;
  auto found = values->find(key);
  if (found == values->end()) {
    if (known && !known->empty()) cache.SetString(key, "");
    return std::nullopt;
  }
  if (known != found->second) cache.SetString(key, found->second);
  return found->second;
}

// Only what is there already is replaced.
void RemoteConfigService::Patch(DefCollection& defs) {
  for (auto& [key, text] : GetValues()) try {
      if (key.empty() || key[0] == '_' || std::ranges::count(Excluded, std::string_view(key))) continue;
      auto end = std::min(key.find('_'), key.size());
      auto name = std::string_view(key).substr(0, end);
      auto* section = defs.TryGetValue(name);
      if (!section) {
        rest.emplace_back(key, "");
        continue;
      }
      auto *place = section, *in = section;
      auto value = ParseJson(text), before = *section;
      if (end == key.size() && !value.is_object()) throw std::runtime_error("expected an object");
      while (place && end < key.size()) {
        auto start = end + 1;
        end = std::min(key.find('_', start), key.size());
        auto member = key.substr(start, end - start);
        in = place;
        place = Step(in, member);
        if (!place) rest.emplace_back(key, "Invalid property name " + member + " in path " + key);
      }
      if (!place) continue;
      *place = std::move(value);
      LeaveOutNull(*in);
      CheckFit(name, *section, std::move(before));
      Console::Log("Override variable " + key + " = " + text);
    } catch (const std::exception& error) {
      Console::Error("[RemoteConfig] " + key + ": " + error.what());
    }
}

void RemoteConfigService::PatchRest(model::GameDef& def) {
  for (auto& [key, problem] : std::exchange(rest, {})) try {
      auto path = key;
      std::ranges::replace(path, '_', '.');
      OverrideValue(def, path, GetValues().at(key));
      Console::Log("Override variable " + key + " = " + GetValues().at(key));
    } catch (const std::exception& error) {
      if (!problem.empty()) Console::Error("[RemoteConfig] " + problem + ": " + error.what());
    }
}

struct RemoteIntDef : model::IntDef {
  std::string Key;
  int DefaultValue = 0;
  mutable std::optional<int> cachedValue;

  int Get() const override {
    if (cachedValue) return *cachedValue;
    auto* service = foundation::Find<RemoteConfigService>();
    if (!service || !service->IsLoaded()) return DefaultValue;
    auto text = service->GetValue(Key);
    int value = DefaultValue;
    if (!text) {
      Console::Error("[RemoteIntDef] There's no value for key " + Key);
    } else if (auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), value);
               error != std::errc() || end != text->data() + text->size()) {
      Console::Error("[RemoteIntDef] Can't parse value " + *text + " for " + Key);
      value = DefaultValue;
    }
    cachedValue = value;
    return value;
  }
};
REFLECT(RemoteIntDef, model::IntDef, Key, DefaultValue)

}  // namespace state
