#include "engine/audio/audio.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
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
  void TearDown() override {
    Scene::Clear();
    Audio::Run();
    for (auto* name : {"MasterVolume", "MusicVolume", "RadioVolume"}) Audio::SetVolume(name, 0);
    Time::Reset();
  }
  static SoundSource& Add(std::string sound) {
    auto& source = *Scene::Root().AddChild("Source").Add<SoundSource>();
    source.Sound = Load(sound);
    return source;
  }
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
  Audio::SetVolume("MasterVolume", -10);
  Audio::SetVolume("MusicVolume", -4);
  Audio::SetVolume("RadioVolume", -6);
  Audio::SetVolume("EffectsVolume", -80);
  EXPECT_NEAR(source.Loudness(), .05f, 1e-5f);
  source.Group = "Effects";
  EXPECT_EQ(source.Loudness(), 0);
  Audio::SetVolume("EffectsVolume", 10);

  source.Volume = 1;
  source.MinDistance = 5, source.MaxDistance = 15;
  EXPECT_EQ(source.Loudness(), 0);  // nobody listens
  Node& ears = Scene::Root().AddChild("Ears");
  ears.Add<AudioListener>();
  for (auto [distance, loudness] : {std::pair(4.f, 1.f), {10.f, .5f}, {15.f, 0.f}, {20.f, 0.f}}) {
    ears.SetPosition({0, distance, 0});
    EXPECT_NEAR(source.Loudness(), loudness, 1e-5f) << distance;
  }
  source.MinDistance = 15;
  ears.SetPosition({14, 0, 0});
  EXPECT_EQ(source.Loudness(), 1);
  ears.SetPosition({16, 0, 0});
  EXPECT_EQ(source.Loudness(), 0);
}

// A card that writes into a file shows what would be heard.
TEST_F(AudioTest, LoopsWithoutASeam) {
  auto file = std::filesystem::temp_directory_path() / ("heard" + std::to_string(getpid()));
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  setenv("SDL_DISKAUDIODELAY", "1", 1);
  Audio::Open();
  auto& source = Add("Sounds/brush-loop");
  source.Loop = true;
  source.Play();
  constexpr std::size_t loop = 70560;  // 1.6 s
  for (int i = 0; i < 2000 && std::filesystem::file_size(file) < (loop * 3 + 8192) * 4; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  Audio::Close();
  unsetenv("SDL_AUDIODRIVER");
  EXPECT_FALSE(source.IsPlaying());
  source.Play();  // silent again, though its samples are there
  EXPECT_TRUE(source.IsPlaying());
  Window::Paused()(true);
  Window::Paused()(false);

  std::ifstream stream(file, std::ios::binary);
  std::string bytes(std::istreambuf_iterator<char>(stream), {});
  std::filesystem::remove(file);
  std::vector<std::int32_t> heard(bytes.size() / 4);  // both sides at once
  std::memcpy(heard.data(), bytes.data(), heard.size() * 4);
  auto start = std::ranges::find_if(heard, [](auto sample) { return sample != 0; });
  ASSERT_GT(heard.end() - start, static_cast<std::ptrdiff_t>(loop * 2));
  EXPECT_TRUE(std::equal(start, start + loop, start + loop));
  EXPECT_GT(std::ranges::count_if(start, start + loop, [](auto sample) { return sample != 0; }), 60000);
}
