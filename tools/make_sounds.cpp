// Calculates the sounds of the game and writes them as WAV files: make_sounds build/res/music
//
// The files are 0.wav to 33.wav, 16 bit, mono, 22050 Hz. The functions for instruments return samples. clip() mixes
// them to a sound, and finished() sets its loudness. "make_sounds --check" writes no files, but measures the sounds.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <numbers>
#include <random>
#include <string>
#include <thread>
#include <vector>

namespace {

constexpr double sampleRate = 22050;
constexpr double fullTurn = 2 * std::numbers::pi;

using Samples = std::vector<float>;

int sampleCount(double seconds) { return static_cast<int>(seconds * sampleRate); }

// ---- Noise and filter ----

struct Noise {
  std::minstd_rand engine;
  explicit Noise(unsigned seed) : engine(seed * 7919 + 1) {}
  double operator()() { return std::uniform_real_distribution<>(-1, 1)(engine); }
  double between(double low, double high) { return low + (high - low) * ((*this)() + 1) / 2; }
};

// A band-pass filter whose frequency may change. After feed(), the field `band` has the filtered sample.
struct Filter {
  double low = 0, band = 0;
  void feed(double in, double frequency, double narrow) {
    double f = 2 * std::sin(std::numbers::pi * std::min(frequency, sampleRate / 7) / sampleRate);
    low += f * band;
    band += f * (in - low - band / narrow);
  }
};

double decay(double seconds, double halfLife) { return std::exp2(-seconds / halfLife); }

// ---- Instruments ----

// Fades out the end of a sound, because a sudden end would be heard as a click.
Samples damped(Samples sound) {
  const std::size_t end = std::min(sound.size() / 3, static_cast<std::size_t>(sampleCount(0.06)));
  for (std::size_t i = 0; i < end; ++i) sound[sound.size() - 1 - i] *= static_cast<float>(i) / end;
  return sound;
}

Samples withoutLowRumble(Samples sound) {
  double slow = 0;
  for (float& s : sound) s -= static_cast<float>(slow += 0.006 * (s - slow));
  return sound;
}

// A plucked string: noise in a loop that makes it softer in each round.
Samples pluck(double frequency, double seconds, double brightness, unsigned seed) {
  double period = sampleRate / frequency - 0.5;
  int length = static_cast<int>(period);
  double fraction = 1 - (period - length);
  Noise noise(seed);
  Samples loop(length + 1), out(sampleCount(seconds));
  double smooth = 0;
  for (auto& s : loop) s = static_cast<float>(smooth += brightness * (noise() - smooth));
  Samples struck = loop;  // plucked at a fifth of the string, which removes every fifth overtone
  for (int i = 0; i <= length; ++i) loop[i] = struck[i] - struck[(i + length / 5) % (length + 1)];
  double keep = std::exp2(-1 / (frequency * 0.55)), last = 0;
  for (std::size_t i = 0, at = 0; i < out.size(); ++i, at = (at + 1) % loop.size()) {
    double here = loop[at] * (1 - fraction) + loop[(at + 1) % loop.size()] * fraction;
    out[i] = static_cast<float>(here);
    loop[at] = static_cast<float>(keep * (here + last) / 2);
    last = here;
  }
  return damped(withoutLowRumble(out));
}

// A bamboo flute: few overtones, a breath at the start, a slow trembling.
Samples flute(double frequency, double seconds, unsigned seed) {
  Noise noise(seed);
  Filter breath;
  Samples out(sampleCount(seconds + 0.12));
  double phase = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    double t = i / sampleRate, tremble = std::min(1.0, t * 3) * std::sin(fullTurn * 5.2 * t);
    phase += fullTurn * frequency * (1 + 0.005 * tremble - 0.02 * std::exp(-t * 40)) / sampleRate;
    double level = std::min(1.0, t / 0.05) * std::clamp((seconds + 0.12 - t) / 0.12, 0.0, 1.0);
    breath.feed(noise(), frequency * 2, 6);
    double tone = std::sin(phase) + 0.28 * std::sin(2 * phase) + 0.1 * std::sin(3 * phase);
    out[i] =
        static_cast<float>(level * (tone * (0.5 + 0.05 * tremble) + breath.band * (0.02 + 0.15 * std::exp(-t * 25))));
  }
  return out;
}

