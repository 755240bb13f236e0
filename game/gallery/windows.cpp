/*
 * Opens sample windows of several kinds from one page, whose model has a method for each case. The
 * plain windows offer properties and methods to their views by reflection; the collection and the
 * parcel have a logic instead, which fills the view's nodes in InitializeInternal and takes its
 * elements down in DeInitializeInternal. A window is first made and then shown by SetActive(true).
 * The parcel knows nothing of the page: it gives its rewards back through a callback that it got
 * when it was made.
 */
#include "engine/core/json.h"
#include "engine/motion/clip.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/events_manager.h"
#include "game/model/rewards.h"
#include "game/rewards/reward_item_element.h"
#include "game/ui/elements/mvvm_window.h"
#include "game/ui/elements/recycable_cells_element.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/elements/view_binding.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/lock_screen.h"

// One window of each kind. Gallery/Windows opens them.
namespace gallery {
namespace {

using ui::Make;

// ---- windows that bindings fill ----

struct TeaWindow : ui::Window {
  Property<int> Cups;
  TeaWindow() : Window("Gallery/TeaWindow/TeaWindow") {}
  void Pour() { Cups += 1; }
  // The bodies of this one and the next stand further down, after the windows that they make,
  // since Make needs the complete types.
  void OpenLetter();
  void AskToLeave();
};
REFLECT(TeaWindow, ui::Window, Cups, Pour, OpenLetter, AskToLeave)

// Covers the one below, which comes back.
struct NoteWindow : ui::Window {
  NoteWindow() : Window("Gallery/NoteWindow/NoteWindow") {}
};
REFLECT(NoteWindow, ui::Window)
void TeaWindow::OpenLetter() { Make<NoteWindow>()->SetActive(true); }

// A dialog above a dialog: the lower one stays in sight.
struct QuestionWindow : ui::Window {
  // The window that the question is about. It is null when the question is made without one, and
  // then Agree closes the question alone.
  Ref<Window> about;
  explicit QuestionWindow(Window* about = nullptr) : Window("Gallery/QuestionWindow/QuestionWindow"), about(about) {}
  void Agree() {
    // The question goes first, then the window below it. The field about is still read after this
    // call, so Destroy must leave the object usable until the method ends.
    Destroy();
    if (about) about->Destroy();
  }
};
REFLECT(QuestionWindow, ui::Window, Agree)
void TeaWindow::AskToLeave() { Make<QuestionWindow>(this)->SetActive(true); }

// A page behind all windows.
struct GardenScreen : ui::Window {
  GardenScreen() : Window("Gallery/GardenScreen/GardenScreen") {}
  void OpenTea() { Make<TeaWindow>()->SetActive(true); }
};
REFLECT(GardenScreen, ui::Window, OpenTea)

// Says something and goes by itself.
struct NewsWindow : ui::Window {
  NewsWindow() : Window("Gallery/NewsWindow/NewsWindow") {}
  // The wait is detached, so activation returns at once and the window closes itself two seconds
  // later.
  void OnActivated() override { Detach(Leave()); }

private:
  Task<> Leave() {
    co_await DelayReal(2);
    Destroy();
  }
};
REFLECT(NewsWindow, ui::Window)

// Its view does the same without a line of code, and the back key can't hurry it.
struct CardWindow : ui::Window {
  CardWindow() : Window("Gallery/CardWindow/CardWindow") {}
};
REFLECT(CardWindow, ui::Window)

// Nobody has drawn a view for it.
struct SketchWindow : ui::Window {
  // Unlike the other windows, this one passes no view path to its base; its properties and its
  // method are still reflected.
  Property<int> Lines{3};
  Property<std::string> Colour{"teal"};
  void DrawLine() { Lines += 1; }
};
REFLECT(SketchWindow, ui::Window, Lines, Colour, DrawLine)

// Loses its view while it comes.
struct BubbleWindow : ui::Window {
  // Borrows the note's view, as any view will do for one that is soon destroyed.
  BubbleWindow() : Window("Gallery/NoteWindow/NoteWindow") {}
  void OnActivated() override { Detach(Burst()); }

private:
  Task<> Burst() {
    co_await DelayReal(.1);
    // Destroys the scene object at once, a tenth of a second after activation, instead of closing
    // the window by its own Destroy.
    SceneObject()->DestroyNow();
  }
};
REFLECT(BubbleWindow, ui::Window)

// ---- a window that a logic leads: tabs, and a list of 500 ----

struct ShellView : ui::ViewFacade {
  Ref<Text> Name, Number;
  Ref<Image> Icon;
  Ref<ui::ColorVariantsHolder> Colours;  // what the view makes of each kind
  Ref<ui::ImageVariantsHolder> Pictures;
};
REFLECT(ShellView, ui::ViewFacade, Name, Number, Icon, Colours, Pictures)

class ShellLogic;
// The element and its logic name each other, hence the forward declaration of the logic above.
struct Shell : ui::MvvmElement<ShellLogic> {
  // A bare pointer that copies nothing, so the text must outlive the shell. Show passes string
  // literals, which do.
  const char* name;
  int number;
  Property<int> Kind;
  Shell(std::shared_ptr<ui::ViewPool> pool, const char* name, int kind, int number)
      : MvvmElement(std::move(pool)), name(name), number(number), Kind(kind) {}
};
class ShellLogic : public ui::ViewLogic<ShellView, Shell> {
  void InitializeInternal() override {
    // Picture and colour follow Kind and change with it; the name and number below are written
    // just once, when the logic starts.
    icon = ui::ImageBinding(*View->Icon, View->Pictures->Variants).Follow(Model->Kind);
    colour = ui::ColorBinding(*View->Name, View->Colours->Variants).Follow(Model->Kind);
    View->Name->Value = Model->name;
    View->Number->Value = std::to_string(Model->number);
  }
  // Kept as members so that the bindings live as long as the logic and end with it.
  std::unique_ptr<ui::ViewBinding<int>> icon, colour;
};

struct CollectionView : ui::ViewFacade {
  Ref<Node> Tabs, Cells, Pool, Scroller;
};
REFLECT(CollectionView, ui::ViewFacade, Tabs, Cells, Pool, Scroller)

class CollectionLogic;
struct CollectionWindow : ui::MvvmWindow<CollectionLogic> {
  CollectionWindow() : MvvmWindow("Gallery/CollectionWindow/CollectionWindow") {}
};
REFLECT(CollectionWindow, ui::Window)

class CollectionLogic : public ui::ViewLogic<CollectionView, CollectionWindow> {
  using Tabs = ui::TabItemsElementModel<std::string>;

