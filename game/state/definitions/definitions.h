#pragma once
#include <map>

#include "engine/async/task.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "game/model/game_def.h"
#include "game/model/section_files.h"

// From the files of content/definitions to the sections of GameDef: each file is read and filled by a job of its own,
// and in between patches change what was read.
//
//   auto definitions = std::make_shared<Definitions>();          reads from here on
//   definitions->AddPatcher([](DefCollection& defs) { … });      until they are loaded
//   co_await definitions->Load(Get<GameDef>());
namespace state {

// The sections as documents.
class DefCollection {
public:
  Json* TryGetValue(std::string_view section) const;  // null when there is none, or its file can't be read
  void SetValue(std::string_view section, Json document);

private:
  friend class Definitions;
  std::map<std::string, std::shared_ptr<Json>, std::less<>> sections;
};

using Patcher = std::function<void(DefCollection&)>;

class Definitions {
public:
  Definitions();
  // Lower ones come first, those with the same priority in the order in which they were added. A failure is logged.
  void AddPatcher(Patcher patcher, int priority = 0) { patchers.emplace(priority, std::move(patcher)); }
  Task<> Load(model::GameDef& def);  // a section that fails keeps what it had got and its defaults

private:
  struct File {
    std::string section;
    const model::SectionFiles* patch;  // of a file that completes the section
    Completion<std::shared_ptr<Json>> document;
  };
  std::vector<File> files;
  std::multimap<int, Patcher> patchers;

public:
  Scope scope;
};

Patcher MakePatcher(const model::SectionFiles& patch, std::shared_ptr<const Json> document);

// Sets a member of the loaded definitions: "Shop.GoldPacks.gold_small.Priority". Items of lists go by their number or
// their Id. The value is JSON. Throws, and changes nothing, when there is no such member or the value does not fit.
void OverrideValue(model::GameDef& def, std::string_view path, std::string_view value);
// Makes a text show another one, in all languages.
void OverrideKey(const std::string& key, const std::string& newKey);

// Logs each fault of content/definitions with file and line: unknown sections, kinds, members and ids, wrong values.
void CheckDefinitions();
// Which member names an item elsewhere: CHECK_IDS("ProductId", "InApps", "Products"), or only that of one type, and
// what lies in the items of a list: CHECK_IDS("SlotItemRewardDef.ItemId", "Slots", "Slots.Items").
bool CheckIds(const char* member, const char* section, const char* list);

}  // namespace state

#define CHECK_IDS(...) \
  [[maybe_unused]] static const bool ENGINE_JOIN(added, __COUNTER__) = ::state::CheckIds(__VA_ARGS__);
