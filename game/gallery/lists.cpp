#include "engine/async/waits.h"
#include "game/binding/lists/collection_binding.h"

namespace gallery {
namespace {

struct Kind {
  const char *icon, *name;
};
constexpr Kind kinds[] = {{"lantern", "Lantern"}, {"star", "Star"},   {"gift", "Gift"},   {"paint", "Paint pot"},
                          {"trophy", "Trophy"},   {"book", "Story"},  {"chest", "Chest"}, {"likes", "Heart"},
                          {"sofa", "Sofa"},       {"bomb", "Bottle"}, {"gold", "Coin"},   {"energy", "Drop"}};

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
    for (int second = 4;; ++second) {
      co_await Delay(1);
      model->Few.Insert(0, std::make_shared<Thing>(second));
      if (model->Few.Count() > 4) model->Few.Remove(second % 4 + 1);
      model->Hand.Add(std::make_shared<Thing>(second));
      if (model->Hand.Count() > 7) model->Hand.Remove(0);
      model->Days.Selected()->IsSelected = false;
      model->Days.SelectItem(second % 30);
      model->Days.Selected()->IsSelected = true;
      if (second % 3 == 0) model->Next();
    }
  }
};
REFLECT(ListsPage, DataContext)

}  // namespace
}  // namespace gallery
