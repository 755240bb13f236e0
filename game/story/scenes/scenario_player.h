#pragma once
#include "engine/async/gate.h"
#include "engine/motion/timeline.h"
#include "game/story/scenes/quest_screen.h"

namespace story {

// Plays scenes, one at a time, whoever asks: steps of quests, scenes of their own, lessons.
//
//   Get<ScenarioPlayer>().Play("Scenes/LastStop", [](bool wasPlayed) { … });
//
// The stage is as it was before when it calls back, which it does once, also when there is nothing to play.
class ScenarioPlayer {
public:
  engine::Event<> PlayingStarted, PlayingStopped;  // around scenes that follow each other

  void Play(std::string path, std::function<void(bool wasPlayed)> onComplete = {});
  void Stop();  // also one that is still to begin
  bool IsPlaying() const { return static_cast<bool>(playingScenario); }
  engine::TimelinePlayer* PlayingScenario() const { return playingScenario.Get(); }
  QuestScreen* SkipWindow() const { return questScreen.get(); }  // while one is played

private:
  engine::Task<> Run(std::string path, std::function<void(bool)> onComplete);
  engine::Task<bool> PlayScene(std::string path, int stopped);
  engine::Task<> BringPerson(std::string who, engine::Ref<engine::Node> scene);
  void OnCutsceneSkip();

  std::shared_ptr<QuestScreen> questScreen;
  engine::Ref<engine::TimelinePlayer> playingScenario;
  engine::Gate stage;
  int recursionDepth = 0, stops = 0;

public:
  engine::Scope scope;
};

// What steps aside while a scene is played: people who wander about, the home screen, the player's hand on the camera.
// A guard that is made before the scene begins, and dies after its end:
//
//   ASIDE("Pets", [] { return PetsAway(); })
namespace detail {
bool AddAside(const char* name, std::function<std::shared_ptr<void>()> make);
}

}  // namespace story

#define ASIDE(Name, ...)                                                                                              \
  [[maybe_unused]] static const bool ENGINE_JOIN(                                                                     \
      aside, __COUNTER__) = ::story::detail::AddAside(Name, []() -> std::shared_ptr<void> {                           \
    using Guard = decltype((__VA_ARGS__)());                                                                          \
    return std::shared_ptr<void>(new Guard((__VA_ARGS__)()), [](void* guard) { delete static_cast<Guard*>(guard); }); \
  });
