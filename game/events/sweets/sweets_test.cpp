/*
 * Follows one party from a picture that brings nothing to the payout after its end, with a bag of
 * sweets on sale beside it. The steps share one game and one total, so their order matters: each
 * expected number rests on the sweets gathered before it.
 */
#include <gtest/gtest.h>

#include "game/foundation/cheats.h"
#include "game/live_events/testing.h"
#include "game/model/economy/resources.h"
#include "game/model/levels.h"
#include "game/model/testing.h"

namespace {

// The expected numbers come from here: 8 sweets a picture, goals of 5 and 10, prizes of 1 and 10
// gold, and 12 gold for a sweet left over.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "Leftovers": {"Gold": {"PinataCandy": 12}},
  "Pinata": {"DefaultLevelRewardCandyCount": 8},
  "InApps": {"Products": [{"Id": "bag", "Cost": 99, "Sku": {"Android": ["bag"]}, "Rewards": [
    {"$Type": "PinataCandyRewardDef", "Amount": 3}, {"$Type": "OverEnergyRewardDef", "Amount": 5}]}]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [
      {"$Type": "EventNodeDef", "EventId": "Party"}, {"$Type": "EventNodeDef", "EventId": "Bag"}]},
    "Events": [{"Id": "Bag", "Event": {"$Type": "OfferEventDef", "ProductId": "bag"}},
      {"Id": "Party", "Schedule": {"$Type": "PeriodicScheduleDef", "Period": 100, "Duration": 10},
      "Event": {"$Type": "PinataEventDef", "StepRewards": [
        {"EventPointAmount": 5, "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1}]},
        {"EventPointAmount": 10, "Rewards": [{"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 10}]}]}}]}})";

void Command(const std::string& command) {
  // The tag is compared too, since a name such as Reset may not be unique. If nothing matches,
  // nothing runs and no error is raised.
  for (auto& cheat : GetCheats())
    if (cheat.Name == command && cheat.Tags == std::vector<std::string>{"Pinata"}) cheat.Execute();
}
int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }

TEST(Sweets, APictureBringsSomeOnceAndWhatIsReadyWaitsForThePlayer) {
  live_events::TestEvents game(Content);
  game.Pass(1);
  auto run = game.Events().GetEvent("Party");
  ASSERT_TRUE(run);
  auto finish = [&](const char* id) {
    model::LevelDef picture;
    picture.Id = id;
    // Asks for the rewards and applies them at once, because a picture is remembered only when its
    // sweets are added.
    auto brings = run->RecordDef->Event->GetPictureRewards(*run, picture, true);
    Get<model::RewardsController>().ApplyAll(brings, {});
    return brings.empty() ? 0 : brings[0]->Amount;
  };
  EXPECT_EQ(finish("A"), 0);  // nobody has told the player yet
  Command("Reset");           // as if he knew
  EXPECT_EQ(finish("A"), 8);
  EXPECT_EQ(finish("A"), 0);
  game.Events().Update();
  EXPECT_EQ(game.Running(), "Party Bag");
  EXPECT_EQ(finish("B"), 2);  // as many as there is room for
  EXPECT_EQ(finish("C"), 0);
  game.Events().Update();
  EXPECT_EQ(game.Running(), "Party") << "nobody sells what nobody needs";
  auto sweets = model::Read<model::RewardDef>(R"({"$Type": "PinataCandyRewardDef", "Amount": 3})");
  Get<model::RewardsController>().Apply(*sweets, {});  // a bag that was paid a moment ago
  // 1 + 20 lies past the party's duration of 10 and well before the next period at 100.
  game.Pass(20);
  EXPECT_EQ(game.Running(), "");
  ASSERT_EQ(game.Events().Ended.Count(), 1);
  game.Restart();
  ASSERT_EQ(game.Events().Ended.Count(), 1);
  int before = Gold();
  game.Events().Finish(game.Events().Ended[0]);
  // No pinata was hit, so both are settled now: 1 + 10 = 11 gold. The total is 8 + 2 + 3 = 13,
  // three above the last goal, and 3 * 12 = 36.
  EXPECT_EQ(Gold(), before + 11 + 36);
}

}  // namespace
