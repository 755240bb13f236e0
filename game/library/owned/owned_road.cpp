#include "game/library/owned/rewarded_levels.h"
#include "game/model/actions.h"
#include "game/model/testing.h"
#include "tools/player/command.h"

namespace library {
namespace {

const ::Command won("won PICTURE", [](TestGame& game, Words& words) {
  OpenRewardedLevel(words.Next());
  game.WaitFor("StartGameWindow");
});

// What the last step of an event does, and the step behind it in the queue of the main screen.
const ::Command left("left SET", [](TestGame& game, Words& words) {
  static std::map<std::string, std::any> bag;
  static model::ActionContext context{.Bag = &bag};
  bag["CategoryId"] = std::string(words.Next());
  static auto action = model::Read<model::ActionDef>(R"({"$Type": "ShowPineEventCategoryWindowActionDef"})");
  Detach(action->Execute(&context));
  game.WaitFor("PineLevelWindow");
});

}  // namespace
}  // namespace library
