/*
 * Checks the retries of LoadRemote, the order of the queue and what AcquisitionAssets keeps after
 * a failure. The fixture puts a fake in place of the download, which fails as often as a test
 * asks, and the tests step the main loop by hand to let waiting tasks go on.
 */
#include "game/platform/asset_loading.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/platform/acquisition_assets.h"

namespace platform {
namespace {

int failures, calls;

struct AssetLoading : testing::Test {
  AssetLoading() {
    failures = calls = 0;
    detail::download = [](std::string_view) {
      auto entry = std::make_shared<engine::detail::AssetEntry>();
      // Call n fails while n is at most failures, so 9 outlasts all four attempts. InvalidKey
      // afterwards ends a load without an error.
      entry->status = ++calls <= failures ? AssetStatus::Failed : AssetStatus::InvalidKey;
      if (entry->status == AssetStatus::Failed) entry->error = std::make_exception_ptr(std::runtime_error("no route"));
      return Downloading(entry);
    };
  }
  ~AssetLoading() override {
    // The pointer is global and would otherwise keep the fake for the tests that follow.
    detail::download = &ContentServer::Download;
    Scene::Clear();
    Container::Clear();
  }
  static void Frames(int count) {
    while (count--) Loop::Step(.01f, false);
  }
};

TEST_F(AssetLoading, TriesFourTimesAndGoesOnWithout) {
  failures = 9;
  auto load = LoadRemote({"Lamp"});
  // The first attempt runs within LoadRemote itself and the other three take a frame each, so five
  // frames are enough.
  Frames(5);
  EXPECT_TRUE(load.IsOver());
  EXPECT_EQ(calls, 4);
  EXPECT_FALSE(Get<ConnectionManager>().IsStopped());

  calls = 0;
  Get<ConnectionManager>().ReportFail("STT");
  ExpectLog("we dont have internet connection");
  // Without a connection LoadOne returns before its first wait, so no frame is needed.
  EXPECT_TRUE(LoadRemote({"Lamp"}).IsOver());
  EXPECT_EQ(calls, 0);
}

TEST_F(AssetLoading, ItsQueueGoesOnAfterAFailure) {
  auto& queue = Get<LoadAddressablesQueueManager>();
  std::string trace;
  queue.Add([&]() -> Task<> {
    trace += "a";
    co_await NextFrame();
    trace += "A";
    throw std::runtime_error("no lamp");
  });
  queue.Add([&]() -> Task<> { co_return void(trace += "b"); });
  // The first job has run up to its wait inside Add, while the second is only queued.
  EXPECT_EQ(trace, "a");
  ExpectLog("no lamp");
  Frames(2);
  EXPECT_EQ(trace, "aAb");
}

TEST(AcquisitionAssets, KeepsWhatCameThoughOneIsMissing) {
  Catalogue::Open("build/content");
  CacheService caches;
  AcquisitionAssets assets(caches);
  std::vector<float> told;
  auto load = [&](std::vector<std::string> keys) {
    told.clear();
    auto task = assets.LoadAssets<Json>(std::move(keys), [&](float part) { told.push_back(part); });
    task.Own();
    // At most 100 rounds, so that a load that never ends can't hang the test.
    for (int i = 0; i < 100 && !task.IsOver(); ++i) {
      FinishWorkers();
      Loop::Step(.01f, false);
    }
    return task;
  };
  EXPECT_NO_THROW(load({"Funnels", "AnalyticsEvents"}).Take());
  // After the first of two keys one is left, 1 - 1/2 = .5; after the second, 1 - 0/2 = 1.
  EXPECT_EQ(told, (std::vector{.5f, 1.f}));
  caches.ClearCache();
  EXPECT_FALSE(assets.IsAssetInCache("Funnels"));
  EXPECT_ANY_THROW(load({"Funnels", "Nowhere"}).Take());
  // The cache was emptied before, so "Funnels" is there from the load that threw.
  EXPECT_TRUE(assets.IsAssetInCache("Funnels") && !assets.IsAssetInCache("Nowhere"));
}

}  // namespace
}  // namespace platform
