#include "game/level_parts/boosters/search.h"

namespace level_parts {

// Rings around what the magnifying glass has found, and stays there while the picture moves. Its clip says how often.
struct FoundMark : Component {
  Ref<Node> Ring;

  void OnWake() override {
    applied = Subscribe([this](const play::ToolApplied& event) {
      if (dynamic_cast<SearchTool*>(event.Tool)) Show(*event.Segments[0]);
    });
    over = Subscribe([this](const play::ToolDeactivated&) { Ring->SetActive(false); });
  }
  void OnLateUpdate() override {
    if (!found || !Ring->IsActive()) return;
    Ring->SetPosition(found->Center());
    float size = std::clamp(found->WorldSize() * 1.1f, LeastSize, MostSize);
    Ring->SetLocalScale({size, size, 1});
  }

private:
  static constexpr float LeastSize = 1.4f, MostSize = 4;  // in the world, which is 10 high
  Ref<painting::DrawingSegment> found;
  Subscription applied, over;

  void Show(painting::DrawingSegment& segment) {
    found = segment;
    Ring->SetActive(false);  // its clip begins anew
    Ring->SetActive(true);
  }
};
REFLECT(FoundMark, Component, Ring)

}  // namespace level_parts
