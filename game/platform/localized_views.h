#pragma once
#include "engine/core/event.h"
#include "engine/scene/component.h"

namespace platform {

// What shows another thing in each language, and follows it at once.
struct LocalizedView : engine::Component {
  void OnWake() override;

protected:
  virtual void Refresh() = 0;

private:
  engine::Subscription language, words;
};

// What the Text beside it says:
//   <Text Style="Name"/> <LocalizeText Key="ui.common.reward"/>
// Words that are no key stand there as they are. Without a key it leaves the text alone.
struct LocalizeText : LocalizedView {
  std::string Key, Format;  // words around it: "({0})"
  void Show(std::string key);

protected:
  void Refresh() override;
};

}  // namespace platform
