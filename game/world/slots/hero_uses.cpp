#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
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

}  // namespace
}  // namespace world
