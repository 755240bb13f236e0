/*
 * Checks how links are parsed, and how gifts and promotions survive a restart. The fixture fills
 * the definitions from JSON, lays a link into the same file that the service reads, and raises the
 * unpause event so that the service looks there. Restarts show what has been saved: gifts not
 * handed out yet, gifts already used, and running promotions.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "game/meta/links/deep_links.h"
#include "game/model/economy/resources.h"
#include "game/state/testing.h"

namespace meta {
namespace {

TEST(DeepLinks, AreReadAsTheyStand) {
  for (auto* text : {"x?", "x", "", "x?reward", "x?a=1&&b=2", "x?a=b=c", "x?a=1&"})
    EXPECT_FALSE(Deeplink::TryParse(text)) << text;
  // The second "a" overwrites the first, "%20" stays undecoded, and the lone "=" gives an empty
  // key with an empty value.
  auto link = Deeplink::TryParse("x?a=1&b=%20&a=2&=");
  ASSERT_TRUE(link);
  EXPECT_EQ(link->Base, "x");
  EXPECT_EQ(link->GetValue("a"), "2");
  EXPECT_EQ(link->GetValue("b"), "%20");
  EXPECT_EQ(link->GetValue(""), "");
  EXPECT_FALSE(link->GetValue("c"));
}

struct TestLinks : state::TestState {
  TestLinks() { Define(); }
  void Define(bool isOpen = true) {
    Fill(Get<DeepLinksDefs>(), ParseJson(R"({"Rewards": [
      {"Id": "A", "Tags": ["Common"], "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 5}},
      {"Id": "Other", "Tags": ["Pass"]},
      {"Id": "Late", "Tags": ["Common"], "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 70},
       "Restrictions": [{"$Type": ")" + std::string(isOpen ? "Always" : "Never") +
                                         R"(RestrictionDef"}]}],
      "Promos": [{"Id": "Week", "ExpirationTime": {"$Type": "ConstExpirationTimeDef", "Seconds": 100}}]})"));
    Get<DeepLinksController>().Initialize();
  }
  void Follow(const char* link) {
    Files::Write(DeepLinksService::File, link);
    Get<ApplicationEventProvider>().ApplicationPaused(false);
  }
  int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }
  // Definitions are filled again after the restart; isOpen decides whether the restriction on
  // "Late" lets it be given this time.
  void Kill(bool isOpen = true) {
    Advance(.1);
    Restart();
    Define(isOpen);
  }
};

TEST(DeepLinks, BringEachGiftOnceAlsoAfterAKill) {
  TestLinks game;
  int gold = game.Gold();
  for (auto* link :
       {"v://open?reward=A", "v://open?reward=A&x=1", "v://open?reward=Unknown", "v://open?reward=Other", "no link"})
    game.Follow(link);
  // "no link" has no question mark, so it fails to parse and leaves the link before it in place.
  EXPECT_EQ(Get<DeepLinksService>().ActiveLink->GetValue("reward"), "Other");
  game.Follow("v://open?reward=Late");
  game.Kill(false);
  // "A" came twice but counts once, "Other" has a different tag, and "Late" is still held back by
  // its restriction: one gift of 5.
  EXPECT_EQ(Get<DeepLinksController>().ClaimRewards("Common").size(), 1u);
  EXPECT_EQ(game.Gold(), gold + 5);
  // "A" has been claimed, so following it again, before and after the restart, adds nothing.
  game.Follow("v://open?reward=A");
  game.Kill();
  game.Follow("v://open?reward=A");
  EXPECT_EQ(Get<DeepLinksController>().ClaimRewards("Common").size(), 1u);  // its time has come
  // The 5 from before and the 70 of "Late", which waited through both restarts.
  EXPECT_EQ(game.Gold(), gold + 75);
  EXPECT_TRUE(Get<DeepLinksController>().ClaimRewards("Common").empty());
}

TEST(DeepLinks, LetPromotionsRunUntilTheFirstStartAfterTheirTime) {
  TestLinks game;
  game.Follow("v://open?promo=Week&reward=A");
  game.Follow("v://open?promo=Week");
  game.Kill();
  auto& time = Get<TimeProvider>();
  ASSERT_EQ(Get<DeepLinksData>().UsedPromoIds.size(), 1u);
  auto ends = Get<DeepLinksData>().UsedPromoIds[0].ExpirationTime;
  // The end is the time of the link plus the 100 seconds of the definition; the tolerance of 2
  // covers the time that the test itself takes.
  EXPECT_NEAR(static_cast<double>(ends - time.GetUtcTime()), 100, 2);
  time.SyncTime(ends + 5);
  EXPECT_EQ(Get<DeepLinksData>().UsedPromoIds.size(), 1u);
  // Passing the end removes nothing by itself; the next Initialize does.
  Get<DeepLinksController>().Initialize();
  EXPECT_TRUE(Get<DeepLinksData>().UsedPromoIds.empty());
}

}  // namespace
}  // namespace meta