// One of the tones that something gives when it is struck, such as a bell. Its loudness halves every `halfLife`
// seconds.
struct Overtone {
  double frequency, level, halfLife;
};
Samples strike(const std::vector<Overtone>& parts, double seconds) {
  Samples out(sampleCount(seconds));
  for (auto& part : parts)
    for (std::size_t i = 0; i < out.size(); ++i) {
      double t = i / sampleRate;
      out[i] += static_cast<float>(part.level * decay(t, part.halfLife) * std::sin(fullTurn * part.frequency * t));
    }
  return damped(out);
}

Samples woodBlock(double pitch) {
  return strike({{pitch, 0.7, 0.012}, {pitch * 1.51, 0.4, 0.008}, {pitch * 2.9, 0.2, 0.004}}, 0.12);
}

Samples bell(double pitch, double seconds) {
  return strike({{pitch, 0.5, seconds / 5},
                 {pitch * 2.01, 0.3, seconds / 7},
                 {pitch * 2.74, 0.22, seconds / 9},
                 {pitch * 5.4, 0.1, seconds / 16}},
                seconds);
}

Samples drum(double pitch, double seconds, unsigned seed) {
  Noise noise(seed);
  Filter skin;
  Samples out(sampleCount(seconds));
  double phase = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    double t = i / sampleRate;
    phase += fullTurn * pitch * (1 + 0.9 * decay(t, 0.015)) / sampleRate;
    skin.feed(noise(), pitch * 8, 1);
    out[i] = static_cast<float>(std::sin(phase) * decay(t, seconds / 7) + skin.band * 0.5 * decay(t, 0.008));
  }
  return damped(out);
}

// The sound of a weapon in the air: noise through a filter whose frequency rises and falls.
struct Swish {
  double seconds, from, top, to, narrow, peak = 0.4;  // peak: when the sound is loudest; 0 is its start, 1 its end
};
Samples swish(const Swish& s, unsigned seed) {
  Noise noise(seed);
  Filter air;
  Samples out(sampleCount(s.seconds));
  for (std::size_t i = 0; i < out.size(); ++i) {
    double at = static_cast<double>(i) / out.size();
    double rise = at < s.peak ? at / s.peak : (1 - at) / (1 - s.peak), smooth = rise * rise * (3 - 2 * rise);
    double frequency = (at < s.peak ? s.from : s.to) * (1 - smooth) + s.top * smooth;
    air.feed(noise(), frequency, s.narrow);
    out[i] = static_cast<float>(air.band * smooth);
  }
  return out;
}

Samples metal(double pitch, double seconds) {
  return strike({{pitch, 0.3, seconds / 6},
                 {pitch * 1.47, 0.3, seconds / 7},
                 {pitch * 2.09, 0.25, seconds / 9},
                 {pitch * 2.56, 0.2, seconds / 12},
                 {pitch * 3.9, 0.12, seconds / 16}},
                seconds);
}

Samples chirp(double from, double to, double seconds) {
  Samples out(sampleCount(seconds));
  double phase = 0;
  for (std::size_t i = 0; i < out.size(); ++i) {
    double at = static_cast<double>(i) / out.size();
    phase += fullTurn * (from + (to - from) * at) / sampleRate;
    out[i] = static_cast<float>(std::sin(phase) * std::pow(std::sin(std::numbers::pi * at), 1.5));
  }
  return out;
}

// ---- Putting together ----

struct Mix {
  Samples out;

  void add(const Samples& sound, double at, double level = 1) {
    std::size_t start = sampleCount(at);
    if (out.size() < start + sound.size()) out.resize(start + sound.size());
    for (std::size_t i = 0; i < sound.size(); ++i) out[start + i] += static_cast<float>(sound[i] * level);
  }

