/*
 * These entries of the cheat menu open windows filled with sample rewards, switch the view of the
 * loading screen, and schedule notifications at will. Show and Remind build the entries, and the
 * CHEATS macros put them under their section. Most of the work is done by the windows and
 * controllers that are called; here are only the samples and the small changes needed before the
 * call.
 */
#include "game/foundation/cheats.h"

#include "game/meta/letters/announces.h"
#include "game/meta/prompts/local_notifications.h"
#include "game/model/continual_queue.h"
#include "game/model/reward_kinds.h"
#include "game/play/booster_model.h"
#include "game/play/loading_screen.h"
#include "game/rewards/sequental_rewards.h"
#include "game/ui/windows/input_window.h"

// Windows with something in them that nobody gets, letters, reminders.
namespace meta {
namespace {

model::Rewards Samples() {
  auto gold = std::make_shared<model::ResourceRewardDef>();
  gold->ResourceType = model::ResourceType::Gold;
  gold->Amount = 100;
  auto brushes = std::make_shared<play::BoosterRewardDef>();
  brushes->BoosterType = play::BoosterType::Brush;
  brushes->Amount = 300;
  return {gold, brushes};
}
model::Rewards SamplesOfAllTurns() {
  auto all = Samples();
  // These are read as content is, with $Type naming the class. An empty reward is added first and
  // then filled in place, so they follow the two plain samples in this order.
  for (auto* more : {R"({"$Type": "RewardedLevelRewardDef", "LevelId": "Guests/HatBoxNoHat"})",
                     R"({"$Type": "RewardedLevelRewardDef", "LevelId": "Guests/FortyKeysOneDoor"})",
                     R"({"$Type": "GameBoardRewardDef", "BoardId": "GoldenPost"})",
                     R"({"$Type": "FakeRewardDef", "Banner": "Icons/Rewards/every-tram"})"})
    FillValue(valueType<model::Reward>, &all.emplace_back(), ParseJson(more));
  return all;
}
// It takes a plain function pointer, so the lambdas given to it can't capture anything. The `true`
// stands where Remind has `closes`.
Cheat Show(const char* name, void (*show)()) { return {name, show, true}; }

CHEATS("META", Show("Show Announces", [] {
         // The seen ones are forgotten before the queue restarts, so that it finds them unseen.
         Get<AnnouncesData>().SeenAnnounces.clear();
         Get<model::ContinualQueueWatcher>().Restart();
       }))
CHEATS("UI", Show("ShowAskNotificationsWindow", [] { ui::Window::Open("AskNotificationsWindow"); }),
       Show("ShowAdWatchedWindow",
            [] { ui::Make<ui::GiveWindow>("UI/AdWatchedWindow/AdWatchedWindow", Samples())->SetActive(true); }),
       Show("ShowLetterWindow", [] { ui::Make<rewards::LetterWindow>("", "Rewards", Samples())->SetActive(true); }),
       Show("ShowRewardWindow",
            [] {
              ui::Make<rewards::SequentalRewardWindow>(SamplesOfAllTurns(), "Icons/chest", "Reward")->SetActive(true);
            }),
       Show("ShowDayRewardWindow", [] { ui::Make<rewards::DayRewardWindow>("Reward", Samples())->SetActive(true); }))
CHEATS("UI", {Get<play::LoadingScreen>().View() == play::LoadingScreen::Fade ? "Curtain around pictures"
                                                                             : "Fade around pictures",
              [] {
                // The entry's name tells the view that a press leads to, not the one that is on.
                // The view is read again here, and whatever isn't Fade goes back to Fade.
                auto& screen = Get<play::LoadingScreen>();
                screen.SetView(screen.View() == play::LoadingScreen::Fade ? play::LoadingScreen::Curtains
                                                                          : play::LoadingScreen::Fade);
              }})
CHEATS("UI", Show("ShowInputNameWindow", [] {
         // The name goes to the console only; this handler doesn't change the player's.
         ui::Make<ui::InputNameWindow>([](std::string name) { Console::Log("New name: " + name); })->SetActive(true);
       }))
CHEATS("UI", Show("Show RateUs Window", [] { ui::Window::Open("RateUsWindow"); }))

Cheat Remind(std::string name, LocalNotificationDef reminder, bool closes) {
  // The entry owns a copy of the reminder. The lambda is mutable because it changes that copy, and
  // the definition it came from stays as it was.
  return {std::move(name),
          [reminder = std::move(reminder)]() mutable {
            // The reminder's own Time and Until are replaced, so any of them can be tried without
            // waiting for the conditions in its content. Its id and texts are kept.
            reminder.Time = model::Constant(60);
            reminder.Until = nullptr;
            Get<LocalNotificationsController>().ScheduleNotification(reminder);
          },
          closes};
}
// RescheduleNotification uses one fixed id for each press, and is the only entry of this section
// that passes false for `closes`.
CHEATS_AT(After("Bosca"), "LOCAL NOTIFICATIONS",
          {"Enable Notifications", [] { Get<LocalNotificationsController>().SetEnabled(true); }, true},
          Remind("RescheduleNotification",
                 {.Id = "Cheat", .Title = model::Constant("Test title"), .Description = model::Constant("Test text")},
                 false))
CHEATS("LOCAL NOTIFICATIONS", CheatsFor(Get<LocalNotificationsDef>().LocalNotifications, [](auto& reminder) {
         // There is one entry for each notification in the content, so new ones appear here
         // without a change to the code.
         return Remind("Test Notification " + reminder.Id, reminder, true);
       }))

}  // namespace
}  // namespace meta
