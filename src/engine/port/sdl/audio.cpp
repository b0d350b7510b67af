#include "port/sdl/audio.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr int fadeMs = 50;  // a sudden end would click
constexpr int ownRate = 22050;  // of the sounds that come with the program: none has to be converted

struct MixerClip : port::Clip {
  ~MixerClip() override { Mix_FreeChunk(chunk); }
  Mix_Chunk* chunk = nullptr;
  std::vector<Sint16> samples;  // of a clip made here: the chunk only points to them
};

Mix_Chunk* chunkOf(const port::ClipPtr& clip) {
  auto* c = static_cast<MixerClip*>(clip.get());
  return c ? c->chunk : nullptr;
}

int level(float volume) { return int(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME)); }
}  // namespace

MixerAudio::MixerAudio() {
  isOpen_ = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
            Mix_OpenAudioDevice(ownRate, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_SAMPLES_CHANGE) == 0;
  if (!isOpen_) return;
  Mix_AllocateChannels(tracks + oneShots);
  Mix_ReserveChannels(tracks);
}

MixerAudio::~MixerAudio() {
  stopCapture();
  if (!isOpen_) return;
  Mix_HaltChannel(-1);
  playing_ = {};
  Mix_CloseAudio();
}

port::ClipPtr MixerAudio::load(port::View file) {
  if (!isOpen_) return nullptr;
  auto clip = std::make_shared<MixerClip>();
  clip->chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
  return clip->chunk ? clip : nullptr;
}

port::ClipPtr MixerAudio::make(std::span<const float> mono, int rate) {
  if (!isOpen_ || rate <= 0 || mono.empty()) return nullptr;
  auto clip = std::make_shared<MixerClip>();
  const auto count = std::size_t(double(mono.size()) * ownRate / rate);
  for (std::size_t i = 0; i < count; i++) {
    const double at = double(i) * rate / ownRate;
    const std::size_t before = std::min(std::size_t(at), mono.size() - 1),
                      after = std::min(before + 1, mono.size() - 1);
    const float value = std::lerp(mono[before], mono[after], float(at - double(before)));
    clip->samples.insert(clip->samples.end(), 2, Sint16(std::clamp(value, -1.0f, 1.0f) * 32767));
  }
  clip->chunk =
      Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(clip->samples.data()), Uint32(clip->samples.size() * sizeof(Sint16)));
  return clip->chunk ? clip : nullptr;
}

void MixerAudio::forgetEnded() {
  for (int channel = 0; channel < tracks + oneShots; channel++)
    if (!Mix_Playing(channel)) playing_[std::size_t(channel)] = nullptr;
}

void MixerAudio::once(const port::ClipPtr& clip, float volume) {
  if (!chunkOf(clip)) return;
  forgetEnded();
  const int channel = Mix_PlayChannel(-1, chunkOf(clip), 0);
  if (channel < 0) return;
  Mix_Volume(channel, level(volume));
  playing_[std::size_t(channel)] = clip;
}

void MixerAudio::stopOnce() {
  if (!isOpen_) return;
  for (int channel = tracks; channel < tracks + oneShots; channel++) Mix_FadeOutChannel(channel, fadeMs);
}

void MixerAudio::play(port::Track track, const port::ClipPtr& clip, float volume, bool loop) {
  if (!chunkOf(clip)) return;
  setVolume(track, volume);
  Mix_PlayChannel(int(track), chunkOf(clip), loop ? -1 : 0);
  playing_[std::size_t(track)] = clip;
}

void MixerAudio::stop(port::Track track) {
  if (isOpen_) Mix_HaltChannel(int(track));
}
bool MixerAudio::playing(port::Track track) const { return isOpen_ && Mix_Playing(int(track)); }
float MixerAudio::volume(port::Track track) const {
  return isOpen_ ? float(Mix_Volume(int(track), -1)) / MIX_MAX_VOLUME : 0;
}
void MixerAudio::setVolume(port::Track track, float volume) {
  if (isOpen_) Mix_Volume(int(track), level(volume));
}

bool MixerAudio::hasMicrophone() const { return SDL_WasInit(SDL_INIT_AUDIO) && SDL_GetNumAudioDevices(1) > 0; }

bool MixerAudio::startCapture(int rate, port::Ms longest) {
  stopCapture();
  captured_.clear();
  SDL_AudioSpec wanted{};
  wanted.freq = rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 1024;
  microphone_ = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (!microphone_) return false;
  mostSamples_ = std::size_t(rate * longest.count() / 1000);
  SDL_PauseAudioDevice(microphone_, 0);
  return true;
}

std::vector<float> MixerAudio::captured() {
  if (!microphone_) return captured_;
  float part[1024];
  while (const Uint32 bytes = SDL_DequeueAudio(microphone_, part, sizeof part))
    captured_.insert(captured_.end(), part, part + bytes / sizeof(float));
  if (captured_.size() > mostSamples_) captured_.resize(mostSamples_);
  return captured_;
}

void MixerAudio::stopCapture() {
  if (!microphone_) return;
  captured();
  SDL_CloseAudioDevice(microphone_);
  microphone_ = 0;
}
