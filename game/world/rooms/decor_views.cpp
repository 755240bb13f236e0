/*
 * Keeps the views of one room's decorations in step with the reactive decor data. Activate
 * subscribes to insertions and removals and creates what is already there; from then on each
 * change creates a view or lets one leave with its effects and clip. Creation waits for an asset,
 * so the room and the data are checked again afterwards. Deactivate ends the subscriptions and
 * drops the views at once, without any farewell.
 */
#include "game/world/rooms/decor_views.h"

#include "engine/motion/clip.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/world/slots/effects.h"

namespace world {

SERVICE(DecorViewController)

// Shows how a decoration comes and goes, where it has clips for it.
struct DecorAnimation : Component {
  Ref<ClipPlayer> animation;  // none: the first one below
  std::string showingClip = "Showing", hidingClip = "Hiding";

  Task<> SetVisible(bool isVisible) {
    // The search below the object is used only when no player was assigned.
    auto* player = animation ? animation.Get() : Object().GetBelow<ClipPlayer>(true);
    if (!player) co_return;
    auto &wanted = isVisible ? showingClip : hidingClip, &other = isVisible ? hidingClip : showingClip;
    // With only the opposite clip there, its first frame serves as the pose: hiding starts from
    // the shown state, so frame 0 of Hiding looks shown.
    if (player->Find(wanted)) co_await player->Play(wanted);
    else if (player->Find(other)) player->Sample(other, 0);
  }
};
REFLECT(DecorAnimation, Component, animation, showingClip, hidingClip)

Task<> DecorViewController::Activate(Node& room, std::string locationId) {
  // Ends the former room's subscriptions and views first, so calling this twice in a row doesn't
  // double them.
  Deactivate();
  root = &room;
  location = std::move(locationId);
  inserted = data.Decors.OnItemInsert.Subscribe([this](std::string, DecorData decor) { Detach(CreateDecor(decor)); });
  removed = data.Decors.OnItemRemoved.Subscribe([this](const std::string& id) { RemoveDecor(id); });
  std::vector<Task<>> coming;
  for (auto& [id, decor] : data.Decors.Items()) coming.push_back(CreateDecor(decor));
  // Over only when the decorations are loaded and their showing clips have played.
  co_await All(std::move(coming));
}

void DecorViewController::Deactivate() {
  inserted.End();
  removed.End();
  // The map is emptied before the views are destroyed.
  for (auto& [id, view] : std::exchange(instantiatedDecors, {}))
    if (view) view->Destroy();
  root = nullptr;
}

void DecorViewController::SetDecorVisible(const std::string& id, bool isVisible) {
  if (auto found = instantiatedDecors.find(id); found != instantiatedDecors.end() && found->second)
    found->second->SetActive(isVisible);
}

Task<> DecorViewController::CreateDecor(DecorData decor) {
  auto* known = def.GetDecor(decor.Id);
  if (!known || !decor.IsVisible || known->Location != location || !root) co_return;
  // Remembers the room this view was asked for, to compare with root after the wait.
  Ref<Node> in = root;
  auto* view = co_await platform::AssetService::GetAssetInstance(known->Template, *root);
  if (!view) co_return;
  auto* now = data.Decors.Find(decor.Id);
  // The room may have changed, the decoration may have been removed or hidden, or another call may
  // have been quicker; the late copy is then destroyed.
  if (in != root || !now || !now->IsVisible || instantiatedDecors[decor.Id]) co_return view->Destroy();
  view->Name = decor.Id;
  instantiatedDecors[decor.Id] = view;
  if (auto* animation = view->Get<DecorAnimation>()) co_await animation->SetVisible(true);
}

static Task<> Leave(Ref<Node> view) {
  auto effects = view->GetAll<DestroyEffect>();
  if (effects.empty())
    effects = {static_cast<DestroyEffect*>(view->Add(*FindType<Component>("RandomParticleDestroyEffect")))};
  for (auto* effect : effects) effect->Play();
  if (auto* animation = view->Get<DecorAnimation>()) co_await animation->SetVisible(false);
  // The room can be unloaded while the clip plays, which leaves the Ref empty.
  if (view) view->Destroy();
}
void DecorViewController::RemoveDecor(const std::string& id) {
  // Taken out of the map before it leaves, so the same id can get a new view while the old one
  // still plays its end.
  auto found = instantiatedDecors.extract(id);
  if (found && found.mapped()) Detach(Leave(found.mapped()));
}

}  // namespace world
