#pragma once
#include "game/foundation/reactive_dictionary.h"
#include "game/model/restrictions.h"

// Scenery that players don't choose: conditions and the story switch it on and off.
namespace world {

struct DecorDef {
  std::string Id, Location, Template;
  bool DefaultVisibility = false;
  model::Restrictions Restriction;  // it is there exactly while these pass
};
struct DecorsDef {
  std::vector<DecorDef> Decors;
  const DecorDef* GetDecor(std::string_view decorId) const;
};

struct DecorData {
  std::string Id;
  bool IsVisible = false;
  bool operator==(const DecorData&) const = default;
};
struct DecorsSave {
  std::vector<DecorData> Decors;
};
struct DecorsData {
  ReactiveDictionary<std::string, DecorData> Decors;  // one may be in it and hidden
  DecorsSave Save() const;
  void Restore(const DecorsSave& save);
};

class DecorsController {
public:
  DecorsController(DecorsDef& def, DecorsData& data) : def(def), data(data) {}
  void UpdateDecors();  // as their conditions want it
  void SetDecorVisible(const std::string& decorId, bool isVisible);
  const DecorDef* GetDecor(std::string_view decorId) const { return def.GetDecor(decorId); }
  const std::vector<DecorDef>& GetDecors() const { return def.Decors; }
  std::vector<const DecorDef*> GetVisibleDecor(std::string_view locationId) const;

private:
  DecorsDef& def;
  DecorsData& data;
};

}  // namespace world
