/*
 * Lists the registered cheats by tag and name, runs the one that is clicked, and keeps an overlay
 * with the clock, versions and log. The way in leads from DebugButton, which counts taps, through
 * DebugEnableScreen, which checks the code, to DebugOverlay; a start argument or a cheat can open
 * the overlay too. CheatWindow asks GetCheats() anew for each fill and after each run that leaves
 * it open, so its rows carry present names.
 */
#include "engine/assets/content_server.h"
#include "engine/core/codec.h"
#include "engine/core/text.h"
#include "engine/device/device.h"
#include "engine/ui/graphic.h"
#include "game/ads/ad_provider.h"
#include "game/analytics/analytics.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/cheats.h"
#include "game/foundation/dates.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"
#include "game/model/common.h"
#include "game/platform/developer_arguments.h"
#include "game/ui/windows/window_manager.h"

// The menu for testers: six taps in the lower left corner of the details, then a code. Its commands come from all over
// the game.
namespace cheats {
namespace {

struct CheatItem : Context {
  Property<std::string> Name;
  Property<bool> IsSelected;
  Event<> Clicked;
  explicit CheatItem(std::string name = {}) : Name(std::move(name)) {}
  void OnClick() { Clicked(); }
};
REFLECT(CheatItem, Context, Name, IsSelected, OnClick)

struct CheatWindow : ui::Window {
  Collection<CheatItem> Categories{true}, FilteredItems;
  Property<std::string> Filter;

  CheatWindow() {
    for (auto& cheat : GetCheats())
      for (auto& tag : cheat.Tags) {
        // A tag that several cheats share gets one category, placed where it was first met.
        if (std::ranges::any_of(Categories.BaseItems(), [&](auto& item) { return NameOf(item) == tag; })) continue;
        auto category = std::make_shared<CheatItem>(tag);
        // Count() is read before the Add below, so it is the place this category will get: with
        // two there already, index is 2.
        category->Clicked.Always([this, index = Categories.Count()] {
          Categories.SelectItem(index);
          Fill();
        });
        Categories.Add(std::move(category));
      }
    Filter.OnChange.Always([this] { Fill(); });
    Fill();
  }

private:
  static const std::string& NameOf(const std::shared_ptr<Context>& item) { return static_cast<CheatItem&>(*item).Name; }
  std::vector<Cheat> Shown() const {  // of the chosen page, and by what is written in the field
    auto all = GetCheats();
    // Selected() is dereferenced, so callers need a chosen category; Fill checks for one, and Run
    // is reached from rows that Fill made.
    auto wanted = ToLower(Filter.Value()), page = Categories.Selected()->Name.Value();
    // An empty filter is found at position 0 of each name and so leaves the whole page.
    std::erase_if(all, [&](const Cheat& cheat) {
      return !std::ranges::count(cheat.Tags, page) || ToLower(cheat.Name).find(wanted) == std::string::npos;
    });
    return all;
  }
  void Fill() {
    FilteredItems.Clear();
    if (!Categories.Selected()) return;
    for (auto category : Categories) category->IsSelected = category == Categories.Selected();
    for (auto& cheat : Shown()) {
      auto item = std::make_shared<CheatItem>(cheat.Name);
      item->Clicked.Always([this, cheat] { Run(cheat); });
      FilteredItems.Add(std::move(item));
    }
  }
  // Taken by value: the row whose click leads here holds the other copy, and a refill during
  // Execute would drop that row.
  void Run(Cheat cheat) {
    try {
      cheat.Execute();
    } catch (const std::exception& error) {
      Console::Log("[CheatWindow] Cheat was executed with failure: " + std::string(error.what()));
    }
    // Set after a failure too, as the cheat may have done part of its work.
    Get<CheatsData>().HasUsedCheats = true;
    if (cheat.CloseAfterExecution) return Destroy();
    // Running a cheat may change names, so the rows get the present ones by position; their click
    // handlers stay.
    auto now = Shown();
    for (int i = 0; i < std::min(FilteredItems.Count(), static_cast<int>(now.size())); ++i)
      FilteredItems[i]->Name = now[i].Name;
  }
};
REFLECT(CheatWindow, ui::Window, Categories, FilteredItems, Filter)

// Over all else, for as long as the game runs: the way into the menu, the game's own time, and what it says of itself.
struct DebugOverlay : ui::Window {
  Property<std::string> Clock, State, Log;
  Property<bool> HasLog, IsForMarketing;

