#pragma once
#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/platform/localization.h"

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

// How long it is until a moment, once a second, for views that code leads. Others have LocalizedTimeToEventBinding.
struct LocalizedTimeToEventElement : LocalizedView {
  std::int64_t timeToEnd = 0;  // UTC seconds
  std::string format = "{0}";
  bool localizeFormat = false;  // it is the key of a text
  TimeFormat timeFormat = TimeFormat::DHs_HHMMSSc;
  engine::Event<std::string> Updated;

  void ForceUpdate() { Refresh(); }  // for the first text, once somebody listens
  void OnEnable() override { Run(Tick()); }

protected:
  void Refresh() override;

private:
  engine::Task<> Tick();
};

}  // namespace platform
