/*
 * Builds sample models for event windows out of fixed data: constructors fill the collections, and
 * click methods then change a few numbers and flags. Values that depend on others, such as whether
 * a reward can be taken or who stands where, are not kept up by themselves; Update, Light and Rank
 * recompute them, so they have to run after their inputs change. Flaps and priced things are
 * clicked on their own and write back into numbers of the window that made them, through pointers
 * or references, so they must not be clicked once that window is gone.
 */
#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/time.h"
#include "game/binding/context.h"
#include "game/ui/windows/window.h"

// The pages of the ten events, each with a model that changes under one's fingers: "Paint" brings what a picture
// brings there. Gallery/Families opens them. A real window has the same members, and its run as Event.
namespace gallery {
namespace {

struct RunExample : Context {
  std::int64_t EndTime;
  // The end is fixed once, in seconds, when the model is made: 30 hours add 108000 to the present
  // UTC time.
  explicit RunExample(int hours) : EndTime(static_cast<std::int64_t>(Time::Utc()) + hours * 3600) {}
};
REFLECT(RunExample, Context, EndTime)

struct EventPageExample : ui::Window {
  std::shared_ptr<RunExample> Event;
  EventPageExample(std::string view, int hours)
      : Window("Gallery/EventPages/" + std::move(view)), Event(std::make_shared<RunExample>(hours)) {}
};
REFLECT(EventPageExample, ui::Window, Event)

struct PresentExample : Context {
  std::string Icon, Text;
  Property<bool> IsTaken;
  PresentExample(const std::string& icon, std::string text) : Icon("Icons/" + icon), Text(std::move(text)) {}
};
REFLECT(PresentExample, Context, Icon, Text, IsTaken)

using Presents = std::vector<std::pair<const char*, const char*>>;
void Fill(Collection<PresentExample>& list, const Presents& presents) {
  for (auto& [icon, text] : presents) list.Add(std::make_shared<PresentExample>(icon, text));
}

// ---- Lantern Season ----

struct LanternExample : Context {
  std::string Icon, Amount;
  Property<bool> IsAchieved, IsAvailable, IsTaken, IsLocked;
  LanternExample(const std::string& icon, std::string amount) : Icon("Icons/" + icon), Amount(std::move(amount)) {}
  // IsAvailable is stored rather than computed on reading, so this has to run after a change to
  // any of the three flags it is made from.
  void Update() { IsAvailable = IsAchieved && !IsTaken && !IsLocked; }
  // A click on a reward that is locked, taken or not yet reached changes nothing. After a
  // successful one Update clears IsAvailable, so the same reward cannot be taken twice.
  void OnClick() {
    if (IsAvailable) IsTaken = true;
    Update();
  }
};
REFLECT(LanternExample, Context, Icon, Amount, IsAchieved, IsAvailable, IsTaken, IsLocked, OnClick)

struct LevelExample : Context {
  int Number;
  Property<float> Light;
  Property<bool> IsPurchasable;
  std::shared_ptr<LanternExample> PremiumReward, FreeReward;
  explicit LevelExample(int number) : Number(number) {}
};
REFLECT(LevelExample, Context, Number, Light, IsPurchasable, PremiumReward, FreeReward)

struct LanternSeasonExample : EventPageExample {
  Property<std::string> Experience;
  Property<std::optional<Vec2>> Place;
  Property<bool> IsActivated;
  Collection<LevelExample> Levels;
  LanternSeasonExample() : EventPageExample("LanternSeason", 414) {
    const char* presents[][4] = {{"gold", "40", "star", "2"},     {"energy", "20", "bomb", "2"},
                                 {"frame", "", "frame", ""},      {"search", "2", "gold", "300"},
                                 {"gold", "80", "hanger", ""},    {"bucket", "1", "energy", "80"},
                                 {"lantern", "1", "gold", "500"}, {"energy", "30", "brush", "5"},
                                 {"gold", "120", "frame", ""},    {"frame", "", "gift", ""}};
    for (auto& [icon, text, goldIcon, goldText] : presents) {
      // The number is read before the level is added, so the levels count from 1 while their
      // indices count from 0.
      auto level = std::make_shared<LevelExample>(Levels.Count() + 1);
      level->FreeReward = std::make_shared<LanternExample>(icon, text);
      level->PremiumReward = std::make_shared<LanternExample>(goldIcon, goldText);
      Levels.Add(level);
    }
    // These flags must be set before Light runs, because Light works out IsAvailable from them;
    // set afterwards, the two rewards would still be offered.
    for (int i = 0; i < 2; ++i) Levels[i]->FreeReward->IsTaken = true;
    Light();
  }
  void OnPlayButtonClick() {
    lanterns += 4;
    Light();
  }
  void OnActivateButtonClick() {
    IsActivated = true;
    Light();
  }

private:
  int lanterns = 27;
  // Spreads the lanterns over the levels in order. With 27 the text is "3/8", the first three
  // levels are full, the fourth has (27 - 24) / 8 = .375 and the later ones 0. One more play makes
  // 31, so "7/8" and .875; the next makes 35, which fills the fourth level and leaves 3/8 for the
  // fifth.
  void Light() {  // eight for each level
    Experience = Format("{0}/8", lanterns % 8);
    for (int i = 0; i < Levels.Count(); ++i) {
      auto level = Levels[i];
      // Without the clamp a level far behind would get more than 1 and one far ahead a negative
      // light.
      level->Light = std::clamp(static_cast<float>(lanterns - i * 8) / 8, 0.f, 1.f);
      for (auto& reward : {level->FreeReward, level->PremiumReward}) reward->IsAchieved = level->Light >= 1;
      // Only the premium reward depends on activation. Both flags are set before the Update calls
      // below, which read them.
      level->PremiumReward->IsLocked = !IsActivated;
      level->FreeReward->Update();
      level->PremiumReward->Update();
    }
  }
};
REFLECT(LanternSeasonExample, EventPageExample, Experience, Place, IsActivated, Levels, OnPlayButtonClick,
        OnActivateButtonClick)

// ---- Left Luggage ----

struct FlapExample : PresentExample {
  Property<bool> IsTorn;
  std::function<void()> torn;
  using PresentExample::PresentExample;
  void OnClick() {
    // The score is paid only on the first tear, so IsTorn is looked at before it is set. The
    // callback must have been filled in, as Hang does; calling an empty one throws.
    if (!IsTorn) torn();
    IsTorn = true;
  }
};
REFLECT(FlapExample, PresentExample, IsTorn, OnClick)

struct LabelExample : Context {
  Collection<FlapExample> Flaps;
};
REFLECT(LabelExample, Context, Flaps)

struct LeftLuggageExample : EventPageExample {
  Property<int> Labels{3}, Parlour{192}, Garden{140}, Most{310};
  Collection<LabelExample> Line;
  LeftLuggageExample() : EventPageExample("LeftLuggage", 123) {
    for (int i = 0; i < 6; ++i) Hang();
    // The flags are set directly and not through OnClick, so the labels already torn at the start
    // add nothing to the starting scores.
    for (int i = 0; i < 3; ++i)
      for (auto flap : Line[i]->Flaps) flap->IsTorn = true;
  }
  // Takes the label at the front away and hangs a new one at the back, so the line keeps its six
  // labels.
  void Paint() {
    Labels += 1;
    Line.Remove(0);
    Hang();
  }

private:
  // The position of a flap decides what it pays: the first gives 15 to Parlour, the second 5 to
  // Garden, the third has a null score and pays nothing.
  void Hang() {
    auto label = std::make_shared<LabelExample>();
    Property<int>* scores[] = {&Parlour, &Garden, nullptr};
    for (auto& [icon, text] : Presents{{"sofa", "+15"}, {"flower", "+5"}, {"glove", "1"}}) {
      auto flap = std::make_shared<FlapExample>(icon, text);
      // Both captures are worked out before the flap is added, so Count() is still this flap's own
      // index. The score pointer leads to a member of this window.
      flap->torn = [this, score = scores[label->Flaps.Count()], by = label->Flaps.Count() ? 5 : 15] {
        // Most is the ceiling for either score: from 192, seven sofas bring Parlour to 297, and
        // the eighth stops at 310 instead of 312.
        if (score) *score = std::min(Most.Value(), *score + by);
      };
      label->Flaps.Add(flap);
    }
    Line.Add(label);
  }
};
REFLECT(LeftLuggageExample, EventPageExample, Labels, Parlour, Garden, Most, Line, Paint)

// ---- The Long Fence ----

struct BoardExample : Context {
  std::string Head, Name;
  bool IsOwn;
  Property<std::string> Prize;
  Property<int> Place, Score;
  Property<float> Share;
  BoardExample(const std::string& who, std::string name, int score, bool isOwn)
      : Head("Heads/" + who), Name(std::move(name)), IsOwn(isOwn), Score(score) {}
};
REFLECT(BoardExample, Context, Head, Name, IsOwn, Prize, Place, Score, Share)

struct LongFenceExample : EventPageExample {
  Property<int> Posts{297}, Cows{3};
  Property<float> Way{.56f};
  Collection<BoardExample> Boards;
  LongFenceExample() : EventPageExample("LongFence", 30) {
    const std::tuple<const char*, const char*, int> others[] = {{"Jo", "Jo", 412},
                                                                {"Odile", "Mrs. Curtain", 388},
                                                                {"Ott", "Baron Teapot", 351},
                                                                {"Mira", "Mira", 297},
                                                                {"Tobi", "Pavel P.", 263},
                                                                {"Bibi", "Margit", 240},
                                                                {"Ploom", "Second Coat", 221},
                                                                {"Lund", "Lena", 198},
                                                                {"Ina", "Ina", 198},
                                                                {"Ona", "Ona", 176},
                                                                {"Emil", "Linnea", 150},
                                                                {"Wanda", "Ott junior", 149}};
    // The rows must stand in descending order of score, since Rank numbers them as they come. The
    // string_view compares the letters; comparing the bare pointers would not.
    for (auto& [who, name, score] : others)
      Boards.Add(std::make_shared<BoardExample>(who, name, score, std::string_view(who) == "Mira"));
    Rank();
  }
  // Adds 40 posts and moves the player's board up past each lower score. From 297 the first call
  // gives 337 and no move, as 351 is next; the second gives 377, passes one board and adds one to
  // Cows; the third gives 417, passes two and leads.
  void Paint() {
    Posts += 40;
    Way = std::min(1.f, Way + .05f);
    // The search has no end check: it relies on one board being marked as the player's own.
    int at = 0;
    while (!Boards[at]->IsOwn) ++at;
    auto own = Boards[at];
    own->Score = Posts;
    // The comparison is strict, so on equal scores the player stays below the other.
    int to = at;
    while (to > 0 && Boards[to - 1]->Score < own->Score) --to;
    if (to != at) {
      // The local pointer keeps the board alive between the two calls. Since `to` is smaller than
      // `at`, taking the board out does not shift the place where it goes back in.
      Boards.Remove(at);
      Boards.Insert(to, own);
      Cows += at - to;
    }
    Rank();
  }

private:
  // Places follow the order of the list alone, so equal scores get different places: the two
  // boards with 198 start as 8 and 9.
  void Rank() {
    static constexpr const char* prizes[] = {"post-gold", "post-silver", "post-bronze", "splinter"};
    for (int i = 0; i < Boards.Count(); ++i) {
      Boards[i]->Place = i + 1;
      // Shares are measured against the leader, who has 1; 297 against 412 gives about .72. The
      // first score must not be 0.
      Boards[i]->Share = static_cast<float>(Boards[i]->Score) / static_cast<float>(Boards[0]->Score);
      // Places 1 to 3 have prizes of their own, 4 to 10 share the last one, and from 11 on there
      // is none.
      Boards[i]->Prize = i < 10 ? std::string("LongFence/") + prizes[std::min(i, 3)] : "";
    }
  }
};
REFLECT(LongFenceExample, EventPageExample, Posts, Cows, Way, Boards, Paint)

// ---- things with a price ----

struct ThingExample : Context {
  std::string Thing, Picture;
  int Price;
  Property<bool> IsNew, IsReady, IsTaken;
  // Refers to the number of the window itself, so a purchase lowers what that window shows.
  Property<int>& money;
  ThingExample(std::string thing, int price, Property<int>& money)
      : Thing(std::move(thing)), Price(price), money(money) {}
  // Compares the price with the money itself rather than trusting IsReady, which Light computes
  // separately.
  void OnClick() {
    if (IsTaken || money < Price) return;
    money -= Price;
    IsNew = IsReady = false;
    IsTaken = true;
  }
};
REFLECT(ThingExample, Context, Thing, Picture, Price, IsNew, IsReady, IsTaken, OnClick)

// ---- Nearly ----

struct HungExample : Context {
  std::string Picture;
  Property<bool> IsHung, IsNew;
  explicit HungExample(std::string picture) : Picture(std::move(picture)) {}
  void OnClick() { IsNew = false; }
};
REFLECT(HungExample, Context, Picture, IsHung, IsNew, OnClick)

constexpr const char* pictures[] = {"Gallery/Pictures/TwoBirdsOneOpinion", "Gallery/Pictures/CoatWithTheGoodPockets",
                                    "Gallery/Pictures/DancingShoes",       "Gallery/Pictures/HareInAHeadscarf",
                                    "Gallery/Pictures/MendingTheMoon",     "Gallery/Pictures/OctopusLayingTable"};

struct NearlyExample : EventPageExample {
  Property<int> Looks{1265}, Rate{14};
  Collection<HungExample> Pictures;
  Collection<ThingExample> Prizes;
  NearlyExample() : EventPageExample("Nearly", 77) {
    for (int i = 0; i < 12; ++i) {
      // There are six pictures for twelve places, so each comes twice; the first eight hang from
      // the start.
      Pictures.Add(std::make_shared<HungExample>(pictures[i % 6]));
      Pictures[i]->IsHung = i < 8;
    }
    const std::pair<const char*, int> prizes[] = {
        {"Plinth", 400}, {"Rope", 1000}, {"Catalogue", 1900}, {"Spotlight", 3000}};
    for (auto& [thing, price] : prizes)
      Prizes.Add(std::make_shared<ThingExample>(std::string("Items/Nearly") + thing, price, Looks));
    // This one counts as taken without being paid for. It is marked before Light, which would
    // otherwise call it ready.
    Prizes[0]->IsTaken = true;
    Light();
  }
  void Invite() {
    Looks += 200;
    Light();
  }
  // Hangs the first picture that is not up yet and marks it as new. Four crates fill the wall and
  // raise Rate from 14 to 22; after that a call changes nothing.
  void OpenCrate() {
    for (auto picture : Pictures)
      if (!picture->IsHung) {
        picture->IsHung = picture->IsNew = true;
        Rate += 2;
        return;
      }
  }

private:
  // With 1265 looks only the prize for 1000 is ready at first; four invitations make 2065 and
  // bring in the one for 1900.
  void Light() {
    for (auto prize : Prizes) prize->IsReady = !prize->IsTaken && Looks >= prize->Price;
  }
};
REFLECT(NearlyExample, EventPageExample, Looks, Rate, Pictures, Prizes, Invite, OpenCrate)

}  // namespace
}  // namespace gallery
