/*
 * Fetches a map of texts by key and lays them over the game's definitions or hands them out by
 * name. TryLoad fills the map from the player's file or from the server; until it has, Patch finds
 * no values and changes nothing, so loading has to be over before patching. Patch sends the keys
 * through Override, which walks the definitions part by part and sets the member where it ends.
 * RemoteIntDef reads its number through GetValue.
 */
#include "game/state/definitions/remote.h"

#include <charconv>

#include "engine/core/path.h"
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

// Whoever goes through a list finds something in each place.
void LeaveOutNull(Json& in) {
  if (in.is_object())
    for (auto& [name, member] : in.get_object()) LeaveOutNull(member);
  if (!in.is_array()) return;
  auto& items = in.get_array();
  // Nulls go first, then what is left is searched: [1,null,[null,2]] becomes [1,[2]]. A null
  // member of an object stays.
  items.erase(std::ranges::remove_if(items, [](auto& item) { return item.is_null(); }).begin(), items.end());
  for (auto& item : items) LeaveOutNull(item);
}
// The item must lie in this list. Those after it move down a place, then the last is cut off:
// without item 1 of four, items 2 and 3 are copied to 1 and 2, and three remain.
void TakeOut(const ListType& list, void* items, void* item) {
  auto last = list.Count(items) - 1;
  for (auto* to = static_cast<char*>(item); to != list.At(items, last); to += list.item->size)
    list.item->Copy(to, to + list.item->size);
  list.Resize(items, last);
}

// Only what is there already is replaced, and only by what fits.
void Override(model::GameDef& def, const std::string& key, const std::string& text) {
  // in trails one step behind place: at the end of Shop_GoldPacks_0_Priority it is pack 0, and
  // place is its Priority.
  Member in, place{&valueType<model::GameDef>, &def};
  for (std::size_t start = 0, end = 0; start <= key.size(); start = end + 1) {
    end = std::min(key.find('_', start), key.size());
    auto name = key.substr(start, end - start);
    in = place;
    try {
      place = FindByPath(in, name);
    } catch (const std::exception&) {
      if (start == 0) return;  // a section of another version
      throw std::runtime_error("Invalid property name " + name + " in path " + key);
    }
  }
  auto value = ParseJson(text);
  if (in.value == &def && !value.is_object()) throw std::runtime_error("expected an object");
  LeaveOutNull(value);
  bool isItem = in.type->kind == ValueType::List;
  if (isItem && value.is_null()) TakeOut(static_cast<const ListType&>(*in.type), in.value, place.value);
  else SetMember(place, value);
  Console::Log("Override variable " + key + " = " + text);
}

// Strings lose their quotes, other values stay JSON: both "5" and 5 give the text 5, and [1] gives
// [1].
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
      // A file that is there but can't be read ends the attempt; the server isn't asked in its
      // place.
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
    // After a quick failure the next call may try again; one that used up the 3 seconds stops all
    // later requests of this object.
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

void RemoteConfigService::Patch(model::GameDef& def) const {
  // The map is ordered by key, so a whole Shop is replaced before Shop_GoldPacks_0_Priority
  // changes a part of it. A key that fails is logged and the rest go on.
  for (auto& [key, text] : GetValues()) try {
      if (!key.starts_with('_') && !std::ranges::count(Excluded, std::string_view(key))) Override(def, key, text);
    } catch (const std::exception& error) {
      Console::Error("[RemoteConfig] " + key + ": " + error.what());
    }
}

struct RemoteIntDef : model::IntDef {
  std::string Key;
  int DefaultValue = 0;
  // Filled once the service is loaded; a default given before that isn't kept, so later calls ask
  // again.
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
      // from_chars has already stored 12 when the text is 12x, so the default has to be put back.
      value = DefaultValue;
    }
    cachedValue = value;
    return value;
  }
};
REFLECT(RemoteIntDef, model::IntDef, Key, DefaultValue)

}  // namespace state
