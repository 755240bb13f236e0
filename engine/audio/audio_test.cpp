/*
 * Plays recordings against a clock of tenths of a second and checks what can be heard. Frames
 * moves time, audio and scene on together, so most tests count seconds instead of waiting for
 * them. Some ask the sources how they are, those on HeardTest compare the samples of a WAV
 * recording, and one lets SDL write into a file as its card. Scene, volumes and time belong to the
 * whole process, so TearDown puts them back.
 */
#include "engine/audio/audio.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

Asset<Sound> Load(std::string name) {
  return std::make_shared<Sound>(ContentFile{"sound", name, "content/sounds/" + name + ".ogg"});
}

class AudioTest : public testing::Test {
protected:
  // The volumes outlive a test: a group left at -80 would silence the ones after it.
  void TearDown() override {
    Scene::Clear();
    Audio::Run();
    for (auto* name : {"MasterVolume", "MusicVolume", "RadioVolume", "EffectsVolume"}) Audio::SetVolume(name, 0);
    Time::Reset();
  }
  static SoundSource& Add(std::string sound) {
    auto& source = *Scene::Root().AddChild("Source").Add<SoundSource>();
    source.Sound = Load(sound);
    return source;
  }
  // A frame is a tenth of a second, so at 44100 samples a second a recording grows by 4410 each
  // time, the number the tests below count in.
  static void Frames(int count) {
    while (count-- > 0) {
      Time::Advance(.1f);
      Audio::Run();
      Scene::EndFrame();
    }
  }
};

}  // namespace

TEST_F(AudioTest, PlaysInTimeWithoutASoundCard) {
  auto& source = Add("Sounds/brush-loop");
  EXPECT_NEAR(source.Sound->Length, 1.6f, 1e-4f);
  Time::SetScale(0);  // sounds go on
  source.Play();
  // 1.5 of the 1.6 seconds. Playing again starts over, so 15 more frames still fit, and 2 further
  // ones make 1.7, past the end.
  Frames(15);
  EXPECT_TRUE(source.IsPlaying());
  source.Play();  // cuts itself
  Frames(15);
  EXPECT_TRUE(source.IsPlaying());
  Frames(2);
  EXPECT_FALSE(source.IsPlaying());

  source.Loop = true;
  source.Play();
  Frames(40);
  EXPECT_TRUE(source.IsPlaying());
  Audio::Reset();
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  source.Object().SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, IsAsLoudAsItsGroupsAndItsDistanceSay) {
  auto& source = Add("Sounds/tab");
  EXPECT_EQ(source.Loudness(), 1);
  source.Volume = .5f;
  source.Group = "Music/Radio";
  // Decibels add up along the path: -10 - 4 - 6 = -20, a tenth, and half of that by Volume is .05.
  // Effects is not on this path, so its -80 doesn't count.
  Audio::SetVolume("MasterVolume", -10);
  Audio::SetVolume("MusicVolume", -4);
  Audio::SetVolume("RadioVolume", -6);
  Audio::SetVolume("EffectsVolume", -80);
  EXPECT_NEAR(source.Loudness(), .05f, 1e-5f);
  source.Group = "Effects";
  EXPECT_EQ(source.Loudness(), 0);
  Audio::SetVolume("EffectsVolume", 10);

  source.Volume = 1;
  source.MinDistance = 5;
  source.MaxDistance = 15;
  EXPECT_EQ(source.Loudness(), 0);  // nobody listens
  Node& ears = Scene::Root().AddChild("Ears");
  ears.Add<AudioListener>();
  for (auto [distance, loudness] : {std::pair(4.f, 1.f), {10.f, .5f}, {15.f, 0.f}, {20.f, 0.f}}) {
    ears.SetPosition({0, distance, 0});
    EXPECT_NEAR(source.Loudness(), loudness, 1e-5f) << distance;
  }
  // At equal priority the first stays the listener, and that one is still 20 away. Priority 1
  // hands over to this one at distance 0, and disabling it brings the first back.
  auto& others = *Scene::Root().AddChild("Others").Add<AudioListener>();  // at the source
  EXPECT_EQ(source.Loudness(), 0);
  others.Priority = 1;
  EXPECT_EQ(source.Loudness(), 1);
  others.SetEnabled(false);
  EXPECT_EQ(source.Loudness(), 0);

  source.MinDistance = 15;
  ears.SetPosition({14, 0, 0});
  EXPECT_EQ(source.Loudness(), 1);
  ears.SetPosition({16, 0, 0});
  EXPECT_EQ(source.Loudness(), 0);
}

// What a card would get. Both sides of a sample are one number.
class HeardTest : public AudioTest {
protected:
  void SetUp() override { Audio::Record(file); }
  void TearDown() override {
    Audio::Close();
    std::filesystem::remove(file);
    AudioTest::TearDown();
  }
  // Reads what is recorded so far, behind the 44 bytes of the WAV header, which must be there
  // already. A sample is 4 bytes, 16 bits for each side, so one comparison covers both.
  std::vector<std::int32_t> Heard() {
    std::ifstream stream(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(stream), {});
    std::vector<std::int32_t> heard((bytes.size() - 44) / 4);
    if (!heard.empty()) std::memcpy(heard.data(), &bytes[44], heard.size() * 4);
    return heard;
  }
  static int Left(std::int32_t sample) { return static_cast<std::int16_t>(sample); }
  std::string file = std::filesystem::temp_directory_path() / ("heard" + std::to_string(getpid()) + ".wav");
};

