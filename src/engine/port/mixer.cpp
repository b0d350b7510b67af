/*
 * Adds up 16-bit clips into one float buffer. The calls that start, stop or change a sound only
 * edit the list of sounds; mix() moves the volumes, adds the samples and then removes what is
 * over. A stopped sound therefore stays in the list until mix() has faded it to zero.
 */
#include "port/mixer.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int maxOneShots = 32;
constexpr float step = 1 / (0.05f * Mixer::rate);  // how much the volume changes per sample: from 0 to 1 in 50 ms

// Lowers loud samples, so that several sounds together never exceed the range from -1 to 1.
float limited(float sample) {
  constexpr float linearRange = 0.8f, rest = 1 - linearRange;
  const float level = std::abs(sample);
  // A level of 1.0 becomes 0.8 + 0.2 * tanh(1), about 0.95; louder sums approach 1.
  return level <= linearRange ? sample
                              : std::copysign(linearRange + rest * std::tanh((level - linearRange) / rest), sample);
}
}  // namespace

void Mixer::once(SamplesPtr samples, float volume) {
  if (std::ranges::count_if(sounds_, [](auto& s) { return !s.track; }) >= maxOneShots) return;
  sounds_.push_back({.samples = std::move(samples), .targetVolume = volume, .volume = volume});
}

void Mixer::stopOnce() {
  for (auto& s : sounds_)
    if (!s.track) s.end();
}

void Mixer::play(port::Track track, SamplesPtr samples, float volume, bool isLoop, port::Ms from) {
  stop(track);
  // A start past the end wraps round: 1500 ms is sample 33075, which in a clip of 22050 samples
  // becomes 11025.
  const auto at = std::size_t(from.count() * rate / 1000) % samples->values.size();
  const bool isMidWave = std::abs(samples->values[at]) > 100;
  sounds_.push_back({std::move(samples), track, volume, isMidWave ? 0 : volume, at, isLoop});
}

void Mixer::stop(port::Track track) {
  for (auto& s : sounds_)
    if (s.track == track) s.end();
}

void Mixer::setVolume(port::Track track, float volume) {
  // A sound that is ending keeps its target of 0, or it would become audible again beside its
  // successor.
  for (auto& s : sounds_)
    if (s.track == track && !s.isEnding) s.targetVolume = volume;
}

bool Mixer::playing(port::Track track) const {
  return std::ranges::any_of(sounds_, [&](auto& s) { return s.track == track && !s.isEnding && !s.isOver(); });
}

void Mixer::Sound::addTo(std::span<float> out) {
  const auto& values = samples->values;
  for (float& sample : out) {
    if (isOver()) return;
    volume += std::clamp(targetVolume - volume, -step, step);
    sample += volume * float(values[position]) / 32768;
    if (++position == values.size() && isLoop) position = 0;
  }
}

void Mixer::mix(std::span<float> out) {
  std::ranges::fill(out, 0.0f);
  for (auto& s : sounds_) s.addTo(out);
  std::erase_if(sounds_, [](auto& s) { return s.isOver(); });
  std::ranges::transform(out, out.begin(), limited);
}
