#pragma once
#include <map>

#include "engine/motion/clip.h"

namespace engine {

struct Animator;

// What happens while an animator is in a state. Each enter is followed by exactly one leave, also when the object is
// switched off or destroyed.
struct StateBehaviour {
  virtual ~StateBehaviour() = default;
  virtual void OnEnter(Animator& animator) {}
  virtual void OnUpdate(Animator& animator) {}
  virtual void OnLeave(Animator& animator) {}
};

enum class AnimatorParameterType { Float, Int, Bool, Trigger };

// What an animator can do, as content writes it:
//
//   <Animator Start="Idle">
//     <Parameter Name="IsFinished" Type="Bool"/>
//     <Clip Name="Finish"> … </Clip>
//     <State Name="Idle"/>
//     <State Name="Finish" Clip="Finish"> <Behaviours> <LockInputAnimatorState/> </Behaviours> </State>
//     <Transition From="Idle" To="Finish" When="IsFinished" Fade="0.1"/>
//   </Animator>
struct AnimatorStates {
  struct Parameter {
    std::string Name;
    AnimatorParameterType Type = AnimatorParameterType::Bool;
    float Value = 0;
  };
  struct State {
    std::string Name, Clip;  // without a clip it does nothing, and ends at once
    float Speed = 1;
    std::vector<std::shared_ptr<StateBehaviour>> Behaviours;
  };
  struct Transition {
    std::string From, To;  // from nowhere: from every other state
    std::string When;      // "IsFinished !IsWalking State=2 Speed>0.5": all must hold. None: when the clip has ended
    float Fade = 0;
  };
  std::string Start;  // none: the first
  std::vector<Parameter> Parameters;
  std::vector<Clip> Clips;
  std::vector<State> States;
  std::vector<Transition> Transitions;
};

// Goes from state to state as its parameters say, and plays their clips. A value that a state doesn't drive goes back
// to what it was. Parameters can be set while the object is inactive; each activation begins at the start.
struct Animator : Component, AnimatorStates, detail::Moving {
  float Speed = 1;
  bool RealTime = false;

  void Set(const std::string& parameter, float value);                  // also flags and whole numbers
  void SetTrigger(const std::string& parameter) { Set(parameter, 1); }  // until a transition has used it
  float Value(const std::string& parameter) const;

  void Play(const std::string& state, float normalizedTime = 0);  // at once, whatever the transitions say
  void Update(float seconds);                                     // with 0, what was set shows at once
  void Reset();  // back to the start, and parameters to their first values
  // What it repeats now rests as soon as the screen may, however late it began.
  void Settle() {
    if (now >= 0) places[now].run.Settle();
  }

  struct Info {
    std::string_view Name;
    float Length = 0, NormalizedTime = 0;  // the time goes on above 1 while a clip repeats
  };
  Info Present() const;  // while one state fades into another, the new one
  bool IsInTransition() const { return before >= 0; }

  void Replace(const std::string& clip, std::shared_ptr<const Clip> by);  // null: its own again
  void Use(std::shared_ptr<const AnimatorStates> other);                  // in place of its own; null: back to them

  void OnEnable() override;
  void OnDisable() override;

private:
  struct Place {  // one for each state
    const Clip* clip = nullptr;
    detail::ClipRun run;
    float time = 0, rounds = 0;
    bool ended = false;
  };
  struct Condition {
    int parameter;
    char compare;
    float value;
  };
  std::shared_ptr<const AnimatorStates> used;
  std::map<std::string, std::shared_ptr<const Clip>, std::less<>> replaced;
  std::vector<float> values;  // of the parameters
  std::vector<std::vector<Condition>> conditions;
  std::vector<Place> places;
  std::vector<std::shared_ptr<StateBehaviour>> entered;
  detail::Pose pose;
  int now = -1, before = -1;  // states; before: while it fades
  float fade = 0, faded = 0;  // seconds
  std::uint32_t turn = 0;     // grows with each state that it enters or leaves
  bool changed = false;       // a transition may be due
  bool isPrepared = false;

  const AnimatorStates& All() const { return used ? *used : *this; }
  void Prepare();
  std::vector<Condition> ParseConditions(std::string_view text);
  int ParameterAt(std::string_view name) const;
  int StateAt(std::string_view name) const;
  void BindClip(int state);
  void Begin();
  void Enter(int state, float normalizedTime, float fadeSeconds);
  void Leave();
  bool FollowTransitions();
  bool Advance(int state, float seconds);  // true when that changes what is seen
  void Show();
  bool MoveOn() override;
};

}  // namespace engine
