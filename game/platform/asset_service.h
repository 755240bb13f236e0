#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "engine/async/task.h"

namespace platform {

// Copies of views, by their keys. Sprites, sounds and all else are had by Load and LoadNow.
struct AssetService {
  // Null when there is no such view, or no parent any more when it has come.
  static Task<Node*> GetAssetInstance(std::string key, Node& parent, InstantiateOptions options = {});
  static Node& GetAssetInstanceSync(const std::string& key, Node* parent = nullptr,
                                    const InstantiateOptions& options = {});  // throws when there is none
  // A copy's view goes with the last of them. Others leave it in memory for the next time.
  static void Forget(Node& instance);
  static void Release(Node& instance);             // and this one at once
  static std::string KeyOf(const Node& instance);  // of its view; empty for what is no copy
};

}  // namespace platform