TEST_F(HeardTest, LoopsWithoutASeam) {
  struct {
    const char* sound;
    int samples;
  } cases[] = {{"Sounds/brush-loop", 70560}, {"Music/MetaMusic", 0}};  // one in memory, one decoded while it plays
  for (auto [name, size] : cases) {
    auto& source = Add(name);
    if (size == 0) size = static_cast<int>(std::lround(source.Sound->Length * 44100));
    source.Loop = true;
    auto before = Heard().size();
    source.Play();
    // The beginning of the first round is compared with that of the second, 2 seconds at most. For
    // the brush loop this takes 70560 + 70560 samples, or 32 frames, and 2 more to spare.
    int again = std::min(size, 88200);
    Frames((size + again) / 4410 + 2);
    source.Stop();
    Frames(1);
    auto heard = Heard();
    auto start = heard.begin() + static_cast<std::ptrdiff_t>(before);
    ASSERT_GT(heard.end() - start, size + again) << name;
    EXPECT_TRUE(std::equal(start, start + again, start + size)) << name;
    // Silence would equal silence, too, so most of the round has to be sound.
    EXPECT_GT(std::ranges::count_if(start, start + size, [](auto sample) { return sample != 0; }), size * .8) << name;
  }
}

TEST_F(HeardTest, MusicWaitsWhileItIsFadedOut) {
  auto& source = Add("Music/MetaMusic");
  source.Loop = true;
  source.Play();
  Frames(30);
  auto whole = Heard();
  source.Play();
  Frames(10);
  source.Volume = 0;
  Frames(40);
  source.Volume = 1;
  Frames(10);
  auto paused = Heard();
  // This is 2 frames after the volume came back. If the music waited, it is about frame 12 of the
  // piece; had it gone on unheard, it would be about frame 52, beyond the 30 in whole, and not be
  // found.
  auto last = paused.end() - 8 * 4410;  // the first frames fade
  auto found = std::search(whole.begin(), whole.end(), last, last + 4410);
  ASSERT_NE(found, whole.end());
  EXPECT_LT(found - whole.begin(), 15 * 4410);
}

TEST_F(HeardTest, NeitherClicksNorClips) {
  auto& loop = Add("Sounds/brush-loop");
  loop.Loop = true;
  loop.Play();
  Frames(4);
  loop.Stop();  // in the middle of its loudest stroke
  Frames(2);
  auto heard = Heard();
  int widest = 0, cut = 4 * 4410;
  // The steps between neighbouring samples, from a frame before the stop to a frame after it. A
  // hard cut would make a wider step than the wave itself does.
  for (int i = cut - 4410; i < cut + 4410; ++i)
    widest = std::max(widest, std::abs(Left(heard[i + 1]) - Left(heard[i])));
  int usual = 0;
  for (int i = cut - 4410; i < cut - 1; ++i) usual = std::max(usual, std::abs(Left(heard[i + 1]) - Left(heard[i])));
  EXPECT_LE(widest, usual);
  EXPECT_EQ(heard.back(), 0);

  for (auto* name : {"picture-finished", "bomb", "level-up", "star-3"}) Add("Sounds/" + std::string(name)).Play();
  Frames(20);
  int most = 0;
  for (auto sample : Heard()) most = std::max(most, std::abs(Left(sample)));
  // Together they must come near the full range without reaching it. At the lower edge the value
  // would be 32768, which fails as well.
  EXPECT_GT(most, 28000);
  EXPECT_LT(most, 32767);  // a clipped wave stays at the edge
}

TEST_F(AudioTest, ReachesTheCard) {
  std::string file = std::filesystem::temp_directory_path() / ("card" + std::to_string(getpid()));
  setenv("SDL_AUDIODRIVER", "disk", 1);  // a card that writes into a file
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  setenv("SDL_DISKAUDIODELAY", "1", 1);
  Audio::Open();
  auto& source = Add("Sounds/brush-loop");
  source.Loop = true;
  source.Play();
  float loudest = 0;
  // Nothing calls Frames here: the sound must arrive without the frame loop. The file is read
  // again from its start in each round.
  for (int i = 0; i < 2000 && loudest < .01f; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    std::ifstream stream(file, std::ios::binary);
    for (float sample; stream.read(reinterpret_cast<char*>(&sample), sizeof sample);)
      loudest = std::max(loudest, sample);
  }
  Audio::Close();
  unsetenv("SDL_AUDIODRIVER");
  std::filesystem::remove(file);
  EXPECT_GT(loudest, .01f);
  EXPECT_LT(loudest, 1);
}

TEST_F(HeardTest, IsSilentAgainWhenNobodyListens) {
  auto& source = Add("Sounds/tab");
  source.Play();
  Audio::Close();
  EXPECT_FALSE(source.IsPlaying());
  source.Play();
  EXPECT_TRUE(source.IsPlaying());
  Audio::Record(file);  // what has begun before is heard from now on
  Frames(1);
  EXPECT_GT(std::ranges::count_if(Heard(), [](auto sample) { return sample != 0; }), 1000);
}
