#pragma once
#include <map>
#include <optional>

#include "engine/async/task.h"
#include "game/foundation/key_value_storage.h"

namespace model {
class GameDef;
}

namespace state {

// Texts that can be changed from afar, fetched once. Those whose key begins with _ are read by name; each other one
// replaces what lies at its place in the definitions: Shop_GoldPacks_0_Priority. They are an object of texts, a file at
// the address in the setting "Servers.Values". RemoteConfig.json in the player's folder goes before it, for testers.
class RemoteConfigService {
public:
  Task<> TryLoad();  // when nobody has any it stays unloaded
  bool IsLoaded() const { return values.has_value(); }
  std::optional<std::string> GetValue(const std::string& key) const;  // the last one known, when nothing was loaded
  const std::map<std::string, std::string>& GetValues() const;
  void Patch(model::GameDef& def) const;

private:
  std::optional<std::map<std::string, std::string>> values;
  bool isSilent = false;  // the server: nobody waits for it a second time
  KeyValueStorage cache{"CachedRemoteConfigService"};
};

}  // namespace state
