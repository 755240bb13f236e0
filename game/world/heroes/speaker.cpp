/*
 * Shows bubbles over characters and turns faces towards whoever speaks. Speak and SpawnEmotion run
 * Clear first, then Create makes a bubble in the HUD that follows speechPoint. Clear also lets the
 * faces go again, and a timed line reaches it through ClearAfter. On a click,
 * RandomSpeachBehaviour picks a phrase and hands it to the Speaker, which has to be on the same
 * object.
 */
#include "game/world/heroes/speaker.h"

#include "engine/core/random.h"
#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/ui/elements/hud.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/mascot/mascot.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/rooms/widget_target_follower.h"

namespace world {

REFLECT(Speaker, Component, speechPoint)

namespace {

constexpr float Earshot = 7;  // who is nearer looks at whoever speaks

// Wanda, or whoever else speaks before everything: also where no lesson is played, as when an event ends.
bool IsMascotThere() { return Scene::First<ui::Mascot>(); }

}  // namespace

// As wide as its words need, up to a few of them in a row.
struct SpeechBubble : Component {
  Ref<Text> messageText;
  Vec2 Edge{64, 44};
  float Widest = 480;

  void Initialize(const std::string& message) {
    messageText->Value = message;
    // With the default Edge, words 100 wide make a bubble of 166, and words 500 wide stop at 480.
    // The width is set first, as the height of wrapped text depends on it.
    Object().SetSize(0, std::min(messageText->WidthOf(message) + Edge.x + 2, Widest));
    Object().SetSize(1, messageText->Preferred(1) + Edge.y);
  }
};
REFLECT(SpeechBubble, Component, messageText, Edge, Widest)

struct EmotionBubble : Component {
  std::vector<Ref<Image>> images;
  void SetSprite(const Asset<Sprite>& sprite) {
    for (auto* image : Object().AllBelow<Image>())
      if (image->Object().Name == "Icon") image->Sprite = sprite;
  }
};
REFLECT(EmotionBubble, Component)

Node& Speaker::Create(const std::string& bubble) {
  auto& made = platform::AssetService::GetAssetInstanceSync("UI/Bubbles/" + bubble + "/" + bubble,
                                                            ui::HUD::GetFlights().Parent());
  auto* follower = made.Get<WidgetTargetFollower>();
  // A bubble without a follower of its own gets one here, so each kind stays over speechPoint.
  if (!follower) follower = made.Add<WidgetTargetFollower>();
  follower->target = speechPoint;
  made.SetSiblingIndex(0);  // below what flies
  return made;
}

bool Speaker::HearsSomebody() const {
  return std::ranges::any_of(Scene::All<Speaker>(), [&](auto* other) { return other != this && other->speechBubble; });
}

void Speaker::Speak(const std::string& text, float duration) {
  // Comes before the checks below, so that an empty text or a refused one still removes the old
  // bubble.
  Clear();
  if (text.empty() || !IsActive()) return;  // whoever is away is in the middle of a talk there
  if (IsMascotThere()) return;              // one voice at a time
  for (auto* other : Scene::All<Speaker>())
    if (other->speechBubble) other->Clear();
  speechBubble = Create("SpeechBubble");
  speechBubble->Get<SpeechBubble>()->Initialize(text);
  DrawLooks(true);
  if (duration > 0) Run(ClearAfter(speechBubble, duration));
}

Task<> Speaker::ClearAfter(Ref<Node> said, float seconds) {
  co_await Delay(seconds);
  // Another bubble may have replaced this one during the delay; the comparison keeps an old timer
  // from cutting a newer line short.
  if (said && speechBubble == said) Clear();
}

void Speaker::ShowDialogBubble() {
  // Neither a second dialog bubble nor one over an emotion; a speech bubble, however, gives way.
  if (dialogBubble || emotionBubble) return;
  Clear();
  dialogBubble = Create("DialogBubble");
}

void Speaker::HideDialogBubble() {
  if (dialogBubble) dialogBubble->Destroy();
  dialogBubble = nullptr;
}

void Speaker::SpawnEmotion(const Asset<Sprite>& sprite, float scale) {
  Clear();
  emotionBubble = Create("EmotionBubble");
  emotionBubble->SetLocalScale({scale, scale, scale});
  emotionBubble->Get<EmotionBubble>()->SetSprite(sprite);
}

void Speaker::Clear() {
  // Has to be asked before the loop empties speechBubble, or the faces would go on looking here.
  if (speechBubble) DrawLooks(false);
  // Each reference is emptied before its node is destroyed, so a second Clear finds nothing to do.
  for (auto* bubble : {&dialogBubble, &emotionBubble, &speechBubble})
    if (auto gone = std::exchange(*bubble, nullptr)) gone->Destroy();
}

// With here, other faces within Earshot look at the parent of speechPoint, and his own looks at
// the nearest of them. Without it, only faces still looking at him are let go: one that has turned
// to somebody else keeps its aim.
void Speaker::DrawLooks(bool here) const {
  auto* own = Object().GetBelow<Face>();
  Face* nearest = nullptr;
  auto far = [&](Face& face) { return Distance(face.Object().Position(), Object().Position()); };
  for (auto* face : Scene::All<Face>()) {
    if (face == own || far(*face) > Earshot) continue;
    if (!nearest || far(*face) < far(*nearest)) nearest = face;
    if (here) face->LooksAt = speechPoint->Parent();
    else if (face->LooksAt == speechPoint->Parent()) face->LooksAt = nullptr;
  }
  if (own) own->LooksAt = here && nearest ? &nearest->Object() : nullptr;
}

bool IsChatHeard() {
  auto* windows = Container::Find<ui::HistoryWindowManager>();
  return !ui::IsTutorialPlaying() && !IsMascotThere() && !(windows && windows->GetCurrentWindow());
}

std::string RandomPhrase(const std::string& key) {
  auto& words = Container::Get<platform::LocalizationService>();
  // Counts up to the first missing number: with key.1, key.2 and key.4 the count is 2, and key.4
  // is never picked. The draw starts at 0 and the texts at 1, hence the + 1.
  int count = 0;
  while (words.GetLocalization(key + "." + std::to_string(count + 1))) ++count;
  return count ? words.Localize(key + "." + std::to_string(Random::Range(0, count) + 1)) : "";
}

// Says something when it is touched.
struct RandomSpeachBehaviour : Component {
  std::string key;  // none: his own
  float duration = 3;
  void OnPointerClick(PointerEvent&) override {
    auto* hero = Get<HeroView>();
    // Without a key, a hero named "x" says one of "x.say.1", "x.say.2" and so on. If there are
    // none, the empty text only clears his bubble.
    Get<Speaker>()->Speak(RandomPhrase(key.empty() && hero ? hero->name + ".say" : key), duration);
  }
};
REFLECT(RandomSpeachBehaviour, Component, key, duration)

}  // namespace world
