#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "game/play/tool.h"

namespace paint_screen {

struct BoosterItem : Component {
  Ref<Node> Glow;
  Ref<Image> Left;  // how much of it there still is, while it is in use
  Ref<engine::Button> Button;
  play::BoosterType Type{};
  play::BaseTool* Tool = nullptr;
  void SetSelected(bool selected);

private:
  Tween breathing;
};

// One tool is active at a time. A booster's button switches its tool on and off; when a tool has done its work, the
// finger takes over again.
class BoostersManager {
public:
  explicit BoostersManager(play::BaseTool& defaultTool);
  ~BoostersManager();
  void Add(BoosterItem& item, std::unique_ptr<play::BaseTool> tool);
  void SelectTool(play::BaseTool* tool);  // null: the default one
  bool OnBackButtonClicked();             // true when it has dropped a booster

private:
  struct Entry {
    Ref<BoosterItem> item;
    std::unique_ptr<play::BaseTool> tool;
    Subscription enabled;
  };
  play::BaseTool& defaultTool;
  play::BaseTool* current = nullptr;
  std::vector<Entry> entries;
};

}  // namespace paint_screen