  // The echo of a small room: four delay lines with feedback. Their lengths have no common factor, so
  // that their echoes rarely fall together.
  void room(double wet, double tail) {
    Samples dry = out;
    dry.resize(dry.size() + sampleCount(tail));
    out = dry;
    for (int delay : {683, 821, 977, 1103}) {
      Samples line(delay);
      double smooth = 0, keep = std::exp2(-delay / sampleRate * 6 / std::max(0.2, tail));
      for (std::size_t i = 0, at = 0; i < out.size(); ++i, at = (at + 1) % delay) {
        smooth += 0.45 * (line[at] - smooth);
        out[i] += static_cast<float>(wet * line[at] / 4);
        line[at] = static_cast<float>(dry[i] + keep * smooth);
      }
    }
  }

  // Blends the end into the beginning, so that the sound can be repeated without a gap.
  void loop(double overlap) {
    std::size_t n = sampleCount(overlap), length = out.size() - n;
    for (std::size_t i = 0; i < n; ++i) {
      double in = std::sin(std::numbers::pi / 2 * i / n), fadeOut = std::cos(std::numbers::pi / 2 * i / n);
      out[i] = static_cast<float>(out[i] * in + out[length + i] * fadeOut);
    }
    out.resize(length);
  }

  // Adds the notes that still sound at the end to the beginning, so that a tune can be repeated without a gap.
  void wrapEnd(double seconds) {
    const std::size_t length = sampleCount(seconds);
    for (std::size_t i = length; i < out.size(); ++i) out[i - length] += out[i];
    out.resize(length);
  }

  void fade(double in, double end) {
    std::size_t a = sampleCount(in), b = std::min(out.size(), static_cast<std::size_t>(sampleCount(end)));
    for (std::size_t i = 0; i < a && i < out.size(); ++i) out[i] *= static_cast<float>(i) / a;
    for (std::size_t i = 0; i < b; ++i) out[out.size() - 1 - i] *= static_cast<float>(i) / b;
  }

  // Compresses the loudest parts, so that the quiet ones can be louder.
  void soften(double drive) {
    peak(drive);
    for (float& s : out) s = std::tanh(s);
  }

  void peak(double level) {
    float most = 1e-6f;
    for (float s : out) most = std::max(most, std::abs(s));
    for (float& s : out) s *= static_cast<float>(level / most);
  }

  // Limits the average loudness, because a long note sounds louder than a short one with the same peak.
  void limitLoudness(double most) {
    double sum = 0;
    for (float s : out) sum += s * s;
    double loudness = std::sqrt(sum / out.size());
    if (loudness <= most) return;
    for (float& s : out) s *= static_cast<float>(most / loudness);
  }
};

// ---- Tunes ----

// A melody: 1 to 7 are the steps of the scale, and each takes one beat. A step with ' behind it is an octave higher,
// with a comma an octave lower. A dash holds the last note for one more beat, 0 is a rest. The bass has one step for
// every four beats.
struct Tune {
  double key;   // Hz of step 1; the melody is played an octave higher
  bool minor;   // uses the minor scale
  double beat;  // seconds
  bool blown;   // played by a flute instead of strings
  const char* melody;
  const char* bass;
};

double pitch(const Tune& tune, int step, int octave) {
  static constexpr int major[] = {0, 2, 4, 5, 7, 9, 11}, minor[] = {0, 2, 3, 5, 7, 8, 10};
  return tune.key * std::exp2((tune.minor ? minor : major)[step - 1] / 12.0 + octave);
}

// Adds the accompaniment of one round: four beats for each step of the bass. Its pattern changes with each round: a
// chord up and down, two long notes, a falling chord.
void accompany(Mix& mix, const Tune& tune, int turn, double from, unsigned& seed) {
  int bar = 0;
  for (const char* c = tune.bass; *c; ++c, ++bar) {
    if (*c == '0') continue;
    const int step = *c - '0', fifth = (step + 3) % 7 + 1;
    const double start = from + bar * 4 * tune.beat, root = pitch(tune, step, 0);
    const double above = pitch(tune, fifth, fifth < step), low = root / (root > 190 ? 2 : 1);
    const double patterns[3][4] = {{low, above, root * 2, above}, {low, 0, above, 0}, {low, root * 2, above, root}};
    const double levels[4] = {0.9, 0.4, 0.45, 0.35};
    for (int beat = 0; beat < 4; ++beat)
      if (const double frequency = patterns[turn % 3][beat]; frequency > 0)
        mix.add(pluck(frequency, beat == 0 ? 2.4 : 1.6, beat == 0 ? 0.4 : 0.35, ++seed), start + tune.beat * beat,
                levels[beat]);
    if (bar % 2 == turn % 2) mix.add(drum(75, 0.5, ++seed), start, 0.35);
    if (turn % 3 != 1) mix.add(woodBlock(900), start + tune.beat * 2, 0.08);
  }
}

