/*
 * Tests the end of a run that still holds something for the player. A kind made for this test
 * waits while parcels are left and turns them into gold when it is settled. The run is made to
 * expire, must survive two restarts unpaid, and is then finished, after which gold and card must
 * have come exactly once.
 */
#include <gtest/gtest.h>

#include "game/live_events/settled_events.h"
#include "game/live_events/testing.h"
#include "game/model/reward_kinds.h"

namespace live_events {
namespace {

// Parcels come while it runs, and are opened whenever the player likes.
struct ParcelEventData : IEventData {
  Property<int> Parcels;
  using IEventData::IEventData;
};
struct ParcelEventDef : EventKind<ParcelEventData> {
  bool WaitsForPlayer(const IEventData& run) const override {
    return static_cast<const ParcelEventData&>(run).Parcels > 0;
  }
  model::Rewards Settle(IEventData& run) const override {
    auto gold = std::make_shared<model::ResourceRewardDef>();
    gold->ResourceType = model::ResourceType::Gold;
    gold->Amount = static_cast<ParcelEventData&>(run).Parcels;
    // The same reward twice, to see them added up: 3 parcels give 3 + 3 gold, which has to arrive
    // as one reward of 6.
    return {gold, gold};
  }
};
REFLECT(ParcelEventData, IEventData, Parcels)
REFLECT(ParcelEventDef, EventDef)
SAVED_EVENTS(ParcelEventData, "Parcels")

TEST(EndedEvents, WaitForThePlayerAndAreSettledOnce) {
  TestEvents game(R"({"Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Post"}]},
    "Events": [{"Id": "Post", "Event": {"$Type": "ParcelEventDef"}}]}})");
  auto run = [&] { return game.Events().GetEvent<ParcelEventData>(); };
  auto gold = [] { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); };
  int before = gold();
  run()->Parcels = 3;
  // Without a schedule the run is endless, with -1 as its end. 0 is a real time long past, so the
  // next update finds it over.
  run()->EndTime = 0;
  game.Events().UpdateExisting();
  // The second round shows that an ended run which was saved and restored once already neither
  // multiplies nor pays out.
  for (int starts : {1, 2}) {
    game.Pass(.1);
    game.Restart();  // another one begins
    EXPECT_EQ(game.Running(), "Post") << starts;
    EXPECT_EQ(game.Events().Ended.Count(), 1) << starts;
    EXPECT_EQ(run()->Parcels, 3) << "the one that waits comes first";
    EXPECT_EQ(gold(), before);
  }
  game.Events().Finish(run());
  game.Pass(.1);
  game.Restart();
  EXPECT_EQ(gold(), before + 6);
  // The run found now is the newer one, which never had parcels.
  EXPECT_EQ(run()->Parcels, 0);
  auto& settled = Get<SettledEvents>().Events;
  ASSERT_EQ(settled.size(), 1u);
  ASSERT_EQ(settled[0].Rewards.size(), 1u) << "the player sees it on one card";
  EXPECT_EQ(settled[0].Rewards[0]->GetAmount(), 6);
}

}  // namespace
}  // namespace live_events
