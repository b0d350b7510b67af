// The sound mixer: no clicks when sounds begin, change and end, and never louder than the speaker allows.
#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <numbers>

#include "port/mixer.h"

namespace {
using port::Ms;
using port::Track;

// Makes one second of a sine, where height 1 is the full 16-bit range. With a whole number of
// hertz it ends where it begins, so a loop of it brings no jump of its own.
Mixer::SamplesPtr wave(double hertz, double height) {
  auto samples = std::make_shared<Mixer::Samples>();
  for (int i = 0; i < Mixer::rate; i++)
    samples->values.push_back(std::int16_t(32767 * height * std::sin(2 * std::numbers::pi * hertz * i / Mixer::rate)));
  return samples;
}

// Keeps the last sample between calls, so a jump at the border of two mixed blocks is counted as
// well.
struct Heard {
  float highest = 0, widestJump = 0, last = 0;
  void listen(Mixer& mixer, int samples) {
    std::vector<float> out(std::size_t(samples), 0);
    mixer.mix(out);
    for (float s : out) {
      highest = std::max(highest, std::abs(s));
      widestJump = std::max(widestJump, std::abs(s - last));
      last = s;
    }
  }
};

constexpr int odd = 5555;  // a length that ends in the middle of a wave

TEST(Mixer, NothingClicks) {
  const struct {
    const char* name;
    std::function<void(Mixer&)> change;
  } changes[] = {
      {"stopped", [](Mixer& m) { m.stop(Track::Theme); }},
      {"quieter", [](Mixer& m) { m.setVolume(Track::Theme, 0.1f); }},
      {"another in its place", [](Mixer& m) { m.play(Track::Theme, wave(120, 0.5), 1, true, Ms(777)); }},
      {"one-shots stopped", [](Mixer& m) { m.stopOnce(); }},
  };
  for (auto& [name, change] : changes) {
    SCOPED_TRACE(name);
    Mixer mixer;
    Heard heard;
    mixer.play(Track::Theme, wave(100, 0.4), 1, true, {});
    mixer.once(wave(90, 0.2), 1);
    heard.listen(mixer, odd);
    // The widest step of the untouched waves is the measure. Steepness grows with hertz times
    // height: 100 * 0.4 + 90 * 0.2 = 58 before, and 120 * 0.5 + 18 = 78 with the other theme. That
    // is 1.34 times as much, so the limit of 1.6 leaves room for the new wave but not for a click.
    const float before = heard.widestJump;
    change(mixer);
    heard.listen(mixer, odd);
    EXPECT_LT(heard.widestJump, before * 1.6f);
  }
}

TEST(Mixer, ManyLoudSoundsStayWithinTheSpeaker) {
  Mixer mixer;
  Heard heard;
  // Eight equal waves in step would add up to 6.4. The lower bound of 0.9 makes sure that they are
  // not simply turned down too far.
  for (int i = 0; i < 8; i++) mixer.once(wave(100, 0.8), 1);
  heard.listen(mixer, odd);
  EXPECT_LE(heard.highest, 1);
  EXPECT_GT(heard.highest, 0.9f);
}

TEST(Mixer, AStoppedTrackIsFreeAtOnceAndSilentSoon) {
  Mixer mixer;
  mixer.play(Track::Voice, wave(100, 0.5), 1, false, {});
  EXPECT_TRUE(mixer.playing(Track::Voice));
  // The track must count as free at once, although its sound may still fade. A tenth of a second
  // later the output has to be exactly zero.
  mixer.stop(Track::Voice);
  EXPECT_FALSE(mixer.playing(Track::Voice));
  Heard rest;
  rest.listen(mixer, Mixer::rate / 10);
  EXPECT_EQ(rest.last, 0);
}
}  // namespace
