#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/paint_screen/saving.h"
#include "game/painting/levels_progress.h"

namespace paint_screen {

struct ProgressBar : Component {
  Ref<Image> Bar;
  Ref<Text> Percent;
  void Show(float part, bool animated) {
    Tween::Fill(*Bar, part, animated ? .5f : 0).With(Ease::OutCubic);
    Percent->Value = painting::PercentText(part);
  }
};
REFLECT(ProgressBar, Component, Bar, Percent)

namespace {

struct Progress : LevelPart {
  painting::LevelSaver& saver;
  Ref<ProgressBar> bar;
  Subscription painted;

  explicit Progress(Level& level)
      : saver(level.Get<Saving>().Saver),
        bar(level.AddItem("TopProgress", "UI/PaintingScreen/Progress").Get<ProgressBar>()),
        painted(level.Image.OnFragmentPainted.Subscribe([this](auto*) { Show(true); })) {
    bar->Percent->Order = 1;
  }
  Task<> Start() override {
    Show(false);
    co_return;
  }
  void Show(bool animated) { bar->Show(saver.CompletionPercent(), animated); }
};
LEVEL_PART(Progress, 33)

}  // namespace

}  // namespace paint_screen
