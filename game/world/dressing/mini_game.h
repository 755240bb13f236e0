#pragma once
#include "engine/core/event.h"
#include "game/model/restrictions.h"

// Before a new player sees the house, he gets Mira clean: a step for each layer of paint, and in each one thing that
// helps. Then he chooses what she wears.
namespace world {

struct MiniGame01ButtonDef {
  std::string Icon;
  std::string Answer;  // what whoever looks on says to it: the key of a text
};
struct MiniGame01StepDef {
  Vec3 CameraTargetPosition, CameraFollowPosition;  // what the camera looks at, and where it stands
  float CameraMoveDuration = 0;
  int ValidButtonIndex = 0;
  std::string ValidReactionAnimationTrigger, ValidReactionTemplate, InvalidReactionAnimationTrigger;
  std::vector<MiniGame01ButtonDef> Buttons;
  std::string SkinId;  // what she has on until it is done
  bool IsLastStep = false;
};
struct MiniGame01Def {
  bool IsEnabled = false;
  model::Restrictions Restriction;  // of what is loaded for it
  std::vector<MiniGame01StepDef> Steps;
  std::string PainterTemplatePath;
  Vec3 InitialCameraTargetPosition, InitialCameraFollowPosition;
  float DelayBeforeFirstStep = 0;
  float TutorialTimeout = 0;  // until whoever does nothing is helped
};

struct MiniGame01Data {
  bool IsCompleted = false;
  std::string Skin;  // the last that was put on there
};

enum class MiniGame01State {
  Locked,  // she is busy
  Ready    // and waits for a choice
};

// Counts the steps and tells everybody. What she does drives it: in the middle of a clip the skin is changed, at its
// end it goes on.
class MiniGame01Controller {
public:
  engine::Event<const MiniGame01StepDef&> OnShowNextStep;
  engine::Event<> OnMiniGameFinish;
  engine::Event<int, bool> OnMakeSelection;  // which, and whether it helps
  engine::Event<> OnApplySkin, OnAnimationFinish;
  engine::Event<MiniGame01State> OnStateChange;
  bool WasStarted = false;  // once in each run of the program

  MiniGame01Controller(MiniGame01Data& data, MiniGame01Def& def) : data(data), def(def) {}

  MiniGame01State State() const { return state; }
  MiniGame01Data& Data() const { return data; }
  const MiniGame01Def& Def() const { return def; }
  int CurrentStep() const;  // the last one when all are done; -1 without any
  const MiniGame01StepDef& GetStepDef(int index) const { return def.Steps.at(index); }

  void MakeSelection(int index);
  void ProceedNextStage();
  void CheckForFinish();
  void AnimatorEventsCallback(const std::string& value);
  void SetState(MiniGame01State to);

  bool IsFeatureUnlocked() const { return model::IsPasses(def.Restriction); }
  std::vector<std::string> GetRequiredResources() const;

private:
  MiniGame01Data& data;
  MiniGame01Def& def;
  MiniGame01State state = MiniGame01State::Locked;
  int step = 0;
};

}  // namespace world
