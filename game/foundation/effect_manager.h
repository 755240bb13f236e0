#pragma once
#include <map>
#include <string>

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "game/foundation/pool.h"

namespace foundation {

class EffectManager;

enum class EffectType { Pooled = 1, Shared = 2 };

// The base of what the view "Effects/Name" has on its root. It is taken by name, played, and given back:
//
//   if (auto* star = EffectManager::Get<StarEffect>("Star")) star->Play(from, to);
struct Effect : engine::Component {
  EffectType Type = EffectType::Pooled;  // a copy for each who asks, or the same for all

  void Unspawn(float duration = 0);  // gives it back, at once or after some seconds of game time

private:
  friend class EffectManager;
  engine::Task<> UnspawnAfter(float duration);
  engine::Ref<EffectManager> manager;  // owns the pool
  Pool<Effect>* pool = nullptr;
};

class EffectManager : public engine::Component {
public:
  // Null, with an entry in the log, when there is no such effect. A shared one that was given back is still hidden.
  template <std::derived_from<Effect> T = Effect>
  static T* Get(const std::string& effectName) {
    Effect* effect = Take(effectName);
    T* found = dynamic_cast<T*>(effect);
    if (effect && !found) Refuse(*effect, effectName, typeid(T));
    return found;
  }
  static void UnspawnAll();  // all but the shared ones

private:
  struct Source {
    engine::Asset<engine::Template> view;
    std::unique_ptr<Pool<Effect>> pool;
    engine::Ref<Effect> shared;
  };
  static EffectManager& Instance();
  static Effect* Take(const std::string& effectName);
  static void Refuse(Effect& effect, const std::string& effectName, const std::type_info& wanted);
  std::map<std::string, Source> sources;
};

}  // namespace foundation
