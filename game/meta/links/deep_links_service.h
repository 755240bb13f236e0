#pragma once
#include <optional>
#include <string>

#include "engine/core/ordered_map.h"
#include "game/foundation/application_event_provider.h"

namespace meta {

// "vantorell://open?reward=soup&onboarding=poster": what stands there counts as it is.
class Deeplink {
public:
  std::string Base;  // before the question mark
  engine::OrderedMap<std::string, std::string> Params;

  static std::optional<Deeplink> TryParse(std::string_view text);  // empty when it is no link
  bool ContainsKey(const std::string& key) const { return Params.Find(key) != nullptr; }
  std::optional<std::string> GetValue(const std::string& key) const;
};

// Links that open the game, or reach it while it runs. A computer hands them to a new program, which lays them into the
// player's folder and calls the game to the front (main.cpp); there it finds them when it starts, and when it is seen.
class DeepLinksService {
public:
  static constexpr auto File = "Link.txt";
  engine::Event<const Deeplink&> LinkReceived;
  std::optional<Deeplink> ActiveLink;  // the last one that came

  explicit DeepLinksService(foundation::ApplicationEventProvider& application) : application(application) {}
  void Initialize();

private:
  void Look();
  foundation::ApplicationEventProvider& application;
  engine::Subscription paused, focus;
};

}  // namespace meta
