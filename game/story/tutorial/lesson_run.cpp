#include "game/story/tutorial/lesson_run.h"

#include "engine/async/waits.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/paint_screen/level.h"
#include "game/platform/asset_service.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/mascot/mascot.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/heroes/speaker.h"

namespace story {

void LessonCall::Set(std::size_t index, std::string value) const { Run.Variables[Values.at(index)] = std::move(value); }

Subscription While(Task<> task) {
  struct Lasting : Subscription::Slot {
    Task<> task;
    void End() override { task.Stop(); }
  };
  auto lasting = std::make_shared<Lasting>();
  lasting->task = std::move(task);
  lasting->task.Own();
  return Subscription(lasting);
}

Subscription Afterwards(std::function<void()> undo) {
  struct Undone : Subscription::Slot {
    std::function<void()> undo;
    void End() override { undo(); }
  };
  auto undone = std::make_shared<Undone>();
  undone->undo = std::move(undo);
  return Subscription(undone);
}

// What goes on in one state.
struct LessonRun::Active {
  LessonRun& run;
  std::vector<Subscription> held{};
  std::string then{};  // where it leads when all waits without an arrow are over
  int waits = 0;       // of these

  void Begin(const Lesson::State& state) {
    for (auto& line : state.Lines) {
      if (!line.Word && !line.After) then = line.Target;
      else if (line.Target.empty() && line.Word && line.Word->Lasts == LessonWord::Length::Until) ++waits;
    }
    for (auto& line : state.Lines)
      if (run.next.empty() && (line.Word || line.After)) Detach(Follow(line));
    if (waits == 0 && !then.empty()) run.Leave(then);
  }

  Task<> Follow(const Lesson::Line& line) {
    if (line.After) co_await Delay(*line.After);
    bool isWait = !line.Word || line.Word->Lasts == LessonWord::Length::Until;
    try {
      if (line.Word) {
        auto begun = line.Word->Begin(CallOf(line));
        if (auto* guard = std::get_if<Subscription>(&begun)) held.push_back(std::move(*guard));
        if (auto* task = std::get_if<Task<>>(&begun)) co_await std::move(*task);
      }
    } catch (...) {
      LogCurrentException(run.lesson->File + ":" + std::to_string(line.Number));
      if (isWait) run.Leave("later");  // it would never be over
      co_return;
    }
    if (!isWait) co_return;
    if (!line.Target.empty()) run.Leave(line.Target);
    else if (--waits == 0 && !then.empty()) run.Leave(then);
  }

  LessonCall CallOf(const Lesson::Line& line) const {
    LessonCall call{run, line.Values, line.More};
    for (std::size_t i = 0; i < call.Values.size(); ++i) {
      bool isName = i < line.Word->Parameters.size() && line.Word->Parameters[i][0] == '>';
      if (!isName) call.Values[i] = Fill(call.Values[i], run.Variables);
    }
    for (auto& [name, value] : call.More) value = Fill(value, run.Variables);
    return call;
  }

