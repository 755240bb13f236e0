/*
 * Keeps the handlers of an event in a shared list that the first Add creates. Ending a slot marks
 * it dead and asks the list to sweep; while a raise is running the sweep waits, so the positions
 * that Each walks stay valid, and the outermost raise sweeps on its way out.
 */
#include "engine/core/event.h"

namespace engine::detail {

struct AnyEventList::List {
  std::vector<std::shared_ptr<Slot>> slots;
  int raising = 0;

  void Sweep() {
    if (raising) return;
    auto isDead = [](auto& slot) { return !slot->alive; };
    std::vector<std::shared_ptr<Slot>> dead;  // what handlers hold dies after the list is whole again
    std::ranges::copy_if(slots, std::back_inserter(dead), isDead);
    std::erase_if(slots, isDead);
  }
};

void AnyEventList::Slot::End() {
  if (!std::exchange(alive, false)) return;
  if (auto from = list.lock()) from->Sweep();
}

bool AnyEventList::IsEmpty() const { return !list || list->slots.empty(); }

void AnyEventList::Clear() {
  if (!list) return;
  for (auto& slot : list->slots) slot->alive = false;
  list->Sweep();
}

void AnyEventList::Add(std::shared_ptr<Slot> slot) {
  if (!list) list = std::make_shared<List>();
  slot->list = list;
  list->slots.push_back(std::move(slot));
}

void AnyEventList::Each(Call call, void* context) const {
  if (!list || list->slots.empty()) return;
  // A handler may destroy the event itself; this second owner keeps the list until the loop and
  // the guard are done.
  auto keep = list;
  struct Raise {
    List& list;
    explicit Raise(List& list) : list(list) { ++list.raising; }
    ~Raise() {
      if (--list.raising == 0) list.Sweep();
    }
  } raise(*keep);
  for (std::size_t i = 0, count = keep->slots.size(); i < count; ++i) {
    // Refers to the slot and not to its pointer, which moves when a handler subscribes and the
    // vector grows.
    auto& slot = *keep->slots[i];
    if (!slot.alive) continue;
    try {
      if (!call(slot, context)) break;
    } catch (...) {
      LogCurrentException("event handler");
    }
  }
}

}  // namespace engine::detail
