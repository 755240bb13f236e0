/*
 * Dresses a figure and lays clips over what its animator does. OnWake hangs copies of the clothes
 * on the bones they are named after and gives the animator the states of Moves, with clips cut
 * down to what this figure has. Lay and Lift add layers and turn them round; OnLateUpdate moves
 * them on in time and puts them into the pose.
 */
#include "engine/figures/figure.h"

#include "engine/assets/template.h"
#include "engine/core/time.h"
#include "engine/space/body.h"
#include "engine/space/world_picture.h"

namespace engine {

REFLECT(Figure, Component, Moves, Wears)

// A clip is a file of its own, written as in views.
static const bool loadsClips = AddLoader<Clip>(
    {"clip"},
    [](const ContentFile& file) {
      auto root = ParseTemplate("<Object><ClipPlayer>" + file.Read() + "</ClipPlayer></Object>", file.path);
      auto* player = root ? root->Get<ClipPlayer>() : nullptr;
      if (!player || player->Clips.size() != 1) throw std::runtime_error(file.path + " is no clip");
      return std::make_shared<Clip>(std::move(player->Clips[0]));
    },
    Stays::UntilUnloaded);

// Shadows in a room are drawn when things have come or gone; those of people would stay behind. So would snow.
static void MakeAlive(const Node& node) {
  for (auto* body : node.AllBelow<Body>(true)) {
    body->Casts = false;
    if (body->Material && body->Material->Name == "Room") body->Material = LoadNow<Material>("RoomAlive");
  }
}

Node* Figure::Bone(std::string_view name) const {
  Node* bone = nullptr;
  Object().EachBelow(
      [&](Node& node) {
        if (!bone && node.Name == name) bone = &node;
      },
      true);
  return bone;
}

void Figure::Wear(const Asset<Template>& clothes) {
  // Wears takes the new clothes even as they are compared; the same ones again change nothing.
  if (std::exchange(Wears, clothes) == clothes) return;
  for (auto& part : std::exchange(worn, {}))
    if (part) part->DestroyNow();
  if (clothes) WearBelow(*clothes->Root);
}

void Figure::WearBelow(const Node& clothes) {
  for (auto& part : clothes.Children()) {
    auto* bone = part->Name == "Object" ? nullptr : Bone(part->Name);
    if (!bone) {
      WearBelow(*part);  // without a name: several parts that belong together
      continue;
    }
    auto& copy = Instantiate(*part, bone);
    // From here on it no longer answers to the name of its bone.
    copy.Name = "Worn";
    copy.SetLayer(Object().Layer());
    MakeAlive(copy);
    worn.emplace_back(copy);
  }
}

std::shared_ptr<const Clip> Figure::ClipOf(const std::string& name) {
  auto found = clips.find(name);
  if (found != clips.end()) return found->second;
  auto all = LoadNow<Clip>("Clips/" + name);
  // A missing clip is remembered as well, and not looked for again.
  if (!all) return clips[name] = nullptr;
  // A copy, because the loaded clip is shared with other figures, which may have bones that this
  // one lacks.
  auto own = std::make_shared<Clip>(*all);
  std::erase_if(own->Tracks, [&](auto& track) { return !Object().Find(track.Target); });
  return clips[name] = own;
}

void Figure::OnWake() {
  MakeAlive(Object());
  Object().SetLayer(PeopleLayer);
  if (Wears) WearBelow(*Wears->Root);
  auto* animator = Get<Animator>();
  auto* states = animator && Moves ? Moves->Root->Get<Animator>() : nullptr;
  if (!states) return;
  canSit = std::ranges::count(states->Parameters, "IsSitting", &AnimatorStates::Parameter::Name);
  for (auto& state : states->States)
    if (!state.Clip.empty()) animator->Replace(state.Clip, ClipOf(state.Clip));
  // The pointer leads to the states but owns the template around them, which therefore lives for
  // as long as the pointer is held.
  animator->Use(std::shared_ptr<const AnimatorStates>(std::shared_ptr<Template>(Moves), states));
}

void Figure::Lay(const std::string& name) {
  auto found = std::ranges::find(layers, name, &Layer::name);
  if (found != layers.end()) {
    // Goes on from where it is, so a layer that was on its way back does not jump.
    found->speed = 1;
    return;
  }
  if (auto clip = ClipOf(name)) layers.push_back({name, clip, pose.Bind(Object(), *clip)});
}

void Figure::Lift(const std::string& name) {
  auto found = std::ranges::find(layers, name, &Layer::name);
  // It goes in OnLateUpdate once its time is back at 0: lifted .4 seconds in, it takes another .4.
  if (found != layers.end()) found->speed = -1;
}

void Figure::OnLateUpdate() {
  if (canSit) Get<Animator>()->Value("IsSitting") ? Lay("Sit") : Lift("Sit");
  if (layers.empty()) return;
  for (auto& layer : layers)
    layer.time = std::clamp(layer.time + layer.speed * Time::Delta(), 0.f, layer.clip->Seconds());
  // The speed is asked too, since a layer can also be at 0 because it has only just been laid.
  if (std::erase_if(layers, [](auto& layer) { return layer.speed < 0 && layer.time <= 0; })) pose.Restore();
  for (int i = 0; auto& layer : layers) pose.Add(*layer.clip, layer.tracks, layer.time, 1, i++);
  pose.Apply();
}

}  // namespace engine
