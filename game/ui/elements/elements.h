#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "game/foundation/stackable_bool.h"

namespace engine {
struct Button;
}

// Things on the screen that know nothing of those who point at them: tutorials and boosters name them by their ids.
namespace ui {

struct BehaviourElement : engine::Component {
  std::string Id;  // "{0}" in it becomes the name of its object

  foundation::StackableBool Locks;  // while anybody holds one, fingers do nothing there

  virtual void SetHighlighted(bool highlighted) {}
  virtual void SetLocked(bool locked) {}                          // by Locks
  virtual engine::Button* FindButton() const { return nullptr; }  // that the player presses there
  void OnStart() override;
  void OnDestroy() override;

private:
  bool isStarted = false;
};

// All that have started and still exist, also hidden ones.
class ElementManager {
public:
  using Handler = std::function<void(BehaviourElement&)>;

  BehaviourElement* FindElement(std::string_view id) const;  // the first; null when there is none
  // All elements whose id the expression matches somewhere: `onAdd` hears of those that are there and of each that
  // comes, `onRemove` of each that goes and, when the subscription ends, of the rest.
  [[nodiscard]] engine::Subscription RegisterGroup(const std::string& regexp, Handler onAdd, Handler onRemove);

  void RegisterElement(BehaviourElement& element);
  void UnregisterElement(BehaviourElement& element);

private:
  struct Group;
  struct State {
    std::vector<BehaviourElement*> elements;
    std::vector<std::shared_ptr<Group>> groups;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};

}  // namespace ui
