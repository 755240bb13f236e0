/*
 * Decodes Ogg Vorbis sounds and mixes playing sources into stereo for the sound card or a WAV
 * file. A SoundSource keeps time on the main thread even when nothing is heard; once a card or
 * file listens, BeHeard gives it a Voice that the mixer reads. Run moves the sources on, passes
 * their loudness to the voices, records, and drops ended voices. The card mixes on its own thread,
 * so the mixer walks the voices under a lock, and volume, cut and end are atomics. A stopped voice
 * fades out over one buffer before it counts as over.
 */
#include "engine/audio/audio.h"

#include <SDL.h>

#define STB_VORBIS_NO_PUSHDATA_API
#define STB_VORBIS_NO_STDIO
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Weverything"
#include <stb/stb_vorbis.h>
#undef L
#undef C
#undef R
#pragma clang diagnostic pop

#include <atomic>
#include <cstring>
#include <fstream>
#include <map>
#include <mutex>

#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT(AudioListener, Component, Priority)
REFLECT(SoundSource, Component, Sound, Loop, PlayOnEnable, Volume, Group, MinDistance, MaxDistance, Play, Stop)

namespace {

constexpr int Rate = 44100;
constexpr float Silent = -80;
constexpr float LongestInMemory = 10;  // seconds; longer sounds are decoded while they play

std::atomic<bool> isHeard = false;  // by a card or a file: else nothing needs to be decoded
std::vector<Ref<SoundSource>> playing;

std::map<std::string, float, std::less<>>& Volumes() {
  static std::map<std::string, float, std::less<>> volumes;
  return volumes;
}

}  // namespace

// ---- sounds ----

static const bool loadsSounds = AddLoader<Sound>(
    {"sound"},
    [](const ContentFile& file) {
      auto sound = std::make_shared<Sound>(file);
      if (isHeard) sound->Decoded();
      return sound;
    },
    Stays::Always);

using Decoder = std::unique_ptr<stb_vorbis, decltype(&stb_vorbis_close)>;

// The decoder reads data in place, so data has to outlive it. Null if the data can't be opened.
static Decoder Decode(const std::string& data) {
  auto* bytes = reinterpret_cast<const unsigned char*>(data.data());
  return {stb_vorbis_open_memory(bytes, static_cast<int>(data.size()), nullptr, nullptr), stb_vorbis_close};
}

// Left and right by turns. A long sound has none.
struct Sound::Samples : std::vector<std::int16_t> {};

Sound::Sound(const ContentFile& file) : data(std::make_shared<std::string>(file.Read())) {
  // The first page of the file says how many samples a second has, the last one how many there are.
  auto first = data->find("\x01vorbis"), last = data->rfind("OggS");
  std::uint32_t rate = 0;
  std::int64_t count = 0;
  // Seven bytes of mark, four of version and one of channels precede the rate, hence 12. In an Ogg
  // page the count follows six bytes. Both are copied as they lie, so the machine has to be
  // little-endian.
  if (first != data->npos && first + 16 <= data->size()) std::memcpy(&rate, &(*data)[first + 12], 4);
  if (last != data->npos && last + 14 <= data->size()) std::memcpy(&count, &(*data)[last + 6], 8);
  if (rate != Rate || count <= 0)
    throw std::runtime_error(file.path + " is no Ogg Vorbis with 44,100 samples a second");
  Length = static_cast<float>(static_cast<double>(count) / rate);
}

std::shared_ptr<Sound::Samples> Sound::Decoded() const {
  if (samples) return samples;
  auto decoded = std::make_shared<Samples>();
  // A long sound gets an empty list, kept like another so that this is done once. Ten seconds take
  // 441,000 pairs, 882,000 numbers.
  if (Length <= LongestInMemory)
    if (auto decoder = Decode(*data)) {
      decoded->resize(static_cast<std::size_t>(std::lround(Length * Rate)) * 2);
      int size = static_cast<int>(decoded->size());
      decoded->resize(2 * stb_vorbis_get_samples_short_interleaved(decoder.get(), 2, decoded->data(), size));
    }
  return samples = decoded;
}