Mix play(const Tune& tune) {
  struct Note {
    int step, octave, start, length;
  };
  std::vector<Note> notes;
  int at = 0, turn = 0;
  for (const char* c = tune.melody; *c; ++c) {
    if (*c >= '1' && *c <= '7') notes.push_back({*c - '0', 0, at++, 1});
    else if (*c == '-') ++notes.back().length, ++at;
    else if (*c == '0') ++at;
    else if (*c == '\'') ++notes.back().octave;
    else if (*c == ',') --notes.back().octave;
  }

  // Repeat the melody until the tune is long enough, each time with another accompaniment.
  constexpr double shortest = 30;
  const double round = at * tune.beat;
  Mix mix;
  unsigned seed = static_cast<unsigned>(tune.key);
  for (; turn * round < shortest; ++turn) {
    for (auto& note : notes) {
      double frequency = pitch(tune, note.step, note.octave + 1), start = turn * round + note.start * tune.beat;
      double accent = note.start % 4 == 0 ? 1 : 0.8;
      if (tune.blown) mix.add(flute(frequency, note.length * tune.beat * 0.95, ++seed), start, 0.5 * accent);
      else mix.add(pluck(frequency, 1.8, 0.75, ++seed), start, accent);
      if (note.length >= 4 && !tune.blown) mix.add(pluck(frequency * 2, 1.2, 0.6, ++seed), start + tune.beat * 2, 0.35);
    }
    accompany(mix, tune, turn, turn * round, seed);
  }
  mix.room(0.5, 1.4);
  mix.wrapEnd(turn * round);
  mix.soften(3);
  return mix;
}

// The themes. Above each: the number of the sound, the place where it is played, and its mood.
const Tune tunes[] = {
    // 0: the login form
    {220, false, 0.24, false, "5,-1-2-3- 5--6 5-3- 2-3-5-3- 2--- 1--- 6,-1-2-3- 5-6-1'--- 6-5-3-2- 1-------",
     "1511555165114111"},
    // 2: Tone; homely
    {196, false, 0.25, false, "3-5-6-5- 3-2-1--- 2-3-5-3- 2------- 3-5-6-1'- 6-5-3--- 2-3-2-6,- 1-------",
     "1616255516412511"},
    // 3: Sanzu; like a river
    {233, false, 0.22, true, "5---6-1'- 6-5-3--- 5-3-2-3- 1------- 2---3-5- 6-5-3--- 2-3-6,-2- 1-------",
     "1166441155442511"},
    // 4: Chakumi; like a walk in the hills
    {175, true, 0.21, false, "1-3-4-5- 5-4-3-4- 5-7-1'-7- 5------- 4-5-4-3- 1-3-1-7,- 1-3-4-3- 1-------",
     "1144775544117711"},
    // 5: the fishing village; cheerful
    {262, false, 0.2, false, "5-3-5-6- 1'---6-5- 3-5-3-2- 1---2--- 5-3-5-6- 1'-2'-1'-6- 5-3-2-3- 1-------",
     "1144551111445511"},
    // 6: Oshin; quiet, like snow
    {208, true, 0.29, true, "5---4-3- 4---1--- 3---4-5- 7---5--- 1'---7-5- 4---3--- 1---3---", "11447755114477"},
    // 7: Echigo; warm
    {185, true, 0.24, false, "1---5-4- 3-4-5--- 7-5-4-5- 3------- 1---5-4- 3-4-1'--- 7-5-4-3- 1-------",
     "1155773311447711"},
    // 8: Dadav; busy, like a market
    {247, false, 0.18, false, "1-1-2-3- 5-5-3--- 6-6-5-3- 2------- 1-1-2-3- 5-6-1'--- 6-5-3-2- 1------- ",
     "1155664411556611"},
    // 9: a school; powerful
    {165, true, 0.19, false, "1-1-3-4- 5---4-3- 1-1-3-4- 7---5--- 1'-1'-7-5- 4---5-4- 3-4-3-7,- 1-------",
     "1144115577441711"},
    // 10: a school; calm
    {220, false, 0.23, true, "1---2-3- 5---3--- 6---5-3- 2------- 3---5-6- 1'---6--- 5-3-2-3- 1-------",
     "1166442255662511"},
    // 11: a school; quick
    {196, true, 0.17, false, "5-4-5-7- 5-4-3-4- 5-4-5-7- 1'------- 7-5-7-5- 4-3-4-5- 3-1-7,-3- 1-------",
     "5511771144117711"},
};

