#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"
#include "engine/scene/scene.h"
#include "engine/walking/walk_mesh.h"

#include "game/world/heroes/behaviour/hero_action.h"
#include "game/world/heroes/behaviour/interactions.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/sight.h"
#include "game/world/heroes/speaker.h"

namespace world {
namespace {

// Goes to whoever is nearest, and both say a few things: texts "hero.painter.say.1" … The other one stays for it, on
// his seat if he has one.
struct ChatHeroAction : HeroAction {
  int lines = 3;
  float duration = 2.8f;

  void OnEnter() override {
    partner = args.Hero && args.Hero->Agent ? Choose() : nullptr;
    if (!partner) return Finish();
    isChatting = true;
    Busy().push_back(partner);
    Busy().push_back(args.Hero);  // who came for him would end up where he goes
    Do(Chat());
  }
  void OnExit() override {
    if (std::exchange(isChatting, false))
      std::erase_if(Busy(), [&](auto& one) { return !one || one == partner || one == args.Hero; });
    for (auto* hero : {args.Hero.Get(), partner.Get()}) {
      if (!hero) continue;
      if (hero->Speaker) hero->Speaker->Clear();
      for (auto* state : {"IsTalking", "IsListening", "IsWalking"})
        if (hero == args.Hero || state != std::string_view("IsWalking")) hero->Animator->Set(state, false);
    }
    if (args.Hero && args.Hero->Agent) args.Hero->Agent->ResetPath();
    if (waiting) waiting->SetEnabled(true);
    waiting = nullptr;
  }

private:
  Ref<HeroView> partner;
  bool isChatting = false;
  Ref<HeroAgent> waiting;  // the partner's own behaviour

  static std::vector<Ref<HeroView>>& Busy() {
    static std::vector<Ref<HeroView>> busy;
    return busy;
  }
  HeroView* Choose() const {
    HeroView* nearest = nullptr;
    auto far = [&](HeroView* hero) { return Distance(hero->Object().Position(), args.Hero->Object().Position()); };
    for (auto* hero : Scene::All<HeroView>()) {
      if (hero == args.Hero || !hero->Get<HeroAgent>() || hero->InteractingItem || far(hero) > 12) continue;
      if (std::ranges::count(Busy(), hero, &Ref<HeroView>::Get) || std::ranges::count(Busy(), args.Hero)) continue;
      if (nearest && far(hero) >= far(nearest)) continue;
      if (HiddenNow(hero->Object()) < 1) nearest = hero;  // else he has to step aside first
    }
    return nearest;
  }
  bool IsAlone() const { return !partner || partner->InteractingItem; }  // the other one was called away
  // There was no room beside him after all: half in each other nobody talks.
  bool IsTooNear() const {
    Vec3 way = partner->Object().Position() - args.Hero->Object().Position();
    return Length(Vec3{way.x, 0, way.z}) < .9f;
  }
  // Who came for a talk, or somebody else meanwhile, stands before one of them, or behind him.
  bool IsHidden() const { return HiddenNow(args.Hero->Object()) >= 1 || HiddenNow(partner->Object()) >= 1; }
  static bool Sits(HeroView& hero) { return hero.Animator->Value("IsSitting") != 0; }
  // Half to the other, half to the player.
  static void Face(HeroView& hero, HeroView& to) {
    Vec3 way = Normalized(to.Object().Position() - hero.Object().Position()) - Vec3{0, 0, .7f};
    if (!Sits(hero)) Tween::Turn(hero.Object(), Quat::Euler({0, YawTo(way), 0}), .25f);
  }
  // Beside him, where everybody is seen.
  Vec3 Beside(const HeroView& other) const {
    auto& self = args.Hero->Object();
    Vec3 there = other.Agent && other.Agent->HasPath() ? other.Agent->Destination() : other.Object().Position();
    Vec3 best = there;
    float least = std::numeric_limits<float>::max();
    for (float side : {-1.15f, 1.15f}) {
      Vec3 place = PlaceInSight(self, there + Vec3{side, 0, -.1f});
      float cost = Distance(place, self.Position()) + 3 * Distance(place, there) + 2 * HiddenAt(self, place);
      if (cost < least) {
        least = cost;
        best = place;
      }
    }
    return best;
  }

  Task<> Chat() {
    auto& agent = *args.Hero->Agent;
    agent.IsStopped = false;
    for (double next = 0; !IsAlone(); co_await NextFrame()) {
      if (Time::Now() >= next) {
        next = Time::Now() + .5;
        if (!agent.SetDestination(Beside(*partner))) co_return;
      }
      bool isThere = !agent.HasPath() || Distance(agent.Object().Position(), agent.Destination()) < .15f;
      if (isThere && (!partner->Agent || !partner->Agent->HasPath())) break;
      args.Hero->Animator->Set("IsWalking", !isThere);
    }
    agent.ResetPath();
    args.Hero->Animator->Set("IsWalking", false);
    if (IsAlone() || IsTooNear()) co_return;
    if (auto* behaviour = partner->Get<HeroAgent>(); !Sits(*partner) && behaviour->IsEnabled()) {
      waiting = behaviour;
      waiting->SetEnabled(false);
    }
    Face(*args.Hero, *partner);
    Face(*partner, *args.Hero);
    co_await Delay(.3);
    for (int line = 0; line < lines && !IsAlone(); ++line) {
      if (!IsChatHeard() || Motion::Rests(0)) co_return;  // one voice at a time, and none that nobody hears
      if (IsHidden()) co_return;
      HeroView *speaker = args.Hero.Get(), *listener = partner.Get();
      if (line % 2) std::swap(speaker, listener);
      if (speaker->Speaker->HearsSomebody()) {  // others have the word
        co_await Delay(.5);
        --line;
        continue;
      }
      speaker->Animator->Set("IsListening", false);
      speaker->Animator->Set("IsTalking", true);
      listener->Animator->Set("IsListening", true);
      speaker->Speaker->Speak(RandomPhrase(speaker->name + ".say"));
      Ref<HeroView> spoke = speaker;
      double until = Time::Now() + duration;
      co_await Until([&] { return Time::Now() >= until || IsAlone() || !IsChatHeard(); });
      if (!spoke) co_return;
      spoke->Speaker->Clear();
      spoke->Animator->Set("IsTalking", false);
      co_await Delay(.4);
    }
  }
};
REFLECT(ChatHeroAction, HeroAction, lines, duration)

}  // namespace
}  // namespace world
