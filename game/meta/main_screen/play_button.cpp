#include "game/levels/story_levels.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/library_window.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/meta/main_screen/main_screen_def.h"
#include "game/painting/levels_progress.h"
#include "game/painting/packed_image.h"
#include "game/painting/preview.h"
#include "game/ui/elements/tutorial_state.h"

namespace meta {

// Leads to the pictures, and shows the one that waits to be finished.
struct StoryGameScreenComponent : MainScreenComponent {
  Property<std::string> Preview;
  Property<int> NextLevel;        // how many pictures it will have been
  Property<bool> IsColoringPick;  // without the library, while he may choose: then there is no next one

  explicit StoryGameScreenComponent(const MainScreenComponentsDef& def)
      : MainScreenComponent(def.StoryGameScreenComponent.PrefabPath),
        changed(Get<levels::StoryLevelsController>().IsFreeChoice.OnChange.Subscribe([this] { Update(); })) {
    Update();
  }
  bool IsFirstInPlace() const override { return true; }
  void Update() override {
    auto& library = Get<library::PineStoryController>();
    auto& story = Get<levels::StoryLevelsController>();
    NextLevel = library.IsEnabled() ? library.GetNumCompletedLevels() + 1
                                    : story.GetLastCompletedLevelIdx() + (story.IsOver() ? 1 : 2);
    IsColoringPick = !library.IsEnabled() && story.IsFreeChoice;
    int next = story.GetNextPlayingLevelIdx();
    if (!library.IsEnabled() && next >= 0) return Show(story.GetLevel(next).Id);
    if (auto* progress = Find<painting::LevelsProgressController>())
      if (auto begun = progress->GetLevelIdsInProgress(); !begun.empty()) return Show(begun.back());
    ShowNext();
  }
  void OnClick() {
    auto* lessons = Find<ui::ITutorialController>();
    if (!lessons || !lessons->PlayBefore("StartGameCommand")) library::ShowLibrary();
  }

private:
  void Show(const std::string& picture) { Preview = painting::PreviewName(picture); }
  // One that is still to be painted, and another one each time.
  void ShowNext() {
    constexpr int Step = 37;  // on to another topic
    auto& library = Get<library::PineStoryController>();
    auto& all = Get<library::LevelsProvider>().GetAllThematicLevels();
    for (std::size_t i = 0; i < all.size(); ++i) {
      auto& level = all[(NextLevel * Step + i) % all.size()].Def;
      if (!library.IsLevelCompleted(level.Id)) return Show(level.Id);
    }
    Show("Animals/FoxInTheSnow");
  }
  Subscription changed;
};
REFLECT(StoryGameScreenComponent, Context, Preview, NextLevel, IsColoringPick, OnClick)
MAIN_SCREEN(StoryGameScreenComponent, BottomRight)

}  // namespace meta
