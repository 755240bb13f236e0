#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "game/play/tool.h"

namespace paint_screen {

struct BoosterItem : Component {
  Ref<Node> Glow;
  Ref<Image> Left;  // how much of it there still is, while it is in use
  Ref<engine::Button> Button;
  Ref<Node> Lock;  // over a locked one; it takes the touches
  play::BoosterType Type{};
  play::BaseTool* Tool = nullptr;
  void SetSelected(bool selected);
  void SetLocked(bool locked);

private:
  Tween breathing;
};

// One tool is active at a time. A booster's button switches its tool on and off; when a tool has done its work, the
// finger takes over again.
class BoostersManager {
public:
  Event<> AnyToolSelected;     // by its button
  Event<> CurrentToolChanged;  // also back to the default one

  explicit BoostersManager(play::BaseTool& defaultTool);
  ~BoostersManager();
  void Add(BoosterItem& item, std::unique_ptr<play::BaseTool> tool);
  BoosterItem* Get(play::BoosterType type) const;  // null when there is none
  void SelectTool(play::BaseTool* tool);           // null: the default one
  play::BaseTool& GetCurrentTool() const { return current ? *current : defaultTool; }
  bool OnBackButtonClicked();  // true when it has dropped a booster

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
