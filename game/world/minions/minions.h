/*
 * Declares the pets' definitions, the player's saved choice, the controller that changes it and
 * the one that shows it. Selection flows one way: MinionsController writes the data and raises an
 * event, and MinionsViewController reads the choice back and loads or removes a view.
 */
#pragma once
#include "game/world/heroes/heroes_controller.h"

// Pets. At most one is out, behind whoever it belongs to.
namespace world {

struct MinionDef {
  std::string Id;
  HeroType Owner = HeroType::Painter;
  std::string Template;
};
struct MinionsDef {
  std::vector<MinionDef> Minions;
};

struct MinionsSave {
  std::string SelectedMinion;
  // Save fills this even when there are no pets, so it is unset only for a save that lacks the
  // field.
  std::optional<std::vector<std::string>> AcquiredMinions;
};
struct MinionsData {
  std::string SelectedMinion;
  std::set<std::string> AcquiredMinions;
  MinionsSave Save() const { return {SelectedMinion, std::vector(AcquiredMinions.begin(), AcquiredMinions.end())}; }
  void Restore(const MinionsSave& save);
};

class MinionsController {
public:
  // Neither carries an id; listeners ask the controller, whose data are already changed by then.
  engine::Event<> MinionAcquired, MinionSelected;

  MinionsController(MinionsData& data, MinionsDef& defs) : data(data), defs(defs) {}
  const std::vector<MinionDef>& GetDefs() const { return defs.Minions; }
  const MinionDef* GetDef(std::string_view minionId) const;
  // Null when nothing is selected, and also when the selected id has no definition.
  const MinionDef* GetSelectedMinion() const { return GetDef(data.SelectedMinion); }
  bool IsAcquired(const std::string& minionId) const;
  void AcquireMinion(const std::string& minionId);
  void SelectMinion(const std::string& minionId);  // none: an empty one

private:
  // Both are only referred to, so they must outlive the controller.
  MinionsData& data;
  MinionsDef& defs;
};

// On the root of each.
struct MinionView : engine::Component {
  std::string Id;
  engine::Ref<engine::Node> Target;  // whom it follows
  void Initialize(const std::string& id, engine::Node& target) {
    // Update compares this id with the wanted one to see whether the right pet is out.
    Id = id;
    Target = target;
  }
  void SetAi(bool isEnabled);
};

class MinionsViewController {
public:
  MinionsViewController(MinionsController& minions, HeroesController& heroes);
  void Activate();
  void Deactivate();
  void Update();

private:
  MinionsController& minions;
  HeroesController& heroes;
  engine::Ref<MinionView> spawnedMinion;
  std::string coming;  // that is being loaded; what comes for another wish is dropped
  bool isActive = false;
  std::vector<engine::Subscription> subscriptions;
  void RemoveCurrentMinion();
  engine::Task<> Spawn(std::string id);

public:
  engine::Scope scope;
};

}  // namespace world