// ---- Places ----

Mix wind(double seconds, double low, double high, unsigned seed) {
  Mix mix;
  Noise gust(seed);
  for (double at = 0; at < seconds - 1.5; at += gust.between(0.5, 0.9))
    mix.add(swish({gust.between(1.4, 2.4), low, gust.between(low, high), low, 2.5, 0.5}, ++seed), at,
            gust.between(0.4, 1));
  mix.fade(0.4, 1);
  return mix;
}

Mix cave() {
  Mix mix = wind(5, 120, 260, 31);
  Noise when(5);
  for (double at = 0.4; at < 4.6; at += when.between(0.5, 1.1)) {
    double pitch = when.between(900, 1500);
    mix.add(chirp(pitch, pitch * 1.5, 0.05), at, 0.5);
  }
  mix.room(0.9, 1.5);
  mix.fade(0.3, 0.8);
  return mix;
}

Mix darkForest() {
  Mix mix = wind(5, 200, 420, 17);
  for (double at : {0.8, 1.3, 3.4}) {  // an owl
    mix.add(flute(350, 0.22, 3), at, 0.25);
    mix.add(flute(330, 0.4, 4), at + 0.26, 0.25);
  }
  for (double at = 0.2; at < 4.8; at += 0.55)  // crickets
    for (int i = 0; i < 4; ++i) mix.add(chirp(3900, 3950, 0.025), at + i * 0.045, 0.05);
  mix.room(0.5, 1);
  mix.fade(0.4, 0.8);
  return mix;
}

Mix leaves() {
  Mix mix = wind(4.5, 1200, 2600, 23);
  for (auto& s : mix.out) s *= 0.4f;
  Noise bird(11);
  for (double at : {0.5, 1.9, 2.2, 3.5}) {
    double pitch = bird.between(2300, 3000);
    for (int i = 0; i < 3; ++i)
      mix.add(chirp(pitch * (1 + 0.12 * i), pitch * (0.85 + 0.15 * i), 0.07), at + i * 0.1, 0.22);
  }
  mix.room(0.4, 0.8);
  mix.fade(0.3, 0.8);
  return mix;
}

Mix fallingWater() {
  Mix mix;
  Noise drop(41), noise(43);
  Filter deep, bright;
  Samples rush(sampleCount(4.5));
  for (auto& s : rush) {
    double n = noise();
    deep.feed(n, 420, 0.8);
    bright.feed(n, 1900, 0.7);
    s = static_cast<float>(deep.band * 0.8 + bright.band * 0.35);
  }
  mix.add(rush, 0);
  for (double at = 0; at < 4.35; at += drop.between(0.01, 0.05)) {
    double pitch = drop.between(500, 1600);
    mix.add(chirp(pitch, pitch * 1.6, 0.03), at, drop.between(0.02, 0.16));
  }
  mix.out.resize(sampleCount(4.5));
  mix.loop(0.5);
  return mix;
}

Mix click() {
  Mix mix;
  mix.add(woodBlock(620), 0);
  mix.add(woodBlock(930), 0.012, 0.4);
  mix.fade(0.0005, 0.03);
  mix.peak(0.5);
  return mix;
}

// ---- Fights ----

// Plays sounds one after the other. The number behind each sound is the time until the next one starts.
Mix sequence(std::initializer_list<std::pair<Samples, double>> sounds, double level = 0.8) {
  Mix mix;
  double at = 0;
  for (auto& [sound, next] : sounds) mix.add(sound, at), at += next;
  mix.room(0.2, 0.25);
  mix.fade(0.001, 0.05);
  mix.peak(level);
  return mix;
}