  Scope scope{};
};

LessonRun::LessonRun(Asset<Lesson> played, const story::Variables& variables)
    : Variables(played->Variables), lesson(std::move(played)) {
  for (auto& [name, value] : variables) Variables[name] = value;
}

LessonRun::~LessonRun() {
  if (stage) stage->Destroy();
  GoBack();
  auto* mascot = speaker.empty() ? nullptr : Find<ui::IMascot>();
  if (!mascot) return;
  mascot->Hide();
  if (auto* other = dynamic_cast<ui::OverridableMascot*>(mascot)) other->RemoveOverride();
}

Task<std::string> LessonRun::Play(std::string from) {
  if (lesson->States.empty()) co_return "later";
  bool isScene = false;  // one has begun: nobody speaks over its words
  auto* scenes = Find<ScenarioPlayer>();
  auto begins = scenes ? scenes->PlayingStarted.Subscribe([&isScene] { isScene = true; }) : Subscription();
  for (state = from.empty() ? lesson->States.front().Name : from; !Lesson::IsEnd(state);
       state = std::exchange(next, {})) {
    Active active{*this};
    active.Begin(*lesson->Find(state));
    for (; next.empty(); co_await NextFrame()) {
      if (!std::exchange(isScene, false)) continue;
      co_await NextFrame();  // the same tap may have ended the lesson
      Leave("later");
    }
  }
  co_return state;
}

Node& LessonRun::Stage() {
  if (!stage) stage = &platform::AssetService::GetAssetInstanceSync("Tutorials/Widgets");
  return *stage;
}

// She is small enough to hide no button. Beside a picture she fits into the room that it leaves at the left, so that
// nothing which can be painted is hidden.
static void Fit(ui::Mascot& mascot, const paint_screen::Level* level) {
  constexpr float Width = 640, Margin = 44, Letters = 32, Usual = .6f;  // of her, to the frame; on the screen
  constexpr float Edge = 22;                                            // beside her bubble, left and right
  constexpr float Least = 200;  // as wide are her words, if need be over the frame: on a tablet there is little room
  float scale = Usual, width = 800, left = 180;  // the latter two in her own units
  if (level) {
    float room = (mascot.canvas->Size().x - level->Controller.Scaler->Object().Size().x) / 2 - Margin;
    scale = std::clamp(room / Width, .35f, Usual);
    left = (room / 2 - Edge) / scale;
    width = std::max(room - 2 * Edge, std::min(Least, room + Margin - Edge)) / scale;
    auto place = mascot.leftMascotPoint->RectAnchors();
    place.Position.x = room / 2;
    mascot.leftMascotPoint->SetRectAnchors(place);
  }
  for (auto* point : {&mascot.leftMascotPoint, &mascot.centerMascotPoint, &mascot.rightMascotPoint})
    (*point)->SetLocalScale({scale, scale, 1});
  auto bubble = mascot.bubble->RectAnchors();
  bubble.Size = {width, (level ? 210 : 130) / scale};
  mascot.bubble->SetRectAnchors(bubble);
  mascot.mascotBubble->bubbleRange = {-left, left};
  mascot.mascotBubble->tailRange = {left, -left};
  mascot.bubbleText->Size = Letters / scale;
}

// Whoever speaks beside the screen isn't in the room behind it meanwhile.
void LessonRun::ComeFromRoom() {
  GoBack();
  auto* heroes = Find<world::HeroesController>();
  if (!heroes) return;
  auto& all = heroes->GetHeroesDef();
  auto def = std::ranges::find(all, "People/" + speaker, &world::HeroDef::Template);
  away = def == all.end() ? nullptr : heroes->GetHeroView(def->Id);
  if (!away) return;
  heroes->SavePosition(*away);
  away->Object().SetActive(false);
}
void LessonRun::GoBack() {
  auto* heroes = Find<world::HeroesController>();
  if (!away || !heroes) return;
  away->Object().SetActive(true);
  heroes->RestorePosition(*std::exchange(away, nullptr));
}

// She comes when she has something to say, and stays until the lesson ends.
void LessonRun::Speak(const std::string& who, const std::string& text, const std::string& place) {
  auto& mascot = Get<ui::IMascot>();
  auto where = place.empty() ? ui::MascotAlignment::Left : Parse<ui::MascotAlignment>(place);
  for (auto* other : Scene::All<world::Speaker>()) other->Clear();  // one voice at a time
  if (speaker != who) {
    if (!speaker.empty()) mascot.Hide();
    if (auto* other = dynamic_cast<ui::OverridableMascot*>(&mascot)) {
      if (who == "Wanda") other->RemoveOverride();
      else other->OverrideMascot(std::make_shared<ui::LazyMascot>("UI/Mascot/" + who));
    }
    speaker = who;
    ComeFromRoom();
    mascot.Show(where);
    auto* lobby = Find<play::LobbyController>();
    if (auto* seen = Scene::First<ui::Mascot>()) {
      Fit(*seen, lobby ? lobby->GetLevel() : nullptr);
      mascot.SetBubbleAlignment((static_cast<float>(where) + 1) / 2);
    }
  } else if (!place.empty()) {
    mascot.SetAlignment(where);
  }
  mascot.Say(text);
}

}  // namespace story
