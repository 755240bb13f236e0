/*
 * Tests the letters, the rewards from messages, the gifts with conditions and the conditional
 * flags. Content is read from JSON, and most checks go straight to the controllers; the picture
 * test runs the action and taps through its windows instead. After a restart the tests fetch
 * controllers and data anew rather than reuse references from before it.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "game/meta/letters/announces.h"
#include "game/meta/letters/conditional_rewards.h"
#include "game/meta/letters/remote_push_rewards.h"
#include "game/model/actions.h"
#include "game/model/conditional_flags.h"
#include "game/model/testing.h"
#include "game/state/testing.h"
#include "game/testing.h"

namespace meta {
namespace {

using enum model::ResourceType;

int Has(model::ResourceType type) { return Get<model::ResourcesController>().Get(type); }

template <class T>
std::string Ids(const std::vector<T>& all) {
  std::string ids;
  for (auto& one : all) ids += one.Id + " ";
  return ids;
}

TEST(Letters, ComeOnceAndKeepWhatIsInThem) {
  state::TestState game;
  // Far is held back by a restriction that does not pass, Soup brings 7 gold and Cake has nothing
  // in it.
  Fill(Get<AnnouncesDef>(), ParseJson(R"({"Items": [
    {"Id": "Far", "Restriction": [{"$Type": "NeverRestrictionDef"}]},
    {"Id": "Soup", "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 7}}, {"Id": "Cake"}]})"));
  auto& letters = Get<AnnouncesController>();
  EXPECT_EQ(Ids(letters.GetNewAnnounces()), "Soup Cake ");
  int gold = Has(Gold);
  letters.MarkAnnounceAsSeen("Soup");
  letters.MarkAnnounceAsSeen("Soup");
  EXPECT_EQ(Has(Gold), gold + 7);
  EXPECT_EQ(Ids(letters.GetNewAnnounces()), "Cake ");
  EXPECT_THROW(letters.MarkAnnounceAsSeen("Tea"), std::out_of_range);
  // The seen id has to outlive a restart, so it is saved and time moves on before the game starts
  // again.
  game.Controller().Save("Test");
  game.Advance(.1);
  game.Restart();
  EXPECT_EQ(Get<AnnouncesData>().SeenAnnounces, std::vector<std::string>{"Soup"});
}

TEST(Letters, HaveNoWhiteSquareWhereTheirPictureHasNotCome) {
  TestGame game;
  game.Advance(.5);
  Fill(Get<AnnouncesDef>(), ParseJson(R"({"Items": [
    {"Id": "Soup", "Icon": "Heads/Later"}, {"Id": "Cake", "Icon": "Heads/Wanda"}]})"));
  // The action is made by its type name, as its struct is declared in no header.
  auto show = model::Read<model::ActionDef>(R"({"$Type": "ShowAllAnnouncesActionDef"})");
  // Detached, because the action waits for each window to go and the test itself has to close it.
  Detach(show->Execute(nullptr));
  game.WaitFor("LetterWindow");
  game.Advance(1);
  EXPECT_FALSE(game.Find("LetterWindow/Who"));
  ExpectLog("There's no bundle for asset Heads/Later");
  game.Tap("LetterWindow/Close");
  // The second letter comes after the first has gone, and its picture does load.
  game.WaitFor("LetterWindow/Who");
}

TEST(RemotePush, BringsOnlyWhatWeKnowAndOnlyOnce) {
  state::TestState game;
  auto& pushes = Get<RemotePushController>();
  auto& service = Get<platform::RemotePushService>();
  auto gold = [](const char* amount) {
    return R"({"Amount": )" + std::string(amount) + R"(, "ResourceType": "Gold", "$Type": "ResourceRewardDef"})";
  };
  // Six rewards in all, one more than a collection may hold, though each would pass by itself.
  std::string tooMany = R"({"$Type": "CollectionRewardDef", "Rewards": [)" + gold("1");
  for (int i = 0; i < 5; ++i) tooMany += ", " + gold("1");
  // Each entry breaks a rule: an amount of 0, below 0 or above the limit, a text over 2000
  // characters, too many parts, broken JSON, a resource other than gold, or a type that is not
  // accepted.
  for (auto& reward :
       {gold("0"), gold("-5"), gold("1000000"), gold("5") + std::string(3000, ' '), tooMany + "]}", std::string("{"),
        std::string(R"({"$Type": "ResourceRewardDef", "ResourceType": "Bucks", "Amount": 5})"),
        R"({"$Type": "EitherRewardDef", "Reward": )" + gold("5000") + "}", std::string(R"({"$Type": "GameDef"})")}) {
    ExpectLog("[RemotePushController] Can't deserialize message");
    service.MessageReceived({{"Reward", reward}});
  }
  // Neither of these two takes the error path: the first holds no reward, the second has no Reward
  // key.
  service.MessageReceived({{"Reward", "null"}});
  service.MessageReceived({{"a", "1"}});
  EXPECT_TRUE(pushes.GetUnappliedRewards().empty());

  int before = Has(Gold);
  // Run 0 receives gifts but applies none, run 1 finds both kept over the restart and applies
  // them, and run 2 gets the same messages again and must find nothing due.
  for (int run = 0; run < 3; ++run) {
    // The id is part of what is hashed, so 1 sent twice is one message and 2 is another, though
    // both bring 5 gold.
    if (run != 1)
      for (auto* id : {"1", "1", "2"})
        Get<platform::RemotePushService>().MessageReceived({{"Reward", gold("5")}, {"Id", id}});
    // This is a copy, so Apply can erase from the due gifts while the loop runs.
    auto gifts = Get<RemotePushController>().GetUnappliedRewards();
    EXPECT_EQ(gifts.size(), run == 2 ? 0u : 2u);
    if (run == 0) gifts.clear();  // the game is closed before the player is at home
    for (auto& gift : gifts) {
      Get<RemotePushController>().Apply(gift);
      Get<RemotePushController>().Apply(gift);
    }
    EXPECT_EQ(Has(Gold), before + (run == 0 ? 0 : 10));
    game.Advance(.1);
    game.Restart();
    // The controller subscribes in its constructor, so it has to exist before the next run sends
    // messages.
    Get<RemotePushController>();
  }
}

TEST(ConditionalRewards, AreGivenAsTheyWereShown) {
  state::TestState game;
  Fill(Get<ConditionalRewardsDef>(), ParseJson(R"({"Rewards": [
    {"Id": "Never", "Restriction": [{"$Type": "NeverRestrictionDef"}],
     "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 100}},
    {"Id": "Once", "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 3}},
    {"Id": "Always", "IsRepeatable": true, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 4}}]})"));
  auto& gifts = Get<ConditionalRewardsController>();
  auto available = gifts.GetConditionalRewards();
  auto shown = gifts.GetRewards(available);
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(shown[0]->Amount, 7);
  int gold = Has(Gold);
  gifts.ClaimRewards(available);
  EXPECT_EQ(Has(Gold), gold + 7);
  EXPECT_EQ(Ids(gifts.GetConditionalRewards()), "Always ");
  // Adding up must not write into the definitions: this reward still has to be 3, not 7.
  EXPECT_EQ(Get<ConditionalRewardsDef>().Rewards[1].Reward->Amount, 3);
}

TEST(ConditionalFlags, AreOnWhileTheirConditionsHold) {
  model::ConditionalFlagsDef def;
  Fill(def, ParseJson(R"({"Flags": [{"Id": "A", "Tags": ["x", "y"]}, {"Id": "B"},
    {"Id": "C", "Tags": ["x"], "Restriction": [{"$Type": "NeverRestrictionDef"}]}]})"));
  model::ConditionalFlagsController flags(def);
  using Names = std::vector<std::string>;
  EXPECT_EQ(flags.GetFlags(), (Names{"A", "B"}));
  EXPECT_EQ(flags.GetFlagsWithTag("x"), Names{"A"});
  EXPECT_EQ(flags.GetFlagsWithTag("X"), Names{});
}

}  // namespace
}  // namespace meta
