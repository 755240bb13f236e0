#pragma once
#include "engine/assets/asset.h"
#include "engine/render/texture.h"
#include "engine/scene/node.h"

namespace world {

// Lets somebody speak: at most one bubble at a time stands over him. Who is near looks at whoever speaks.
struct Speaker : engine::Component {
  engine::Ref<engine::Node> speechPoint;

  void Speak(const std::string& text, float duration = 0);  // 0: until it is cleared; without a text it only clears
  void ShowDialogBubble();
  void HideDialogBubble();
  void SpawnEmotion(const engine::Asset<engine::Sprite>& sprite, float scale);
  void Clear();
  bool HearsSomebody() const;  // who is near, and speaks
  void OnDisable() override { Clear(); }

private:
  engine::Ref<engine::Node> dialogBubble, emotionBubble, speechBubble;
  engine::Node& Create(const std::string& bubble);
  engine::Task<> ClearAfter(engine::Ref<engine::Node> said, float seconds);
  void DrawLooks(bool here) const;
};

// People at home are silent while a lesson speaks, and behind a window.
bool IsChatHeard();

// One of the texts "key.1", "key.2" …; empty when there are none.
std::string RandomPhrase(const std::string& key);

}  // namespace world
