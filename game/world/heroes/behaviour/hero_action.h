#pragma once
#include <any>

#include "engine/scene/node.h"
#include "game/foundation/container.h"
#include "game/world/heroes/heroes_data.h"

// What people do by themselves: small trees of actions, each a component. An action runs or has finished; those above
// react to nothing else. The actions of one with parts stand on the objects below it, in order:
//
//   <Object Name="Life"> <RepeatHeroAction/>
//     <Object> <SequenceHeroAction/>
//       <Object> <GeneratePointHeroAction radius="2" positionVariable="there"/> </Object>
//       <Object> <MoveHeroAction positionVariable="there"/> </Object>
//     </Object>
//   </Object>
namespace world {

struct HeroView;

// What one action leaves for a later one: places and rotations, by name.
struct HeroBlackboard : engine::Component {
  template <class T>
  T Get(const std::string& key) const {  // another type throws
    auto found = data.find(key);
    return found == data.end() ? T{} : std::any_cast<T>(found->second);
  }
  template <class T>
  void Set(const std::string& key, T value) {
    data[key] = value;
  }
  bool Has(const std::string& key) const { return data.contains(key); }
  void Remote(const std::string& key) { data.erase(key); }

private:
  std::map<std::string, std::any> data;
};

struct HeroActionArgs {
  engine::Ref<HeroView> Hero;
  engine::Ref<HeroBlackboard> Blackboard;
};

struct HeroAction : engine::Component {
  engine::Event<> Finished;
  bool IsRunning() const { return isRunning; }

  void Initialize(const HeroActionArgs& args) { OnInitialize(args); }
  void Run();
  void Tick();
  void Finish();

protected:
  HeroActionArgs args;
  virtual void OnInitialize(const HeroActionArgs& with) { args = with; }
  virtual void OnEnter() = 0;
  virtual void OnTick() {}
  virtual void OnExit() {}
  void Do(engine::Task<> task);  // and then it has finished; it ends with the action
  bool Rests() const;            // nothing new shall begin: nobody touches the screen, or the player has just come
  std::vector<HeroAction*> Parts() const;

private:
  bool isRunning = false;
  engine::Task<> FinishAfter(engine::Task<> task);
};

// Runs the actions of somebody as long as it is enabled. Without a root that repeats he does them once.
struct HeroAgent : engine::Component {
  engine::Ref<HeroAction> rootAction;
  HeroAction* GetRoot() const { return rootAction.Get(); }
  bool IsOnOffMeshLink() const;
  void Do(HeroAction& action);  // leaves all else for it, and goes on with his day afterwards
  void Rest();                  // for a moment, since the player has just come
  bool IsResting() const;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

private:
  engine::Ref<HeroAction> called;
  bool isCalled = false;
  double restsUntil = 0;
  HeroActionArgs Args() const;
};

}  // namespace world
