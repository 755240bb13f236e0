/*
 * These clips let a scene act on the game: they change the hour, play a sound or wait for the
 * player. Waiting works in two ways. Clips built on AskingBehaviour let the timeline run to the
 * end of their span and pause it there if Ask has not ended; Wait starts it again afterwards.
 * Clips built on HoldingBehaviour open a window, set the timeline's speed to 0 at once and back to
 * 1 when the window is destroyed. A derived clip supplies its Ask and Abort, or its Make.
 */
#include "game/foundation/container.h"
#include "game/foundation/web_browser.h"
#include "game/model/variables.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/story/scenes/clips.h"
#include "game/story/scenes/preview_item_window.h"
#include "game/story/scenes/timeline_references.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/input_window.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/slots/change_slot_item.h"
#include "game/world/slots/slots_controller.h"

namespace story {

REFLECT(TimelinePlayableBehaviour, TimelineClip)
REFLECT(AskingBehaviour, TimelineClip)

// The hour of the day goes from one to another while it fades in, and lamps and windows follow.
struct WeatherControlBehaviour : TimelineClip {
  int From = 15, To = 24;
  void OnFrame(const ClipFrame& frame) override {
    // The cast cuts off the fraction: from 15 to 24 at a weight of .5 gives 19.5 and so 19, and 24
    // is reached only at full weight.
    int hour = static_cast<int>(Lerp(From, To, frame.Weight));
    auto* variables = Find<model::VariablesController>();
    // The controller is tested first, so an hour does not count as shown before it could be set.
    // After that the variable is written only when the whole hour changes, not on every frame.
    if (variables && hour != std::exchange(shown, hour)) variables->SetVariable("Hour", std::to_string(hour));
  }

private:
  int shown = -1;
};
REFLECT(WeatherControlBehaviour, TimelineClip, From, To)

struct SoundBehaviour : TimelineClip {
  std::string Sound;  // below content/sounds/Scenes
  void OnPlay() override {
    // Marked before the lookup: the sound is started at most once for this clip object, even if
    // OnPlay comes again, and a missing one is not looked for twice.
    if (std::exchange(wasHeard, true)) return;
    static constexpr std::string_view sounds[] = {"sound"};
    auto key = "Scenes/" + Sound;
    if (Catalogue::Find(sounds, key))
      ui::SoundManager::PlayEffect(LoadNow<engine::Sound>(key), ui::SoundChannelType::Effects);
  }

private:
  bool wasHeard = false;
};
REFLECT(SoundBehaviour, TimelineClip, Sound)

void AskingBehaviour::OnPlay() {
  if (!std::exchange(wasAsked, true)) Detach(Wait());
}
void AskingBehaviour::OnPause(PauseReason reason) {
  // A paused timeline leaves the question open. If the span ends without an answer, the timeline
  // is held there; for any other reason the question is aborted.
  if (!isAsking || reason == PauseReason::Paused) return;
  reason == PauseReason::SpanEnded ? Player().Pause() : Abort();
}
Task<> AskingBehaviour::Wait() {
  isAsking = true;
  try {
    co_await Ask();
  } catch (...) {
    // A question that fails counts as ended, so the timeline goes on instead of standing still for
    // good.
    LogCurrentException("decision in a scene");
  }
  // Cleared before the timeline plays again, or the end of the span would pause it once more with
  // nobody left to resume it.
  isAsking = false;
  Player().Play();
}

struct ChangeSlotBehaviour : AskingBehaviour {
  std::string SlotId;

protected:
  Task<> Ask() override {
    Get<world::SlotsController>().UnlockSlot(SlotId);
    co_await world::ChangeSlotItemCommand({SlotId}, true, false).Execute();
  }
  void Abort() override {
    // The window belongs to the command, so it is looked up at this moment, and there may be none.
    if (auto window = Get<ui::WindowManager>().GetWindow<world::SlotSelectorWindow>()) window->Destroy();
  }
};
REFLECT(ChangeSlotBehaviour, AskingBehaviour, SlotId)

// ---- windows for which a scene stands still: its clips go on, at the same moment ----

struct InvolvementWindow : ui::Window {
  std::string Url;
  InvolvementWindow(std::string url, std::string view) : Window(std::move(view)), Url(std::move(url)) {}
  void OnOkButtonClick() {
    Destroy();
    Get<WebBrowser>().Open(Url);
  }
  void OnCancelButtonClick() { Destroy(); }
};
REFLECT(InvolvementWindow, ui::Window, Url, OnOkButtonClick, OnCancelButtonClick)

struct HoldingBehaviour : TimelinePlayableBehaviour {
  void OnClipStarted() override { Detach(Hold(*this)); }

protected:
  virtual std::shared_ptr<ui::Window> Make() = 0;

private:
  // What is needed after the wait is taken before it. The clip may be gone when the window closes,
  // so only the player is kept, in a reference that is tested again before use. If Make gives no
  // window, the scene runs on at its speed.
  static Task<> Hold(HoldingBehaviour& clip) {
    auto window = clip.Make();
    if (!window) co_return;
    Ref<TimelinePlayer> player = clip.Player();
    player->Speed = 0;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    if (player) player->Speed = 1;
  }
};

// Invites to a page outside the game.
struct InvolvementWindowBehaviour : HoldingBehaviour {
  std::string Url, WindowPath;

protected:
  std::shared_ptr<ui::Window> Make() override { return ui::Make<InvolvementWindow>(Url, WindowPath); }
};
REFLECT(InvolvementWindowBehaviour, TimelinePlayableBehaviour, Url, WindowPath)

// One that the scene has for itself, by its name without "Window".
struct ShowWindowBehaviour : HoldingBehaviour {
  std::string Id;

protected:
  std::shared_ptr<ui::Window> Make() override { return ui::Window::Open(Id + "Window"); }
};
REFLECT(ShowWindowBehaviour, TimelinePlayableBehaviour, Id)

// Something that somebody holds, seen from near.
struct PreviewItemBehaviour : HoldingBehaviour {
  std::string Id;

protected:
  std::shared_ptr<ui::Window> Make() override { return ui::Make<PreviewItemWindow>(Id); }
};
REFLECT(PreviewItemBehaviour, TimelinePlayableBehaviour, Id)

// Its text may depend on an answer: "Letter.UnderThePlate.Windows".
struct ShowLetterWindowBehaviour : HoldingBehaviour {
  std::string Id, Variable;
  Asset<Sprite> Image;

protected:
  std::shared_ptr<ui::Window> Make() override {
    auto key = "Letter." + Id;
    auto* variables = Find<model::VariablesController>();
    auto answered = variables && !Variable.empty() ? variables->GetVariable(Variable) : std::nullopt;
    // The answer joins the key only if a text exists for it: with the answer "Windows",
    // "Letter.UnderThePlate" becomes the longer key or else stays as it is, so not every answer
    // needs its own letter.
    if (answered && Get<platform::LocalizationService>().GetLocalization(key + "." + *answered)) key += "." + *answered;
    return ui::Make<rewards::LetterWindow>(std::string(Image ? Image.Key() : "Icons/mail"),
                                           TimelineVariables::Expand(platform::Localize(key)), model::Rewards{});
  }
};
REFLECT(ShowLetterWindowBehaviour, TimelinePlayableBehaviour, Id, Variable, Image)

// The player writes something that people then know.
struct InputVariableBehaviour : AskingBehaviour {
  std::string Id;

protected:
  Task<> Ask() override {
    // The callback holds a copy of the id, so it does not depend on the clip when the text
    // arrives.
    window = ui::Make<ui::InputNameWindow>(
        [id = Id](const std::string& text) { Get<model::VariablesController>().SetVariable(id, text); });
    window->SetActive(true);
    co_await window->WhenDestroyed();
  }
  // Destroying the window also ends the wait in Ask, which lets Wait finish.
  void Abort() override { window->Destroy(); }

private:
  std::shared_ptr<ui::Window> window;
};
REFLECT(InputVariableBehaviour, AskingBehaviour, Id)

}  // namespace story