// ---- mixing ----

// What is heard of a source: shared with the card's own thread.
struct Voice {
  // The main thread writes volume and isCut and reads isOver; the rest belongs to the mixer once
  // the voice is in the list.
  std::shared_ptr<const std::string> data;
  std::shared_ptr<const Sound::Samples> samples;
  Decoder decoder;  // of a long sound
  bool loops = false;
  float heard = 0;  // follows the volume without a step: that would click
  std::atomic<float> volume = 0;
  std::atomic<bool> isCut = false, isOver = false;
  std::size_t at = 0;

  Voice(const Sound& sound, bool loops, float volume)
      : data(sound.data),
        samples(sound.Decoded()),
        decoder(sound.Length > LongestInMemory ? Decode(*data) : Decoder{nullptr, stb_vorbis_close}),
        loops(loops),
        heard(volume),
        volume(volume) {}
  // Counts in pairs of left and right, whereas at counts single numbers. 0 means the end.
  int Read(std::int16_t* to, int count) {
    if (decoder) return stb_vorbis_get_samples_short_interleaved(decoder.get(), 2, to, count * 2);
    count = std::min(count, static_cast<int>(samples->size() - at) / 2);
    std::copy_n(samples->begin() + static_cast<std::ptrdiff_t>(at), count * 2, to);
    at += count * 2;
    return count;
  }
  void Rewind() {
    at = 0;
    if (decoder) stb_vorbis_seek_start(decoder.get());
  }
  void MixInto(float* mixed, int count);
};

namespace {

std::mutex mixing;
std::vector<std::shared_ptr<Voice>> voices;
std::atomic<bool> isHushed = false;  // all fades within a few milliseconds: a cut would click
float heardOfAll = 1;

// Peaks of many sounds at once are rounded, not cut.
float Soften(float sample) {
  constexpr float knee = .8f;
  // Up to .8 nothing changes; above, the curve nears 1: a sample of 1 becomes .8 + .2 * .2 / .4 =
  // .9, one of 2 about .97.
  float over = std::abs(sample) - knee;
  return over <= 0 ? sample : std::copysign(knee + (1 - knee) * over / (over + 1 - knee), sample);
}

}  // namespace

void Voice::MixInto(float* mixed, int count) {
  std::array<std::int16_t, 512> part;
  // Read once: a cut that comes during this buffer fades in the next one.
  bool ends = isCut;
  // A sound that does not loop is read on in silence, as its source's time runs on, too.
  if (loops && !ends && volume == 0 && heard == 0) return;  // music that is faded out goes on where it was left
  float to = ends ? 0 : volume.load(), step = (to - heard) / static_cast<float>(count);
  for (bool atStart = false; count > 0;) {
    int read = Read(part.data(), std::min(count, static_cast<int>(part.size()) / 2));
    if (read == 0) {
      // Nothing right after a rewind means an empty sound, which would go round for ever.
      if (!loops || std::exchange(atStart, true)) break;
      Rewind();
      continue;
    }
    atStart = false;
    for (int i = 0; i < read * 2; ++i) {
      if (i % 2 == 0) heard += step;
      *mixed++ += static_cast<float>(part[i]) * heard / 32768;
    }
    count -= read;
  }
  // Set exactly, without the rounding of the steps: the test for 0 above depends on it.
  heard = to;
  isOver = ends || count > 0;
}

static void Mix(float* mixed, int count) {
  std::fill_n(mixed, count * 2, 0.f);
  std::lock_guard lock(mixing);
  for (auto& voice : voices)
    if (!voice->isOver) voice->MixInto(mixed, count);
  // Hushing takes one buffer as well: the last pair reaches the target, where the next buffer
  // starts.
  float step = (isHushed ? 0.f : 1.f) - heardOfAll;
  for (int i = 0; i < count * 2; ++i)
    mixed[i] = Soften(mixed[i]) * (heardOfAll + step * static_cast<float>(i / 2 + 1) / static_cast<float>(count));
  heardOfAll += step;
}

