/*
 * Tests the economy through definitions written as JSON: restrictions, values, resources, rewards,
 * the generator, buffs, variables, cooldowns, purchases and levels. A TestEconomy sets up the
 * state that the services reached by Get work on, and its Restart stands for closing and opening
 * the game. Times are tested by moving the stored stamps back, not by waiting. Where reports
 * matter, EventWatch takes the place of the analytics providers, and ExpectLog has to come before
 * the call that logs.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/settings.h"
#include "game/analytics/resources.h"
#include "game/model/economy/buffs.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/economy/generator.h"
#include "game/model/economy/purchases.h"
#include "game/model/levels.h"
#include "game/model/testing.h"
#include "game/model/values.h"
#include "game/model/variables.h"

namespace model {
namespace {

using enum ResourceType;
constexpr auto NoReason = ResourceChangedReason::None;

// Keeps what is reported in static lists, as the controller takes ownership of the provider and
// the tests still have to read them. Making a new one clears both lists, so each Start begins with
// nothing recorded.
struct EventWatch : analytics::IAnalyticsProvider {
  struct Sent {
    std::string id;
    OrderedMap<std::string, std::string> params;
  };
  inline static std::vector<Sent> events;
  inline static std::vector<analytics::Attribution> attributed;
  EventWatch() {
    events.clear();
    attributed.clear();
  }
  void Attribute(const analytics::Attribution& attribution, const analytics::EventParams&) override {
    attributed.push_back(attribution);
  }
  void SendEvent(const std::string& id, const analytics::EventParams& params) override {
    auto& sent = events.emplace_back(id);
    // Values are kept as text, which is why the tests compare amounts with strings such as "10".
    for (auto& [name, value] : params) sent.params.emplace_back(name, analytics::TextOf(value));
  }
  static void Start() {
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<EventWatch>());
    analytics::AnalyticsController::SetProviders(std::move(providers));
  }
};

// Has no fields, so without the common parameters there is nothing in the report but its id.
struct BareEvent {};
REFLECT(BareEvent, void)

TEST(Restrictions, CombineAndAskTheGame) {
  TestEconomy economy(R"({"Resources": {"Resources": [{"Type": 1, "StartAmount": 10}]}})");
  auto passes = [](std::string_view json) { return IsPasses(Read<RestrictionDef>(json)); };
  const std::string yes = R"({"$Type": "AlwaysRestrictionDef"})", no = R"({"$Type": "NeverRestrictionDef"})",
                    fails = R"({"$Type": "ResourceRestrictionDef", "ResourceType": "Token"})";  // would throw
  // The And stops at its first refusal and the Or at its first success, or the part that throws
  // would be reached. An empty And passes, an empty Or does not, and null means no restriction.
  // Both ends of a time range belong to it: the test's clock reads 1768471200, so a range of just
  // that second passes and one that starts a second later fails.
  struct {
    std::string json;
    bool passes;
  } cases[] = {
      {R"({"$Type": "AndRestrictionDef", "Restrictions": []})", true},
      {R"({"$Type": "OrRestrictionDef", "Restrictions": []})", false},
      {R"({"Restrictions": [)" + no + "," + fails + R"(], "$Type": "AndRestrictionDef"})", false},
      {R"({"Restrictions": [)" + yes + "," + fails + R"(], "$Type": "OrRestrictionDef"})", true},
      {R"({"$Type": "NotRestrictionDef", "Restriction": )" + yes + "}", false},
      {"null", true},
      {R"({"$Type": "ResourceRestrictionDef", "ResourceType": "Gold", "RequiredAmount": 10})", true},
      {R"({"$Type": "ResourceRestrictionDef", "ResourceType": 1, "RequiredAmount": 11})", false},
      {R"({"$Type": "ResourceEqualityRestrictionDef", "ResourceType": 1, "Operator": "LessOrEquals", "Amount": 9})",
       false},
      {R"({"$Type": "TimeRangeRestrictionDef", "Start": 1768471200, "End": 1768471200})", true},
      {R"({"$Type": "TimeRangeRestrictionDef", "Start": 1768471201, "End": 1768471300})", false},
  };
  for (auto& [json, expected] : cases) EXPECT_EQ(passes(json), expected) << json;
  // Names of kinds are matched by case, and an unknown one throws instead of passing or refusing
  // quietly.
  EXPECT_THROW(passes(R"({"$Type": "alwaysRestrictionDef"})"), std::runtime_error);
}

TEST(Values, AreConstantsOrWorkedOut) {
  auto number = [](std::string_view json) { return Read(Read<IntDef>(json)); };
  auto text = [](std::string_view json) { return Read(Read<StringDef>(json)); };
  EXPECT_EQ(number("5"), 5);
  EXPECT_EQ(number("null"), 0);
  // A part that is left out counts as 0, so 3 and no second value make 3.
  EXPECT_EQ(number(R"({"$Type": "SumIntDef", "Value1": 3})"), 3);
  EXPECT_EQ(number(R"({"$Type": "ConditionalIntDef", "Condition": {"$Type": "NeverRestrictionDef"}, "False": 7})"), 7);
  // A number in quotes is not converted but refused.
  EXPECT_THROW(number("\"5\""), std::runtime_error);
  EXPECT_EQ(text(R"({"$Type": "FormattedStringDef", "Format": "{0} of {1}", "Params": ["3", "10"]})"), "3 of 10");
  // With a single option the random choice is certain; with none the result is empty text, not an
  // error.
  EXPECT_EQ(text(R"({"$Type": "RandomStringDef", "Options": ["a"]})"), "a");
  EXPECT_EQ(text(R"({"$Type": "RandomStringDef"})"), "");
}

TEST(Resources, KeepToTheirCapacity) {
  TestEconomy economy;
  EventWatch::Start();
  auto& resources = economy.Resources();
  std::vector<int> added;
  auto listening = resources.ResourceAdded.Subscribe([&](ResourceType, int amount) { added.push_back(amount); });

  resources.Add(Energy, 90, NoReason);
  // Add returns what found no room. The capacity is 100, so of 30 on top of 90 only 10 go in and
  // 20 come back.
  EXPECT_EQ(resources.Add(Energy, 30, ResourceChangedReason::LevelCompleted), 20);
  EXPECT_EQ(resources.Add(Energy, 5, ResourceChangedReason::LevelCompleted), 5);  // no room: nothing happens
  // Listeners hear what really went in, 90 and 10, not what was asked for, and nothing at all when
  // there was no room.
  EXPECT_EQ(added, (std::vector{90, 10}));
  // One report for three calls: the first had no reason to report, and the last added nothing.
  ASSERT_EQ(EventWatch::events.size(), 1u);
  EXPECT_EQ(*EventWatch::events[0].params.Find("Amount"), "10");
  EXPECT_EQ(*EventWatch::events[0].params.Find("Reason"), "LevelCompleted");
  EXPECT_EQ(*EventWatch::events[0].params.Find("EnergyAmount"), "100");
  EXPECT_TRUE(resources.IsFull(Energy));
  // Charge may go past the capacity, and its number is the level to reach, not an addition: 100
  // becomes 105, not 205.
  resources.Charge(Energy, 105, NoReason);
  EXPECT_EQ(economy.Has(Energy), 105);

  EXPECT_THROW(resources.Spend(Gold, 1, NoReason), std::runtime_error);
  // A negative amount is refused, so Add can't be used to spend. Token throws because this economy
  // doesn't define it.
  EXPECT_THROW(resources.Add(Gold, -1, NoReason), std::invalid_argument);
  EXPECT_THROW(resources.Add(Token, 1, NoReason), std::out_of_range);
  // Gold fills up to the largest int with nothing left over, so the next 5 come back whole.
  EXPECT_EQ(resources.Add(Gold, std::numeric_limits<int>::max(), NoReason), 0);
  EXPECT_EQ(resources.Add(Gold, 5, NoReason), 5);  // and does not wrap around

  // Only the addresses of these two matter: each stands for an owner of the infinite state, which
  // lasts until the last owner lets go. Spending 500 of 105 in the meantime takes nothing.
  int buff = 0, subscription = 0;
  auto& energy = resources.GetResource(Energy);
  energy.SetInfinite(&buff, true);
  energy.SetInfinite(&subscription, true);
  energy.SetInfinite(&buff, false);
  resources.Spend(Energy, 500, NoReason);
  EXPECT_EQ(economy.Has(Energy), 105);
  energy.SetInfinite(&subscription, false);
  EXPECT_FALSE(resources.HasEnough(Energy, 500));
  analytics::AnalyticsController::SetProviders({});
}

TEST(Resources, StartWithTheirAmountsAndComeBack) {
  TestEconomy economy(R"({"Resources": {"Resources": [
      {"Type": "Energy", "StartAmount": 200}, {"Type": "Gold", "StartAmount": 300},
      {"Type": "Star", "Restriction": [{"$Type": "NeverRestrictionDef"}]}]}})");
  // The start amount keeps to the capacity as well: 200 is asked for, 100 is given.
  EXPECT_EQ(economy.Has(Energy), 100);
  EXPECT_EQ(economy.Has(Gold), 300);
  EXPECT_TRUE(Get<ResourcesData>().Gold->IsAvailable);
  EXPECT_FALSE(Get<ResourcesData>().Star->IsAvailable);
  // The save names Token, which the definitions above do not. It must load without an error, and
  // Gold must take the saved 5 in place of its 300.
  Get<ResourcesData>().Restore({{{Token, 7}, {Gold, 5}}});
  EXPECT_EQ(economy.Has(Gold), 5);
  EXPECT_EQ(Get<ResourcesData>().Save().Resources.size(), 7u);
}

TEST(Rewards, ArePartByPart) {
  TestEconomy economy;
  EventWatch::Start();
  // The condition meets the gold that came just before.
  economy.Give(R"({"$Type": "CollectionRewardDef", "Rewards": [
      {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}, {"$Type": "EmptyRewardDef"},
      {"$Type": "EitherRewardDef", "Restriction": {"$Type": "ResourceRestrictionDef", "ResourceType": "Gold",
        "RequiredAmount": 10}, "Reward": {"$Type": "StarRewardDef", "Amount": 2}},
      {"$Type": "OverEnergyRewardDef", "Amount": 110}, {"$Type": "ChargeEnergyRewardDef", "Amount": 105},
      {"$Type": "DynamicRewardDef", "Variants": [{"Restriction": [{"$Type": "NeverRestrictionDef"}]}],
        "Default": {"$Type": "VariableRewardDef", "Name": "CatName", "Value": "Tom"}}]})");
  // The parts run in their order. The 10 gold come first and meet the condition for the stars. The
  // over-energy part goes beyond 100 to 110, and the charge to 105 then neither adds nor lowers.
  EXPECT_EQ(economy.Has(Gold), 10);
  EXPECT_EQ(economy.Has(Star), 2);
  EXPECT_EQ(economy.Has(Energy), 110);
  // No variant of the dynamic reward passes its restriction, so its default is given.
  EXPECT_EQ(Get<VariablesData>().GetVariable("CatName"), "Tom");

  auto& rewards = Get<RewardsController>();
  // The last argument goes into the report as "Params", which tells what the reward was given for.
  rewards.Apply(*Read<RewardDef>(R"({"$Type": "StarRewardDef", "Amount": 1})"), ResourceChangedReason::InApp, "gold_1");
  EXPECT_EQ(*EventWatch::events.back().params.Find("Params"), "gold_1");
  analytics::AnalyticsController::SetProviders({});
  // The variable holds this very value already, so giving the reward again would change nothing.
  EXPECT_TRUE(rewards.IsAlreadyApplied(
      *Read<RewardDef>(R"({"$Type": "VariableRewardDef", "Name": "CatName", "Value": "Tom"})")));
  // This kind can be read but has no applier, so giving it alone throws. For random gold, a Min
  // equal to Max is refused.
  EXPECT_THROW(economy.Give(R"({"$Type": "NewStarRewardDef", "Amount": 1})"), std::runtime_error);
  EXPECT_THROW(economy.Give(R"({"$Type": "RandomGoldRewardDef", "Min": 5, "Max": 5})"), std::runtime_error);
}

TEST(Rewards, OfOneKindAreShownAsOne) {
  Rewards rewards;
  FillValue(valueType<Rewards>, &rewards, ParseJson(R"([
      {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5}, {"$Type": "FakeRewardDef", "Banner": "x"},
      {"$Type": "RandomGoldRewardDef", "Amount": 7}, {"$Type": "StarRewardDef", "Amount": 1}])"));
  auto grouped = Group(rewards);
  // Four rewards become three: 5 gold and 7 random gold are shown as 12 gold. The fake one moves
  // behind the star although it was listed before it.
  ASSERT_EQ(grouped.size(), 3u);
  EXPECT_EQ(grouped[0]->ToString(), "[Type=ResourceRewardDef, ResourceType=Gold, Amount=12]");
  EXPECT_EQ(GetIcon(*grouped[0]), "Icons/Rewards/gold");
  EXPECT_EQ(GetEffectTarget(*grouped[1]), "ResourceBar/Stars/Icon");
  EXPECT_EQ(grouped[2], rewards[1]);
  // The sum is made in another object. Added to the reward itself, it would change what the player
  // is given.
  EXPECT_EQ(rewards[0]->Amount, 5);
}

TEST(Generator, CountsAlsoWhileTheGameIsClosed) {
  TestEconomy economy(R"({"Generator": {"Period": 300, "Amount": 1, "MaxPauseDuration": 600},
                          "Resources": {"Resources": [{"Type": "Energy", "StartAmount": 95}]}})");
  auto& generator = Get<GeneratorController>();
  auto& data = Get<GeneratorData>();
  auto now = Get<TimeProvider>().GetUtcTime();

  // Of 1000 seconds, 3 whole periods of 300 count, so 95 becomes 98. The other 100 seconds are
  // kept, which leaves 200 to the next one. Two more are missing to 100, so that takes 600 - 100 =
  // 500 seconds.
  data.LastGenTime = now - 1000;
  generator.Tick();
  EXPECT_EQ(economy.Has(Energy), 98);
  EXPECT_EQ(data.NextGenTime, now + 200);
  EXPECT_EQ(generator.CalculateTimeTo(100), 500);
  // Three more come but only two fit, so one is kept in OverGenerated. As the energy is now full,
  // the wait starts again from now.
  data.LastGenTime = now - 1000;
  generator.Tick();
  EXPECT_EQ(economy.Has(Energy), 100);
  EXPECT_EQ(data.OverGenerated, 1);
  EXPECT_EQ(data.LastGenTime, now);
  data.LastGenTime = now + 400;  // the clock was put back
  generator.Tick();
  EXPECT_EQ(data.LastGenTime, now);
  // The pause of 700 seconds is longer than the allowed 600, so Tick ends it by itself.
  data.PauseTime = now - 700;
  data.LastGenTime = now - 1000;
  generator.Tick();
  EXPECT_FALSE(generator.IsPaused());

  Get<GeneratorDef>().Period = 0;  // nothing comes, and nothing breaks
  generator.Tick();
  EXPECT_EQ(generator.CalculateTimeTo(1000), 0);
}

TEST(Buffs, LastOverARestartAndGiveBackWhatTheyTook) {
  TestEconomy economy(R"({"Buffs": {"Buffs": {
      "Endless": {"$Type": "InfiniteEnergyBuffDef"}, "Large": {"$Type": "EnergyCapacityBuffDef", "Amount": 150},
      "Both": {"$Type": "BuffCollectionDef", "Buffs": [{"$Type": "InfiniteEnergyBuffDef"},
        {"$Type": "EnergyCapacityBuffDef", "Amount": 120}]}}}})");
  // Both lambdas ask for the service anew at each call, so nothing fetched before the restart is
  // used after it.
  auto energy = [] { return Get<ResourcesData>().Energy; };
  auto buffs = []() -> BuffsController& { return Get<BuffsController>(); };
  buffs().Activate("Both");
  buffs().Activate("Large");
  // The infinite part of "Both" runs first, while the capacity is still 100, and fills the energy
  // to that. The later raises to 120 and 150 make room but add nothing.
  EXPECT_EQ(economy.Has(Energy), 100);
  EXPECT_EQ(energy()->Capacity, 150);
  auto save = Get<BuffsData>().Save();
  economy.Restart();
  // The ids have to be back before the controller restores, as it walks through them to switch the
  // effects on again.
  Get<BuffsData>().Restore(save);
  buffs().Restore();
  EXPECT_EQ(energy()->Capacity, 150);
  EXPECT_TRUE(energy()->IsInfinite);
  buffs().Deactivate("Large");
  // Capacities don't add up; the largest claim counts. Without the 150 the 120 of "Both" is left,
  // and without that the original 100.
  EXPECT_EQ(energy()->Capacity, 120);
  buffs().Deactivate("Both");
  EXPECT_EQ(energy()->Capacity, 100);
  EXPECT_FALSE(energy()->IsInfinite);
  ExpectLog("already deactivated");
  buffs().Deactivate("Both");
  ExpectLog("Buff None not found");
  buffs().Activate("None");
}

TEST(Variables, AreQuotedAndKeepWhatPlayersType) {
  TestEconomy economy(R"({"Variables": {"DefaultValues": {"Hour": "10"}}})");
  auto& variables = Get<VariablesController>();
  // The names hold the signs that part the saved text, something that looks quoted already, and
  // nothing at all. Each must come back exactly as typed.
  for (std::string name : {"Tom", "a;b=c", "100%3B", ""}) {
    variables.SetVariable("CatName", name);
    auto save = Get<VariablesData>().Save();
    // Overwrites the name, so the check below can only succeed with what Restore brings back.
    variables.SetVariable("CatName", "?");
    Get<VariablesData>().Restore(save);
    EXPECT_EQ(variables.GetVariable("CatName"), name);
    EXPECT_EQ(variables.GetVariable("Hour"), "10");
  }
  // A name without a value is kept as empty text, and a piece without "=" doesn't stop the rest
  // from loading.
  Get<VariablesData>().Restore("x=;CatName=Tom;Hour=7;broken");
  EXPECT_EQ(variables.GetVariable("x"), "");
  // Only a known name between two percent signs is replaced; everything else stays as written. In
  // "%None%CatName%" the sign that closes the unknown name doesn't open the next one, while in "50
  // % of %CatName%" the lone sign doesn't use up the one that follows.
  struct {
    const char *text, *result;
  } cases[] = {{"Hello, %CatName%!", "Hello, Tom!"},
               {"100% and %%", "100% and %%"},
               {"%None%CatName%", "%None%CatName%"},
               {"50 % of %CatName%", "50 % of Tom"},
               {"%Имя%", "%Имя%"},
               {"50%，%CatName%！", "50%，Tom！"},
               {"%", "%"}};
  for (auto& [text, result] : cases) EXPECT_EQ(variables.ReplaceVariables(text), result);
}

TEST(Cooldowns, LockAfterTheirUses) {
  TestEconomy economy(R"({"Cooldowns": {"Cooldowns": {"Ad": {"Count": 3, "Reload": 3600},
      "Daily": {"Count": 1, "Reload": 604800, "Refill": {"Period": 86400}}}}})");
  auto& cooldowns = Get<CooldownsController>();
  auto now = Get<TimeProvider>().GetUtcTime();
  auto player = ParseTemplate(R"(<Object><Animator><State Name="Played"><Behaviours>
      <UseCooldownAction CooldownId="Ad"/> </Behaviours></State></Animator></Object>)",
                              "test");
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(cooldowns.IsUnlocked("Ad"));
    // The second use comes from the animator: creating the object enters its state, and the action
    // there counts one use like a direct call.
    if (i == 1) Instantiate(*player);
    else cooldowns.UseCooldown("Ad");
  }
  EXPECT_EQ(cooldowns.GetUnlockTime("Ad"), now + 3600);
  // Moves the lock back by the whole reload time, so it ends exactly now. That second still counts
  // as locked; one second more opens it.
  cooldowns.GetCooldownData("Ad").ActivationTime -= 3600;
  EXPECT_FALSE(cooldowns.IsUnlocked("Ad"));  // in its last second
  cooldowns.GetCooldownData("Ad").ActivationTime -= 1;
  EXPECT_TRUE(cooldowns.IsUnlocked("Ad"));

  cooldowns.UseCooldown("Daily");
  EXPECT_EQ(cooldowns.GetUnlockTime("Daily"), now - now % 86400 + 86400);  // midnight comes before the week is over
  // The lock now lies in yesterday's period, so today's start opens it although the week is far
  // from over.
  cooldowns.GetCooldownData("Daily").ActivationTime -= 86400;
  EXPECT_TRUE(cooldowns.IsUnlocked("Daily"));
  // An id without a definition counts as unlocked when asked about, but using it throws.
  EXPECT_TRUE(cooldowns.IsUnlocked("None"));
  EXPECT_THROW(cooldowns.UseCooldown("None"), std::out_of_range);
}

TEST(Cooldowns, BeginTheirDaysByThePlayersClock) {
  // The time zone belongs to the whole process, so it is set back to UTC before the result is
  // returned and later tests don't run in another zone.
  auto inZone = [](const char* zone, std::int64_t time, int later = 0) {
    setenv("TZ", zone, 1);
    tzset();
    auto start = CooldownRefillDef{0, true, 86400}.GetStartOfPeriod(time, later);
    setenv("TZ", "UTC", 1);
    tzset();
    return start;
  };
  EXPECT_EQ(inZone("UTC", 1784109600), 1784073600);                       // 15 July 2026, 10:00
  EXPECT_EQ(inZone("GMT0BST,M3.5.0/1,M10.5.0", 1784109600), 1784070000);  // an hour earlier, in summer
  EXPECT_EQ(inZone("GMT0BST,M3.5.0/1,M10.5.0", 1768471200), 1768435200);
  // Asks for the next midnight from 10:00 on the day the clocks go back. The day began at
  // 1792882800 and 25 hours are 90000 seconds; adding 86400 in UTC would end an hour too early.
  EXPECT_EQ(inZone("GMT0BST,M3.5.0/1,M10.5.0", 1792922400, 1), 1792972800);  // 25 October has 25 hours
}

// "gold" holds a part that can't be applied next to one that can, "once" can be bought a single
// time, and "unsold" has no store id. Costs are in hundredths: 199 is reported as 1.99.
constexpr std::string_view Products = R"({"InApps": {"Products": [
    {"Id": "gold", "Cost": 199, "Sku": {"Android": ["gold"]}, "Rewards": [
      {"$Type": "NewStarRewardDef", "Amount": 1}, {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 500}]},
    {"Id": "once", "Type": "NonConsumable", "Cost": 500, "Sku": {"Android": ["once"], "Ios": ["other"]},
      "Rewards": [{"$Type": "StarRewardDef", "Amount": 1}]}, {"Id": "unsold"}]}})";

// The answer is ready at once, without waiting. The flag is captured by the lambda, not copied
// into the coroutine, so Ask must not be replaced while a purchase is under way.
void AnswerStore(bool buys) {
  Get<InAppService>().Ask = [buys](ProductMetadata product) -> Task<bool> {
    EXPECT_TRUE(Get<InAppsController>().IsProcessing);
    EXPECT_FALSE(product.Price.empty());
    co_return buys;
  };
}

bool Buy(const std::string& id) {
  auto task = Get<InAppsController>().Purchase(id, "Shop");
  // Take needs a finished task, so Buy works only with a store that answers without waiting.
  EXPECT_TRUE(task.IsOver());
  return task.Take();
}

TEST(Purchases, GiveWhatWasPaidExactlyOnce) {
  TestEconomy economy(Products);
  EXPECT_FALSE(Buy("gold"));  // nobody there to ask
  AnswerStore(false);
  EXPECT_FALSE(Buy("gold"));
  EXPECT_EQ(economy.Has(Gold), 0);

  AnswerStore(true);
  ExpectLog("Can't find applier for type NewStarRewardDef");  // one part fails, the player gets the rest
  EXPECT_TRUE(Buy("gold"));
  EXPECT_EQ(economy.Has(Gold), 500);
  EXPECT_EQ(economy.saves, std::vector<std::string>{"ProductApplied: gold"});

  EXPECT_TRUE(Buy("once"));
  // From here on a question to the store would throw, which shows that the second purchase of
  // "once" ends before it gets there.
  Get<InAppService>().Ask = [](ProductMetadata) -> Task<bool> { throw std::logic_error("it is paid already"); };
  EXPECT_FALSE(Buy("once")) << "he has it, so nobody asks";
  EXPECT_EQ(economy.Has(Star), 1);
  // The purchases that went through cost 199 and 500; the refused ones don't count. The middle of
  // the two is 349.5, and the half is dropped.
  EXPECT_EQ(Get<InAppsController>().CalculateCheck(InAppsController::Month), 699);
  EXPECT_EQ(Get<InAppsController>().CalculateMedian(InAppsController::Month), 349);
  EXPECT_FALSE(Buy("unsold"));
  EXPECT_FALSE(Get<InAppsController>().IsProcessing);
}

TEST(Reports, GoToAttributionIfItHasANameForThem) {
  TestEconomy economy;
  EventWatch::Start();
  // The token is looked up in the settings by the report's id. Both reports go out as events, but
  // only "Seen" has a token and reaches attribution too.
  Settings::SetText("AttributionTokens.Seen", "ab12cd");
  for (auto* id : {"Seen", "Unknown"}) analytics::Send(BareEvent(), {.Id = id, .WithCommonParams = false});
  Settings::Delete("AttributionTokens.Seen");
  EXPECT_EQ(EventWatch::events.size(), 2u);
  ASSERT_EQ(EventWatch::attributed.size(), 1u);
  EXPECT_EQ(EventWatch::attributed[0].Token, "ab12cd");
}

TEST(Purchases, TellAttributionWhatEachHasBroughtInAndOnlyOnce) {
  TestEconomy economy(Products);
  Get<InAppsDef>().TrackRevenue = true;
  Get<InAppsDef>().InAppPurchaseEventToken = "earned";
  AnswerStore(true);
  EventWatch::Start();
  for (int i = 0; i < 4; ++i) {
    ExpectLog("Can't find applier");
    EXPECT_TRUE(Buy("gold"));
  }
  economy.Restart();
  std::set<std::string> tokens, transactions;
  double revenue = 0;
  for (auto& one : EventWatch::attributed) {
    tokens.insert(one.Token);
    // Only the reports of revenue carry a transaction; the others add just their token to the set.
    if (one.TransactionId.empty()) continue;
    revenue += one.Revenue;
    EXPECT_EQ(one.Token, "earned");
    EXPECT_EQ(one.CurrencyCode, "EUR");
    EXPECT_EQ(one.PartnerParams, (analytics::EventParams{{"ProductID", "gold"}, {"AdvertisingID", ""}}));
    transactions.insert(one.TransactionId);
  }
  EXPECT_EQ(transactions.size(), 4u);
  // The set of transactions would hide one reported twice, but the sum would not: a fifth report
  // would make it 9.95 instead of 7.96.
  EXPECT_NEAR(revenue, 4 * 1.99, 1e-9);
  // Four purchases are made and only the first three have tokens of their own, so the fourth adds
  // none.
  EXPECT_EQ(tokens.size(), 6u) << "the click, the fee, the revenue, and the first three";
  for (auto& token : tokens) EXPECT_EQ(token.size(), 6u) << token;
  analytics::AnalyticsController::SetProviders({});
}

TEST(Purchases, OutliveAKillAtAnyMoment) {
  TestEconomy economy(Products);
  AnswerStore(true);
  economy.canSave = false;  // killed before the state is on the device
  ExpectLog("Can't find applier");
  EXPECT_TRUE(Buy("gold"));
  // Saving has to work again before the restart, or the purchase told anew would be lost a second
  // time.
  economy.canSave = true;
  // The restart gives the rewards again, so the part without an applier is logged again. The
  // second restart expects no log because nothing is given there.
  ExpectLog("Can't find applier");
  economy.Restart();
  EXPECT_EQ(economy.Has(Gold), 500);  // the store has told it again
  economy.Restart();
  EXPECT_EQ(economy.Has(Gold), 500);  // and not a third time
}

TEST(Levels, LeaveOutWhatFollows) {
  auto level = Read<LevelDef>(R"({"Id": "p1", "SegmentsCount": 700, "Name": "level.p1.name"})");
  // Image and preview follow from the id, size and rarity from the 700 segments. The name given
  // here is the one that follows from the id, so writing leaves it out.
  EXPECT_EQ(level->GetImage(), "p1");
  EXPECT_EQ(level->GetPreview(), "p1Preview");
  EXPECT_EQ(level->GetSize(), LevelSize::L);
  EXPECT_EQ(level->GetRarity(), LevelRarity::Legendary);
  EXPECT_EQ(Write(WriteLevel(*level)), R"({"Id":"p1","SegmentsCount":700})");
  // None of these values follow from others, so reading and writing must return the same text,
  // with its order and the empty fields of the reward.
  const std::string full = R"({"Id":"p2","Size":"M","Topics":[10],"Dates":["2024-03-15"],)"
                           R"("Reward":{"$Type":"StarRewardDef","Amount":2,"Icon":"","Description":"","Tags":[]}})";
  EXPECT_EQ(Write(WriteLevel(*Read<LevelDef>(full))), full);
}

}  // namespace
}  // namespace model
