/*
 * Runs the stage on which a hero or a pet is shown in what the player is looking at.
 * ShowItemPreview stops the wish in progress and starts Show, which changes the hero behind the
 * curtain if need be, dresses him, brings the pet, opens the curtain and then reports back. The
 * hero, the pet and the curtain's state outlast a wish, so that the next one can carry on from
 * wherever the last was stopped. All turning goes through TurnTo, which keeps the angle and the
 * stage's rotation together.
 */
#include "game/world/wardrobe/wardrobe_room.h"

#include "engine/async/waits.h"
#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/ui/pointers.h"
#include "game/foundation/container.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/slots/effects.h"

namespace world {

REFLECT(WardrobeRoomBehaviour, Component, Stage, MinionPlace, MinionEye, Curtain, Silhouette)

void WardrobeRoomBehaviour::ShowItemPreview(WardrobeLook look, std::function<void()> onItemDisplayed,
                                            bool showPreviewEffects) {
  // A wish that is stopped here doesn't get to its onItemDisplayed, so callers can't count on one
  // call for each request.
  showing.Stop();
  showing = Run(Show(std::move(look), std::move(onItemDisplayed), showPreviewEffects));
}

Task<> WardrobeRoomBehaviour::Show(WardrobeLook look, std::function<void()> onItemDisplayed, bool showPreviewEffects) {
  isAboutPet = !look.Skin;
  if (MinionEye) MinionEye->SetActive(isAboutPet);
  // A look without a hero keeps whoever is there; an empty stage gets the Painter.
  auto type = look.Hero.value_or(hero ? hero->Type : HeroType::Painter);
  bool isSomebodyElse = !hero || hero->Type != type;
  if (isSomebodyElse) co_await ShowHero(type);
  if (hero) {
    auto skin = look.Skin.value_or(Container::Get<HeroSkinsController>().CurrentSkin(type));
    // The turn isn't waited for: the skin changes .24 seconds into its .7, while his back is seen.
    // A hero who has just been brought in needs no such cover.
    if (!isSomebodyElse && look.Skin && showPreviewEffects) {
      constexpr float Seconds = .7f, BackIsSeen = .24f;
      TurnTo(360, Seconds);
      ui::SoundManager::PlayEffect("page", ui::SoundChannelType::UI);
      co_await Delay(BackIsSeen);
    }
    co_await hero->SetSkin(skin);
  }
  co_await ShowMinion(look.Minion);
  if (isCurtainClosed) co_await ShowSilhouette(type);
  // The flag may come from an earlier wish that was stopped behind the closed curtain. Checking it
  // rather than isSomebodyElse lets this wish open the curtain even if the hero is already the
  // right one.
  if (std::exchange(isCurtainClosed, false)) Curtain->Play("Opening");
  if (isAboutPet && minion && showPreviewEffects) Sparkle();
  if (onItemDisplayed) onItemDisplayed();
}

Task<> WardrobeRoomBehaviour::ShowHero(HeroType type) {
  // The first hero comes without the curtain, and one that is already closed isn't closed twice.
  // The flag is set before the wait, so a wish stopped during the closing leaves it set for the
  // next.
  if (hero && Curtain && !std::exchange(isCurtainClosed, true)) co_await Curtain->Play("Closing");
  auto* def = Container::Get<HeroesController>().GetHeroDef(type);
  auto view = def ? co_await Load<Template>(def->PreviewTemplate) : nullptr;
  // The old hero goes only after the load, so he isn't missing while it lasts.
  if (hero) hero->Object().DestroyNow();
  if (!view) co_return;
  if (auto* who = Instantiate(*view->Root, Stage.Get(), {.AtOrigin = true}).Get<HeroView>()) Welcome(*who);
}

// Before the curtain opens one sees who stands behind it.
Task<> WardrobeRoomBehaviour::ShowSilhouette(HeroType type) {
  auto* def = Container::Get<HeroesController>().GetHeroDef(type);
  auto material = co_await Load<Material>("Silhouette");
  auto view = def ? co_await Load<Template>(def->PreviewTemplate) : nullptr;
  if (!view || !material || !Silhouette) co_return;
  struct Shown {  // until the next wish, too
    Ref<Node> node;
    ~Shown() {
      if (node) node->DestroyNow();
    }
  } shown{&Instantiate(*view->Root, Silhouette.Get(), {.AtOrigin = true})};
  if (auto* who = shown.node->Get<HeroView>()) {
    who->SetAi(false);
    who->SetMaterial(material);
  }
  constexpr double Seconds = .5;
  co_await Delay(Seconds);
}

void WardrobeRoomBehaviour::Welcome(HeroView& who) {
  // Ends a turn still running for the hero before him and has the new one start facing front.
  TurnTo(0, 0);
  hero = &who;
  hero->SetAi(false);
  face = hero->Object().GetBelow<Face>();
  if (auto* body = hero->Get<Collider>()) body->SetEnabled(false);  // nobody in the house talks to him
}

Task<> WardrobeRoomBehaviour::ShowMinion(std::string key) {
  // The same key alone isn't enough: if its view didn't load, there is no minion, and it is tried
  // again. An empty key has nothing to load.
  if (key == minionKey && (minion || key.empty())) co_return;
  auto view = key.empty() ? nullptr : co_await Load<Template>(key);
  if (minion) minion->DestroyNow();
  // Set only after the load; if the wish is stopped before that, the key still belongs to the pet
  // that is standing there.
  minionKey = key;
  if (view) minion = &Instantiate(*view->Root, MinionPlace.Get(), {.AtOrigin = true});
}

// The effects that the stage has, round whoever is chosen there.
void WardrobeRoomBehaviour::Sparkle() {
  Vec3 at = isAboutPet && minion ? MinionPlace->Position() : Stage->Position();
  for (auto* effect : Stage->GetAll<BuildingEffect>()) effect->Play(at);
}

void WardrobeRoomBehaviour::ItemEquip() {
  Sparkle();
  // With a pet on show it isn't the hero's moment, so he makes no gesture.
  if (hero && hero->Animator && !isAboutPet) hero->Animator->SetTrigger("Wave");
  ui::SoundManager::PlayEffect("furniture-placed", ui::SoundChannelType::UI);
}
void WardrobeRoomBehaviour::ItemPurchase() {
  Sparkle();
  if (hero && hero->Animator && !isAboutPet) hero->Animator->SetTrigger("Laugh");
  ui::SoundManager::PlayEffect("purchase", ui::SoundChannelType::UI);
}

void WardrobeRoomBehaviour::Turn(float degrees) { TurnTo(angle + degrees, 0); }

void WardrobeRoomBehaviour::TurnTo(float degrees, float seconds) {
  // Otherwise two tweens would write the angle at the same time.
  turning.Kill();
  turning = Tween::Value(*this, angle, degrees, seconds, [this](float now) {
    angle = now;
    Stage->SetLocalRotation(Quat::Euler({0, 180 + now, 0}));
  });
  // Drops whole turns: after a turn to 360 the angle is 0 again, so the next TurnTo(360) goes all
  // the way round instead of standing still. The sign stays, so -370 becomes -10.
  turning.OnEnd([this] { angle = std::fmod(angle, 360.f); });
}

void WardrobeRoomBehaviour::OnLateUpdate() {
  if (face) face->LooksAt = nullptr;  // whoever speaks near by: he looks at the player
}

// Lies over the stage: a finger turns whoever stands there.
struct WardrobeTurntable : Component {
  void OnDrag(PointerEvent& event) override {
    constexpr float DegreesPerPixel = .4f;
    // A drag of 100 pixels to the right turns the stage by -40 degrees.
    if (auto* room = Scene::First<WardrobeRoomBehaviour>()) room->Turn(-event.Delta.x * DegreesPerPixel);
  }
};
REFLECT(WardrobeTurntable, Component)

}  // namespace world
