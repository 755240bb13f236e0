#include "game/foundation/container.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/world/wardrobe/wardrobe_controller.h"

// Lessons lead with these words to what is new in the wardrobe. Things are counted as they hang there, from 0.
namespace world {
namespace {

using story::LessonCall, story::LessonWord;

const LessonWord seen("wardrobe seen", [](LessonCall) { Get<WardrobeController>().ClearAllDirtyItems(); });

// -1 when nothing that was earned is still to be put on.
const LessonWord wearable("wardrobe finds Wardrobe >Item", [](LessonCall call) {
  call.Set(1, std::to_string(Get<WardrobeController>().FindEquippableItem(call.Get<WardrobeType>(0))));
});

const LessonWord counts("wardrobe counts Wardrobe >Items", [](LessonCall call) {
  auto& controller = Get<WardrobeController>();
  auto* wardrobe = controller.GetWardrobe(call.Get<WardrobeType>(0));
  call.Set(1, std::to_string(wardrobe ? controller.GetDisplayableItems(*wardrobe).size() : 0));
});

}  // namespace
}  // namespace world
