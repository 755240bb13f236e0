/*
 * Puts up banners for waiting quests and takes them down after a short time. A scene's signal or a
 * lesson's word picks the quest, Announce looks for the main screen and its banner component, and
 * that adds an item with a removal of its own running beside it.
 */
#include "game/meta/main_screen/quest_notifications.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/story/quests/quest_player.h"
#include "game/story/scenes/clips.h"
#include "game/story/tutorial/lesson_word.h"

namespace meta {

REFLECT(QuestNotificationItem, Context, Icon, Name)
REFLECT(QuestScreenComponent, Context, QuestNotifications)
MAIN_SCREEN(QuestScreenComponent, Overlay, BeforeAll)

void QuestScreenComponent::AddQuestNotification(const story::QuestData& quest) {
  // Room is made before the new one is added, so there are never more than three at once.
  if (QuestNotifications.Count() >= Most) QuestNotifications.Remove(0);
  auto item = std::make_shared<QuestNotificationItem>();
  item->Icon = quest.Def().Icon;
  item->Name = quest.Def().Name;
  QuestNotifications.Add(item);
  // Not awaited, so the caller goes on at once and the banners run out independently of each
  // other.
  Detach(RemoveLater(std::move(item)));
}

Task<> QuestScreenComponent::RemoveLater(std::shared_ptr<QuestNotificationItem> item) {
  co_await Delay(Seconds);
  // Removed by the item, not by its index, since older banners may have gone meanwhile and moved
  // the others up.
  QuestNotifications.Remove(item);
}

namespace {

void Announce(const story::QuestData& quest) {
  auto* home = Find<MainScreen>();
  // Without a main screen or its banner component the announcement is dropped, not kept for later.
  if (auto banners = home ? home->GetComponent<QuestScreenComponent>() : nullptr) banners->AddQuestNotification(quest);
}

const story::LessonWord announce("announce quest", [](story::LessonCall) {
  // Only the first ready quest in the list is announced, and none when no quest is ready.
  for (auto quest : Get<story::QuestsData>().ActiveQuests)
    if (quest->State == story::QuestState::Ready) return Announce(*quest);
});

}  // namespace

// The quest to which the scene belongs.
struct QuestNotificationBehaviour : story::SignalBehaviour {
  void ExecuteImpl() override {
    auto& player = Get<story::QuestPlayer>();
    auto* quest = Get<story::QuestsData>().FindActiveQuest(player.GetPlayingQuest());
    // A scene that belongs to no active quest shows nothing.
    if (quest) Announce(*quest);
  }
};
REFLECT(QuestNotificationBehaviour, story::SignalBehaviour)

}  // namespace meta