  // The pool, cells and scroller get their nodes before the tabs are made, because Show uses all
  // three.
  void InitializeInternal() override {
    pool.Set(*View->Pool);
    cells.Set(*View->Cells);
    scroller.Set(*View->Scroller);
    tabs = std::make_unique<Tabs>(
        std::vector<ui::TabItemData<std::string>>{{"lantern", "Lanterns", "Gallery/CollectionWindow/Tab"},
                                                  {"star", "Stars", "Gallery/CollectionWindow/Tab"},
                                                  {"gift", "Gifts", "Gallery/CollectionWindow/Tab"}},
        "");
    tabs->Set(*View->Tabs);
    Subscriptions.ListenEvent(tabs->OnTabClick, [this](const std::string& icon) { Show(icon); });
    tabs->SetCurrentTab("lantern");
    // Called directly, so that the first list is there without waiting for a click on a tab.
    Show("lantern");
  }
  // The pool goes last, after the cells whose shells were made with it.
  void DeInitializeInternal() override {
    tabs->Destroy();
    cells.Destroy();
    scroller.Destroy();
    pool.Destroy();
  }
  // Replaces the whole list. It scrolls to the start first, so that a new tab isn't opened at the
  // place where the old one was left.
  void Show(const std::string& icon) {
    scroller.ScrollTo(0);
    ui::RecycableCellsElementModel::Elements shells;
    // Picks a literal instead of keeping a pointer into icon, which the shells would outlive. A
    // key that is neither star nor gift counts as lantern, here and in the kind below.
    const char* name = icon == "star" ? "star" : icon == "gift" ? "gift" : "lantern";
    int kind = icon == "star" ? 1 : icon == "gift" ? 2 : 0;
    // Makes 500 new models, numbered from 1, each sharing the one pool.
    for (int i = 1; i <= 500; ++i) shells.push_back(std::make_shared<Shell>(pool.GetPool(), name, kind, i));
    cells.SetElements(std::move(shells));
  }

