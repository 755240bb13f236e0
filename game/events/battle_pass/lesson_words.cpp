#include "game/events/battle_pass/windows.h"
#include "game/foundation/events_manager.h"
#include "game/story/tutorial/lesson_word.h"

// What lessons can say about the pass. Presents are found by their level, and by their row: "Gold" or "Free".
namespace events {
namespace {

using story::LessonCall, story::LessonWord;

BattlePassController& Pass() { return Get<BattlePassController>(); }

// The first present, in the order in which one comes by them, that `isWanted`. Without one the variables stay.
void Find(const LessonCall& call, std::size_t at,
          const std::function<bool(const model::Reward&, int, bool)>& isWanted) {
  for (auto& level : Pass().GetRewards())
    for (bool isPremium : {false, true})
      if (auto& reward = isPremium ? level.PremiumReward : level.FreeReward;
          reward && isWanted(reward, level.Level, isPremium)) {
        call.Set(at, std::to_string(level.Level));
        return call.Set(at + 1, isPremium ? "Gold" : "Free");
      }
}

// "pass finds SpecialReward 2 Level Row": the second one with that tag.
const LessonWord finds("pass finds Tag Which >Level >Row", [](LessonCall call) {
  int left = std::max(1, call.Get<int>(1));
  Find(call, 2, [&](auto& reward, int, bool) { return HasTag(*reward, call.Get(0)) && --left == 0; });
});
// "pass took SlotItemRewardDef Level Row"
const LessonWord took("pass took Reward >Level >Row", [](LessonCall call) {
  auto event = Pass().GetEvent();
  Find(call, 1, [&](auto& reward, int level, bool isPremium) {
    return Is(reward, call.Get(0)) && event->IsTaken(level, isPremium);
  });
});
const LessonWord isCalled("pass called >Event", [](LessonCall call) {
  if (auto event = Pass().GetEvent()) call.Set(0, event->RecordDef->Id);
});
const LessonWord ends("pass ends >Level", [](LessonCall call) {  // -1 without a pass
  call.Set(0, std::to_string(std::ssize(Pass().GetRewards()) - 1));
});

const LessonWord begins("pass begins", [](LessonCall) -> Task<> {  // over when the player can see it
  if (!Pass().GetEvent()) co_return;
  auto window = CreateStartWindow();
  co_await window->WhenReady();
  window->SetActive(true);
});
const LessonWord opens("pass opens", [](LessonCall) { OpenEventWindow(); });
// "pass explains gold Pictures": with a button that leads to them.
const LessonWord explains("pass explains gold ? Pictures", [](LessonCall call) {
  if (Pass().GetEvent()) CreatePremiumInfoWindow(!call.Get(0).empty())->SetActive(true);
});
const LessonWord explainsHelpers("pass explains helpers", [](LessonCall) {
  if (Pass().GetEvent()) ui::Window::Open("BattlePassBoosterHintWindow");
});
const LessonWord offers("pass offers", [](LessonCall) {
  if (auto offer = Pass().GetOffer(true)) offer->IsStarted = true;
});

// "hear BattlePassLevelChanged": until this message comes.
const LessonWord hears("hear Message", [](LessonCall call) -> Task<> {
  Completion<> heard;
  auto hear = [heard](const Value&) {
    heard.Complete();
    return Task<>();
  };
  auto listening = Get<EventsManager>().Subscribe(call.Get(0), hear, 0);
  co_await heard;
});

}  // namespace
}  // namespace events
