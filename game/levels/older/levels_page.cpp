#include "game/levels/story_levels.h"
#include "game/library/owned/start_game_window.h"
#include "game/meta/dashboard/dashboard_window.h"

// All pictures of the story's line in a long row: what is painted, what comes next, and how much is still to come.
namespace levels {
namespace {

struct StoryLevelItem : Context {
  const int LevelIdx, Number;
  Property<std::string> Name, Preview;
  Property<bool> IsCompleted, IsCurrent, IsLocked;

  explicit StoryLevelItem(int index) : LevelIdx(index), Number(index + 1) {}
  void Update() {
    auto& story = Get<StoryLevelsController>();
    auto level = story.GetLevel(LevelIdx);  // another one may hang in its place by now
    Name = level.GetName();
    Preview = level.GetPreview();
    IsCurrent = LevelIdx == story.GetNextPlayingLevelIdx();
    IsCompleted = !IsCurrent && LevelIdx <= story.GetLastCompletedLevelIdx();
    IsLocked = !IsCurrent && !IsCompleted;
  }
  void OnPlayButtonClick() {
    if (IsLocked) return;
    ui::Make<play::StartGameWindow>(Get<StoryLevelsController>().CreateMode(LevelIdx))->SetActive(true);
  }
};
REFLECT(StoryLevelItem, Context, Number, Name, Preview, IsCompleted, IsCurrent, IsLocked, OnPlayButtonClick)

struct StoryLevelsPage : meta::DashboardPage {
  Collection<StoryLevelItem> Levels;

  StoryLevelsPage() : DashboardPage("UI/DashboardWindow/StoryLevelsPage", meta::DashboardPageType::Levels) {
    std::vector<std::shared_ptr<StoryLevelItem>> items;
    for (int index = 0; index < std::ssize(Get<StoryLevelsDef>().Levels); ++index)
      items.push_back(std::make_shared<StoryLevelItem>(index));
    Levels.SetItems(items);
  }
  bool HasTab() const override { return false; }

protected:
  void OnShowing() override {
    for (auto level : Levels) level->Update();
    if (!Levels.Selected() && Levels.Count() > 0)
      Levels.SelectItem(std::clamp(Get<StoryLevelsController>().GetLastCompletedLevelIdx(), 0, Levels.Count() - 1));
  }
};
REFLECT(StoryLevelsPage, meta::DashboardPage, Levels)
DASHBOARD_PAGE(StoryLevelsPage, 20)

}  // namespace
}  // namespace levels
