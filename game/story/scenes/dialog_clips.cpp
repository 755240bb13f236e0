/*
 * Lets a timeline speak, ask and branch. Lines and questions open a window when their clip begins;
 * if the clip ends first, it pauses the player and notes in `waits` that the window's callback has
 * to play on. Answers are kept in variables, and a choice also mutes the tracks of the road not
 * taken, which a later scene can repeat from the variable. Subtitles go another way: their track
 * writes them into a bound text on each frame, and nothing waits for them.
 */
#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/model/economy/resources.h"
#include "game/model/variables.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/npc_answer_window.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/scenes/scenarios.h"
#include "game/story/scenes/timeline_references.h"
#include "game/ui/motion/emoji_store.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/heroes/speaker.h"

// What people say and ask in scenes. The scene runs on while one reads, and waits at the end of the clip.
namespace story {
namespace {

// Null for an unknown id and also when there are no definitions. Callers then do with the id as
// the name and a default colour or voice.
const SpeakerDef* FindSpeaker(const std::string& id) {
  auto* def = Find<ScenariosDef>();
  if (!def) return nullptr;
  auto found = std::ranges::find(def->Speakers, id, &SpeakerDef::Id);
  return found == def->Speakers.end() ? nullptr : &*found;
}

std::string NameOf(const std::string& speaker) {
  auto* def = FindSpeaker(speaker);
  return def ? platform::Localize(def->Name) : speaker;
}

Author AuthorOf(const std::string& speaker, const std::string& other, Node* hero) {
  Author author{.Name = NameOf(speaker), .Hero = hero};
  if (!other.empty()) author.Name += " & " + NameOf(other);
  if (auto* def = FindSpeaker(speaker)) author.Color = def->Color;
  return author;
}

// A line in the player's language, as long as it is the translation of what the play says now: writers change scenes
// at any time, and lines may have moved.
std::string Translate(const std::string& key, const std::string& text) {
  auto* words = Find<platform::LocalizationService>();
  auto translate = [&](const std::string& key) -> std::optional<std::string> {
    auto* line = words->GetLocalization(key);
    // The first entry is compared with the play's own words: if they differ, the key now belongs
    // to another line, and its translation would be wrong here.
    if (!line || line->Translations[0] != text) return std::nullopt;
    auto& translated = line->Translations[static_cast<int>(words->CurrentLanguage())];
    // A line that matches but isn't translated answers the play's words, which also ends the
    // search.
    return translated && !translated->empty() ? *translated : text;
  };
  // Has to stand before the first call of translate, which uses `words` unchecked.
  if (!words || words->CurrentLanguage() == platform::Language::English) return TimelineVariables::Expand(text);
  auto found = translate(key);
  // "Porch.4" gives "Porch."; without a dot, npos + 1 is 0 and the prefix is empty.
  auto scene = key.substr(0, key.find('.') + 1);
  constexpr int MostLines = 60;
  // Looks for a line that has moved: 1, 1A, 1B, 2 and so on up to 59B. The first one with the same
  // words wins.
  for (int line = 1; line < MostLines && !found; ++line)
    for (auto* branch : {"", "A", "B"})
      if (!found) found = translate(scene + std::to_string(line) + branch);
  return TimelineVariables::Expand(found.value_or(text));
}

// Actors cheat: they turn towards whom they mean, but never so far that the audience loses their faces.
void LookAt(Face& face, Node* at) {
  if (!at) {
    face.LooksAt = nullptr;
    return;
  }
  constexpr float Frontal = 1.1f;
  Vec3 here = face.Object().Position(), way = at->Position() - here;
  // For each unit sideways the gaze goes at least 1.1 units towards -z: a way of (2, 0, 1) becomes
  // (2, 0, -2.2), about 42 degrees off the front.
  way.z = std::min(way.z, -std::abs(way.x) * Frontal);
  auto* scene = Get<ScenarioPlayer>().PlayingScenario();
  if (!scene) {
    face.LooksAt = at;
    return;
  }
  // An aim right under the scene is taken for the Gaze of an earlier line and moved, so that lines
  // don't keep adding nodes. It marks a place and doesn't follow `at` when that walks on.
  bool isOwn = face.LooksAt && face.LooksAt->Parent() == &scene->Object();
  Node& aim = isOwn ? *face.LooksAt : scene->Object().AddChild("Gaze");
  aim.SetPosition(here + way);
  face.LooksAt = &aim;
}

// Whoever speaks shows his mood until somebody else does. The others look at him, and he at whoever spoke before.
void Speak(Node* hero, const std::string& mood, bool speaks, bool hidesBubble = false) {
  // Lasts from call to call, and across scenes too; whoever spoke before may be gone by now, so it
  // is tested before use.
  static Ref<Node> last;
  auto* speaker = hero ? hero->Get<world::Speaker>() : nullptr;
  if (speaker && speaker->speechPoint && !hidesBubble) {
    if (speaks) speaker->ShowDialogBubble();
    else speaker->HideDialogBubble();
  }
  if (!speaks || !hero) return;
  Node* head = speaker && speaker->speechPoint ? speaker->speechPoint->Parent() : hero;
  // Whoever speaks twice in a row gets null here and looks at nobody, rather than at his own head.
  Node* before = last && !last->IsBelow(*hero) ? last.Get() : nullptr;
  for (auto* face : Scene::All<Face>()) {
    bool isHis = face->Object().IsBelow(*hero);
    face->Mood = isHis && !mood.empty() ? mood : "Calm";
    LookAt(*face, isHis ? before : head);
  }
  last = head;
}

void React(const std::string& speaker, Node* hero, int emoji) {
  auto store = LoadNow<ui::EmojiStore>("Settings/EmojiStore");
  if (!store) return;
  auto* def = FindSpeaker(speaker);
  auto& face = store->GetEmoji(emoji);
  // The voice is heard even without a hero on the stage; an unknown speaker gets the female one.
  ui::SoundManager::PlayEffect(face.GetVoice(def ? def->Gender : ui::HeroGender::Female), ui::SoundChannelType::UI);
  auto* bubbles = hero ? hero->Get<world::Speaker>() : nullptr;
  if (bubbles && bubbles->speechPoint) bubbles->SpawnEmotion(face.Icon, 1);
}

}  // namespace

struct DialogBehaviour : TimelineClip {
  std::string Key, Message, Speaker, Other, Mood;
  bool HideBubble = false;  // the one above his head

