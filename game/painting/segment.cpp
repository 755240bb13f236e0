#include "game/painting/segment.h"

namespace painting {

REFLECT(Segment, Component)

void Segment::SetText(std::string text) {
  auto& label = Text->Object();
  if (!originalTextScale) originalTextScale = label.LocalScale();
  label.SetLocalScale(*originalTextScale / (static_cast<float>(text.size()) * .5f + .5f));
  Text->Value = std::move(text);
}
void Segment::SetTextColor(engine::Color color) { Text->Color = color.WithAlpha(Text->Color.a); }
void Segment::SetVisibilityDistance(float normalizedDistance) {
  if (Text) Text->Color.a = normalizedDistance;
}

namespace LevelEditor {

void PaletteItem::AddSegment(Segment& segment) {
  segments.push_back(&segment);
  segment.PaletteItemId = id;
  segment.SetText(std::to_string(id));
}

std::vector<engine::Color> PaletteItem::GetMainColors() const {
  if (!mainColors.empty()) return mainColors;
  struct Share {
    engine::Color color;
    int count = 0;
    float area = 0;
  };
  std::vector<Share> shares;
  for (auto* segment : segments) {
    auto share = std::ranges::find(shares, segment->Color, &Share::color);
    if (share == shares.end()) share = shares.insert(share, {segment->Color});
    ++share->count;
    share->area += std::abs(segment->Area);
  }
  std::vector<engine::Color> colors;
  while (colors.size() < 2 && !shares.empty()) {  // the first of equal ones
    auto most = std::ranges::max_element(shares, {}, [](auto& share) { return std::pair(share.count, share.area); });
    colors.push_back(most->color);
    shares.erase(most);
  }
  return colors;
}

void SegmentsGroup::AddSegment(Segment& segment) {
  if (segment.PaletteItemId != paletteId) {
    Console::Error("Can't add segment from palette " + std::to_string(segment.PaletteItemId));
    Console::Error("Group " + std::to_string(id) + " contains segments only from palette " + std::to_string(paletteId));
    return;
  }
  segments.push_back(&segment);
  segment.GroupId = id;
}

}  // namespace LevelEditor

}  // namespace painting
