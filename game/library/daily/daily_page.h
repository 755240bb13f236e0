#pragma once
#include "game/library/library_page.h"
#include "game/ui/elements/scroller.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/elements/tutorial_state.h"

namespace library {

class PineDailyPageLogic;

// A picture for each day, hung on a line: a tab for each of the last months, and for those in which the player has
// painted.
class PineDailyPageModel : public ui::MvvmElement<PineDailyPageLogic> {
public:
  static constexpr std::size_t RecentMonths = 6;
  std::vector<std::string> Months;  // as "2026.01", the latest first
  std::string CurrentTab;
  std::string Day;  // as "2026.01.15": in sight
  std::vector<LevelDataExt> Levels;

  explicit PineDailyPageModel(std::string day = {});        // none: today
  static bool IsTabEnabled() { return !ui::IsNewcomer(); }  // most of its pictures want an ad, or another day
  void GoToMonth(const std::string& month);

private:
  void LoadLevels();
  Task<> ComeAgainTomorrow();
  Task<> coming;
};

class PineDailyPageLogic : public ui::ViewLogic<PinePageView, PineDailyPageModel> {
public:
  void CreateLevels();

private:
  void InitializeInternal() override;
  void DeInitializeInternal() override;
  void CreateTabs();
  std::shared_ptr<LevelElementModel> CreateCell(const LevelDataExt& data);
  std::string today, firstFreeDay;  // as long as the page is open
  using Tabs = ui::TabItemsElementModel<std::string>;
  std::unique_ptr<Tabs> tabs;
  ui::ScrollerElementModel scroller;
  LibraryCards cards;
};

}  // namespace library
