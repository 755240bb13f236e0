/*
 * Makes the small windows of the pass and chooses among them. The number in the season's id
 * decides the layout and when scenes are shown. The Create functions make a window without showing
 * it; that takes SetActive. Two kinds of window act when they close: the start window begins the
 * pass and opens its page, and a reward window calls the function that gives the present.
 */
#include "game/events/battle_pass/windows.h"

#include "game/library/library_window.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/live_events/events_controller.h"
#include "game/platform/localization.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/history_window_manager.h"

// The small windows of the pass, and which one there is when.
namespace events {

int GetBattlePassVersion() {
  auto event = Get<BattlePassController>().GetEvent();
  if (!event) return 0;
  std::string_view id = event->RecordDef->Id, name = "BattlePass";
  // The name may occur in the id more than once, so the search goes on until one is followed by a
  // number and then "Event". "BattlePass90Event" gives 90; "BattlePass90" gives 0, as does a
  // number too large for an int.
  for (auto at = id.find(name); at != id.npos; at = id.find(name, at + 1)) {
    auto digits = id.substr(at + name.size());
    int version = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), version);
    if (error == std::errc() && std::string_view(end, digits.data() + digits.size()).starts_with("Event"))
      return version;
  }
  return 0;
}
bool IsUI2() {
  constexpr int LastOfFirstLayout = 72;
  int version = GetBattlePassVersion();
  // No season, or an id without a number, counts as the new layout. 72 is the last with the old
  // one, 73 the first with the new.
  return version == 0 || version > LastOfFirstLayout;
}
bool IsShowScenarioOnTakeReward() {
  int version = GetBattlePassVersion();  // two seasons had their scenes at times of their own
  // 81 shows them whatever the settings say, 80 does not, and other seasons follow the definition.
  return version == 81 || (version != 80 && Get<BattlePassDef>().IsShowScenarioOnTakeReward);
}
std::string LayoutPath(const std::string& view) { return IsUI2() ? view : view + "UI1"; }

namespace {

// ---- begin, "i", last days ----

struct BattlePassNewsWindow : meta::EventWindow<BattlePassEventData> {
  std::string Name, Description;  // of the season
  // The base is built first, so Event can be used for the texts here. There must be a season when
  // such a window is made, since its definition is read at once.
  explicit BattlePassNewsWindow(std::string view)
      : EventWindow(std::move(view)),
        Name(platform::Localize(Event->Def().Name)),
        Description(platform::Localize(Event->Def().Description)) {}
};

// However it is closed: then the pass begins, with its page.
struct BattlePassStartWindow : BattlePassNewsWindow {
  BattlePassStartWindow() : BattlePassNewsWindow(LayoutPath("BattlePassStartWindow/BattlePassStartWindow")) {}

protected:
  void OnDeactivated() override {
    auto& pass = Get<BattlePassController>();
    // The season may have ended or changed while the window was open, or the pass may have begun
    // elsewhere. Without this check another season could be started, or the same one twice.
    if (pass.GetEvent() != Event || pass.IsStarted()) return;
    // Start comes before Save, so that what is saved already has the pass begun. The page opens
    // last, when the pass counts as started.
    pass.Start();
    Get<state::GameStateController>().Save("BattlePassStarted", true);
    TellBattlePassAction(Event->LevelIdx, BattlePassActionType::BattlePassStarted);
    CreateEventWindow()->SetActive(true);
  }
};
REFLECT(BattlePassStartWindow, ui::Window, Event, Name, Description)

struct BattlePassInfoWindow : BattlePassNewsWindow {
  BattlePassInfoWindow() : BattlePassNewsWindow("BattlePassInfoWindow/BattlePassInfoWindow") {}
};
REFLECT(BattlePassInfoWindow, ui::Window, Event, Name, Description)

// What the golden row is good for. With the button it leads to the pictures that hang there.
struct BattlePassPremiumInfoWindow : BattlePassNewsWindow {
  Property<bool> ShowOpenButton;
  BattlePassPremiumInfoWindow() : BattlePassNewsWindow("BattlePassPremiumInfoWindow/BattlePassPremiumInfoWindow") {}
  void OnOpenButtonClick() {
    Destroy();
    // The library gets the id of this season, and the callback turns its window to the page of
    // events.
    library::ShowLibrary({library::PinePageType::Event, Event->RecordDef->Id,
                          [](auto& window) { window.GoToPage(library::PinePageType::Event); }});
  }
};
REFLECT(BattlePassPremiumInfoWindow, ui::Window, Event, Name, Description, ShowOpenButton, OnOpenButtonClick)

// Lessons open it in a picture.
struct BattlePassBoosterHintWindow : BattlePassNewsWindow {
  BattlePassBoosterHintWindow() : BattlePassNewsWindow("BattlePassBoosterHintWindow/BattlePassBoosterHintWindow") {}
};
REFLECT(BattlePassBoosterHintWindow, ui::Window, Event, Name, Description)

struct BattlePassComingEndWindow : BattlePassNewsWindow {
  BattlePassComingEndWindow() : BattlePassNewsWindow("BattlePassComingEndWindow/BattlePassComingEndWindow") {}
};
REFLECT(BattlePassComingEndWindow, ui::Window, Event, Name, Description)

// ---- presents ----

// Gives it when it closes, whichever way.
struct BattlePassRewardWindow : ui::GiveWindow {
  std::string Icon;
  // Has to hold a function when the window closes, because calling an empty one throws.
  std::function<void()> give;

