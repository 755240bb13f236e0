#pragma once
#include <map>
#include <optional>

#include "engine/core/ordered_map.h"
#include "game/foundation/time_provider.h"
#include "game/model/values.h"

// What may happen only so many times, and then not for a while: an ad, an offer, a gift. Times are seconds of UTC.
namespace model {

struct CooldownRefillDef {
  std::int64_t StartTime = 0;
  bool UseLocalTime = false;  // StartTime is meant by the player's clock: a day begins at midnight
  int Period = 0;
  std::int64_t GetStartOfPeriod(std::int64_t time, int later = 0) const;  // or of one that comes so many later
  std::int64_t GetStartTimeInUtc() const;
};

struct CooldownDef {
  IntValue Count;                           // so many uses lock it
  IntValue Reload;                          // for so many seconds
  std::optional<CooldownRefillDef> Refill;  // each new period begins with nothing used
};

struct CooldownsDef {
  engine::OrderedMap<std::string, CooldownDef> Cooldowns;
};

struct CooldownData {
  std::string Id;
  int Counter = 0;
  std::int64_t ActivationTime = 0, UseTime = 0;  // when it locked, when it was last used; 0 for never
};
struct CooldownsSave {
  std::vector<CooldownData> Cooldowns;
};
struct CooldownsData {
  std::map<std::string, CooldownData> Cooldowns;
  CooldownsSave Save() const;
  void Restore(const CooldownsSave& save);
};

class CooldownsController {
public:
  CooldownsController(CooldownsDef& def, CooldownsData& data, foundation::TimeProvider& time)
      : def(def), data(data), time(time) {}
  bool IsUnlocked(const std::string& id) const { return GetUnlockTime(id) < time.GetUtcTime(); }
  void UseCooldown(const std::string& id);
  std::int64_t GetUnlockTime(const std::string& id) const;         // -1 when it is unlocked
  const CooldownDef& GetCooldownDef(const std::string& id) const;  // throws for one that nobody knows
  CooldownData& GetCooldownData(const std::string& id);            // may be changed
  void ResetCooldown(const std::string& id) { data.Cooldowns[id] = {id}; }
  void RemoveCooldown(const std::string& id) { data.Cooldowns.erase(id); }

private:
  CooldownsDef& def;
  CooldownsData& data;
  foundation::TimeProvider& time;
};

}  // namespace model
