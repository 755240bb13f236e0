/*
 * Plays a film of six frames to its end, stops it early, and gives it a frame that is no picture,
 * checking each time that whoever waits on the player is let go.
 */
#include "game/story/film/video_players.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"
#include "game/testing.h"

namespace story {

TEST(VideoPlayers, EndByThemselvesOrAreSkipped) {
  TestGame game;
  auto film = std::make_shared<Film>();
  for (int i = 0; i < 6; ++i) film->Frames.push_back(Texture({8, 8}).ToPng());
  Node& screen = Scene::Root().AddChild("Screen");
  auto& image = *screen.Add<RawImage>();
  auto& video = *screen.Add<VideoPlayer>();
  auto& player = *screen.Add<SkippableVideoPlayer>();
  player.player = &video;
  player.videoImageRenderer = &image;
  video.Clip = film;

  player.Play();
  EXPECT_TRUE(player.IsPlaying());
  game.Advance(.3);
  EXPECT_TRUE(video.IsPlaying());
  EXPECT_EQ(image.Texture, video.Picture());
  // With the .3 before it, .8 has passed, and the film is expected to be over by then. Ending by
  // itself must not count as skipped.
  game.Advance(.5);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_FALSE(player.IsSkipped());

  player.Play();
  player.Stop();
  game.Advance(.3);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_TRUE(player.IsSkipped());
  EXPECT_FALSE(video.IsPlaying());

  film->Frames = {"no picture"};  // it never holds up whoever waits
  player.Play();
  game.Advance(.5);
  EXPECT_FALSE(player.IsPlaying());
}

}  // namespace story
