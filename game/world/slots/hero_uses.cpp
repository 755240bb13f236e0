#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/slots_view_controller.h"

// People use what stands in the house: see People/Use.
namespace world {
namespace {

// Whoever is free may do it, one at a time, and only with what isn't white any more.
struct SlotHeroInteraction : HeroInteraction {
  std::string slotId;  // none: it is always there

  bool IsFor(HeroType) const override { return true; }
  bool CanBeStarted() const override {
    if (!action || action->IsRunning()) return false;
    auto* slot = slotId.empty() ? nullptr : Container::Get<SlotsViewController>().GetSlotView(slotId);
    return !slot || !slot->Slot().ItemId.Value().empty();
  }
};
REFLECT(SlotHeroInteraction, HeroInteraction, slotId)

// Takes something in his hand and makes a movement with it, several times.
struct UseHeroAction : HeroAction {
  Asset<Template> item;  // none: with bare hands
  std::string trigger;
  int times = 3;
  float duration = 1.2f;  // of one

  void OnEnter() override {
    if (!args.Hero || !args.Hero->Animator) return Finish();
    if (auto* hands = args.Hero->Get<HeroSockets>(); hands && item)
      hands->SetItem(HeroSocketType::RightHand, item.Get());
    Do(Use());
  }
  void OnExit() override {
    if (auto* hands = args.Hero ? args.Hero->Get<HeroSockets>() : nullptr; hands && item)
      hands->SetItem(HeroSocketType::RightHand, nullptr);
  }

private:
  Task<> Use() {
    co_await Delay(.3);
    for (int i = 0; i < times && args.Hero; ++i) {
      args.Hero->Animator->SetTrigger(trigger);
      co_await Delay(duration);
    }
    co_await Delay(.3);
  }
};
REFLECT(UseHeroAction, HeroAction, item, trigger, times, duration)

// Who is free comes to the thing that was tapped: he sits down on it, or uses it at the spot of its slot.
struct HeroUserInteractionEffect : UserInteractionEffect {
  void Play() override {
    if (action && action->IsRunning()) return;
    action = FindAction();
    auto* hero = action ? FindHero() : nullptr;
    if (!hero) return;
    hero->InteractingItem = &Object();
    ended = action->Finished.Subscribe([hero = Ref<HeroView>(hero)] {
      if (hero) hero->InteractingItem = nullptr;
    });
    hero->Get<HeroAgent>()->Do(*action);
  }
  void OnDisable() override {
    if (action) action->Finish();
  }

private:
  Ref<HeroAction> action;
  Subscription ended;

  HeroAction* FindAction() {
    auto* slot = Object().GetAbove<SlotView>();
    auto& thing = slot ? slot->Object() : Object();  // seats may be the same for all that can stand there
    bool hasSeats = false;
    thing.EachBelow([&](Node& node) { hasSeats |= node.Name.starts_with("Seat"); });
    if (hasSeats) {
      auto* sit = thing.Get<HeroAction>();
      return sit ? sit : static_cast<HeroAction*>(thing.Add(*FindType<Component>("SitHeroAction")));
    }
    for (auto* use : Scene::All<SlotHeroInteraction>()) {
      auto* spot = use->Object().Parent();
      bool isHere = slot && (use->slotId == slot->Slot().Id || (spot && spot->Name == slot->Slot().Id));
      if (isHere && use->CanBeStarted()) return use->action.Get();
    }
    return nullptr;
  }
  // Two who talk are left to it, and who sits stays.
  HeroView* FindHero() const {
    auto far = [&](HeroView& hero) { return Distance(hero.Object().Position(), Object().Position()); };
    HeroView* nearest = nullptr;
    for (auto* hero : Scene::All<HeroView>()) {
      auto* behaviour = hero->Get<HeroAgent>();
      if (!behaviour || !behaviour->IsEnabled() || !hero->Animator || hero->InteractingItem || far(*hero) > 12)
        continue;
      auto is = [&](const char* state) { return hero->Animator->Value(state) != 0; };
      if (is("IsSitting") || is("IsTalking") || is("IsListening")) continue;
      if (!nearest || far(*hero) < far(*nearest)) nearest = hero;
    }
    return nearest;
  }
};
REFLECT(HeroUserInteractionEffect, UserInteractionEffect)

}  // namespace
}  // namespace world
