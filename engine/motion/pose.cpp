/*
 * Resolves the names that content gives to numbers of a node or its components, and mixes the
 * clips that drive them. `Bind` turns the tracks of a clip into places in one shared list, so
 * clips that name the same path and field meet in one entry. Then, for each frame, `Add` is called
 * for each clip, lower layers first, and `Apply` writes the results.
 */
#include "engine/motion/pose.h"

#include "engine/core/convert.h"
#include "engine/motion/clip.h"

namespace engine::detail {

// ---- numbers ----

Number::Number(Node& of, std::string_view name) {
  static constexpr std::pair<std::string_view, What> names[] = {
      {"Position", Position}, {"Rotation", Rotation}, {"Scale", Scale}, {"Size", Size}, {"Active", Active}};
  auto dot = name.find('.');
  auto first = name.substr(0, dot), rest = dot == name.npos ? "" : name.substr(dot + 1);
  for (auto& [text, kind] : names) {
    if (first != text) continue;
    int axes = kind == Active ? 0 : kind == Size ? 2 : 3;
    // 'x', 'y' and 'z' give 0, 1 and 2, and a bare Rotation means z. A "w" would give -1 as well,
    // which is why `all` also asks for an empty rest.
    axis = rest.size() == 1 ? static_cast<int>(rest[0] - 'x') : kind == Rotation && rest.empty() ? 2 : -1;
    bool all = axis == -1 && rest.empty() && (kind == Scale || kind == Active);
    // Position without an axis, Size.z or Active.x end up here. The name may still be that of a
    // component, so the search goes on below.
    if (!all && (axis < 0 || axis >= axes)) break;
    what = kind;
    node = of;
    if (what == Rotation) angles = std::make_shared<Vec3>(of.LocalRotation().ToEuler());
    return;
  }
  for (auto& own : of.Components()) {
    auto& component = *own;
    auto* type = FindType(typeid(component));
    if (!type || type->name != first || rest.empty()) continue;
    *this = Number(component, rest);
    return;
  }
  throw std::runtime_error("there is no " + std::string(name) + " that a number can drive");
}

Number::Number(Component& of, std::string_view field) : component(of), member(FindByPath(of, field)) {
  // This relies on the order of `ValueType`: kinds after Double are refused, except Enum.
  if (member.type->kind > ValueType::Double && member.type->kind != ValueType::Enum)
    throw std::runtime_error(std::string(field) + " is no number");
}

float Number::Get() const {
  if (what == Field) {
    if (!component) return 0;
    if (member.type->kind == ValueType::Float) return *static_cast<const float*>(member.value);
    return Convert<float>(*member.type, member.value);
  }
  const Node* n = node.Get();
  if (!n) return 0;
  auto part = [&](Vec3 v) { return axis == 1 ? v.y : axis == 2 ? v.z : v.x; };
  switch (what) {
    case Position: return axis < 2 && n->HasRect() ? n->RectAnchors().Position[axis] : part(n->LocalPosition());
    case Rotation:
      // The kept angles hold as long as they still give the node's rotation. Only when something
      // else has turned it are they read back, because one rotation can be written as different
      // angles.
      if (n->LocalRotation() != Quat::Euler(*angles)) *angles = n->LocalRotation().ToEuler();
      return part(*angles);
    case Scale: return part(n->LocalScale());
    case Size: return n->Size()[axis];
    default: return n->IsActiveSelf();
  }
}

void Number::Set(float value) const {
  if (what == Field) {
    if (!component) return;
    if (member.type->kind == ValueType::Float) *static_cast<float*>(member.value) = value;
    else Convert(*member.type, member.value, valueType<float>, &value);
    return;
  }
  Node* n = node.Get();
  if (!n) return;
  auto with = [&](Vec3 v) {
    (axis == 1 ? v.y : axis == 2 ? v.z : v.x) = value;
    return v;
  };
  switch (what) {
    case Position:
      if (axis < 2 && n->HasRect()) {
        auto anchors = n->RectAnchors();
        anchors.Position[axis] = value;
        n->SetRectAnchors(anchors);
      } else {
        n->SetLocalPosition(with(n->LocalPosition()));
      }
      break;
    // Just this axis changes. The other two come from the shared angles, so tracks for x and y of
    // one node add up instead of undoing each other.
    case Rotation: n->SetLocalRotation(Quat::Euler(*angles = with(*angles))); break;
    case Scale: n->SetLocalScale(axis < 0 ? Vec3(value, value, value) : with(n->LocalScale())); break;
    case Size: n->SetSize(axis, value); break;
    default: n->SetActive(value > .5f);
  }
}

float Number::Way(float from, float to) const {
  // The remainder lies between -180 and 180: from 0 to 350 it is -10.
  return what == Rotation ? std::remainder(to - from, 360.f) : to - from;
}

void Number::ShareAngles(const Number& other) {
  if (angles && other.angles && node == other.node) angles = other.angles;
}

// ---- poses ----

Pose::Tracks Pose::Bind(Node& root, const Clip& clip) {
  Tracks tracks;
  for (auto& track : clip.Tracks) {
    auto name = track.Target + ":" + track.Field;
    // An entry whose object is gone is passed over and a new one is appended. Old ones stay in the
    // list, so places handed out before remain valid.
    auto found = std::ranges::find_if(numbers, [&](auto& n) { return n.name == name && n.number.IsAlive(); });
    // When nothing was found, this is the current size, which is just where `push_back` puts the
    // new number. A failure replaces it with -1 below.
    tracks.push_back(static_cast<int>(found - numbers.begin()));
    if (found != numbers.end()) continue;
    try {
      Node* target = root.Find(track.Target);
      if (!target) throw std::runtime_error("there is no object \"" + track.Target + "\"");
      Number number(*target, track.Field);
      for (auto& other : numbers) number.ShareAngles(other.number);
      numbers.push_back({number, name});
    } catch (const std::exception& error) {
      Console::ErrorOnce(root.Path() + ": clip " + clip.Name + ": " + error.what());
      tracks.back() = -1;
    }
  }
  return tracks;
}

bool Pose::IsAlive(const Tracks& tracks) const {
  // Tracks that were not found don't count, or a clip with one wrong name would seem dead for
  // good.
  return std::ranges::all_of(tracks, [&](int place) { return place < 0 || numbers[place].number.IsAlive(); });
}

float Pose::Driven::Mixed() const { return weight >= 1 ? mean : below + number.Way(below, mean) * weight; }

void Pose::Add(const Clip& clip, const Tracks& tracks, float time, float weight, int layer) {
  for (std::size_t i = 0; i < tracks.size(); ++i) {
    if (tracks[i] < 0) continue;
    auto& n = numbers[tracks[i]];
    // The value from before any clip is read once, when driving begins, and not again while it
    // goes on, since by then the number holds mixed values.
    if (!std::exchange(n.driven, true)) n.rest = n.number.Get();
    if (!std::exchange(n.touched, true)) {
      n.below = n.rest;
      n.weight = 0;
      n.layer = layer;
    }
    // A new layer begins: what the lower ones have given becomes its ground, and its weights are
    // summed from 0.
    if (std::exchange(n.layer, layer) != layer) {
      n.below = n.Mixed();
      n.weight = 0;
    }
    float value = clip.Tracks[i].Keys.At(time);
    n.weight += weight;
    // A running weighted mean: 10 and then 20, each at 0.5, give 10 + 10 * (0.5 / 1) = 15. The
    // first clip of a layer sets it directly, which also avoids 0 / 0 at weight 0.
    n.mean = n.weight == weight ? value : n.mean + n.number.Way(n.mean, value) * (weight / n.weight);
  }
}

void Pose::Apply() {
  // By index, since writing a number can run hooks that bind more. That invalidates iterators of a
  // deque, but not the reference `n`.
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    auto& n = numbers[i];
    // What no clip has added to since the last call is let go: it keeps its value, and the next
    // clip reads a new `rest` from it.
    if (std::exchange(n.touched, false)) n.number.Set(n.Mixed());
    else n.driven = false;
  }
}

void Pose::Restore() {
  for (std::size_t i = 0; i < numbers.size(); ++i)
    if (std::exchange(numbers[i].driven, false)) numbers[i].number.Set(numbers[i].rest);
}

void Pose::Release() {
  for (auto& n : numbers) n.driven = false;
}

}  // namespace engine::detail
