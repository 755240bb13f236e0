/*
 * Puts the player into groups of the running tests and applies the overrides of these groups to
 * the game's definitions. Update first drops results that no longer hold, then lets Resolve decide
 * the tests without a result, and last activates each group that isn't active yet. A result is an
 * index into the test's groups, or -1 for a player who takes no part. Draws are kept in the
 * storage as well as in the saved section, so a test that is resolved again finds its earlier
 * draw.
 */
#include "game/state/ab_tests.h"

#include "engine/scene/component.h"
#include "game/analytics/analytics.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/moments.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/model/rewards.h"
#include "game/state/definitions/definitions.h"

namespace state {

SERVICE(AbTestsController)
AT(QuitCore, After("ContinualQueueReset"), "AbTests", [] { Get<AbTestsController>().Update(); })

REFLECT(AbGroupDef, void, Name, Weight, IsDisabled, Overrides, LocalizationOverrides)
REFLECT(AbTestDef, void, Id, Restriction, Chance, Groups, Tags)
REFLECT(AbTestsDef, void, AbTests)
SECTION(AbTestsDef, "AbTests")
REFLECT(ResolvedTestSave, void, Id, Idx)
REFLECT(AbTestsSave, void, ResolvedTest, History)
SAVED_SECTION(AbTestsData, "AbTests")

const AbGroupDef* AbTestDef::GetGroup(int index) const {
  // An index of -1, or one past the end after groups were removed, gives null, and the callers
  // rely on that.
  return index >= 0 && index < std::ssize(Groups) ? &Groups[index] : nullptr;
}

const AbTestDef* AbTestsDef::GetAbTestDef(std::string_view id) const {
  auto found = std::ranges::find(AbTests, id, &AbTestDef::Id);
  return found == AbTests.end() ? nullptr : &*found;
}

AbTestsSave AbTestsData::Save() const {
  // What has been activated is not saved: it tells only what was applied to the definitions in
  // memory.
  AbTestsSave save;
  for (auto& [id, index] : ResolvedTests) save.ResolvedTest.push_back({id, index});
  save.History.assign(History.begin(), History.end());
  return save;
}

void AbTestsData::Restore(const AbTestsSave& save) {
  ResolvedTests.clear();
  for (auto& test : save.ResolvedTest) ResolvedTests[test.Id] = test.Idx;
  History = {save.History.begin(), save.History.end()};
}

void AbTestsController::Update() {
  // A result of -1 stays as long as its test exists and its restriction passes, although it has no
  // group.
  std::erase_if(data.ResolvedTests, [&](auto& resolved) {
    auto* test = defs.GetAbTestDef(resolved.first);
    if (!test || !IsPasses(test->Restriction)) return true;
    auto* group = test->GetGroup(resolved.second);
    return resolved.second != -1 && (!group || group->IsDisabled);
  });
  // Comes after the clearing, because Resolve skips every test that still has a result.
  for (auto& test : defs.AbTests) Resolve(test);
  for (auto& [id, index] : data.ResolvedTests) {
    auto* test = defs.GetAbTestDef(id);
    // Null for a test already activated, so its overrides aren't applied a second time, and for a
    // player who takes no part.
    auto* group = test && !data.ActivatedAbTests.contains(id) ? test->GetGroup(index) : nullptr;
    if (!group || !IsPasses(test->Restriction)) continue;
    data.ActivatedAbTests.insert(id);
    data.ActivatedAbGroups.insert(group->Name);
    AbGroupDef(*group).Apply(gameDef);  // which may change this very definition
  }
}

void AbTestsController::Resolve(const AbTestDef& test) {
  if (test.Id.empty() || data.ResolvedTests.contains(test.Id) || !IsPasses(test.Restriction)) return;
  // Without any weight there is nothing to draw from. No result is noted, so the test can still be
  // resolved once a group has weight.
  if (std::ranges::none_of(test.Groups, [](auto& group) { return group.GetWeight() > 0; })) return;
  auto known = storage.GetInt(test.Id);
  // An earlier draw counts if it is -1 or still names a group. A stored 2 with only two groups
  // left is out of range, so it is drawn anew.
  if (!known || (*known != -1 && !test.GetGroup(*known))) {
    // The chance is in percent: at 30, a roll of 29 goes on to the weighted choice of a group and
    // a roll of 30 gives -1.
    known = Random::Range(0, 100) < test.Chance
                ? GetWeightedRandomIndex(
                      static_cast<int>(test.Groups.size()),
                      [&](int i) { return static_cast<float>(test.Groups[i].GetWeight()); })
                : -1;
    // The -1 is stored too, so whoever was left out isn't rolled for again.
    storage.SetInt(test.Id, *known);
  }
  data.ResolvedTests[test.Id] = *known;
  auto* group = test.GetGroup(*known);
  if (!group) return;
  data.History.insert(group->Name);
  Console::Important("[AbTestsController] ABTest: " + test.Id + ", Group: " + group->Name);
}

// Every override has its own try, so one with a bad path or value is logged and the others still
// take effect.
void GroupOverrides::Apply(model::GameDef& def) const {
  for (auto& [path, value] : Overrides) {
    try {
      OverrideValue(def, path, value);
    } catch (const std::exception& error) {
      Console::Error("Can't override " + path + " to " + value + ": " + error.what());
    }
  }
  for (auto& [key, newKey] : LocalizationOverrides) {
    try {
      OverrideKey(key, newKey);
    } catch (const std::exception& error) {
      Console::Error(error.what());
    }
  }
}

// Looks through the tests in order and answers the first that has such a group, so a name shared
// by two tests leads to the earlier one.
const AbTestDef* AbTestsController::GetTestDefFromGroupName(std::string_view groupName) const {
  for (auto& test : defs.AbTests)
    if (std::ranges::find(test.Groups, groupName, &AbGroupDef::Name) != test.Groups.end()) return &test;
  return nullptr;
}

// Goes by the activated groups, so a group that has only been drawn or set isn't among them yet.
std::vector<std::string> AbTestsController::GetAbGroupsWithTag(std::string_view tag) const {
  std::vector<std::string> groups;
  for (auto& group : data.ActivatedAbGroups) {
    auto* test = GetTestDefFromGroupName(group);
    if (test && std::ranges::find(test->Tags, tag) != test->Tags.end()) groups.push_back(group);
  }
  return groups;
}

// Checks the test, its restriction and the group before it changes anything, so a throw leaves the
// result as it was. It only notes the group's index, 2 for the third one; applying overrides is
// left to Update, which passes over a test that is already active.
void AbTestsController::SetAbGroup(const std::string& abTestId, const std::string& abGroupId) {
  auto* test = defs.GetAbTestDef(abTestId);
  if (!test) throw std::runtime_error("AbTest с id=" + abTestId + " не найден");
  if (!IsPasses(test->Restriction)) throw std::runtime_error("AbTest " + abTestId + " не удовлетворяет ограничениям");
  auto group = std::ranges::find(test->Groups, abGroupId, &AbGroupDef::Name);
  if (group == test->Groups.end()) throw std::runtime_error("AbGroup с id=" + abGroupId + " не найдена");
  data.ResolvedTests[abTestId] = static_cast<int>(group - test->Groups.begin());
  data.History.insert(abGroupId);
  Console::Important("[AbTestsController] ABGroup of abTest " + abTestId + " changed to " + abGroupId + " ");
}

struct AbGroupRewardDef : model::RewardDef {
  std::string AbTestId, AbGroupId;
};
REFLECT(AbGroupRewardDef, model::RewardDef, AbTestId, AbGroupId)

struct AbGroupRewardApplier : model::RewardApplier<AbGroupRewardDef> {
  void Apply(const AbGroupRewardDef& reward, model::ResourceChangedReason) override {
    try {
      Get<AbTestsController>().SetAbGroup(reward.AbTestId, reward.AbGroupId);
    } catch (const std::exception& error) {
      Console::Log(error.what());  // a player who can't be in that group gets the rest of the reward all the same
    }
  }
};
REWARD_APPLIER(AbGroupRewardApplier)

COMMON_PARAM("AbGroup", [] {
  // Uses Find because the parameter may be asked for while there is no controller; it is empty
  // then.
  auto* tests = Find<AbTestsController>();
  return tests ? Join(tests->GetAbGroups(), ",") : "";
})

// Only players in one of the groups see this object, or all others. Decided once, when it comes to life.
struct ActivateInAbGroupsOnly : Component {
  std::vector<std::string> abGroups;
  bool invert = false;

  void OnWake() override {
    auto& mine = Container::Get<AbTestsController>().GetAbGroups();
    bool isIn = std::ranges::any_of(abGroups, [&](auto& group) { return mine.contains(group); });
    // Hides the object from players outside the groups, or from those inside when inverted. With
    // an empty list nobody is inside, so it is hidden from all unless inverted.
    if (isIn == invert) Object().SetActive(false);
  }
};
REFLECT(ActivateInAbGroupsOnly, Component, abGroups, invert)

}  // namespace state
