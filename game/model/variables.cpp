/*
 * Keeps named texts for the player and puts them into other texts. VariablesData holds them,
 * reports changes and turns them into one line of text and back; the controller adds defaults and
 * replaces placeholders. A reward sets a variable and a restriction compares one, both directly on
 * the data, so they share the same values and the same event.
 */
#include "game/model/variables.h"

#include "engine/core/text.h"
#include "game/foundation/service.h"
#include "game/model/rewards.h"
#include "game/model/sections.h"

namespace model {

SERVICE(VariablesController)

REFLECT(VariablesDef, void, DefaultValues)
SECTION(VariablesDef, "Variables")
SAVED_SECTION(VariablesData, "Variables")

namespace {

// Players type some of the values, so what parts them is written as a code: %3B.
std::string Escape(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    // The percent sign is escaped too, or a typed "%3B" would come back as a semicolon. "a;b%3B"
    // is written as "a%3Bb%253B" and read back unchanged.
    if (c == ';') escaped += "%3B";
    else if (c == '=') escaped += "%3D";
    else if (c == '%') escaped += "%25";
    else escaped += c;
  }
  return escaped;
}
std::string Unescape(std::string_view text) {
  std::string plain;
  for (; !text.empty(); text.remove_prefix(1)) {
    auto code = text.substr(0, 3);
    // Only these three codes count, in capitals; any other percent sign stays as it is.
    char c = code == "%3B" ? ';' : code == "%3D" ? '=' : code == "%25" ? '%' : 0;
    plain += c ? c : text[0];
    // Two here and one by the loop make up the three characters of a code.
    if (c) text.remove_prefix(2);
  }
  return plain;
}

bool IsNameCharacter(char32_t c) {
  auto isIn = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
  bool isSign = isIn(0x2000, 0x2BFF) || isIn(0x3000, 0x3004) || isIn(0x3008, 0x3030) || isIn(0xFF00, 0xFF65);
  // The subtraction is unsigned: what lies below 'a' wraps to a huge number, so one comparison
  // checks both ends. 'K' | 32 is 'k', which gives 10 and passes; '5' wraps and fails.
  return c == '_' || isIn('0', '9') || (c | 32) - 'a' < 26 ||
         (c >= 0xC0 && c != 0xD7 && c != 0xF7 && c != 0xFFFD && !isSign);
}

}  // namespace

std::optional<std::string> VariablesData::GetVariable(std::string_view name) const {
  auto* value = variables.Find(name);
  return value ? std::optional(*value) : std::nullopt;
}

void VariablesData::SetVariable(const std::string& name, const std::optional<std::string>& value) {
  // Neither setting the same value again nor removing what isn't there raises the event.
  if (GetVariable(name) == value) return;
  if (value) variables[name] = *value;
  else std::erase_if(variables, [&](auto& entry) { return entry.first == name; });
  // Raised after the change, so that handlers read the new value.
  VariableChanged(name);
}

std::string VariablesData::Save() const {
  std::string save;
  for (auto& [name, value] : variables) save += Escape(name) + "=" + Escape(value) + ";";
  return save;
}

void VariablesData::Restore(const std::string& save) {
  // What was there before is dropped, and no event is raised for what is restored.
  variables.clear();
  for (std::string_view rest = save; !rest.empty();) {
    // The last entry may lack its semicolon: the end is then the end of the text.
    auto end = std::min(rest.find(';'), rest.size());
    auto entry = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    auto name = entry.find('=');
    if (name == entry.npos) continue;
    auto value = entry.substr(name + 1);
    // The value stops at a second '=': "A=1=2;" gives A the value "1". Save escapes the sign, so
    // its own values are never cut.
    variables[Unescape(entry.substr(0, name))] = Unescape(value.substr(0, value.find('=')));
  }
}

void VariablesController::UpdateValues() {
  // Goes after Restore, which would clear the defaults again. A value the player has, even an
  // empty one, is kept.
  for (auto& [name, value] : def.DefaultValues)
    if (!data.GetVariable(name)) data.SetVariable(name, value);
}

std::string VariablesController::ReplaceVariables(std::string_view text) const {
  // With CatName set to Tom, "50% off, %CatName%" becomes "50% off, Tom": the first sign has no
  // name after it and is copied alone, the second opens a name of 7 bytes, and 9 bytes are
  // replaced. Values go straight to the result, so a placeholder inside a value is not replaced.
  std::string result;
  while (!text.empty()) {
    auto start = text.find('%');
    result += text.substr(0, start);
    if (start == text.npos) break;
    text.remove_prefix(start);
    auto rest = text.substr(1);
    // In bytes, up to the last character that belongs to the name; the one that ends the loop is
    // taken from rest but not counted.
    std::size_t length = 0;
    while (!rest.empty() && IsNameCharacter(TakeCodePoint(rest))) length = text.size() - rest.size() - 1;
    auto name = text.substr(1, length);
    bool isClosed = length > 0 && text.substr(length + 1).starts_with('%');
    auto value = isClosed ? GetVariable(name) : std::nullopt;
    // What is between two signs is one placeholder, known or not: the second sign opens no other.
    auto used = isClosed ? length + 2 : 1;
    result += value ? *value : std::string(text.substr(0, used));
    text.remove_prefix(used);
  }
  return result;
}

struct VariableRewardDef : RewardDef {
  std::string Name, Value;
};
REFLECT(VariableRewardDef, RewardDef, Name, Value)

struct VariableRewardApplier : RewardApplier<VariableRewardDef> {
  void Apply(const VariableRewardDef& reward, ResourceChangedReason) override {
    Get<VariablesData>().SetVariable(reward.Name, reward.Value);
  }
  std::optional<bool> IsNeeded(const VariableRewardDef& reward) override {
    // A variable that isn't set differs from any text, so the reward is needed then, even for an
    // empty value.
    return Get<VariablesData>().GetVariable(reward.Name) != reward.Value;
  }
};
REWARD_APPLIER(VariableRewardApplier)

struct VariableRestrictionDef : RestrictionDef {
  std::string Variable;
  std::optional<std::string> Value;
  // Without a Value in the content this passes only while the variable isn't set.
  bool IsPasses() const override { return Get<VariablesData>().GetVariable(Variable) == Value; }
};
REFLECT(VariableRestrictionDef, RestrictionDef, Variable, Value)

}  // namespace model
