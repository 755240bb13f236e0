/*
 * Runs a state machine over named states, each of which may play a clip and call behaviours.
 * Prepare turns names into places in vectors, Begin enters the first state, and MoveOn then drives
 * Update frame by frame. Update follows a due transition, advances the clips, shows them through
 * the shared pose, and last calls events and behaviours. As these calls may change the state or
 * switch the animator off, `turn` is compared around them and what belongs to an earlier state is
 * dropped.
 */
#include "engine/motion/animator.h"

#include "engine/core/convert.h"
#include "engine/core/time.h"

namespace engine {

REFLECT(StateBehaviour, void)
REFLECT_ENUM(AnimatorParameterType, Float, Int, Bool, Trigger)
REFLECT(AnimatorStates::Parameter, void, Name, Type, Value)
REFLECT(AnimatorStates::State, void, Name, Clip, Speed, Behaviours)
REFLECT(AnimatorStates::Transition, void, From, To, When, Fade)
REFLECT(AnimatorStates, void, Start, Parameters, Clips, States, Transitions)
REFLECT(Animator, Component, Start, Parameters, Clips, States, Transitions, Speed, RealTime, SetTrigger, Reset)

namespace {
// What a behaviour throws is logged and goes no further, so the other behaviours still get their
// calls and the animator finishes its step.
template <class Call>
void Guarded(Animator& animator, StateBehaviour& behaviour, const Call& call) {
  try {
    call(behaviour);
  } catch (...) {
    LogCurrentException(animator.Object().Path() + ": " + TypeName(behaviour));
  }
}

// Of several with the same name the first is found; -1 when there is none.
template <class Named>
int PlaceOf(const std::vector<Named>& all, std::string_view name) {
  auto found = std::ranges::find(all, name, &Named::Name);
  return found == all.end() ? -1 : static_cast<int>(found - all.begin());
}
}  // namespace

// Works once until Reset clears the flag. `values` runs parallel to the parameters, `conditions`
// to the transitions and `places` to the states, so a place found in one list can be used in the
// other.
void Animator::Prepare() {
  if (std::exchange(isPrepared, true)) return;
  values.clear();
  for (auto& parameter : All().Parameters) values.push_back(parameter.Value);
  conditions.clear();
  for (auto& transition : All().Transitions) {
    conditions.push_back(ParseConditions(transition.When));
    // StateAt is called just for its message, so that a misspelt state is reported at the start
    // and not when the transition is due. An empty From is allowed.
    for (auto& name : {transition.From, transition.To})
      if (!name.empty()) StateAt(name);
  }
  places = std::vector<Place>(All().States.size());
}

// "IsFinished !IsWalking State=2 Speed>0.5"
std::vector<Animator::Condition> Animator::ParseConditions(std::string_view text) {
  // The sign kept for a condition is the one FollowTransitions compares with, where '!' means "is
  // not 0". So "IsFinished" becomes '!', "!IsWalking" becomes '=' with 0, and "Speed>0.5" becomes
  // '>' with 0.5.
  std::vector<Condition> all;
  for (std::string_view one : Parse<std::vector<std::string>>(text)) {
    bool isNot = one.starts_with('!');
    one.remove_prefix(isNot);
    auto at = one.find_first_of("=<>");
    int parameter = ParameterAt(one.substr(0, at));
    try {
      all.push_back(at == one.npos ? Condition{parameter, isNot ? '=' : '!', 0}
                                   : Condition{parameter, one[at], Parse<float>(one.substr(at + 1))});
    } catch (const std::exception& error) {
      Console::ErrorOnce(Object().Path() + ": " + std::string(text) + ": " + error.what());
      // A condition without a parameter never holds. It has to be in the list all the same: an
      // empty list would mean "when the clip has ended".
      all.push_back({-1, '=', 0});
    }
  }
  return all;
}

int Animator::ParameterAt(std::string_view name) const {
  int place = PlaceOf(All().Parameters, name);
  if (place < 0) Console::ErrorOnce(Object().Path() + ": the animator has no parameter " + std::string(name));
  return place;
}

int Animator::StateAt(std::string_view name) const {
  int place = PlaceOf(All().States, name);
  if (place < 0) Console::ErrorOnce(Object().Path() + ": the animator has no state " + std::string(name));
  return place;
}

// May be called before the first activation, hence Prepare. `changed` makes the next Update look
// at the transitions; without it they are not even compared.
void Animator::Set(const std::string& parameter, float value) {
  Prepare();
  int place = ParameterAt(parameter);
  if (place < 0) return;
  values[place] = value;
  changed = true;
}

float Animator::Value(const std::string& parameter) const {
  // Reading may come before the first activation too, and the first values must be in place by
  // then.
  const_cast<Animator*>(this)->Prepare();
  int place = ParameterAt(parameter);
  return place < 0 ? 0 : values[place];
}

// ---- states ----

void Animator::BindClip(int state) {
  auto& place = places[state];
  auto& name = All().States[state].Clip;
  place.clip = nullptr;
  if (auto found = replaced.find(name); found != replaced.end()) place.clip = found->second.get();
  else if (int own = PlaceOf(All().Clips, name); own >= 0) place.clip = &All().Clips[own];
  else if (!name.empty()) Console::ErrorOnce(Object().Path() + ": the animator has no clip " + name);
  if (place.clip) place.run.Bind(Object(), *place.clip, pose);
}

// The state is left while `now` still names it, so OnLeave can ask Present. The pose then gives
// driven values back before new places are made. An unknown Start is logged and the first state is
// taken.
void Animator::Begin() {
  Leave();
  now = before = -1;
  pose.Restore();
  Prepare();
  if (!IsActive() || places.empty()) return;
  BeginToMove(AnimatorPhase);
  int start = All().Start.empty() ? 0 : StateAt(All().Start);
  Enter(std::max(start, 0), 0, 0);
}

void Animator::Enter(int state, float normalizedTime, float fadeSeconds) {
  Leave();
  // A behaviour that was just left may have switched the animator off, and then nothing may be
  // entered.
  if (!IsActive()) return;
  before = now;
  now = state;
  fade = fadeSeconds;
  faded = 0;
  BindClip(now);
  auto& place = places[now];
  place.rounds = normalizedTime;
  place.time = place.clip ? normalizedTime * place.run.Length() : 0;
  // Without a clip there is nothing to wait for, so a transition without conditions may follow at
  // the next Update.
  place.ended = !place.clip;
  place.run.Start();
  changed = true;
  auto mine = turn;
  // A copy, because a behaviour may call Use and so replace the states that hold the list.
  auto behaviours = All().States[now].Behaviours;
  Show();
  for (auto& behaviour : behaviours) {
    if (turn != mine) return;
    // Noted before the call: if OnEnter switches the object off, Leave must find this behaviour in
    // the list. Those after it have not been entered and get no leave.
    entered.push_back(behaviour);
    Guarded(*this, *behaviour, [&](StateBehaviour& b) { b.OnEnter(*this); });
  }
}

// The list is emptied before the calls, so a behaviour that causes another Leave from OnLeave is
// not told twice.
void Animator::Leave() {
  ++turn;
  for (auto& behaviour : std::exchange(entered, {}))
    Guarded(*this, *behaviour, [&](StateBehaviour& b) { b.OnLeave(*this); });
}

void Animator::OnEnable() { Begin(); }

// Unused triggers are dropped, other parameters stay for the next activation. Driven values also
// stay as they are until Begin restores them. The loop goes by `values`, which is empty as long as
// nothing has been prepared.
void Animator::OnDisable() {
  now = before = -1;
  for (std::size_t i = 0; i < values.size(); ++i)
    if (All().Parameters[i].Type == AnimatorParameterType::Trigger) values[i] = 0;
  Leave();
}

// Does nothing while no state is entered. If the state is the present one, its clip jumps to the
// given time, and its behaviours are neither left nor entered again.
void Animator::Play(const std::string& name, float normalizedTime) {
  Prepare();
  int state = StateAt(name);
  if (state < 0 || now < 0) return;
  if (state != now) return Enter(state, normalizedTime, 0);
  auto& place = places[now];
  place.rounds = normalizedTime;
  place.time = normalizedTime * place.run.Length();
  place.ended = !place.clip;
  place.run.Start();
  Show();
}

void Animator::Reset() {
  isPrepared = false;
  Begin();
}

void Animator::Use(std::shared_ptr<const AnimatorStates> other) {
  // Comes before `used` changes, as `now` is a place in the old states.
  Leave();
  std::shared_ptr<AnimatorStates> copy;  // its behaviours belong to this animator alone
  if (other) {
    copy = std::make_shared<AnimatorStates>();
    CopyFields(*FindType(typeid(AnimatorStates)), copy.get(), other.get());
  }
  used = copy;
  Reset();
}

void Animator::Replace(const std::string& clip, std::shared_ptr<const Clip> by) {
  // `old` keeps the former clip alive until the runs that point to it are bound anew. States other
  // than these two are bound when they are entered.
  auto old = std::exchange(replaced[clip], by);
  if (!by) replaced.erase(clip);
  for (int state : {now, before})
    if (state >= 0 && All().States[state].Clip == clip) BindClip(state);
}

Animator::Info Animator::Present() const {
  if (now < 0) return {};
  auto& place = places[now];
  float length = place.clip ? place.run.Length() : 0;
  bool repeats = place.clip && place.clip->Loop;
  // A repeating clip counts its rounds: .5 seconds of a clip of .2 give 2.5. Any other stops at 1,
  // and one without length is at 1 from the start.
  return {All().States[now].Name, length, repeats ? place.rounds : length > 0 ? place.time / length : 1};
}

// ---- each frame ----

bool Animator::FollowTransitions() {
  // During a fade no transition is followed. `changed` is not touched then, so what was set
  // meanwhile is looked at once the fade is over.
  if (before >= 0 || !std::exchange(changed, false)) return false;
  auto& name = All().States[now].Name;
  for (std::size_t i = 0; i < conditions.size(); ++i) {
    auto& transition = All().Transitions[i];
    // A transition from anywhere must not lead from its target to itself, or a flag that stays set
    // would enter that state again and again.
    if (transition.From.empty() ? transition.To == name : transition.From != name) continue;
    bool holds = conditions[i].empty() ? places[now].ended : std::ranges::all_of(conditions[i], [&](auto& condition) {
      if (condition.parameter < 0) return false;
      float value = values[condition.parameter];
      switch (condition.compare) {
        case '!': return value != 0;
        case '<': return value < condition.value;
        case '>': return value > condition.value;
        default: return value == condition.value;
      }
    });
    int to = holds ? PlaceOf(All().States, transition.To) : -1;
    if (to < 0) continue;
    // Triggers are used up by the transition that is taken, and before Enter, so a behaviour of
    // the new state already reads 0. Those that this transition does not ask for stay set.
    for (auto& condition : conditions[i])
      if (All().Parameters[condition.parameter].Type == AnimatorParameterType::Trigger) values[condition.parameter] = 0;
    // The comparison gives 1 or 0 as normalized time: a state that plays backwards begins at its
    // end.
    Enter(to, All().States[to].Speed < 0, transition.Fade);
    return true;
  }
  return false;
}

bool Animator::Advance(int state, float seconds) {
  if (state < 0 || !places[state].clip) return false;
  auto& place = places[state];
  float from = place.time, by = seconds * All().States[state].Speed, length = place.run.Length();
  bool ends = place.run.Advance(place.time, by);
  if (length > 0) place.rounds += std::abs(by) / length;
  // The run of a repeating clip never reports an end, so here its first full round counts as one.
  // `ended` sees to it that this sets `changed` once and not in later rounds.
  ends |= place.clip->Loop && place.rounds >= 1;
  if (ends && !std::exchange(place.ended, true)) changed = true;
  return place.time != from;
}

void Animator::Update(float seconds) {
  if (now < 0) return;
  if (FollowTransitions()) seconds = 0;  // the new state shows its start first
  // A behaviour called by the transition may have switched the animator off.
  if (now < 0) return;
  auto mine = turn;
  bool moves = Advance(now, seconds * Speed);
  if (before >= 0) {
    Advance(before, seconds * Speed);
    places[before].run.TakeEvents();  // it has been left
    faded += std::abs(seconds * Speed);
    // Even if both clips stand still, the shares of the fade have changed.
    moves = true;
  }
  if (moves) Show();
  // Events come after Show, so they find the values of this frame. If one of them changes the
  // state, the rest is dropped.
  for (auto& calls : turn == mine ? places[now].run.TakeEvents() : std::vector<Callbacks>())
    if (turn == mine) calls();
  for (auto& behaviour : std::vector(entered))
    if (turn == mine) Guarded(*this, *behaviour, [&](StateBehaviour& b) { b.OnUpdate(*this); });
}

void Animator::Show() {
  // With a fade of .2 seconds, .1 passed gives both states half. Without a fade the new state has
  // it all, and the old one is let go in this same call.
  float share = fade > 0 ? std::min(faded / fade, 1.f) : 1;
  if (before >= 0 && places[before].clip) places[before].run.Show(pose, places[before].time, 1 - share);
  if (places[now].clip) places[now].run.Show(pose, places[now].time, share);
  // The end of the fade sets `changed`, because FollowTransitions has held everything back until
  // now.
  if (share >= 1 && std::exchange(before, -1) >= 0) changed = true;
  pose.Apply();
}

bool Animator::MoveOn() {
  // In the frame in which a state was entered Due gives 0, so its start is seen before it moves.
  if (now >= 0) Update(places[now].run.Due(RealTime ? Time::RealDelta() : Time::Delta()));
  return now >= 0;
}

}  // namespace engine