Samples scaled(Samples sound, double level) {
  for (float& s : sound) s *= static_cast<float>(level);
  return sound;
}

Samples blade(double seconds, double top, unsigned seed) { return swish({seconds, 500, top, 900, 2.2}, seed); }

constexpr int fallingWaterId = 17;

Mix clip(int id) {
  switch (id) {
    case 1: return click();
    case 12: return wind(5.5, 300, 900, 7);
    case 13: return cave();
    case 14: return darkForest();
    case 15: return leaves();
    case 16: return sequence({{drum(120, 0.25, 2), 0.0}});
    case fallingWaterId: return fallingWater();
    case 18: return sequence({{swish({0.5, 600, 2200, 400, 0.9, 0.15}, 3), 0}});
    case 19: return sequence({{blade(0.16, 1500, 4), 0.06}, {drum(110, 0.25, 5), 0.15}});  // a fist
    case 21:
      return sequence({{swish({0.28, 1500, 3000, 2400, 5, 0.3}, 8), 0.03},
                       {scaled(metal(2300, 0.3), 0.1), 0},
                       {scaled(drum(130, 0.2, 41), 0.7), 0.13}});
    case 22:
      return sequence({{blade(0.14, 2600, 9), 0.09},
                       {blade(0.14, 2900, 10), 0.05},
                       {scaled(metal(1700, 0.25), 0.12), 0},
                       {scaled(drum(140, 0.2, 43), 0.7), 0.15}});
    case 23:
      return sequence({{pluck(130, 0.35, 0.9, 11), 0.02}, {swish({0.3, 900, 2600, 1500, 3, 0.2}, 12), 0}});  // a bow
    case 24: return sequence({{blade(0.34, 1300, 13), 0.16}, {scaled(drum(85, 0.35, 14), 0.7), 0}});  // a great blade
    case 25:
      return sequence({{swish({0.3, 350, 1100, 500, 1.2, 0.45}, 15), 0.14},
                       {scaled(drum(115, 0.25, 44), 0.8), 0},
                       {scaled(bell(1320, 0.5), 0.08), 0}});  // a fan
    case 26: return sequence({{pluck(147, 0.35, 0.9, 16), 0.02}, {swish({0.34, 800, 2300, 1300, 3, 0.2}, 17), 0}});
    case 27: return sequence({{scaled(metal(1250, 0.5), 0.5), 0}});
    case 28: return sequence({{drum(90, 0.4, 18), 0.06}, {scaled(drum(70, 0.4, 19), 0.6), 0}});
    case 20:  // the same as 29
    case 29:
      return sequence({{blade(0.24, 2100, 20), 0.1},
                       {scaled(metal(1500, 0.4), 0.14), 0},
                       {scaled(drum(110, 0.25, 42), 0.7), 0.2}});  // a sword
    case 30:
      return sequence({{blade(0.2, 2500, 21), 0.12},
                       {scaled(blade(0.2, 1800, 22), 0.8), 0.04},
                       {scaled(metal(1840, 0.4), 0.14), 0},
                       {scaled(drum(120, 0.25, 45), 0.7), 0.2}});
    case 31:
      return sequence({{blade(0.4, 1000, 23), 0.2},
                       {drum(65, 0.5, 24), 0.02},
                       {scaled(swish({0.4, 200, 500, 100, 0.8, 0.1}, 25), 1.4), 0}});
    case 32:
      return sequence(
          {{blade(0.22, 1400, 26), 0.14}, {blade(0.26, 1100, 27), 0.12}, {scaled(drum(80, 0.4, 28), 0.8), 0}});
    case 33: return sequence({{pluck(117, 0.35, 0.9, 29), 0.02}, {swish({0.26, 1100, 3000, 1900, 3, 0.2}, 30), 0}});
    default: return play(tunes[id == 0 ? 0 : id - 1]);
  }
}

constexpr int soundCount = 34;
bool isTheme(int id) { return id == 0 || (id >= 2 && id <= 11); }
bool isPlace(int id) { return id >= 12 && id <= 15; }

