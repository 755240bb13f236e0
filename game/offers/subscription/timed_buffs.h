#pragma once
#include <map>

#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/foundation/time_provider.h"
#include "game/foundation/time_scheduler.h"
#include "game/model/economy/buffs.h"

// Buffs that last for a while, such as an hour of endless energy. More time comes on top of what is left.
namespace offers {

using EndTime = Property<std::int64_t>;  // in seconds of UTC; 0 for one that never was

struct TimedBuffSave {
  std::string Id;
  std::int64_t EndTime = 0;
};
struct TimedBuffsSave {
  std::vector<TimedBuffSave> Buffs;
};
struct TimedBuffsData {
  std::map<std::string, EndTime> Buffs;
  TimedBuffsSave Save() const;
  void Restore(const TimedBuffsSave& save);
};

class TimedBuffsController {
public:
  static constexpr auto InfiniteEnergy = "InfiniteEnergy";

  TimedBuffsController(TimedBuffsData& data, model::BuffsController& buffs, TimeProvider& time,
                       TimeScheduler& scheduler)
      : data(data), buffs(buffs), time(time), scheduler(scheduler) {}

  EndTime& GetBuffEndTimeProperty(const std::string& id) { return data.Buffs[id]; }
  void ActivateBuff(const std::string& id, std::int64_t seconds);
  void ActivateUntil(const std::string& id, std::int64_t end);  // changes nothing if it lasts that long already
  void DeactivateBuff(const std::string& id);
  void UpdateBuffs();  // ends those whose time is up

private:
  void SetEnd(const std::string& id, std::int64_t end);
  std::int64_t Left(const std::string& id) { return data.Buffs[id] - time.GetUtcTime(); }
  TimedBuffsData& data;
  model::BuffsController& buffs;
  TimeProvider& time;
  TimeScheduler& scheduler;
};

}  // namespace offers
