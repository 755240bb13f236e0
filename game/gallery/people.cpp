/*
 * Puts the game's figures on show in two ways. CastShow waits for a first figure, turns off the
 * heroes' own AI and leads the figures through a fixed list of moves without end. ParlourLife
 * waits for a finished walk mesh, has the heroes controller bring in its heroes, and adds a cat
 * that is set up with the painter's object.
 */
#include "engine/core/time.h"
#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/scene_utils.h"
#include "game/platform/asset_service.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/minions/minions.h"

namespace gallery {
namespace {

// Everybody does everything, one after the other.
struct CastShow : Component {
  Ref<Text> Label;
  void OnStart() override { Run(Show()); }

private:
  Task<> Show() {
    co_await Until([] { return Scene::First<Figure>(); });
    // With their AI on, heroes would act on their own in the middle of the show.
    for (auto* hero : Scene::All<world::HeroView>()) hero->SetAi(false);
    for (;;)
      for (std::string_view move : {"Idle", "Walk", "Talk", "Listen", "Sit", "Wave", "Laugh", "Shrug", "Startled",
                                    "Point", "Press", "Stamp", "Polish", "Eat", "Give"}) {
        Label->Value = move;
        for (auto* figure : Scene::All<Figure>()) {
          auto& animator = *figure->Get<Animator>();
          // A figure without a left arm counts as a pet and takes part in Walk alone.
          bool isPet = !figure->Bone("ArmLeft");
          if (isPet && move != "Walk") continue;
          // People sit during Sit only: every other move clears the flag, so Wave gets them up
          // again. A pet's animator is not touched here.
          if (move == "Sit" || !isPet) animator.Set("IsSitting", move == "Sit");
          if (move == "Walk") animator.Set("IsWalking", true);
          else if (move != "Idle" && move != "Sit") animator.Play(std::string(move));
        }
        co_await Delay(move == "Idle" ? 2 : 2.4);
        // Walking lasts until its flag is cleared, unlike the moves that are played once. The
        // animators are looked up anew, as figures may have come or gone during the delay.
        for (auto* animator : Scene::All<Animator>())
          if (animator->Get<Figure>() && animator->Value("IsWalking")) animator->Set("IsWalking", false);
      }
  }
};
REFLECT(CastShow, Component, Label)

// Brings those who live in the parlour into it, with a cat.
struct ParlourLife : Component {
  void OnStart() override { Run(Live()); }
  void OnDestroy() override {
    // The cat was made here and goes with this component; it is still empty if that happens before
    // Live has got so far. The heroes belong to their controller, which is only switched off.
    if (cat) cat->Destroy();
    if (auto* heroes = Find<world::HeroesController>()) heroes->SetEnabled(false);
  }

private:
  Ref<Node> cat;
  Task<> Live() {
    co_await Until([] { return Scene::First<WalkMesh>() && !Walking::IsBeingBuilt(); });
    auto& heroes = Container::Get<world::HeroesController>();
    heroes.EnableVisibility();
    heroes.UpdateVisibility(true);
    co_await Until([&] { return heroes.GetHeroView(world::HeroType::Builder); });
    heroes.SetEnabled(true);
    auto* mira = heroes.GetHeroView(world::HeroType::Painter);
    cat = platform::AssetService::GetAssetInstanceSync("People/Tuesday", &heroes.Root());
    cat->Get<world::MinionView>()->Initialize("Tuesday", mira->Object());
  }
};
REFLECT(ParlourLife, Component)

}  // namespace
}  // namespace gallery
