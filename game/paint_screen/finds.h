#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/paint_screen/level.h"

// What an event finds in a picture: lanterns, drops of a colour, sweets. Some hang in regions, and glow there until
// they are painted. Each that is taken flies from its region to a counter beside the way back, which comes with the
// first one. Their part of the level decides which regions have some, and gives them to the player:
//
//   struct LanternsInPicture : LevelPart {
//     Finds finds;
//     explicit LanternsInPicture(Level& level) : finds(level, "Events/Lanterns/Icons/Currency") {}
//   };
//   finds.Hang(segment);      it glows
//   finds.Take(segment, 2);   "+2" flies off, and the glow goes out
//   finds.Show(5);            so many are there already, from an earlier visit
namespace paint_screen {

struct FindsCounter : Context {
  std::string Icon;
  Property<int> Amount;
};

class Finds {
public:
  Finds(Level& level, std::string icon);
  void Hang(painting::DrawingSegment& segment);
  // The effect is a view in Effects/, made of Effects/Find.
  void Take(painting::DrawingSegment& segment, int amount, const std::string& effect = "Find");
  void Show(int amount);
  void Clear();                                                // the event is over: nothing glows any more
  static bool WasIn(const painting::DrawingSegment& segment);  // something hangs there, or did until it was painted

private:
  Node& Counter();
  Level& level;
  std::string icon;
  std::shared_ptr<FindsCounter> counter = std::make_shared<FindsCounter>();
  Ref<Node> view;
  std::map<const painting::DrawingSegment*, Ref<Node>> marks;
};

}  // namespace paint_screen
