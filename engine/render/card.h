#pragma once
#include <atomic>
#include <utility>

namespace engine {

// Something that lies on the graphics card. May die on any thread; the card forgets it before the next drawing. It
// reads as empty once the context of OpenGL in which it was made is gone.
class CardObject {
public:
  enum Kind { Texture, Buffer, Frame, Depth, Program };
  CardObject() = default;
  CardObject(Kind kind, unsigned id) : kind(kind), id(id), context(now) {}
  CardObject(CardObject&& other) noexcept : kind(other.kind), id(std::exchange(other.id, 0)), context(other.context) {}
  CardObject& operator=(CardObject&& other) noexcept {
    std::swap(kind, other.kind);
    std::swap(id, other.id);
    std::swap(context, other.context);
    return *this;
  }
  ~CardObject();
  unsigned Id() const { return context == now ? id : 0; }
  explicit operator bool() const { return Id() != 0; }
  static void ForgetAll();  // another context begins

private:
  Kind kind = Texture;
  unsigned id = 0;
  int context = 0;
  static inline std::atomic<int> now = 0;
};

}  // namespace engine
