/*
 * Hands out effects by name from views that are loaded at the first request and kept in sources.
 * Take makes a pool or a single shared copy from the view, depending on the Type of its root, and
 * Unspawn later takes the matching way back: to the pool, or just hidden.
 */
#include "game/foundation/effect_manager.h"

#include "engine/async/waits.h"
#include "engine/scene/scene.h"

namespace foundation {

REFLECT_ENUM(EffectType, Pooled, Shared)
REFLECT(Effect, Component, Type)

void Effect::Unspawn(float duration) {
  if (duration > 0) Run(UnspawnAfter(duration));
  else if (Type == EffectType::Shared) Object().SetActive(false);
  else if (manager) pool->Unspawn(this);
}

Task<> Effect::UnspawnAfter(float duration) {
  co_await Delay(duration);
  Unspawn();
}

EffectManager& EffectManager::Instance() {
  // Looked up anew once the scene has taken the manager with it.
  static Ref<EffectManager> instance;
  if (!instance) instance = Scene::Root().AddChild("EffectManager").Add<EffectManager>();
  return *instance;
}

Effect* EffectManager::Take(const std::string& effectName) {
  auto& manager = Instance();
  auto& [view, pool, shared] = manager.sources[effectName];
  if (!view) view = LoadNow<Template>("Effects/" + effectName);
  Effect* original = view ? view->Root->Get<Effect>() : nullptr;
  if (!original) {
    Console::Error("There is no effect " + effectName);
    return nullptr;
  }
  if (original->Type == EffectType::Shared) {
    if (!shared) shared = Instantiate(*original, &manager.Object(), {.AtOrigin = true});
    return shared.Get();
  }
  if (!pool) pool = std::make_unique<Pool<Effect>>(*original, manager.Object());
  Effect& effect = pool->Spawn();
  effect.pool = pool.get();
  // Unspawn follows the bare pool pointer only while this reference holds, for the pool dies with
  // the manager.
  effect.manager = manager;
  return &effect;
}

void EffectManager::Refuse(Effect& effect, const std::string& effectName, const std::type_info& wanted) {
  Console::Error("The effect " + effectName + " is a " + TypeName(effect) + ", no " + ShortName(wanted));
  // Take has already spawned the copy, and the caller gets null, so nobody else could give it
  // back.
  if (effect.Type == EffectType::Pooled) effect.Unspawn();
}

void EffectManager::UnspawnAll() {
  for (auto& [name, source] : Instance().sources)
    if (source.pool) source.pool->UnspawnAll();
}

}  // namespace foundation
