#pragma once
// Sound through SDL_mixer: a channel for each Track, the others for one-shots. Without a device everything is silent.
#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <mutex>

#include "port/port.h"

class MixerAudio : public port::Audio {
 public:
  MixerAudio();
  ~MixerAudio() override;

  port::ClipPtr load(port::View file) override;
  port::ClipPtr make(std::span<const float> mono, int rate) override;
  void once(const port::ClipPtr&, float volume) override;
  void stopOnce() override;
  void play(port::Track, const port::ClipPtr&, float volume, bool loop) override;
  void stop(port::Track) override;
  bool playing(port::Track) const override;
  float volume(port::Track) const override;
  void setVolume(port::Track, float) override;
  bool hasMicrophone() const override;
  bool startCapture(int rate, port::Ms longest) override;
  std::vector<float> captured() override;
  void stopCapture() override;

 private:
  void forgetEnded();
  static constexpr int tracks = 4, oneShots = 32;
  bool isOpen_ = false;
  std::array<port::ClipPtr, tracks + oneShots> playing_;  // a channel's clip lives as long as it may sound
  SDL_AudioDeviceID microphone_ = 0;
  std::size_t mostSamples_ = 0;
  std::vector<float> captured_;
};
