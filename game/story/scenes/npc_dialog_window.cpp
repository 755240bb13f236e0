/*
 * Shows what somebody says, letter by letter, in a box that points at the speaker. One dialog
 * window is shared by the whole game and reused, along with one callback for the end of the
 * dialog. Show stops the running dialog, stores the new callback and starts ShowAll, which puts
 * each message into the SpeechBox and waits until it is skipped. A turn counter tells a ShowAll
 * that is still waiting that another dialog has taken its place.
 */
#include "game/story/scenes/npc_dialog_window.h"

#include "engine/async/waits.h"
#include "engine/figures/figure.h"
#include "engine/motion/clip.h"
#include "engine/ui/graphic.h"
#include "game/platform/asset_service.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/rooms/location_manager.h"

namespace story {

REFLECT(SpeechModel, Context, Message, Author)
REFLECT(SpeechBox, Component, Tail, Plate, Next, Writer)
REFLECT(NpcDialogWindow, DataContext, Speech)

namespace {

Ref<NpcDialogWindow> window;
std::function<void()> completeAction;

void Complete() {
  // Emptied before the call, so a callback runs at most once and one stored during the call is not
  // wiped out.
  if (auto done = std::exchange(completeAction, nullptr)) done();  // it may begin the next dialog
}

}  // namespace

// ---- the box ----

void SpeechBox::Show(std::string text, const Author& by) {
  // Cleared first: should completing the old text run its callback, that finds nothing being typed
  // and does not raise Typed.
  isTyping = false;
  Complete();  // what was said before
  author = by;
  if (auto* context = Object().GetAbove<DataContext>())
    if (auto* model = dynamic_cast<SpeechModel*>(context->Context.get())) {
      model->Author = author.Name;
      model->Message = std::move(text);
    }
  for (auto* binding : Object().AllBelow<BaseBinding>())
    binding->TryUpdateBinding();  // the text is there to be written
  if (auto* plate = Plate ? Plate->Get<Image>() : nullptr) plate->Color = author.Color;
  if (Next) Next->SetActive(false);
  Point();
  isTyping = true;
  Writer->Play([this] {
    if (!std::exchange(isTyping, false)) return;
    if (Next) Next->SetActive(true);
    Typed();
  });
}

void SpeechBox::OnUpdate() {
  Point();
  auto* face = author.Hero ? author.Hero->GetBelow<Face>() : nullptr;
  constexpr int LettersPerSyllable = 5;
  // The mouth changes every five letters: open for 0 to 4, closed for 5 to 9, open again at 10,
  // and shut when the writing ends.
  if (face) face->Open = isTyping && Writer->Letters() / LettersPerSyllable % 2 == 0 ? 1.f : 0.f;
}

// The point stands beside the speaker's feet and leans towards him. For somebody who can't be seen there is none.
void SpeechBox::Point() {
  if (!Tail) return;
  // Lies outside the range tested below, so the tail is hidden unless a speaker is found.
  float wanted = -9;
  if (author.Hero && author.Hero->IsActive()) {
    Node& hero = *author.Hero;
    auto at = hero.HasRect() ? hero.ToWorld(Vec3(hero.LocalRect().Center(), 0)) : world::OnScreen(hero.Position());
    // Measured in widths of the box: 200 to the right in a box 800 wide gives .75.
    wanted = Object().ToLocal(at).x / Object().Size().x + .5f;
  }
  bool isSeen = wanted > -.35f && wanted < 1.35f;
  Tail->SetActive(isSeen);
  if (!isSeen) return;
  float place = std::clamp(wanted, .28f, .92f);
  Anchors anchors = Tail->RectAnchors();
  anchors.Min.x = anchors.Max.x = place;
  if (anchors != Tail->RectAnchors()) Tail->SetRectAnchors(anchors);
  // The tail stays between .28 and .92 and makes up the rest by leaning: for a wanted 1.1 it
  // stands at .92 and turns by -.18 * 160 = -28.8.
  Tail->SetLocalRotation(Quat::Around({0, 0, 1}, std::clamp((place - wanted) * 160, -52.f, 52.f)));
}

// ---- dialogs ----

void NpcDialogWindow::OnWake() { Context = std::make_shared<SpeechModel>(); }

NpcDialogWindow& NpcDialogWindow::Show(std::vector<std::string> messages, Author author,
                                       std::function<void()> onComplete) {
  // Must come before the new callback is stored, as it runs the one that is waiting.
  StopShowing();
  if (!window) {
    auto& parent = Container::Get<ui::WindowManager>().Parent();
    window = platform::AssetService::GetAssetInstanceSync("UI/NpcDialogWindow/NpcDialogWindow", &parent)
                 .Get<NpcDialogWindow>();
    if (!window) throw std::runtime_error("UI/NpcDialogWindow/NpcDialogWindow has no NpcDialogWindow");
  }
  completeAction = std::move(onComplete);
  auto& shown = *window;
  Detach(shown.ShowAll(std::move(messages), std::move(author)));
  return shown;
}

void NpcDialogWindow::StopShowing() {
  if (window) {
    ++window->turn;
    window->isVisible = false;
    window->Object().SetActive(false);
  }
  Complete();
}

Task<> NpcDialogWindow::ShowAll(std::vector<std::string> messages, Author author) {
  // Compared after every wait. If the first dialog has turn 1, the next Show raises it to 2 in
  // StopShowing and to 3 here, so the first leaves without touching the window or the new
  // callback.
  int mine = ++turn;
  for (auto& message : messages) {
    Object().SetActive(true);
    isVisible = true;
    isHiding = false;
    Speech->Show(message, author);
    auto* clips = Get<ClipPlayer>();
    clips->Play("Showing");
    co_await Until([this, mine] { return !isVisible || turn != mine; });
    if (turn != mine) co_return;
    co_await clips->Play("Hiding");
    if (turn != mine) co_return;
  }
  // Hidden before the callback runs, because that may open the next dialog in this same window. An
  // empty list of messages comes straight here.
  Object().SetActive(false);
  Complete();
}

void NpcDialogWindow::OnSkipButtonClick() {
  if (isHiding || !isVisible) return;
  // The first press completes the text, the next one ends the wait in ShowAll; further presses do
  // nothing until another message is shown.
  if (Speech->IsTyping()) return Speech->Complete();
  isHiding = true;
  isVisible = false;
}

}  // namespace story
