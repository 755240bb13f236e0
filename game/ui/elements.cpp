/*
 * Keeps a list of started elements and tells groups, each a regular expression with two handlers,
 * who comes and goes. OnStart and OnDestroy of an element feed the list; RegisterGroup also
 * reports those already in it. Groups hold the shared State weakly, so a subscription may end
 * after its manager is gone.
 */
#include "game/ui/elements.h"

#include <regex>

#include "game/foundation/container.h"

namespace ui {

REFLECT(BehaviourElement, Component, Id)

void BehaviourElement::OnStart() {
  isStarted = true;
  Container::Get<ElementManager>().RegisterElement(*this);
}

void BehaviourElement::OnDestroy() {
  if (auto* manager = Container::Find<ElementManager>(); isStarted && manager) manager->UnregisterElement(*this);
}

struct ElementManager::Group : Subscription::Slot, std::enable_shared_from_this<Group> {
  std::regex regexp;
  Handler onAdd, onRemove;
  std::weak_ptr<State> state;

  bool IsPass(const BehaviourElement& element) const { return std::regex_search(element.Id, regexp); }
  void End() override {
    auto from = state.lock();
    // A second End finds the group gone from the list and tells nobody.
    if (!from || std::erase(from->groups, shared_from_this()) == 0) return;
    for (auto* element : std::vector(from->elements))
      if (IsPass(*element)) onRemove(*element);
  }
};

BehaviourElement* ElementManager::FindElement(std::string_view id) const {
  auto found = std::ranges::find(state->elements, id, [](auto* element) { return std::string_view(element->Id); });
  return found == state->elements.end() ? nullptr : *found;
}

Subscription ElementManager::RegisterGroup(const std::string& regexp, Handler onAdd, Handler onRemove) {
  auto group = std::make_shared<Group>();
  // A malformed expression throws here, before the group is in the list.
  group->regexp = regexp;
  group->onAdd = std::move(onAdd);
  group->onRemove = std::move(onRemove);
  group->state = state;
  state->groups.push_back(group);
  // Walks a copy, since onAdd may bring further elements. RegisterElement reports those to the
  // group, which is in the list by now, so they are told of once.
  for (auto* element : std::vector(state->elements))
    if (group->IsPass(*element)) group->onAdd(*element);
  return Subscription(group);
}

void ElementManager::RegisterElement(BehaviourElement& element) {
  state->elements.push_back(&element);
  for (auto& group : std::vector(state->groups))
    if (group->IsPass(element)) group->onAdd(element);
}

void ElementManager::UnregisterElement(BehaviourElement& element) {
  if (std::erase(state->elements, &element) == 0) return;
  for (auto& group : std::vector(state->groups))
    if (group->IsPass(element)) group->onRemove(element);
}

}  // namespace ui
