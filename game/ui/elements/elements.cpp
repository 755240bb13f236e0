/*
 * Connects elements with those who wait for them by id. An element completes its id and registers
 * on start, and leaves when it is destroyed; the manager offers it to groups, which remember whom
 * they took. onRemove goes by that memory rather than by the expression, so it answers an earlier
 * onAdd even if the id has changed since.
 */
#include "game/ui/elements/elements.h"

#include <regex>

#include "game/foundation/container.h"
#include "game/foundation/service.h"

namespace ui {

SERVICE(ElementManager)

REFLECT(BehaviourElement, Component, Id)

void BehaviourElement::OnStart() {
  isStarted = true;
  Locks.OnChange().Always([this](bool isLocked) { SetLocked(isLocked); });
  // Comes before registering, because groups match the id at that moment: "Shop{0}" on an object
  // Buy becomes "ShopBuy". Just the first {0} is replaced.
  if (auto at = Id.find("{0}"); at != Id.npos) Id.replace(at, 3, Object().Name);
  Container::Get<ElementManager>().RegisterElement(*this);
}

void BehaviourElement::OnDestroy() {
  if (auto* manager = Container::Find<ElementManager>(); isStarted && manager) manager->UnregisterElement(*this);
}

struct ElementManager::Group : Subscription::Slot, std::enable_shared_from_this<Group> {
  std::optional<std::regex> regexp;  // none: what was asked for was none
  Handler onAdd, onRemove;
  std::vector<BehaviourElement*> members;
  std::weak_ptr<State> state;

  void Offer(BehaviourElement& element) {
    if (!regexp || !std::regex_search(element.Id, *regexp)) return;
    members.push_back(&element);
    onAdd(element);
  }
  void Withdraw(BehaviourElement& element) {
    // Out of the list before the handler runs, so a handler that gets back here with the same
    // element isn't called twice.
    if (std::erase(members, &element)) onRemove(element);
  }
  void End() override {
    // Leaves the manager first, so that nobody new is offered while the members go.
    if (auto from = state.lock()) std::erase(from->groups, shared_from_this());
    while (!members.empty()) Withdraw(*members.front());
  }
};

BehaviourElement* ElementManager::FindElement(std::string_view id) const {
  auto found = std::ranges::find(state->elements, id, [](auto* element) { return std::string_view(element->Id); });
  return found == state->elements.end() ? nullptr : *found;
}

Subscription ElementManager::RegisterGroup(const std::string& regexp, Handler onAdd, Handler onRemove) {
  auto group = std::make_shared<Group>();
  try {
    group->regexp = regexp;
  } catch (const std::regex_error&) {
    // The optional stays empty, so the group joins the list but takes nobody.
    Console::Error("\"" + regexp + "\" is no regular expression");
  }
  group->onAdd = std::move(onAdd);
  group->onRemove = std::move(onRemove);
  group->state = state;
  state->groups.push_back(group);
  for (auto* element : std::vector(state->elements)) group->Offer(*element);
  return Subscription(group);
}

void ElementManager::RegisterElement(BehaviourElement& element) {
  state->elements.push_back(&element);
  for (auto& group : std::vector(state->groups)) group->Offer(element);
}

void ElementManager::UnregisterElement(BehaviourElement& element) {
  if (std::erase(state->elements, &element) == 0) return;
  for (auto& group : std::vector(state->groups)) group->Withdraw(element);
}

}  // namespace ui
