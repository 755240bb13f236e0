#pragma once
#include <concepts>
#include <utility>

namespace engine {

// Whatever can be destroyed while others still point to it.
class Living {
public:
  Living() = default;
  Living(const Living&) {}
  Living& operator=(const Living&) { return *this; }
  virtual ~Living() { Die(); }

  // References read as empty from here on, though the memory stays until the end of the frame.
  void Die() {
    dead = true;
    if (!life) return;
    life->alive = false;
    Drop(std::exchange(life, nullptr));
  }
  bool IsDead() const { return dead; }

private:
  template <class T>
  friend class Ref;
  struct Life {
    int refs = 1;
    bool alive = true;
  };
  static void Drop(Life* life) {
    if (life && --life->refs == 0) delete life;
  }
  Life* Hold() const {
    if (dead) return nullptr;
    if (!life) life = new Life;
    ++life->refs;
    return life;
  }
  mutable Life* life = nullptr;
  bool dead = false;
};

// Points to an object that somebody else owns, and reads as empty once that is destroyed. T may be an interface.
template <class T>
class Ref {
public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* to) : to(to) {
    if constexpr (std::derived_from<T, Living>) {
      if (to) life = to->Living::Hold();
    } else if (auto* object = dynamic_cast<Living*>(to)) {
      life = object->Hold();
    }
  }
  Ref(T& to) : Ref(&to) {}
  template <std::derived_from<T> U>
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  Ref(const Ref& other) : to(other.to), life(other.life) {
    if (life) ++life->refs;
  }
  Ref(Ref&& other) noexcept : to(std::exchange(other.to, nullptr)), life(std::exchange(other.life, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(to, other.to);
    std::swap(life, other.life);
    return *this;
  }
  ~Ref() { Living::Drop(life); }

  T* Get() const { return life && life->alive ? to : nullptr; }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }
  bool operator==(const T* other) const { return Get() == other; }

private:
  T* to = nullptr;
  Living::Life* life = nullptr;
};

}  // namespace engine