  BattlePassRewardWindow(std::string view, const model::Rewards& rewards, std::string icon, std::function<void()> give)
      : GiveWindow(std::move(view), rewards), Icon(std::move(icon)), give(std::move(give)) {}
  void OnCloseButtonClick() {
    if (IsDestroyed()) return;
    // Emptied before it is called, so that the present can't be given a second time. Collect comes
    // after the giving.
    std::exchange(give, nullptr)();
    Collect();
  }
  bool OnBackButtonClick() override {
    // The back button takes the same way as the close button, so the present isn't lost by leaving
    // with it.
    OnCloseButtonClick();
    return true;
  }
};
REFLECT(BattlePassRewardWindow, ui::GiveWindow, Icon, OnCloseButtonClick)

struct BattlePassSpecialRewardWindow : BattlePassRewardWindow {  // a thing, large
  using BattlePassRewardWindow::BattlePassRewardWindow;
};
REFLECT(BattlePassSpecialRewardWindow, BattlePassRewardWindow)
struct BattlePassPictureRewardWindow : BattlePassRewardWindow {  // the picture, in a frame
  using BattlePassRewardWindow::BattlePassRewardWindow;
};
REFLECT(BattlePassPictureRewardWindow, BattlePassRewardWindow)

struct BattlePassClueRewardWindow : BattlePassRewardWindow {  // something to read, with a present beside it
  // Set by CreateRewardWindow after the window is made, as the inherited constructor has no place
  // for it.
  std::string Name;
  using BattlePassRewardWindow::BattlePassRewardWindow;
};
REFLECT(BattlePassClueRewardWindow, BattlePassRewardWindow, Name)

template <class T>
std::shared_ptr<T> MakeRewardWindow(const model::Rewards& rewards, std::string icon, std::function<void()> give) {
  auto name = ShortName(typeid(T));
  // Cuts off the namespaces. Without a colon, npos + 1 wraps round to 0 and the whole name stays.
  // The class name thus is the path of the view, and renaming a class means moving its view too.
  name = name.substr(name.rfind(':') + 1);
  return ui::Make<T>(name + "/" + name, rewards, std::move(icon), std::move(give));
}

}  // namespace

std::shared_ptr<Window> CreateRewardWindow(const BattlePassRewardItem& item, std::function<void()> give) {
  auto* clue = dynamic_cast<BattlePassClueRewardDef*>(item.RewardDef.get());
  model::Rewards parts;
  for (auto* part : model::Unpack({WithoutClue(item.RewardDef)})) parts.emplace_back(Clone(*part));
  // The order matters: a special present gets the large window even if it is a clue or a picture.
  if (item.IsSpecial) return MakeRewardWindow<BattlePassSpecialRewardWindow>(parts, item.Icon, std::move(give));
  if (clue) {
    auto window = MakeRewardWindow<BattlePassClueRewardWindow>(parts, item.Icon, std::move(give));
    window->Name = platform::Localize(clue->Name);
    return window;
  }
  // A picture gets its frame only while the definition asks for it; otherwise it falls through to
  // the plain window below.
  if (auto* picture = dynamic_cast<library::RewardedLevelRewardDef*>(item.RewardDef.get());
      picture && Get<BattlePassDef>().ShowPictureImprovements) {
    // The level may be unknown, so the pointer is tested before its preview is read.
    auto* level = Get<library::RewardedLevelsController>().GetLevelDef(picture->LevelId);
    return MakeRewardWindow<BattlePassPictureRewardWindow>(parts, level ? level->GetPreview() : "", std::move(give));
  }
  return MakeRewardWindow<BattlePassRewardWindow>(parts, item.Icon, std::move(give));
}

std::shared_ptr<Window> CreateEventWindow() { return ui::Make<BattlePassEventWindow>(); }
void OpenEventWindow() {
  // Before the pass is started this does nothing, so the page can't be opened this way ahead of
  // the start window.
  if (Get<BattlePassController>().IsStarted() && !Get<ui::HistoryWindowManager>().GetWindow<BattlePassEventWindow>())
    CreateEventWindow()->SetActive(true);
}
std::shared_ptr<Window> CreateStartWindow() { return ui::Make<BattlePassStartWindow>(); }
std::shared_ptr<Window> CreateInfoWindow() { return ui::Make<BattlePassInfoWindow>(); }
std::shared_ptr<Window> CreatePremiumInfoWindow(bool showOpenButton) {
  auto window = ui::Make<BattlePassPremiumInfoWindow>();
  // Set before the caller shows the window.
  window->ShowOpenButton = showOpenButton;
  return window;
}
std::shared_ptr<Window> CreateBattlePassComingEndWindow() {
  // Callers have to test for null before they show it.
  return IsUI2() ? ui::Make<BattlePassComingEndWindow>() : nullptr;
}

// The event passed in is not looked at; the controller's own season decides.
void BattlePassEventDef::Open(const std::shared_ptr<live_events::IEventData>&) const { OpenEventWindow(); }

}  // namespace events
