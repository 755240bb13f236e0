#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/motion/tween.h"
#include "engine/render/camera.h"
#include "engine/ui/pointers.h"
#include "game/binding/binding.h"
#include "game/ui/elements/hud.h"
#include "game/ui/sound/sound_manager.h"

namespace events {

using binding::CommandBinding;

// A paper flap under a finger. Its edge comes up at the first touch; drawn to the right, it rolls up as far as the
// finger has gone, and what is behind it can be seen. Past its middle it comes off, else it lies down again. A tap
// tears it in one go.
struct PaperFlap : CommandBinding {  // Path: it has come off
  std::string TouchPath;             // it is about to: now the model has to know what is behind it
  std::string ProgressPath;          // gets how far it has come up, from 0 to 1
  Ref<Node> Lying;                   // a mask: what is still there
  Ref<Node> Sheet;                   // in it, all of the flap
  Ref<Node> Roll;                    // what has come up
  float Lift = 26, Thickest = 1.5f;

  void OnPointerDown(PointerEvent& event) override {
    if (isOff) return;
    Vec2 at = PointOf(event);
    pressed = at.x;
    ui::SoundManager::PlayEffect("paper-lift", ui::SoundChannelType::UI);
    back.Kill();
    Show(Lift);
  }
  void OnBeginDrag(PointerEvent&) override { Touch(); }
  void OnDrag(PointerEvent& event) override {
    if (isOff) return;
    Show(Lift + PointOf(event).x - pressed);
    if (way > Width() * .8f) Tear();
  }
  void OnPointerUp(PointerEvent&) override {
    if (isOff) return;
    if (way > Width() * .5f) Tear();
    else back = Tween::Value(*this, way, 0.f, .16f, [this](float to) { Show(to); });
  }
  void OnPointerClick(PointerEvent&) override {
    if (way < Width() * .25f) Tear();  // else the finger has drawn it, and let go
  }
  void OnDisable() override {
    if (!isOff) Show(0);
  }

protected:
  void Bind() override {
    CommandBinding::Bind();
    touch = FindCommand(TouchPath);
    progress = FindProperty<float>(ProgressPath);
    Show(0);
  }
  void Unbind() override {
    touch = nullptr;
    progress = nullptr;
    CommandBinding::Unbind();
  }

private:
  float Width() const { return Object().Size().x; }
  Vec2 PointOf(const PointerEvent& event) const {
    Vec3 world;
    if (!event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, world)) return {};
    Vec3 local = Object().ToLocal(world);
    return {local.x, local.y};
  }
  void Touch() {
    if (!std::exchange(isTouched, true) && touch) touch();
  }

  void Show(float to) {
    way = std::clamp(to, 0.f, Width());
    if (progress) *progress = way > 0 ? way / Width() : 0;
    if (!Lying || !Sheet || !Roll) return;
    Lying->SetRectAnchors({.Min = {0, 0}, .Max = {1, 1}, .Position = {way / 2, 0}, .Size = {-way, 0}});
    Sheet->SetRectAnchors({.Min = {0, 0}, .Max = {1, 1}, .Position = {-way / 2, 0}, .Size = {way, 0}});
    Roll->SetActive(way > 0);
    auto place = Roll->RectAnchors();
    place.Position.x = way;
    Roll->SetRectAnchors(place);
    Roll->SetLocalScale({Lerp(.45f, Thickest, way / Width()), 1, 1});  // the more paper, the thicker
  }

  void Tear() {
    if (isOff) return;
    back.Kill();
    Touch();
    isOff = true;
    ui::SoundManager::PlayEffect("paper-tear-" + std::to_string(Random::Range(1, 5)), ui::SoundChannelType::UI);
    Detach(ComeOff());
    Invoke();
  }
  // The rest rolls up. Free at last, the paper springs open and flutters away.
  Task<> ComeOff() {
    co_await Tween::Value(*this, way, Width(), .1f * (1 - way / Width()), [this](float to) { Show(to); });
    Roll->SetActive(false);
    Node& paper = *Sheet;
    Vec2 size = Object().Size();
    Vec3 from = Roll->Position();
    paper.SetParent(&ui::HUD::GetFlights());
    paper.SetRectAnchors({.Size = size});
    float side = Random::Range(.5f, 1.8f), turn = Random::Range(-75.f, -30.f);
    Tween::Value(paper, 0.f, 1.f, .85f,
                 [&paper, from, side, turn](float t) {
                   paper.SetPosition(from + Vec3(side * t + .3f * std::sin(t * 9), 2.4f * t - 12 * t * t, 0));
                   paper.SetLocalRotation(Quat::Around({0, 0, 1}, turn * t + 14 * std::sin(t * 9)));
                   float open = std::min(1.f, .25f + t * 6);
                   paper.SetLocalScale({open * (.8f + .2f * std::cos(t * 14)), .92f, 1});
                 })
        .With(Ease::Linear)
        .OnEnd([&paper] { paper.Destroy(); });
  }

  binding::Command touch;
  std::shared_ptr<binding::Property<float>> progress;
  Tween back;
  float way = 0, pressed = 0;
  bool isTouched = false, isOff = false;
};
REFLECT(PaperFlap, CommandBinding, TouchPath, ProgressPath, Lying, Sheet, Roll, Lift, Thickest)

}  // namespace events
