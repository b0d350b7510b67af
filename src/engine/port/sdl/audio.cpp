/*
 * Converts clips to the sample format of the mixer and plays them through SDL, and records from a
 * microphone. SDL calls mix() on its own thread, so the methods that touch the mixer hold the
 * device lock. Loading or making a clip opens the speaker. The recording uses no callback: SDL
 * queues the samples, and captured() moves them to captured_.
 */
#include "port/sdl/audio.h"

#include <utility>

namespace {
class Locked {
 public:
  explicit Locked(SDL_AudioDeviceID device) : device_(device) { SDL_LockAudioDevice(device_); }
  ~Locked() { SDL_UnlockAudioDevice(device_); }
  Locked(const Locked&) = delete;

 private:
  SDL_AudioDeviceID device_;
};

// The cast is unchecked, so a clip must come from load() or make() of this class.
Mixer::SamplesPtr samplesOf(const port::ClipPtr& clip) { return std::static_pointer_cast<const Mixer::Samples>(clip); }

// Returns 16-bit mono samples at the rate of the mixer, or null if there are none, because
// Mixer::play() divides by the number of samples.
port::ClipPtr converted(SDL_AudioFormat format, int channels, int rate, const void* data, std::size_t bytes) {
  const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
      SDL_NewAudioStream(format, Uint8(channels), rate, AUDIO_S16SYS, 1, Mixer::rate), SDL_FreeAudioStream);
  // Without the flush, the stream could hold back the last samples, which it keeps for resampling.
  if (!stream || SDL_AudioStreamPut(stream.get(), data, int(bytes)) != 0 || SDL_AudioStreamFlush(stream.get()) != 0)
    return nullptr;
  auto clip = std::make_shared<Mixer::Samples>();
  clip->values.resize(std::size_t(SDL_AudioStreamAvailable(stream.get())) / sizeof(std::int16_t));
  if (clip->values.empty()) return nullptr;
  SDL_AudioStreamGet(stream.get(), clip->values.data(), int(clip->values.size() * sizeof(std::int16_t)));
  return clip;
}
}  // namespace

// Opens the speaker when the first sound is loaded. An open speaker keeps the computer from sleeping, and many players
// play without sound.
bool DeviceAudio::open() {
  // Only the first call tries to open the speaker; after a failure, later calls don't try again.
  if (std::exchange(hasTriedSpeaker_, true) || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return speaker_;
  SDL_AudioSpec wanted{};
  wanted.freq = Mixer::rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 512;
  wanted.userdata = &mixer_;
  wanted.callback = [](void* mixer, Uint8* out, int bytes) {
    static_cast<Mixer*>(mixer)->mix({reinterpret_cast<float*>(out), std::size_t(bytes) / sizeof(float)});
  };
  // No format changes are allowed, so SDL converts for the hardware and the callback can rely on
  // mono floats.
  speaker_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (speaker_) SDL_PauseAudioDevice(speaker_, 0);
  return speaker_;
}

DeviceAudio::~DeviceAudio() {
  stopCapture();
  // Closing also ends the callback, which uses mixer_.
  if (speaker_) SDL_CloseAudioDevice(speaker_);
}

port::ClipPtr DeviceAudio::load(port::View file) {
  SDL_AudioSpec spec{};
  Uint8* data = nullptr;
  Uint32 bytes = 0;
  if (!open() || !SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &data, &bytes))
    return nullptr;
  const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(data, SDL_FreeWAV);
  return converted(spec.format, spec.channels, spec.freq, data, bytes);
}

port::ClipPtr DeviceAudio::make(std::span<const float> mono, int rate) {
  if (rate <= 0 || mono.empty() || !open()) return nullptr;
  return converted(AUDIO_F32SYS, 1, rate, mono.data(), mono.size_bytes());
}

void DeviceAudio::once(const port::ClipPtr& clip, float volume) {
  const Locked locked(speaker_);
  if (clip) mixer_.once(samplesOf(clip), volume);
}

void DeviceAudio::stopOnce() {
  const Locked locked(speaker_);
  mixer_.stopOnce();
}

void DeviceAudio::play(port::Track track, const port::ClipPtr& clip, float volume, bool loop, port::Ms from) {
  const Locked locked(speaker_);
  // A null clip leaves the current sound of the track playing.
  if (clip) mixer_.play(track, samplesOf(clip), volume, loop, from);
}

void DeviceAudio::stop(port::Track track) {
  const Locked locked(speaker_);
  mixer_.stop(track);
}

bool DeviceAudio::playing(port::Track track) const {
  const Locked locked(speaker_);
  return mixer_.playing(track);
}

void DeviceAudio::setVolume(port::Track track, float volume) {
  const Locked locked(speaker_);
  mixer_.setVolume(track, volume);
}

bool DeviceAudio::hasMicrophone() const {
  const bool isReady = SDL_WasInit(SDL_INIT_AUDIO) || SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  return isReady && SDL_GetNumAudioDevices(1) > 0;
}

bool DeviceAudio::startCapture(int rate, port::Ms longest) {
  // stopCapture() appends the rest of the old recording, so the list is cleared after it.
  stopCapture();
  captured_.clear();
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 1024;
  microphone_ = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (!microphone_) return false;
  // For example, 16000 samples per second for 2000 ms give 32000.
  maxSamples_ = std::size_t(rate * longest.count() / 1000);
  SDL_PauseAudioDevice(microphone_, 0);
  return true;
}

std::vector<float> DeviceAudio::captured() {
  // Once the microphone is closed, the finished recording is still returned.
  if (!microphone_) return captured_;
  float part[1024];
  while (const Uint32 bytes = SDL_DequeueAudio(microphone_, part, sizeof part))
    captured_.insert(captured_.end(), part, part + bytes / sizeof(float));
  if (captured_.size() > maxSamples_) captured_.resize(maxSamples_);
  return captured_;
}

void DeviceAudio::stopCapture() {
  if (!microphone_) return;
  // Fetches what is still queued, since closing the device discards it.
  captured();
  SDL_CloseAudioDevice(microphone_);
  microphone_ = 0;
}