// Returns a sound with its final loudness. Themes and the noises of places, except falling water, have a lower loudness
// limit than other sounds.
Samples finished(int id) {
  Mix mix = clip(id);
  if (id != 1) mix.peak(0.8);
  mix.limitLoudness(isTheme(id) || isPlace(id) ? 0.055 : 0.18);
  return mix.out;
}

void write(const std::string& path, const Samples& sound) {
  std::vector<std::int16_t> pcm;
  for (float s : sound) pcm.push_back(static_cast<std::int16_t>(std::lround(std::clamp(s, -1.f, 1.f) * 32767)));
  std::uint32_t bytes = static_cast<std::uint32_t>(pcm.size() * 2), rate = static_cast<std::uint32_t>(sampleRate);
  std::ofstream file(path, std::ios::binary);
  auto put = [&](std::uint32_t value, int size) { file.write(reinterpret_cast<char*>(&value), size); };
  file << "RIFF", put(36 + bytes, 4), file << "WAVEfmt ";
  put(16, 4), put(1, 2), put(1, 2), put(rate, 4), put(rate * 2, 4), put(2, 2), put(16, 2);
  file << "data", put(bytes, 4);
  file.write(reinterpret_cast<char*>(pcm.data()), bytes);
  if (!file) std::fprintf(stderr, "can't write %s\n", path.c_str()), std::exit(1);
}

// Returns what is wrong with a sound, or "" if it is good.
const char* faultOf(int id, const Samples& sound, double loudness, double silence) {
  const double seconds = sound.size() / sampleRate,
               peak = std::abs(*std::ranges::max_element(sound, {}, [](float s) { return std::abs(s); }));
  if (peak > 0.99) return "clips";
  if (isTheme(id) && seconds < 30) return "too short for a theme";
  if (isTheme(id) && loudness > -20) return "louder than the blows";
  if (id >= 16 && silence > 0.03) return "begins with silence";
  const bool isRepeated = isTheme(id) || id == fallingWaterId;
  float widest = 0.02f;  // the largest jump that isn't heard as a click
  for (std::size_t i = 1; isRepeated && i < sound.size(); ++i)
    widest = std::max(widest, std::abs(sound[i] - sound[i - 1]));
  if (std::abs(sound.back() - (isRepeated ? sound.front() : 0)) > widest) return "ends with a click";
  return "";
}

// Prints a line for each sound: its length, the loudness of its loudest half second, its highest peak, the silence at
// its start, and what is wrong with it. Returns 1 if any sound is wrong.
int check() {
  int faults = 0;
  for (int id = 0; id < soundCount; ++id) {
    const Samples sound = finished(id);
    const std::size_t window = std::min(sound.size(), std::size_t(sampleCount(0.5)));
    double loudest = 0, peak = 0;
    for (std::size_t at = 0; at + window <= sound.size(); at += window / 2 + 1) {
      double sum = 0;
      for (std::size_t i = at; i < at + window; ++i) sum += sound[i] * sound[i];
      loudest = std::max(loudest, sum / window);
    }
    for (float s : sound) peak = std::max(peak, double(std::abs(s)));
    const auto first = std::ranges::find_if(sound, [&](float s) { return std::abs(s) > peak / 50; });
    const double silence = (first - sound.begin()) / sampleRate, loudness = 10 * std::log10(loudest + 1e-12);
    const char* fault = faultOf(id, sound, loudness, silence);
    std::printf("%2d  %5.1f s  %6.1f dB  peak %.2f  silence %.3f s  %s\n", id, sound.size() / sampleRate, loudness,
                peak, silence, fault);
    faults += *fault != 0;
  }
  return faults > 0;
}
}  // namespace

int main(int count, char** words) {
  if (count != 2) {
    std::fprintf(stderr, "usage: make_sounds FOLDER, or --check to measure them\n");
    return 2;
  }
  if (std::string(words[1]) == "--check") return check();
  std::string folder = words[1];
  std::filesystem::create_directories(folder);
  auto make = [&](int first) {
    for (int id = first; id < soundCount; id += 4) {
      write(folder + "/" + std::to_string(id) + ".wav", finished(id));
    }
  };
  std::vector<std::jthread> workers;
  for (int first = 0; first < 4; ++first) workers.emplace_back(make, first);
}
