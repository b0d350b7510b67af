#pragma once
// Plays and records with the devices of this computer. Without a speaker, nothing is heard and no error is reported.
#include <SDL.h>

#include "port/mixer.h"

class DeviceAudio : public port::Audio {
 public:
  ~DeviceAudio() override;

  port::ClipPtr load(port::View file) override;
  port::ClipPtr make(std::span<const float> mono, int rate) override;
  void once(const port::ClipPtr&, float volume) override;
  void stopOnce() override;
  void play(port::Track, const port::ClipPtr&, float volume, bool loop, port::Ms from) override;
  void stop(port::Track) override;
  bool playing(port::Track) const override;
  void setVolume(port::Track, float) override;
  bool hasMicrophone() const override;
  bool startCapture(int rate, port::Ms longest) override;
  std::vector<float> captured() override;
  void stopCapture() override;

 private:
  bool open();

  bool hasTriedSpeaker_ = false;
  SDL_AudioDeviceID speaker_ = 0, microphone_ = 0;
  Mixer mixer_;  // SDL's audio thread uses it; lock speaker_ before any access
  std::size_t maxSamples_ = 0;
  std::vector<float> captured_;
};
