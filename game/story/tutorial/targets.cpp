/*
 * Turns a name from a lesson into things on the screen: interface elements, regions of the open
 * picture or what stands in a slot of the room. PatternOf makes the name an expression, by which
 * the element manager keeps the elements list up to date and Means recognises regions, while slots
 * are looked up when asked for. Place tries regions, then elements, then slots, and AreSeen and
 * Places build on it. The free functions at the end lock or lift regions for as long as their
 * Subscription lasts. Region names work only when the whole name starts with "Segment" and a
 * picture is open.
 */
#include "game/story/tutorial/targets.h"

#include <ranges>

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/canvas.h"
#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/plays/places.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/elements/highlighter.h"
#include "game/ui/motion/flight.h"
#include "game/world/rooms/location_manager.h"

namespace story {

// Uses Find and gives null without a lobby, so callers can treat that like having no picture.
static paint_screen::Level* OpenLevel() {
  auto* lobby = Find<play::LobbyController>();
  return lobby ? lobby->GetLevel() : nullptr;
}

std::string PatternOf(const std::string& name) {
  std::string pattern;
  for (char c : name) {
    if (c == '*') pattern += ".*";
    else if (c == '|') pattern += c;
    else if (std::isalnum(static_cast<unsigned char>(c)) || c == '/') pattern += c;
    else pattern += {'\\', c};
  }
  return "^(?:" + pattern + ")$";
}

Targets::Targets(const std::string& called) : name(called), pattern(PatternOf(called)) {
  // Both callbacks write to this object, so it must not move while group lives. As group is
  // declared after elements, it is destroyed first.
  group = Get<ui::ElementManager>().RegisterGroup(
      PatternOf(called), [this](auto& element) { elements.push_back(&element); },
      [this](auto& element) { std::erase(elements, &element); });
}

bool Targets::AreSeen() {
  return std::ranges::any_of(elements, [](auto* element) { return element->IsActive(); }) || Place().has_value();
}

// A region answers to two names: number 12 in colour 3 is meant by "Segment/12" and by
// "SegmentColor/3", but not by "Segment/1", as the whole name has to match.
bool Targets::Means(const painting::DrawingSegment& segment) const {
  return std::regex_match("Segment/" + std::to_string(segment.Id), pattern) ||
         std::regex_match("SegmentColor/" + std::to_string(segment.ColorId), pattern);
}

// Where one sees it and a finger reaches it.
static bool IsFree(const painting::DrawingSegment& segment) {
  Vec2 at = Camera::Main()->WorldToScreen(segment.Segment->Text->Object().Position());
  auto hits = EventSystem::HitAll(at);
  // The first thing hit has to belong to the picture. A window or button in front makes the region
  // count as covered, and so does a point where nothing is hit.
  return !hits.empty() && hits.front().Object->GetAbove<painting::DrawingImageController>();
}

painting::DrawingSegment* Targets::FindRegion() {
  auto* level = name.starts_with("Segment") ? OpenLevel() : nullptr;
  if (!level) return nullptr;
  // On a still screen, asking who is covered takes longer than all else.
  constexpr double Between = .25;
  // Within a quarter of a second the last answer stands, even when it was none. Only a region that
  // has been painted meanwhile forces a new search at once.
  if (Time::Real() < looked + Between && !(region && region->IsPainted)) return region.Get();
  looked = Time::Real();
  // Keeps to the region chosen before while it is free, so a pointer doesn't jump to another just
  // because that one is larger.
  if (region && !region->IsPainted && IsFree(*region)) return region.Get();
  region = nullptr;
  for (auto* segment : level->Image.Segments())
    if (!segment->IsPainted && Means(*segment) && IsFree(*segment) &&
        (!region || segment->Segment->Area > region->Segment->Area))
      region = segment;
  return region.Get();
}

// The middle of what stands there: a slot itself lies on the floor.
static Vec3 MiddleOfThing(const Node& slot) {
  Bounds all = Bounds::Nothing();
  for (auto* part : slot.AllBelow<Renderer>())
    if (Bounds box = part->WorldBounds(); !box.IsEmpty()) all.Add(box);
  return all.IsEmpty() ? slot.Position() : all.Center();
}

std::optional<Vec3> Targets::Place() {
  if (auto* found = FindRegion()) return found->Segment->Text->Object().Position();
  for (auto* element : elements)
    if (element->IsActive()) return ui::MiddleOf(element->Object());
  if (auto* thing = FindThing()) return world::OnScreen(MiddleOfThing(*thing));
  return std::nullopt;
}

Node* Targets::FindThing() const {
  constexpr std::string_view Slot = "Slot/";
  // Alternatives are tried in order, each with its own prefix: "Slot/A|Slot/B" looks for "A", then
  // "B". An asterisk isn't expanded here; the rest is handed on as it stands.
  for (auto part : std::views::split(name, '|')) {
    std::string one(part.begin(), part.end());
    auto* room = one.starts_with(Slot) ? Get<world::LocationManager>().Location() : nullptr;
    if (auto* thing = room ? FindPlace(*room, one.substr(Slot.size())) : nullptr) return thing;
  }
  return nullptr;
}

std::vector<Vec3> Targets::Places() {
  std::vector<Vec3> places;
  for (auto* element : elements)
    if (element->IsActive()) places.push_back(ui::MiddleOf(element->Object()));
  if (places.empty())
    if (auto one = Place()) places.push_back(*one);
  return places;
}

Subscription Targets::WhenTapped(std::function<void()> tapped) {
  struct Listening : Subscription::Slot {
    std::map<ui::BehaviourElement*, Subscription> clicks;
    Subscription group, painted;
    // The group ends first, so that no element can be added to clicks while the rest is taken
    // down.
    void End() override {
      group.End();
      painted.End();
      clicks.clear();
    }
  };
  auto listening = std::make_shared<Listening>();
  listening->group = Get<ui::ElementManager>().RegisterGroup(
      PatternOf(name),
      [tapped, clicks = &listening->clicks](auto& element) {
        if (auto* button = element.FindButton()) (*clicks)[&element] = button->Clicked.Subscribe(tapped);
      },
      [clicks = &listening->clicks](auto& element) { clicks->erase(&element); });
  if (auto* level = name.starts_with("Segment") ? OpenLevel() : nullptr)
    listening->painted = level->Image.OnFragmentPainted.Subscribe([this, tapped](auto* segment) {
      // Means is called on this object, so a Targets that listens for regions has to outlive the
      // Subscription.
      if (Means(*segment)) tapped();
    });
  return Subscription(listening);
}

Subscription LockRegions(const std::string& name, bool others) {
  auto* level = name.starts_with("Segment") ? OpenLevel() : nullptr;
  if (!level) return {};
  // A region is locked when being meant differs from others: with others false those of the name
  // are locked, with true all but them. The Targets is shared because the predicate is used long
  // after this call.
  return level->Controller.IsLocked.Subscribe(
      [targets = std::make_shared<Targets>(name), others](auto& segment) { return targets->Means(segment) != others; });
}

Subscription LiftRegions(const std::string& name) {
  auto* level = name.starts_with("Segment") ? OpenLevel() : nullptr;
  if (!level) return {};
  // Needed only for Means during this call, so a local is enough. Regions are chosen once, now.
  Targets targets(name);
  std::vector<Ref<CanvasOrder>> lifted;
  for (auto* segment : level->Image.Segments())
    if (!segment->IsPainted && targets.Means(*segment)) {
      auto& canvas = *lifted.emplace_back(segment->Object().Add<CanvasOrder>());
      canvas.OwnOrder = true;
      canvas.Order = ui::OrderAboveDark();
    }
  if (lifted.empty()) return {};
  // A picture closed meanwhile takes its regions with it, hence the check of each Ref before the
  // order is removed.
  return Afterwards([lifted] {
    for (auto& canvas : lifted)
      if (canvas) canvas->DestroyNow();
  });
}

}  // namespace story
