/*
 * Two cheats prepare the game for filming. One changes shared definitions and data in place, and
 * nothing here turns that back; the other starts or stops a camera sweep, whose task lives in the
 * CameraSweep service so that the next call can find it.
 */
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "game/foundation/cheats.h"
#include "game/level_parts/boosters/bomb.h"
#include "game/offers/subscription/subscription.h"
#include "game/world/camera/compound_camera.h"
#include "game/world/heroes/heroes_controller.h"

// For those who make films and pictures of the game.
namespace cheats {
namespace {

CHEATS("DEV", {"ENABLE FOR MARKETING",
               [] {  // until the next start
                 for (auto& booster : Get<play::BoostersDef>().Boosters)
                   if (auto* bomb = dynamic_cast<level_parts::BombBoosterDef*>(booster.get())) {
                     bomb->Radius = 9999;
                     bomb->BombBonusStep = .3f;
                   }
                 Get<offers::SubscriptionData>().HasSubscription = true;
                 Get<world::HeroesController>().SetEnabled(false);
                 Get<CheatsData>().IsForMarketing = true;
               },
               true})

// To one side and back, as far as the room goes.
struct CameraSweep {
  Task<> Run() {
    constexpr float Speed = 60, Length = 25;  // pixels a second, seconds
    const Vec2 Middle(static_cast<float>(Screen::Size().x) / 2, static_cast<float>(Screen::Size().y) / 2);
    // Has no end of its own. Each way lasts 25 s at 60 pixels a second, so 1500 pixels, then the
    // sign turns; a frame of 0.02 s moves 1.2. The camera is looked up each frame, so a scene
    // without one is just waited through.
    for (float way = 1;; way = -way)
      for (double end = Time::Now() + Length; Time::Now() < end; co_await NextFrame())
        if (auto* camera = Scene::First<world::CompoundCamera>())
          camera->Move(Middle, {way * Speed * Time::Delta(), 0});
  }
  Task<> running;
  Scope scope;
};
SERVICE(CameraSweep)

CHEATS("DEV", {"SwitchCameraPingPong",
               [] {
                 auto& sweep = Get<CameraSweep>();
                 // The same command starts and stops: only a sweep that is over is begun anew.
                 if (sweep.running.IsOver()) sweep.running = sweep.Run();
                 else sweep.running.Stop();
               },
               true})

}  // namespace
}  // namespace cheats
