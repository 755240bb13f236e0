#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "game/foundation/random_utils.h"

// Birds come and go while nobody looks: one that has left the picture sits somewhere else the next time.
namespace world {
namespace {

struct BirdSlot;

struct BirdsManager {
  std::vector<std::pair<BirdSlot*, bool>> slots;  // whether the bird there is in sight
  void SetVisible(BirdSlot& slot, bool visible);
  static BirdsManager& All() {
    static BirdsManager manager;
    return manager;
  }
};

// Beside the renderer of a bird.
struct Bird : Component {
  Event<> onBecameVisible, onBecameInvisible;
  void OnVisible() override { onBecameVisible(); }
  void OnInvisible() override { onBecameInvisible(); }
};
REFLECT(Bird, Component)

struct BirdSlot : Component {
  Asset<engine::Template> Template;
  Ref<Node> currentObject;  // one may sit there from the start

  bool Empty() const { return !currentObject; }
  void OnStart() override {
    BirdsManager::All().slots.emplace_back(this, false);
    Watch();
  }
  void OnDestroy() override {
    std::erase_if(BirdsManager::All().slots, [&](auto& slot) { return slot.first == this; });
  }
  void SwitchVisibility(bool visible) {
    if (auto gone = std::exchange(currentObject, nullptr)) gone->Destroy();
    if (!visible || !Template) return;
    currentObject = Instantiate(*Template->Root, &Object(), {.AtOrigin = true});
    Watch();
  }

private:
  std::vector<Subscription> watching;
  void Watch() {
    watching.clear();
    auto* bird = currentObject ? currentObject->GetBelow<Bird>() : nullptr;
    if (!bird) return;
    watching.push_back(bird->onBecameVisible.Subscribe([this] { BirdsManager::All().SetVisible(*this, true); }));
    watching.push_back(bird->onBecameInvisible.Subscribe([this] { BirdsManager::All().SetVisible(*this, false); }));
  }
};
REFLECT(BirdSlot, Component, Template, currentObject)

void BirdsManager::SetVisible(BirdSlot& slot, bool visible) {
  for (auto& [one, isSeen] : slots)
    if (one == &slot) isSeen = visible;
  if (visible) return;
  slot.SwitchVisibility(false);
  std::vector<BirdSlot*> unseen;
  for (auto& [other, isSeen] : slots)
    if (!isSeen && other != &slot && other->Empty()) unseen.push_back(other);
  if (auto* next = GetRandom(unseen)) (*next)->SwitchVisibility(true);
}

}  // namespace
}  // namespace world
