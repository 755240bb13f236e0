#pragma once
#include "game/library/library_page.h"
#include "game/ui/elements/tab_items.h"

namespace library {

using model::LevelTopic;

// Where on the page a picture was chosen: the player comes back there.
struct ThematicPlace {
  LevelTopic Topic = LevelTopic::Nature;
  float Scroll = 1;                   // 1 is the top
  std::vector<std::string> Finished;  // since the tab was chosen: until it is again, they stay where they were
  std::string Played;                 // the last one
};

// The first topic with a small picture that isn't painted yet. None: all are.
std::optional<LevelTopic> FindTopicToPaint();

class PineThematicPageLogic;

// Pictures by topic, a tab for each.
class PineThematicPageModel : public ui::MvvmElement<PineThematicPageLogic> {
public:
  static constexpr std::size_t MostLevels = 80;
  ThematicPlace Place;
  std::vector<LevelDataExt> Levels;  // of the topic

  explicit PineThematicPageModel(ThematicPlace place = {FindTopicToPaint().value_or(LevelTopic::Nature)});
  void GoToTopic(LevelTopic topic);

private:
  void LoadLevels();
};

class PineThematicPageLogic : public ui::ViewLogic<PinePageView, PineThematicPageModel> {
public:
  void CreateLevels();

private:
  void InitializeInternal() override;
  void DeInitializeInternal() override;
  void CreateTabs();
  void Settle();
  std::shared_ptr<LevelElementModel> CreateCell(const LevelDataExt& data);
  std::shared_ptr<play::IGameMode> CreateMode(const LevelElementModel& cell) const;
  using Tabs = ui::TabItemsElementModel<LevelTopic>;
  std::unique_ptr<Tabs> tabs;
  LibraryCards cards;
};

}  // namespace library
