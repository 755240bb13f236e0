#pragma once
#include "engine/core/json.h"
#include "engine/device/testing.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/resources.h"
#include "game/model/game_def.h"
#include "game/model/rewards.h"

// For tests: the economy on a clock of its own, and what is saved of it.
namespace model {

struct TestEconomy {
  TempFolder folder;  // the player's
  std::vector<std::string> saves;
  bool canSave = true;

  // The definitions as JSON, a member for each section.
  explicit TestEconomy(std::string_view definitions = "{}");
  ~TestEconomy();
  void Restart();  // killed, and started again with what was saved last
  void Advance(double seconds);

  int Has(ResourceType type) const { return Get<ResourcesData>().Get(type).Amount; }
  ResourcesController& Resources() const { return Get<ResourcesController>(); }
  void Give(std::string_view reward);  // as JSON

private:
  void Open();
  void Close();
  Task<> Save(std::string reason);
  std::string definitions, stored;
};

// Something of content from its JSON.
template <class T>
std::shared_ptr<T> Read(std::string_view json) {
  std::shared_ptr<T> value;
  FillValue(valueType<std::shared_ptr<T>>, &value, ParseJson(json));
  return value;
}

}  // namespace model
