#pragma once
#include "engine/core/id_table.h"
#include "engine/core/ordered_map.h"
#include "engine/motion/timeline.h"

// How scenes find what lives outside them: people, cameras, things. A track acts on the object that has its name here.
namespace story {

struct TimelineReference;

class TimelineReferenceManager {
public:
  engine::Event<std::string> ReferenceRegistered, ReferenceUnregistered;

  void Register(const std::string& id, TimelineReference& reference);
  void Unregister(const std::string& id, TimelineReference& reference);  // whoever has taken the id over stays
  TimelineReference* Get(std::string_view id) const { return references.Find(id); }
  std::vector<TimelineReference*> GetAll() const { return references.All(); }

private:
  engine::IdTable<TimelineReference> references;
};

// <TimelineReference id="Mira"/> on the object that scenes mean by it.
struct TimelineReference : engine::Component {
  std::string id;
  void OnWake() override;
  void OnDestroy() override;
};

// Beside a timeline: binds its tracks, also to what comes while it plays.
struct TimelineReferenceBinder : engine::Component {
  void OnEnable() override;
  void OnDisable() override { registered.End(); }

private:
  void Bind(const std::string& id);
  engine::Subscription registered;
};

// What was answered in scenes, for later lines to quote: "$lastAnswer". Kept until the program ends.
struct TimelineVariables {
  static void SetVariable(const std::string& name, std::string value);
  static std::string GetVariable(std::string_view name);  // empty when it was never set
  // Those and the player's own ("%CatName%") by their values; the longest names first.
  static std::string Expand(std::string text);
};

}  // namespace story
