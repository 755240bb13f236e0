/*
 * Peoples a place with passers-by and seated guests. AutospawnWalkers sets the pace for
 * WalkerSpawner, which takes somebody from a pool, sends him from one end point to another and
 * puts him back on arrival. VisitorsSpawner raises or lowers the number of guests by filling or
 * clearing spawn points, whose configurators then prepare each newcomer. Both kinds get their
 * looks from ApplyRandomSkin. New walkers and remarks are left out while Motion says that the
 * picture rests.
 */
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/motion.h"
#include "engine/render/mesh_renderer.h"
#include "engine/walking/agent.h"
#include "game/foundation/pool.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/ranges.h"
#include "game/foundation/scene_utils.h"
#include "game/platform/localization.h"
#include "game/world/heroes/crowd/random_skin.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/nav_mesh_utils.h"

// People of a place who have no part in the story: they pass by, sit at tables, say something now and then.
namespace world {

REFLECT(RandomHeroSkinVariant, void, Skin, Weight)
REFLECT(RandomHeroSkinApplier, Component, Variants)

void RandomHeroSkinApplier::Apply() {
  auto* chosen = GetWeightedRandom(Variants, [this](int index) { return Variants[index].Weight; });
  auto* applier = Get<HeroSkinApplier>();
  // Nobody waits for the skin: it is applied by a task of its own, which may end after this call
  // has returned.
  if (chosen && applier) Detach(applier->Apply(chosen->Skin));
}

// Called at each spawn, so somebody who comes back from a pool may look different. Whoever has no
// applier stays as he is.
void ApplyRandomSkin(Node& person) {
  if (auto* applier = person.Get<RandomHeroSkinApplier>()) applier->Apply();
}

namespace {

// ---- passers-by ----

struct WalkerBehaviour : Component {
  // Ends when the path is gone, which is the sign for Walk to return him to the pool.
  Task<> Move(Vec3 position) {
    auto& agent = *Get<Agent>();
    auto* animator = Get<Animator>();
    // A destination can only be set once the agent stands on the walk mesh.
    co_await Until([&] { return agent.IsOnMesh(); });
    agent.IsStopped = false;
    agent.SetDestination(position);
    animator->Set("IsWalking", true);
    co_await Until([&] { return !agent.HasPath(); });
    animator->Set("IsWalking", false);
  }
};
REFLECT(WalkerBehaviour, Component)

// Sends people from one end of the place to another.
struct WalkerSpawner : Component {
  std::vector<Asset<Template>> Walkers;
  std::vector<Ref<NavigationPoint>> endPoints;

