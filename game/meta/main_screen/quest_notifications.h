#pragma once
#include "game/meta/main_screen/main_screen.h"

namespace story {
struct QuestData;
}

namespace meta {

struct QuestNotificationItem : Context {
  Property<std::string> Icon, Name;  // the name is the key of a text
};

// Says which quest waits: a banner for a moment, also while a scene is played.
//
//   Get<MainScreen>().GetComponent<QuestScreenComponent>()->AddQuestNotification(quest);
//
// Scenes do so by `> quest`, lessons by `announce quest`.
struct QuestScreenComponent : MainScreenComponent {
  static constexpr int Most = 3;  // one more takes the place of the oldest
  static constexpr double Seconds = 2;
  Collection<QuestNotificationItem> QuestNotifications;

  QuestScreenComponent() : MainScreenComponent("UI/QuestScreenComponent/QuestScreenComponent") {}
  void AddQuestNotification(const story::QuestData& quest);
  void ClearQuestNotifications() { QuestNotifications.Clear(); }

private:
  engine::Task<> RemoveLater(std::shared_ptr<QuestNotificationItem> item);

public:
  engine::Scope scope;
};

}  // namespace meta
