/*
 * Checks where copies land, what a missing view or parent leads to, and when a view leaves memory.
 */
#include "game/platform/asset_service.h"

#include "engine/async/worker.h"
#include "engine/ui/graphic.h"
#include "game/binding/testing.h"

namespace platform {
namespace {

class Copies : public binding::ViewTest {
protected:
  static constexpr const char* Key = "UI/Common/Drop";
  Node& parent = Scene::Root().AddChild("Parent");

  // Only a weak pointer is handed out, so that the test itself doesn't keep the view in memory.
  static std::weak_ptr<Template> View() { return std::shared_ptr<Template>(LoadNow<Template>(Key)); }

  Node* Get(const std::string& key) {
    auto loading = AssetService::GetAssetInstance(key, parent);
    FinishWorkers();
    Step();
    return loading.Take();
  }
};

TEST_F(Copies, StandWhereTheyAreWantedAndKeepTheirPlace) {
  auto view = LoadNow<Template>(Key);
  for (Node* copy : {Get(Key), &AssetService::GetAssetInstanceSync(Key, &parent)}) {
    EXPECT_EQ(copy->Parent(), &parent);
    EXPECT_EQ(copy->RectAnchors(), view->Root->RectAnchors());
  }
  EXPECT_EQ(Get("UI/None"), nullptr);
  EXPECT_THROW(AssetService::GetAssetInstanceSync("UI/None", &parent), std::runtime_error);
  // Only the two copies made above: the failed calls for "UI/None" have added no child.
  EXPECT_EQ(parent.ChildCount(), 2);
}

TEST_F(Copies, ComeToNothingWhenTheirParentHasGone) {
  // A view still in memory could come without a wait, and there would be no moment to destroy the
  // parent in between.
  UnloadUnused();
  auto loading = AssetService::GetAssetInstance(Key, parent);
  if (loading.IsOver()) GTEST_SKIP() << "a worker was quicker";
  parent.DestroyNow();
  FinishWorkers();
  Step();
  EXPECT_EQ(loading.Take(), nullptr);
}

TEST_F(Copies, TakeTheirViewAlongWhenTheLastOneIsReleased) {
  Node &first = AssetService::GetAssetInstanceSync(Key, &parent), &second = *Get(Key);
  auto view = View();
  AssetService::Release(first);
  Step();
  // The second copy still holds the view.
  EXPECT_FALSE(view.expired());
  AssetService::Release(second);
  Step();
  EXPECT_TRUE(view.expired());

  auto& destroyed = AssetService::GetAssetInstanceSync(Key, &parent);
  view = View();
  destroyed.DestroyNow();
  Step();
  EXPECT_FALSE(view.expired());  // for the next time

  Node& other = parent.AddChild("Other");
  AssetService::Release(other);
  // All copies are gone by now, so the one child is "Other", which Release has left alone.
  EXPECT_EQ(parent.ChildCount(), 1);
}

}  // namespace
}  // namespace platform