// ---- the card, or a file ----

namespace {

SDL_AudioDeviceID card = 0;
Subscription paused;
double nextLook = 0;

SDL_AudioDeviceID OpenCard() {
  SDL_AudioSpec wanted{};
  wanted.freq = Rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 512;
  wanted.callback = [](void*, Uint8* stream, int bytes) { Mix(reinterpret_cast<float*>(stream), bytes / 8); };
  return SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
}

// One that has gone, as when the desktop's sound service starts anew, is looked for until it is back.
void KeepCard() {
  constexpr double Pause = 5;
  if (!card || SDL_GetAudioDeviceStatus(card) != SDL_AUDIO_STOPPED || Time::Real() < nextLook) return;
  nextLook = Time::Real() + Pause;
  // The new card is opened before the old one is closed, so card is not 0 in between; on failure
  // the old one stays and is asked again after the pause.
  auto found = OpenCard();
  if (!found) return;
  SDL_CloseAudioDevice(std::exchange(card, found));
  SDL_PauseAudioDevice(card, false);
}

// Before the card stops.
void Hush() {
  isHushed = true;
  // Two buffers of 512 at 44,100 a second last 23.2: one fades, one is played out.
  constexpr int TwoBuffers = 25;  // milliseconds
  SDL_Delay(TwoBuffers);
}

// A WAV file that is whole after each frame.
struct Recorder {
  std::ofstream file;
  std::uint32_t size = 0;
  // The part of a pair that did not fit: 1/144 second is 306.25 pairs, so three frames write 306
  // and the fourth 307.
  double owed = 0;

  explicit Recorder(const std::string& path) : file(path, std::ios::binary) { WriteHead(); }
  void WriteHead() {
    // Writes as many bytes as the type has, so the casts below set the width of the fields.
    auto number = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof value); };
    file.seekp(0) << "RIFF";
    // This size counts what follows it: 36 bytes of head and the samples.
    number(size + 36);
    file << "WAVEfmt ";
    number(16);
    number(std::int16_t(1));
    number(std::int16_t(2));
    number(Rate);
    number(Rate * 4);
    number(std::int16_t(4));
    number(std::int16_t(16));
    file << "data";
    number(size);
    file.seekp(0, std::ios::end);
  }
  void Write(float seconds) {
    owed += static_cast<double>(seconds) * Rate;
    int count = static_cast<int>(owed);
    owed -= count;
    std::vector<float> mixed(count * 2);
    Mix(mixed.data(), count);
    std::vector<std::int16_t> samples(count * 2);
    std::ranges::transform(mixed, samples.begin(), [](float sample) { return std::lround(sample * 32767); });
    file.write(reinterpret_cast<const char*>(samples.data()), count * 4);
    size += count * 4;
    WriteHead();
  }
};
std::optional<Recorder> recorder;

}  // namespace

void Audio::Listen() {
  isHeard = true;
  for (auto& source : playing)
    if (source && source->playing && !source->voice) source->BeHeard();  // what has begun before
}

void Audio::Open() {
  if (card) return;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) card = OpenCard();
  if (!card) return Console::Log(std::string("There is no sound: ") + SDL_GetError());
  Listen();
  paused = Window::Paused().Subscribe([](bool isPaused) {
    // Faded before the card pauses; later the hush is lifted before it runs again, and the first
    // buffer fades in.
    if (isPaused) Hush();
    else isHushed = false;
    SDL_PauseAudioDevice(card, isPaused);
  });
  SDL_PauseAudioDevice(card, false);
}

void Audio::Record(const std::string& file) {
  recorder.emplace(file);
  Listen();
}

