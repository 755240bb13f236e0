#pragma once
#include <set>

#include "engine/core/ordered_map.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/game_def.h"
#include "game/model/restrictions.h"

// Some players get a game that differs a little: the groups of a test, with what each changes in the definitions and
// texts. A player stays in a group for good; what it changes is set anew in each run.
namespace state {

// What differs for some players.
struct GroupOverrides {
  OrderedMap<std::string, std::string> Overrides;              // path of a definition's member: its value as JSON
  OrderedMap<std::string, std::string> LocalizationOverrides;  // key of a text: the key of the one shown instead
  void Apply(model::GameDef& def) const;                       // what doesn't fit is logged
};

struct AbGroupDef : GroupOverrides {
  std::string Name;
  int Weight = 0;
  bool IsDisabled = false;  // takes nobody new
  int GetWeight() const { return IsDisabled ? 0 : Weight; }
};

struct AbTestDef {
  std::string Id;
  model::Restrictions Restriction;
  int Chance = 0;  // percent of the players who get into a group
  std::vector<AbGroupDef> Groups;
  std::vector<std::string> Tags;
  const AbGroupDef* GetGroup(int index) const;
};

struct AbTestsDef {
  std::vector<AbTestDef> AbTests;
  const AbTestDef* GetAbTestDef(std::string_view id) const;
};

struct ResolvedTestSave {
  std::string Id;
  int Idx = 0;
};
struct AbTestsSave {
  std::vector<ResolvedTestSave> ResolvedTest;
  std::vector<std::string> History;
};

struct AbTestsData {
  std::map<std::string, int> ResolvedTests;                   // the group's place by test; -1: in none of them
  std::set<std::string> History;                              // all groups that the player was ever in
  std::set<std::string> ActivatedAbTests, ActivatedAbGroups;  // in this run

  AbTestsSave Save() const;
  void Restore(const AbTestsSave& save);
};

class AbTestsController {
public:
  AbTestsController(AbTestsDef& defs, AbTestsData& data, model::GameDef& gameDef)
      : defs(defs), data(data), gameDef(gameDef) {}

  // When the state is restored and the texts are loaded, and after each picture.
  void Update();
  const std::set<std::string>& GetAbGroups() const { return data.ActivatedAbGroups; }
  const std::set<std::string>& GetAbGroupHistory() const { return data.History; }
  std::vector<std::string> GetAbGroupsWithTag(std::string_view tag) const;
  const AbTestDef* GetTestDefFromGroupName(std::string_view groupName) const;
  void SetAbGroup(const std::string& abTestId, const std::string& abGroupId);  // throws when the player can't be in it

private:
  void Resolve(const AbTestDef& test);

  AbTestsDef& defs;
  AbTestsData& data;
  model::GameDef& gameDef;
  KeyValueStorage storage{"AbTests"};  // outlives the player's state
};

}  // namespace state
