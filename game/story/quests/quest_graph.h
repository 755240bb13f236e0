#pragma once
#include <set>

#include "game/story/quests/quests.h"

namespace story {

// Which quests wait for which: made of their QuestCompletedRestrictionDefs.
class QuestGraph {
public:
  using Ids = std::set<std::string>;

  explicit QuestGraph(const std::vector<QuestDef>& quests);
  Ids GetDependencies(const Ids& roots, int depth) const;  // and the roots themselves
  Ids GetChildren(const Ids& roots) const;

private:
  std::multimap<std::string, std::string> graph;
};

}  // namespace story
