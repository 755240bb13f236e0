#pragma once
#include <regex>

#include "game/painting/drawing_segment.h"
#include "game/ui/elements/elements.h"

namespace story {

// "Palette/*" or "A|B" as an expression for whole names.
std::string PatternOf(const std::string& name);

// Whatever a lesson calls by a name: elements of the interface, regions of the picture that is open ("Segment/12", by
// their colour "SegmentColor/3"), and what stands in a slot of the room ("Slot/HomeSofa").
class Targets {
public:
  explicit Targets(const std::string& name);

  bool AreSeen();
  std::optional<Vec3> Place();  // of one that can be touched now, on the plane of the interface
  std::vector<Vec3> Places();   // of all elements that are seen, or else that one
  Subscription WhenTapped(std::function<void()> tapped);  // a region: when it has been painted

  bool Means(const painting::DrawingSegment& segment) const;
  Node* FindThing() const;  // of the room; null when it means none

private:
  painting::DrawingSegment* FindRegion();
  std::string name;
  std::regex pattern;
  std::vector<ui::BehaviourElement*> elements;
  Subscription group;
  Ref<painting::DrawingSegment> region;  // that was pointed at last
  double looked = -1;                    // for it, in real time
};

// Regions that nobody can paint meanwhile: those of that name, or all others.
Subscription LockRegions(const std::string& name, bool others = false);

// What is no element of the interface is drawn above the dark, too. Nothing, when there is none of that name.
Subscription LiftRegions(const std::string& name);
Subscription LiftThing(const std::string& name);

}  // namespace story
