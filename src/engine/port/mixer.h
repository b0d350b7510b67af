#pragma once
// Mixes all playing sounds. A sound that is stopped, changes its volume or starts in the middle of a wave is faded
// within 50 ms, because a sudden jump would be heard as a click. Not thread-safe.
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "port/port.h"

class Mixer {
 public:
  static constexpr int rate = 22050;
  struct Samples : port::Clip {  // one channel, never empty
    std::vector<std::int16_t> values;
  };
  using SamplesPtr = std::shared_ptr<const Samples>;

  void once(SamplesPtr samples, float volume);
  void stopOnce();
  void play(port::Track track, SamplesPtr samples, float volume, bool isLoop, port::Ms from);
  void stop(port::Track track);
  void setVolume(port::Track track, float volume);
  bool playing(port::Track track) const;

  void mix(std::span<float> out);

 private:
  struct Sound {
    SamplesPtr samples;
    std::optional<port::Track> track;
    float targetVolume = 0, volume = 0;  // the volume changes gradually
    std::size_t position = 0;
    bool isLoop = false, isEnding = false;

    void end() { isEnding = true, targetVolume = 0; }
    bool isOver() const { return position >= samples->values.size() || (isEnding && volume <= 0); }
    void addTo(std::span<float> out);
  };
  std::vector<Sound> sounds_;
};
