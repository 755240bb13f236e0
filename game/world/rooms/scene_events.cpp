/*
 * Lets things in a room set one another off by the name of an event. The emitting effect sends its
 * name to SceneEventsController, which calls whoever has subscribed under it; the receivers then
 * run a callback or play interaction effects. They listen from OnEnable to OnDisable, and an event
 * sent outside that time is not kept for them.
 */
#include "game/world/rooms/scene_events.h"

#include "engine/scene/callbacks.h"
#include "game/foundation/service.h"
#include "game/world/slots/effects.h"

namespace world {

SERVICE(SceneEventsController)

struct SceneEventEmiterInteractionEffect : UserInteractionEffect {
  std::string eventName;
  void Play() override { Container::Get<SceneEventsController>().Emit(eventName); }
};
REFLECT(SceneEventEmiterInteractionEffect, UserInteractionEffect, eventName)

namespace {

struct Receiver : Component {
  std::string eventName;
  void OnEnable() override {
    // The name is read here, so a changed eventName counts from the next OnEnable.
    listening = Container::Get<SceneEventsController>().Subscribe(eventName, [this] { React(); });
  }
  void OnDisable() override { listening.End(); }

protected:
  virtual void React() = 0;

private:
  Subscription listening;
};

}  // namespace

struct SceneEventReceiver : Receiver {
  Callbacks handler;
  void React() override { handler(); }
};
REFLECT(SceneEventReceiver, Component, eventName, handler)

struct PlayUserInteractionOnSceneEvent : Receiver {
  std::vector<Ref<UserInteractionEffect>> interactions;  // none: those of its own object
  void React() override {
    if (interactions.empty())
      for (auto* effect : Object().GetAll<UserInteractionEffect>()) effect->Play();
    for (auto& effect : interactions)
      if (effect) effect->Play();
  }
};
REFLECT(PlayUserInteractionOnSceneEvent, Component, eventName, interactions)

}  // namespace world
