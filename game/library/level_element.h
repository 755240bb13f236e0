#pragma once
#include "engine/core/format.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "game/platform/localized_views.h"
#include "game/play/guides.h"
#include "game/play/lobby/game_mode.h"
#include "game/ui/elements/mvvm_element.h"

namespace library {

using play::LevelDataExt;

// On a picture's card. All but the button and the preview may be missing.
struct LevelElementView : ui::ViewFacade {
  Ref<Button> LevelButton;
  Ref<Image> Preview, Frame, Corners;  // the frame says how rare it is
  Ref<Image> Bar;
  Ref<Text> PercentText, Stars, RequiredEnergy, Amount;
  Ref<platform::LocalizeText> Title;
  Ref<Node> Drops;  // a few of its colours
  Ref<Text> Day;    // of a picture for a certain day, with its month
  Ref<platform::LocalizeText> Month;
  Ref<Node> IsNewLabel, HintPivot;
  std::string HintMessage;  // the key of a text
};

class LevelElementLogic;

// A picture in a list. What it looks like is its view's, what a tap does is told by the page.
class LevelElementModel : public ui::MvvmElement<LevelElementLogic> {
public:
  const LevelDataExt Data;
  const int Stars;  // that it pays
  std::function<void(LevelElementModel&)> OnClick;
  std::string Amount;  // of a set: "3/12"
  std::string Guide;   // its id, when an idle player is shown this card

  LevelElementModel(LevelDataExt data, std::shared_ptr<ui::ViewPool> pool);
  // Says over the card why it can't be played.
  template <class T>
  void ViewHint(const T& value) const {
    if (auto* view = dynamic_cast<LevelElementView*>(View()))
      ShowHint(Format(platform::Localize(view->HintMessage), value));
  }

private:
  void ShowHint(const std::string& text) const;
};

class LevelElementLogic : public ui::LockableViewLogic<LevelElementView, LevelElementModel> {
  void InitializeInternal() override;
  void DeInitializeInternal() override;
  void ShowLook();
  Task<> ShowPreview();
  Tween fade;
  Ref<play::GuideView> guide;
};

}  // namespace library
