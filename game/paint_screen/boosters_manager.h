#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "game/play/tool.h"

namespace paint_screen {

struct BoosterItem : Component {
  Ref<Node> Glow;
  Ref<Image> Left;  // how much of it there still is, while it is in use
  Ref<Node> Track;  // behind that
  Ref<engine::Button> Button;
  Ref<Node> Lock;  // over a locked one; it takes the touches
  Ref<Node> Free;  // over its number, or the offer to buy more
  Ref<Node> Arrow;
  play::BoosterType Type{};
  std::shared_ptr<play::BoosterDef> Def;
  play::BaseTool* Tool = nullptr;
  void Show(std::shared_ptr<play::BoosterDef> def);
  void SetLeft(float left);
  void SetFree(bool isFree);  // the next use costs nothing, and the button says so
  void SetSelected(bool selected);
  void SetLocked(bool locked);

private:
  void ShowFree();
  Tween breathing;
};

// One tool is active at a time. A booster's button switches its tool on and off; when a tool has done its work, the
// finger takes over again.
class BoostersManager {
public:
  Event<> AnyToolSelected;            // by its button
  Event<> CurrentToolChanged;         // also back to the default one
  Event<BoosterItem*> CantBeEnabled;  // the player has none left and wants one

  explicit BoostersManager(play::BaseTool& defaultTool);
  ~BoostersManager();
  void Add(BoosterItem& item, std::unique_ptr<play::BaseTool> tool);
  BoosterItem* Get(play::BoosterType type) const;  // null when there is none
  void SelectTool(play::BaseTool* tool);           // null: the default one
  play::BaseTool& GetCurrentTool() const { return current ? *current : defaultTool; }
  void MakeBoosterFree(std::string_view id, bool isActive);
  bool OnBackButtonClicked();  // true when it has dropped a booster
  void Complete();             // whatever is still being painted
  std::vector<play::ToolRest> Rests() const;
  void Resume(const std::vector<play::ToolRest>& rests);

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
