/*
 * Shows a month of daily pictures, with a tab for each month on offer. The model chooses the
 * months and loads the pictures of the current one; the logic makes tabs and cards from them. A
 * click on a tab goes to GoToMonth, which loads the levels and then has the logic draw them again.
 * Days and months are compared as text, which works because year, month and day stand in this
 * order with leading zeros.
 */
#include "game/library/daily/daily_page.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/dates.h"
#include "game/library/daily/daily_game_mode.h"
#include "game/library/daily/daily_pictures.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/play/start/start_game_windows.h"
#include "game/story/tutorial/tutorial_controller.h"

namespace library {

LIBRARY_PAGE(Daily, PineDailyPageModel, AfterAll)

constexpr std::size_t MonthLength = 7;  // of "2026.01"

static bool IsAnyPainted(const std::string& month) {
  auto levels = Get<LevelsProvider>().GetDailyLevelByMonth(month);
  // The flags tested below are filled in here, so this has to come first.
  LoadProgress(levels);
  return std::ranges::any_of(levels, [](auto& level) { return level.InProgress || level.IsCompleted; });
}

PineDailyPageModel::PineDailyPageModel(std::string day)
    : MvvmElement("UI/PineDailyPage/PineDailyPage"), Day(std::move(day)) {
  coming = ComeAgainTomorrow();
  // Comes before the catalogue is read, as it may add pictures and with them whole months.
  UpdateDailyPictures();
  auto& catalogue = Get<LevelsProvider>();
  if (Day.empty()) Day = catalogue.GetCurrentDateString(true);
  // With the latest month first, the first six that aren't in the future get in anyway; after
  // those, only months with something painted.
  for (auto& month : catalogue.GetDailyAllMonths())
    if (month <= catalogue.GetCurrentMonth() && (Months.size() < RecentMonths || IsAnyPainted(month)))
      Months.push_back(month);
  if (Months.empty()) return;
  auto wanted = std::ranges::find(Months, Day.substr(0, MonthLength));
  // A day from a month without a tab opens the latest one.
  CurrentTab = wanted == Months.end() ? Months[0] : *wanted;
  LoadLevels();
}

// Another day may begin while the page is open, or while the player is away from it.
Task<> PineDailyPageModel::ComeAgainTomorrow() {
  auto today = [] { return Get<LevelsProvider>().GetCurrentDateString(true); };
  // The day at the start is remembered and compared with a fresh one every second. The new page is
  // made without a day, so it opens at the new today.
  for (auto day = today(); day == today();) co_await Delay(1);
  GoToLibraryPage(
      [](auto& library) { library.SetCurrentPage(PinePageType::Daily, std::make_unique<PineDailyPageModel>()); });
}

void PineDailyPageModel::GoToMonth(const std::string& month) {
  if (month == CurrentTab) return;
  CurrentTab = month;
  // In the current month this scrolls to today; in other months the day isn't found and the line
  // starts at its beginning.
  Day = Get<LevelsProvider>().GetCurrentDateString(true);
  LoadLevels();
  // Without a logic there are no cards to renew yet; it makes them itself when it is initialized.
  if (Logic()) Logic()->CreateLevels();
}

void PineDailyPageModel::LoadLevels() {
  Levels = Get<LevelsProvider>().GetDailyLevelByMonth(CurrentTab);
  LoadProgress(Levels);
}

void PineDailyPageLogic::InitializeInternal() {
  constexpr int Seconds = 24 * 3600;
  today = Get<LevelsProvider>().GetCurrentDateString(true);
  int freeDays = Get<PineStoryController>().GetDef().PineDaily.FreeDays;
  // Today counts as one of the free days: with 3 of them and 2026.01.15 today, the first is
  // 2026.01.13.
  firstFreeDay = FormatDate(*ParseDate(today, DayFormat) + (1 - freeDays) * Seconds, DayFormat);
  scroller.Set(View->Scroller->Object());
  cards.Set(*View, [](auto& card) { return std::make_shared<PineDailyGameMode>(card.Data.Def); });
  CreateTabs();
  CreateLevels();
}

void PineDailyPageLogic::DeInitializeInternal() {
  tabs->Destroy();
  cards.Destroy();
  scroller.Destroy();
}

void PineDailyPageLogic::CreateTabs() {
  std::vector<ui::TabItemData<std::string>> months;
  std::vector<std::string> names;
  for (auto& month : Model->Months) {
    months.push_back({month, month.substr(0, 4), "UI/PineDailyPage/TabItem"});
    names.push_back(FormatDate(ParseDate(month + ".01", DayFormat).value_or(0), "%B"));
  }
  tabs = std::make_unique<Tabs>(months, "");
  tabs->Set(*View->Tabs);
  NameTabs(*View, names, "ui.Months.");
  Subscriptions.ListenEvent(tabs->OnTabClick, [this](const std::string& month) { Model->GoToMonth(month); });
  tabs->SetCurrentTab(Model->CurrentTab);
}

void PineDailyPageLogic::CreateLevels() {
  cards.Show(Model->Levels, [this](auto& data) { return CreateCell(data); });
  auto day = std::ranges::find(Model->Levels, Model->Day, [](auto& level) { return level.Def.GetDate(); });
  constexpr float FromTheLeft = .3f;  // so that the days before are in sight, too
  if (day == Model->Levels.end()) scroller.ScrollTo(0);
  else scroller.ScrollToElement(static_cast<int>(day - Model->Levels.begin()), FromTheLeft, ui::ScrollBorderType::Left);
}

// "15 January", as the player writes it.
static std::string InWords(std::int64_t day) {
  return Format(platform::Localize("ui.Months.Day"), FormatDate(day, "%-d"),
                platform::Localize("ui.Months.DayVariant." + FormatDate(day, "%B")));
}

// Whoever is taught here paints an easy one.
static LevelDataExt OfToday(LevelDataExt data) {
  auto& def = Get<PineStoryController>().GetDef();
  auto& rules = def.PineDaily;
  auto* easy = def.FindLevel(rules.LevelForTutorial);
  if (easy && !rules.Tutorial.empty() && Get<story::TutorialController>().GetPlayingTutorial() == rules.Tutorial)
    data.Def = *easy;
  return data;
}

std::shared_ptr<LevelElementModel> PineDailyPageLogic::CreateCell(const LevelDataExt& data) {
  auto date = data.Def.GetDate();
  auto day = ParseDate(date, DayFormat);
  if (auto known = cards.CreateKnown(data)) return known;  // also tomorrow's, for who has flown to the west
  // The order of these tests decides. With 2026.01.15 today and 3 free days, the 16th is locked,
  // the 15th is Today, the 14th and 13th are free and the 12th wants an ad.
  if (day && date > today) return cards.Create("Lock", data, [day](auto& card) { card.ViewHint(InWords(*day)); });
  if (date == today) return cards.Create<play::StartGameSimpleWindowModel>("Today", OfToday(data));
  if (day && date >= firstFreeDay) return cards.Create<play::StartGameSimpleWindowModel>("Day", data);
  return cards.Create<play::StartGameForAdvertisingWindowModel>(
      "Advertising", data, Get<PineStoryController>().GetDef().PineDaily.AdPlacementId);
}

}  // namespace library
