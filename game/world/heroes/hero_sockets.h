#pragma once
#include "engine/assets/template.h"

namespace world {

enum class HeroSocketType { RightHand = 0, LeftHand = 1, Extra1 = 100, Extra2 = 101, Extra3 = 102, Extra4 = 103 };

// Something on what is held that acts when it is used.
struct IHeroItemAction {
  virtual ~IHeroItemAction() = default;
  virtual void Use() = 0;
};

struct HeroSocket {
  HeroSocketType Type = HeroSocketType::RightHand;
  engine::Ref<engine::Node> Point;
  std::string Clip;  // lies over all others while something is there
  engine::Ref<engine::Node> Item;
};

// What somebody holds. Hands are empty again when he is switched off.
struct HeroSockets : engine::Component {
  std::vector<HeroSocket> sockets;

  HeroSocket& GetSocket(HeroSocketType type);                       // throws when there is none
  void SetItem(HeroSocketType type, const engine::Template* item);  // in place of the one before; null: nothing
  void Clear();
  void UseItem();
  void SocketEvent() { UseItem(); }  // for clips
  void OnDisable() override { Clear(); }

private:
  void Clear(HeroSocket& socket);
};

}  // namespace world
