/*
 * Runs the signals of a scene: clips that do something to the game once the time reaches their
 * start. The track finds those that are due and calls Execute, and each kind of signal puts its
 * own work into ExecuteImpl.
 */
#include "game/foundation/container.h"
#include "game/model/variables.h"
#include "game/story/scenes/clips.h"
#include "game/world/rooms/decors.h"
#include "game/world/slots/slots_controller.h"

namespace story {

REFLECT(SignalBehaviour, TimelineClip)

struct SignalsTrack : TimelineTrack {
  // Looks at each clip whose start has passed, not just the running one, so a jump in time misses
  // none. Execute is called again in every later frame.
  void OnFrame(TimelinePlayer& player) override {
    for (auto& clip : Clips) {
      auto* signal = dynamic_cast<SignalBehaviour*>(clip.get());
      if (!signal || clip->Start > player.Time()) continue;
      if (Muted) signal->Forget();
      else try {
          signal->Execute();
        } catch (...) {
          // A signal that fails is logged, and the ones after it still get their turn.
          LogCurrentException("signal of a scene");
        }
    }
  }
};
REFLECT(SignalsTrack, TimelineTrack)

struct SetVariableBehaviour : SignalBehaviour {
  std::string Id, Value;
  // An empty value is handed on as no value at all.
  void ExecuteImpl() override {
    if (auto* variables = Find<model::VariablesController>())
      variables->SetVariable(Id, Value.empty() ? std::nullopt : std::optional(Value));
  }
};
REFLECT(SetVariableBehaviour, SignalBehaviour, Id, Value)

struct SetSlotItemBehaviour : SignalBehaviour {
  std::string SlotId, ItemId;
  bool DontUnlockSlot = false;
  void ExecuteImpl() override {
    auto& slots = Get<world::SlotsController>();
    if (!DontUnlockSlot) slots.UnlockSlot(SlotId);
    slots.IntallSlotItem(ItemId);
  }
};
REFLECT(SetSlotItemBehaviour, SignalBehaviour, SlotId, ItemId, DontUnlockSlot)

// Scenery comes or goes, for good.
struct ChangeStateBehaviour : SignalBehaviour {
  std::string DynamicObjectId;
  bool Activate = true;
  void ExecuteImpl() override { Get<world::DecorsController>().SetDecorVisible(DynamicObjectId, Activate); }
};
REFLECT(ChangeStateBehaviour, SignalBehaviour, DynamicObjectId, Activate)

}  // namespace story
