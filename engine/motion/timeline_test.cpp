/*
 * Checks a timeline by what its clips are told. Each test puts Teller clips on tracks of their
 * own, steps the loop in frames of a tenth of a second and compares the words that the clips wrote
 * into one shared string. Said empties that string, so a later check sees just what came since the
 * one before.
 */
#include "engine/motion/timeline.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

std::string said;
std::string Said() { return std::exchange(said, {}); }

// Tells what it hears, and may make the timeline wait at its end, as speech does.
struct Teller : TimelineClip {
  std::string Name;
  bool Holds = false, Fails = false;

  void OnPlay() override {
    said += Name + " ";
    if (Fails) throw std::runtime_error("dropped a plate");
  }
  void OnFrame(const ClipFrame&) override { ++frames; }
  void OnPause(PauseReason reason) override {
    // In the order of PauseReason, whose value is the index; a new reason needs its word at the
    // same place.
    const char* names[] = {"ends", "waits", "jumped", "stopped", "gone"};
    said += Name + "-" + names[static_cast<int>(reason)] + " ";
    if (Holds && reason == PauseReason::SpanEnded) Player().Pause();
    // Asks a player that is being destroyed to play again; the last test expects no further word
    // from it.
    if (reason == PauseReason::Destroyed) {
      Player().Play();
      Player().Pause();
    }
  }
  int frames = 0;
};

struct Timelines : testing::Test {
  TimelinePlayer& player = *Scene::Root().AddChild("Stage").Add<TimelinePlayer>();
  // The scene goes first, since clips speak once more when their player is destroyed, and those
  // words must not reach the next test.
  ~Timelines() override {
    Scene::Clear();
    Said();
  }

  Teller& Add(std::string name, float start, float duration, std::string group = {}) {
    auto track = std::make_shared<TimelineTrack>();
    auto clip = std::make_shared<Teller>();
    track->Name = clip->Name = name;
    track->Group = std::move(group);
    clip->Start = start;
    clip->Duration = duration;
    track->Clips = {clip};
    player.Tracks.push_back(track);
    return *clip;
  }
  void Frames(int count) {
    while (count-- > 0) Loop::Step(.1f, false);
  }
};

}  // namespace

TEST_F(Timelines, WaitAtTheEndOfAClipBeforeTheNextOneBegins) {
  Add("a", 0, .25f).Holds = true;
  // Starts at the very moment a ends, so a timeline that waited too late would play it.
  Add("b", .25f, .2f);
  auto& beside = Add("c", 0, 1);
  player.Play();
  Frames(8);
  EXPECT_EQ(Said(), "a c a-ends c-waits ");
  EXPECT_FLOAT_EQ(player.Time(), .25f);
  int frames = beside.frames;
  Frames(3);
  EXPECT_EQ(beside.frames, frames);
  player.Play();
  Frames(4);
  EXPECT_EQ(Said(), "b c b-ends ");
}

TEST_F(Timelines, StandStillAtSpeedZeroWhileClipsGoOn) {
  auto& clip = Add("a", 0, 1);
  player.Play();
  Frames(2);
  player.Speed = 0;
  int frames = clip.frames;
  Frames(5);
  EXPECT_EQ(clip.frames, frames + 5);
  EXPECT_FLOAT_EQ(player.Time(), .2f);
  EXPECT_EQ(Said(), "a ");
}

TEST_F(Timelines, JumpOverWhatLiesBetween) {
  Add("a", 0, .5f).Holds = true;
  Add("b", .5f, .2f);
  Add("c", .6f, .4f);
  int finished = 0;
  player.Finished.Always([&] { ++finished; });
  player.Play();
  Frames(1);
  // At .8 only c is running, from .6 to 1. a hears Jumped instead of SpanEnded, so it doesn't hold
  // the timeline.
  player.SetTime(.8f);
  Frames(1);
  EXPECT_EQ(Said(), "a a-jumped c ");
  Frames(3);
  EXPECT_EQ(Said(), "c-ends ");
  EXPECT_EQ(finished, 1);
}

TEST_F(Timelines, GiveTheShortestClipItsMomentAndSurviveOneThatFails) {
  // Lies between the frames at .1 and .2 and must be heard all the same.
  Add("a", .12f, .02f).Fails = true;
  Add("b", .12f, .3f);
  ExpectLog("dropped a plate");
  auto over = player.Play();
  Frames(6);
  EXPECT_EQ(Said(), "a b a-ends b-ends ");
  EXPECT_TRUE(over.IsOver());
}

TEST_F(Timelines, AreMutedAtOnceAndStartNothingAnew) {
  Add("a", 0, 1, "GroupA");
  Add("b", 0, 1, "GroupB");
  player.Play();
  Frames(2);
  for (auto& track : player.Tracks) track->Muted = track->Group == "GroupA";
  Frames(2);
  EXPECT_EQ(Said(), "a b a-jumped ");
  player.Object().DestroyNow();
  EXPECT_EQ(Said(), "b-stopped a-gone b-gone ");
}
