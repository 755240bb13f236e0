/*
 * Finds a blank region of the selected colour, flies there and lets it pulse. All of it starts in
 * OnEnabled, which switches the tool off again at its end, while the pulse goes on until the next
 * action on the picture or the next search. EndHighlight stops it and emits the event on which
 * FoundMark hides its ring.
 */
#include "game/level_parts/boosters/search.h"

#include "game/paint_screen/level.h"
#include "game/ui/sound/sound_manager.h"

namespace level_parts {

REFLECT(SearchBoosterDef, play::BoosterDef, ShowHint, HintDelay, HintCooldown)

SearchTool::SearchTool(painting::DrawingImageController& of, play::BoosterData& owned) : play::BaseTool(of, &owned) {
  touched = of.OnAnyActionEvent.Subscribe([this] { EndHighlight(); });
}

std::unique_ptr<play::BaseTool> SearchBoosterDef::MakeTool(paint_screen::Level& level) const {
  auto tool = std::make_unique<SearchTool>(level.Controller, Owned());
  tool->WhenUsed([](auto&) { ui::SoundManager::PlayEffect("search", ui::SoundChannelType::Gameplay); });
  return tool;
}

void SearchTool::EndHighlight() {
  highlight.Kill();
  // Emptied first, so the end is told once for each find, however many actions follow.
  auto segment = std::exchange(shown, nullptr);
  if (!segment) return;
  if (!segment->IsPainted) segment->Segment->Shape->Set("_SelectionProgress", 1.f);
  Emit(play::ToolDeactivated{.Tool = this});
}

Task<> SearchTool::FlyTo(Vec3 place, float scale) {
  Emit(play::BoosterAnimationStarted{.BoosterType = play::BoosterType::Search});
  co_await Scaler().FocusOn(place, scale, .8f);
  Emit(play::BoosterAnimationEnded{.BoosterType = play::BoosterType::Search});
}

void SearchTool::OnEnabled() {
  EndHighlight();
  std::vector<painting::DrawingSegment*> candidates;
  auto* color = Image().Palette().SelectedItem();
  for (auto* segment : Image().Segments())
    if (color && !segment->IsPainted && segment->ColorId == color->Id) candidates.push_back(segment);
  // Without a selected colour or a blank region of it, nothing is paid.
  if (!candidates.empty() && TryUse()) {
    // Smallest first. The id settles equal areas, so the order stays the same from one search to
    // the next.
    std::ranges::sort(candidates, {}, [](auto* segment) { return std::pair(segment->Segment->Area, segment->Id); });
    auto before = std::ranges::find(candidates, last.Get());
    // Goes round: of A, B, C it shows B after A, and A after C. If the last find has been painted
    // or the colour has changed, it is not in the list, and the smallest comes first again.
    auto& found = before >= candidates.end() - 1 ? *candidates[0] : *before[1];
    last = found;
    // Divided by the current scale, so the zoom it flies to does not depend on the zoom it starts
    // from.
    Vec3 size = found.MeshBounds().Size() * found.Object().WorldScale().x / Scaler().CurrentScale();
    // The longer side decides, and large regions are still shown at no less than 1.5 times the
    // smallest soft scale.
    float scale = std::max(FoundSize / std::max(size.x, size.y), Scaler().SoftRange.Min * 1.5f);
    Detach(FlyTo(found.Center(), scale));
    shown = found;
    highlight = Tween::Set(*found.Segment->Shape, "_SelectionProgress", 1.7f, .45f).With(Ease::InOutSine).Swing();
    Tell(found.Center(), {&found});
  }
  SetEnabled(false);
}

}  // namespace level_parts
