/*
 * Feeds two pages with made-up things, so that short, long and changing lists can be seen at work.
 * Both pages fill their model in OnWake, hand it over as Context, and in OnStart begin an endless
 * task that goes on changing that same model. The first adds, removes and selects items once a
 * second; the second sends the turns of a ring as events and switches the view and icon that its
 * model names.
 */
#include "engine/async/waits.h"
#include "game/binding/lists/collection_binding.h"
#include "game/binding/lists/navigation_bar.h"
#include "game/foundation/events_manager.h"

namespace gallery {
namespace {

struct Kind {
  const char *icon, *name;
};
constexpr Kind kinds[] = {{"lantern", "Lantern"}, {"star", "Star"},   {"gift", "Gift"},   {"paint", "Paint pot"},
                          {"trophy", "Trophy"},   {"book", "Story"},  {"chest", "Chest"}, {"likes", "Heart"},
                          {"sofa", "Sofa"},       {"bomb", "Bottle"}, {"gold", "Coin"},   {"energy", "Drop"}};

// The remainder picks the kind, so any count of things can be made from the twelve: number 14 gets
// kind 2, the gift, while Number stays 14.
struct Thing : binding::Context, IPageContext {
  Property<std::string> Icon, Name;
  Property<int> Number;
  Property<bool> IsSelected;
  explicit Thing(int number) : IPageContext("Gallery/Lists/Page"), Number(number) {
    auto& kind = kinds[number % std::size(kinds)];
    Icon = kind.icon;
    Name = kind.name;
  }
};
REFLECT(Thing, Context, Icon, Name, Number, IsSelected)

struct ListsModel : binding::Context {
  Collection<Thing> Few, Many, Chapters, Hand;
  Collection<Thing> Days{true};
  Property<std::shared_ptr<Thing>> Page;
  void Next() { Turn(1); }
  void Back() { Turn(-1); }
  // Adding 12 keeps a step back from falling below zero: from 0, (0 - 1 + 12) % 12 is 11. Page
  // must already hold a thing, which OnWake sees to.
  void Turn(int by) { Page = std::make_shared<Thing>((Page.Value()->Number + by + 12) % 12); }
};
REFLECT(ListsModel, Context, Few, Many, Chapters, Hand, Days, Page, Next, Back)

// Its lists change each second.
struct ListsPage : DataContext {
  void OnWake() override {
    auto fill = [](Collection<Thing>& list, int count) {
      for (int i = 0; i < count; ++i) list.Add(std::make_shared<Thing>(i));
    };
    fill(model->Few, 3);
    fill(model->Many, 1000);
    fill(model->Chapters, 12);
    fill(model->Hand, 4);
    fill(model->Days, 30);
    model->Days[0]->IsSelected = true;
    model->Page = std::make_shared<Thing>(0);
    Context = model;
  }
  void OnStart() override { Run(Live()); }

private:
  std::shared_ptr<ListsModel> model = std::make_shared<ListsModel>();

  Task<> Live() {
    // Starts at 4, so Hand, which was filled with 0 to 3, goes on in order.
    for (int second = 4;; ++second) {
      co_await Delay(1);
      model->Few.Insert(0, std::make_shared<Thing>(second));
      // Few grows from 3 to 4 and then stays there. The index runs from 1 to 4, so the thing just
      // put in at 0 is never the one to go: second 5 removes the one at 2.
      if (model->Few.Count() > 4) model->Few.Remove(second % 4 + 1);
      model->Hand.Add(std::make_shared<Thing>(second));
      // Hand fills up to 7, the things 0 to 6; from then on each new one at the end pushes out the
      // first, so second 7 leaves 1 to 7.
      if (model->Hand.Count() > 7) model->Hand.Remove(0);
      // Selected() follows SelectItem, so the old day must lose its mark before the call and the
      // new one gets it after.
      model->Days.Selected()->IsSelected = false;
      model->Days.SelectItem(second % 30);
      model->Days.Selected()->IsSelected = true;
      if (second % 3 == 0) model->Next();
    }
  }
};
REFLECT(ListsPage, DataContext)

// ---- long strips ----

// Says to which of its things a ring turns, and how full a bar gets.
struct RingTurned : IEvent {
  int Index = 0;
  float Before = 0, After = 0;  // parts of the whole
};
REFLECT(RingTurned, IEvent, Index, Before, After)

struct Chapter : binding::Context, binding::INavigationItem {
  const std::string Name;
  const int First, Last;
  Property<bool> IsSelected;
  Chapter(std::string name, int first, int last) : Name(std::move(name)), First(first), Last(last) {}
  int StartIndex() const override { return First; }
  int EndIndex() const override { return Last; }
  void SetSelected(bool isSelected) override { IsSelected = isSelected; }
};
REFLECT(Chapter, Context, Name, IsSelected)

struct StripsModel : binding::Context {
  Collection<Thing> Ring, Days;
  Collection<Chapter> Chapters;
  Property<float> Part{.4f};  // how far a finger has come
  Property<std::string> Page{"Common"}, View{"Tick"}, Set{"Icons"}, Icon{"star"};
  Property<int> Openings;
  void OnOpen() { Openings += 1; }
};
REFLECT(StripsModel, Context, Ring, Days, Chapters, Part, Page, View, Set, Icon, Openings, OnOpen)

struct StripsPage : DataContext {
  void OnWake() override {
    for (int i = 0; i < 7; ++i) model->Ring.Add(std::make_shared<Thing>(i));
    for (int i = 0; i < 31; ++i) model->Days.Add(std::make_shared<Thing>(i));
    constexpr std::pair<const char*, int> weeks[] = {
        {"Before", 3}, {"First week", 10}, {"Second week", 17}, {"Third week", 24}, {"After", 30}};
    // Both ends belong to a chapter. The exchange hands out the start and moves it to the day
    // after this end: Before is 0 to 3, First week 4 to 10, and After 25 to 30, the last of the 31
    // days.
    for (int from = 0; auto& [name, to] : weeks)
      model->Chapters.Add(std::make_shared<Chapter>(name, std::exchange(from, to + 1), to));
    Context = model;
  }
  void OnStart() override { Run(Live()); }

private:
  std::shared_ptr<StripsModel> model = std::make_shared<StripsModel>();

  Task<> Live() {
    float before = 0;
    // Steps of 3 round a ring of 7 stop at each thing once in seven turns, and make turn odd and
    // even by turns, so View changes every time.
    for (int turn = 3;; turn += 3) {
      co_await Delay(.5f);
      // The last index, 6, gives a full bar. Turn 3 fills it from 0 to 0.5, turn 6 from 0.5 to 1,
      // and turn 9, at index 2, takes it back to a third.
      float after = static_cast<float>(turn % 7) / 6;
      Detach(Emit(RingTurned{.Index = turn % 7, .Before = std::exchange(before, after), .After = after}));
      model->View = turn % 2 ? "Tick" : "Lock";
      model->Icon = kinds[turn % std::size(kinds)].icon;
      co_await Delay(4);
    }
  }
};
REFLECT(StripsPage, DataContext)

}  // namespace
}  // namespace gallery
