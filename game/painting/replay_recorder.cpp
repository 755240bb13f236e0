/*
 * Collects the ids of painted segments, grouped by frame, and replays them on the same image: it
 * blanks the image, then restores segments in proportion to the time passed. Play and Stop share a
 * turn counter; raising it makes a replay that is still waiting end when it resumes.
 */
#include "game/painting/replay_recorder.h"

#include "engine/core/time.h"

namespace painting {
namespace {
constexpr float Clearing = .4f;  // seconds until the picture is blank
}  // namespace

ReplayRecorder::ReplayRecorder(DrawingImage& of) : image(of) {
  for (auto* segment : of.PaintedSegments()) steps.push_back({segment->Id});
  painted = of.OnFragmentPainted.Subscribe([this](DrawingSegment* segment) {
    if (std::exchange(lastPaintedFrame, Time::Frame()) != Time::Frame()) steps.emplace_back();
    steps.back().push_back(segment->Id);
  });
}

Task<> ReplayRecorder::Play(float seconds) {
  int now = ++turn;
  // A copy, so that painting during the replay can't change the list it walks through.
  auto all = steps;
  image->ResetView(Clearing);
  co_await Delay(Clearing);
  if (!image || now != turn) co_return;
  auto began = Time::Now();
  // With 100 steps in 10 seconds, 26 are due after 2.5 seconds; the + 1 shows the first step at
  // once.
  for (std::size_t shown = 0; shown < all.size();) {
    // All that are due by now: some hundred steps don't each get a frame.
    auto due = static_cast<std::size_t>((Time::Now() - began) / seconds * static_cast<double>(all.size())) + 1;
    for (; shown < std::min(due, all.size()); ++shown)
      for (int id : all[shown]) image->GetFragment(id)->RestoreView(false);
    co_await NextFrame();
    if (!image || now != turn) co_return;
  }
}

void ReplayRecorder::Stop() {
  ++turn;
  if (image) image->RestoreView(true);
}

}  // namespace painting