  // Declared before the cells, so that it is also destroyed after them.
  ui::PoolModel pool{"Gallery/CollectionWindow/Cell"};
  ui::RecycableCellsElementModel cells;
  ui::ScrollerElementModel scroller;
  std::unique_ptr<Tabs> tabs;
};

// ---- a window with rewards ----

struct ParcelView : ui::ViewFacade {
  Ref<Node> Rewards;
  Ref<Button> Take;
};
REFLECT(ParcelView, ui::ViewFacade, Rewards, Take)

class ParcelLogic;
struct ParcelWindow : ui::MvvmWindow<ParcelLogic> {
  using Landed = std::function<void(const model::RewardDef&, int share)>;
  Landed OnLanded;
  // The default callback does nothing, so the logic can call it without a check even when nobody
  // wants the rewards.
  explicit ParcelWindow(Landed landed = [](auto&, int) {})
      : MvvmWindow("Gallery/ParcelWindow/ParcelWindow"), OnLanded(std::move(landed)) {}
};
REFLECT(ParcelWindow, ui::Window)

class ParcelLogic : public ui::ViewLogic<ParcelView, ParcelWindow> {
  void InitializeInternal() override {
    std::vector<std::shared_ptr<model::RewardDef>> rewards;
    // The $Type of each entry chooses the class of reward, so one list can hold gold, a random
    // amount and stars.
    FillValue(valueType<decltype(rewards)>, &rewards, ParseJson(R"([
      {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 120, "Icon": "Icons/gold"},
      {"$Type": "RandomGoldRewardDef", "Min": 10, "Max": 50, "Icon": "Icons/chest"},
      {"$Type": "StarRewardDef", "Amount": 3, "Icon": "Icons/star"}])"));
    for (auto& reward : rewards) {
      auto& item = *items.emplace_back(
          std::make_unique<rewards::RewardItemElementModel>(reward, "Gallery/ParcelWindow/RewardItemElement"));
      item.Create(*View->Rewards);
    }
    // On Take all flights are started before the window is destroyed, because each one starts from
    // the middle of its item, which stands in that window.
    Subscriptions.ListenEvent(*View->Take, [this] {
      for (auto& item : items) {
        // Drawn at the moment of taking and before the flight, so that what flies and what lands
        // are the same reward.
        item->Reward->Randomize();
        ui::FlyReward(ui::MiddleOf(*item->Transform()), *item->Reward,
                      [landed = Model->OnLanded, reward = item->Reward](int share) { landed(*reward, share); });
      }
      Model->Destroy();
    });
  }
  void DeInitializeInternal() override {
    for (auto& item : items) item->Destroy();
  }
  std::vector<std::unique_ptr<rewards::RewardItemElementModel>> items;
};

// ---- the page ----

struct HintWanted : IEvent {};
REFLECT(HintWanted, IEvent)

struct WindowsModel : Context {
  Property<int> Gold, Stars;
  VariableContext<ui::HintData> Hint{std::make_shared<ui::HintData>("UI/Common/Hint")};

  void OpenTea() { Open<TeaWindow>(); }
  void OpenGarden() { Open<GardenScreen>(); }
  void OpenNews() { Open<NewsWindow>(); }
  void OpenCard() { Open<CardWindow>(); }
  void WantHint() { Emit(HintWanted()); }
  void OpenSketch() { Open<SketchWindow>(); }
  void OpenBubble() { Open<BubbleWindow>(); }
  void OpenCollection() { Open<CollectionWindow>(); }
  void OpenParcel() {
    // Holds the model by a shared pointer, so that it is still there when shares land, even if the
    // page has closed meanwhile. This needs a model that a shared_ptr owns, as WindowsPage makes
    // it.
    auto land = [page = std::static_pointer_cast<WindowsModel>(shared_from_this())](auto& reward, int share) {
      (model::GetEffectTarget(reward) == "ResourceBar/Stars/Icon" ? page->Stars : page->Gold) += share;
    };
    // Open can't be used here, as it makes a window without arguments and this one needs the
    // callback.
    Make<ParcelWindow>(land)->SetActive(true);
  }
  void Work() { Detach(ui::RunWithLockScreen(SlowWork(), .3, .5)); }
  void Fail() { Detach(ui::RunWithLockScreen(SlowFailure(), .3, .5)); }

private:
  template <class T>
  static void Open() {
    Make<T>()->SetActive(true);
  }
  static Task<> SlowWork() { co_await Delay(1.5); }
  // Fails after a second of waiting, not at the start, so the error comes while the task is
  // already running under RunWithLockScreen.
  static Task<> SlowFailure() {
    co_await Delay(1);
    throw std::runtime_error("The kettle is empty");
  }
};
REFLECT(WindowsModel, Context, Gold, Stars, Hint, OpenTea, OpenGarden, OpenNews, OpenCard, WantHint, OpenSketch,
        OpenBubble, OpenCollection, OpenParcel, Work, Fail)

struct WindowsPage : DataContext {
  void OnWake() override { Context = std::make_shared<WindowsModel>(); }
};
REFLECT(WindowsPage, DataContext)

}  // namespace
}  // namespace gallery