void Audio::Close() {
  if (card) Hush();
  for (auto& source : std::vector(playing))
    if (source) source->Stop();
  paused.End();
  if (card) SDL_CloseAudioDevice(std::exchange(card, 0));
  recorder.reset();
  isHeard = isHushed = false;
  heardOfAll = 1;
  // Without the lock, as the closed card no longer mixes.
  voices.clear();
}

void Audio::Reset() {
  // Taken out first, as Close would end the file. The sources are stopped by then, so isHeard is
  // set without Listen.
  auto kept = std::exchange(recorder, std::nullopt);
  bool wasOpen = card != 0;
  Close();
  if (wasOpen) Open();
  if (kept) {
    recorder = std::move(kept);
    isHeard = true;
  }
}

void Audio::SetVolume(std::string_view parameter, float decibels) {
  Volumes().insert_or_assign(std::string(parameter), decibels);
}

float Audio::Volume(std::string_view parameter) {
  auto found = Volumes().find(parameter);
  return found == Volumes().end() ? 0 : found->second;
}

Event<const SoundSource&>& Audio::Started() {
  static Event<const SoundSource&> event;
  return event;
}

void Audio::Run() {
  KeepCard();
  for (std::size_t i = 0, count = playing.size(); i < count; ++i) {
    auto* source = playing[i].Get();
    if (source && source->MoveOn()) continue;
    if (source) source->listed = false;
    playing[i] = nullptr;
  }
  std::erase_if(playing, [](auto& source) { return !source; });
  if (recorder) recorder->Write(Time::RealDelta());
  if (voices.empty()) return;
  std::lock_guard lock(mixing);
  std::erase_if(voices, [](auto& voice) { return voice->isOver.load(); });
}

// ---- sources ----

// From 0 to 1.
float SoundSource::Loudness() const {
  // Decibels add where factors would multiply, and -20 makes a tenth. One silent group silences
  // the whole, whatever the others add; exactly 0 also lets loops rest in the mixer.
  float decibels = Audio::Volume("MasterVolume"), volume = Volume;
  bool isSilent = decibels <= Silent;
  for (std::size_t end = 0; end < Group.size();) {  // "Music/Radio" is below "Music"
    auto start = end ? end + 1 : 0;
    // "Music/Radio" gives "Music" up to 5, then "Radio" from 6 to 11, and ends there.
    end = std::min(Group.find('/', start), Group.size());
    float own = Audio::Volume(Group.substr(start, end - start) + "Volume");
    isSilent |= own <= Silent;
    decibels += own;
  }
  if (MaxDistance > 0) {
    auto listeners = Scene::All<AudioListener>();
    std::erase_if(listeners, [](auto* listener) { return !listener->IsActive(); });
    if (listeners.empty()) return 0;
    auto* ears = *std::ranges::max_element(listeners, {}, &AudioListener::Priority);
    float distance = Distance(ears->Object().Position(), Object().Position());
    // From 2 to 10, a distance of 4 leaves 1 - .25 = .75.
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
  // Still listed if stopped and played again before Run: a second entry would move its time twice.
  if (!std::exchange(listed, true)) engine::playing.emplace_back(this);
  if (isHeard) BeHeard();
  Audio::Started()(*this);
}

void SoundSource::BeHeard() {
  // Made before the lock is taken, as it may decode and the card would have to wait.
  voice = std::make_shared<Voice>(*Sound, loops, Loudness());
  std::lock_guard lock(mixing);
  voices.push_back(voice);
}

void SoundSource::Stop() {
  playing = false;
  // The list still holds the voice, which fades out while a new one may begin.
  if (auto cut = std::exchange(voice, nullptr)) cut->isCut = true;
}

void SoundSource::OnEnable() {
  if (PlayOnEnable) Play();
}

bool SoundSource::MoveOn() {
  // In the frame of the start the delta lies before the sound and does not count.
  if (playing && started != Time::Frame()) time += Time::RealDelta();
  if (playing && !loops && time >= Sound->Length) {
    playing = false;
    voice = nullptr;  // it ends by itself
  }
  if (voice) voice->volume = Loudness();
  return playing;
}

}  // namespace engine
