#pragma once
#include "engine/scene/node.h"

namespace ui {

enum class TweenTargetLifetime { WhileExist = 0, WhileVisible = 1, WhileRendering = 2 };

// A place on the screen that others know by name, wherever it is: the gold counter's icon, to which coins fly.
struct TweenTarget : engine::Component {
  std::string id;
  TweenTargetLifetime lifetime = TweenTargetLifetime::WhileExist;  // for how long it can be found

  static engine::Node* Get(std::string_view id);  // null when nobody has the name
  void SetId(std::string value);

  void OnWake() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void OnDestroy() override { Unregister(); }

private:
  void Register();
  void Unregister();
  bool isStarted = false;
};

}  // namespace ui