  // One pool for each kind of walker, made before Spawn can choose among them.
  void OnWake() override {
    for (auto& walker : Walkers) pools.push_back(std::make_unique<Pool<Node>>(*walker->Root, Object()));
  }
  void Spawn() {
    // Start and end must differ, so a single end point is not enough.
    if (endPoints.size() < 2 || pools.empty()) return;
    int start = Random::Range(0, static_cast<int>(endPoints.size()));
    // The upper limit is excluded: of three points the indices are 0 to 2, and after a start at 1
    // the end is 0 or 2.
    int end = GetRandomExcluding(0, static_cast<int>(endPoints.size()), std::array{start});
    auto& pool = **GetRandom(pools);
    Node& walker = pool.Spawn();
    walker.SetPosition(endPoints[start]->GetRandomPoint());
    walker.SetRotation(endPoints[start]->Object().Rotation());
    ApplyRandomSkin(walker);
    Run(Walk(pool, &walker, endPoints[end]->GetRandomPoint()));
  }
  // Tasks stop first. Otherwise a Walk still under way could go on with somebody already back in
  // the pool, and return him a second time.
  void Clear() {
    StopTasks();
    for (auto& pool : pools) pool->UnspawnAll();
  }

private:
  std::vector<std::unique_ptr<Pool<Node>>> pools;
  // The pool may be held by reference across the wait, since the spawner owns it through a pointer
  // and Clear stops the walks but keeps the pools.
  Task<> Walk(Pool<Node>& pool, Ref<Node> walker, Vec3 to) {
    // Pooled people keep the behaviour from their first walk, so it is added only once.
    co_await GetOrAdd<WalkerBehaviour>(*walker).Move(to);
    pool.Unspawn(walker.Get());
  }
};
REFLECT(WalkerSpawner, Component, Walkers, endPoints)

// While somebody watches.
struct AutospawnWalkers : Component {
  FloatRange period{10, 30};
  Ref<WalkerSpawner> spawner;
  void OnEnable() override { Run(Spawn()); }
  // Those who are still on their way vanish too.
  void OnDisable() override {
    if (spawner) spawner->Clear();
  }

private:
  Task<> Spawn() {
    for (;;) {
      co_await Delay(Random::Range(period.Min, period.Max));
      // A turn missed while the picture rests is not made up for: the next comes after another
      // full period, so no crowd gathers.
      if (spawner && !Motion::Rests(0)) spawner->Spawn();
    }
  }
};
REFLECT(AutospawnWalkers, Component, period, spawner)

// ---- what they say ----

struct VisitorEmotionsSettings {
  std::vector<std::string> Phrases;
  std::vector<Asset<Sprite>> Sprite;
  FloatRange Period{8, 20};
  float SpriteScale = .5f, SpeachDuration = 2;
};
REFLECT(VisitorEmotionsSettings, void, Phrases, Sprite, Period, SpriteScale, SpeachDuration)

// Visitors show what they feel as long as somebody sees them.
struct VisitorEmotionsSpawner : Component {
  Asset<VisitorEmotionsSettings> settings;
  void OnEnable() override {
    if (settings) Run(Speak());
  }

private:
  Task<> Speak() {
    for (;;) {
      // The delay comes first in each round, so that the continue below can't spin without a
      // pause.
      co_await Delay(Random::Range(settings->Period.Min, settings->Period.Max));
      auto* speaker = Get<Speaker>();
      auto* renderer = Object().GetBelow<MeshRenderer>();
      if (!speaker || !renderer || !renderer->IsVisible() || Motion::Rests(0)) continue;
      auto* phrase = GetRandom(settings->Phrases);
      auto* sprite = GetRandom(settings->Sprite);
      // With both a phrase and a sprite each has an even chance, as the range gives 0 or 1. If
      // only one kind is there, it is used every time.
      if (phrase && (!sprite || Random::Range(0, 2)))
        speaker->Speak(platform::Localize(*phrase), settings->SpeachDuration);
      else if (sprite) speaker->SpawnEmotion(*sprite, settings->SpriteScale);
    }
  }
};
REFLECT(VisitorEmotionsSpawner, Component, settings)

// ---- guests on their seats ----

struct ISpawnPointConfigurator {
  // Components beside a spawn point implement this to prepare a guest once he has been placed and
  // given his skin.
  virtual ~ISpawnPointConfigurator() = default;
  virtual void Configurate(Node& visitor) = 0;
};

struct VisitorSpawnPoint : Component {
  // Having a child is the only mark of being taken, so nothing but guests may hang below a spawn
  // point.
  bool IsEmpty() const { return !Object().ChildCount(); }
  void Set(const Node& visitor) {
    // Whoever sits here already stays; Clear has to come first to replace him.
    if (!IsEmpty()) return;
    Node& guest = Instantiate(visitor, &Object(), {.AtOrigin = true});
    ApplyRandomSkin(guest);
    for (auto* configurator : Object().GetAll<ISpawnPointConfigurator>()) configurator->Configurate(guest);
  }
  void Clear() { DestroyChildren(Object()); }
};
REFLECT(VisitorSpawnPoint, Component)

// Sits down again each time that he comes.
struct SittingVisitor : Component {
  void OnEnable() override {
    if (auto* agent = Get<Agent>()) agent->SetEnabled(false);  // else he would look for the floor
    if (auto* animator = Get<Animator>()) animator->Set("IsSitting", true);
  }
};
REFLECT(SittingVisitor, Component)
struct SittingSpawnPointConfigurator : Component, ISpawnPointConfigurator {
  void Configurate(Node& visitor) override {
    // Without an animator there is no sitting pose to set, and the guest is left as he was made.
    if (visitor.Get<Animator>()) visitor.Add<SittingVisitor>();
  }
};
REFLECT(SittingSpawnPointConfigurator, Component)

struct VisitorsSpawner : Component {
  std::vector<Ref<VisitorSpawnPoint>> slots;
  std::vector<Asset<Template>> Visitors;
  int NumVisitors = 0;

  // Changes only the difference. With six slots and two guests, 5 fills three of the four empty
  // points; 1 after that clears four of the five taken ones. The same number again changes
  // nothing, and 9 counts as 6.
  void SetVisitors(int n) {
    n = std::clamp(n, 0, static_cast<int>(slots.size()));
    bool fills = n > NumVisitors;
    std::vector<Ref<VisitorSpawnPoint>> points;
    // Empty points when guests are to come, taken ones when they are to go.
    std::ranges::copy_if(slots, std::back_inserter(points),
                         [&](auto& point) { return point && point->IsEmpty() == fills; });
    points = Shuffle(points);
    points.resize(std::min(points.size(), static_cast<std::size_t>(std::abs(n - NumVisitors))));
    auto visitors = Shuffle(Visitors);  // nobody sits beside himself
    // Kinds repeat only when all have been used: three kinds on five points give 0, 1, 2, 0, 1 in
    // shuffled order.
    for (std::size_t i = 0; i < points.size(); ++i)
      if (fills && !visitors.empty()) points[i]->Set(*visitors[i % visitors.size()]->Root);
      else points[i]->Clear();
    NumVisitors = n;
  }
};
// NumVisitors is left out, as it is a running count and not a setting: it starts at zero and
// changes only through SetVisitors.
REFLECT(VisitorsSpawner, Component, slots, Visitors)

struct SetVisitorsOnEnable : Component {
  Ref<VisitorsSpawner> visitorsSpawner;  // none: the one beside it
  int n = 0;
  void OnEnable() override {
    // The number is a total, not an addition, so being enabled again with the same n brings nobody
    // new.
    if (auto* spawner = visitorsSpawner ? visitorsSpawner.Get() : Get<VisitorsSpawner>()) spawner->SetVisitors(n);
  }
};
REFLECT(SetVisitorsOnEnable, Component, visitorsSpawner, n)

}  // namespace
}  // namespace world
