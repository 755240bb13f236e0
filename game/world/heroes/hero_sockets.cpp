/*
 * Puts items into a figure's sockets, takes them out and uses them. SetItem finds the socket,
 * clears it, hangs a new instance at its Point and lays the socket's clip over the figure; Clear
 * undoes both. HeroSocketAnimatorState calls SetItem after a delay when an animator state begins
 * or ends. UseItem passes on to the IHeroItemAction of what is held, such as
 * EmitParticlesItemAction.
 */
#include "game/world/heroes/hero_sockets.h"

#include "engine/figures/figure.h"
#include "engine/motion/animator.h"
#include "engine/render/particles.h"

namespace world {

REFLECT_ENUM(HeroSocketType, RightHand, LeftHand, Extra1, Extra2, Extra3, Extra4)
REFLECT(HeroSocket, void, Type, Point, Clip)
REFLECT(HeroSockets, Component, sockets, SocketEvent)

HeroSocket& HeroSockets::GetSocket(HeroSocketType type) {
  auto found = std::ranges::find(sockets, type, &HeroSocket::Type);
  if (found == sockets.end())
    throw std::out_of_range("Сокет " + EnumName(type) + " у героя " + Object().Name + " не найден");
  return *found;
}

void HeroSockets::SetItem(HeroSocketType type, const Template* item) {
  auto& socket = GetSocket(type);
  // Comes before the check for null, which is how null empties the socket. It also lifts the old
  // clip before a new one is laid.
  Clear(socket);
  if (!item) return;
  if (!socket.Point) throw std::logic_error("В слоте " + EnumName(type) + " не указан Point");
  auto& held = Instantiate(*item->Root, socket.Point.Get(), {.AtOrigin = true});
  held.SetLayer(Object().Layer());
  socket.Item = held;
  if (auto* figure = Get<Figure>(); figure && !socket.Clip.empty()) figure->Lay(socket.Clip);
}

void HeroSockets::Clear(HeroSocket& socket) {
  // A socket without an item has no clip to lift, so Lay and Lift stay in pairs.
  if (!socket.Item) return;
  socket.Item->DestroyNow();
  if (auto* figure = Get<Figure>(); figure && !socket.Clip.empty()) figure->Lift(socket.Clip);
}

void HeroSockets::Clear() {
  for (auto& socket : sockets) Clear(socket);
}

void HeroSockets::UseItem() {
  // Goes over a copy, because an action may change the sockets while it runs and would upset the
  // loop.
  for (auto& socket : std::vector(sockets))
    if (auto* action = socket.Item ? socket.Item->Get<IHeroItemAction>() : nullptr) action->Use();
}

// Fills a hand when somebody comes into a state, or leaves it.
struct HeroSocketAnimatorState : StateBehaviour {
  HeroSocketType SocketType = HeroSocketType::RightHand;
  Asset<Template> Item;  // none empties it
  bool OnEnterState = true;
  float Delay = 1;

  void OnEnter(Animator& animator) override {
    if (OnEnterState) Apply(animator);
  }
  void OnLeave(Animator& animator) override {
    if (!OnEnterState) Apply(animator);
  }

private:
  Component::Running pending;
  void Apply(Animator& animator) {
    // A fill still waiting from an earlier call must not arrive after the newer one and replace
    // its item.
    pending.Stop();
    auto* sockets = animator.Get<HeroSockets>();
    if (!sockets) return Console::Error("Нет комопнента HeroSockets на персонаже");
    pending = sockets->Run(Fill(sockets, SocketType, Item, Delay));
  }
  // Static, with its arguments by value, so after the wait it reads nothing from the animator
  // state. It runs on the HeroSockets component that it fills.
  static Task<> Fill(HeroSockets* sockets, HeroSocketType type, Asset<Template> item, float delay) {
    co_await engine::Delay(delay);
    sockets->SetItem(type, item.Get());
  }
};
REFLECT(HeroSocketAnimatorState, StateBehaviour, SocketType, Item, OnEnterState, Delay)

// Sprays for a while when it is used.
struct EmitParticlesItemAction : Component, IHeroItemAction {
  Ref<Particles> particles;
  float duration = 1;

  void OnStart() override {
    if (particles) particles->Stop();
  }
  void Use() override {
    // Using it again while it sprays starts the time anew: with a duration of 1, uses at 0 and .6
    // end at 1.6.
    emission.Stop();
    emission = Run(Emit());
  }

private:
  Running emission;
  Task<> Emit() {
    if (!particles) co_return;
    particles->Play();
    co_await Delay(duration);
    // Checked again because the particles may have gone during the wait.
    if (particles) particles->Stop();
  }
};
REFLECT(EmitParticlesItemAction, Component, particles, duration)

}  // namespace world
