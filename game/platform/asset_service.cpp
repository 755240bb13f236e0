/*
 * Makes copies of views and marks each with a component that holds the view's asset. That
 * component is how Forget, Release and KeyOf tell a copy from any other node and find its view.
 */
#include "game/platform/asset_service.h"

namespace platform {
namespace {

// Says on each copy what it is a copy of.
struct AssetInstance : Component {
  Asset<Template> View;
};
REFLECT(AssetInstance, Component)

Node& MakeInstance(Asset<Template> view, Node* parent, const InstantiateOptions& options) {
  Node& instance = Instantiate(*view->Root, parent, options);
  instance.Add<AssetInstance>()->View = std::move(view);
  return instance;
}

}  // namespace

Task<Node*> AssetService::GetAssetInstance(std::string key, Node& parent, InstantiateOptions options) {
  if (key.empty()) throw std::invalid_argument("[AssetService] GetAsset invalid name provided ");
  // The parent may be destroyed during the wait; the Ref then tests as false, which a plain
  // reference couldn't show.
  Ref<Node> below = parent;
  auto view = co_await Load<Template>(key);
  if (!view || !below) co_return nullptr;
  co_return &MakeInstance(std::move(view), below.Get(), options);
}

Node& AssetService::GetAssetInstanceSync(const std::string& key, Node* parent, const InstantiateOptions& options) {
  auto view = LoadNow<Template>(key);
  if (!view) throw std::runtime_error("[AssetService] GetAssetSync > we dont have addressable for " + key);
  return MakeInstance(std::move(view), parent, options);
}

void AssetService::Forget(Node& instance) {
  if (auto* copy = instance.Get<AssetInstance>()) copy->View.LetGo();
}

void AssetService::Release(Node& instance) {
  // A node that is no copy stays as it is and is not destroyed.
  if (!instance.Get<AssetInstance>()) return;
  // Has to come before DestroyNow, which takes the component with the view away.
  Forget(instance);
  instance.DestroyNow();
}

std::string AssetService::KeyOf(const Node& instance) {
  auto* copy = instance.Get<AssetInstance>();
  return copy ? std::string(copy->View.Key()) : "";
}

}  // namespace platform
