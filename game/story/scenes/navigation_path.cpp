/*
 * Turns marked points into a way that can be sampled by a part from 0 to 1. The constructor
 * measures the corners and gives each a direction, and the two Sample methods find the stretch and
 * blend within it. NavigationPath builds its Path on the first request and keeps it, so points
 * moved later have no effect.
 */
#include "game/story/scenes/navigation_path.h"

#include "engine/scene/node.h"
#include "engine/walking/walk_mesh.h"

namespace story {

REFLECT(NavigationPath, Component, Points, UseLastPointAsDirection, DontUseNavMesh)

Path::Path(std::vector<Vec3> positions) {
  if (positions.empty()) positions.emplace_back();
  // Sampling reads Points[1] and the last point takes its rotation from the one before, so there
  // must be two.
  if (positions.size() == 1) positions.push_back(positions[0]);  // one stands still
  for (auto& position : positions) {
    if (!Points.empty()) Length += engine::Distance(Points.back().Position, position);
    Points.push_back({.Position = position, .Distance = Length});
  }
  for (std::size_t i = 0; i < Points.size(); ++i) {
    auto& point = Points[i];
    point.NormalizedDistance = Length > 0 ? point.Distance / Length : 0;
    if (i + 1 == Points.size()) point.Rotation = Points[i - 1].Rotation;
    else if (Vec3 way = Points[i + 1].Position - point.Position; engine::Distance(way, {}) > 1e-5f)
      point.Rotation = Quat::LookAt(way);
    else if (i > 0) point.Rotation = Points[i - 1].Rotation;
  }
}

Path::SampleResult Path::Sample(float part) const {
  part = std::clamp(part, 0.f, 1.f);
  auto found = std::ranges::find_if(Points, [&](auto& point) { return point.NormalizedDistance >= part; });
  // The cap serves a way without length, where all parts are 0 and a search for .5 finds nothing.
  auto i = std::min<std::size_t>(found - Points.begin(), Points.size() - 1);
  if (i == 0) return {Points[0], Points[1], 0};
  auto &before = Points[i - 1], &next = Points[i];
  float between = next.NormalizedDistance - before.NormalizedDistance;
  return {before, next, between > 0 ? std::clamp((part - before.NormalizedDistance) / between, 0.f, 1.f) : 0};
}

void Path::Sample(float part, Vec3& position, Quat& rotation, float rotationDistance) const {
  auto [before, next, progress] = Sample(part);
  position = Lerp(before.Position, next.Position, progress);
  // With a rotationDistance of .5, somebody .2 metres before the corner has made 1 - .2 / .5 = .6
  // of the turn; farther away than .5 he has not begun it.
  float left = std::min(rotationDistance, engine::Distance(position, next.Position));
  rotation = Slerp(before.Rotation, next.Rotation, rotationDistance > 0 ? 1 - left / rotationDistance : 0);
}

const Path& NavigationPath::GetPath() {
  if (path) return *path;
  std::vector<Vec3> positions;
  std::vector<Node*> marks;
  for (auto& point : Points)
    if (point) marks.push_back(point.Get());
  for (std::size_t i = 0; marks.size() > 1 && i < marks.size(); ++i) {
    if (i == 0 || DontUseNavMesh) positions.push_back(marks[i]->Position());
    else std::ranges::copy(Walking::Way(marks[i - 1]->Position(), marks[i]->Position()), std::back_inserter(positions));
  }
  // With fewer than two marks the way stays where this component's node is, though a single mark
  // still gives the final rotation.
  if (positions.size() < 2) positions = {Object().Position(), Object().Position()};
  path.emplace(std::move(positions));
  if (UseLastPointAsDirection && !marks.empty()) path->Points.back().Rotation = marks.back()->Rotation();
  return *path;
}

Vec3 NavigationPath::GetPoint(float part) {
  Vec3 position;
  Quat rotation;
  Sample(part, position, rotation);
  return position;
}

}  // namespace story
