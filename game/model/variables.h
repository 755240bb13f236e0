#pragma once
#include <optional>
#include <string>

#include "engine/core/event.h"
#include "engine/core/ordered_map.h"

// Named texts that stay with the player: the name of a cat, what a story has switched on. Texts quote them between
// percent signs: "Hello, %CatName%!".
namespace model {

struct VariablesDef {
  engine::OrderedMap<std::string, std::string> DefaultValues;
};

class VariablesData {
public:
  engine::Event<std::string> VariableChanged;
  std::optional<std::string> GetVariable(std::string_view name) const;
  void SetVariable(const std::string& name, const std::optional<std::string>& value);  // nullopt removes it

  std::string Save() const;  // "CatName=Tom;Hour=7;"
  void Restore(const std::string& save);

private:
  engine::OrderedMap<std::string, std::string> variables;
};

class VariablesController {
public:
  VariablesController(VariablesData& data, VariablesDef& def) : data(data), def(def) {}
  std::optional<std::string> GetVariable(std::string_view name) const { return data.GetVariable(name); }
  void SetVariable(const std::string& name, const std::optional<std::string>& value) { data.SetVariable(name, value); }
  void UpdateValues();  // what is not set gets its default
  std::string ReplaceVariables(std::string_view text) const;

private:
  VariablesData& data;
  VariablesDef& def;
};

}  // namespace model