  // The tick handler keeps a reference to time, which must outlive this window.
  DebugOverlay(ApplicationEventProvider& application, TimeProvider& time) {
    listening.push_back(application.ApplicationTick.Subscribe([&] {
      Clock = FormatDate(time.GetUtcTime(), "%d/%m/%y\n%H:%M:%S");
      State = std::string(Device::Version()) + "\nAds: " + (Get<ads::AdProvider>().IsOff ? "Off" : "On") + "\n" +
              ContentServer::Version();
      IsForMarketing = Get<CheatsData>().IsForMarketing;
    }));
    listening.push_back(Console::Written().Subscribe([this](const LogEntry& entry) {
      constexpr std::size_t Most = 14;
      lines.push_back(entry.text.substr(0, entry.text.find('\n')));
      // The 15th line pushes out the oldest. Lines are gathered while the log is hidden too, so
      // Toggle can show them at once.
      if (lines.size() > Most) lines.pop_front();
      if (HasLog) Show();
    }));
  }
  void Toggle() {
    HasLog = !HasLog;
    Show();
  }
  // For films: the interface can't be seen, though it still works, or can be seen again.
  void OnFilmClick() {
    auto& interface = Get<ui::WindowManager>().Parent();
    auto* group = interface.Get<CanvasGroup>();
    if (!group) group = interface.Add<CanvasGroup>();
    // An alpha over 0 becomes 0, and 0 becomes 1.
    group->Alpha = group->Alpha > 0 ? 0.f : 1.f;
  }

private:
  void Show() {
    std::string all;
    for (auto& line : lines) all += line + "\n";
    Log = all;
  }
  std::deque<std::string> lines;
  std::vector<Subscription> listening;
};
REFLECT(DebugOverlay, ui::Window, Clock, State, Log, HasLog, IsForMarketing, OnFilmClick)

std::shared_ptr<DebugOverlay> Overlay() { return Get<ui::WindowManager>().GetWindow<DebugOverlay>(); }
void ShowOverlay() {
  if (!Overlay()) ui::Window::Open("DebugOverlay");
}
AT(Init, "Testers", [] {
  if (platform::AppArgs::GetBool("--showCheats")) ShowOverlay();
})
CHEATS_AT(After("META"), "UI", {"HideDebugUI", [] {
                                  if (auto overlay = Overlay()) overlay->Destroy();
                                }})
CHEATS_AT(After("INAPPS"), "DEV",
          {"Toggle InGameDebug",
           [] {
             ShowOverlay();
             if (auto overlay = Overlay()) overlay->Toggle();
           },
           true})

struct DebugModeActivatedEvent {};
REFLECT(DebugModeActivatedEvent, void)

struct DebugEnableScreen : ui::Window {
  Property<std::string> Code;

  DebugEnableScreen() : Window("UI/DebugEnablerWindow/DebugEnablerWindow") {}
  // The hash is of the exact text, so case and spaces count; the definitions hold the hash, not
  // the code.
  bool CheckCode() const { return Md5(Code.Value()) == Get<model::CommonDef>().Password; }  // without one none passes
  void OnSubmitClick() {
    if (CheckCode()) {
      ShowOverlay();
      analytics::Send(DebugModeActivatedEvent{});
    }
    // Closes after a wrong code too, without a word about it.
    Destroy();
  }
};
REFLECT(DebugEnableScreen, ui::Window, Code, OnSubmitClick)

// Lies on something that nobody taps so often without a reason.
struct DebugButton : Component {
  int requiredNumClicks = 5, count = 0;
  void OnPointerClick(PointerEvent&) override {
    // The old count is compared: clicks one to five see 0 to 4 and return, the sixth sees 5 and
    // opens the screen. There is no time limit, so a pause between taps doesn't start the count
    // again.
    if (count++ < requiredNumClicks) return;
    count = 0;
    ui::Window::Open("DebugEnableScreen");
  }
};
REFLECT(DebugButton, Component, requiredNumClicks)

}  // namespace
}  // namespace cheats
