#include "engine/audio/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <cstring>
#include <map>
#include <mutex>
#include <shared_mutex>

#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT(AudioListener, Component)
REFLECT(SoundSource, Component, Sound, Loop, PlayOnEnable, Volume, Group, MinDistance, MaxDistance, Play, Stop)

static const bool loadsSounds = AddLoader<Sound>({"sound"}, [](const ContentFile& file) {
  auto sound = std::make_shared<Sound>(file);
  sound->Decoded();
  return sound;
});

struct Sound::Samples {
  Mix_Chunk* chunk;
  explicit Samples(Mix_Chunk* chunk) : chunk(chunk) {}
  ~Samples() { Mix_FreeChunk(chunk); }
};

namespace {

constexpr int Rate = 44100, Channels = 64;
constexpr float Silent = -80;

std::shared_mutex card;  // workers decode for it while it is open
bool isOpen = false;
Subscription paused;  // only while it is open: the mixer forgets to ask

// What the card's own thread reads.
struct Channel {
  std::atomic<float> volume = 0;
  float heard = 0;  // follows the volume without a step: that would click
  const SoundSource* source = nullptr;
};
std::array<Channel, Channels> channels;

void FollowVolume(int number, void* stream, int bytes, void*) {
  auto& channel = channels[number];
  auto* samples = static_cast<Sint16*>(stream);
  int count = bytes / 4;
  float step = (channel.volume - channel.heard) / static_cast<float>(std::max(count, 1));
  for (int i = 0; i < count; ++i) {
    channel.heard += step;
    for (int side = 0; side < 2; ++side, ++samples)
      *samples = static_cast<Sint16>(static_cast<float>(*samples) * channel.heard);
  }
}

std::map<std::string, float, std::less<>>& Volumes() {
  static std::map<std::string, float, std::less<>> volumes;
  return volumes;
}
std::vector<Ref<SoundSource>> playing;

}  // namespace

// ---- sounds ----

Sound::Sound(ContentFile from) : file(std::move(from)) {
  // The first page of the file says how many samples a second has, the last one how many there are.
  auto data = file.Read();
  auto first = data.find("\x01vorbis"), last = data.rfind("OggS");
  std::uint32_t rate = 0;
  std::int64_t count = 0;
  if (first != data.npos && first + 16 <= data.size()) std::memcpy(&rate, &data[first + 12], 4);
  if (last != data.npos && last + 14 <= data.size()) std::memcpy(&count, &data[last + 6], 8);
  if (rate == 0 || count <= 0) throw std::runtime_error(file.path + " is no Ogg Vorbis");
  Length = static_cast<float>(static_cast<double>(count) / rate);
}

std::shared_ptr<Sound::Samples> Sound::Decoded() const {
  if (samples) return samples;
  std::shared_lock lock(card);
  if (!isOpen) return nullptr;
  auto data = file.Read();
  auto* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(data.data(), static_cast<int>(data.size())), 1);
  if (!chunk) throw std::runtime_error(file.path + ": " + Mix_GetError());
  return samples = std::make_shared<Samples>(chunk);
}

// ---- the card ----

void Audio::Open() {
  std::unique_lock lock(card);
  if (isOpen) return;
  Mix_Init(MIX_INIT_OGG);
  isOpen = Mix_OpenAudioDevice(Rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
  if (!isOpen) return Console::Log(std::string("There is no sound: ") + Mix_GetError());
  Mix_AllocateChannels(Channels);
  paused = Window::Paused().Subscribe([](bool isPaused) {
    if (isPaused) Mix_Pause(-1);
    else Mix_Resume(-1);
  });
}

void Audio::Close() {
  for (auto& source : std::vector(playing))
    if (source) source->Stop();
  std::unique_lock lock(card);
  paused.End();
  if (std::exchange(isOpen, false)) Mix_CloseAudio();
}

void Audio::Reset() {
  bool wasOpen = isOpen;
  Close();
  if (wasOpen) Open();
}

void Audio::SetVolume(std::string_view parameter, float decibels) {
  Volumes().insert_or_assign(std::string(parameter), decibels);
}

float Audio::Volume(std::string_view parameter) {
  auto found = Volumes().find(parameter);
  return found == Volumes().end() ? 0 : found->second;
}

void Audio::Run() {
  for (std::size_t i = 0, count = playing.size(); i < count; ++i) {
    auto* source = playing[i].Get();
    if (source && source->MoveOn()) continue;
    if (source) source->listed = false;
    playing[i] = nullptr;
  }
  std::erase_if(playing, [](auto& source) { return !source; });
}

// ---- sources ----

// From 0 to 1.
float SoundSource::Loudness() const {
  float decibels = Audio::Volume("MasterVolume"), volume = Volume;
  bool isSilent = decibels <= Silent;
  for (std::size_t end = 0; end < Group.size();) {  // "Music/Radio" is below "Music"
    auto start = end ? end + 1 : 0;
    end = std::min(Group.find('/', start), Group.size());
    float own = Audio::Volume(Group.substr(start, end - start) + "Volume");
    isSilent |= own <= Silent;
    decibels += own;
  }
  if (MaxDistance > 0) {
    auto listeners = Scene::All<AudioListener>();
    auto ears = std::ranges::find_if(listeners, &AudioListener::IsActive);
    if (ears == listeners.end()) return 0;
    float distance = Distance((*ears)->Object().Position(), Object().Position());
    if (distance > MinDistance) volume *= 1 - InverseLerp(MinDistance, MaxDistance, distance);
    if (distance > MaxDistance) return 0;
  }
  return isSilent ? 0 : volume * std::pow(10.f, decibels / 20);
}

void SoundSource::Play() {
  Stop();
  if (!Sound || !Object().IsActive() || !IsEnabled()) return;
  playing = true;
  loops = Loop;
  time = 0;
  started = Time::Frame();
  if (!std::exchange(listed, true)) engine::playing.emplace_back(this);
  heard = isOpen ? Sound->Decoded() : nullptr;
  if (!heard) return;
  channel = Mix_GroupAvailable(-1);
  if (channel < 0) return;  // more than anybody can tell apart
  auto& own = channels[channel];
  own.source = this;
  own.heard = own.volume = Loudness();
  Mix_Volume(channel, MIX_MAX_VOLUME);
  Mix_RegisterEffect(channel, FollowVolume, nullptr, nullptr);
  Mix_PlayChannel(channel, heard->chunk, loops ? -1 : 0);
}

void SoundSource::Stop() {
  if (!std::exchange(playing, false)) return;
  if (channel >= 0 && channels[channel].source == this) Mix_FadeOutChannel(channel, 10);  // without a click
  channel = -1;
}

void SoundSource::OnEnable() {
  if (PlayOnEnable) Play();
}

bool SoundSource::MoveOn() {
  if (playing && started != Time::Frame()) time += Time::RealDelta();
  if (playing && !loops && time >= Sound->Length) {
    playing = false;  // its channel ends by itself
    channel = -1;
  }
  if (channel >= 0 && channels[channel].source == this) channels[channel].volume = Loudness();
  return playing;
}

}  // namespace engine
