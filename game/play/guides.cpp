/*
 * Points a finger at buttons that the player has left alone for some time. A view registers itself
 * shortly after it appears, and the controller keeps a deadline for each one. On every tick a
 * touch hides the fingers and starts the waiting anew, while a view whose deadline has passed is
 * highlighted if it can be clicked. Views leave the list when they are disabled, destroyed or no
 * longer allowed.
 */
#include "game/play/guides.h"

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/ui/pointers.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/asset_service.h"
#include "game/ui/elements/tutorial_state.h"

namespace play {

REFLECT(GuideDef, void, Id, Restriction, InactiveTime)
REFLECT(GuidesDef, void, Guides)
SECTION(GuidesDef, "Guides")
REFLECT(GuideView, Component, Id, Offset)
SERVICE(GuidesController)

// ---- on the button ----

Task<> GuideView::Register() {
  co_await Delay(.3);
  Container::Get<GuidesController>().TryRegister(*this);
}

void GuideView::OnDisable() {
  // Uses Find because the controller may be absent when a view is disabled.
  if (auto* guides = Container::Find<GuidesController>()) guides->TryUnregister(*this);
}

void GuideView::SetHighlighted(bool highlighted) {
  // Also guards the next line, which would otherwise destroy a finger that is not there.
  if (highlighted == IsHighlighted()) return;
  if (!highlighted) return std::exchange(finger, nullptr)->Destroy();
  finger = &platform::AssetService::GetAssetInstanceSync("UI/TutorialHighlighter/FingerPrefab", &Object());
  auto anchors = finger->RectAnchors();
  anchors.Position = Offset;
  finger->SetRectAnchors(anchors);
}

bool GuideView::IsClickable() const {
  auto* camera = Camera::Main();
  if (!camera || !EventSystem::IsEnabled()) return false;
  auto corners = Object().WorldCorners();
  // Corners 0 and 2 lie opposite each other, so their mean is the centre. Only the front hit
  // counts, so a button covered by something else is not clickable.
  auto hits = EventSystem::HitAll(camera->WorldToScreen((corners[0] + corners[2]) * .5f));
  return !hits.empty() && EventSystem::ClickHandler(hits.front().Object.Get()) == &Object();
}

// ---- all of them ----

GuidesController::GuidesController(GuidesDef& def, ApplicationEventProvider& frames)
    : def(def), ticks(frames.ApplicationTick.Subscribe([this] { Update(); })) {}

const GuideDef* GuidesController::GetGuide(std::string_view id) const {
  auto found = std::ranges::find(def.Guides, id, &GuideDef::Id);
  // Points into the definitions, so it is good only while that list stays unchanged.
  return found == def.Guides.end() ? nullptr : &*found;
}

void GuidesController::TryRegister(GuideView& view) {
  auto* guide = GetGuide(view.Id);
  if (!guide || !model::IsPasses(guide->Restriction) || ui::IsTutorialPlaying()) return;
  Restart(activeGuides.emplace_back(&view));
}

void GuidesController::TryUnregister(GuideView& view) {
  view.SetHighlighted(false);
  std::erase_if(activeGuides, [&](auto& guide) { return guide.View == &view; });
}

void GuidesController::Restart(Waiting& guide) const {
  auto* known = GetGuide(guide.View->Id);
  // With an inactive time of 5, a touch at 10 sets this to 15. Without a definition the view is
  // due at once.
  guide.Until = Time::Now() + (known ? model::Read(known->InactiveTime) : 0);
}

void GuidesController::Update() {
  bool isTouched = Input::MouseDown(0) || !Input::Touches().empty();
  // The predicate does the work of the tick as well; true removes the entry.
  std::erase_if(activeGuides, [&](Waiting& guide) {
    if (!guide.View) return true;
    if (isTouched) {
      guide.View->SetHighlighted(false);
      Restart(guide);
    }
    bool isDue = !guide.View->IsHighlighted() && Time::Now() >= guide.Until;
    // Show is reached only when the view is due and nothing is touched; its false means the guide
    // is dropped.
    return isDue && !isTouched && !Show(guide);
  });
}

bool GuidesController::Show(Waiting& guide) const {
  auto* known = GetGuide(guide.View->Id);
  if (!guide.View->IsClickable()) {
    // A covered button stays registered and waits its full time again.
    Restart(guide);
    return true;
  }
  // Checked again here, since the restriction may have stopped passing after registration.
  if (!known || !model::IsPasses(known->Restriction)) return false;
  guide.View->SetHighlighted(true);
  return true;
}

}  // namespace play
