#pragma once
#include <set>
#include <string>

#include "engine/core/ordered_map.h"
#include "engine/core/reflect.h"

// Named effects that are switched on and off as a whole. Who does so keeps the time.
namespace model {

struct BuffDef {
  virtual ~BuffDef() = default;
  virtual void Apply() = 0;
  virtual void Restore() = 0;  // of one that was on when the game ended
  virtual void Revert() = 0;
};

struct BuffsDef {
  OrderedMap<std::string, std::shared_ptr<BuffDef>> Buffs;
};

struct BuffsSave {
  std::vector<std::string> ActiveBuffs;
};
struct BuffsData {
  std::set<std::string> ActiveBuffs;
  BuffsSave Save() const { return {{ActiveBuffs.begin(), ActiveBuffs.end()}}; }
  void Restore(const BuffsSave& save) { ActiveBuffs = {save.ActiveBuffs.begin(), save.ActiveBuffs.end()}; }
};

class BuffsController {
public:
  BuffsController(BuffsData& data, BuffsDef& def) : data(data), def(def) {}
  void Activate(const std::string& id);
  void Deactivate(const std::string& id);
  void Restore();  // once, after the player's state
  bool IsActive(const std::string& id) const { return data.ActiveBuffs.contains(id); }
  BuffDef* GetDef(const std::string& id) const;

private:
  BuffsData& data;
  BuffsDef& def;
};

}  // namespace model
