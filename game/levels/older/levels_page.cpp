/*
 * Shows the story as a row of items, each of which works out its state from the story controller
 * when the page appears. The items are made once in the constructor, while names, previews and
 * progress are refreshed at each showing, since exchanges and finished pictures change them.
 */
#include "game/levels/story_levels.h"
#include "game/library/older/pictures.h"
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
    // The two states below build on this one, so exactly one of the three holds. With 4 finished
    // last and 5 next, 0 to 4 are completed, 5 is current and the rest are locked. A finished
    // picture that is next again counts as current.
    IsCurrent = LevelIdx == story.GetNextPlayingLevelIdx();
    IsCompleted = !IsCurrent && LevelIdx <= story.GetLastCompletedLevelIdx();
    IsLocked = !IsCurrent && !IsCompleted;
  }
  void OnPlayButtonClick() {
    if (IsLocked) return;
    ui::Make<library::StartGameWindow>(Get<StoryLevelsController>().CreateMode(LevelIdx))->SetActive(true);
  }
};
REFLECT(StoryLevelItem, Context, Number, Name, Preview, IsCompleted, IsCurrent, IsLocked, OnPlayButtonClick)

struct StoryLevelsPage : meta::DashboardPage {
  Collection<StoryLevelItem> Levels;
  Collection<library::PictureList::Number> Numbers;  // to jump by

  StoryLevelsPage() : DashboardPage("UI/DashboardWindow/StoryLevelsPage", meta::DashboardPageType::Levels) {
    std::vector<std::shared_ptr<StoryLevelItem>> items;
    for (int index = 0; index < std::ssize(Get<StoryLevelsDef>().Levels); ++index)
      items.push_back(std::make_shared<StoryLevelItem>(index));
    Levels.SetItems(items);
    // Up to 100 pictures the step is 10, beyond that 100, and the first and last are always there:
    // 35 gives 1, 10, 20, 30, 35, and 250 gives 1, 100, 200, 250.
    for (int number = 1, count = Levels.Count(), step = count > 100 ? 100 : 10; number <= count; ++number)
      if (number == 1 || number % step == 0 || number == count) {
        auto item = std::make_shared<library::PictureList::Number>(number);
        item->Clicked.Always([this, number] { GoTo(number - 1); });
        Numbers.Add(item);
      }
  }
  bool HasTab() const override { return false; }

protected:
  void OnShowing() override {
    for (auto level : Levels) level->Update();
    Get<StoryLevelsController>().MarkNextLevelAsSeen();
    // A selection made earlier is kept. Before the first finished picture the index is -1, which
    // the clamp turns into 0.
    if (!Levels.Selected() && Levels.Count() > 0)
      Levels.SelectItem(std::clamp(Get<StoryLevelsController>().GetLastCompletedLevelIdx(), 0, Levels.Count() - 1));
  }

private:
  void GoTo(int index) {
    Levels.SelectItem(-1);  // also when it was chosen last
    Levels.SelectItem(index);
  }
};
REFLECT(StoryLevelsPage, meta::DashboardPage, Levels, Numbers)
DASHBOARD_PAGE(StoryLevelsPage, After("QuestsPage"))

}  // namespace
}  // namespace levels
