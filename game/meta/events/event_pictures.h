#pragma once
#include "engine/render/texture.h"
#include "game/binding/lists/collection_binding.h"
#include "game/model/levels.h"

// The pictures of an event's set, as its pages show them: missing, new, begun, painted. Each page has a view of its own
// for one, such as UI/ThirtyYears/Card; UI/Events/Picture suits all.
//
//   ShowEventPictures(Pictures, "ThirtyYears", [this](auto& missing) { Buy(missing); });
//   UpdateEventPictures(Pictures);                                                           in OnActivated
namespace meta {

struct EventPicture : Context {
  const model::LevelDef Def;
  const int Index;                  // in the set
  const std::string Id;             // "DoveIsLate": roads find it by this
  const std::string Name;           // the key of a text
  Property<Asset<Sprite>> Picture;  // as far as it is painted
  Property<bool> IsFound, IsNew, IsBegun, IsPainted;
  Property<std::string> Percent;
  Property<int> Cost;         // of a missing one, if the event sells them
  Property<bool> CanAcquire;  // he has so much
  std::function<void()> Click;

  EventPicture(model::LevelDef def, int index);
  void OnClick() { Click(); }
};

// A tap on one that the player has opens it, and he comes back to where he is now. `missing` hears of the others.
void ShowEventPictures(Collection<EventPicture>& pictures, const std::string& categoryId,
                       const std::function<void(EventPicture&)>& missing = {});
void UpdateEventPictures(const Collection<EventPicture>& pictures);  // as things are now

}  // namespace meta
