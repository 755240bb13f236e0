/*
 * Ties objects to the tracks of a timeline by name, and fills variables into texts. A reference
 * registers itself under its id when it wakes; a binder beside the player binds the tracks of that
 * name, both for references already there and for those that come later. The variables are shared
 * by the whole program.
 */
#include "game/story/scenes/timeline_references.h"

#include "game/foundation/service.h"
#include "game/model/variables.h"

namespace story {

SERVICE(TimelineReferenceManager)
REFLECT(TimelineReference, Component, id)
REFLECT(TimelineReferenceBinder, Component)

void TimelineReferenceManager::Register(const std::string& id, TimelineReference& reference) {
  // Added before it is announced, because a binder that hears of it looks the id up at once.
  references.Add(id, reference);
  ReferenceRegistered(id);
}

void TimelineReferenceManager::Unregister(const std::string& id, TimelineReference& reference) {
  references.Remove(id, reference);
  ReferenceUnregistered(id);
}

void TimelineReference::OnWake() {
  if (!id.empty()) Container::Get<TimelineReferenceManager>().Register(id, *this);
}
void TimelineReference::OnDestroy() {
  if (auto* manager = id.empty() ? nullptr : Container::Find<TimelineReferenceManager>())
    manager->Unregister(id, *this);
}

void TimelineReferenceBinder::Bind(const std::string& id) {
  auto* reference = Container::Get<TimelineReferenceManager>().Get(id);
  auto* player = Get<TimelinePlayer>();
  if (!reference || !player) return;
  for (auto& track : player->Tracks)
    if (track->Name == id) track->Bound = reference->Object();
}

void TimelineReferenceBinder::OnEnable() {
  auto& manager = Container::Get<TimelineReferenceManager>();
  // First those that woke earlier, then, through the subscription, those still to come.
  for (auto* reference : manager.GetAll()) Bind(reference->id);
  registered = manager.ReferenceRegistered.Subscribe([this](const std::string& id) { Bind(id); });
}

namespace {

std::map<std::string, std::string, std::less<>>& Variables() {
  static std::map<std::string, std::string, std::less<>> variables;
  return variables;
}

}  // namespace

void TimelineVariables::SetVariable(const std::string& name, std::string value) {
  Variables()[name] = std::move(value);
}

std::string TimelineVariables::GetVariable(std::string_view name) {
  auto found = Variables().find(name);
  return found == Variables().end() ? "" : found->second;
}

// Variables with % are replaced first, then those with $, whose stored names include the sign.
std::string TimelineVariables::Expand(std::string text) {
  if (text.find('%') != text.npos)
    if (auto* variables = Find<model::VariablesController>()) text = variables->ReplaceVariables(text);
  // From left to right, so that no value is taken for a name.
  for (auto at = text.find('$'); at != text.npos; at = text.find('$', at)) {
    // The longest name wins: with $A = 1 and $AB = 2, "$AB" becomes "2" and not "1B".
    const std::pair<const std::string, std::string>* longest = nullptr;
    for (auto& variable : Variables())
      if (text.compare(at, variable.first.size(), variable.first) == 0 &&
          (!longest || variable.first.size() > longest->first.size()))
        longest = &variable;
    if (longest) {
      text.replace(at, longest->first.size(), longest->second);
      at += longest->second.size();
    } else {
      // No name fits, so the sign stays in the text and the search goes on behind it.
      ++at;
    }
  }
  return text;
}

}  // namespace story