  void OnPlay() override {
    // Playing on after a pause comes here again and must not show the line a second time.
    if (std::exchange(inited, true)) return;
    isTalking = true;
    Speak(Bound(), Mood, true, HideBubble);
    // The window may outlive the scene, so `alive` is asked before the clip is touched. With a
    // clip of 3 seconds, a line closed after 1 lets the scene run on, while one closed after 5 has
    // held it for 2.
    NpcDialogWindow::Show({Translate(Key, Message)}, AuthorOf(Speaker, Other, Bound()), [this, alive = Ref(Player())] {
      if (!alive) return;
      isTalking = false;
      Speak(Bound(), Mood, false, HideBubble);
      if (std::exchange(waits, false)) Player().Play();
    });
  }
  void OnPause(PauseReason reason) override {
    if (!isTalking || reason == PauseReason::Paused) return;
    // The scene has left the clip in another way, such as a jump, so nobody is waited for and the
    // window goes.
    if (reason != PauseReason::SpanEnded) return NpcDialogWindow::StopShowing();
    waits = true;
    Player().Pause();
  }

private:
  bool inited = false, isTalking = false, waits = false;
};
REFLECT(DialogBehaviour, TimelineClip, Key, Message, Speaker, Other, Mood, HideBubble)

// ---- questions ----

// Stays until one answer is chosen. In a skip it is never asked.
struct QuestionBehaviour : TimelineClip {
  std::string Key, Message, Speaker, Other, Mood, Variable;

