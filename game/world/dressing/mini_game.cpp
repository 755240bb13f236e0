/*
 * Keeps the count of steps and the state of the game, and speaks to the scene and the windows
 * through events alone. A choice is judged and announced but moves nothing; the count goes up when
 * a listener of OnApplySkin calls ProceedNextStage, and the end is announced when CheckForFinish
 * finds the count past the last step. The restrictions below read the same definition and saved
 * data.
 */
#include "game/world/dressing/mini_game.h"

#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace world {

using model::RestrictionDef;
REFLECT(MiniGame01ButtonDef, void, Icon, Answer)
REFLECT(MiniGame01StepDef, void, CameraTargetPosition, CameraFollowPosition, CameraMoveDuration, ValidButtonIndex,
        ValidReactionAnimationTrigger, ValidReactionTemplate, InvalidReactionAnimationTrigger, Buttons, SkinId,
        IsLastStep)
REFLECT(MiniGame01Def, void, IsEnabled, Restriction, Steps, PainterTemplatePath, InitialCameraTargetPosition,
        InitialCameraFollowPosition, DelayBeforeFirstStep, TutorialTimeout)
REFLECT(MiniGame01Data, void, IsCompleted, Skin)
SECTION(MiniGame01Def, "MiniGame01")
SAVED_SECTION(MiniGame01Data, "MiniGame01")
SERVICE(MiniGame01Controller)
REQUIRED_RESOURCES("MiniGame01", [] { return Get<MiniGame01Controller>().GetRequiredResources(); })

int MiniGame01Controller::CurrentStep() const { return std::min(step, static_cast<int>(def.Steps.size()) - 1); }

// An index that fits no button isn't refused: it is announced as a wrong choice, so listeners must
// check it before using it.
void MiniGame01Controller::MakeSelection(int index) {
  if (state == MiniGame01State::Locked || step >= std::ssize(def.Steps)) return;
  Console::Log("Make Selection " + std::to_string(index));
  OnMakeSelection(index, index == GetStepDef(step).ValidButtonIndex);
}

void MiniGame01Controller::ProceedNextStage() {
  Console::Log("Proceed Next Stage");
  // The count may run one past the end, which is the sign that all is done. With two steps, 0
  // becomes 1 and is shown, then 1 becomes 2 and nothing is sent.
  if (++step < std::ssize(def.Steps)) OnShowNextStep(GetStepDef(step));
}

void MiniGame01Controller::CheckForFinish() {
  // Asked at the end of clips in the middle of the game too, when it does nothing.
  if (step >= std::ssize(def.Steps)) OnMiniGameFinish();
}

void MiniGame01Controller::AnimatorEventsCallback(const std::string& value) {
  if (value == "ApplySkin") OnApplySkin();
  if (value == "Finish") OnAnimationFinish();
}

void MiniGame01Controller::SetState(MiniGame01State to) {
  // The new state is stored before anybody hears of it, so listeners read it from State(). Setting
  // the same state again is silent, which allows a call in every frame.
  if (std::exchange(state, to) != to) OnStateChange(to);
}

std::vector<std::string> MiniGame01Controller::GetRequiredResources() const {
  std::vector<std::string> keys;
  if (!IsFeatureUnlocked()) return keys;
  for (auto& each : def.Steps) {
    keys.push_back(each.ValidReactionTemplate);
    for (auto& button : each.Buttons) keys.push_back(button.Icon);
  }
  for (auto* key : {"Windows/MiniGame01Window", "Windows/MiniGame01WardrobeWindow", "Windows/WardrobeRoomMiniGame",
                    "PainterDirtySkin", "PainterDirtyHeavySkin", "PainterDirtyLightSkin"})
    keys.push_back(key);
  keys.push_back(def.PainterTemplatePath);
  for (std::string tier : {"1", "2", "3", "4"}) {
    // For tier 1 this gives PainterMiniGame01Tier01Skin and
    // Items/PainterMiniGame01Tier01SkinBanner.
    auto skin = "PainterMiniGame01Tier0" + tier + "Skin";
    keys.push_back(skin);
    keys.push_back("Items/" + skin + "Banner");
  }
  // Templates and icons that a step leaves unset came in as empty keys.
  std::erase(keys, "");
  return keys;
}

// ---- conditions ----

struct MiniGame01RestrictionDef : RestrictionDef {  // it is still to be played
  bool IsPasses() const override {
    auto& game = Get<MiniGame01Controller>();
    return game.Def().IsEnabled && !game.Data().IsCompleted;
  }
};
struct MiniGame01CompletedRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return Get<MiniGame01Controller>().Data().IsCompleted; }
};
struct MiniGame01SkinRestrictionDef : RestrictionDef {  // in which she left
  std::string Skin;
  bool IsPasses() const override {
    auto& data = Get<MiniGame01Controller>().Data();
    // The skin is stored while she is still choosing, so it counts only once the game is
    // completed.
    return data.IsCompleted && data.Skin == Skin;
  }
};
REFLECT(MiniGame01RestrictionDef, RestrictionDef)
REFLECT(MiniGame01CompletedRestrictionDef, RestrictionDef)
REFLECT(MiniGame01SkinRestrictionDef, RestrictionDef, Skin)

}  // namespace world
