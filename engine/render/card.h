#pragma once
#include <utility>

namespace engine {

// Something that lies on the graphics card. May die on any thread; the card forgets it before the next drawing.
class CardObject {
public:
  enum Kind { Texture, Buffer, Frame, Depth, Program };
  CardObject() = default;
  CardObject(Kind kind, unsigned id) : kind(kind), id(id) {}
  CardObject(CardObject&& other) noexcept : kind(other.kind), id(std::exchange(other.id, 0)) {}
  CardObject& operator=(CardObject&& other) noexcept {
    std::swap(kind, other.kind);
    std::swap(id, other.id);
    return *this;
  }
  ~CardObject();
  unsigned Id() const { return id; }
  explicit operator bool() const { return id != 0; }

private:
  Kind kind = Texture;
  unsigned id = 0;
};

}  // namespace engine