  void OnPlay() override {
    if (std::exchange(inited, true)) return;
    window = NpcAnswerWindow::Create(Translate(Key, Message), AuthorOf(Speaker, Other, Bound()), Answers(),
                                     [this](int index) { Choose(index); });
  }
  void OnPause(PauseReason reason) override {
    if (!window || reason == PauseReason::Paused) return;
    if (reason != PauseReason::SpanEnded) return window->Object().Destroy();
    waits = true;
    Player().Pause();
  }

protected:
  virtual std::vector<AnswerData> Answers() const = 0;
  virtual bool Accept(int index, const AnswerData& answer) { return true; }  // false: the question stays

private:
  void Choose(int index) {
    // The answers are made anew, so a price is the one that holds at the moment of choosing.
    auto answer = Answers()[index];
    if (!window || !Accept(index, answer)) return;
    TimelineVariables::SetVariable(Variable, answer.Message);
    window->Object().Destroy();
    // Forgotten at once, so that the end of the clip finds no open question and doesn't pause the
    // scene.
    window = nullptr;
    React(Speaker, Bound(), answer.Emoji);
    if (std::exchange(waits, false)) Player().Play();
  }
  Ref<NpcAnswerWindow> window;
  bool inited = false, waits = false;
};
REFLECT(QuestionBehaviour, TimelineClip, Key, Message, Speaker, Other, Mood, Variable)

// Any answer will do; later lines may quote it.
struct AnswerBehaviour : QuestionBehaviour {
  std::vector<std::string> Messages;
  std::vector<int> Emojis;
  AnswerBehaviour() { Variable = "$lastAnswer"; }

protected:
  std::vector<AnswerData> Answers() const override {
    std::vector<AnswerData> answers;
    // Emojis may be the shorter list: an answer without one gets 0.
    for (std::size_t i = 0; i < Messages.size(); ++i)
      answers.push_back({.Emoji = i < Emojis.size() ? Emojis[i] : 0,
                         .Message = TimelineVariables::Expand(platform::Localize(Messages[i]))});
    return answers;
  }
};
REFLECT(AnswerBehaviour, QuestionBehaviour, Messages, Emojis)

struct StoryChooseEvent {
  std::string QuestId, Decision;
};
REFLECT(StoryChooseEvent, void, QuestId, Decision)

// The story goes one way or the other. The second answer costs what the step of the quest says, if there is one.
struct ChoiceBehaviour : QuestionBehaviour {
  std::string KeyA, AnswerA, KeyB, AnswerB;
  ChoiceBehaviour() { Variable = "$lastChoice"; }

protected:
  std::vector<AnswerData> Answers() const override {
    return {{.Emoji = 0, .Message = Translate(KeyA, AnswerA)},
            {.Emoji = 3, .Message = Translate(KeyB, AnswerB), .Price = Price()}};
  }
  static int Price() {
    auto* quests = Find<QuestsController>();
    auto* step = quests ? quests->GetCurrentScenarioDef() : nullptr;
    // Without a quest step or a premium choice in it the price is 0, and Accept takes no gold.
    return step && step->QuestPremiumChoice ? step->QuestPremiumChoice->ChoicePrice : 0;
  }
  bool Accept(int index, const AnswerData& answer) override {
    // Outside a quest the timeline's object lends its name to the report and the payment.
    auto quest = Get<QuestsController>().IsPlaying() ? Get<QuestsData>().CurrentQuest->Id : Player().Object().Name;
    if (answer.Price > 0)
      if (auto* resources = Find<model::ResourcesController>()) {
        // Refused before the variable, the tracks or the report have changed: the question stays
        // open, and the player can choose again after the shop.
        if (!resources->HasEnough(model::ResourceType::Gold, answer.Price)) {
          Console::Log("not enough Gold!");
          ui::SoundManager::PlayEffect("locked", ui::SoundChannelType::UI);
          play::OpenShop(model::ResourceType::Gold, "NpcAnswerWindow");
          return false;
        }
        resources->Spend(model::ResourceType::Gold, answer.Price, analytics::ResourceChangedReason::CutScene, quest);
      }
    // "Paid" stands for the second answer, even where its price was 0.
    analytics::Send(StoryChooseEvent{.QuestId = quest, .Decision = index == 0 ? "Free" : "Paid"},
                    {.Attribution = {.Token = "choice"}});
    // Done before Choose lets the player go on, so that the scene resumes with the right tracks.
    SwitchTrack(Player(), index == 0 ? TrackGroups::GroupA : TrackGroups::GroupB);
    return true;
  }
};
REFLECT(ChoiceBehaviour, QuestionBehaviour, KeyA, AnswerA, KeyB, AnswerB)

// What was answered in an earlier scene still holds, also for whoever skips. Who was never asked has said A.
struct RecalledChoiceBehaviour : SignalBehaviour {
  std::string Variable, ValueB;
  void ExecuteImpl() override {
    auto* variables = Find<model::VariablesController>();
    bool isB = variables && variables->GetVariable(Variable) == ValueB;
    SwitchTrack(Player(), isB ? TrackGroups::GroupB : TrackGroups::GroupA);
  }
};
REFLECT(RecalledChoiceBehaviour, SignalBehaviour, Variable, ValueB)

REFLECT_ENUM(TrackGroups, Base, GroupA, GroupB)

void SwitchTrack(TimelinePlayer& player, TrackGroups group) {
  // Tracks name their group in words, so these must equal the names of the enum. GroupB mutes the
  // tracks of GroupA and opens its own, Base mutes both, and tracks of no such group are left
  // alone.
  auto name = EnumName(group);
  for (auto& track : player.Tracks)
    if (track->Group == "GroupA" || track->Group == "GroupB") track->Muted = track->Group != name;
}

// ---- subtitles ----

// Lines for a film, in the text that the track is bound to.
struct SubtitleDialogBehaviour : TimelineClip {
  std::string Message;
};
REFLECT(SubtitleDialogBehaviour, TimelineClip, Message)

struct SubtitleDialogTrack : TimelineTrack {
  void OnFrame(TimelinePlayer&) override {
    auto* text = Bound ? Bound->Get<Text>() : nullptr;
    if (!text) return;
    // Starts empty, so the text is cleared between lines. Where clips overlap, the last one in the
    // list with any weight is shown.
    std::string now;
    for (auto& clip : Clips)
      if (auto* subtitle = dynamic_cast<SubtitleDialogBehaviour*>(clip.get()); subtitle && clip->Weight() > 0)
        now = platform::Localize(subtitle->Message);
    text->Value = now;
  }
};
REFLECT(SubtitleDialogTrack, TimelineTrack)

}  // namespace story
