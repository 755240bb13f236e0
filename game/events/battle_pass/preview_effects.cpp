/*
 * Components for the root of a preview scene that change the room while the scene is shown. Staged
 * calls Apply on each of them once the scene stands, and Abort on each before it destroys the
 * scene. The hiding ones act on things outside the scene, so their Abort has to bring these back.
 * The placing ones load a template and instantiate it below the scene, where it is destroyed
 * together with it, so they define no Abort.
 */
#include "engine/assets/template.h"
#include "engine/walking/agent.h"
#include "game/foundation/container.h"
#include "game/story/scenes/timeline_references.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/minions/minions.h"
#include "game/world/rooms/decor_views.h"
#include "game/world/slots/effects.h"

// On the root of a season's preview scene: who and what steps aside while it is shown, and who comes.
namespace events {
namespace {

using world::HeroType, world::IPreviewEffect;

// No earlier state is kept: Abort asks for every listed id to be visible, whatever it was before
// Apply.
struct HideDecorPreviewEffect : Component, IPreviewEffect {
  std::vector<std::string> decorIds;
  void Apply() override { SetVisible(false); }
  void Abort() override { SetVisible(true); }

private:
  void SetVisible(bool isVisible) const {
    for (auto& id : decorIds) Container::Get<world::DecorViewController>().SetDecorVisible(id, isVisible);
  }
};
REFLECT(HideDecorPreviewEffect, Component, decorIds)

// Everybody, with their pets.
struct HideHeroViewsPreviewEffect : Component, IPreviewEffect {
  void Apply() override {
    Container::Get<world::MinionsViewController>().Deactivate();
    Container::Get<world::HeroesController>().SetEnabled(false);
  }
  // Undoes Apply in reverse order: the heroes are enabled before the minions are activated.
  void Abort() override {
    Container::Get<world::HeroesController>().SetEnabled(true);
    Container::Get<world::MinionsViewController>().Activate();
  }
};
REFLECT(HideHeroViewsPreviewEffect, Component)

// What scenes know by a name, if it is to be seen.
struct HideTimelineReferencePreviewEffect : Component, IPreviewEffect {
  std::string timelineReferenceId;
  void Apply() override {
    auto* reference = Container::Get<story::TimelineReferenceManager>().Get(timelineReferenceId);
    // Only what is active now is remembered, so that Abort doesn't show a thing that was hidden
    // before the preview.
    hidden = reference && reference->Object().IsActive() ? &reference->Object() : nullptr;
    if (hidden) hidden->SetActive(false);
  }
  void Abort() override {
    // The exchange empties the field, so a second Abort, or one after an Apply that hid nothing,
    // does nothing.
    if (auto back = std::exchange(hidden, nullptr)) back->SetActive(true);
  }

private:
  Ref<Node> hidden;
};
REFLECT(HideTimelineReferencePreviewEffect, Component, timelineReferenceId)

// ---- who comes, and goes with the scene ----

struct BoolAnimatorParameter {
  std::string Name;
  bool Value = true;
};
REFLECT(BoolAnimatorParameter, void, Name, Value)

struct PlacingPreviewEffect : Component, IPreviewEffect {
  // Where the newcomer stands; unset, it is the node that carries this effect.
  Ref<Node> parent;
  std::vector<BoolAnimatorParameter> animatorParameters;
  // Doesn't wait for the template: the preview goes on, and the newcomer appears once it is
  // loaded.
  void Apply() override { Run(Place()); }

protected:
  // The template to load. When the load yields nothing, Place() ends and nobody comes.
  virtual std::string View() const = 0;
  virtual Task<> Dress(world::HeroView&) { co_return; }

private:
  Task<> Place() {
    auto view = co_await Load<Template>(View());
    if (!view) co_return;
    auto& who = Instantiate(*view->Root, parent ? parent.Get() : &Object(), {.AtOrigin = true});
    // The newcomer is here to be looked at, so its own behaviour is switched off, for pets and
    // heroes alike.
    if (auto* pet = who.Get<world::MinionView>()) pet->SetAi(false);
    if (auto* hero = who.Get<world::HeroView>()) {
      hero->SetAi(false);
      // Awaited before the animator is looked up, so the parameters are set on the one that is
      // there after the change of skin.
      co_await Dress(*hero);
    }
    if (auto* animator = who.GetBelow<Animator>())
      for (auto& [name, value] : animatorParameters) animator->Set(name, value);
  }
};
REFLECT(PlacingPreviewEffect, Component, parent, animatorParameters)

struct InstantiateTemplatePreviewEffect : PlacingPreviewEffect {
  std::string TemplateName;
  std::string View() const override { return TemplateName; }
};
REFLECT(InstantiateTemplatePreviewEffect, PlacingPreviewEffect, TemplateName)

// The hero as everybody knows him.
struct InstantiateHeroPreviewEffect : PlacingPreviewEffect {
  HeroType heroType{};
  std::string View() const override {
    auto* hero = Container::Get<world::HeroesController>().GetHeroDef(heroType);
    return hero ? hero->Template : "";
  }
};
REFLECT(InstantiateHeroPreviewEffect, PlacingPreviewEffect, heroType)

// The hero in clothes that the player may not have yet.
struct InstantiateHeroPreviewTemplateEffect : PlacingPreviewEffect {
  HeroType heroType{};
  std::string skinName;
  std::string View() const override {
    auto* hero = Container::Get<world::HeroesController>().GetHeroDef(heroType);
    return hero ? hero->PreviewTemplate : "";
  }
  Task<> Dress(world::HeroView& hero) override {
    // An empty name leaves the template's own look.
    if (!skinName.empty()) co_await hero.SetSkin(skinName);
  }
};
REFLECT(InstantiateHeroPreviewTemplateEffect, PlacingPreviewEffect, heroType, skinName)

}  // namespace
}  // namespace events
