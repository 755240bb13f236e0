/*
 * Gives lessons three words about the rocket: one holds its bar, two wait for something to happen
 * to it. The waiting ones throw without a rocket, the holding one then holds nothing.
 */
#include "engine/async/waits.h"
#include "game/events/race/firework.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/tutorial/lesson_word.h"

// Words of lessons about the rocket. A lesson ends with its picture, and the rocket, too.
namespace events {
namespace {

using story::LessonCall, story::LessonWord;

FireworkTool* FindRocket() {
  auto* level = Get<play::LobbyController>().GetLevel();
  auto* item = level ? level->Boosters.Get(play::BoosterType::Firework) : nullptr;
  return item ? dynamic_cast<FireworkTool*>(item->Tool) : nullptr;
}
FireworkTool& Rocket() {
  if (auto* rocket = FindRocket()) return *rocket;
  throw std::logic_error("Бустер фейереверк недоступен");
}

const LessonWord holds("rocket holds", [](LessonCall) {
  auto* rocket = FindRocket();
  return rocket ? rocket->LockCooling() : Subscription();
});
const LessonWord helped("rocket helped", [](LessonCall) -> Task<> {
  // Shared by the handler and the wait. A helper used before this word began doesn't count.
  auto isOver = std::make_shared<bool>();
  auto heard = Rocket().BoosterIncremented.Subscribe([isOver] { *isOver = true; });
  co_await Until([isOver] { return *isOver; });
});
const LessonWord charged("rocket charged Bars", [](LessonCall call) -> Task<> {
  // Looks at the bar itself, so one that is already full enough ends the wait at once.
  co_await Until([&rocket = Rocket(), bars = call.Get<float>(0)] { return rocket.Progress >= bars; });
});

}  // namespace
}  // namespace events
