#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Logs the exception being handled. For the places that must go on whatever a callee does.
void LogCurrentException(std::string_view where) noexcept;

// Ends what it stands for when it dies.
class [[nodiscard]] Subscription {
public:
  struct Slot {
    virtual ~Slot() = default;
    virtual void End() = 0;
  };
  Subscription() = default;
  explicit Subscription(std::shared_ptr<Slot> slot) : slot(std::move(slot)) {}
  Subscription(Subscription&&) noexcept = default;
  Subscription& operator=(Subscription&& other) noexcept {
    Subscription old(std::move(*this));
    slot = std::move(other.slot);
    return *this;
  }
  ~Subscription() { End(); }
  void End() {
    if (auto ending = std::exchange(slot, nullptr)) ending->End();
  }
  explicit operator bool() const { return slot != nullptr; }

private:
  std::shared_ptr<Slot> slot;
};

namespace detail {

template <class Function>
class EventList {
public:
  Subscription Subscribe(std::function<Function> handler) {
    auto slot = Add(std::move(handler));
    return Subscription(std::move(slot));
  }
  // For handlers that live as long as the event itself.
  void Always(std::function<Function> handler) { Add(std::move(handler)); }
  bool IsEmpty() const { return !list || list->slots.empty(); }
  void Clear() {
    if (list) list->EndAll();
  }

  EventList() = default;
  EventList(const EventList&) {}  // a copied owner starts without listeners
  EventList& operator=(const EventList&) { return *this; }
  EventList(EventList&&) noexcept = default;
  EventList& operator=(EventList&&) noexcept = default;
  ~EventList() { Clear(); }

protected:
  struct List;
  struct Slot final : Subscription::Slot {
    std::function<Function> handler;
    std::weak_ptr<List> list;
    bool alive = true;

    void End() override {
      if (!std::exchange(alive, false)) return;
      if (auto from = list.lock()) from->Sweep();
    }
  };
  struct List {
    std::vector<std::shared_ptr<Slot>> slots;
    int raising = 0;

    void Sweep() {
      if (raising) return;
      std::vector<std::shared_ptr<Slot>> dead;  // what handlers hold dies after the list is whole again
      std::erase_if(slots, [&](auto& slot) { return !slot->alive && (dead.push_back(std::move(slot)), true); });
    }
    void EndAll() {
      for (auto& slot : slots) slot->alive = false;
      Sweep();
    }
  };

  // Calls the handlers that were there at the start and have not left since; call answers false to stop.
  template <class Call>
  void Each(Call call) const {
    if (!list || list->slots.empty()) return;
    auto keep = list;
    struct Raise {
      List& list;
      explicit Raise(List& list) : list(list) { ++list.raising; }
      ~Raise() {
        if (--list.raising == 0) list.Sweep();
      }
    } raise(*keep);
    for (std::size_t i = 0, count = keep->slots.size(); i < count; ++i) {
      Slot& slot = *keep->slots[i];
      if (!slot.alive) continue;
      try {
        if (!call(slot.handler)) break;
      } catch (...) {
        LogCurrentException("event handler");
      }
    }
  }

private:
  std::shared_ptr<Slot> Add(std::function<Function> handler) {
    if (!list) list = std::make_shared<List>();
    auto slot = std::make_shared<Slot>();
    slot->handler = std::move(handler);
    slot->list = list;
    list->slots.push_back(slot);
    return slot;
  }
  std::shared_ptr<List> list;
};

}  // namespace detail

// Handlers run inside the raising call, in the order in which they subscribed. One that is added meanwhile is called
// from the next raise on, one that has left is not called any more, one that fails is logged.
template <class... Args>
struct Event : detail::EventList<void(Args...)> {
  void operator()(const std::decay_t<Args>&... args) const {
    this->Each([&](auto& handler) { return handler(args...), true; });
  }
};

// An event whose handlers answer.
template <class Answer, class... Args>
struct Event<Answer(Args...)> : detail::EventList<Answer(Args...)> {
  // Asks one after the other until `enough` holds for an answer. Answers the last one given.
  template <class Enough>
  std::optional<Answer> Ask(Enough enough, const std::decay_t<Args>&... args) const {
    std::optional<Answer> last;
    this->Each([&](auto& handler) { return last = handler(args...), !enough(*last); });
    return last;
  }
  // Asks all.
  std::optional<Answer> Ask(const std::decay_t<Args>&... args) const {
    return Ask([](const Answer&) { return false; }, args...);
  }
};

}  // namespace engine
