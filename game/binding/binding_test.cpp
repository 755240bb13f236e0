/*
 * Checks models on their own first, then together with views built from markup. Party and Guest
 * offer a sample of each kind of member that a path can lead to, and small views such as Follower
 * and Answer write down what they are told to show. The expected strings therefore fix the number
 * and the order of the notifications as well as the values. Changes reach the views through the
 * party that the fixture makes anew for each test.
 */
#include "game/binding/binding.h"

#include "game/binding/testing.h"
#include "game/binding/values/boolean_binding.h"

namespace binding {
namespace {

enum class Mood { Calm, Merry };
REFLECT_ENUM(Mood, Calm, Merry)

struct Prize {
  int Amount = 7;
};
REFLECT(Prize, void, Amount)

struct Guest : Context {
  Property<std::string> Name;
  Guest(std::string name = {}) : Name(std::move(name)) {}
};
REFLECT(Guest, Context, Name)

struct Party : Context {
  Property<int> Count;
  FloatProperty Heat;
  Property<Mood> Mood;
  std::string Title = "Feast";
  Prize First;
  std::shared_ptr<Prize> Second = std::make_shared<Prize>(Prize{8});
  Collection<Guest> Guests;
  VariableContext<Guest> Host;
  VariableContext<Party> Next;
  int rung = 0;
  // Takes no argument and so can serve as a command, unlike Add below.
  void Ring() { ++rung; }
  void Add(int by) { Count += by; }
};
REFLECT(Party, Context, Count, Heat, Mood, Title, First, Second, Guests, Host, Next, Ring, Add)

// Writes down each text that it is to show.
struct Follower : Binding {
  // Gathers one word for each call of OnChange, with "-" where the path leads to nothing, so that
  // needless calls show up as well.
  std::string said;
  // Shared by all followers, so calls can still be counted when the views themselves are gone.
  static inline int calls = 0;

protected:
  std::shared_ptr<AnyProperty> property;
  void Bind() override { Follow(property = FindProperty(Path)); }
  void Unbind() override {
    Binding::Unbind();
    property = nullptr;
  }
  void OnChange() override {
    ++calls;
    said += (property ? property->GetStringValue() : "-") + " ";
  }
};
REFLECT(Follower, Binding)

struct Ringer : CommandBinding {
  void Press() { Invoke(); }
};
REFLECT(Ringer, CommandBinding)

struct Answer : BooleanBinding {
  std::string said;
  void ApplyNewValue(bool value) override { said += value ? "yes " : "no "; }
};
REFLECT(Answer, BooleanBinding)

struct Failing : Binding {
  // Throws on each showing, and so once for every time it is bound.
  void OnChange() override { throw std::runtime_error("a view fails"); }
};
REFLECT(Failing, Binding)

struct Models : ViewTest {
  std::shared_ptr<Party> party = std::make_shared<Party>();
  // Asks without a binding, hence the null; "-" means that no property was found.
  std::string Text(std::string_view path) {
    auto found = party->FindProperty(path, nullptr);
    return found ? found->GetStringValue() : "-";
  }
};

}  // namespace

TEST_F(Models, TellOfRealChangesOnly) {
  std::string said;
  auto count = party->Count.OnChange.Subscribe([&] {
    said += party->Count.GetStringValue() + " ";
    // Were this taken, the listener would call itself again and 99 would show up in the text.
    party->Count = 99;  // from inside: dropped
  });
  auto heat = party->Heat.OnChange.Subscribe([&] { said += "heat "; });
  // Equal to the value it starts with, so nobody is told. 3 and then 3 + 2 = 5 follow, and text
  // that is no number sets 0, which is again a change.
  party->Count = 0;
  party->Count = 3;
  party->Count += 2;
  party->Count.SetStringValue("nonsense");
  // Too small a step from 0 to be told; the .0002 after it is large enough, so "heat" appears
  // once.
  party->Heat = .00005f;
  party->Heat = .0002f;
  EXPECT_EQ(said, "3 5 0 heat ");
  EXPECT_EQ(party->Count, 0);

  party->Mood = Mood::Merry;
  EXPECT_EQ(party->Mood.GetStringValue(), "Merry");
  // An enum is read as its name but isn't set by it: the text leaves it at 0, which is Calm.
  party->Mood.SetStringValue("Merry");
  EXPECT_EQ(party->Mood.Value(), Mood::Calm);
  party->Guests.ItemsCount.SetStringValue("4");  // only its owner writes it
  EXPECT_EQ(party->Guests.ItemsCount, 0);
}

TEST_F(Models, AreFoundByPath) {
  party->Guests.SetItems({std::make_shared<Guest>("Ann"), std::make_shared<Guest>("Bo")});
  party->Guests.SelectItem(1);
  party->Next = std::make_shared<Party>();
  party->Next->Title = "Nap";
  // The later rows lead nowhere: an index out of range or below zero, a whole item instead of a
  // property of it, a null host, a name in the wrong case, a step beyond a plain value, and paths
  // without any name. Each must answer null rather than throw.
  for (auto [path, text] : {std::pair("Count", "0"),
                            {"Title", "Feast"},
                            {"First.Amount", "7"},
                            {"Second.Amount", "8"},
                            {"Guests.ItemsCount", "2"},
                            {"Guests.0.Name", "Ann"},
                            {"Guests.SelectedItem.Name", "Bo"},
                            {"Next.Title", "Nap"},
                            {"Next.Guests.HasItems", "False"},
                            {"Guests.5.Name", "-"},
                            {"Guests.-1.Name", "-"},
                            {"Guests.0", "-"},
                            {"Host.Name", "-"},
                            {"count", "-"},
                            {"Count.More", "-"},
                            {"Nothing.At.All", "-"},
                            {"", "-"},
                            {".", "-"}})
    EXPECT_EQ(Text(path), text) << path;

  // The property itself is handed out and no copy, so the addresses agree. A different type isn't
  // converted but answers null.
  EXPECT_EQ(party->FindProperty<int>("Count", nullptr).get(), &party->Count);
  EXPECT_EQ(party->FindProperty<float>("Count", nullptr), nullptr);
  // Title is a plain string in the party, yet it can be asked for as a property.
  EXPECT_EQ(party->FindProperty<std::string>("Title", nullptr)->Value(), "Feast");
  EXPECT_EQ(party->FindCollection("Next.Guests", nullptr).get(), &party->Next->Guests);
  // A context held by another is found as a property, too, whether or not there is anything in it.
  EXPECT_TRUE(party->FindProperty("Host", nullptr)->IsNull());
  EXPECT_FALSE(party->FindProperty("Next", nullptr)->IsNull());
}

TEST_F(Models, KeepWhatTheyHoldWhileSomebodyAsks) {
  auto name = [] {
    auto party = std::make_shared<Party>();
    party->Host = std::make_shared<Guest>("Ann");
    // The only pointer to the party ends with this lambda, so the property found must itself keep
    // alive what it reads from.
    return party->FindProperty("Host.Name", nullptr);
  }();
  EXPECT_EQ(name->GetStringValue(), "Ann");
}

// Each listener drops the last pointer to the model that is calling it. The model must survive
// until it has finished telling, and the subscriptions, which outlive it, must bear that it is
// gone.
TEST_F(Models, MayEndWhileTheyTell) {
  std::vector<Subscription> heard;
  heard.push_back(party->Count.OnChange.Subscribe([&] { party = nullptr; }));
  party->Count = 1;
  EXPECT_FALSE(party);
  party = std::make_shared<Party>();
  heard.push_back(party->Host.OnChange.Subscribe([&] { party = nullptr; }));
  party->Host = std::make_shared<Guest>("Ann");
  EXPECT_FALSE(party);

  // Takes whatever arguments an event passes, so one listener fits all of the events below.
  auto end = [&](auto&&...) { party = nullptr; };
  // Each case destroys its party, so the next one starts with a fresh party that has a single
  // guest.
  auto fill = [&]() -> Collection<Guest>& {
    party = std::make_shared<Party>();
    party->Guests.Add(std::make_shared<Guest>("Ann"));
    return party->Guests;
  };
  heard.push_back(fill().SelectedIndex.OnChange.Subscribe(end));
  party->Guests.SelectItem(0);
  EXPECT_FALSE(party);
  heard.push_back(fill().ItemsCount.OnChange.Subscribe(end));
  party->Guests.Remove(0);
  EXPECT_FALSE(party);
  heard.push_back(fill().OnItemsClear.Subscribe(end));
  party->Guests.Clear();
  EXPECT_FALSE(party);
}

TEST_F(Models, ListsTellBeforeTheyChangeAndKeepTheSelectedPlace) {
  Collection<Guest> guests(true);
  std::string said;
  // Writes the index and the count at the time of the call. The count is still the old one, as in
  // "+0/0" for the first guest, because the list tells before it inserts.
  auto insert = guests.OnItemInsert.Subscribe(
      [&](int at, const auto&) { said += "+" + std::to_string(at) + "/" + std::to_string(guests.ItemsCount) + " "; });
  // Reads the guest at the index, which works only because the list tells before it removes.
  auto remove = guests.OnItemRemove.Subscribe([&](int at) { said += "-" + guests[at]->Name.Value() + " "; });
  auto clear = guests.OnItemsClear.Subscribe([&] { said += "clear" + std::to_string(guests.Count()) + " "; });
  auto select = guests.OnSelectionChange.Subscribe(
      [&] { said += "[" + (guests.Selected() ? guests.Selected()->Name.Value() : "") + "] "; });
  // An index past the end is brought back to the end, here 0. This list also selects its first
  // guest by itself, hence "[a]".
  guests.Insert(99, std::make_shared<Guest>("a"));
  guests.Add(std::make_shared<Guest>("b"));
  guests.Add(std::make_shared<Guest>("c"));
  guests.SelectItem(1);
  // The selection stays at place 1, where c has moved up. When c goes as well, place 1 no longer
  // exists and the selection falls back to a.
  guests.Remove(1);
  EXPECT_TRUE(guests.LastItemSelected);
  guests.Remove(1);
  // There is no such place: nothing happens and nothing is told.
  guests.Remove(7);
  guests.Clear();
  EXPECT_EQ(said, "+0/0 [a] +1/1 +2/2 [b] -b [c] -c [a] clear1 [] ");
  EXPECT_FALSE(guests.HasItems || guests.HasSelection || guests.FirstItemSelected);
}

TEST_F(Models, ViewsFollowWhatIsReplacedOnTheirWay) {
  // Three ways for a path to change its target: a replaced context, a list that is filled later,
  // and a selection inside a context that doesn't exist yet.
  Node& view = Show(party, R"(<Object Name="Host"><Follower Path="Host.Name"/></Object>
                              <Object Name="Third"><Follower Path="Guests.2.Name"/></Object>
                              <Object Name="Chosen"><Follower Path="Next.Guests.SelectedItem.Name"/></Object>)");
  auto said = [&](const char* name) { return std::exchange(view.Find(name)->Get<Follower>()->said, ""); };
  // Each view shows itself once on binding, even with nothing at the end of its path.
  EXPECT_EQ(said("Host") + said("Third") + said("Chosen"), "- - - ");

  auto ann = std::make_shared<Guest>("Ann"), bo = std::make_shared<Guest>("Bo");
  party->Host = ann;
  // The same guest again is no change and must add nothing to the text.
  party->Host = ann;
  ann->Name = "Anna";
  party->Host = bo;
  // The view has moved on to Bo, so its subscription to Ann has to be gone.
  ann->Name = "nobody looks";
  EXPECT_EQ(said("Host"), "Ann Anna Bo ");

  party->Guests.SetItems({ann, ann, bo});
  // Only the end is checked: how often a view shows itself while a list is being filled is left
  // open.
  EXPECT_TRUE(said("Third").ends_with("Bo "));

  party->Next = std::make_shared<Party>();
  party->Next->Guests.SetItems({ann, bo});
  party->Next->Guests.SelectItem(1);
  EXPECT_TRUE(said("Chosen").ends_with("Bo "));

  // What has been destroyed is neither called nor kept.
  view.DestroyNow();
  // From here on each link of the old paths is changed once; a single call would mean that a
  // destroyed view is still subscribed.
  int before = Follower::calls;
  party->Host = ann;
  bo->Name = "x";
  party->Next = nullptr;
  EXPECT_EQ(Follower::calls, before);
}

TEST_F(Models, OneFailingViewLeavesTheOthersInPeace) {
  // Expected twice, since the failing view binds in Show and again in SetContext.
  ExpectLog("a view fails");
  ExpectLog("a view fails");
  Node& view = Show(party, R"(<Object Name="Bad"><Failing/></Object>
                              <Object Name="Good"><Follower Path="Host.Name"/></Object>)");
  auto* context = view.Add<ItemDataContext>();
  context->SetContext(party);
  party->Host = std::make_shared<Guest>("Ann");
  // The good view stands after the bad one and is still served each time: once on binding, once on
  // binding anew and once for the new host.
  EXPECT_EQ(view.Find("Good")->Get<Follower>()->said, "- - Ann ");
}

TEST_F(Models, PathsStandBeforePathsUpToTheModel) {
  party->Next = std::make_shared<Party>();
  party->Next->Host = std::make_shared<Guest>("Ann");
  // The two master paths and the view's own add up to "Next.Host.Name".
  Node& view = Show(party, R"(
      <Object Name="Outer"> <MasterPath Path="Next"/>
        <Object Name="Inner"> <MasterPath Path="Host"/> <Follower Path="Name"/> </Object>
      </Object>)");
  EXPECT_EQ(view.Find("Outer/Inner")->Get<Follower>()->said, "Ann ");
  Node& beside = Show(party, R"(<MasterPath Path="Next"/> <Object Name="Plain"> <Follower Path="Title"/> </Object>)");
  EXPECT_EQ(beside.Find("Plain")->Get<Follower>()->said, "Feast ");  // one beside the model is none
}

TEST_F(Models, HiddenViewsBindWhenTheyAreFirstSeen) {
  Node& view = Show(party, R"(<Object Name="Late" Active="false"><Follower Path="Title"/></Object>)");
  auto* late = view.Find("Late")->Get<Follower>();
  // Not even "-" is written: a view in an inactive object hasn't been bound at all.
  EXPECT_EQ(late->said, "");
  view.Find("Late")->SetActive(true);
  Step();
  // Hiding and showing again doesn't bind a second time, so the text has "Feast" only once.
  view.Find("Late")->SetActive(false);
  view.Find("Late")->SetActive(true);
  Step();
  EXPECT_EQ(late->said, "Feast ");
}

TEST_F(Models, ObeyCommands) {
  Node& view = Show(party, R"(<Ringer Path="Ring"/> <Object Name="None"><Ringer Path="Nothing"/></Object>)");
  view.Get<Ringer>()->Press();
  // A path without a command makes the button do nothing, and no message is expected for it.
  view.Find("None")->Get<Ringer>()->Press();
  EXPECT_EQ(party->rung, 1);
  // Add needs a number that a button can't give, so it isn't accepted as a command, and the log
  // says so.
  ExpectLog("Failed to find command Add");
  Show(party, R"(<Ringer Path="Add"/>)");
}

TEST_F(Models, AnswerYesOrNo) {
  party->Count = 3;
  party->Mood = Mood::Merry;
  // Each row is a question in the form of attributes and the one answer it should give. A missing
  // value is greater than -1, the enum is compared by its numbers, where Merry is 1, and an
  // expression that asks for a missing value answers no.
  for (auto [question, answer] :
       {std::pair(R"(Path="Guests.HasItems")", "no "),
        {R"(Path="Guests.HasItems" Invert="true")", "yes "},
        {R"(Path="Count")", "no "},  // a number is no flag
        {R"(Path="Nothing" DefaultValue="true")", "yes "},
        {R"(Path="Count" CheckType="GREATER_THAN_REFERENCE" Reference="2")", "yes "},
        {R"(Path="Nothing" CheckType="GREATER_THAN_REFERENCE" Reference="-1")", "yes "},
        {R"(Path="Title" CheckType="EMPTY")", "no "},
        {R"(Path="Title" CheckType="EQUAL_TO_STRING" StringReference="Feast")", "yes "},
        {R"(Path="Mood" CheckType="ENUM" EnumValues="0 1")", "yes "},
        {R"(Path="Host" CheckType="NULL")", "yes "},
        {R"(Path="Count == 3 &amp;&amp; !Guests.HasItems" EvaluateExpression="true")", "yes "},
        {R"(Path="Count > Nothing.Here" EvaluateExpression="true")", "no "}}) {
    Node& view = Show(party, "<Answer " + std::string(question) + "/>");
    EXPECT_EQ(view.Get<Answer>()->said, answer) << question;
  }
  // An expression that breaks off is logged and answers no, instead of failing the view.
  ExpectLog("An operation lacks a value");
  EXPECT_EQ(Show(party, R"(<Answer Path="Count &amp;&amp;" EvaluateExpression="true"/>)").Get<Answer>()->said, "no ");
}

TEST_F(Models, AnswerAgainOnlyWhenTheAnswerChanges) {
  Node& view = Show(party, R"(<Answer Path="Count > 1 || Host.Name" EvaluateExpression="true"/>
                              <Object Name="Host"><Answer Path="Host" CheckType="NULL"/></Object>)");
  // Ends at 4, which is why the answer turns to yes as soon as the host has a name.
  for (int count : {1, 2, 3, 0, 4}) party->Count = count;
  EXPECT_EQ(view.Get<Answer>()->said, "no ");  // the host has no name yet, so nobody can tell
  party->Host = std::make_shared<Guest>("0");
  // The name "0" counts as no, so the number decides: 1 gives no, 2 yes, 3 yes again and so
  // nothing new, 0 no and 4 yes.
  for (int count : {1, 2, 3, 0, 4}) party->Count = count;
  EXPECT_EQ(view.Get<Answer>()->said, "no yes no yes no yes ");
  EXPECT_EQ(view.Find("Host")->Get<Answer>()->said, "yes no ");
}

}  // namespace binding
