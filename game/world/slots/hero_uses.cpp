#include "game/world/slots/hero_uses.h"

#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/world/heroes/behaviour/seats.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/slots_view_controller.h"

// People use what stands in the house: see People/Use.
namespace world {

REFLECT(SlotHeroInteraction, HeroInteraction, slotId)

bool SlotHeroInteraction::CanBeStarted() const {
  if (!action || action->IsRunning()) return false;
  auto* slot = slotId.empty() ? nullptr : Container::Get<SlotsViewController>().GetSlotView(slotId);
  return !slot || !slot->Slot().ItemId.Value().empty();
}

namespace {

// Takes something in his hand and makes a movement with it, several times.
struct UseHeroAction : HeroAction {
  Asset<Template> item;  // none: with bare hands
  std::string trigger;
  int times = 3;
  float duration = 1.2f;  // of one

  void OnEnter() override {
    if (!args.Hero || !args.Hero->Animator) return Finish();
    auto* use = Object().GetAbove<SlotHeroInteraction>();
    if (use && Distance(use->Object().Position(), args.Hero->Object().Position()) > Reach) return Do(Point(*use));
    if (auto* hands = args.Hero->Get<HeroSockets>(); hands && item)
      hands->SetItem(HeroSocketType::RightHand, item.Get());
    Do(Use());
  }
  void OnExit() override {
    if (auto* hands = args.Hero ? args.Hero->Get<HeroSockets>() : nullptr; hands && item)
      hands->SetItem(HeroSocketType::RightHand, nullptr);
  }

private:
  static constexpr float Reach = .9f;

  Task<> Use() {
    co_await Delay(.3);
    for (int i = 0; i < times && args.Hero; ++i) {
      args.Hero->Animator->SetTrigger(trigger);
      co_await Delay(duration);
    }
    co_await Delay(.3);
  }
  // Something stands in the way: he shows it from where he has got to.
  Task<> Point(SlotHeroInteraction& use) {
    Vec3 way = use.Object().Position() - args.Hero->Object().Position();
    Tween::Turn(args.Hero->Object(), Quat::Euler({0, YawTo(way), 0}), .2f);
    co_await Delay(.4);
    if (args.Hero) args.Hero->Animator->SetTrigger("Point");
    co_await Delay(1.4);
  }
};
REFLECT(UseHeroAction, HeroAction, item, trigger, times, duration)

// Somebody comes to the thing that was tapped: he sits down on it, or uses it at the spot of its slot. Whoever is free
// and near comes first, but one also gets up or leaves a talk for it.
struct HeroUserInteractionEffect : UserInteractionEffect {
  void Play() override {
    if (!coming.IsOver()) return;
    auto* action = FindAction();
    auto* hero = action ? FindHero() : nullptr;
    if (hero) coming = Run(Come(hero, action));
  }
  bool CanBePlayed() const { return coming.IsOver() && FindAction(); }
  static std::vector<HeroView*> FreeHeroes(Vec3 near) {
    std::vector<HeroView*> heroes = Scene::All<HeroView>();
    std::erase_if(heroes, [&](HeroView* hero) {
      auto* behaviour = hero->Get<HeroAgent>();
      bool isHere = Distance(hero->Object().Position(), near) < 12;
      return !behaviour || !behaviour->IsActive() || !hero->Animator || hero->InteractingItem || !isHere;
    });
    return heroes;
  }

private:
  Running coming;

  Vec3 Touched() const {
    auto* slot = Object().GetAbove<SlotView>();
    return slot && slot->Touched ? *slot->Touched : Object().Position();
  }
  HeroAction* FindAction() const {
    if (HasSeats(Object())) {
      auto seats = FreeSeats(Object());
      if (seats.empty()) return nullptr;
      auto& seat =
          **std::ranges::min_element(seats, {}, [&](auto* one) { return Distance(one->Position(), Touched()); });
      auto* sit = seat.Get<HeroAction>();
      return sit ? sit : static_cast<HeroAction*>(seat.Add(*FindType<Component>("SitHeroAction")));
    }
    auto* slot = Object().GetAbove<SlotView>();
    for (auto* use : Scene::All<SlotHeroInteraction>())
      if (slot && use->IsOf(slot->Slot().Id) && use->action && !use->action->IsRunning()) return use->action.Get();
    return nullptr;
  }
  HeroView* FindHero() const {
    constexpr float Conversation = 6, Seat = 3;  // so much further, in metres, somebody else may be
    auto cost = [&](HeroView& hero) {
      auto is = [&](const char* state) { return hero.Animator->Value(state) != 0; };
      return Distance(hero.Object().Position(), Object().Position()) + (is("IsSitting") ? Seat : 0) +
             (is("IsTalking") || is("IsListening") ? Conversation : 0);
    };
    auto free = FreeHeroes(Object().Position());
    auto best = std::ranges::min_element(free, {}, [&](auto* hero) { return cost(*hero); });
    return best == free.end() ? nullptr : *best;
  }

  // It keeps him busy until then.
  struct Call {
    Ref<HeroView> hero;
    Ref<Node> thing;
    Call(HeroView& hero, Node& thing) : hero(hero), thing(thing) { hero.InteractingItem = thing; }
    Call(const Call&) = delete;
    ~Call() {
      if (Holds()) hero->InteractingItem = nullptr;
    }
    bool Holds() const { return hero && hero->InteractingItem == thing; }
  };
  Task<> Come(Ref<HeroView> hero, Ref<HeroAction> action) {
    Call call(*hero, Object());
    auto isFree = [&] { return !hero || !hero->Get<HeroAgent>()->IsActive() || hero->Agent->IsEnabled(); };
    co_await Until(isFree);  // he may have to get up
    if (!hero || !action || !hero->Get<HeroAgent>()->IsActive()) co_return;
    hero->Get<HeroAgent>()->Do(*action);
    co_await Until([&] { return !action || !action->IsRunning() || !call.Holds(); });
  }
};
REFLECT(HeroUserInteractionEffect, UserInteractionEffect)

// Several come together, one to each part below that has such an effect of its own; or nobody does.
struct GroupHeroUserInteractionEffect : UserInteractionEffect {
  void Play() override {
    auto effects = Object().AllBelow<HeroUserInteractionEffect>();
    auto free = HeroUserInteractionEffect::FreeHeroes(Object().Position());
    if (free.size() < effects.size() || !std::ranges::all_of(effects, &HeroUserInteractionEffect::CanBePlayed)) return;
    for (auto* effect : effects) effect->Play();
  }
};
REFLECT(GroupHeroUserInteractionEffect, UserInteractionEffect)

}  // namespace
}  // namespace world
