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

// What all events share, whatever they pass on.
class AnyEventList {
public:
  bool IsEmpty() const;
  void Clear();

  AnyEventList() = default;
  AnyEventList(const AnyEventList&) {}  // a copied owner starts without listeners
  AnyEventList& operator=(const AnyEventList&) { return *this; }
  AnyEventList(AnyEventList&&) noexcept = default;
  AnyEventList& operator=(AnyEventList&&) noexcept = default;
  ~AnyEventList() { Clear(); }

protected:
  struct List;
  struct Slot : Subscription::Slot {
    std::weak_ptr<List> list;
    bool alive = true;
    void End() override;
  };
  void Add(std::shared_ptr<Slot> slot);
  // Calls the handlers that were there at the start and have not left since; call answers false to stop.
  using Call = bool (*)(Slot& slot, void* context);
  void Each(Call call, void* context) const;

private:
  std::shared_ptr<List> list;
};

template <class Function>
class EventList : public AnyEventList {
public:
  Subscription Subscribe(std::function<Function> handler) {
    auto slot = std::make_shared<Handler>(std::move(handler));
    Add(slot);
    return Subscription(std::move(slot));
  }
  // For handlers that live as long as the event itself.
  void Always(std::function<Function> handler) { Add(std::make_shared<Handler>(std::move(handler))); }

protected:
  struct Handler final : Slot {
    std::function<Function> function;
    explicit Handler(std::function<Function> function) : function(std::move(function)) {}
  };
  template <class Call>
  void Each(Call call) const {
    AnyEventList::Each(
        [](Slot& slot, void* call) { return (*static_cast<Call*>(call))(static_cast<Handler&>(slot).function); },
        &call);
  }
};

}  // namespace detail

// Handlers run inside the raising call, in the order in which they subscribed. One that is added meanwhile is called
// from the next raise on, one that has left is not called any more, one that fails is logged.
template <class... Args>
struct Event : detail::EventList<void(Args...)> {
  void operator()(const std::decay_t<Args>&... args) const {
    this->Each([&](auto& handler) {
      handler(args...);
      return true;
    });
  }
};

// An event whose handlers answer.
template <class Answer, class... Args>
struct Event<Answer(Args...)> : detail::EventList<Answer(Args...)> {
  // Asks one after the other until `enough` holds for an answer. Answers the last one given.
  template <class Enough>
  std::optional<Answer> Ask(Enough enough, const std::decay_t<Args>&... args) const {
    std::optional<Answer> last;
    this->Each([&](auto& handler) {
      last = handler(args...);
      return !enough(*last);
    });
    return last;
  }
  // Asks all.
  std::optional<Answer> Ask(const std::decay_t<Args>&... args) const {
    return Ask([](const Answer&) { return false; }, args...);
  }
};

}  // namespace engine
