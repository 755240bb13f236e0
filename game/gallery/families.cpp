/*
 * Fills sample windows with fixed data and lets their buttons change it. Each window builds its
 * whole model in its constructor and holds its state alone; what they share is the code of In,
 * AddTabs and the small reward, deal and tab models. A click calls a method that changes
 * properties or collections, and where a value depends on others, as with places or the list
 * behind a tab, it is rebuilt in the same step.
 */
#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/binding/context.h"
#include "game/ui/windows/window.h"

// A window of each family, with a model that changes under one's fingers. Gallery/Families opens them.
namespace gallery {
namespace {

// A moment in UTC seconds, reckoned once when the window is made: In(5) lies 18000 seconds ahead.
std::int64_t In(int hours) { return static_cast<std::int64_t>(Time::Utc()) + hours * 3600; }

// ---- Tell ----

struct TellExample : ui::Window {
  Property<int> Tickets{3};
  std::int64_t EndTime = In(90);
  TellExample() : Window("Gallery/Families/Tell") {}
  void Add() { Tickets += 1; }
};
REFLECT(TellExample, ui::Window, Tickets, EndTime, Add)

// ---- Give and Offer ----

struct GivenExample : Context {
  std::string Icon, AmountText;
  GivenExample(std::string icon, std::string amount) : Icon(std::move(icon)), AmountText(std::move(amount)) {}
};
REFLECT(GivenExample, Context, Icon, AmountText)

struct GiveExample : ui::Window {
  Collection<GivenExample> Rewards;
  GiveExample() : Window("Gallery/Families/Give") {
    More();
    More();
  }
  // The count before adding picks the icon, so they go round in fours: the two calls in the
  // constructor give gold and energy, the third call gives star, the fifth gold again. At ten
  // rewards it stops adding.
  void More() {
    static constexpr const char* icons[] = {"Icons/gold", "Icons/energy", "Icons/star", "Icons/brush"};
    if (Rewards.Count() < 10) Rewards.Add(std::make_shared<GivenExample>(icons[Rewards.Count() % 4], "20"));
  }
};
REFLECT(GiveExample, ui::Window, Rewards, More)

// ---- Columns ----

struct RewardExample : Context {
  std::string Icon;
  int Amount;
  RewardExample(const std::string& icon, int amount) : Icon("Icons/Rewards/" + icon), Amount(amount) {}
};
REFLECT(RewardExample, Context, Icon, Amount)

struct DealExample : Context {
  std::string Icon, Name, Text, Frame = "reward", Price, OldPrice;
  int Gold = 0, Discount = 0;
  Property<bool> IsOpen, IsDone;
  Collection<RewardExample> Rewards;
  // May stay empty, as it does for the last deal of a row; Buy checks before calling.
  std::function<void()> bought;
  DealExample(std::string icon, std::string name, std::string price, int gold)
      : Icon("Icons/" + icon), Name("event.ThreeFloorsUp." + name), Price(std::move(price)), Gold(gold) {
    for (auto* icon : {"gold", "energy", "star"}) Rewards.Add(std::make_shared<RewardExample>(icon, 20));
  }
  void Buy() {
    IsOpen = false;
    IsDone = true;
    if (bought) bought();
  }
};
REFLECT(DealExample, Context, Icon, Name, Text, Frame, Price, OldPrice, Gold, Discount, IsOpen, IsDone, Rewards, Buy)

struct OfferExample : ui::Window {
  Collection<RewardExample> Rewards;
  Property<std::string> Price{"4,99 €"};
  std::string OldPrice = "12,49 €";
  Property<int> Discount{60};
  std::int64_t EndTime = In(62);
  // The first purchase happens right here, so the offer opens with one reward, not with none.
  OfferExample() : Window("Gallery/Families/Offer") { Buy(); }
  void Buy() {  // one more thing in it, for the same price
    // Gold and energy take turns, beginning with gold; with four rewards in it the offer no longer
    // grows.
    if (Rewards.Count() < 4) Rewards.Add(std::make_shared<RewardExample>(Rewards.Count() % 2 ? "energy" : "gold", 100));
  }
};
REFLECT(OfferExample, ui::Window, Rewards, Price, OldPrice, Discount, EndTime, Buy)

// Each step opens the next one.
struct ColumnsExample : ui::Window {
  Collection<DealExample> Deals;
  std::int64_t EndTime = In(23);
  ColumnsExample() : Window("Gallery/Families/Columns") {
    // A deal costs either gold, with an empty Price, or money, with Gold at 0.
    Deals.Add(std::make_shared<DealExample>("brush", "floor1", "", 90));
    Deals.Add(std::make_shared<DealExample>("frame", "floor2", "2,99 €", 0));
    Deals.Add(std::make_shared<DealExample>("sofa", "floor3", "4,99 €", 0));
    Deals[0]->IsOpen = true;
    Deals[2]->OldPrice = "9,99 €";
    Deals[2]->Frame = "reward-gold";
    // Buying deal 0 opens deal 1, and buying deal 1 opens deal 2. The bare pointers hold because
    // Deals keeps all three for as long as the window lives; taking a deal out of the list would
    // leave its predecessor with a dangling one.
    for (int i = 0; i < 2; ++i) Deals[i]->bought = [next = Deals[i + 1].get()] { next->IsOpen = true; };
  }
};
REFLECT(ColumnsExample, ui::Window, Deals, EndTime)

// ---- Shelf and Shop ----

struct TabExample : Context {
  std::string Icon, Name;
  Property<bool> IsSelected, IsNew;
  std::function<void()> chosen;
  TabExample(std::string icon, std::string name) : Icon(std::move(icon)), Name(std::move(name)) {}
  void OnClick() { chosen(); }
};
REFLECT(TabExample, Context, Icon, Name, IsSelected, IsNew, OnClick)

// Tabs of which one is chosen; `choose` hears which.
void AddTabs(Collection<TabExample>& tabs, std::vector<std::shared_ptr<TabExample>> all,
             const std::function<void(int)>& choose) {
  // Each tab remembers its own index, taken from the count before it is added. It also refers to
  // the collection itself, so `tabs` has to outlive the clicks, as a member of the window does.
  for (auto& tab : all) {
    tab->chosen = [&tabs, choose, at = tabs.Count()] {
      // Goes over all tabs and not just the clicked one, so that the one chosen before loses its
      // mark.
      for (int i = 0; i < tabs.Count(); ++i) tabs[i]->IsSelected = i == at;
      choose(at);
    };
    tabs.Add(tab);
  }
  // Chooses the first tab at once, which runs `choose` before this function returns. So the list
  // must not be empty, and whatever `choose` reads must be ready before the call.
  all[0]->OnClick();
}

struct PackExample : Context {
  std::string Name, Price, OldPrice, Picture;
  int Gold, Count, EndTime = 0;
  Property<bool> IsOwned, IsNew, IsForSale{true};
  PackExample(std::string pack, std::string price, int gold, int count)
      : Name("pack." + pack + ".name"),
        Price(std::move(price)),
        Picture("Items/Pack" + pack),
        Gold(gold),
        Count(count),
        IsNew(count % 2 == 0) {}
  void Open() {}
  // Only the flags change here. The pack stays in the list on show until a tab is clicked and the
  // list is built anew.
  void Buy() {
    IsOwned = true;
    IsForSale = false;
  }
};
REFLECT(PackExample, Context, Name, Price, OldPrice, Picture, Gold, Count, EndTime, IsOwned, IsNew, IsForSale, Open,
        Buy)

struct ShelfExample : ui::Window {
  Collection<TabExample> Tabs;
  Collection<PackExample> Packs;
  ShelfExample() : Window("Gallery/Families/Shelf") {
    int first = 0;
    for (auto* pack : {"WetShoes", "LateTrains", "KitchenNoises", "SmallSeas", "UpstairsNeighbours", "SlowSundays"}) {
      // Packs alternate between money and gold: the even ones cost 1,99 € and no gold, the odd
      // ones 600 gold. The counts run from 6 to 11, so the packs with 6, 8 and 10 are the new
      // ones.
      all.push_back(std::make_shared<PackExample>(pack, first % 2 ? "" : "1,99 €", first % 2 * 600, 6 + first));
      ++first;
    }
    // The packs have to be in `all` by now, because adding the tabs already fills the first list.
    AddTabs(Tabs,
            {std::make_shared<TabExample>("Icons/shop", "ui.common.buy"),
             std::make_shared<TabExample>("Icons/frame", "ui.common.owned")},
            [this](int tab) {
              // Clearing drops only the list on show; `all` still owns each pack along with its
              // flags. Tab 0 then gets the packs not owned, tab 1 the owned ones.
              Packs.Clear();
              for (auto& pack : all)
                if (pack->IsOwned == (tab == 1)) Packs.Add(pack);
            });
  }

private:
  std::vector<std::shared_ptr<PackExample>> all;
};
REFLECT(ShelfExample, ui::Window, Tabs, Packs)

struct GoodExample : Context {
  std::string Icon, Price;
  Property<std::string> Text;
  int Gold, amount;
  GoodExample(std::string icon, int amount, std::string price, int gold)
      : Icon(std::move(icon)), Price(std::move(price)), Text(std::to_string(amount)), Gold(gold), amount(amount) {}
  // Each purchase doubles the amount: 100 becomes 200, then 400.
  void Buy() { Text = std::to_string(amount += amount); }
};
REFLECT(GoodExample, Context, Icon, Price, Text, Gold, Buy)

struct ShopExample : ui::Window {
  Collection<TabExample> Tabs;
  Collection<GoodExample> Goods;
  std::shared_ptr<DealExample> Deal = std::make_shared<DealExample>("gift", "name", "4,99 €", 0);
  std::int64_t EndTime = In(5);
  ShopExample() : Window("Gallery/Families/Shop") {
    AddTabs(Tabs,
            {std::make_shared<TabExample>("Icons/gold", "ui.MainScreen.Shop"),
             std::make_shared<TabExample>("Icons/energy", "ui.common.free"),
             std::make_shared<TabExample>("Icons/brush", "ui.common.new")},
            [this](int tab) {
              static constexpr const char* icons[] = {"Icons/money-purse", "Icons/energy", "Icons/brush"};
              // The goods are made afresh for each choice, so amounts doubled by buying are back
              // at their start when a tab is clicked again.
              Goods.Clear();
              // Seven goods of 100 to 700. On tab 0 they cost 1,99 € to 7,99 € and no gold; on the
              // others the price is empty and the gold is tab * i * 60, so the third good costs
              // 180 on tab 1 and 360 on tab 2.
              for (int i = 1; i < 8; ++i)
                Goods.Add(std::make_shared<GoodExample>(icons[tab], i * 100, tab ? "" : std::to_string(i) + ",99 €",
                                                        tab * i * 60));
            });
    Tabs[1]->IsNew = true;
  }
};
REFLECT(ShopExample, ui::Window, Tabs, Goods, Deal, EndTime)

// ---- bodies of pages ----

struct PlaceExample : Context {
  std::string Head, Name;
  Property<std::string> Prize;
  Property<int> Place, Score;
  PlaceExample(const std::string& who, int score) : Head("Heads/" + who), Name(who), Score(score) {}
};
REFLECT(PlaceExample, Context, Head, Name, Prize, Place, Score)

struct RankingExample : ui::Window {
  Collection<PlaceExample> Places;
  std::shared_ptr<PlaceExample> Own = std::make_shared<PlaceExample>("Mira", 132);
  RankingExample() : Window("Gallery/Families/Ranking") {
    int score = 412;
    // The 24 is taken off before each use, so the scores fall from 388 to 148. Rank needs this
    // descending order.
    for (auto* who : {"Jo", "Odile", "Ott", "Lund", "Tobi", "Bibi", "Ploom", "Ona", "Ina", "Emil", "Wanda"})
      Places.Add(std::make_shared<PlaceExample>(who, score -= 24));
    Rank();
  }
  void Paint() {
    Own->Score += 40;
    Rank();
  }

private:
  // The player is not in Places, so the others are numbered around a gap: those above keep i + 1,
  // those below get i + 2, and the player takes the gap. At 132 all eleven are above and the
  // player is 12th. One Paint makes 172, level with the tenth, who stays above; the player is then
  // 11th and the last one 12th.
  void Rank() {
    auto place = [](PlaceExample& one, int at) {
      static constexpr const char* prizes[] = {"Icons/trophy", "Icons/chest", "Icons/gift"};
      // Places begin at 1, which keeps the index into the three prizes in range.
      one.Place = at;
      one.Prize = at <= 3 ? prizes[at - 1] : "";
    };
    int above = 0;
    for (int i = 0; i < Places.Count(); ++i) {
      // On equal scores the other one stays in front.
      bool isAbove = Places[i]->Score >= Own->Score;
      above += isAbove;
      place(*Places[i], i + (isAbove ? 1 : 2));
    }
    place(*Own, above + 1);
  }
};
REFLECT(RankingExample, ui::Window, Places, Own, Paint)

struct DayExample : Context {
  int Number;
  std::string Icon, Text;
  Property<bool> IsTaken, IsToday;
  DayExample(int number, std::string icon, std::string text)
      : Number(number), Icon("Icons/" + icon), Text(std::move(text)) {}
};
REFLECT(DayExample, Context, Number, Icon, Text, IsTaken, IsToday)

// A day passes whenever its present is taken.
struct WeekExample : ui::Window {
  Collection<DayExample> Days;
  WeekExample() : Window("Gallery/Families/Week") {
    const std::pair<const char*, const char*> presents[] = {{"gold", "100"}, {"energy", "20"}, {"search", "×2"},
                                                            {"soup", "×1"},  {"brush", "×3"},  {"star", "1"},
                                                            {"gift", "×1"}};
    for (auto& [icon, text] : presents) Days.Add(std::make_shared<DayExample>(Days.Count() + 1, icon, text));
    Days[0]->IsToday = true;
  }
  // Relies on one day being marked as today, since the search has no end check. Taking day 3 marks
  // it as taken and makes day 4 today.
  void Take() {
    int today = 0;
    while (!Days[today]->IsToday) ++today;
    Days[today]->IsTaken = true;
    Days[today]->IsToday = false;
    // After the seventh day the week starts over: all marks go, the one just set included, and the
    // modulo below leads back to the first day.
    if (today == 6)
      for (auto day : Days) day->IsTaken = false;
    Days[(today + 1) % 7]->IsToday = true;
  }
};
REFLECT(WeekExample, ui::Window, Days, Take)

struct WheelExample : ui::Window {
  Collection<RewardExample> Rewards;
  // -1 means that nothing has been won yet.
  Property<int> RewardIdx{-1};
  Property<bool> IsSpinning;
  VariableContext<RewardExample> Won;
  WheelExample() : Window("Gallery/Families/Wheel") {
    for (int i = 1; i <= 8; ++i) Rewards.Add(std::make_shared<RewardExample>(i % 2 ? "gold" : "energy", i * 10));
  }
  // Steps of 3 on a wheel of 8 reach each reward once before repeating: from -1 the indices are 2,
  // 5, 0, 3, 6, 1, 4, 7. The first spin therefore wins 30 gold, the second 60 energy. While
  // IsSpinning is set a call does nothing; this method only reads that flag.
  void Spin() {
    if (IsSpinning) return;
    RewardIdx = (RewardIdx + 3) % 8;
    Won = Rewards[RewardIdx];
  }
};
REFLECT(WheelExample, ui::Window, Rewards, RewardIdx, IsSpinning, Won, Spin)

struct StopExample : Context {
  int Number;
  std::string Picture, Name;
  Property<float> Progress;
  Property<bool> IsDone, IsNow;
  StopExample(int number, std::string picture) : Number(number), Picture("ElevenMinutes/" + picture) {
    Name = Format("event.ElevenMinutes.stop{0}", number);
  }
  void OnClick() {}
};
REFLECT(StopExample, Context, Number, Picture, Name, Progress, IsDone, IsNow, OnClick)

struct PathExample : ui::Window {
  Collection<StopExample> Stops;
  Property<int> Painted, Most{6};
  PathExample() : Window("Gallery/Families/Path") {
    for (auto* picture : {"sandwich", "cow", "lake", "gustav", "lamp", "steps"})
      Stops.Add(std::make_shared<StopExample>(Stops.Count() + 1, picture));
    Stops[0]->IsNow = true;
  }
  // Two calls finish a stop, as its progress goes up by halves, and then the next one becomes
  // current. Once the last stop is done none is current, and further calls change nothing.
  void Paint() {
    for (int i = 0; i < Stops.Count(); ++i) {
      auto stop = Stops[i];
      if (!stop->IsNow) continue;
      stop->Progress = std::min(1.f, stop->Progress + .5f);
      if (stop->Progress < 1) return;
      stop->IsDone = true;
      stop->IsNow = false;
      Painted += 1;
      if (i + 1 < Stops.Count()) Stops[i + 1]->IsNow = true;
      // Without this return the loop would go on to the stop that has just become current and
      // paint it in the same call.
      return;
    }
  }
};
REFLECT(PathExample, ui::Window, Stops, Painted, Most, Paint)

}  // namespace
}  // namespace gallery
