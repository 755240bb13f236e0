#pragma once
#include "game/state/ab_tests.h"

// A server sorts players into numbered segments, and content says what differs for each.
namespace state {

struct SegmentationGroupDef : GroupOverrides {
  int Id = 0;  // of the segment; 0 is for those who are in none
};
struct SegmentationDef {
  std::string Id;
  model::Restrictions Restriction;
  std::vector<SegmentationGroupDef> Groups;
  std::vector<std::string> Tags;
};
struct SegmentationsDef {
  std::vector<SegmentationDef> Segmentations;
};

struct SegmentationData {
  int LastSegmentId = 0;
  bool IsDefined = false, IsForced = false;  // testers chose it
};

// Asks at the address in the setting "Servers.Segmentation", with the key in "Servers.SegmentationKey"; without one
// nobody is asked. What comes later than after a second counts from the next start on.
class SegmentationController {
public:
  SegmentationController(SegmentationData& data, model::GameDef& gameDef) : data(data), gameDef(gameDef) {}
  Task<> Update();
  void SetForcedGroup(int segment) { data = {segment, segment > 0, true}; }  // from the next start on
  void ClearForcedGroup() { data.IsForced = false; }
  int Current() const { return inUse; }  // in this run; -1: none

private:
  Task<> Ask();
  SegmentationData& data;
  model::GameDef& gameDef;
  int inUse = -1;

public:
  Scope scope;
};

}  // namespace state
